using System.Globalization;
using static Stonewake.Game.Missions.Events.LiveEventsManager.LiveEventState;

namespace Stonewake.Game.Missions.Events;

/// <summary>The events as the player sees them: from day to day, with their pictures and errands.</summary>
public sealed class ManagerLiveEvents : Component
{
    public enum eEventType
    {
        NONE,
        SOCIAL,
        /// <summary>For this player alone.</summary>
        TRIGGERED,
        /// <summary>Its errands count, and nobody sees it.</summary>
        SILENT,
    }

    private readonly OrderedDictionary<long, LiveEvent> mEvents = [];
    private readonly Dictionary<long, LiveEvent> mSilentEvents = [];
    private readonly Dictionary<long, Texture?> mImages = [];
    private bool mNeedToReloadContent, hasLostAnswer;

    /// <summary>What was asked for and is not answered; none before the first question.</summary>
    private HashSet<long>? mEventsToLoad;

    public static ManagerLiveEvents getThis() => GameContext.Manager<ManagerLiveEvents>("ManagerLiveEvents");

    /// <summary>Something is different about the events, or there are others.</summary>
    public event Action? ChangedCallback;

    public IEnumerable<long> EventIds => mEvents.Keys;

    /// <summary>Their texts and errands are there.</summary>
    public bool LoadedOnlyEvents => mEventsToLoad is { Count: 0 };

    /// <summary>Their pictures too. One that got lost has come as well as it will.</summary>
    public bool Loaded => LoadedOnlyEvents && mEvents.Keys.All(mImages.ContainsKey);

    /// <summary>Asks the server for all of them.</summary>
    public void askEvents()
    {
        mEvents.Clear();
        mSilentEvents.Clear();
        mImages.Clear();
        MissionsManager.Instance.removeEvents();
        (mEventsToLoad, hasLostAnswer) = ([], false);
        Ask(E_ACTIVE, E_EXPIRED, E_TEASING);
    }

    /// <summary>What got lost on its way is asked for once more, when the player next comes to the town.</summary>
    public void askForLost()
    {
        if (!hasLostAnswer) return;
        hasLostAnswer = false;
        Ask(E_ACTIVE, E_EXPIRED, E_TEASING);
    }

    /// <summary>A game that is left open finds the next ones too.</summary>
    private void AskForNew() => Ask(E_ACTIVE, E_TEASING);

    private void Ask(params LiveEventsManager.LiveEventState[] states)
    {
        if (mEventsToLoad is not { } awaited) return;
        foreach (var state in states)
        {
            LiveEvent[] others = [.. LiveEventsManager.SharedInstance.Of(state)
                .Where(told => !awaited.Contains(told.Code) && !mEvents.ContainsKey(told.Code) && !mSilentEvents.ContainsKey(told.Code))];
            awaited.UnionWith(others.Select(static told => told.Code));
            LiveEventsManager.SharedInstance.GetLiveEventDetails(others, hasCome =>
            {
                if (awaited != mEventsToLoad) return;
                hasLostAnswer |= !hasCome;
                awaited.ExceptWith(others.Select(static told => told.Code));
                TellChange();
            });
        }
    }

    public LiveEvent? getEvent(long code) => mEvents.GetValueOrDefault(code);

    /// <summary>Also one that nobody sees.</summary>
    private LiveEvent? Find(long code) => getEvent(code) ?? mSilentEvents.GetValueOrDefault(code);

    public LiveEventsManager.LiveEventState getState(long code) => Find(code)?.State ?? E_DIED;

    public bool isSilent(long code) => mSilentEvents.ContainsKey(code);
    public eEventType getEventType(long code) => getEvent(code) is { } known ? getEventType(known) : eEventType.NONE;

    public static eEventType getEventType(LiveEvent known) =>
        Enum.TryParse<eEventType>(known.TypeName.ToUpperInvariant(), out var type) && Enum.IsDefined(type) ? type : eEventType.NONE;

    public Texture? getImageOfEvent(long code) => mImages.GetValueOrDefault(code);

    /// <summary>Seconds until it begins, ends, or pays no more.</summary>
    public double getTime(long code) => Find(code)?.NextStep - TimeUtils.NowUTCDouble ?? 0;

