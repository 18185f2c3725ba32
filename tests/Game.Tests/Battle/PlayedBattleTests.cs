using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Battle;

/// <summary>The first battle of the campaign, as a player sees it.</summary>
public sealed class PlayedBattleTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);
    private readonly double coins;

    public PlayedBattleTests()
    {
        game.LogIn();
        coins = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        game.Go(E_MAP);
        game.Go(E_MAP_DETAIL, "region_0000");
        game.Go(E_TEAM_SELECTION, "level_0001", "difficulty_level_0000", bool.TrueString, bool.FalseString);
        ManagerGameFlow.getThis().playLevel(null, "level_0001", "difficulty_level_0000", "", allyAvatar: true, enemyAvatar: false, retry: false);
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
    }

    private static Scene Fight => Scene.Current!;

    public void Dispose() => game.Dispose();

    private static void Strike() => Fight.Units(enemies: true).ForEach(static enemy => enemy.setLife(0));

    /// <summary>Somebody ends the program as soon as the last enemy has fallen.</summary>
    [Fact]
    public void Who_has_won_keeps_it_though_he_never_sees_the_result()
    {
        game.RunUntil(static () =>
        {
            if (Fight.IsAllysTurn) Strike();
            return Fight.CurrentSceneConfig!.IsLastWave && Fight.IsWaveFinished();
        }, 60_000);
        game.Run(0.5);
        Assert.False(PopupManager.Instance.exists("VictoryNavNew") || ScreenUI.Open!.Visible);
        var won = Fight.Settle(isVictory: true).Rewards.maxAmountByRewardType(TSingleReward.eRewardType.sc);
        game.StartClient();
        game.LogIn();
        Assert.InRange(PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT) - coins, Math.Max(1, won), won + Rules.Campaign.Pickup.Amount);
        Assert.True(game.World.Preferences.Has("BestTimeAt_difficulty_level_0000"));
    }

    /// <summary>Each defeat in a later wave offers another try, and closing the program there doesn't make the battle undone.</summary>
    [Fact]
    public void Who_pays_for_another_try_gets_the_same_wave_once()
    {
        var gems = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        Strike();
        game.RunUntil(static () => Fight is { IsAllysTurn: true, CurrentSceneConfig.Wave: 1 }, 60_000);
        Fall();
        // "Yes" comes to lie under his finger, and nobody has read the question when the second press of a pair falls.
        var spot = ((RectNode)game.Find("ButtonRetry")!.Node).WorldRect.Center;
        for (var press = 0; press < 2; press++) game.Tap(spot);
        Assert.Equal(gems, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
        game.Tap("ButtonContinue");
        game.RunUntil(static () => Fight is { IsAllysTurn: true, CurrentSceneConfig.Wave: 1 }, 60_000);
        Assert.All(Fight.Units(enemies: true), static enemy => Assert.Equal(enemy.TotalLife, enemy.Life));
        Fall();
        game.Run(1);
        game.StartClient();
        game.LogIn();
        Assert.Equal(gems - PricesManager.Instance.hcLevelRetry, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));

        void Fall()
        {
            Fight.Units(enemies: false).ForEach(static own => own.setLife(0));
            game.RunUntil(static () => PopupManager.Instance.exists("DefeatPrev"), 60_000);
        }
    }

    /// <summary>The last blow lands behind the question whether he wants to leave.</summary>
    [Fact]
    public void Who_leaves_a_battle_that_is_won_still_gets_its_result()
    {
        game.RunUntil(static () =>
        {
            if (Fight is { IsAllysTurn: true, CurrentSceneConfig.IsLastWave: false }) Strike();
            return Fight is { IsAllysTurn: true, CurrentSceneConfig.IsLastWave: true };
        }, 60_000);
        game.Go(E_SETTINGS);
        Strike();
        game.Run(1);
        game.Tap("ButtonExitBattle");
        game.Tap("ButtonYes");
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_VICTORY, 60_000);
    }

    /// <summary>The winners stand in a light of their own.</summary>
    [Fact]
    public void The_next_battle_in_a_place_has_the_light_of_the_first()
    {
        PersistenceManager.Instance.FastBattle = true;
        var first = Light();
        game.RunUntil(() =>
        {
            if (Fight.IsAllysTurn) Strike();
            return game.Find("ButtonPlay").Exists(out var again) && PlayedGame.CanReach(again);
        }, 60_000);
        game.Tap("ButtonPlay");
        game.RunUntil(static () => Fight.IsAllysTurn);
        Assert.Equal(first, Light());

        static Quaternion Light() => ObjectSearch.Find("Arena/Light_ambient")!.Node.Rotation;
    }

    /// <summary>Errands ask for what was won in a region, and the server knows what was.</summary>
    [Fact]
    public void What_is_sold_beside_a_battle_was_not_won_in_it()
    {
        ManagerGameFlow.getThis().addActionRuneSell(RuneManager.Instance.Obtained.Keys.First(), null);
        Assert.DoesNotContain("obtainCurrencyDungeon", MissionsManager.Instance.AchievementsProgress.ToJsonString());
    }

    /// <summary>The card of the current task has a bar of its own.</summary>
    [Fact]
    public void The_bar_over_the_great_spell_fills_and_no_other()
    {
        var task = Filled("BubbleTaskItem");
        Fight.Turns.Single(static bar => bar.Character is Avatar).Progress = 0.5f;
        game.Run(2);
        Assert.Equal(0.5f, Filled("AvatarSpellAnchor"), 0.05f);
        Assert.Equal(task, Filled("BubbleTaskItem"));

        static float Filled(string place) => ScreenUI.Open!.Owner.FindBelow(place)!.GetAllBelow<ImageView>()
            .Single(static image => image.Owner.Name.EndsWith("Progress", StringComparison.Ordinal)).FillAmount;
    }

    /// <summary>The look ends with the effect, also for those whom the next wave calls to order.</summary>
    [Fact]
    public void Who_was_frozen_when_a_wave_fell_thaws()
    {
        var friend = Fight.Units(enemies: false)[0];
        friend.addActiveIngredient(TestBattle.Effect("frost turns:9"));
        Strike();
        game.RunUntil(static () => Fight.CurrentSceneConfig!.Wave == 1, 60_000);
        Assert.False(friend.Effects.Has(ISpellIngredient.eType.E_FROST));
        Assert.True(ActionsManager.SharedInstance.IsPlaying(friend.Model, "ACTION_FINISH_FROST"));
    }
}
