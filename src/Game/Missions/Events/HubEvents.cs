using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Missions.Events.LiveEventsManager.LiveEventState;

namespace Stonewake.Game.Missions.Events;

/// <summary>The running events on a slide in the town; while none runs, those that are announced.</summary>
public sealed class HubEvents : Component
{
    private const string Slide = "UI/Prefabs/Lists/ListHubEventsImage", Bullet = "UI/Prefabs/Lists/BulletPointHUB";

    [Part("Slides")] private ScrollableBulletInfo mScrollableBulletInfo = null!;
    [Part("Title")] private TextView mTitle = null!;
    [Part("TimeLeft")] private TextView mScrollTimer = null!;
    [Part("StartIn")] private SceneObject mStartInText = null!;
    [Part("Timer")] private SceneObject mEventTimer = null!;
    [Part("Flag")] private ImageView mFlag = null!;
    [Part("Lock")] private SceneObject mLock = null!;
    [Part("Star")] private SceneObject mStar = null!;
    [Part("News")] private SceneObject mNews = null!;

    private static readonly PerWorld<long> seenLast = new();

    private long[] mHubEventIds = [];
    private Texture?[] pictures = [];
    private long mWritten = -1;

    private static ManagerLiveEvents Events => ManagerLiveEvents.getThis();

    /// <summary>The event that is seen; -1 for none.</summary>
    public long CurrentEvent => mScrollableBulletInfo.CurrentPage < mHubEventIds.Length ? mHubEventIds[mScrollableBulletInfo.CurrentPage] : -1;

    protected override void OnCreated() => Events.ChangedCallback += setUp;

    protected override void OnDestroyed()
    {
        Events.ChangedCallback -= setUp;
        seenLast.Value = CurrentEvent;
    }

    protected override void OnFirstFrame()
    {
        mScrollableBulletInfo.onSlideChanged = setUpEventSlide;
        setUp();
    }

    private void setUp()
    {
        LiveEvent[] all = Events.Loaded ? [.. Events.EventIds.Select(Events.getEvent).OfType<LiveEvent>().OrderBy(static one => one.Priority)] : [];
        var state = all.Any(static one => one.State == E_ACTIVE) ? E_ACTIVE : E_TEASING;
        long[] ids = [.. all.Where(one => one.State == state).Select(static one => one.Code)];
        Texture?[] images = [.. ids.Select(Events.getImageOfEvent)];
        if (!ids.SequenceEqual(mHubEventIds) || !images.SequenceEqual(pictures))
        {
            (mHubEventIds, pictures) = (ids, images);
            mScrollableBulletInfo.createBullets(ids.Length, Bullet);
            mScrollableBulletInfo.createSlides(images, Slide);
            foreach (var slide in mScrollableBulletInfo.Content!.GetAllBelow<PushButton>()) slide.Clicked += openEventFromHub;
            // Whoever comes back to the town finds the event that he has left there.
            mScrollableBulletInfo.setSlide(Math.Max(0, Array.IndexOf(ids, seenLast.Value)), true);
        }
        UIUtils.setGOVisible(Owner, ids.Length > 0);
        setUpEventSlide();
    }

    public void setUpEventSlide()
    {
        if (Events.getEvent(CurrentEvent) is not { } seen) return;
        var (isAnnounced, isSocial) = (seen.State == E_TEASING, ManagerLiveEvents.getEventType(seen) == ManagerLiveEvents.eEventType.SOCIAL);
        UIUtils.setText(mTitle, seen.getLocalizedImageTitle);
        mNews.SetActive(isSocial && !isAnnounced);
        mStar.SetActive(!isSocial && !isAnnounced);
        mLock.SetActive(isAnnounced);
        mStartInText.SetActive(isAnnounced);
        mFlag.Colour = UIUtils.hexStrtoColor(isAnnounced ? "8B8383" : "FF4B4B", false);
        mEventTimer.SetActive(seen.canShowTime);
        mWritten = -1;
    }

    protected override void OnFrame()
    {
        var left = (long)Math.Max(0, Events.getTime(CurrentEvent));
        if (left == mWritten) return;
        mWritten = left;
        UIUtils.setText(mScrollTimer, left < 1 ? "" : TimeUtils.getShortTime(left));
    }

    private void openEventFromHub() => ManagerGameFlow.getThis().executeShortcut("events:" + CurrentEvent.ToString(CultureInfo.InvariantCulture));
}
