using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Missions.Events;

/// <summary>An event: its poster, its pages, and what it asks for. Parameter: its code.</summary>
public sealed class PopupEventDetail : IPopup
{
    private const string Shop = "SHOP";

    /// <summary>The errands below it need the rest of the room.</summary>
    private const float LongestText = 290;

    [Part("EventObjectAnchor")] private SceneObject mGOEventObjectAnchor = null!;
    [Part("ButtonGroup")] private SceneObject mGOButtonGroup = null!;
    [Part("Title")] private TextView mGOTitle = null!;
    [Part("InfoEvent")] private SceneObject mGOInfoEvent = null!;
    [Part("InfoTeasing")] private SceneObject mGOInfoTeasing = null!;
    [Part("Rewards")] private SceneObject mGORewards = null!;
    [Part("MultipleAchievements")] private SceneObject mGOMultipleAchievements = null!;
    [Part("SingleAchievement")] private SingleAchievement mGOSingleAchievement = null!;
    [Part("TextEventNameEvent")] private TextView mGOTextEventNameEvent = null!;
    [Part("ParagraphEvent")] private TextView mGOParagraphEvent = null!;
    [Part("TextScrollBoxEvent")] private ScrollView mTextScrollBoxEvent = null!;
    [Part("TextScrollBar")] private SceneObject mTextScrollBar = null!;
    [Part("TextEventNameTeasing")] private TextView mGOTextEventNameTeasing = null!;
    [Part("ParagraphTeasing")] private TextView mGOParagraphTeasing = null!;
    [Part("ParagraphAchievements")] private TextView mGOParagrahAchievements = null!;
    [Part("ExternalButton")] private SceneObject mGOExternalButton = null!;
    [Part("ShopButton")] private SceneObject mGOShopButton = null!;

    private LiveEvent? mEvent;
    private EventsItem? mGOEventItem;
    private UIScrollList? mScrollList;
    private LiveEventTab? mCurrentTab;
    private LiveEventsManager.LiveEventState mDrawn;

    private static ManagerLiveEvents Events => ManagerLiveEvents.getThis();
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    private IReadOnlyList<LiveEventTab> Tabs => mEvent?.Tabs ?? [];

    /// <summary>One of each group on the page: what is ready, what is done, what is under way.</summary>
    private List<IMission> Missions => mCurrentTab is null
        ? []
        : [.. new[] { E_CAN_BE_GRANTED, E_COMPLETED, E_IN_PROGRESS }.SelectMany(status => Events.getMissions(status, mEvent!.Code, mCurrentTab.Id))];

    public override void configure(string parameters)
    {
        if (!long.TryParse(parameters, CultureInfo.InvariantCulture, out var code) || Events.getEvent(code) is not { } known) return;
        mEvent = known;
        mGOEventItem = mGOEventObjectAnchor.Node.Make<EventsItem>(EventsItem.Template);
        mGOEventItem.configure(code);
        mGOEventItem.Owner.Get<PushButton>()!.Interactable = false;
        foreach (var tab in Tabs) mGOButtonGroup.Node.Make<EventTab>("UI/Popups/PopupEventDetail Items/ButtonTab").configure(known, tab);
        _ = new ButtonGroup((tab, _) =>
        {
            if (Tabs[tab] != mCurrentTab) __tabPressed(tab);
        }, mGOButtonGroup, "", autoClickFirst: true);
        Events.ChangedCallback += Refresh;
        __setData();
    }

    public override void translate()
    {
        if (mEvent is not null) __setData();
    }

    public override void forceClose() => Flow.changeState(E_EVENTS, close);

    /// <summary>Nothing can be done in an event that is gone.</summary>
    public override void update()
    {
        mTextScrollBar.SetActive(mTextScrollBoxEvent.VisibleShare.Y < 1);
        if (mEvent?.State == LiveEventsManager.LiveEventState.E_DIED && Flow.CurrentState == E_EVENTS_DETAIL && Flow.CanChangeState) forceClose();
    }

    /// <summary>Purchases count, too.</summary>
    public override void shopClosed()
    {
        if (mEvent is not null) missionGranted();
    }

    /// <summary>A prize was taken.</summary>
    public void missionGranted()
    {
        if (mScrollList is not null && mScrollList.Box.Exists(out var box)) mScrollList.Filter?.mFilterType.reorder(box);
        else __setData();
        Events.TellChange();
    }

