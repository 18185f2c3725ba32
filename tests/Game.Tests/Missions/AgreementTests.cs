namespace Stonewake.Game.Tests.Missions;

/// <summary>Game and server count by themselves. What the game has counted must be what the next login brings.</summary>
public sealed class AgreementTests : IDisposable
{
    private const string Level = "difficulty_level_0000", Enemy = "creature_0000", Boss = "boss_creature_0001", Odd = "sd_difficulty_0032";

    private static readonly string[] Goals =
    [
        """ "type":"obtainCreature","amount":1 """, """ "type":"summonCreature","amount":1 """, """ "type":"summonCreatureBySku","amount":1,"category":"*" """,
        """ "type":"evolveCreature","amount":1 """, """ "type":"rankUpCreature","amount":1,"level":"2" """,
        """ "type":"rankUpCreatureDistinctElement","amount":1,"level":"2" """,
        """ "type":"reachCreatureLevel","amount":1,"level":"2;3;4;5;6;7;8" """,
        """ "type":"upgrade","amount":1,"category":"spell" """, """ "type":"upgradeCreatureSpell","amount":1 """,
        """ "type":"useItem","amount":1,"category":"potion" """, """ "type":"useItemInSameCreature","amount":1 """,
        """ "type":"useItem","amount":1,"category":"lottery" """,
        """ "type":"useGatcha","amount":1,"category":"stone" """, """ "type":"useGatcha","amount":1,"category":"chest" """,
        """ "type":"win","amount":1,"category":"pve" """, """ "type":"fight","amount":1,"category":"pve" """,
        """ "type":"winStreak","amount":1,"category":"pve" """,
        """ "type":"winWithXCreatures","amount":1,"category":"pve","numCreatures":"3" """,
        """ "type":"killCreature","amount":1,"category":"pve" """, """ "type":"killCreatureDungeon","amount":1 """,
        """ "type":"win","amount":1,"category":"pve","location":"specialDungeon" """,
        """ "type":"spendCurrencyDungeon","amount":1,"category":"pve","class":"energy" """,
        """ "type":"obtainRune","amount":1 """, """ "type":"equipRune","amount":1,"category":"rune_type_0002" """,
        """ "type":"upgradeRune","amount":1 """, """ "type":"upgrade","amount":1,"category":"rune" """,
        """ "type":"reachLevel","category":"rune","level":"2" """, """ "type":"reachLevel","category":"avatar","level":"2" """,
        """ "type":"sellGlyph","amount":1 """, """ "type":"get","amount":1,"category":"rune","item":"*" """,
        """ "type":"creaturesGlyphs","amount":1,"numGlyphs":1 """, """ "type":"obtainCurrency","amount":1,"category":"sc" """,
        """ "type":"spendCurrency","amount":1,"category":"hc" """,
        """ "type":"purchaseShop","amount":1 """, """ "type":"purchaseMagicalShop","amount":1 """, """ "type":"purchaseMagicalShopCounter","amount":1 """,
        """ "type":"rename" """, """ "type":"selectHouse" """, """ "type":"completeRegion","region":"region_0000","difficulty":"easy" """,
        """ "type":"reachDungeon","region":"region_0000","level":"2","location":"dungeon" """,
        """ "type":"obtainCurrencyDungeon","amount":1,"category":"sc","location":"dungeon","region":"region_0000" """,
        """ "type":"obtainCreatureDungeon","amount":1,"item":"creature_0000","location":"dungeon","region":"region_0000" """,
        """ "type":"obtainRuneDungeon","amount":1,"location":"dungeon","region":"region_0000" """,
        """ "type":"completeRuneSet","amount":1 """, """ "type":"joinGuild" """, """ "type":"reachLevel","category":"toe","level":"2" """,
    ];

    private static readonly string[] ContestGoals =
    [
        """ "type":"win","amount":1,"category":"pvp" """, """ "type":"fight","amount":1,"category":"pvp" """,
        """ "type":"winStreak","amount":1,"category":"pvp" """,
        """ "type":"winWithXCreatures","amount":1,"category":"pvp","numCreatures":"3" """, """ "type":"killCreature","amount":1,"category":"pvp" """,
        """ "type":"spendCurrencyDungeon","amount":1,"category":"pvp","class":"pvpEnergy" """,
    ];

    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static MissionsManager Missions => MissionsManager.Instance;
    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static List<CreatureData> Creatures => [.. CreatureManager.Instance.Obtained.items()];

