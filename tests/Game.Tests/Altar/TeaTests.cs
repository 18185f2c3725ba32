using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Altar;

public sealed class TeaTests
{
    /// <summary>The window stays for a moment, in which the creature is glad.</summary>
    [Fact]
    public void Tea_that_was_poured_is_no_longer_counted_and_promises_nothing_more()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var pupil = CreatureManager.Instance.Obtained.items().First(static creature => creature is { Rank: 1, CanLevelUp: true });
        ManagerGameFlow.getThis().executeShortcut("godAltar:toLevelUp");
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CanChangeState: true, CurrentState: E_GOD_ALTAR });
        game.Go(E_GOD_ALTAR_LEVEL_UP, pupil.ID);
        var slider = game.Find("Slider")!.Get<ValueSlider>()!;
        slider.Value = slider.Largest;
        game.Tap("ButtonUpgrade");
        Assert.Equal(UIUtils.formatWhole(PotionsManager.Instance.countObtained("potion_small")), game.Find("PotionsL1")!.FindBelow("Amount")!.Get<TextView>()!.Text);
        game.RunUntil(() => pupil.IsMaxLevel && game.Text("XPObtained") == "");
        Assert.False(PopupManager.Instance.exists("MaxLevel"));
    }
}
