namespace Stonewake.Game.Presentation.Characters;

/// <summary>Keeps a model at the height that its actions are made for, and counts it among those whom the cameras of the battle look at.</summary>
public sealed class CharacterHeightModifier : Component
{
    private AEEventsController? m_pEventsController;

    /// <summary>False for things that are animated like creatures.</summary>
    public bool IsCreature { get; set; } = true;

    private SceneObject? Root => Node.Parent == null ? null : Node.Parent.Owner;

    protected override void OnCreated() => m_pEventsController = Root == null ? null : Root.Get<AEEventsController>();

    protected override void OnFirstFrame()
    {
        if (IsCreature && Root != null) ActionsManager.SharedInstance.AddBattleCreature(Root);
    }

    protected override void OnFrame()
    {
        if (Root == null) return;
        var height = m_pEventsController == null ? 0 : m_pEventsController.ActionsData.m_fModelDefaultHeight * Node.WorldScale.X;
        var place = Root.Node.Position;
        if (place.Y != height) Root.Node.Position = place with { Y = height };
    }

    protected override void OnDestroyed()
    {
        if (Root != null) ActionsManager.SharedInstance.RemoveBattleCreature(Root);
    }
}
