namespace Stonewake.Game.Presentation.AnimatedObjects;

/// <summary>Lets a thing of a template play actions, and repeat its idle one.</summary>
public sealed class AnimatedWithAE : Component
{
    private AEEventsController? m_kEventsController;

    [TemplateField] public ActionsData? actionsData { get; set; }
    [TemplateField] public bool playDefaultIdleAnimation { get; set; }
    [TemplateField] public bool loopAction { get; set; } = true;

    protected override void OnFirstFrame()
    {
        if (Get<AEEventsController>() == null)
        {
            AnimatedObject.AssignAnimation(Owner, actionsData);
            m_kEventsController = Get<AEEventsController>();
        }
        if (playDefaultIdleAnimation) Idle();
    }

    protected override void OnFrame()
    {
        if (loopAction && playDefaultIdleAnimation && m_kEventsController != null && m_kEventsController.GetCurrentPlayingAction() is null) Idle();
    }

    private void Idle() => ActionsManager.SharedInstance.PlayAction(Owner, null, "ACTION_IDLE", false, 1, 0);
}
