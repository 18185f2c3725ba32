using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Missions;

/// <summary>What the tasks of the first weeks are. In the town a tap beside it doesn't shut it.</summary>
public sealed class PopupBubbleTaskInfo : IPopup
{
    [Part("ButtonConfirm")] private SceneObject confirm = null!;
    [Part("ButtonClose")] private SceneObject cross = null!;

    public override Action? BackCallback => Leave;

    private static bool IsOverTasks => ScreenManager.Instance.exists("BubbleTask");

    public override void configure(string parameters)
    {
        cross.SetActive(IsOverTasks);
        confirm.SetActive(!IsOverTasks);
    }

    public override void forceClose()
    {
        if (IsOverTasks) Leave();
    }

    [Tap("ButtonConfirm")]
    private void Leave()
    {
        if (!ManagerGameFlow.getThis().changeState(IsOverTasks ? E_BUBBLES_TASKS : E_CITY_BUILDING, close)) return;
        if (ScreenCityBuilding.Open.Exists(out var town)) town.showBubbleTasksButtonHint();
    }
}

/// <summary>A prize for points. Parameters: the state to return to, the chapter and the gauge.</summary>
public sealed class PopupBubbleTaskRewardLoot : IPopup
{
    private const string Sound = GlobalConstants.MENUS_SFX_FOLDER + "daily_reward_loot";

    [Part("Rewards")] private RewardPanel rewards = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [_, var chapter, var sku] || MissionsManager.Instance.getBubbleGauge(chapter, sku) is not { } gauge) return;
        rewards.show(gauge.Rewards);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", particles, "ui_godrays");
        GameAudioManager.SharedInstance.PlayUISound(Sound);
    }

    [Tap("TakeButton")]
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().changeState(E_BUBBLES_TASKS, close)) FlyingPrize.From(rewards.Owner);
    }
}
