using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Tests.Net;

/// <summary>One reply with everything that the server can say about a player.</summary>
public sealed class WholeStateTests
{
    private static readonly string File = Path.Combine(AppContext.BaseDirectory, "Net", "universe.json");

    [Fact]
    public void Every_manager_reads_its_part_of_the_whole_state()
    {
        var game = new TestGame();
        var whole = (JsonObject)JsonNode.Parse(System.IO.File.ReadAllText(File))!;
        PersistenceManager.Instance.HeroicWeeklyMissions = true;

        // A second login in one run must not add to the first.
        for (var login = 0; login < 2; login++) new ManagerGameFlowActionGameActionUniverse(null).process((JsonObject)whole.DeepClone());

        var creature = CreatureManager.Instance.Obtained.getById("7")!;
        Assert.Equal(["7", "12"], CreatureManager.Instance.ObtainedSkus);
        Assert.Equal(("creature_0106", 2, 9, 410.5f), (creature.Sku, creature.Rank, creature.Level, creature.XP));
        Assert.Equal((1, "attack", "skin_0106_rainy"), (creature.HeroicRank, creature.HeroicStat, creature.SkinSku));
        Assert.Equal([2, 1], creature.AllSpells().Select(spell => spell.Level));
        Assert.Equal(["3"], creature.getNonEmptyRunes());
        Assert.True(CreatureManager.Instance.Obtained.getById("12")!.IsFavorite);

        var rune = RuneManager.Instance.Obtained["3"];
        Assert.Equal((4, 8123456789L), (rune.Level, rune.seed));
        Assert.Equal([("hp", 14), ("hp", 15.5f), ("attack%", 2)], rune.SecondaryStats);
        Assert.Equal(2, RuneManager.Instance.Obtained.Count);

        var avatar = AvatarManager.Instance;
        Assert.Equal((7, 512.5f, "Pillow A", 6), (avatar.Level, avatar.XP, avatar.Name, avatar.LevelWhenStartedDailyMissions));
        Assert.Equal(("magic_house_0000", 2), (avatar.HouseSku, avatar.countLastNode()));

        Currency.eType[] balances =
        [
            E_SOFT, E_HARD, E_ENERGY, E_PVP_ENERGY, E_TICKETS, E_SPELL_POINTS, E_CREATURE_PART_SPECIAL,
            E_GUILD_COIN, E_AMBER, E_EXPEDITION_XP, E_HEROIC_ATK, E_EXCLUSIVE_TICKET
        ];
        Assert.Equal([12345, 678, 21, 9, 4, 5, 15, 16, 22, 24, 32, 3], balances.Select(PlayerProfile.Instance.getCurrency));
        Assert.Equal((40, 41, 42, 43),
            (EvolveItemsManager.Instance.countObtainedItem("evolve_item_0000"), EvolveItemsManager.Instance.ObtainedBook,
                EvolveItemsManager.Instance.ObtainedLightBook, EvolveItemsManager.Instance.ObtainedDarkBook));
        Assert.Equal(50, PotionsManager.Instance.countObtained("potion_small"));
        Assert.Equal(51, GuildPotionsManager.Instance.countObtainedPotions("guild_potion_1"));
        Assert.Equal(["skin_0106_rainy"], SkinsManager.Instance.ObtainedSkins);

        var goods = GatchaManager.Instance;
        Assert.Equal((60, 61, 62, 63),
            (goods.countObtainedStone("gatcha_stone_small", false), goods.countObtainedChest("chest_small"),
                goods.countObtainedStonePart("gatcha_part_small"), goods.obtainedKeys(GatchaManager.eRewardSize.E_SMALL)));
        Assert.Equal((64, 65, 9),
            (goods.getNumObtainedJoker("joker_01"), goods.getNumObtainedJokerPart("joker_01"), goods.getNotOpened(GatchaManager.eRewardSize.E_SMALL, 3)));
        Assert.Equal(["creature_0200", "creature_0300"], goods.BufferedCreatures);
        Assert.Equal((66, 67),
            (ExclusiveStonesManager.Instance.getObtainedExclusive("exclusive_stone_velvet"),
                ExclusiveStonesManager.Instance.getObtainedExclusivePart("exclusive_stone_velvet")));
        Assert.Equal((60, 0, 120),
            (FreebiesManager.Instance.getRemainingTime(FreebiesManager.eType.E_LOTTERY),
                FreebiesManager.Instance.getRemainingTime(FreebiesManager.eType.E_GATCHA_STONE),
                FreebiesManager.Instance.getRemainingTime(FreebiesManager.eType.E_GATCHA_CHEST)));

        Assert.Equal((18, 0),
            (LimitationsManager.Instance.getTickets(DungeonContent.TLevel.eDifficultyLevel.E_EASY),
                LimitationsManager.Instance.getTickets(DungeonContent.TLevel.eDifficultyLevel.E_HARD)));
        Assert.Equal((true, false), (MutedRooms.Instance.isRoomMuted(3), MutedRooms.Instance.isRoomMuted(4)));
        Assert.Equal(("7", "league_2", 250),
            (PVPManager.Instance.DefenseCreatures.Single(), PVPManager.Instance.CurrentLeague, PlayerProfile.Instance.getCurrency(E_RANKING_POINT)));

        Assert.Equal(["difficulty_level_0000", "difficulty_level_0003"], LevelManager.Instance.DifficultyLevelsCompleted.Order());
        Assert.Equal(["sd_difficulty_0000", "sd_difficulty_0001", "sd_difficulty_0244", "sd_difficulty_0245"],
            SpecialDungeonManager.Instance.DifficultyLevelsCompleted.Order());
        Assert.Equal(17, TowerOfEternityManager.Instance.Current);
        Assert.Equal((true, false),
            (TutorialManager.Instance.IsGroupComplete("tuto_first_battle"), TutorialManager.Instance.IsGroupComplete("tuto_waking_ring")));
        Assert.Equal(1, MissionsManager.Instance.DailyProgress["rename"]!.GetValue<int>());
        Assert.Equal("guild-5", ManagerGuilds.getThis().UniverseGuildId);
        Assert.Equal((true, false), (PersistenceManager.Instance.IsPayer, PersistenceManager.Instance.HeroicWeeklyMissions));
        Assert.Equal(new RandomMD5(4611686018427387905).nextInt(1000), RandomMD5.Instance.nextInt(1000));
        Assert.DoesNotContain(game.Messages, message => message.StartsWith("Exception", StringComparison.Ordinal));
    }