    [Fact]
    public void The_server_counts_what_the_game_counts()
    {
        game.LogIn();
        string[] team = [.. Creatures.Take(3).Select(static creature => creature.ID)];

        var runes = RuneManager.Instance.Obtained.Values.Where(static rune => CreatureManager.Instance.Obtained.getCreatureSkuWithRune(rune.ID).Length == 0)
            .ToList();
        Agree(["xpAvatar"], Goals,
            PlayedGame.WinClinks,
            static () => Flow.addActionGatchaStone("gatcha_stone_small", eOpenType.E_NONE, false, false, null),
            static () => Flow.addActionGatchaChest("chest_small", eOpenType.E_NONE, null),
            () =>
            {
                Pay(Level);
                Flow.addActionDungeonStart(Level, false, false, null);
                foreach (var enemy in (string[])[Enemy, Boss])
                {
                    Missions.killCreaturesPVE(enemy, "region_0000");
                    Missions.killCreatureDungeon(enemy, Level);
                }
                Flow.addActionDungeonEnd(Level, 1, true, team, null, [Enemy, Boss]);
            },
            () =>
            {
                Pay(Level);
                Flow.addActionDungeonStart(Level, false, false, null);
                Flow.addActionDungeonEnd(Level, 1, false, team, null, []);
            },
            static () =>
            {
                var pupil = Creatures.First(static creature => creature.CanLevelUp);
                Flow.addActionCreaturePotionConsume(pupil.ID, "potion_small", 2, null);
                pupil.incXP(2 * PotionsManager.Instance.get("potion_small")!.XP, static () => { });
            },
            () => Flow.addActionRuneUpgradeSingle(runes[0].ID, null, null),
            () => Flow.addActionRuneSell([runes[1].ID], null),
            () =>
            {
                var wearer = Creatures.Last(static creature => creature.getNonEmptyRunes().Count == 0);
                foreach (var rune in runes.Skip(2).GroupBy(static rune => rune.TypeSku).First(static type => type.Count() >= 3).Take(3))
                {
                    wearer.addRuneSku(rune.ID);
                    Flow.addActionCreatureRuneCouple(rune.ID, wearer.ID);
                }
            },
            static () =>
            {
                foreach (var element in (string[])["fire", "water", "earth", "air"])
                {
                    var pupil = Creatures.First(creature => creature.Rank == 1 && creature.Element == element);
                    Flow.addActionRankup(Others(pupil, other => other.Rank == 1 && other.Element == element, 1), pupil.ID, null);
                }
            },
            static () =>
            {
                var pupil = Creatures.First(static creature => creature.Rank == 3);
                Flow.addActionSkillup(Others(pupil, other => other.Element == pupil.Element && other.Rank == 1,
                    CurrenciesManager.Instance.getCreaturesForSkillUp(pupil.Element)),
                    pupil.ID, pupil.getSpellAt(0)!.Sku, null);
            },
            static () => Flow.addActionCreatureEvolve(Creatures.Last(static creature => creature.EvolutionSku.Length > 0).ID, null),
            () =>
            {
                ShopManager.Instance.buy(ShopManager.Instance.get("shop_pep"));
                game.Run(1);
                game.Tap("ButtonContinue");
            },
            () =>
            {
                Flow.spend("", static () => Flow.addActionAvatarSetHouse(MagicHouseManager.Instance.getMagicHouseAt(1)!.Sku, null),
                    null, [new(Currency.eType.E_HARD, AvatarManager.Instance.HCPerHouseChange)]);
                game.Run(1);
                game.Tap("ButtonContinue");
            },
            () =>
            {
                var loot = RewardsParser.getRewards("sc:10;rune:rune_01_1_3;creature:" + Enemy);
                Pay(Level);
                Flow.addActionDungeonStart(Level, false, false, null);
                foreach (var reward in loot.Rewards) Missions.obtainCurrencyDungeon(Level, reward.CurrencyName, reward.Amount);
                Flow.addActionDungeonEnd(Level, 1, true, loot, [], null, []);
                Missions.obtainRuneDungeon("rune_01_1_3", Level);
                Missions.obtainCreatureDungeon(Creatures.First(static creature => creature.Sku == Enemy).ID, Level);
            },
            () =>
            {
                var guilds = ManagerGuilds.getThis();
                game.RunUntil(() => guilds.IsInitialized && guilds.IsIdle);
                guilds.searchGuildsByName("kettles", static () => { }, static _ => { });
                game.RunUntil(() => guilds.LastSearchedGuildIds.Count > 0 && guilds.IsIdle);
                guilds.joinToGuild(guilds.LastSearchedGuildIds[0], static () => { }, static _ => { });
                game.RunUntil(static () => IsCounted(""" "type":"joinGuild" """));
            },
            () =>
            {
                Pay("toe_difficulty_level_0000");
                Flow.addActionTheLastOneStart("toe_difficulty_level_0000", null);
                Flow.addActionDungeonTheLastOneEnd("toe_difficulty_level_0000", new TRewardPack(), [], null);
            },
            () =>
            {
                Pay(Odd);
                Flow.addActionDungeonSpecialStart(Odd, false, null);
                Flow.addActionDungeonSpecialEnd(Odd, 1, true, null, [], null, []);
            },
            static () => Flow.addActionProfileName("Barnaby", static (_, _, _) => Missions.incRename()),
            () =>
            {
                var stall = MagicalShopManager.Instance;
                Flow.addActionMagicalShopGet(null, true);
                game.Settle();
                stall.purchaseItem(stall.Slots.First(static slot => slot.Available), static () => { }, static () => { });
                game.Run(1);
                if (game.Find("ButtonContinue").Exists()) game.Tap("ButtonContinue");
            });
    }