    protected override void OnDestroyed()
    {
        Events.ChangedCallback -= Refresh;
        base.OnDestroyed();
    }

    private void Refresh()
    {
        if (mEvent!.State != mDrawn) __setData();
        mGOEventItem!.refresh();
        foreach (var tab in mGOButtonGroup.GetAllBelow<EventTab>()) tab.refresh();
    }

    private void __tabPressed(int tab)
    {
        mCurrentTab = Tabs.ElementAtOrDefault(tab);
        __setData();
        var context = mEvent!.State == LiveEventsManager.LiveEventState.E_TEASING
            ? TrackingStatesManager.Popup_Context.Future
            : TrackingStatesManager.Popup_Context.Active;
        TrackingStatesManager.Instance.TrackLivePopup(context,
            mEvent.State is LiveEventsManager.LiveEventState.E_EXPIRED or LiveEventsManager.LiveEventState.E_DIED, (int)mEvent.Code, mEvent.Name, tab);
    }

    private void __setData()
    {
        mDrawn = mEvent!.State;
        var (isTeasing, missions) = (mDrawn == LiveEventsManager.LiveEventState.E_TEASING, Missions);
        UIUtils.setText(mGOTitle, mEvent.DisplayName);
        UIUtils.setGOVisible(mGOButtonGroup, !isTeasing && Tabs.Count > 1);
        mGOInfoTeasing.SetActive(isTeasing);
        mGOInfoEvent.SetActive(!isTeasing && missions.Count == 0);
        mGORewards.SetActive(!isTeasing && missions.Count > 0);
        mGOSingleAchievement.Owner.SetActive(missions.Count == 1);
        mGOMultipleAchievements.SetActive(missions.Count > 1);
        mGOExternalButton.SetActive(Link.Length > 0);
        mGOShopButton.SetActive(mCurrentTab?.Parameter(ePopupButtonAction.GAME_LINK) == Shop);
        mScrollList = null;
        if (isTeasing)
        {
            UIUtils.setText(mGOTextEventNameTeasing, mEvent.DisplayName);
            UIUtils.setText(mGOParagraphTeasing, mEvent.getTeasingText);
        }
        else if (missions.Count == 0)
        {
            UIUtils.setText(mGOTextEventNameEvent, mCurrentTab?.Title ?? "");
            UIUtils.setText(mGOParagraphEvent, mCurrentTab?.Text ?? "");
        }
        else if (missions.Count == 1) mGOSingleAchievement.configure(missions[0], mCurrentTab!.Text, missionGranted);
        else
        {
            UIUtils.setText(mGOParagrahAchievements, mCurrentTab!.Text);
            var place = mGOParagrahAchievements.RectNode;
            place.SizeDelta = place.SizeDelta with { Y = MathF.Min(mGOParagrahAchievements.PreferredHeight(place.Rect.Size.X), LongestText) };
            mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
                canPick: false, "", "Box", scrollBar: true, UIScrollListFilterClass.idEventMissions(mEvent.Code, mCurrentTab.Id));
        }
    }

    private string Link => mCurrentTab?.Parameter(ePopupButtonAction.OPEN_URL) ?? "";

    [Tap("ExternalButton")] private void __externalPressed() => HyperLinksManager.Instance.OpenUrl(Link);
    [Tap("ShopButton")] private void __shopPressed() => Flow.openShop("", "");
}

/// <summary>The way to a page, and how much waits there.</summary>
public sealed class EventTab : Component
{
    [Part("Text")] private TextView text = null!;
    [Part("Notification")] private NotificationGlobe notification = null!;

    private LiveEvent mEvent = null!;
    private LiveEventTab mTab = null!;

    public void configure(LiveEvent liveEvent, LiveEventTab tab)
    {
        (mEvent, mTab) = (liveEvent, tab);
        refresh();
    }

    public void refresh()
    {
        UIUtils.setText(text, mTab.Name);
        notification.Show(ManagerLiveEvents.getThis().getMissions(E_CAN_BE_GRANTED, mEvent.Code, mTab.Id).Count);
    }
}