    /// <summary>Without one of these something begins anew.</summary>
    private static readonly string[] Needed =
    [
        "tutorial", "historicCreatures", "dailyMissions", "achievements", "avatar", "name", "profile", "profile.level", "profile.xp",
        "pve", "pve.currentWinStreak", "pvpData.currentLeague"
    ];

    /// <summary>Another server may have nothing to say about a thing. Then the player keeps it as it is.</summary>
    [Fact]
    public void What_the_server_leaves_out_stays_as_it_was()
    {
        var game = new TestGame();
        var whole = (JsonObject)JsonNode.Parse(System.IO.File.ReadAllText(File))!;
        whole["monthlyMissions"] = JsonNode.Parse("""
            {"progress":{"obtainReward":{"pve":{"specialDungeon":{"region":{"prize":2}}}},
            "completeDungeon":{"pve":{"specialDungeon":{"special_dungeon_region_0007":{"sd_difficulty_0044":1}}}}}}
            """);
        whole["limitedPurchasesGrantedAt"] = new JsonObject { ["sku"] = new JsonArray(1) };
        var lost = new List<string>();
        string[] paths =
        [
            .. whole.Select(static part => part.Key),
            .. new[] { "pve", "profile", "rngStatus", "pvpData" }.SelectMany(part => whole.Members(part)!.Select(one => $"{part}.{one.Key}")),
        ];
        foreach (var path in paths.Except(Needed))
        {
            Read(whole);
            var before = Everything();
            var less = (JsonObject)whole.DeepClone();
            var parts = path.Split('.');
            (parts.Length > 1 ? less.Members(parts[0])! : less).Remove(parts[^1]);
            Read(less);
            if (Holdings.Differences(before, Everything()) is { Length: > 0 } difference) lost.Add($"Without {path}: {difference}");
        }
        Assert.True(lost.Count == 0, string.Join('\n', lost));
        Assert.DoesNotContain(game.Messages, static message => message.StartsWith("E", StringComparison.Ordinal));

        static void Read(JsonObject state) => new ManagerGameFlowActionGameActionUniverse(null).process((JsonObject)state.DeepClone());
    }

    private static SortedDictionary<string, string> Everything()
    {
        var all = Holdings.Now();
        all["dungeons"] = string.Join(',', SpecialDungeonManager.Instance.DifficultyLevelsCompleted.Order());
        all["stair"] = TowerOfEternityManager.Instance.Current.ToString();
        all["prizes"] = RewardsManager.Instance.getTimesGiven("prize").ToString();
        all["name"] = AvatarManager.Instance.Name;
        all["guild"] = ManagerGuilds.getThis().UniverseGuildId;
        all["payer"] = PersistenceManager.Instance.IsPayer.ToString();
        all["guild tea"] = GuildPotionsManager.Instance.countObtainedPotions("guild_potion_1").ToString();
        all["stones"] = ExclusiveStonesManager.Instance.getObtainedExclusive("exclusive_stone_velvet").ToString();
        all["parts"] = ExclusiveStonesManager.Instance.getObtainedExclusivePart("exclusive_stone_velvet").ToString();
        all["joker parts"] = GatchaManager.Instance.getNumObtainedJokerPart("joker_01").ToString();
        all["not opened"] = GatchaManager.Instance.getNotOpened(GatchaManager.eRewardSize.E_SMALL, 3).ToString();
        all["last"] = string.Join(',', GatchaManager.Instance.BufferedCreatures);
        all["free"] = string.Join(',', Enum.GetValues<FreebiesManager.eType>().Select(FreebiesManager.Instance.getRemainingTime));
        all["tickets"] = LimitationsManager.Instance.getTickets(DungeonContent.TLevel.eDifficultyLevel.E_EASY).ToString();
        all["muted"] = MutedRooms.Instance.isRoomMuted(3).ToString();
        all["arena"] = $"{string.Join(',', PVPManager.Instance.DefenseCreatures)} {PVPManager.Instance.CurrentLeague}";
        all["streaks"] = MissionsManager.Instance.PVEStreakProgress.ToJsonString();
        return all;
    }
}