    /// <summary>What a contest brings is counted when its popup hands it out.</summary>
    [Fact]
    public void The_server_counts_contests_too()
    {
        game.LogIn();
        string[] team = [.. Creatures.Take(3).Select(static creature => creature.ID)];
        Agree(["obtainCurrency"], ContestGoals,
            () =>
            {
                Flow.addActionPVPMatchmakingNext(false, null);
                game.Settle();
                Missions.incSpendCurrencyDungeonPVP("pvpEnergy", PVPManager.PVPBattleEnergyPrice);
                Flow.addActionPVPBattleStart(null, team);
                game.Settle();
                Missions.killCreaturesPVP(Enemy);
                Flow.addActionPVPBattleEnd(true, team, [Enemy], null);
            });
    }

    /// <summary>For them the game files nothing: it adds what happens to each goal, and to the player's score.</summary>
    [Fact]
    public void The_server_counts_guild_quests_too()
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        Guilds.createOrEditGuild(true, new("Counting House", "One, two, many.", true, true, "", EmblemParts.Random().AddTo([])), static () => { }, static error => Assert.Fail(error.ToString()));
        Settle();
        Pay(() => Guilds.questPurchase(101, static () => { }, static error => Assert.Fail(error.ToString())));
        var quest = Guilds.Slots[0];
        Pay(() => Guilds.questContribute(quest, TSingleReward.createReward("sc", 3000)!, static () => { }, static error => Assert.Fail(error.ToString())));
        for (var times = 0; times < 4; times++)
        {
            PlayedGame.WinClinks();
            AgreementTests.Pay(Level);
            Flow.addActionDungeonStart(Level, false, false, null);
            Flow.addActionDungeonEnd(Level, 1, true, [.. Creatures.Take(3).Select(static creature => creature.ID)], null, [Enemy]);
            var pupil = Creatures.First(static creature => creature.CanLevelUp);
            Flow.addActionCreaturePotionConsume(pupil.ID, "potion_small", 2, null);
            pupil.incXP(2 * PotionsManager.Instance.get("potion_small")!.XP, static () => { });
            game.Settle();
        }
        var counted = Count();
        Assert.Equal("0:4 1:8 2:4 score 16", counted);
        Guilds.__questStateAndProgress();
        Settle();
        Assert.Equal(counted, Count());
        game.Restart();
        game.RunUntil(static () => Guilds.IsInitialized);
        Assert.Equal(counted, Count());

        string Count() => string.Join(' ', Missions.getAllInstanceQuests(GuildQuestInstance.KeyOf(quest))
            .Where(static mission => mission.Order == 2)
            .Select(static mission => $"{mission.QuestGoal}:{Missions.getCurrent(mission.Sku)}")
            .Append($"score {Guilds.getRanking(quest)!.Users.First(static helper => helper.UserId == ManagerGuilds.OwnId).Score}"));

