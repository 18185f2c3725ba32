namespace Stonewake.RandomBattles.Rules;

/// <summary>No spell counts as being cast when the next turn begins.</summary>
internal sealed class CastsEnd : IRule
{
    public IEnumerable<string> Broken(Scene battle)
    {
        if (battle.CurrentState != Scene.eGameState.E_WAIT_FOR_SELECTION) yield break;
        foreach (var unit in battle.Everybody())
            if (unit.ActiveSpells.Exists(static spell => spell.Executing)) yield return $"{unit.Name()} still casts a spell when somebody else has his turn";
    }
}
