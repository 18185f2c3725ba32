using System.Globalization;

namespace Stonewake.Game.Rewards;

/// <summary>A popup with a yes and a no.</summary>
public interface IConfirmationPopup
{
    void setCallbacks(Action? yes, Action? no);
}

/// <summary>A popup that asks whether a price shall be paid.</summary>
public interface ISpendConfirmationPopup : IConfirmationPopup
{
    void setCurrency(string currencyName, int amount);
}

/// <summary>The questions around a price.</summary>
internal static class SpendDialogs
{
    public static void OpenConfirmation(TSingleReward price, Action yes, Action? no)
    {
        if (Open<ISpendConfirmationPopup>("DialogConfirmSpendCurrency", "") is not { } popup) return;
        popup.setCurrency(price.Type.ToString(), price.Amount);
        popup.setCallbacks(yes, no);
    }

    /// <summary>Shows the first currency that is short. Only some can be had in the shop.</summary>
    public static void OpenGoToShop(IReadOnlyList<TSingleReward> price, string item, Action? yes, Action? no, bool track)
    {
        var missing = price.FirstOrDefault(reward => !reward.hasEnough() && CurrencyOf(reward) != Currency.eType.E_NONE);
        var currency = missing is null ? Currency.eType.E_NONE : CurrencyOf(missing);
        var text = string.Join(',', price.Where(reward => CurrencyOf(reward) != Currency.eType.E_NONE)
            .Select(reward => Currency.nameEnumToStr(CurrencyOf(reward)) + ":" + reward.Amount.ToString(CultureInfo.InvariantCulture)));
        if (track) missing?.track(TrackingStatesManager.eWhere.NEC, item);
        if (currency is not (Currency.eType.E_SOFT or Currency.eType.E_HARD
            or Currency.eType.E_ENERGY or Currency.eType.E_PVP_ENERGY or Currency.eType.E_TICKETS))
        {
            if (price.Count > 0 && price[0] is TSingleReward_SkinCell) Open("InfoCurrencyFinder", "");
            else if (Open<PopupDialogNotEnoughResources>("DialogNotEnoughResources", text).Exists(out var notice)
                && missing is null && price.OfType<CurrencyReward>().FirstOrDefault(static reward => !reward.hasEnough()) is { } other)
                notice.setPrice(other.CurrencyType, other.Amount);
            return;
        }
        Record(TrackingStatesManager.eNECAction.Pop_Up);
        Open<IConfirmationPopup>("DialogConfirmGoToShop", text)?.setCallbacks(() =>
        {
            ManagerGameFlow.getThis().openShop("", currency.ToString());
            yes?.Invoke();
            Record(TrackingStatesManager.eNECAction.Yes_button, nameof(ScreenShop));
        }, () =>
        {
            Record(TrackingStatesManager.eNECAction.No_button);
            no?.Invoke();
        });

        void Record(TrackingStatesManager.eNECAction action, string? screen = null) => TrackingStatesManager.Instance.TrackNECAction(action, currency,
            missing!.Amount - missing.CurrentAmount, screen ?? UIManager.Instance.getTopElementName("DialogConfirmGoToShop"));
    }

    private static SceneObject? Open(string name, string parameters) => PopupManager.Instance.enqueue(name, name, parameters, UIManager.eUILayer.E_NORMAL_UI);

    private static T? Open<T>(string name, string parameters) where T : class
    {
        var popup = Open(name, parameters);
        return popup.Exists() ? popup.Get<T>() : null;
    }

    private static Currency.eType CurrencyOf(TSingleReward reward) => reward.Type switch
    {
        TSingleReward.eRewardType.sc or TSingleReward.eRewardType.hc or TSingleReward.eRewardType.energy or TSingleReward.eRewardType.pvpEnergy
            or TSingleReward.eRewardType.instantTicket or TSingleReward.eRewardType.spellPoint or TSingleReward.eRewardType.passPoint
            or TSingleReward.eRewardType.reputationPoint or TSingleReward.eRewardType.rankingPoint or TSingleReward.eRewardType.guildCoin
            or (>= TSingleReward.eRewardType.creaturePart1 and <= TSingleReward.eRewardType.creaturePartX) => Currency.RewardTypeToCurrencyTypeEnums(reward.Type),
        _ => Currency.eType.E_NONE,
    };
}
