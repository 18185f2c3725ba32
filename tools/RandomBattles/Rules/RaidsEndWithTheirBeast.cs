namespace Stonewake.RandomBattles.Rules;

/// <summary>Whoever stood beside the beast of the last wave doesn't matter any more.</summary>
internal sealed class RaidsEndWithTheirBeast : IRule
{
    /// <summary>Turns that may still end.</summary>
    private const int LastTurns = 2;

    private bool hasCome;
    private int turns;

    public IEnumerable<string> Broken(Scene battle)
    {
        if (!battle.IsRaids || !battle.CurrentSceneConfig!.IsLastWave) yield break;
        if (battle.GetBossCreature() is { IsDead: false }) (hasCome, turns) = (true, battle.TurnsTaken);
        else if (hasCome && battle.TurnsTaken > turns + LastTurns) yield return "the beast has fallen, but the raid goes on";
    }
}
