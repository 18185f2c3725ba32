namespace Stonewake.RandomBattles.Rules;

/// <summary>Nobody stands in two lists or in none, and who is gone counts no more.</summary>
internal sealed class EverybodyHasOnePlace : IRule
{
    private readonly HashSet<Creature> known = [];

    public IEnumerable<string> Broken(Scene battle)
    {
        Creature[] listed = [.. battle.Everybody(), .. battle.mAlliesMgr.CreaturesDied, .. battle.mEnemiesMgr.CreaturesDied];
        known.UnionWith(listed);
        foreach (var unit in listed)
            if (!unit.Exists()) yield return $"{unit.Name()} is gone, but still counts";
        known.RemoveWhere(static unit => !unit.Exists());
        foreach (var unit in known)
            if (listed.Count(other => ReferenceEquals(other, unit)) is not 1 and var places) yield return $"{unit.Name()} stands in {places} lists";
    }
}