    public List<IMission> getMissions(MissionStatus.eStatus status, long code, string tabId = "") =>
        MissionsManager.Instance.getLiveEvents(status, code, tabId);

    /// <summary>What the player has not opened yet.</summary>
    public int numNewEvents() => mEvents.Values.Count(static known => known.State == E_ACTIVE && !IsSeen(known.Code));
    public static bool IsSeen(long code) => PersistenceManager.Instance.SeenEvents!.Contains(code.ToString(CultureInfo.InvariantCulture));

    public void allEventsSeen()
    {
        foreach (var known in mEvents.Values)
            if (known.State == E_ACTIVE) PersistenceManager.Instance.addSeenEvent(known.Code.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Prizes that wait in it. What is gone sends them by letter.</summary>
    public int PrizesOf(LiveEvent known) => known.State == E_DIED ? 0 : getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, known.Code).Count;

    /// <summary>Something waits in it: a prize, or the event itself.</summary>
    public bool NeedsAttention(LiveEvent known) => PrizesOf(known) > 0 || known.State == E_ACTIVE && !IsSeen(known.Code);

    /// <summary>Also what is announced, if there is something to read about it.</summary>
    public bool HasNews(LiveEvent known) => NeedsAttention(known) || known.State == E_TEASING && known.getTeasingText.Length > 0 && !IsSeen(known.Code);

    protected override void OnCreated()
    {
        LiveEventsManager.SharedInstance.onLiveEventDetails += Place;
        LiveEventsManager.SharedInstance.LiveEventsTold += AskForNew;
        TranslationsManager.Instance.Changed += translate;
        // Earlier versions kept the pictures there.
        FileUtils.RemoveDirectoryInDeviceStorage("events");
    }

    protected override void OnFrame()
    {
        if (!LoadedOnlyEvents) return;
        var changed = false;
        foreach (var known in mEvents.Values.Concat(mSilentEvents.Values))
        {
            if (known.NextStep is not { } next || next >= TimeUtils.NowUTCDouble) continue;
            known.State = known.State switch { E_TEASING => E_ACTIVE, E_ACTIVE => E_EXPIRED, _ => E_DIED };
            mNeedToReloadContent |= known.HasRules && known.State is E_ACTIVE or E_EXPIRED;
            changed = true;
        }
        if (changed) TellChange();
        if (!mNeedToReloadContent || !ManagerEvents.CanReload) return;
        mNeedToReloadContent = false;
        ManagerGameFlow.getThis().reloadContent();
    }

    private void Place(LiveEvent known)
    {
        mEventsToLoad?.Remove(known.Code);
        var isSilent = getEventType(known) == eEventType.SILENT || known.Image.Length == 0;
        if (isSilent) mSilentEvents[known.Code] = known;
        else mEvents[known.Code] = known;
        MissionsManager.Instance.addEventGoals(known);
        if (getEventType(known) == eEventType.TRIGGERED && known.State is E_TEASING or E_ACTIVE)
            MissionsManager.Instance.showInGameNotificationWhenLiveEventArrives(known.Code);
        if (!isSilent) Load(known);
        TellChange();
    }

    private void Load(LiveEvent known)
    {
        GenericFileDownloaderManager.SharedInstance.downloadFile(known.Image,
            (result, file) => Run(Read(result == GenericFileDownloaderManager.eResult.E_ERROR ? "" : file)));

        IEnumerator<Wait?> Read(string file)
        {
            AssetRequest<Texture>? picture = null;
            if (file.Length > 0)
                picture = World.Current.Assets.Beside(new AssetFolder(World.Current.Device.DataFolder), packsPictures: true)
                    .LoadAsync<Texture>(file);
            while (picture?.IsDone == false) yield return null;
            if (getEvent(known.Code) != known) yield break;
            mImages[known.Code] = picture?.Asset;
            TellChange();
        }
    }

    /// <summary>Another language may have other pictures. The words are there at once.</summary>
    private void translate()
    {
        foreach (var known in mEvents.Values) Load(known);
        TellChange();
    }

    internal void TellChange()
    {
        GameNotificationsManager.Instance.forceExecute();
        ChangedCallback?.Invoke();
    }
}
