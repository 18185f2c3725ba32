/*
 * Drives a purchase from its price, through the popups it may open, to the callbacks and the
 * balances left behind. The constructor sets 20 of E_HARD and 1000 of E_SOFT, and the amounts in
 * the tests are measured against these. Flow, profile and popups are reached through singletons: a
 * test spends through the flow, finds the popup by name and presses its button, then reads the
 * profile and `calls`.
 */
using Stonewake.Engine.Ui;
using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Tests.Flow;

public sealed class SpendingTests
{
    private readonly TestGame game = new();
    private readonly ManagerGameFlow flow = ManagerGameFlow.getThis();
    private readonly List<string> calls = [];

    public SpendingTests()
    {
        flow.CurrentState = ManagerGameFlow.eGameState.E_CITY_BUILDING;
        PlayerProfile.Instance.setCurrency(E_HARD, 20);
        PlayerProfile.Instance.setCurrency(E_SOFT, 1000);
    }

    private static IPopup? Open(string popup) => PopupManager.Instance.get<IPopup>(popup);
    private static void Press(string popup, string button) => Open(popup)!.Owner.FindBelow(button)!.Get<PushButton>()!.OnPointerClick(null!);

    /// <summary>
    /// The limit at the end is for E_SOFT only. Each callback leaves its own word in `calls`, so a
    /// test sees which one ran and how often.
    /// </summary>
    private void Spend(params Currency.TCurrency[] price) => flow.spend("thing", () => calls.Add("yes"), () => calls.Add("no"), price, [new(E_SOFT, 900)]);

    /// <summary>Starmarbles always ask, Clinks from the given amount on.</summary>
    [Theory]
    [InlineData(E_SOFT, 899, null)]
    [InlineData(E_SOFT, 900, "DialogConfirmSpendCurrency")]
    [InlineData(E_HARD, 1, "DialogConfirmSpendCurrency")]
    [InlineData(E_HARD, 21, "DialogConfirmGoToShop")]
    [InlineData(E_BUDDY_POINTS, 1, "DialogNotEnoughResources")]
    public void A_price_is_paid_asked_for_or_out_of_reach(Currency.eType type, int amount, string? question)
    {
        // Measured as a difference, because the constructor sets no balance for E_BUDDY_POINTS.
        var before = PlayerProfile.Instance.getCurrency(type);
        Spend(new Currency.TCurrency(type, amount));
        if (question == "DialogConfirmSpendCurrency") Press(question, "ButtonContinue");
        else if (question is not null) Assert.NotNull(Open(question));
        // Without a question the price is paid at once, with the confirmation after the press. So
        // 900 E_SOFT gives (900, "yes"), while 21 E_HARD against 20 gives (0, "").
        var paid = question is null or "DialogConfirmSpendCurrency";
        Assert.Equal((paid ? amount : 0, paid ? "yes" : ""), (before - PlayerProfile.Instance.getCurrency(type), string.Join(',', calls)));
    }

    /// <summary>The balance fell while the question stood open.</summary>
    [Fact]
    public void A_late_yes_does_not_get_what_can_no_longer_be_paid()
    {
        Spend(new Currency.TCurrency(E_HARD, 15), new Currency.TCurrency(E_SOFT, 10));
        // One less than the price of 15, so the press has to check the balance again. E_SOFT could
        // still pay its 10 but stays at 1000: a price is taken whole or not at all.
        PlayerProfile.Instance.setCurrency(E_HARD, 14);
        Press("DialogConfirmSpendCurrency", "ButtonContinue");
        Assert.Equal((14, 1000, 0), (PlayerProfile.Instance.getCurrency(E_HARD), PlayerProfile.Instance.getCurrency(E_SOFT), calls.Count));
        Assert.NotNull(Open("DialogConfirmGoToShop"));
    }

    /// <summary>Velvet Tickets stand in no price text.</summary>
    [Fact]
    public void Whoever_has_no_ticket_reads_which_one_is_missing()
    {
        new TRewardPack([new TSingleReward_ExclusiveTicket(2)]).checkWithPopupWhenNotEnough("curtain", null, () => calls.Add("in"), null);
        var notice = (PopupDialogNotEnoughResources)Open("DialogNotEnoughResources")!;
        var amount = notice.Owner.FindBelow("Amount")!.Get<TextView>()!;
        Assert.Equal((E_EXCLUSIVE_TICKET, "2", 0), (notice.CurrencyType, amount.Text, calls.Count));
        // One has come back by itself.
        PlayerProfile.Instance.setCurrency(E_EXCLUSIVE_TICKET, 1);
        // The open notice follows the balance only as frames run; then 2 needed less 1 owned reads
        // "1".
        game.Host.RunSeconds(0.1);
        Assert.Equal("1", amount.Text);
    }

    [Fact]
    public void A_question_that_a_reset_takes_away_pays_nothing_and_calls_nobody()
    {
        Spend(new Currency.TCurrency(E_HARD, 5));
        flow.reset();
        game.Host.RunSeconds(0.5);
        // The zero covers both callbacks: a reset does not count as a "no" either.
        Assert.Equal((20, 0, null), (PlayerProfile.Instance.getCurrency(E_HARD), calls.Count, Open("DialogConfirmSpendCurrency")));
    }
}
