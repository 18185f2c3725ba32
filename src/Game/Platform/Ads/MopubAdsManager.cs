using static Stonewake.Game.Platform.Ads.MarketingManager;

namespace Stonewake.Game.Platform.Ads;

/// <summary>Plays a video when somebody wants one, with or without a reward, and sees to it that the next is there in time.</summary>
public sealed class MopubAdsManager : Component
{
    public enum EPlayResult { PLAYED, TIMEOUT, CLOSED }
    public enum EVideoEvent { Loaded, Failed, Expired, FailedToPlay, Shown, RewardEarned, Clicked, LeftApplication, Closed }

    /// <param name="isPrecached">One is always kept ready.</param>
    private sealed class Video(string unit, EMarketingAdType type, bool isPrecached)
    {
        public string Unit => unit;
        public EMarketingAdType Type => type;
        public bool IsReady { get; set; }
        public bool IsMissing => isPrecached && !IsReady;
    }

    private Video rewarded = new("", EMarketingAdType.E_AD_TYPE_REWARDED_VIDEO, false), plain = new("", EMarketingAdType.E_AD_TYPE_INTERSTITIAL, false);
    private Video? asked, lastAsked, wanted, playing;
    private Action<EPlayResult>? over;
    private float timeLimit, timeToAnswer, timeToStart;
    private bool hasEarned;

    public static MopubAdsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<MopubAdsManager>();

    /// <summary>Whoever brings the network to a system sets it before the first use.</summary>
    public IAdNetwork Network { get; set; } = new NoAdNetwork();

    public bool IsRewardedReady => rewarded.IsReady;
    public bool IsNotRewardedReady => plain.IsReady;
    public bool IsWaitingToPlayAVideo => wanted is not null;

    /// <param name="interstitialsAdUnit">What the network calls the place of videos without a reward.</param>
    /// <param name="cacheTimeout">Seconds after which the network is asked again.</param>
    public void Init(string interstitialsAdUnit, bool precacheInterstitial, string rewardedAdUnit, bool precacheRewarded, float cacheTimeout)
    {
        (plain, rewarded) = (new(interstitialsAdUnit, plain.Type, precacheInterstitial), new(rewardedAdUnit, rewarded.Type, precacheRewarded));
        timeLimit = Math.Max(cacheTimeout, 1);
        Network.Initialise("", "", [interstitialsAdUnit, rewardedAdUnit]);
        Precache();
    }

    /// <param name="callback">PLAYED only if the player has seen it to its end.</param>
    /// <param name="maxPlayStartWaitingTime">Seconds until it must have begun.</param>
    public void PlayRewarded(Action<EPlayResult> callback, float maxPlayStartWaitingTime) => Play(rewarded, callback, maxPlayStartWaitingTime);
    public void PlayNotRewarded(Action<EPlayResult> callback, float maxPlayStartWaitingTime) => Play(plain, callback, maxPlayStartWaitingTime);

    public void StopWaitingToPlayAVideo()
    {
        if (wanted is not null) Finish(EPlayResult.TIMEOUT);
    }

    /// <summary>Something that the network has told.</summary>
    public void OnVideoEvent(bool isRewarded, EVideoEvent what)
    {
        var video = isRewarded ? rewarded : plain;
        switch (what)
        {
            case EVideoEvent.Loaded:
                video.IsReady = true;
                if (asked == video) asked = null;
                if (wanted == video) Start(video);
                else Precache();
                break;
            // A video that failed is asked for again after its time.
            case EVideoEvent.Failed: break;
            case EVideoEvent.Expired when video != playing:
                video.IsReady = false;
                Precache();
                break;
            case EVideoEvent.Shown when isRewarded: hasEarned = false; break;
            case EVideoEvent.RewardEarned: hasEarned = true; break;
            default:
                if (video == playing)
                    Finish(what is EVideoEvent.Shown or EVideoEvent.Clicked || what == EVideoEvent.Closed && (hasEarned || !isRewarded)
                        ? EPlayResult.PLAYED
                        : EPlayResult.CLOSED);
                break;
        }
    }

    protected override void OnFrame()
    {
        var passed = World.Current.Clock.RealDelta;
        if (wanted is not null && (timeToStart -= passed) <= 0) Finish(EPlayResult.TIMEOUT);
        if (asked is null || (timeToAnswer -= passed) > 0) return;
        asked = null;
        Precache();
    }

    private void Play(Video video, Action<EPlayResult> callback, float patience)
    {
        StopWaitingToPlayAVideo();
        if (playing is not null || !video.IsReady && patience <= 0)
        {
            callback(EPlayResult.TIMEOUT);
            return;
        }
        over = callback;
        if (video.IsReady)
        {
            Start(video);
            return;
        }
        (wanted, timeToStart) = (video, patience);
        Precache();
    }

    private void Start(Video video)
    {
        (playing, wanted, hasEarned) = (video, null, false);
        Network.Show(video.Unit, video.Type);
    }

    private void Finish(EPlayResult result)
    {
        if (playing is not null) playing.IsReady = false;
        (playing, wanted) = (null, null);
        var tell = over;
        over = null;
        tell?.Invoke(result);
        Precache();
    }

    /// <summary>Asks for what somebody waits for, otherwise for the two kinds in turn.</summary>
    private void Precache()
    {
        if (asked is not null) return;
        var (first, second) = lastAsked == plain ? (rewarded, plain) : (plain, rewarded);
        if ((wanted ?? (first.IsMissing ? first : second.IsMissing ? second : null)) is not { } next) return;
        (asked, lastAsked, timeToAnswer) = (next, next, timeLimit);
        Network.Cache(next.Unit, next.Type);
    }
}
