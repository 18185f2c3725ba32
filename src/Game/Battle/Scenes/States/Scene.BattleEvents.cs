using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>Scripted events are looked at after each wave's begin, after each turn and after each spell of an avatar.</summary>
public sealed partial class Scene
{
    private bool BattleEventsStart()
    {
        __updateCreatureStatusIngredients();
        CharacterHitManager.Instance.clearHistory();
        var performed = false;
        foreach (var happening in BattleEvents)
        {
            if (!happening.Check(this)) continue;
            happening.Perform(this);
            performed = true;
        }
        if (!performed) IsBeginningOfWave = false;
        CurrentState = performed ? E_BATTLE_EVENTS_WAIT_END : E_CHECK_APPLY_AURAS;
        return true;
    }

    private bool BattleEventsWaitEnd()
    {
        var done = true;
        foreach (var happening in BattleEvents) done &= happening.IsDone(this);
        if (!done || !AnimationsFinished(allies: true) || !AnimationsFinished(allies: false)) return false;
        CurrentState = E_BATTLE_EVENTS_START;
        return true;
    }

    private void resetBattleEvents(string tag)
    {
        foreach (var happening in BattleEvents)
            if (happening.resetTag == tag) happening.Reset();
    }
}