/// <summary>An event that asks for one thing only.</summary>
public sealed class SingleAchievement : Component
{
    [Part("InfoText")] private TextView mGOInfoText = null!;
    [Part("CompletedBarGlow")] private SceneObject mGOCompletedBarGlow = null!;
    [Part("ProgressBarForeground")] private ImageView mGOProgressBarForeground = null!;
    [Part("ProgressionAmount")] private TextView mGOProgressionAmount = null!;
    [Part("LabelStatus")] private TextView mGOLabelStatus = null!;
    [Part("ButtonCollect")] private PushButton mGOButtonCollect = null!;
    [Part("ButtonShortcut")] private PushButton mGOButtonShortcut = null!;
    [Part("ItemName")] private TextView mGOItemName = null!;
    [Part("RewardIcon")] private SceneObject mGORewardIcon = null!;
    [Part("RewardsAmount")] private TextView mGORewardsAmount = null!;

    private IMission mMission = null!;
    private Action mGranted = null!;

    public void configure(IMission mission, string info, Action granted)
    {
        (mMission, mGranted) = (mission, granted);
        var (missions, texts, tid) = (MissionsManager.Instance, TranslationsManager.Instance, "");
        var status = missions.getStatus(mission.Sku);
        UIUtils.setText(mGOInfoText, $"{info}\n\n{mission.Text}");
        mGOCompletedBarGlow.SetActive(status == E_CAN_BE_GRANTED);
        mGOProgressBarForeground.FillAmount = mission.Progress;
        UIUtils.setText(mGOProgressionAmount, $"{UIUtils.formatWhole(missions.getCurrent(mission.Sku))}/{UIUtils.formatWhole(mission.TotalAsInt)}");
        UIUtils.setText(mGOLabelStatus,
            texts.get(status switch { E_IN_PROGRESS => "TID_ACHIEVEMENT_PROGRESSION", E_CAN_BE_GRANTED => "TID_ACHIEVEMENT_COLLECTED", _ => "TID_COMPLETED" }));
        var leads = status == E_IN_PROGRESS && MissionsManager.Instance.isRunning(mission) && mission.Shortcut.Length > 0
            && ManagerGameFlow.getThis().validateShortcut(mission.Shortcut, ref tid);
        mGOButtonShortcut.Owner.SetActive(leads);
        mGOButtonCollect.Owner.SetActive(!leads);
        mGOButtonCollect.Interactable = status == E_CAN_BE_GRANTED;
        var single = mission.Rewards.Count == 1 ? mission.Rewards.getRewardAt(0) : null;
        UIUtils.setText(mGOItemName, texts.get(single?.TID ?? "TID_GET_REWARDS"));
        mGORewardsAmount.Owner.SetActive(single is not null);
        if (single is null)
        {
            if (mission.Rewards.Count > 1) UIUtils.loadRawImageKeepingHeightAR(mGORewardIcon, "UI/Assets/Events/chest-generic-events");
            return;
        }
        single.loadIconInGO(mGORewardIcon);
        UIUtils.setText(mGORewardsAmount, UIUtils.formatWhole(single.Amount));
    }

    [Tap("ButtonShortcut")] private void __shortcut() => ManagerGameFlow.getThis().executeShortcut(mMission.Shortcut);

    [Tap("ButtonCollect")]
    private void __grantMission()
    {
        if (MissionsManager.Instance.getStatus(mMission.Sku) != E_CAN_BE_GRANTED) return;
        ManagerEventsHelper.collect(mMission, mGranted);
        if (mMission.Rewards.Count > 1) ManagerGameFlow.getThis().changeState(E_GATCHA_ITEM_REWARD, null, mMission.Rewards.ToText());
        else ManagerGameFlow.getThis().changeState(E_EVENTS_DETAIL_LOOT, null, mMission.Sku);
    }
}

/// <summary>What an event has paid. Parameter: the mission.</summary>
public sealed class PopupEventLoot : IPopup
{
    [Part("Rewards")] private RewardPanel rewards = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    public override void configure(string parameters)
    {
        if (MissionsManager.Instance.getMissionBySku(parameters) is { } mission) rewards.show(mission.Rewards);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", particles, "ui_godrays");
    }

    [Tap("TakeButton")]
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().changeState(E_EVENTS_DETAIL, close)) FlyingPrize.From(rewards.Owner);
    }
}
