using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>A raid by the buttons that a player has.</summary>
public sealed class RaidRoundTripTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static RaidInstance? Raid => RaidsManager.Instance.Only;

    [Fact]
    public void A_battle_against_the_beast_of_the_guild_counts_and_pays()
    {
        JoinTownsfolk();
        Tap("ButtonRaids");
        game.Go(E_GUILDS_RAID_DETAIL, Raid!.Region);
        Tap("BattleButton");
        game.RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"));
        // Nothing is paid there.
        game.RunUntil(() => !game.Find("MapDetail(Clone)").Exists());
        // What practice is comes first, and only once.
        game.RunUntil(static () => PopupManager.Instance.exists("GuildRaidInfoBattleModes"));
        Tap("ButtonClose");
        SendSomebody(game);
        var fighter = Scene.Current!.SelectedAllies[0];
        var coins = PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);
        RaidsManager.Instance.setRaidBattleCreatureDamage(Scene.Current!.RaidId, "-1", 5000);
        // What that has earned is shown, and put to the rest.
        game.RunUntil(static () => ObjectSearch.FindAll<FlyingPrize>().Any());
        game.Go(E_SETTINGS);
        game.Run(1);
        Tap("ButtonExitBattle");
        Tap("ButtonYes");
        game.RunUntil(static () => ScreenManager.Instance.exists("Guilds") && Guilds.IsIdle);
        Assert.True(PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN) > coins);

        // Whoever has nodded off can't come along the next time.
        Assert.True(Raid!.hasFallen(fighter));
        game.Go(E_GUILDS_RAID_DETAIL, Raid!.Region);
        Tap("BattleButton");
        game.RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"));
        var selection = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        game.RunUntil(() => selection.ScrollList?.existsElement(fighter) == true && !FadeBlocker.Instance.isFading);
        Assert.Equal(0, selection.CountSelected);
        Assert.Equal(EScrollListElementState.E_DISABLED, selection.ScrollList!.getHolderElement(fighter)!.Get<IScrollBoxItem>()!.State);
        game.Press(Stonewake.Engine.Input.Key.Back);
        game.RunUntil(static () => ScreenManager.Instance.exists("Guilds") && Guilds.IsIdle);
        game.RunUntil(static () => Raid is { Attempts: 1 } raid && raid.iExistInLeaderboard());

        // The beast is still awake when the time is over: the place is paid by letter.
        game.Pass(TimeSpan.FromDays(3.1));
        SeeNews("DialogGuildConfirmation");
        Assert.Equal(TranslationsManager.Instance.get("TID_GUILDS_RAID_TIME_UP"), game.Text("Body"));
        Tap("ButtonClose");
        SeeNews(() =>
        {
            if (PopupManager.Instance.exists("GuildRaidRewarded")) return true;
            if (ManagerGameFlow.getThis().CanChangeState && game.Find("ButtonRewardedRaids").Exists(out var button) && PlayedGame.CanReach(button)) game.Tap(button);
            return false;
        });
        Assert.False(game.Find("BattleButton").Exists());
        Assert.NotEqual("", game.Text("AmountSelfScore"));
        Assert.All(game.Messages, static message => Assert.Contains("listens", message));
    }

    /// <summary>The server pays what it has heard of, and the game counts no more than that.</summary>
    [Theory]
    // The last blow, while the guild's bank holds enough for the next raid.
    [InlineData(true, 0)]
    // The machine sleeps in the middle of the battle: until after the raid, and until the guild has begun another one.
    [InlineData(false, 72.3)]
    [InlineData(false, 100)]
    public void A_battle_pays_what_the_server_knows_of(bool isFelled, double hoursAsleep)
    {
        JoinTownsfolk();
        if (isFelled) BuyOrders(game);
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        game.Go(E_GUILDS_RAID_DETAIL, Raid!.Region);
        Tap("BattleButton");
        SendSomebody(game);
        var raid = Scene.Current!.RaidId;
        RaidsManager.Instance.setRaidBattleCreatureDamage(raid, "0", 5000);
        if (hoursAsleep > 0) game.Pass(TimeSpan.FromHours(hoursAsleep));
        if (isFelled)
            Fell(game, static () => PopupManager.Instance.exists("VictoryRaid"));
        else if (Scene.Current is { IsDecided: false } battle) battle.Mode.Tell(battle, isVictory: false);
        game.Run(3);
        game.Settle();
        var coins = PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);
        game.Restart();
        Assert.Equal(coins, PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN));
        Assert.DoesNotContain(game.Messages, static message => message.Contains("has no claim", StringComparison.Ordinal));
    }

    [Fact]
    public void Whoever_ends_on_the_side_of_the_beast_needs_rest_too()
    {
        JoinTownsfolk();
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        game.Go(E_GUILDS_RAID_DETAIL, Raid!.Region);
        Tap("BattleButton");
        SendSomebody(game);
        var (battle, fighter) = (Scene.Current!, Scene.Current!.Units(enemies: false)[0]);
        battle.mAlliesMgr.Leave(fighter);
        battle.mEnemiesMgr.Join(fighter);
        battle.Mode.Tell(battle, isVictory: false);
        game.RunUntil(static () => PopupManager.Instance.exists("DefeatRaid"));
        game.Settle();
        Assert.True(Raid!.hasFallen(fighter.CreatureId));
    }

    /// <summary>He gets the id of whoever has left last.</summary>
    [Fact]
    public void A_newcomer_is_rested_and_in_no_team()
    {
        JoinTownsfolk();
        var (flow, creatures, teams) = (ManagerGameFlow.getThis(), CreatureManager.Instance, TeamsManager.Instance);
        var last = creatures.ObtainedSkus.MaxBy(static id => int.Parse(id, System.Globalization.CultureInfo.InvariantCulture))!;
        teams.loadTeamByDifficultyLevelSku(LevelManager.Instance.Levels.First().DifficultyLevels[0], TeamsManager.eTeam.E_DEFAULT_TEAM);
        teams.setIDsOfTeam([last]);
        flow.addActionRaidBattleStart(Raid!.RaidId, [last], null, null);
        flow.addActionRaidBattleEnd(success: false, null);
        game.Settle();
        flow.addActionRaidStatus(null);
        game.RunUntil(() => Raid!.hasFallen(last));

        creatures.removeCreature(last);
        flow.addActionCreatureSell([last], null);
        RewardsParser.getRewards("creature:creature_0000").collectRewards(TrackingStatesManager.eWhere.Gift_Box, InboxTray.Letter.eSource.inb, false);
        Assert.True(creatures.isObtained(last));
        Assert.Empty(teams.getValidIDs());
        Assert.False(Raid!.hasFallen(last));
        var before = Raid;
        flow.addActionRaidStatus(null);
        game.RunUntil(() => Raid != before);
        Assert.False(Raid!.hasFallen(last));
    }

    /// <summary>The hall, which tells it otherwise, is closed behind the choice of a team.</summary>
    [Fact]
    public void Whose_battle_does_not_begin_because_the_guilds_rest_hears_it()
    {
        JoinTownsfolk();
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        game.Go(E_GUILDS_RAID_DETAIL, Raid!.Region);
        Tap("BattleButton");
        game.RunUntil(static () => ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")?.getFirstSelectableGO().Exists() == true);
        game.Run(0.5);
        game.Tap(ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!.getFirstSelectableGO()!);
        game.Settle();
        game.StopServer();
        Tap("Start");
        game.Tap("ButtonYes");
        ManagerGameFlow.getThis().onGameActionSuccess("raid/battle/start", new JsonObject { ["maintenance"] = true });
        game.Run(0.5);
        Assert.Equal(TranslationsManager.Instance.get("TID_POPUP_GUILD_MAINTENANCE_MODE_DESC"), game.Text("Body"));
    }

    /// <summary>The player looks at what he can earn, takes a picture, is asked whether so few shall go, or reads what practice is.</summary>
    [Theory]
    [InlineData("RaidDamage")]
    [InlineData("Settings", "ButtonPhotoMode")]
    [InlineData("Start")]
    [InlineData("ButtonBattleModes")]
    public void A_raid_may_end_behind_what_lies_over_it(params string[] taps)
    {
        var isFighting = taps[0] is not ("Start" or "ButtonBattleModes");
        JoinTownsfolk();
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        game.Go(E_GUILDS_RAID_DETAIL, Raid!.Region);
        Tap("BattleButton");
        if (isFighting)
        {
            SendSomebody(game);
            foreach (var tap in taps) game.Tap(tap);
        }
        else
        {
            game.RunUntil(static () => ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection").Exists(out var choice) && choice.HasRoom);
            game.Run(0.5);
            game.Tap(ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!.getFirstSelectableGO()!);
            game.Tap(taps[0]);
        }
        game.Pass(TimeSpan.FromHours(72.3));
        game.RunUntil(static () => PopupManager.Instance.exists("DialogGuildConfirmation"));
        game.Run(1);
        for (var key = 0; key < 2; key++) game.Press(Stonewake.Engine.Input.Key.Back);
        game.RunUntil(() => isFighting ? PopupManager.Instance.exists("DefeatRaid") : !ScreenManager.Instance.exists("CharacterSelection"));
        Assert.Equal((1, false), (game.World.Clock.TimeScale, PopupManager.Instance.exists("BattlePhoto")));
    }

    /// <summary>Whoever has used his last try reads on past the hour at which all are rested, and past the end.</summary>
    [Fact]
    public void The_result_of_a_battle_follows_the_raid()
    {
        JoinTownsfolk();
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        foreach (var id in CreatureManager.Instance.ObtainedSkus.Take(Raid!.AttemptsLeft - 1).ToArray())
        {
            ManagerGameFlow.getThis().addActionRaidBattleStart(Raid.RaidId, [id], null, null);
            ManagerGameFlow.getThis().addActionRaidBattleEnd(success: false, null);
            game.Settle();
        }
        game.Go(E_GUILDS_RAID_DETAIL, Raid.Region);
        Tap("BattleButton");
        SendSomebody(game);
        Scene.Current!.endBattle();
        game.RunUntil(static () => PopupManager.Instance.exists("DefeatRaid"));
        game.Settle();
        Assert.Equal((false, true), (game.Find("ButtonReplay").Exists(), game.Find("TimerAttempts").Exists()));
        game.Pass(TimeSpan.FromSeconds(Raid.TimeRefresh + 2));
        Assert.Equal((true, false), (game.Find("ButtonReplay").Exists(), game.Find("TimerAttempts").Exists()));
        game.Pass(TimeSpan.FromSeconds(Raid.TimeLeft + 2));
        Assert.False(game.Find("ButtonReplay").Exists());
    }

    [Fact]
    public void Somebody_may_still_fight_when_a_raid_is_over()
    {
        JoinTownsfolk();
        var raid = Raid!;
        game.Go(E_GUILDS_RAID_DETAIL, raid.Region);
        game.Skip(TimeSpan.FromSeconds(raid.TimeLeft + 10));
        game.RunUntil(static () => Raid is { IsOver: true });
        Tap("BattleButton");
        Assert.Equal(TranslationsManager.Instance.get("TID_GUILDS_RAID_FINISHED_DESC_LAST_BATTLE"), game.Text("Body"));
        Tap("ButtonClose");
        game.Skip(TimeSpan.FromMinutes(5));
        game.RunUntil(() => !game.Find("BattleButton").Exists());
    }

    /// <param name="seesResult">Otherwise the program ends while the winners still rejoice.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Marching_orders_begin_a_raid(bool seesResult)
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(E_GUILDS_MAIN);
        Guilds.createOrEditGuild(create: true, new("Raiders", "We wake what sleeps", true, true, "", EmblemParts.Random().AddTo([])),
            static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length > 0);
        game.Go(E_GUILDS_RAID_DETAIL, "raid_region_0001");
        Tap("ActivateButton");
        Assert.Equal(TranslationsManager.Instance.get("TID_GUILDS_ERROR_NOT_ENOUGH_RESOURCES_DESC"), game.Text("Body"));
        Tap("ButtonClose");
        Assert.Null(Raid);
        Tap("ButtonClose");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);

        BuyOrders(game);
        Tap("ButtonRaids");
        game.Go(E_GUILDS_RAID_DETAIL, "raid_region_0001");
        game.RunUntil(() => game.Places().First().Get<PopupGuildRaidDetail>().Exists());
        Tap("ActivateButton");
        Tap("ButtonYes");
        game.RunUntil(static () => Guilds.IsIdle && Raid is { IsOver: false });
        Assert.Equal(0, Guilds.getGuildBattleCommands());

        // Whoever puts the last of it to bed has won for all.
        PersistenceManager.Instance.addInfoButton("raids_mode_info");
        Tap("ButtonClose");
        Tap("ButtonClose");
        // The hall knows it at once.
        SeeNews(static () => !PopupManager.Instance.PopupsOpen);
        Assert.False(game.Find("ActivateButton").Exists());
        Tap("BattleButton");
        SendSomebody(game);
        Fell(game, () => seesResult ? PopupManager.Instance.exists("VictoryRaid") : Scene.Current is { IsDecided: true });
        if (!seesResult)
        {
            game.Run(0.5);
            Assert.False(PopupManager.Instance.exists("VictoryRaid"));
            game.StartClient();
            game.LogIn();
        }
        game.RunUntil(static () => RaidsManager.Instance.PendingReward is not null);
        Assert.False(game.Find("ButtonReplay").Exists());

        // The first place is shown in the hall, taken once, and not offered again.
        if (seesResult) Tap("ButtonGuildHalls");
        else game.Go(E_GUILDS_MAIN);
        SeeNews("GuildRaidLoot");
        Assert.Equal("1", game.Text("AmountSelfPosition"));
        var stars = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        Tap("ButtonCollect");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen && RaidsManager.Instance.getLastRaid() is { Rewarded: true });
        Assert.True(PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD) > stars);
        var coins = PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);
        game.Settle();
        game.Restart();
        game.RunUntil(static () => Guilds is { IsInitialized: true, IsIdle: true });
        Assert.Equal((coins, null), (PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN), RaidsManager.Instance.PendingReward));
    }

    /// <summary>Wave after wave, whatever they do to the player's own.</summary>
    internal static void Fell(PlayedGame game, Func<bool> isOver) => game.RunUntil(() =>
    {
        Scene.Current?.Units(enemies: false).ForEach(static friend => friend.setLife(friend.TotalLife));
        if (Scene.Current is { IsAllysTurn: true } battle)
            foreach (var unit in battle.Units(true).Where(static unit => !unit.IsDead))
            {
                if (unit.IsBoss) RaidsManager.Instance.setRaidBattleCreatureDamage(battle.RaidId, "0", (long)unit.Life);
                // As an aura does. It has fallen all the same.
                unit.TotalLife *= 0.9f;
                unit.die();
            }
        return isOver();
    });

    /// <summary>Enough for a raid. A bright hall sells them.</summary>
    internal static void BuyOrders(PlayedGame game)
    {
        ManagerGameFlow.getThis().addActionGuildPotionConsume("guild_potion_1", 1000);
        for (var held = Guilds.getGuildBattleCommands(); Guilds.getGuildBattleCommands() < 20; held += 10)
        {
            ShopManager.Instance.buy(ShopManager.Instance.get("guild_shop_0006"));
            game.RunUntil(() => Guilds.getGuildBattleCommands() == held + 10);
            game.Run(1);
            if (PopupManager.Instance.PopupsOpen) game.Press(Stonewake.Engine.Input.Key.Back);
            game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        }
    }

    /// <summary>The guild may have grown meanwhile.</summary>
    private void SeeNews(string popup) => SeeNews(() => PopupManager.Instance.exists(popup));

    private void SeeNews(Func<bool> isThere)
    {
        game.RunUntil(() =>
        {
            if (PopupManager.Instance.exists("GuildLevelUp") && ManagerGameFlow.getThis().CanChangeState && game.Find("ButtonCollect").Exists())
                game.Tap("ButtonCollect");
            return isThere();
        });
        game.Run(0.5);
    }

    /// <summary>They lead there and have begun a raid.</summary>
    private void JoinTownsfolk()
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(E_GUILDS_MAIN);
        game.Tap("ButtonSearch");
        game.RunUntil(static () => PopupManager.Instance.exists("GuildSearch") && Guilds.IsIdle);
        game.Run(1);
        game.Write("InputField", "kettles");
        Tap("ButtonJoin");
        Tap("ButtonClose");
        game.RunUntil(static () => Guilds.IsIdle && !PopupManager.Instance.PopupsOpen);
        game.RunUntil(static () => Raid is not null);
    }

    /// <summary>The first of those who can be chosen fights alone. It is his turn.</summary>
    internal static void SendSomebody(PlayedGame game)
    {
        game.RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"));
        var selection = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        game.RunUntil(() => selection.getFirstSelectableGO().Exists());
        game.Run(0.5);
        game.Tap(selection.getFirstSelectableGO()!);
        game.RunUntil(() => selection.CountSelected == 1);
        Tap(game, "Start");
        Tap(game, "ButtonYes");
        game.RunUntil(static () =>
        {
            // A beginner may fall before his first turn.
            Scene.Current?.Units(enemies: false).ForEach(static friend => friend.TotalLife = 1e6f);
            return Scene.Current is { IsAllysTurn: true };
        });
    }

    private void Tap(string name) => Tap(game, name);

    /// <summary>As soon as it can be seen.</summary>
    internal static void Tap(PlayedGame game, string name)
    {
        game.RunUntil(() => Guilds.IsIdle && ManagerGameFlow.getThis().CanChangeState && game.Find(name).Exists());
        game.Run(0.5);
        game.Tap(name);
    }
}
