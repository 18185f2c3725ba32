namespace Stonewake.Game.Presentation.Timelines;

/// <summary>What an event of an action does while it lasts. Its class name is the name that action data use.</summary>
public abstract class IAEEffect
{
    /// <summary>The controllers of a model that play an effect.</summary>
    [Flags]
    public enum ePlayedBy { MAIN = 1, OVERLAPPED = 2, SECONDARY = 4, ACTING = MAIN | OVERLAPPED, ALL = ACTING | SECONDARY }

    /// <summary>Of the effects that pose the model only the latest of each kind is at work, and it goes on after its time.</summary>
    public enum ePose { NONE, PLACE, ANIMATION }

    public AETimeLineEvent m_kAssignedEvent { get; private set; } = null!;
    public AEEventsController m_kEventsController { get; private set; } = null!;
    public SceneObject m_kAffectedGO => m_kEventsController.Owner;
    public JsonObject m_kEventJSONData => m_kAssignedEvent.Authored.Parameters;

    /// <summary>The earlier event that a pose continues.</summary>
    public AETimeLineEvent? m_kRelatedEventWithThis { get; private set; }

    public virtual ePlayedBy PlayedBy => ePlayedBy.ALL;
    public virtual ePose Pose => ePose.NONE;

    /// <summary>Works once, when its time has come.</summary>
    public virtual bool IsExecuteOnce => false;

    internal void ConfigureEffect(AETimeLineEvent happening, AEEventsController controller)
    {
        m_kAssignedEvent = happening;
        m_kEventsController = controller;
    }

    /// <summary>Each time that the event begins.</summary>
    public virtual void ConfigureInternals() { }

    public virtual void SetEventRelatedToThis(AETimeLineEvent? earlier) => m_kRelatedEventWithThis = earlier;

    /// <summary>Once a frame while the event lasts.</summary>
    public abstract void UpdateEvent(TargetInfo? target);

    /// <summary>Undoes what the effect made. False if it can't yet: it is asked again in the next frame.</summary>
    public virtual bool ResetEffect() => true;

    /// <summary>Nobody will ask again.</summary>
    public virtual void Forget() { }
}

/// <summary>A hit lands.</summary>
public sealed class AEEffectHit : IAEEffect
{
    public const string Name = nameof(AEEffectHit);

    public override ePlayedBy PlayedBy => ePlayedBy.ACTING;
    public override bool IsExecuteOnce => true;
    public override void UpdateEvent(TargetInfo? target) => CharacterHitManager.Instance.consume(m_kAffectedGO);
}

/// <summary>Plays a part of the action again. <see cref="ActionPasses"/> reads it; by itself it does nothing.</summary>
public sealed class AEEffectRepeater : IAEEffect
{
    public const string Name = nameof(AEEffectRepeater);

    public override ePlayedBy PlayedBy => 0;
    public override void UpdateEvent(TargetInfo? target) { }
}
