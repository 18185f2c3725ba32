using static Stonewake.Game.Rewards.TSingleReward;

namespace Stonewake.Weeks;

/// <summary>How much of each good came and went: what only comes has lost its use.</summary>
internal sealed class Bag
{
    /// <summary>Without what comes with time, and what only says how far somebody is.</summary>
    private static readonly eRewardType[] Kinds = [.. Enum.GetValues<eRewardType>()
        .Except([eRewardType.energy, eRewardType.pvpEnergy, eRewardType.expeditionXP, eRewardType.battleToken])];

    private readonly Dictionary<eRewardType, (string Name, double Got, double Used, double Left)> goods = [];

    public IEnumerable<string> Lines => goods.Values.Where(static good => good.Got > 0).OrderBy(static good => good.Name, StringComparer.Ordinal)
        .Select(static good => FormattableString.Invariant($"{good.Name} | {good.Got:#,0}, {good.Used:#,0}, {good.Left:#,0}"));

    public void Look()
    {
        foreach (var kind in Kinds)
        {
            if (createReward(kind, 1) is not { TID.Length: > 0 } good) continue;
            var (_, got, used, last) = goods.GetValueOrDefault(kind);
            var now = good.CurrentAmount;
            goods[kind] = (TranslationsManager.Instance.get(good.TID), got + Math.Max(0, now - last), used + Math.Max(0, last - now), now);
        }
    }
}
