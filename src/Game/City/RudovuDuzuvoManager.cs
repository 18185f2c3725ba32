using System.Globalization;
using Stonewake.Rules.City;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.City;

/// <summary>What the town has gathered since the player was last at the cellar.</summary>
public sealed class RudovuDuzuvoManager
{
    public const int MaxTimeRewards = IdleIncome.MostSeconds;

    public static RudovuDuzuvoManager Instance => SingletonManager.Get<RudovuDuzuvoManager>();

    /// <summary>Seconds of the server's clock; none until it has said.</summary>
    public double? LastResetTime { get; set; }

    /// <summary>What was brought home and has not been seen to arrive yet.</summary>
    public TRewardPack? CollectingRewards { get; set; }

    /// <summary>Seconds that count.</summary>
    public long TimeToExpire => LastResetTime is { } since ? (long)Math.Clamp(TimeUtils.NowServerDouble - since, 0, MaxTimeRewards) : 0;
    public bool IsFull => TimeToExpire >= MaxTimeRewards;

    /// <summary>0 to 3.</summary>
    public int TreasureLevel => Math.Min(3, (int)(TimeToExpire * 4 / MaxTimeRewards));

    public IdleIncome? getConstantCurrenciesPerSecondListByLevel(int level) => IdleIncome.Of(DefinitionsManager.SharedInstance.Table<IdleIncome>(), level);

    /// <summary>Everything that may be found at a level.</summary>
    public TRewardPack getExclusiveRewardsByLevel(int level) =>
        RewardsParser.getRewards(IdleIncome.Of(DefinitionsManager.SharedInstance.Table<IdleSurprise>(), level)?.CurrenciesProbability ?? "",
            new RewardsParser.Option_All());

    /// <summary>The first and the last level at which the same may be found as at this one; "40+" where no other follows. None for no level.</summary>
    public (string First, string Last)? getRangeLevelsByLevel(string level)
    {
        if (!int.TryParse(level, CultureInfo.InvariantCulture, out var number)) return null;
        int[] starts = [.. DefinitionsManager.SharedInstance.Table<IdleSurprise>().Select(static range => range.AvatarLevel).Order()];
        if (starts.Length == 0) return null;
        var range = Math.Max(0, Array.FindLastIndex(starts, start => start <= number));
        var first = starts[range].ToString(CultureInfo.InvariantCulture);
        return (first, range + 1 < starts.Length ? (starts[range + 1] - 1).ToString(CultureInfo.InvariantCulture) : first + "+");
    }

    /// <summary>The rates change at this level.</summary>
    public bool showNotificationRangeLevel(int level) => DefinitionsManager.SharedInstance.Table<IdleIncome>().Any(range => range.AvatarLevel == level);
}

public static class IdleActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionAfkRewardsStatus() => flow.__postAction(new ManagerGameFlowActionGameActionAfkRewardsStatus());

        public void addActionAfkRewardsCollect(Action<TRewardPack>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionAfkRewardsCollect(callbackWhenDone));
    }
}

public sealed class ManagerGameFlowActionGameActionAfkRewardsStatus()
    : ManagerGameFlowActionGameAction("afkrewards/status", E_AFKREWARDS_STATUS, "afkrewards/status")
{
    protected override void __process(JsonObject? response)
    {
        if (!response.Has("rewards"))
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_EXCEPTION, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        else if (response.At("rewards").At("lastCollect") is { } moment) RudovuDuzuvoManager.Instance.LastResetTime = moment.AsNumber() / 1000;
    }
}

/// <summary>The server rolls and grants; the game learns from it what there was.</summary>
public sealed class ManagerGameFlowActionGameActionAfkRewardsCollect(Action<TRewardPack>? callbackWhenDone)
    : ManagerGameFlowActionGameAction("afkrewards/collect", E_AFKREWARDS_COLLECT, "afkrewards/collect")
{
    private TRewardPack mRewards = new();

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __process(JsonObject? response)
    {
        mRewards = RewardsParser.JSONToList(response.At("deltaCurrencies"));
        foreach (var creature in response.Items("newCreatures") ?? []) mRewards.addReward(new TSingleReward_Creature(creature.Text("sku"), creature.Int("id")));
        foreach (var rune in response.Items("newRunes") ?? [])
        {
            var reward = new TSingleReward_Rune(rune.Text("sku"), rune.At("stats"), rune.Int("id"));
            reward.setSeed(rune.Long("seed"));
            mRewards.addReward(reward);
        }
        if (response is not null) RudovuDuzuvoManager.Instance.LastResetTime = TimeUtils.NowServerDouble;
    }

    protected override void __replyToGameAction()
    {
        mRewards.trackRewards(InboxTray.Letter.eSource.afk, TrackingStatesManager.eWhere.Afk, null);
        mRewards.collectRewards(TrackingStatesManager.eWhere.Afk, InboxTray.Letter.eSource.afk, false);
        callbackWhenDone?.Invoke(mRewards);
    }
}
