namespace Stonewake.RandomBattles.Rules;

/// <summary>Whoever lives has a model that stands on the stage.</summary>
internal sealed class TheLivingAreSeen : IRule
{
    public IEnumerable<string> Broken(Scene battle)
    {
        if (battle.CurrentScenario is null || !battle.IsBetweenTurns()) yield break;
        foreach (var unit in battle.Everybody())
            if (unit.Exists() && !unit.IsDead && (!unit.Model.Exists(out var model) || !model.ActiveInTree || model.Node.Parent is null))
                yield return $"{unit.Name()} lives, but has no model on the stage";
    }
}
