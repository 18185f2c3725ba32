using Stonewake.Rules.Economy;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Economy;

public static class EconomyActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionLotteryStart(bool isFree, Action<string>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionLotteryStart(isFree, callbackWhenDone));

        public void addActionLotteryEnd(TSingleReward.eRewardType reward, int amount, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionLotteryEnd(reward, amount, callbackWhenDone));

        public void addActionInboxGetAll() => flow.__postAction(new ManagerGameFlowActionGameActionInboxGetAll());

        public void addActionInboxCollect(InboxTray.Letter? letter, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionInboxCollect(letter, callbackWhenDone));

        public void addActionMonthlyReward(Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionMonthlyCollect(callbackWhenDone));
    }
}

public sealed class ManagerGameFlowActionGameActionInboxGetAll() : ManagerGameFlowActionGameAction("inbox/getall", E_INBOX_GET_ALL, "inbox get all")
{
    public override bool SendNow => true;
    protected override void __process(JsonObject? response) => InboxManager.Instance.loadPersistence(response);
}

public sealed class ManagerGameFlowActionGameActionInboxCollect(InboxTray.Letter? letter, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("inbox/collect", E_INBOX_COLLECT, "inbox collect", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    protected override bool __canSend() => letter is not null;

    protected override void __applyAction() => InboxManager.Instance.deleteLetter(letter!.ID);

    /// <summary>The letter's creature or rune will get the next id.</summary>
    protected override JsonObject getData()
    {
        var data = new JsonObject { ["id"] = letter!.ID };
        if (letter.IsRewardCreature) data["entityId"] = PendingSummons.Instance.FreeId;
        if (letter.IsRuneCreature) data["entityId"] = IDManager.Instance.generateNewIDFromRealIDs(IDManager.eKeyType.E_RUNES);
        data["debug"] = new JsonArray([.. InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)
            ?.Letters.Select(static other => JsonValue.Create(other.ID))
            ?? []]);
        return data;
    }

    /// <summary>The goods come behind the action, so that the server has a claim for the note that names them.</summary>
    protected override void __replyToGameAction()
    {
        letter!.collect();
        base.__replyToGameAction();
    }
}

public sealed class ManagerGameFlowActionGameActionMonthlyCollect(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("monthly/collect", E_MONTHLY_COLLECT, "get monthly collect", callbackWhenDone)
{
    public override bool SendNow => true;
    protected override JsonObject getData() => new() { ["sku"] = DailyRewardsManager.Instance.CurrentReward };

    /// <summary>The calendar has moved on since.</summary>
    protected override bool __check(JsonObject response) =>
        response.Has("rewardSku") && response.Text("rewardSku") == DailyRewardsManager.Instance.CurrentReward;
}

/// <summary>Draws a scratch card. The callback gets its sku.</summary>
public sealed class ManagerGameFlowActionGameActionLotteryStart(bool isFree, Action<string>? callbackWhenDone)
    : ManagerGameFlowActionGameAction("lottery/start", E_LOTTERY_START, "get lottery start")
{
    private readonly string mSku = Draw(DefinitionsManager.SharedInstance.Table<TLotteryReward>());

    public override bool SendNow => true;

    protected override void __applyAction()
    {
        MissionsManager.Instance.useLottery(isFree);
        // It belongs to this day, whenever it is scratched.
        if (isFree)
            FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_LOTTERY, TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1));
    }

    protected override JsonObject getData() => new() { ["lotterySku"] = mSku, ["isFree"] = isFree };
    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(mSku);

    private static string Draw(Table<TLotteryReward> cards) => cards.Count == 0 ? "" : cards[Math.Abs(RandomMD5.Instance.nextInt(cards.Count))].Sku;
}

/// <summary>Grants the prize of the card at once.</summary>
public sealed class ManagerGameFlowActionGameActionLotteryEnd(TSingleReward.eRewardType reward, int amount, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("lottery/end", E_LOTTERY_END, "get lottery end", callbackWhenDone)
{
    private static readonly Currency.eType[] Compared = [Currency.eType.E_HARD, Currency.eType.E_SOFT, Currency.eType.E_TICKETS, Currency.eType.E_ENERGY];

    /// <summary>Seconds by which the two clocks may differ.</summary>
    private const int Tolerance = 60;

    private double[] balances = [];
    private int mBooks, mTotalSeconds;
    private HeldGoods goods = new();

    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        var pack = new TRewardPack();
        pack.addReward(TSingleReward.createReward(reward, amount));
        pack.trackRewards(InboxTray.Letter.eSource.dlo, TrackingStatesManager.eWhere.Lottery, null);
        pack.collectRewards(TrackingStatesManager.eWhere.Lottery, InboxTray.Letter.eSource.dlo, false);
        balances = Array.ConvertAll(Compared, PlayerProfile.Instance.getCurrency);
        (mBooks, goods) = (EvolveItemsManager.Instance.ObtainedBook, new());
        mTotalSeconds = (int)FreebiesManager.Instance.getRemainingTime(FreebiesManager.eType.E_LOTTERY);
    }

    protected override bool __check(JsonObject response) =>
        __agrees(response, Compared, balances) & __agrees(response, "book", mBooks) & __agrees(response.Members("potions"),
            goods.Count)
            & __agrees(response.Members("gatchas"), goods.Count) & AgreesOnNextCard(response.At("freebies"));

    private bool AgreesOnNextCard(JsonNode? freebies)
    {
        if (!freebies.Has("lottery")) return true;
        var difference = Math.Abs((int)(freebies.Number("lottery") * 0.001) - mTotalSeconds);
        if (difference <= Tolerance) return true;
        LogManager.logOoS(ActionName, "freebies gatcha", $"{difference}", $"<{Tolerance}");
        return false;
    }

    /// <summary>The server knows on which day the card was begun. What was opened for free since then must not be free again.</summary>
    protected override void __process(JsonObject? response)
    {
        if (response.At("freebies").Has("lottery"))
            FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_LOTTERY, response.At("freebies").Number("lottery") * 0.001);
    }

    protected override JsonObject getData() => new() { ["reward"] = reward.ToString(), ["amount"] = amount };
}
