using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Missions;

/// <summary>What the tasks of the first weeks are. It leads back to them, or to the town if it was opened there.</summary>
public sealed class PopupBubbleTaskInfo : IPopup
{
    [Tap("ButtonConfirm")]
    public override void forceClose()
    {
        var isOverTasks = ScreenManager.Instance.exists("BubbleTask");
        if (!ManagerGameFlow.getThis().changeState(isOverTasks ? E_BUBBLES_TASKS : E_CITY_BUILDING, close)) return;
        if (ScreenCityBuilding.Open.Exists(out var town)) town.showBubbleTasksButtonHint();
    }
}

/// <summary>A prize for points. Parameters: the state to return to, the chapter and the gauge.</summary>
public sealed class PopupBubbleTaskRewardLoot : IPopup
{
    private const string Sound = GlobalConstants.MENUS_SFX_FOLDER + "daily_reward_loot";

    [Part("Rewards")] private RewardPanel rewards = null!;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [_, var chapter, var sku] || MissionsManager.Instance.getBubbleGauge(chapter, sku) is not { } gauge) return;
        rewards.show(gauge.Rewards);
        GameAudioManager.SharedInstance.PlayUISound(Sound);
    }

    [Tap("TakeButton")]
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().changeState(E_BUBBLES_TASKS, close)) FlyingPrize.From(rewards.Owner);
    }
}