        void Pay(Action what)
        {
            what();
            game.RunUntil(static () => PopupManager.Instance.exists("DialogConfirmSpendCurrency"));
            game.Run(1);
            game.Tap("ButtonContinue");
            game.Run(1);
            Settle();
        }

        void Settle()
        {
            game.RunUntil(static () => Guilds.IsIdle && !Guilds.IsBlocked);
            game.Settle();
        }
    }

    /// <summary>Through the screens, with all that a battle brings.</summary>
    [Fact]
    public void The_server_counts_a_whole_battle_against_a_boss()
    {
        game.LogIn();
        Agree([],
            [""" "type":"killCreature","amount":1,"category":"pve","creatureType":"golem" """, """ "type":"reachCreatureLevel","amount":1,"level":"2" """],
            () =>
            {
                game.Go(ManagerGameFlow.eGameState.E_MAP);
                game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
                game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, "level_0008", "difficulty_level_0021", "true", "false");
                TeamsManager.Instance.setIDsOfTeam([.. Creatures.OrderByDescending(static creature => creature.Rank)
                    .Take(2)
                    .Append(Creatures.Find(static creature => creature is { Rank: 1, Level: 1 })!)
                    .Select(static creature => creature.ID)]);
                Flow.playLevel(static () =>
                {
                    foreach (var screen in new[] { "CharacterSelection", "Map" }) ScreenManager.Instance.close(screen);
                }, "level_0008", "difficulty_level_0021", "", allyAvatar: true, enemyAvatar: false, retry: false);
                game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
                Assert.Equal("0/3", game.Text("BubbleTaskCount"));
                game.Tap("BubbleTaskButton");
                Assert.True(game.Find("BubbleTaskItem").Exists());
                Scene.Current!.AutoMode = true;
                game.RunUntil(static () => Scene.Current!.mGOObject!.Owner.ActiveSelf);
                game.Run(3);
                Assert.True(TutorialManager.Instance.GetCurrentHighlight().Exists(), "Nothing points at the trunk.");
                game.TapOnStage(Scene.Current.mGOObject!.Owner);
                game.RunUntil(static () => Flow.CurrentState is ManagerGameFlow.eGameState.E_VICTORY);
                game.Run(10);
            });
    }

    private void Agree(string[] except, string[] goals, params Action[] all)
    {
        foreach (var what in all)
        {
            what();
            game.Settle();
        }
        var idle = string.Join('\n', goals.Where(static goal => !IsCounted(goal)));
        Assert.True(idle.Length == 0, idle);
        string[] counted = [.. Leaves(Missions.AchievementsProgress)];
        game.Restart();
        Assert.DoesNotContain(goals, static goal => !IsCounted(goal));
        string[] stored = [.. Leaves(Missions.AchievementsProgress)],
            different = [.. counted.Except(stored).Select(static leaf => "game: " + leaf), .. stored.Except(counted).Select(static leaf => "server: " + leaf)];
        var faults = string.Join('\n', different.Where(leaf => !except.Any(leaf.Contains)));
        Assert.True(faults.Length == 0, faults);
    }

    private static bool IsCounted(string goal) => IMission.Of(IMission.eMissionType.E_EVENT, "1#1#1",
        JsonNode.Parse("""{"tab":"1","rewards":{"hc":1},""" + goal + "}")) is { Text.Length: > 0 } mission
        && mission.Count.Count(Missions.AchievementsProgress, new MissionPlayer()) > 0;

    /// <summary>As on the way to a battle.</summary>
    private static void Pay(string level)
    {
        var price = RewardsParser.getRewards(DungeonContent.Of(level)!.getDifficultyLevel(level)!.Price).getRewardAt(0)!;
        Missions.incSpendCurrencyDungeonPVE(level, price.Type.ToString(), price.Amount);
    }

    private static string[] Others(CreatureData pupil, Func<CreatureData, bool> fits, int count) =>
        [.. Creatures.Where(other => other != pupil && fits(other)).Take(count).Select(static other => other.ID)];

    private static IEnumerable<string> Leaves(JsonNode? node) =>
        node is JsonObject branch
            ? branch.SelectMany(static entry => Leaves(entry.Value).Select(leaf => entry.Key + (leaf[0] == ' ' ? "" : "/") + leaf))
            : [$" {node}"];
}
