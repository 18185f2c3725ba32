using Stonewake.Engine.Ui;

namespace Stonewake.Game.Missions;

/// <summary>The steps of a chain of missions. Parameters: one of them, "," and the state to which the popup leads back.</summary>
public sealed class PopupMissionDetail : IPopup
{
    private string mMissionSku = "";
    private ManagerGameFlow.eGameState prevState;

    public override void configure(string parameters)
    {
        if (parameters.Split(',') is not [var sku, var from]) return;
        (mMissionSku, prevState) = (sku, Enum.Parse<ManagerGameFlow.eGameState>(from));
        reload();
    }

    public void reload() => _ = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false,
        center: false, canPick: false, "", "Box", scrollBar: true, UIScrollListFilterClass.idMissions(mMissionSku));

    [Tap("ButtonOk")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(prevState, close);
}

/// <summary>A step: done, the one to do, or one for later.</summary>
public sealed class PopupMissionDetailItem : IScrollBoxItem
{
    [Part("MissionName")] private TextView mName = null!;
    [Part("Loot")] private SceneObject mLoot = null!;
    [Part("TooltipAnchor")] private SceneObject mTooltipAnchor = null!;

    private IMission mMission = null!;

    public void configure(IMission mission)
    {
        mMission = mission;
        mission.Rewards.addLoot(mLoot, mTooltipAnchor, RewardsParser.eUIType.E_INLINE);
        translate();
    }

    public override void translate() => UIUtils.setText(mName, mMission.Text);
}
