using System.Globalization;
using Stonewake.Rules.Missions;
using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Flow;

/// <summary>
/// Prices in game currency. Each request keeps its own price and callbacks: whatever happens meanwhile, nobody is called who was not paid for.
/// </summary>
public sealed partial class ManagerGameFlow
{
    private static readonly Currency.eType[] SoldInShop = [E_SOFT, E_HARD, E_ENERGY, E_PVP_ENERGY, E_TICKETS];

    public void spend(string item, Action? yes, Action? no, IReadOnlyList<Currency.TCurrency>? price, IReadOnlyList<Currency.TCurrency>? asked = null) =>
        spend(item, "", yes, no, price, asked);

    /// <summary>Pays, after a question if the price holds something precious; or offers the way to the shop.</summary>
    /// <param name="popup">Asks in place of the usual question.</param>
    /// <param name="asked">Amounts from which on the player is asked. For the hard currency he always is.</param>
    public void spend(string item, string popup, Action? yes, Action? no,
        IReadOnlyList<Currency.TCurrency>? price, IReadOnlyList<Currency.TCurrency>? asked = null)
    {
        if (price is null || !CanAskForPrice) return;
        var precious = new[] { new Currency.TCurrency(E_HARD, 1) }.Concat(asked ?? [])
            .SelectMany(limit => price.Where(part => part.Type == limit.Type && part.Amount >= limit.Amount)).Take(1).ToArray();
        if (precious is [var first] && HasEnough(price))
            openPopupSpendCurrencyConfirmation(Currency.nameEnumToStr(first.Type), (int)first.Amount, Pay, no, popup);
        else Pay();

        void Pay()
        {
            // A balance may have fallen while the question stood open.
            if (!HasEnough(price))
            {
                openPopupGoToShopConfirmation(price, item, no);
                return;
            }
            foreach (var (type, amount) in price)
            {
                spendMissions(type, (int)amount);
                PlayerProfile.Instance.decCurrency(type, amount);
            }
            yes?.Invoke();
        }
    }

    /// <summary>What was paid and not taken was not spent.</summary>
    public static void giveBack(Currency.eType type, int amount)
    {
        spendMissions(type, -amount);
        PlayerProfile.Instance.incCurrency(type, amount);
    }

    public static void spendMissions(Currency.eType type, int amount)
    {
        var good = Currency.nameEnumToStr(type);
        if (MissionCounters.CountsSpending(good)) MissionsManager.Instance.incSpendCurrency(good, amount);
    }

    /// <summary>Only asks whether the player could pay.</summary>
    public void check(string item, Action? yes, Action? noResources, params IReadOnlyList<Currency.TCurrency>? price)
    {
        if (price is null || !CanAskForPrice) return;
        if (HasEnough(price))
        {
            yes?.Invoke();
            return;
        }
        openPopupGoToShopConfirmation(price, item, null);
        noResources?.Invoke();
    }

    public void openPopupSpendCurrencyConfirmation(string currencyName, int amount, Action? yes, Action? no, string popup)
    {
        if (popup.Length == 0) popup = "DialogConfirmSpendCurrency";
        var question = PopupManager.Instance.enqueue(popup, popup, "", UIManager.eUILayer.E_NORMAL_UI);
        if (!question.Exists() || question.Get<ISpendConfirmationPopup>() is not { } dialog) return;
        dialog.setCurrency(currencyName, amount);
        dialog.setCallbacks(() =>
        {
            // First out of the way: the answer may lead to the next question.
            Steps.Close(popup);
            yes?.Invoke();
        }, no);
    }

    /// <summary>Tells which currency of the price is short, and where there is more if it can be bought.</summary>
    public void openPopupGoToShopConfirmation(IReadOnlyList<Currency.TCurrency> price, string item, Action? no)
    {
        var missing = price.OrderBy(static part => part.Type)
            .Where(static part => !IsCovered(part))
            .Select(static part => part.Type)
            .DefaultIfEmpty(E_NONE)
            .First();
        var popup = SoldInShop.Contains(missing) ? "DialogConfirmGoToShop" : "DialogNotEnoughResources";
        if (missing != E_NONE)
        {
            var held = (int)PlayerProfile.Instance.getCurrency(missing);
            TrackingStatesManager.Instance.TrackStwkEcoSpent(missing, TrackingStatesManager.eWhere.NEC, item, held, held);
            Record(TrackingStatesManager.eNECAction.Pop_Up);
        }
        var text = string.Join(',', price.Select(static part => Currency.nameEnumToStr(part.Type) + ":" + part.Amount.ToString(CultureInfo.InvariantCulture)));
        if (PopupManager.Instance.enqueue(popup, popup, text, UIManager.eUILayer.E_NORMAL_UI).Exists(out var notice)
            && notice.Get<IConfirmationPopup>() is { } dialog)
            dialog.setCallbacks(() =>
            {
                openShop("ButtonContinue", missing.ToString());
                Record(TrackingStatesManager.eNECAction.Yes_button, nameof(ScreenShop));
            }, () =>
            {
                Record(TrackingStatesManager.eNECAction.No_button);
                no?.Invoke();
            });

        void Record(TrackingStatesManager.eNECAction action, string? screen = null) => TrackingStatesManager.Instance.TrackNECAction(action, missing,
            (int)(price.First(part => part.Type == missing).Amount - PlayerProfile.Instance.getCurrency(missing)), screen ?? UIManager.Instance.getTopElementName(popup));
    }

    private bool CanAskForPrice => CanChangeState && CurrentState != eGameState.E_EXITING_BATTLE;

    private static bool HasEnough(IReadOnlyList<Currency.TCurrency> price) => price.All(IsCovered);
    private static bool IsCovered(Currency.TCurrency part) => Math.Max(0, PlayerProfile.Instance.getCurrency(part.Type)) >= part.Amount;
}
