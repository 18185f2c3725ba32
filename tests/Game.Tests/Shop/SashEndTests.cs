using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Shop;

public sealed class SashEndTests
{
    /// <summary>Whatever lies over it: the old month's prizes can't be taken any more, and he is told why he stands in the town.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("ButtonInfo")]
    [InlineData("ButtonRightPanelBuy")]
    [InlineData("ButtonAdd")]
    public void Nobody_stays_with_the_sash_of_a_month_that_is_over(string over)
    {
        using var game = new PlayedGame(rich: true, now: new DateTime(2027, 3, 31, 23, 0, 0, DateTimeKind.Utc));
        game.LogIn();
        game.RunUntil(static () => BattlePassManager.Instance.IsEnabled);
        game.Go(E_BATTLE_PASS);
        if (over.Length > 0) game.Tap(over);
        var (season, clinks) = (BattlePassManager.Instance, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        Assert.True(season.CountUncollectedRewardsAvailable() > 0);
        game.Pass(TimeSpan.FromMinutes(61));
        season.ClaimRewards(0, false, null);
        season.ClaimRewards(null);
        // What is bought there is nobody's business.
        if (ScreenManager.Instance.exists(ScreenShop.NAME)) game.Press(Engine.Input.Key.Back);
        game.RunUntil(static () => ObjectSearch.FindAll<FloatingFeedbackText>()
            .Any(static word => word.Owner.GetBelow<TextView>()!.Text == TranslationsManager.Instance.get("TID_BATTLE_PASS_OVER")), 20_000);
        game.RunUntil(static () => ScreenManager.Instance.IAmIn("CityBuilding"));
        game.Run(1);
        Assert.Equal((false, E_CITY_BUILDING, clinks),
            (PopupManager.Instance.PopupsOpen, ManagerGameFlow.getThis().CurrentState, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT)));
    }

    /// <summary>The answer comes at any moment of a second, and he stays in the town.</summary>
    [Fact]
    public void Whoever_sees_the_month_end_in_the_town_is_in_the_next_season()
    {
        using var game = new PlayedGame(rich: true, now: new DateTime(2027, 3, 31, 23, 58, 0, DateTimeKind.Utc).AddMilliseconds(500));
        game.LogIn();
        game.RunUntil(static () => BattlePassManager.Instance.IsEnabled);
        game.Run((new DateTime(2027, 4, 1, 0, 0, 5, DateTimeKind.Utc) - game.World.Clock.UtcNow).TotalSeconds);
        Assert.Equal(("season_04", true), (BattlePassManager.Instance.CurrentSeasonSku(), BattlePassManager.Instance.IsSeasonActive()));
    }

    /// <summary>Nobody would find it among all the others otherwise.</summary>
    [Fact]
    public void A_glyph_that_was_not_taken_comes_by_letter()
    {
        using var game = new PlayedGame(rich: true, now: new DateTime(2026, 12, 24, 12, 0, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Pass(TimeSpan.FromDays(10));
        game.Restart();
        game.RunUntil(static () => Letter() is not null);
        var glyphs = RuneManager.Instance.Obtained.Count;
        ManagerGameFlow.getThis().addActionInboxCollect(Letter(), null);
        Assert.Equal(glyphs + 1, RuneManager.Instance.Obtained.Count);
        game.Restart();
        Assert.Equal(glyphs + 1, RuneManager.Instance.Obtained.Count);

        static InboxTray.Letter? Letter() =>
            InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Letters.FirstOrDefault(static letter => letter.IsRuneCreature);
    }
}
