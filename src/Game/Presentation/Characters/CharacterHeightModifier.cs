/*
 * Holds the parent of the model at a fixed height by correcting its Y each frame, and announces
 * that parent to the battle's cameras for as long as the model lives.
 */
namespace Stonewake.Game.Presentation.Characters;

/// <summary>Keeps a model at the height that its actions are made for.</summary>
public sealed class CharacterHeightModifier : Component
{
    private AEEventsController? m_pEventsController;

    /// <summary>Cameras of battles make room for it.</summary>
    public bool IsCreature { get; set; } = true;

    private SceneObject? Root => Node.Parent == null ? null : Node.Parent.Owner;

    /// <summary>
    /// Looked up once, so the parent must have its controllers before this component is added.
    /// Without one the height is 0.
    /// </summary>
    protected override void OnCreated() => m_pEventsController = Root == null ? null : Root.Get<AEEventsController>();

    protected override void OnFirstFrame()
    {
        if (IsCreature && Root != null) ActionsManager.SharedInstance.AddBattleCreature(Root);
    }

    protected override void OnDestroyed()
    {
        if (Root != null) ActionsManager.SharedInstance.RemoveBattleCreature(Root);
    }

    protected override void OnFrame()
    {
        if (Root == null) return;
        // A default height of 2 at a world scale of 1.5 gives 3. X stands for the whole scale, so
        // the model is taken to be scaled evenly.
        var height = m_pEventsController == null ? 0 : m_pEventsController.ActionsData.m_fModelDefaultHeight * Node.WorldScale.X;
        var place = Root.Node.Position;
        if (place.Y != height) Root.Node.Position = place with { Y = height };
    }
}
