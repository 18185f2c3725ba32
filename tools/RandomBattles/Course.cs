namespace Stonewake.RandomBattles;

/// <summary>What happened turn by turn, to compare it with the same battle once more.</summary>
internal sealed class Course
{
    private readonly List<string> lines = [];
    private int turns = -1;

    public void Note(Scene battle)
    {
        if (turns == battle.TurnsTaken) return;
        turns = battle.TurnsTaken;
        lines.Add($"{battle.GetThisTurnAttackerCreature()?.CreatureSku} at {battle.GetThisTurnTargetCreature()?.CreatureSku}, lives "
            + string.Join(' ', battle.Units(enemies: false).Concat(battle.Units(enemies: true)).Select(static unit => (int)unit.Life)));
    }

    /// <summary>Where the other one is no longer the same; empty if it always is.</summary>
    public string Difference(Course other)
    {
        var place = lines.Zip(other.lines).TakeWhile(static pair => pair.First == pair.Second).Count();
        return place == Math.Max(lines.Count, other.lines.Count) ? ""
            : $"the same seed gives another battle from turn {place} on: {lines.ElementAtOrDefault(place)} / {other.lines.ElementAtOrDefault(place)}";
    }
}
