using Stonewake.Rules.Campaign;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Game.Campaign;

/// <summary>How often the levels of a difficulty may be cleared without a fight. A difficulty that is used up opens again after some
/// hours, or for a price that grows with every use of it.</summary>
public sealed partial class LimitationsManager
{
    private sealed class TInstantTicketLimitationPlayer
    {
        public int TicketsUsed;

        /// <summary>Seconds since 1970.</summary>
        public long TimeStampNextUse;

        /// <summary>What the next reset costs, at the end.</summary>
        public List<int> Payments = [];
    }

    private readonly SortedDictionary<eDifficultyLevel, TInstantTicketLimitationPlayer> mTicketLimitationsPlayer = [];

    public int getMaxUsage(eDifficultyLevel difficulty) => Limit(difficulty)?.Max ?? 0;
    public double getHoursValid(eDifficultyLevel difficulty) => Limit(difficulty)?.Hour ?? 0;
    public int getHCPriceToReset(eDifficultyLevel difficulty) => Limit(difficulty)?.ResetPriceHc ?? 0;
    public int getHCPriceMultiplier(eDifficultyLevel difficulty) => Limit(difficulty)?.ResetPriceMultiplier ?? 0;

    /// <summary>How many uses are left.</summary>
    public int getTickets(eDifficultyLevel difficulty) => Of(difficulty) is { } state ? getMaxUsage(difficulty) - state.TicketsUsed : 0;

    /// <summary>When a used-up difficulty opens again, in seconds since 1970; 0 for one that is open.</summary>
    public long getTimeStampNextUse(eDifficultyLevel difficulty) => Of(difficulty) is { } state && getTickets(difficulty) <= 0 ? state.TimeStampNextUse : 0;

    public string getHMSToBeUnlockedShort(eDifficultyLevel difficulty) =>
        Of(difficulty) is { } state ? TimeUtils.getShortTime((long)(state.TimeStampNextUse - TimeUtils.NowUTCDouble)) : "";

    public string getHMSToBeUnlockedLong(eDifficultyLevel difficulty) =>
        Of(difficulty) is { } state ? TimeUtils.getLongTime((long)(state.TimeStampNextUse - TimeUtils.NowUTCDouble)) : "";

    public int getPriceToUnlock(eDifficultyLevel difficulty) =>
        Of(difficulty) is not { } state ? 0 : state.Payments.Count > 0 ? state.Payments[^1] : getHCPriceToReset(difficulty);

    public void addTickets(eDifficultyLevel difficulty, int amount)
    {
        if (Of(difficulty) is not { } state) return;
        state.TicketsUsed += amount;
        if (getTickets(difficulty) > 0) return;
        if (TimeUtils.NowUTCDouble > state.TimeStampNextUse) state.Payments.Clear();
        state.TimeStampNextUse = (long)(TimeUtils.NowUTCDouble + getHoursValid(difficulty) * 3600);
    }

    /// <summary>The player has paid for it.</summary>
    public void resetTickets(eDifficultyLevel difficulty)
    {
        if (Of(difficulty) is not { } state) return;
        state.Payments.Add(getPriceToUnlock(difficulty) * getHCPriceMultiplier(difficulty));
        state.TicketsUsed = 0;
    }

    /// <summary>The player's part of it, as the server keeps it.</summary>
    public void loadPersistence(JsonNode? tickets)
    {
        if (tickets is null) return;
        mTicketLimitationsPlayer.Clear();
        foreach (var difficulty in Enum.GetValues<eDifficultyLevel>())
        {
            if (tickets.At(LevelManager.Difficulties[(int)difficulty]) is not { } state) continue;
            mTicketLimitationsPlayer[difficulty] = new()
            {
                TicketsUsed = state.Int("spentTickets"),
                TimeStampNextUse = state.Long("dateNextUse") / 1000,
                Payments = [.. (state.Items("spentHc") ?? []).Select(price => price.AsInt() * getHCPriceMultiplier(difficulty))],
            };
        }
    }

    /// <summary>Opens the difficulties whose time has come.</summary>
    public void update()
    {
        foreach (var (difficulty, state) in mTicketLimitationsPlayer)
            if (state.TicketsUsed > 0 && getTickets(difficulty) <= 0 && state.TimeStampNextUse < TimeUtils.NowUTCDouble) state.TicketsUsed = 0;
    }

    private static TInstantTicketLimitation? Limit(eDifficultyLevel difficulty) =>
        DefinitionsManager.SharedInstance.Table<TInstantTicketLimitation>().FirstOrDefault(limit => limit.Difficulty == LevelManager.Difficulties[(int)difficulty]);

    private TInstantTicketLimitationPlayer? Of(eDifficultyLevel difficulty) => mTicketLimitationsPlayer.GetValueOrDefault(difficulty);
}
