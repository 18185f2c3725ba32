namespace Stonewake.Game.Presentation.Timelines;

/// <summary>
/// The way through an action. Repeaters send it back, once for each target or a number of times over a part of it, so that it is
/// a row of stretches. What plays an action and what foretells its hits both walk this row: no hit is announced that doesn't fall.
/// </summary>
public static class ActionPasses
{
    /// <summary>A stretch of the action, in shares of its length, and the target that it is about.</summary>
    /// <param name="target">Index of the target; none outside a repeater that goes through all targets.</param>
    public readonly record struct Pass(float from, float to, int? target);

    /// <summary>The action as it stands, from its begin to its end.</summary>
    private static readonly Pass[] Straight = [new(0, 1, null)];

    public static Pass[] Of(CharacterAction action, int targets)
    {
        if (!action.m_kActionEvents.Exists(static happening => happening.m_strAEEffectName == AEEffectRepeater.Name)) return Straight;
        var passes = new List<Pass>();
        var done = 0f;
        foreach (var repeater in action.Played)
        {
            if (repeater.m_strAEEffectName != AEEffectRepeater.Name) continue;
            // A repeater inside another one has nothing left to repeat.
            if (repeater.m_fStartingTime < done) continue;
            Add(passes, done, repeater.m_fStartingTime, null);
            // What begins where it ends is no longer repeated, and shares of an action don't quite add up.
            var end = repeater.m_fStartingTime + repeater.m_fDurationTime;
            done = end < 1 ? Math.Max(end - ActionEvent.Touching, repeater.m_fStartingTime) : 1;
            var all = repeater.Parameters.Flag("AllTargets") && targets > 0;
            for (var target = 0; target < (all ? targets : 1); target++) Repeat(passes, repeater, done, all ? target : null);
        }
        Add(passes, done, 1, null);
        return [.. passes];
    }

    private static void Repeat(List<Pass> passes, ActionEvent repeater, float end, int? target)
    {
        var again = repeater.Parameters.Int("Repeats");
        var from = Math.Clamp((float)repeater.Parameters.Number("RepeatLPos"), repeater.m_fStartingTime, end);
        var to = Math.Clamp((float)repeater.Parameters.Number("RepeatRPos"), from, end);
        if (again <= 0 || from == to)
        {
            Add(passes, repeater.m_fStartingTime, end, target);
            return;
        }
        Add(passes, repeater.m_fStartingTime, to, target);
        for (var i = 0; i < again; i++) Add(passes, from, to, target);
        Add(passes, to, end, target);
    }

    private static void Add(List<Pass> passes, float from, float to, int? target)
    {
        if (to > from) passes.Add(new Pass(from, to, target));
    }
}
