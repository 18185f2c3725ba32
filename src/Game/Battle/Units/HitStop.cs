namespace Stonewake.Game.Battle.Units;

/// <summary>Gives blows their weight: who strikes and who is struck stand still for a moment.</summary>
internal static class HitStop
{
    private const float Plain = 50, Strong = 90, Felling = 140, Least = 30;

    public static void Hold(CharacterActions attacker, Creature target, bool isStrong)
    {
        if (Scene.Current is not { View: not null, IsSimulator: false } scene) return;
        var length = Math.Max((target.Life <= 0 ? Felling : isStrong ? Strong : Plain) / scene.ActionSpeed, Least);
        foreach (var model in (ReadOnlySpan<SceneObject?>)[attacker.Model, target.Model])
            if (model != null && model.Get<AEEventsController>().Exists(out var clock)) clock.Hold(length);
    }
}
