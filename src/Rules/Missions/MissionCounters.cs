using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Rules.Missions;

/// <summary>Where a battle takes place.</summary>
/// <param name="Type">"dungeon" for the campaign, "specialDungeon" for the others.</param>
public readonly record struct BattlePlace(string Type, string Region, string DifficultyLevel);

/// <summary>The kind of creature that missions ask for.</summary>
public readonly record struct CreatureKind(string Sku, string Element, string Class, string MagicHouse, string CreatureType);

/// <summary>The kind of rune that missions ask for.</summary>
public readonly record struct RuneKind(string Type, string Shape, string Rarity, string MainStat);

/// <summary>How each event is filed in the tree of progress. Client and server count with the same names.</summary>
public static class MissionCounters
{
    private const string ByDungeon = "BY_DUNGEON";

    // Creatures
    public static Progress incElementClassRankNode(string key, CreatureKind creature, int rank) => new(key, creature.Element, creature.Class, Text(rank));
    public static Progress incSummonCreatureBySku(string stone, string creature) => new("summonCreatureBySku", stone, creature);
    public static Progress incElementClassNode(string key, CreatureKind creature) => new(key, creature.Element, creature.Class);
    public static Progress incByDungeon_ObtainCreature(BattlePlace place, string creature) => At(place, 1, "obtainCreatureDungeon", creature);
    public static Progress incEvolveCreature(CreatureKind creature) => new("evolveCreature", creature.MagicHouse, creature.Element, creature.Class);
    public static Progress incRankElementNode(string key, CreatureKind creature, int rankReached) => new(key, Text(rankReached), creature.Element);

    /// <summary>Each level counts, however many come at once.</summary>
    public static IEnumerable<Progress> incReachCreatureLevel(int rank, int before, int now) =>
        Enumerable.Range(before + 1, Math.Max(0, now - before)).Select(level => new Progress("reachCreatureLevel", Text(rank), Text(level)));
    public static Progress UpgradeSpell() => new("upgrade", "spell");

    public static Progress incUpgradeCreatureSpell(CreatureKind creature) =>
        new("upgradeCreatureSpell", "spell", creature.MagicHouse, creature.Element, creature.Class);

    public static Progress UpgradeAllSpells() => new("upgrade", "allSpells");

    // Runes
    public static Progress incTypeRarityNode(string key, RuneKind rune) => new(key, rune.Type, rune.Rarity);

    public static Progress incByDungeon_ObtainRune(BattlePlace place, RuneKind rune) =>
        At(place, 1, "obtainRuneDungeon", rune.Type, rune.Shape, rune.Rarity, rune.MainStat);

    public static Progress incEquipRune(CreatureKind creature, RuneKind rune) =>
        new("equipRune", creature.MagicHouse, creature.Element, creature.Class, rune.Type, rune.Rarity, rune.MainStat);

    public static Progress incCompleteRuneSet(string runeType, string creatureClass) => new("completeRuneSet", runeType, creatureClass);
    public static Progress incSellGlyph(RuneKind rune) => new("sellGlyph", rune.Type, rune.Rarity);
    public static Progress UpgradeRune() => new("upgrade", "rune");
    public static Progress incUpgradeRune(RuneKind rune, int level) => new("upgradeRune", rune.Type, rune.Rarity, Text(level));
    public static Progress ReachRuneLevel(int level) => new(level, true, "reachLevel", "rune");

    // Battles
    /// <param name="key">"win" or "fight".</param>
    public static Progress incByDungeon_PVE_WinFight(string key, BattlePlace place) => At(place, 1, key);
    public static Progress incByDungeon_PVP_WinFight(string key) => new(ByDungeon, "pvp", key);

    public static Progress incWinWithXCreaturesPVENode(BattlePlace place, int creatures) =>
        new("winWithXCreatures", Text(creatures), "pve", place.Type, place.Region);

    public static Progress incWinWithXCreaturesPVPNode(int creatures) => new("winWithXCreatures", Text(creatures), "pvp");
    public static Progress setPVERegionNode(string key, BattlePlace place, int streak) => new(streak, true, key, "pve", place.Type, place.Region);

    /// <summary>A new list begins at the first victory, however many came before.</summary>
    public static Progress incPVP(string key, int streak) => new(streak, true, key, "pvp") { IsClimbed = true };

    public static Progress incKillCreaturePVE(string region, string creatureType) => new("killCreature", "pve", creatureType, region);
    public static Progress incKillCreaturePVP(string creatureType) => new("killCreature", "pvp", creatureType);
    public static Progress incByDungeon_KillCreature(BattlePlace place, string creatureType) => At(place, 1, "killCreatureDungeon", creatureType);
    public static Progress ReachTowerLevel(int level) => new(level, true, "reachLevel", "toe");

    // Goods
    public static Progress incObtainedCurrenciesNode(string currency, int amount) => new(amount, false, "obtainCurrency", currency);

    public static Progress incByDungeon_PVE_ObtainCurrencyDungeon(BattlePlace place, string currency, int amount) =>
        At(place, amount, "obtainCurrencyDungeon", currency);

    /// <summary>Of a price for which the player is asked, missions count these goods.</summary>
    public static bool CountsSpending(string good) => good is "sc" or "hc" or "reputationPoint";

    public static Progress incSpendCurrency(string currency, int amount) => new(amount, false, "spendCurrency", currency);

    public static Progress incByDungeon_PVE_SpendCurrencyDungeon(BattlePlace place, string currency, int amount) =>
        At(place, amount, "spendCurrencyDungeon", currency);

    public static Progress incByDungeon_PVP_SpendCurrencyDungeon(string currency, int amount) =>
        new(amount, false, ByDungeon, "pvp", "spendCurrencyDungeon", currency);

    public static Progress incPotions(string size, int amount) => new(amount, false, "useItem", "potion", size);

    public static Progress incUseItemInSameCreature(string creatureId, string size, int amount) =>
        new(amount, false, "useItemInSameCreature", creatureId, "potion", size);

    public static Progress incLotteries(bool free) => new("useItem", "lottery", free ? "free" : "paid");
    public static Progress incGatcha(bool chest, string sku) => new("useGatcha", chest ? "chest" : "stone", sku);

    /// <param name="key">"purchaseShop" or "purchaseMagicalShop".</param>
    public static Progress incPurchaseShop(string sku, int amount, string key) => new(amount, false, key, sku);
    public static Progress incMagicalShopPurchaseShop() => new("purchaseMagicalShopCounter");

    // The player
    public static Progress Rename() => new("rename");

    // Nothing is filed of these: only guild quests count them.
    public static Progress ReachAvatarLevel() => new("reachLevel", "avatar");
    public static Progress WearRunes() => new("creaturesGlyphs");

    public static Progress SelectHouse() => new("selectHouse");
    public static Progress JoinGuild() => new("joinGuild");
    public static Progress CompleteAllDailies() => new("completeAllDailyXTimes");

    private static Progress At(BattlePlace place, int amount, params ReadOnlySpan<string> rest) =>
        new(amount, false, [ByDungeon, "pve", place.Type, place.Region, place.DifficultyLevel, .. rest]);
}
