using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Missions.Events;

/// <summary>Keeps the popup that the server wants to be seen, and asks for the content of a new day as soon as that disturbs nobody.</summary>
public sealed class ManagerEvents : Component
{
    private readonly HashSet<long> shown = [];
    private DateTime? mEndDate, mNextDate;
    private bool mCallCustomizerNeeded;
    private (string Giver, double Until) gift = ("", 0);

    public static ManagerEvents getThis() => GameContext.Manager<ManagerEvents>("ManagerEvents");

    /// <summary>Nobody is in the middle of something, and the server can answer: the message that waits for it would cover the way back to it.</summary>
    public static bool CanReload => !TutorialManager.Instance.IsTeaching && !ManagerGameFlow.getThis().ReloadingContent
        && GameSessionManager.SharedInstance.IsLogged() && !PopupManager.Instance.exists("ServerFeedback")
        && ManagerGameFlow.getThis().CurrentState is E_CITY_BUILDING or E_MISSIONS or E_VICTORY or E_FAILURE or E_FAILURE_NAV or E_PLAY_INSTANT_TICKETS_REWARDS;

    public CustomiserPopupConfig? PopupConfig { get; private set; }

    /// <summary>The popup's rewards to look at.</summary>
    public TRewardPack Rewards
    {
        get
        {
            var pack = new TRewardPack();
            if (PopupConfig?.m_kReward is not { } reward) return pack;
            foreach (var (currency, amount) in reward.m_kCurrencyRewards)
                if (ShopManager.Instance.translateCurrencyItem(currency) is { Length: > 0 } good)
                    pack.join(RewardsParser.getRewards(FormattableString.Invariant($"{good}:{amount}")));
            if (reward.m_kCurrencyRewards.Count > 0) return pack;
            foreach (var (sku, count) in reward.m_kStoreItemRewards)
                for (var i = 0; i < count && ShopManager.Instance.get(sku) is { } item; i++)
                    pack.join(RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_All()));
            pack.joinRewards();
            return pack;
        }
    }

    /// <summary>The popup comes at once or when its picture is there.</summary>
    public void askPopup() => PopupConfig = CustomizerManager.SharedInstance.PrepareOrGetCustomiserPopupByType(TranslationsManager.Instance.ISO.ToString());

    /// <summary>One that waits has its words and its picture in the language that was spoken before.</summary>
    public void reAsk()
    {
        if (PopupConfig is { } waiting) waiting.IsReturned = false;
        askPopup();
    }

    /// <summary>Its picture has come.</summary>
    public void setPopupConfig()
    {
        if (PopupConfig is null) askPopup();
    }

    /// <summary>True once for each popup that can be shown.</summary>
    public bool takePopup() => PopupConfig is { } popup && PopupCustomizer.TabOf(popup).Length > 0 && shown.Add(popup.m_iCustomizerCode);

    /// <summary>Whoever logs in again sees it again.</summary>
    public void forgetShown() => shown.Clear();

    public void popupViewed(bool destroy)
    {
        if (PopupConfig is not { } popup) return;
        CustomizerManager.SharedInstance.DiscardPopupResourcesAndSayToServer(popup, destroy);
        if (destroy) PopupConfig = null;
    }

    /// <summary>What the player has just taken is on its way.</summary>
    public bool AwaitsGift => World.Current.Clock.RealTime < gift.Until;

    /// <summary>It is here: who gives it, or empty for something that was bought.</summary>
    public string receive()
    {
        var giver = AwaitsGift ? gift.Giver : "";
        gift = ("", 0);
        return giver;
    }

    /// <summary>The player takes what it offers.</summary>
    /// <param name="giver">Whom he has to thank.</param>
    public void popupTransaction(string giver)
    {
        const double Longest = 10;
        gift = (giver, World.Current.Clock.RealTime + Longest);
        if (PopupConfig is { } popup) CustomizerManager.SharedInstance.DiscardPopupResourcesAndStartTransaction(popup);
        PopupConfig = null;
    }

    /// <summary>The first of several dates counts. One that is over already would make the game ask without end.</summary>
    public void setTimeToEnd(long seconds) => mEndDate = First(mEndDate, seconds);
    public void setTimeToNext(long seconds) => mNextDate = First(mNextDate, seconds);
    public void callCustomizerNeeded() => mCallCustomizerNeeded = true;

    protected override void OnFrame()
    {
        if (!mCallCustomizerNeeded && !(mEndDate <= TimeUtils.NowUTC) && !(mNextDate <= TimeUtils.NowUTC) || !CanReload) return;
        (mEndDate, mNextDate, mCallCustomizerNeeded) = (null, null, false);
        ManagerGameFlow.getThis().reloadContent();
    }

    private static DateTime? First(DateTime? known, long seconds) =>
        seconds < 1 || TimeUtils.NowUTC.AddSeconds(Math.Min(seconds, int.MaxValue)) is var date && known < date ? known : date;
}
