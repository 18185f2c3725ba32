using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

/// <summary>What happens in the game and may count for a mission. Whoever lets it happen says so here.</summary>
public sealed partial class MissionsManager
{
    // Creatures
    public void summonCreature(string id) =>
        Creature(id, creature => Count(MissionCounters.incElementClassRankNode("summonCreature", KindOf(creature), creature.Rank)));
    public void summonCreatureBySku(string stoneSku, string creatureSku) => Count(MissionCounters.incSummonCreatureBySku(stoneSku, creatureSku));
    public void obtainCreature(string id) => Creature(id, creature => Count(MissionCounters.incElementClassNode("obtainCreature", KindOf(creature))));

    public void obtainCreatureDungeon(string id, string difficultyLevelSku) =>
        Creature(id, creature => Place(difficultyLevelSku, place => Count(MissionCounters.incByDungeon_ObtainCreature(place, creature.Sku))));

    public void evolveCreature(string id) => Creature(id, creature => Count(MissionCounters.incEvolveCreature(KindOf(creature))));

    /// <summary>Called before the rank rises.</summary>
    public void rankUpCreature(string id) =>
        Creature(id, creature => Count(MissionCounters.incRankElementNode("rankUpCreature", KindOf(creature), creature.Rank + 1)));

    /// <param name="before">The level that it had.</param>
    public void creatureLevelUp(int before, int level, int rank)
    {
        foreach (var reached in MissionCounters.incReachCreatureLevel(rank, before, level)) Count(reached);
    }

    public void upgradeSpell() => Count(MissionCounters.UpgradeSpell());
    public void upgradeSpell(string creatureId) => Creature(creatureId, creature => Count(MissionCounters.incUpgradeCreatureSpell(KindOf(creature))));
    public void upgradeAllSpells() => Count(MissionCounters.UpgradeAllSpells());

    // Runes
    public void obtainRune(string key) => Rune(key, rune =>
    {
        Count(MissionCounters.incTypeRarityNode("obtainRune", KindOf(rune)));
        CountAgain("get");
    });

    public void obtainRuneDungeon(string key, string difficultyLevelSku) =>
        Rune(key, rune => Place(difficultyLevelSku, place => Count(MissionCounters.incByDungeon_ObtainRune(place, KindOf(rune)))));

    public void equipRune(string creatureId, string runeId) =>
        Creature(creatureId, creature => Rune(runeId, rune => Count(MissionCounters.incEquipRune(KindOf(creature), KindOf(rune)))));

    public void incBonus(string runeTypeSku, string creatureClass) => Count(MissionCounters.incCompleteRuneSet(runeTypeSku, creatureClass));
    public void incSellRune(string key) => Rune(key, rune => Count(MissionCounters.incSellGlyph(KindOf(rune))));
    public void upgradeRune() => Count(MissionCounters.UpgradeRune());
    public void upgradeRune(string id) => Rune(id, rune => Count(MissionCounters.incUpgradeRune(KindOf(rune), rune.Level)));
    public void setRuneLevel(int level) => Count(MissionCounters.ReachRuneLevel(level));

    /// <summary>A creature wears another rune, or a better one.</summary>
    public void runeCoupleDecouple(string creatureId, string runeId)
    {
        CountAgain("creaturesGlyphs");
        CountForQuests(MissionCounters.WearRunes(), restarts: true);
        Creature(creatureId, creature => CountForQuests(MissionCounters.WearRunes(), fits: goal => MissionCount.Wears(MissionPlayer.WearerOf(creature), goal)));
    }

    // Battles
    public void fightPVE(string difficultyLevelSku) => Place(difficultyLevelSku, place => Count(MissionCounters.incByDungeon_PVE_WinFight("fight", place)));

    /// <param name="creatures">How many fought.</param>
    public void winPVE(string difficultyLevelSku, int creatures) => Place(difficultyLevelSku, place =>
    {
        new Progress(place.Type, place.Region).AddTo(PVEStreakProgress);
        Count(MissionCounters.incByDungeon_PVE_WinFight("win", place));
        Count(MissionCounters.setPVERegionNode("winStreak", place, Progress.getAmount(PVEStreakProgress, place.Type, place.Region)));
        Count(MissionCounters.incWinWithXCreaturesPVENode(place, creatures));
    });

    public void killCreaturesPVE(string sku, string regionSku) =>
        Creature(sku, creature => Count(MissionCounters.incKillCreaturePVE(regionSku, creature.CreatureType)));

    public void killCreaturesPVP(string sku) => Creature(sku, creature => Count(MissionCounters.incKillCreaturePVP(creature.CreatureType)));

    public void killCreatureDungeon(string sku, string difficultyLevelSku) =>
        Creature(sku, creature => Place(difficultyLevelSku, place => Count(MissionCounters.incByDungeon_KillCreature(place, creature.CreatureType))));

    public void looseStreakPVE(string difficultyLevelSku) => Place(difficultyLevelSku, place =>
    {
        PVEStreakProgress.Members(place.Type)?.Remove(place.Region);
        CountAgain("winStreak");
        CountForQuests(MissionCounters.setPVERegionNode("winStreak", place, 0), restarts: true);
    });

