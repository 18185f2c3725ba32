using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Missions.Events.LiveEventsManager.LiveEventState;

namespace Stonewake.Game.Missions.Events;

/// <summary>Which events a list shows. The tabs of the screen stand in another order.</summary>
public enum FilterEventType { NONE, SOCIAL, COMING_SOON, TRIGGERED }

/// <summary>The events as posters. Parameters: nothing, the name of a tab, or the code of an event that stands on it.</summary>
public sealed class ScreenEvents : IScreen
{
    internal static readonly (string Name, FilterEventType Type)[] Tabs =
    [
        ("triggered", FilterEventType.TRIGGERED), ("normal", FilterEventType.NONE), ("teasing", FilterEventType.COMING_SOON), ("social", FilterEventType.SOCIAL)
    ];

    [Part("ButtonGroup")] private SceneObject mTabs = null!;
    [Part("EventsList")] private SceneObject mGOEventsList = null!;
    [Part("Empty")] private SceneObject mEmpty = null!;

    private ButtonGroup mButtonGroup = null!;
    private UIScrollList? mScrollList;
    private long[] mShown = [];
    private FilterEventType? mFilterEventType;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => __close;
    public override Action? HomeCallback => __close;

    private static ManagerLiveEvents Events => ManagerLiveEvents.getThis();

    public override void configure(string parameters)
    {
        mButtonGroup = new ButtonGroup((tab, _) => Show(Tabs[tab].Type), mTabs, "", autoClickFirst: false);
        mButtonGroup.Buttons[0].GetOrAdd<GreyPress>().Says = "TID_OFFERS_EMPTY";
        var wanted = Array.FindIndex(Tabs,
            tab => tab.Name == parameters
                || UIScrollListFilterTypeEvents.Of(tab.Type).Any(one => one.Code.ToString(CultureInfo.InvariantCulture) == parameters));
        Refresh();
        if (wanted >= 0 && Has(Tabs[wanted].Type)) mButtonGroup.forceClick(wanted);
        Events.ChangedCallback += Refresh;
    }

    public override void translate() => __setTitleTID("TID_EVENTS_TITLE");

    protected override void OnDestroyed()
    {
        Events.ChangedCallback -= Refresh;
        base.OnDestroyed();
    }

    /// <summary>Another tab if the one that is seen has nothing any more, and another list if there are other events in it.</summary>
    private void Refresh()
    {
        for (var i = 0; i < Tabs.Length; i++)
        {
            var type = Tabs[i].Type;
            // The player's own events keep their place.
            if (type == FilterEventType.TRIGGERED) mButtonGroup.setEnabled(i, Has(type));
            else mButtonGroup.Buttons[i].SetActive(Has(type));
            if (mButtonGroup.Buttons[i].GetBelow<NotificationGlobe>().Exists(out var badge))
                badge.Show(UIScrollListFilterTypeEvents.Of(type).Any(Events.HasNews));
        }
        UIUtils.setGOVisible(mTabs, Tabs.Count(static tab => Has(tab.Type)) > 1);
        var first = Array.FindIndex(Tabs, static tab => Has(tab.Type));
        mEmpty.SetActive(first < 0);
        if (first < 0) Show(FilterEventType.NONE);
        else if (mFilterEventType is not { } seen || !Has(seen)) mButtonGroup.forceClick(first);
        else Show(seen);
    }

    private static bool Has(FilterEventType type) => UIScrollListFilterTypeEvents.Of(type).Any();

