using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Presentation;

/// <summary>What a player gets and sees after a battle.</summary>
public sealed class ResultTests
{
    private readonly TestGame game = new();
    private readonly List<string> team = [];

    public ResultTests()
    {
        TestGame.Change("difficultyLevelsDefinitions", ("difficulty_level_0000", "rewards", "victory[sc:60,xp:50,xpAvatar:12]"));
        TestGame.Change("avatarProgressionDefinitions", ("avatar_level_02", "xpNeeded", "12"), ("avatar_level_03", "xpNeeded", "24"));
    }

    /// <summary>The player is in a battle, with one creature or with two.</summary>
    private HeadlessBattle Fight(string level = "level_0001", string difficulty = "difficulty_level_0000", bool isPair = false)
    {
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_PLAYING;
        team.Add(CreatureManager.Instance.addCreature("creature_0002"));
        if (isPair) team.Add(CreatureManager.Instance.addCreature("creature_0106"));
        var battle = new HeadlessBattle(game.Host);
        battle.Scene.loadLevel(level, difficulty, team);
        return battle;
    }

    /// <summary>The popup, once its outcome was celebrated.</summary>
    private PopupVictoryDefeatNavNew Open(string popup, string outcome)
    {
        var result = PopupManager.Instance.enqueue(popup, popup, string.Join(',', team) + outcome, UIManager.eUILayer.E_NORMAL_UI)!
            .Get<PopupVictoryDefeatNavNew>()!;
        Assert.False(result.Owner.FindBelow("Body")!.ActiveSelf);
        game.Host.RunSeconds(2.1);
        Assert.True(result.Owner.FindBelow("Body")!.ActiveSelf);
        return result;
    }

    [Fact]
    public void A_victory_pays_once_teaches_everybody_and_opens_the_next_level()
    {
        using var battle = Fight(isPair: true);
        Assert.True(battle.Run() && battle.End!.Value.Victory);
        var coins = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        var popup = Open("VictoryNavNew", ":victory");

        // Of 50 for two creatures the avatar gets 30 % of one share, and 12 of its own.
        Assert.Equal((60, 19), (PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT) - coins, AvatarManager.Instance.XP));
        Assert.Contains("difficulty_level_0000", LevelManager.Instance.DifficultyLevelsCompleted);
        Assert.True(popup.Owner.FindBelow("ButtonNext")!.ActiveSelf);
        var best = popup.Owner.GetAllBelow<ListCreatureBattleStats>().Max(static row => ((RectNode)row.Owner.FindBelow("DamageDealtBar")!.Node).Rect.Width);
        Assert.InRange(best, 1, 100);

        // Closed before the count is over.
        game.Host.RunSeconds(0.4);
        Assert.InRange(Learned(team[0]), 1, 24);
        PopupManager.Instance.closeAll();
        game.Host.RunSeconds(0.1);
        Assert.Equal([25, 25], team.Select(Learned));

