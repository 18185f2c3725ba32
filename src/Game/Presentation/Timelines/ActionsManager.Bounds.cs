namespace Stonewake.Game.Presentation.Timelines;

/// <summary>How much room the fighters take, for cameras that fly around them.</summary>
public sealed partial class ActionsManager
{
    private readonly List<SceneObject> m_kBattleCreatures = [];

    /// <summary>The box around all fighters, where they stand.</summary>
    public Bounds GetBattleBounds => Around(static box => box.WorldBounds);

    /// <summary>The box that would hold each of them if they stood in one place.</summary>
    public Bounds GetBattleCreaturesBounds => Around(static box => box.WorldBounds with { Centre = box.WorldBounds.Centre - box.Node.Position });

    public void AddBattleCreature(SceneObject creature) => m_kBattleCreatures.Add(creature);
    public void RemoveBattleCreature(SceneObject creature) => m_kBattleCreatures.Remove(creature);

    private Bounds Around(Func<BoxShape, Bounds> boundsOf)
    {
        var boxes = m_kBattleCreatures.Select(static creature => creature == null ? null : creature.GetBelow<BoxShape>()).Where(static box => box != null);
        return boxes.Select(box => boundsOf(box!)).Aggregate((Bounds?)null, static (all, one) => all?.With(one) ?? one) ?? default;
    }
}