    public void fightPVP() => Count(MissionCounters.incByDungeon_PVP_WinFight("fight"));

    /// <param name="creatures">How many fought.</param>
    public void winPVP(int creatures)
    {
        PVPStreakProgress++;
        Count(MissionCounters.incByDungeon_PVP_WinFight("win"));
        Count(MissionCounters.incPVP("winStreak", PVPStreakProgress));
        Count(MissionCounters.incWinWithXCreaturesPVPNode(creatures));
    }

    public void looseStreakPVP()
    {
        PVPStreakProgress = 0;
        CountAgain("winStreak");
        CountForQuests(MissionCounters.incPVP("winStreak", 0), restarts: true);
    }

    public void setTOELevel(int level) => Count(MissionCounters.ReachTowerLevel(level));

    /// <summary>Whoever has come to the town has visited the game today.</summary>
    public void checkDailyConnection()
    {
        DailyMissions.setGranted("dailyConnection");
        Achievements.setGranted("dailyConnectionInEvent");
        foreach (var running in RunningEvents) running.setGranted("dailyConnectionInEvent");
    }

    // Goods
    public void obtainCurrency(string currency, int amount) => Count(MissionCounters.incObtainedCurrenciesNode(currency, amount));

    public void obtainCurrencyDungeon(string difficultyLevelSku, string currency, int amount) =>
        Place(difficultyLevelSku, place => Count(MissionCounters.incByDungeon_PVE_ObtainCurrencyDungeon(place, currency, amount)));

    public void incSpendCurrency(string currency, int amount) => Count(MissionCounters.incSpendCurrency(currency, amount));
    public void incSpendCurrencyDungeonPVP(string currency, int amount) => Count(MissionCounters.incByDungeon_PVP_SpendCurrencyDungeon(currency, amount));

    public void incSpendCurrencyDungeonPVE(string difficultyLevelSku, string currency, int amount) =>
        Place(difficultyLevelSku, place => Count(MissionCounters.incByDungeon_PVE_SpendCurrencyDungeon(place, currency, amount)));

    public void usePotions(string sku, int amount) => Potion(sku, size => Count(MissionCounters.incPotions(size, amount)));

    public void usePotionsInSameCreature(string creatureId, string sku, int amount) =>
        Potion(sku, size => Count(MissionCounters.incUseItemInSameCreature(creatureId, size, amount)));

    public void useLottery(bool free) => Count(MissionCounters.incLotteries(free));
    public void useGatcha(bool chest, string sku) => Count(MissionCounters.incGatcha(chest, sku));

    public void purchase(string sku, int amount, bool shop) =>
        Count(MissionCounters.incPurchaseShop(sku, amount, shop ? "purchaseShop" : "purchaseMagicalShop"));

    public void purchaseCountPurchases() => Count(MissionCounters.incMagicalShopPurchaseShop());

    // The player
    public void setAvatarLevel(int level)
    {
        CountAgain("reachLevel");
        CountForQuests(MissionCounters.ReachAvatarLevel());
    }
    public void incRename() => Count(MissionCounters.Rename());
    public void incSelectHouse() => Count(MissionCounters.SelectHouse());
    public void incJoinGuild() => Count(MissionCounters.JoinGuild());
    public void incDaily() => Count(MissionCounters.CompleteAllDailies());

    /// <summary>Nothing is filed: these missions look at the player himself.</summary>
    private void CountAgain(string type)
    {
        foreach (var missions in Running.Concat(BubblesMissions.Values)) missions.setGranted(type);
    }

    private static void Creature(string key, Action<CreatureData> found)
    {
        if (CreatureManager.Instance.get(key) is { } creature) found(creature);
    }

    private static void Rune(string key, Action<TRune> found)
    {
        if (RuneManager.Instance.getRune(key) is { } rune) found(rune);
    }

    private static void Potion(string sku, Action<string> found)
    {
        if (PotionsManager.Instance.get(sku) is { } potion) found(potion.Size.ToString()[2..].ToLowerInvariant());
    }

    /// <summary>The campaign is asked first.</summary>
    private static void Place(string difficultyLevelSku, Action<BattlePlace> found)
    {
        if (LevelManager.Instance.getRegionWithDifficultyLevel(difficultyLevelSku) is { } region) found(new("dungeon", region.Sku, difficultyLevelSku));
        else if (SpecialDungeonManager.Instance.getRegionWithDifficultyLevel(difficultyLevelSku) is { } special)
            found(new("specialDungeon", special.Sku, difficultyLevelSku));
    }

    private static CreatureKind KindOf(CreatureData creature) =>
        new(creature.Sku, creature.Element, creature.Class, creature.MagicHouseSku, creature.CreatureType);

    internal static RuneKind KindOf(TRune rune) => new(rune.TypeSku, rune.ShapeSku, rune.RaritySku, rune.MainStatName);
}
