using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Economy;

/// <summary>The parcels of the month. Today's waits until it is taken.</summary>
public sealed class PopupDailyReward : IPopup
{
    private const string Cells = "UI/Popups/PopupDailyReward Items/", Taken = "PopupDailyRewardItemCompleted";
    private const float PastAlpha = 0.35f;

    [Part("RewardsGrid")] private SceneObject grid = null!;
    [Part("BonusIcon")] private ImageView bonusIcon = null!;
    [Part("BonusAmount")] private TextView bonusAmount = null!;
    [Part("DaysLeft")] private TextView daysLeft = null!;
    [Part("ButtonTake")] private SceneObject take = null!;
    [Part("ButtonDone")] private SceneObject done = null!;

    private (DateTime Day, bool CanTake) shown;

    private static (DateTime Day, bool CanTake) Now => (TimeUtils.NowServer.Date, DailyRewardsManager.Instance.CanPurchase);

    public override void configure(string parameters)
    {
        DailyRewardsManager.Instance.shown();
        Fill();
    }

    /// <summary>Midnight brings another parcel, and another month.</summary>
    public override void update()
    {
        if (Now != shown) Fill();
    }

    [Tap("ButtonDone")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    [Tap("ButtonTake")]
    private void __take()
    {
        var calendar = DailyRewardsManager.Instance;
        if (!calendar.CanPurchase) return;
        var day = calendar.NextDay;
        calendar.purchase(null);
        Fill();
        var taken = calendar.getRewardsForCurrentMonth().Append(calendar.getBonusRewardForCurrentMonth()).FirstOrDefault(parcel => parcel?.Day == day);
        if (taken is not null) ManagerGameFlow.getThis().changeState(E_DAILY_REWARDS_LOOT, null, taken.Reward, day.ToString(CultureInfo.InvariantCulture));
    }

    private void Fill()
    {
        var calendar = DailyRewardsManager.Instance;
        shown = Now;
        foreach (var old in grid.Node.Children.ToArray()) old.Owner.DestroyNow();
        var next = calendar.NextDay;
        foreach (var parcel in calendar.getRewardsForCurrentMonth())
        {
            var isPast = parcel.Day < next;
            var cell = grid.Node.Make(Cells + (isPast ? Taken : parcel.Path));
            var icon = Part<ImageView>(cell, "ItemIcon");
            Show(parcel, icon, Part<TextView>(cell, "Amount"));
            UIUtils.setAlpha(icon.Owner, isPast ? PastAlpha : 1);
            UIUtils.setText(Part<TextView>(cell, "Day"), parcel.Day.ToString(CultureInfo.InvariantCulture));
            cell.FindBelow("Check")!.SetActive(isPast);
            cell.FindBelow("Highlight")!.SetActive(parcel.Day == next && calendar.CanPurchase);
        }
        if (calendar.getBonusRewardForCurrentMonth() is { } bonus) Show(bonus, bonusIcon, bonusAmount);
        UIUtils.setText(daysLeft, (DateTime.DaysInMonth(shown.Day.Year, shown.Day.Month) - shown.Day.Day).ToString(CultureInfo.InvariantCulture));
        take.SetActive(shown.CanTake);
        done.SetActive(!shown.CanTake);
    }

    private static void Show(TDailyReward parcel, ImageView icon, TextView amount)
    {
        if (RewardsParser.getRewards(parcel.Reward, new RewardsParser.Option_All()).getRewardAt(0) is not { } reward) return;
        icon.Sprite = World.Current.Assets.Load<Sprite>(reward.Icon);
        UIUtils.setText(amount, reward.Amount > 1 ? UIUtils.formatWhole(reward.Amount) : "");
    }

    private static T Part<T>(SceneObject cell, string name) where T : Component => cell.FindBelow(name)!.Get<T>()!;
}

/// <summary>What was in today's parcel. Parameters: the reward as a formula, and the day.</summary>
public sealed class PopupDailyRewardLoot : IPopup
{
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
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "reward");
    }

    [Tap("TakeButton")]
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().changeState(E_DAILY_REWARDS, close)) FlyingPrize.From(rewards.Owner);
    }
}
