using Stonewake.Engine.Ui;
using Stonewake.Game.Guilds.Quests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Missions.IMission.eMissionType;

namespace Stonewake.Game.Missions;

/// <summary>A mission in a list. There is a template for those under way, for those that are done, and for those that are paid.</summary>
public sealed class IScreenMissionsItem : IScrollBoxItem
{
    [Part("MissionName")] private TextView mName = null!;
    [Part("Loot")] private SceneObject mLoot = null!;
    [Part("TooltipAnchor")] private SceneObject mTooltipAnchor = null!;
    [Part("ButtonInfo")] private SceneObject info = null!;
    [Part("MissionIcon")] private ImageView? icon = null;
    [Part("Amount")] private TextView? amount = null;
    [Part("ProgressBarForeground")] private ImageView? mProgressBarForeground = null;
    [Part("LabelStatus")] private SceneObject? status = null;
    [Part("ButtonViewMission")] private PushButton? way = null;
    [Part("ButtonCollect")] private PushButton? collect = null;

    /// <summary>Seconds in which a new row is not meant: the one before it stood there.</summary>
    private const double Grace = 0.4;

    private readonly double made = World.Current.Clock.RealTime;
    private bool mPressed;

    public IMission Mission { get; private set; } = null!;
    public MissionStatus.eStatus ShownStatus { get; private set; }
    public SceneObject? CollectButton => collect.Exists() ? collect.Owner : null;
    public override string Id => Mission.Sku;

    public void configure(IMission mission)
    {
        (Mission, ShownStatus) = (mission, MissionsManager.Instance.getStatus(mission.Sku));
        mission.Rewards.addLoot(mLoot, mTooltipAnchor, RewardsParser.eUIType.E_INLINE);
        if (icon.Exists()) icon.Sprite = MissionIcons.Of(mission.Goal);
        info.SetActive(MissionsManager.Instance.isInGroup(mission));
        if (way.Exists())
        {
            var label = "";
            var counts = mission.MissionType == E_MISSION || mission.MissionType == E_EVENT && MissionsManager.Instance.isRunning(mission);
            var leads = counts && mission.Shortcut.Length > 0
                && ManagerGameFlow.getThis().validateShortcut(mission.Shortcut, ref label);
            way.Owner.SetActive(leads);
            UIUtils.setActive(status, !leads);
        }
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(mName, Mission.Text);
        UIUtils.setText(amount, $"{UIUtils.formatWhole(MissionsManager.Instance.getCurrent(Mission.Sku))}/{UIUtils.formatWhole(Mission.TotalAsInt)}");
        if (mProgressBarForeground.Exists()) mProgressBarForeground.FillAmount = Mission.Progress;
    }

    [Tap("ButtonInfo")] private void __info() => ManagerGameFlow.getThis().changeState(E_MISSION_DETAIL, null, Mission.Sku);

    protected override void OnCreated()
    {
        if (way.Exists()) way.Clicked += () =>
        {
            if (World.Current.Clock.RealTime - made > Grace) ManagerGameFlow.getThis().executeShortcut(Mission.Shortcut);
        };
        if (!collect.Exists()) return;
        collect.HasNext = true;
        collect.Clicked += __collect;
    }

    private void __collect()
    {
        if (mPressed) return;
        mPressed = true;
        var level = AvatarManager.Instance.Level;
        ManagerEventsHelper.collect(Mission, () =>
        {
            GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "reward");
            FlyingPrize.From(mLoot);
            if (AvatarManager.Instance.Level != level)
                ManagerGameFlow.getThis().changeState(E_AVATAR_LEVEL_UP, null, Mission.MissionType switch
                {
                    E_MISSION => "E_DAILY_MISSIONS",
                    E_ACHIEVEMENT => "E_ACHIEVEMENTS",
                    _ => "E_EVENT"
                });
            if (Owner.GetAbove<ScreenMissions>().Exists(out var screen)) screen.reorder();
            if (Owner.GetAbove<PopupEventDetail>().Exists(out var popup)) popup.missionGranted();
            if (Owner.GetAbove<PopupGuildQuestDetail>().Exists(out var quest)) quest.refreshData();
        });
    }
}
