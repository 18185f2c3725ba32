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
    public static Progress SummonCreature(CreatureKind creature, int rank) => new("summonCreature", creature.Element, creature.Class, Text(rank));
    public static Progress SummonCreatureBySku(string stone, string creature) => new("summonCreatureBySku", stone, creature);
    public static Progress ObtainCreature(CreatureKind creature) => new("obtainCreature", creature.Element, creature.Class);
    public static Progress ObtainCreatureDungeon(BattlePlace place, string creature) => At(place, 1, "obtainCreatureDungeon", creature);
    public static Progress EvolveCreature(CreatureKind creature) => new("evolveCreature", creature.MagicHouse, creature.Element, creature.Class);
    public static Progress RankUpCreature(CreatureKind creature, int rankReached) => new("rankUpCreature", Text(rankReached), creature.Element);

    /// <summary>Each level counts, however many come at once.</summary>
    public static IEnumerable<Progress> ReachCreatureLevels(int rank, int before, int now) =>
        Enumerable.Range(before + 1, Math.Max(0, now - before)).Select(level => new Progress("reachCreatureLevel", Text(rank), Text(level)));
    public static Progress UpgradeSpell() => new("upgrade", "spell");

    public static Progress UpgradeCreatureSpell(CreatureKind creature) =>
        new("upgradeCreatureSpell", "spell", creature.MagicHouse, creature.Element, creature.Class);

    public static Progress UpgradeAllSpells() => new("upgrade", "allSpells");

    // Runes
    public static Progress ObtainRune(RuneKind rune) => new("obtainRune", rune.Type, rune.Rarity);

    public static Progress ObtainRuneDungeon(BattlePlace place, RuneKind rune) =>
        At(place, 1, "obtainRuneDungeon", rune.Type, rune.Shape, rune.Rarity, rune.MainStat);

    public static Progress EquipRune(CreatureKind creature, RuneKind rune) =>
        new("equipRune", creature.MagicHouse, creature.Element, creature.Class, rune.Type, rune.Rarity, rune.MainStat);

    public static Progress CompleteRuneSet(string runeType, string creatureClass) => new("completeRuneSet", runeType, creatureClass);
    public static Progress SellRune(RuneKind rune) => new("sellGlyph", rune.Type, rune.Rarity);
    public static Progress UpgradeRune() => new("upgrade", "rune");
    public static Progress UpgradeRune(RuneKind rune, int level) => new("upgradeRune", rune.Type, rune.Rarity, Text(level));
    public static Progress ReachRuneLevel(int level) => new(level, true, "reachLevel", "rune");

    // Battles
    public static Progress Fight(BattlePlace place) => At(place, 1, "fight");
    public static Progress incByDungeon_PVE_WinFight(BattlePlace place) => At(place, 1, "win");
    public static Progress WinWithCreatures(BattlePlace place, int creatures) => new("winWithXCreatures", Text(creatures), "pve", place.Type, place.Region);
    public static Progress WinStreak(BattlePlace place, int streak) => new(streak, true, "winStreak", "pve", place.Type, place.Region);
    public static Progress KillCreature(string region, string creatureType) => new("killCreature", "pve", creatureType, region);
    public static Progress KillCreatureDungeon(BattlePlace place, string creatureType) => At(place, 1, "killCreatureDungeon", creatureType);
    public static Progress FightArena() => new(ByDungeon, "pvp", "fight");
    public static Progress WinArena() => new(ByDungeon, "pvp", "win");
    public static Progress WinArenaWithCreatures(int creatures) => new("winWithXCreatures", Text(creatures), "pvp");

    /// <summary>A new list begins at the first victory, however many came before.</summary>
    public static Progress WinStreakArena(int streak) => new(streak, true, "winStreak", "pvp") { IsClimbed = true };

    public static Progress KillCreatureArena(string creatureType) => new("killCreature", "pvp", creatureType);
    public static Progress ReachTowerLevel(int level) => new(level, true, "reachLevel", "toe");

    // Goods
    public static Progress ObtainCurrency(string currency, int amount) => new(amount, false, "obtainCurrency", currency);
    public static Progress ObtainCurrencyDungeon(BattlePlace place, string currency, int amount) => At(place, amount, "obtainCurrencyDungeon", currency);
    public static Progress SpendCurrency(string currency, int amount) => new(amount, false, "spendCurrency", currency);
    public static Progress SpendCurrencyDungeon(BattlePlace place, string currency, int amount) => At(place, amount, "spendCurrencyDungeon", currency);
    public static Progress SpendCurrencyArena(string currency, int amount) => new(amount, false, ByDungeon, "pvp", "spendCurrencyDungeon", currency);
    public static Progress UsePotions(string size, int amount) => new(amount, false, "useItem", "potion", size);

    public static Progress UsePotionsInSameCreature(string creatureId, string size, int amount) =>
        new(amount, false, "useItemInSameCreature", creatureId, "potion", size);

    public static Progress UseLottery(bool free) => new("useItem", "lottery", free ? "free" : "paid");
    public static Progress UseGatcha(bool chest, string sku) => new("useGatcha", chest ? "chest" : "stone", sku);
    public static Progress Purchase(string sku, int amount) => new(amount, false, "purchaseShop", sku);
    public static Progress PurchaseMagicalShop(string sku, int amount) => new(amount, false, "purchaseMagicalShop", sku);
    public static Progress PurchaseMagicalShop() => new("purchaseMagicalShopCounter");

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
