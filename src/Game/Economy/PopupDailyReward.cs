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

    public override void configure(string parameters) => Fill();

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    [Tap("ButtonTake")]
    private void __take()
    {
        DailyRewardsManager.Instance.purchase(null);
        Fill();
    }

    private void Fill()
    {
        var calendar = DailyRewardsManager.Instance;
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
        var today = TimeUtils.NowServer;
        UIUtils.setText(daysLeft, (DateTime.DaysInMonth(today.Year, today.Month) - today.Day).ToString(CultureInfo.InvariantCulture));
        take.SetActive(calendar.CanPurchase);
    }

    private static void Show(TDailyReward parcel, ImageView icon, TextView amount)
    {
        if (RewardsParser.getRewards(parcel.Reward, new RewardsParser.Option_All()).getRewardAt(0) is not { } reward) return;
        icon.Sprite = World.Current.Assets.Load<Sprite>(reward.Icon);
        UIUtils.setText(amount, reward.Amount > 1 ? reward.Amount.ToString("N0", CultureInfo.InvariantCulture) : "");
    }

    private static T Part<T>(SceneObject cell, string name) where T : Component => cell.FindBelow(name)!.Get<T>()!;
}
