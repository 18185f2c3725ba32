using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Economy;

/// <summary>The parcels of the month. Whoever opens it has today's, and sees a moment later what is in it.</summary>
public sealed class PopupDailyReward : IPopup
{
    private const string Cells = "UI/Popups/PopupDailyReward Items/", Taken = "PopupDailyRewardItemCompleted", Plain = "PopupDailyRewardItemTier1";
    private const float PastAlpha = 0.35f, BeforeLoot = 1;

    [Part("RewardsGrid")] private SceneObject grid = null!;
    [Part("BonusIcon")] private ImageView bonusIcon = null!;
    [Part("BonusAmount")] private TextView bonusAmount = null!;
    [Part("DaysLeft")] private TextView daysLeft = null!;

    private ImageView? claimed;
    private (DateTime Day, bool CanTake) shown;

    private static (DateTime Day, bool CanTake) Now => (TimeUtils.NowServer.Date, Calendar.CanPurchase);
    private static DailyRewardsManager Calendar => DailyRewardsManager.Instance;

    public override void configure(string parameters)
    {
        Calendar.shown();
        Begin();
    }

    /// <summary>Midnight brings another parcel, and another month.</summary>
    public override void update()
    {
        if (Now != shown) Begin();
    }

    [Tap("ButtonDone")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    private void Begin()
    {
        var day = Calendar.NextDay;
        Fill(day);
        var parcel = Calendar.CanPurchase
            ? Calendar.getRewardsForCurrentMonth().Append(Calendar.getBonusRewardForCurrentMonth()).FirstOrDefault(parcel => parcel?.Day == day)
            : null;
        Calendar.purchase(null);
        shown = Now;
        if (parcel is not null) Run(Open());

        IEnumerator<Wait?> Open()
        {
            yield return Wait.Seconds(BeforeLoot);
            if (claimed.Exists()) claimed.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Card@leaf");
            while (!ManagerGameFlow.getThis().changeState(E_DAILY_REWARDS_LOOT, null, parcel.Reward, day.ToString(CultureInfo.InvariantCulture)))
                yield return null;
        }
    }

    /// <param name="next">The day whose parcel is taken now, or next time.</param>
    private void Fill(int next)
    {
        grid.Node.DestroyChildren();
        foreach (var parcel in Calendar.getRewardsForCurrentMonth())
        {
            var (isPast, isTaken) = (parcel.Day < next, parcel.Day == next && Calendar.CanPurchase);
            var look = isPast ? Taken : World.Current.Assets.Load<ObjectTemplate>(Cells + parcel.Path) == null ? Plain : parcel.Path;
            var cell = grid.Node.Make(Cells + look);
            var icon = Part<ImageView>(cell, "ItemIcon");
            Show(parcel, icon, Part<TextView>(cell, "Amount"));
            UIUtils.setAlpha(icon.Owner, isPast ? PastAlpha : 1);
            UIUtils.setText(Part<TextView>(cell, "Day"), parcel.Day.ToString(CultureInfo.InvariantCulture));
            var check = cell.FindBelow("Check")!;
            check.SetActive(isPast || isTaken);
            if (isTaken)
                foreach (var picture in check.GetAllBelow<ImageView>())
                    picture.Owner.GetOrAdd<ImageColor>().config(Colour.White, Colour.White.WithAlpha(0), 1, BeforeLoot, null);
            cell.FindBelow("Highlight")!.SetActive(isTaken);
            if (isTaken) claimed = cell.Get<ImageView>();
        }
        if (Calendar.getBonusRewardForCurrentMonth() is { } bonus) Show(bonus, bonusIcon, bonusAmount, isNamed: true);
        UIUtils.setText(daysLeft, DailyRewardsManager.RemainingDays.ToString(CultureInfo.InvariantCulture));
    }

    private static void Show(TDailyReward parcel, ImageView icon, TextView amount, bool isNamed = false)
    {
        if (RewardsParser.getRewards(parcel.Reward, new RewardsParser.Option_All()).getRewardAt(0) is not { } reward) return;
        reward.loadIconInGO(icon.Owner);
        UIUtils.setText(amount, isNamed ? reward.AmountTID : reward.Amount > 1 ? UIUtils.formatWhole(reward.Amount) : "");
    }

    private static T Part<T>(SceneObject cell, string name) where T : Component => cell.FindBelow(name)!.Get<T>()!;
}

/// <summary>What was in today's parcel. Parameters: the reward as a formula, and the day.</summary>
public sealed class PopupDailyRewardLoot : IPopup
{
    private const string Sound = GlobalConstants.MENUS_SFX_FOLDER + "daily_reward_loot";

    [Part("Rewards")] private RewardPanel rewards = null!;
    [Part("Day")] private TextView day = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;

    public override void configure(string parameters)
    {
        // A formula may have ";" of its own.
        var split = parameters.LastIndexOf(';');
        if (split < 0) return;
        rewards.show(parameters[..split]);
        UIUtils.setText(day, TranslationsManager.Instance.get("TID_DAILY_REWARD_DAY", parameters[(split + 1)..]));
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "ui_godrays");
        GameAudioManager.SharedInstance.PlayUISound(Sound);
    }

    [Tap("TakeButton")]
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().changeState(E_DAILY_REWARDS, close)) FlyingPrize.From(rewards.Owner);
    }
}