    private void Show(FilterEventType type)
    {
        long[] shown = [.. UIScrollListFilterTypeEvents.Of(type).Select(static one => one.Code)];
        if (type == mFilterEventType && shown.SequenceEqual(mShown))
        {
            foreach (var row in mGOEventsList.GetAllBelow<EventsItem>()) row.refresh();
            return;
        }
        (mFilterEventType, mShown) = (type, shown);
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, mGOEventsList, multiple: false,
            center: true, canPick: false, "", "Scroll", UIScrollListFilterClass.idEvents(type));
        mScrollList.setCallbackTapElement(static row => Open(row.Get<EventsItem>()!.EventId));
    }

    private static void Open(long code)
    {
        if (Events.getEvent(code) is not { } known) return;
        if (known.State == E_DIED) UIUtils.showFeedbackText("TID_POPUP_EVENT_EXPIRED_DESC");
        else if (known.State == E_TEASING && known.getTeasingText.Length == 0) UIUtils.showFeedbackText("TID_COMING_SOON");
        else
        {
            var id = code.ToString(CultureInfo.InvariantCulture);
            PersistenceManager.Instance.addSeenEvent(id);
            Events.TellChange();
            ManagerGameFlow.getThis().changeState(E_EVENTS_DETAIL, null, id);
        }
    }

    private void __close() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, () =>
    {
        InboxManager.Instance.Timer.needCallInbox();
        Events.allEventsSeen();
        GameNotificationsManager.Instance.forceExecute();
        close();
    });
}

public static class EventLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idEvents(FilterEventType type) => new(new UIScrollListFilterTypeEvents(type));

        /// <summary>The errands on a page of an event.</summary>
        public static UIScrollListFilterClass idEventMissions(long eventCode, string tabId) => new(new UIScrollListFilterTypeMissionsEvents(eventCode, tabId));
    }
}

public sealed class UIScrollListFilterTypeEvents(FilterEventType type) : IUIScrollListFilterType
{
    /// <summary>What ends first comes first, and what is over last.</summary>
    public static IEnumerable<LiveEvent> Of(FilterEventType type)
    {
        var events = ManagerLiveEvents.getThis();
        return events.EventIds.Select(events.getEvent).OfType<LiveEvent>().Where(one => KindOf(one) == type)
            .OrderBy(static one => one.State is E_EXPIRED or E_DIED).ThenBy(static one => one.State == E_DIED).ThenBy(one => events.getTime(one.Code));
    }

    /// <summary>Two posters share the room of three.</summary>
    private const float WidthOfTwo = 790;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        LiveEvent[] all = [.. Of(type)];
        foreach (var one in all)
        {
            var row = box.Content.Make<EventsItem>(all.Length == 1 ? EventsItem.TemplateAlone : EventsItem.Template);
            if (all.Length == 2) row.RectNode.SizeDelta = row.RectNode.SizeDelta with { X = WidthOfTwo };
            row.configure(one.Code);
            box.add(row.Owner);
            yield return null;
        }
    }

    private static FilterEventType KindOf(LiveEvent one) => one.State == E_TEASING ? FilterEventType.COMING_SOON : ManagerLiveEvents.getEventType(one) switch
    {
        ManagerLiveEvents.eEventType.SOCIAL => FilterEventType.SOCIAL,
        ManagerLiveEvents.eEventType.TRIGGERED => FilterEventType.TRIGGERED,
        _ => FilterEventType.NONE,
    };
}

public sealed class UIScrollListFilterTypeMissionsEvents(long eventCode, string tabId) : MissionFilter("UI/Popups/PopupEventDetail Items/PopupEventDetailItem")
{
    protected override IEnumerable<IMission> Of(MissionStatus.eStatus status) => ManagerLiveEvents.getThis().getMissions(status, eventCode, tabId);
}

/// <summary>The poster of an event.</summary>
public sealed class EventsItem : IScrollBoxItem
{
    public const string Template = "UI/Screens/ScreenEvents Items/EventsItem", TemplateAlone = Template + "Alone";

    [Part("EventImage")] private TextureView mEventImage = null!;
    [Part("title")] private TextView mTitle = null!;
    [Part("ExpiredState")] private TextView mExpiredState = null!;
    [Part("Timer")] private SceneObject mTimer = null!;
    [Part("TimeLeft")] private TextView mTimeLeft = null!;
    [Part("TimeText")] private TextView mTimeText = null!;
    [Part("ComingSoon")] private SceneObject mComingSoon = null!;
    [Part("ActiveGlow")] private SceneObject mActiveGlow = null!;
    [Part("Achievements")] private SceneObject mAchievements = null!;
    [Part("ChestOpen")] private SceneObject mChestOpen = null!;
    [Part("Passive")] private SceneObject mPassive = null!;
    [Part("Social")] private SceneObject mSocial = null!;
    [Part("notificationParent")] private NotificationGlobe mNotification = null!;
    [Part("Wide")] private TextureView? mWide = null;
    [Part("Story")] private TextView? mStory = null;
    [Part("Prizes")] private RewardPanel? mPrizes = null;

