namespace Stonewake.Weeks;

/// <summary>What battles against each beast have done, and whether it was worth staying to their end.</summary>
internal sealed class RaidBook
{
    private readonly Dictionary<string, List<(long Damage, string Prizes, double Earned)>> raids = [];

    public IEnumerable<string> Lines => raids.Select(static raid =>
    {
        var (damage, prizes, _) = raid.Value.MaxBy(static battle => battle.Damage);
        return FormattableString.Invariant($"{raid.Key} | {raid.Value.Count}, {damage:#,0}, {prizes}, {raid.Value.Average(static battle => battle.Earned):0%}");
    });

    /// <param name="prizes">How many of those that damage earns.</param>
    /// <param name="earned">The part of the battle that was over when the last of them came.</param>
    public void Note(string raid, long damage, string prizes, double earned)
    {
        if (!raids.TryGetValue(raid, out var battles)) raids[raid] = battles = [];
        battles.Add((damage, prizes, earned));
    }
}