        static float Learned(string id) => CreatureManager.Instance.get(id)!.XP;
    }

    [Fact]
    public void Who_has_no_patience_for_the_celebration_still_sees_what_he_has_won()
    {
        using var battle = Fight();
        var popup = PopupManager.Instance.enqueue("VictoryNavNew", "VictoryNavNew", team[0] + ":victory", UIManager.eUILayer.E_NORMAL_UI)!;
        game.Host.RunSeconds(0.5);
        UIManager.Instance.backAction();
        game.Host.RunSeconds(0.1);
        Assert.True(popup.FindBelow("Body")!.ActiveSelf);
    }

    /// <summary>The second level begins above 12. Of the 19 that a victory brings, 12 come with the prizes.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_new_level_is_celebrated_whichever_part_of_the_experience_brings_it(int before)
    {
        AvatarManager.Instance.loadAvatar(null, 1, before);
        using var battle = Fight(isPair: true);
        var result = Open("VictoryNavNew", ":victory");
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_VICTORY;
        // However quickly the player goes on: until then his taps reach no button, and only bring the news.
        Assert.False(PlayedGame.CanReach(result.Owner.FindBelow("ButtonMap")!));
        result.Owner.FindBelow("Skip")!.Get<PushButton>()!.Click();
        game.Host.RunSeconds(0.5);
        Assert.True(PopupManager.Instance.exists("AvatarLevelUp"));
    }

    [Fact]
    public void A_region_that_is_awake_leads_to_the_map_where_the_next_one_opens()
    {
        var last = LevelManager.Instance.getRegion("region_0000")!.Levels.Last();
        using var battle = Fight(last.Sku, last.difficultyLevel(DungeonContent.TLevel.eDifficultyLevel.E_EASY));
        var result = Open("VictoryNavNew", ":victory");
        Assert.Equal("Pudding Moor is awake!", result.Owner.FindBelow("Ribbon")!.FindBelow("Title")!.Get<TextView>()!.Text);
        Assert.Equal((false, true),
            (result.Owner.FindBelow("ButtonNext")!.ActiveSelf, result.Owner.FindBelow("ButtonWorldMap")!.FindBelow("notificationParent")!.ActiveInTree));
    }

    /// <summary>Its steps follow each other, but a defeat is no way on.</summary>
    [Theory]
    [InlineData("VictoryNavNew", ":victory", "ButtonNext")]
    [InlineData("DefeatNavNew", ":defeat", "ButtonPlay")]
    public void The_endless_stair_is_climbed_step_by_step(string popup, string outcome, string button)
    {
        TowerOfEternityManager.Instance.Current = 8;
        using var battle = Fight("toe_level_0002", "toe_difficulty_level_0002");
        var result = Open(popup, outcome);
        Assert.Equal([button], new[] { "ButtonPlay", "ButtonNext" }.Where(name => result.Owner.FindBelow(name)!.ActiveSelf));
    }

    /// <summary>Three or more are one picture, and its list sells them one by one.</summary>
    [Fact]
    public void Runes_of_a_battle_can_be_sold_before_going_on()
    {
        const string rune = "runePattern:pattern_rune_low:1";
        GlobalConfiguration.MINIMUM_PERFORMANCE_CONFIGURATION_FOR_PARTICLES_UI = -1;
        LevelManager.Instance.getDifficultyLevel("difficulty_level_0000")!.Rewards = $"victory[{rune},{rune},{rune}]";
        using var battle = Fight();
        var result = Open("VictoryNavNew", ":victory");
        var (free, coins) = (LimitationsManager.Instance.GameRunesFree, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        Assert.Equal(3, free);

        Click(Runes(), "ButtonInfo");
        var list = PopupManager.Instance.get("SellGlyphs")!;
        game.Host.RunSeconds(1);
        var cards = list.GetAllBelow<RewardCard>();
        Assert.Equal(3, cards.Count);
        for (var tap = 0; tap < 2; tap++) Click(cards[0].Owner, "SellButton");
        Assert.Equal((2, true), (LimitationsManager.Instance.GameRunesFree, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT) > coins));
        // Scrolled out of view, the card lets go of its rays.
        var rays = cards[0].Owner.FindBelow("ParticlesHolder2")!.Node.Children;
        Assert.Single(rays);
        cards[0].Owner.SetActive(false);
        game.Host.RunFrame();
        Assert.Empty(rays);
        Assert.Contains("2/", list.FindBelow("LimitationInfo")!.GetBelow<TextView>()!.Text);
        Click(list, "ButtonCollect");
        Assert.Equal(2, TRewardPack.FromString(result.Rewards).OnlyRunes().Count);
        Assert.Equal("2", Runes().FindBelow("Amount")!.Get<TextView>()!.Text);

        Click(Runes(), "ButtonInfo");
        list = PopupManager.Instance.get("SellGlyphs")!;
        game.Host.RunSeconds(1);
        foreach (var card in list.GetAllBelow<RewardCard>())
            for (var tap = 0; tap < 2; tap++) Click(card.Owner, "SellButton");
        Click(list, "ButtonCollect");
        Assert.DoesNotContain(result.Owner.GetAllBelow<Reward>(), static reward => reward.Owner.ActiveInTree);

        SceneObject Runes() => result.Owner.GetAllBelow<Reward>()
            .Single(static reward => reward.Owner.ActiveSelf && reward.Owner.FindBelow("ButtonInfo") is { ActiveSelf: true }).Owner;

        static void Click(SceneObject place, string name) => place.FindBelow(name)!.GetBelow<PushButton>()!.Click();
    }

    /// <summary>The map promises it, whatever kind of dungeon it is.</summary>
    [Fact]
    public void What_a_level_has_beside_its_prizes_comes_with_them()
    {
        TestGame.Change("towerOfTrialsUniqueRewards1Definitions",
            ("trial_once_1_01", "difficultyLevel", "sd_difficulty_0016"), ("trial_once_1_01", "rewards", "guildCoin:7"));
        using var battle = Fight("sd_level_0016", "sd_difficulty_0016");
        Open("VictoryNavNew", ":victory");
        Assert.Equal(7, PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN));
    }

    /// <summary>Another try costs 2 energy.</summary>
    [Theory]
    [InlineData(2, 5, false)]
    [InlineData(0, 2, true)]
    [InlineData(1, 1, true)]
    [InlineData(0, 1, false)]
    public void The_inbox_is_offered_when_its_gifts_would_pay_for_another_try(int held, int gift, bool offered)
    {
        using var battle = Fight();
        PlayerProfile.Instance.setCurrency(Currency.eType.E_ENERGY, held);
        InboxManager.Instance.loadPersistence(
            JsonNode.Parse($$"""{"inbox":[{"id":"gift#1","src":"mre","type":"energy","qty":{{gift}},"creation":0,"validUntil":99999999999999}]}"""));
        Assert.Equal(offered, Open("DefeatNavNew", ":defeat").Owner.FindBelow("ButtonInbox")!.ActiveSelf);
    }

    [Fact]
    public void The_badge_of_the_inbox_goes_with_the_last_gift_that_could_pay()
    {
        using var battle = Fight();
        PlayerProfile.Instance.setCurrency(Currency.eType.E_ENERGY, 0);
        InboxManager.Instance.loadPersistence(
            JsonNode.Parse("""{"inbox":[{"id":"gift#1","src":"mre","type":"energy","qty":5,"creation":0,"validUntil":99999999999999}]}"""));
        var badge = Open("DefeatNavNew", ":defeat").Owner.FindBelow("ButtonInbox")!.GetBelow<NotificationGlobe>()!.Get<AlphaGroup>()!;
        Assert.Equal(1, badge.Alpha);
        InboxManager.Instance.deleteLetter("gift#1");
        GameNotificationsManager.Instance.forceExecute();
        GameNotificationsManager.Instance.update();
        Assert.Equal(0, badge.Alpha);
    }

    /// <summary>Who has no room for more runes is asked first, and pays later.</summary>
    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void A_quick_second_try_is_paid_for_once(bool isInventoryFull, int paid)
    {
        PersistenceManager.Instance.FastBattle = true;
        LevelManager.Instance.getDifficultyLevel("difficulty_level_0000")!.Rewards = "victory[runePattern:pattern_rune_low:1]";
        using var battle = Fight();
        for (var i = 0; isInventoryFull && i < LimitationsManager.Instance.SoftRunesInventory; i++)
            RuneManager.Instance.addRune($"{i + 1}", "rune_01_1_3", null, isNew: false);
        PlayerProfile.Instance.setCurrency(Currency.eType.E_ENERGY, 10);
        Open("DefeatNavNew", ":defeat").Owner.FindBelow("ButtonPlay")!.Get<PushButton>()!.OnPointerClick(null!);
        Assert.Equal(10 - paid, PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY));
    }

    /// <summary>With no room for more runes the player is asked before another try, and may think better of it.</summary>
    [Theory]
    [InlineData("ButtonHome", ManagerGameFlow.eGameState.E_EXITING_BATTLE)]
    [InlineData("ButtonMap", ManagerGameFlow.eGameState.E_EXITING_BATTLE)]
    [InlineData("ButtonWorldMap", ManagerGameFlow.eGameState.E_EXITING_BATTLE)]
    [InlineData("WorldMapWord", ManagerGameFlow.eGameState.E_EXITING_BATTLE)]
    [InlineData("ButtonPlay", ManagerGameFlow.eGameState.E_BATTLE_CONFIRMATION)]
    public void Every_button_leads_on_after_a_defeat(string button, ManagerGameFlow.eGameState state)
    {
        LevelManager.Instance.getDifficultyLevel("difficulty_level_0000")!.Rewards = "victory[runePattern:pattern_rune_low:1]";
        using var battle = Fight();
        for (var i = 0; i < LimitationsManager.Instance.SoftRunesInventory; i++)
            RuneManager.Instance.addRune($"{i + 1}", "rune_01_1_3", null, isNew: false);
        PlayerProfile.Instance.setCurrency(Currency.eType.E_ENERGY, 10);
        // He has heard today's advice.
        for (var i = 0; i < 5; i++) DefeatAdvices.Next("difficulty_level_0000");
        var result = Open("DefeatNavNew", ":defeat");
        var flow = ManagerGameFlow.getThis();
        flow.CurrentState = ManagerGameFlow.eGameState.E_FAILURE_NAV;
        Click(result.Owner, button);
        Assert.Equal(state, flow.CurrentState);
        if (state == ManagerGameFlow.eGameState.E_EXITING_BATTLE) return;
        Click(PopupManager.Instance.get("DialogRunesLimitation")!, "ButtonClose");
        Assert.Equal((ManagerGameFlow.eGameState.E_FAILURE_NAV, false), (flow.CurrentState, PopupManager.Instance.exists("VictoryNavNew")));

        void Click(SceneObject place, string name)
        {
            place.FindBelow(name)!.GetBelow<PushButton>()!.Click();
            game.Host.RunSeconds(1);
        }
    }

    /// <summary>Taps put enemies behind each other; a second tap takes one out with all behind it.</summary>
    [Fact]
    public void The_player_plans_which_enemies_fall_first()
    {
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_PLAYING;
        PersistenceManager.Instance.SetAutofocusID("plan", "2;x;9;2;1");
        var wave = new DungeonContent.TWave(new("", "", 0, 3,
            "sku:creature_0001,level:3;sku:creature_0106,level:4,type:boss;sku:creature_0200,level:5", [], AutofocusID: "plan"));
        var shown = game.World.Assets.Load<ObjectTemplate>("UI/Popups/PopupBattleEnemies Items/PopupBattleEnemiesWaveInfo")!.Create()
            .Get<PopupBattleEnemiesWaveInfo>()!;
        shown.configure(wave, Colour.White, 1, isRaid: false, null);
        var cards = shown.Owner.GetAllBelow<ListCreatureCircularCard>();
        Assert.Equal(["creature_0106", "creature_0001", "creature_0200"], cards.Select(static card => card.Sku));
        Assert.Equal([2, 1], shown.Order);

        shown.SetConfigureBehaviorMode(true);
        foreach (var card in new[] { 1, 0 }) cards[card].OnPointerClick(null!);
        Assert.True(shown.IsModified);
        shown.SaveConfigurationIfBehaviorMode();
        Assert.Equal("2", PersistenceManager.Instance.GetAutofocusID("plan"));
    }

    [Fact]
    public void Advice_waits_until_the_defeat_was_told()
    {
        using var battle = Fight();
        PopupManager.Instance.enqueue("DefeatNavNew", "DefeatNavNew", team[0] + ":defeat", UIManager.eUILayer.E_NORMAL_UI);
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_FAILURE_NAV;
        game.Host.RunSeconds(1);
        Assert.False(PopupManager.Instance.exists("DefeatAdvice1"));
        game.Host.RunSeconds(1.5);
        var advice = PopupManager.Instance.get("DefeatAdvice1")!;
        // Glyphs are closed to a beginner, and so is the way to them.
        Assert.Equal("To the creatures", advice.FindBelow("GoGlyphsButton")!.GetBelow<TextView>()!.Text);
        Assert.DoesNotContain("lyph", advice.FindBelow("Advice")!.Get<TextView>()!.Text);
    }

    /// <summary>A grown creature becomes stronger with a star.</summary>
    [Theory]
    [InlineData(false, "ButtonLevelUp")]
    [InlineData(true, "ButtonRankUp")]
    public void Advice_leads_to_what_helps(bool isGrown, string rite)
    {
        using var battle = Fight();
        var creature = CreatureManager.Instance.get(team[0])!;
        if (isGrown) creature.Level = creature.MaxLevel;
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_FAILURE_ADVICE;
        var advice = PopupManager.Instance.enqueue("DefeatAdvice3", "DefeatAdvice3", "", UIManager.eUILayer.E_NORMAL_UI)!;
        advice.FindBelow("GoLevelUpButton")!.GetBelow<PushButton>()!.Click();
        Assert.True(game.Host.RunUntil(static () => ScreenGodAltar.Open.Exists(), 1000));
        Assert.True(ScreenGodAltar.Open!.Owner.FindBelow(rite)!.ActiveSelf);
    }

    [Theory]
    [InlineData(480, "ButtonReplay")]
    [InlineData(0, "TimerRoster")]
    public void Who_comes_home_from_a_raid_learns_whether_anybody_is_awake(int life, string shown)
    {
        team.Add(CreatureManager.Instance.addCreature("creature_0002"));
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        RaidsManager.Instance.getRaidInstanceByRaidId("raid")!.addCreature(team[0], 0, life, []);
        using var battle = new HeadlessBattle(game.Host);
        battle.Scene.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", team, safeMode: true);
        var result = PopupManager.Instance.enqueue("DefeatRaid", "DefeatRaid", "success:false;error:False", UIManager.eUILayer.E_NORMAL_UI)!;
        Assert.Equal([shown], new[] { "ButtonReplay", "TimerRoster", "TimerAttempts" }.Where(name => result.FindBelow(name)!.ActiveSelf));
    }

    [Fact]
    public void Prizes_are_counted_before_the_eyes_of_the_player()
    {
        var loot = new SceneObject("Loot", rect: true);
        RewardsParser.getRewards("sc:100", new RewardsParser.Option_All()).addLoot(loot, RewardsParser.eUIType.E_INLINE);
        loot.GetBelow<Reward>()!.CountUp(0.9375f);
        Assert.Equal("+94", loot.FindBelow("Amount")!.Get<TextView>()!.Text);
    }

    /// <summary>Also when the popup that showed them has closed.</summary>
    [Fact]
    public void Prizes_that_were_taken_fly_and_are_gone()
    {
        var loot = new SceneObject("Loot", rect: true);
        RewardsParser.getRewards("sc:100;hc:5", new RewardsParser.Option_All()).addLoot(loot, RewardsParser.eUIType.E_INLINE);
        FlyingPrize.From(loot);
        loot.DestroyNow();
        Assert.Equal(2, ObjectSearch.FindAll<FlyingPrize>().Count());
        game.Host.RunSeconds(2);
        Assert.Empty(ObjectSearch.FindAll<FlyingPrize>());
    }

    [Fact]
    public void Advice_speaks_of_stars_at_the_third_defeat_and_never_comes_more_than_twice_a_day()
    {
        var creature = CreatureManager.Instance.get(CreatureManager.Instance.addCreature("creature_0002"))!;
        var heard = Enumerable.Range(0, 6).Select(static _ => DefeatAdvices.Next("a") ?? "-");
        Assert.Equal("113---", string.Concat(heard));
        PotionsManager.Instance.addForSize(PotionsManager.eSize.E_SMALL, 1);
        Assert.Equal("2", DefeatAdvices.Next("a"));
        // Nobody can drink the tea.
        creature.Level = creature.MaxLevel;
        Assert.Equal("3", DefeatAdvices.Next("a"));
        game.Host.RunFrame(86400);
        PotionsManager.Instance.removeObtainedItem(PotionsManager.Instance.getSkuForSize(PotionsManager.eSize.E_SMALL), 1);
        Assert.Equal("1", DefeatAdvices.Next("a"));
    }
}