    private LiveEvent mEvent = null!;
    private long mWritten = -1;

    private const int MostPrizes = 5;

    public long EventId => mEvent.Code;
    public override string Id => EventId.ToString(CultureInfo.InvariantCulture);

    private static ManagerLiveEvents Events => ManagerLiveEvents.getThis();

    public void configure(long code)
    {
        mEvent = Events.getEvent(code)!;
        refresh();
        if (mPrizes == null) return;
        var prizes = new TRewardPack();
        foreach (var mission in Missions(null)) prizes.join(mission.Rewards.getCloned());
        mPrizes.show(new TRewardPack(prizes.Rewards.Take(MostPrizes)));
    }

    public void refresh()
    {
        var (isActive, isOver, asks) = (mEvent.State == E_ACTIVE, mEvent.State is E_EXPIRED or E_DIED, Missions(null).Any());
        var isSocial = ManagerLiveEvents.getEventType(mEvent) == ManagerLiveEvents.eEventType.SOCIAL;
        mEventImage.Texture = Events.getImageOfEvent(EventId);
        if (mWide != null) mWide.Texture = mEventImage.Texture;
        mEventImage.Colour = isOver ? new Colour(0.6f, 0.6f, 0.68f) : Colour.White;
        mComingSoon.SetActive(mEvent.State == E_TEASING);
        mActiveGlow.SetActive(isActive && !ManagerLiveEvents.IsSeen(EventId));
        mAchievements.SetActive(asks);
        mPassive.SetActive(isActive && !asks && !isSocial);
        mSocial.SetActive(isActive && !asks && isSocial);
        var prizes = Events.PrizesOf(mEvent);
        mChestOpen.SetActive(prizes > 0);
        mNotification.Show(new BadgeSign(Events.HasNews(mEvent), prizes));
        mExpiredState.Owner.SetActive(isOver);
        mTimer.SetActive(mEvent.canShowTime && !isOver);
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(mTitle, mEvent.getLocalizedImageTitle);
        if (mStory != null) UIUtils.setText(mStory, mEvent.State == E_TEASING ? mEvent.getTeasingText : mEvent.Tabs.FirstOrDefault()?.Text ?? "");
        UIUtils.setText(mTimeText, TranslationsManager.Instance.get(mEvent.State == E_TEASING ? "TID_EVENT_STARTS_IN_NO_COLONS" : "TID_TIME_LEFT_NO_COLONS"));
        mWritten = -1;
        ShowTime();
    }

    protected override void OnFrame()
    {
        if (mEvent is not null) ShowTime();
    }

    private void ShowTime()
    {
        var left = (long)Math.Max(0, Events.getTime(EventId));
        if (left == mWritten) return;
        mWritten = left;
        UIUtils.setText(mTimeLeft, TimeUtils.getShortTime(left));
        // An hour more or less is no matter for what is over.
        if (mEvent.State == E_EXPIRED && Events.PrizesOf(mEvent) > 0)
            UIUtils.setText(mExpiredState, TranslationsManager.Instance.get("TID_EVENT_OVER_PAYS", TimeUtils.getShortTime(left)));
        else if (mEvent.State is E_EXPIRED or E_DIED) UIUtils.setText(mExpiredState, TranslationsManager.Instance.get("TID_POPUP_EVENT_EXPIRED_DESC"));
    }

    private IEnumerable<IMission> Missions(MissionStatus.eStatus? status) =>
        (status is { } one ? [one] : Enum.GetValues<MissionStatus.eStatus>()).SelectMany(wanted => Events.getMissions(wanted, EventId));
}
