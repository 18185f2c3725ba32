using Stonewake.Engine.Time;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Objects;

/// <summary>A behaviour of a scene object. Override only the callbacks that are wanted: the others cost nothing.</summary>
public abstract class Component : EngineObject
{
    private bool componentEnabled = true;

    internal ComponentKind? Kind;
    internal bool HasParts;
    internal bool Created;
    internal bool Running;
    internal bool HadFirstFrame;
    internal readonly int[] StepSlots = [-1, -1, -1, -1, -1];

    public SceneObject Owner { get; internal set; } = null!;
    public Node Node => Owner.Node;

    /// <summary>The node of an interface element.</summary>
    public RectNode RectNode =>
        Owner.Node as RectNode ?? throw new InvalidOperationException($"{GetType().Name} needs an interface object, which {Owner.Name} is not.");

    [TemplateField]
    public bool ComponentEnabled
    {
        get => componentEnabled;
        set
        {
            if (componentEnabled == value) return;
            componentEnabled = value;
            if (Created) ComponentLife.Refresh(this);
        }
    }

    /// <summary>Enabled on an object that is active together with all its ancestors.</summary>
    public bool IsRunning => Running;

    /// <summary>The component has come to its object, living or inert.</summary>
    internal virtual void Attached() { }

    /// <summary>Once, when the object is active for the first time.</summary>
    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }
    /// <summary>Once, before the first step.</summary>
    protected internal virtual void OnFirstFrame() { }
    protected internal virtual void OnFrame() { }
    protected internal virtual void OnFixedFrame() { }
    /// <summary>For clips and state machines that play by themselves: after the frame steps and routines.</summary>
    protected internal virtual void OnAnimate() { }
    protected internal virtual void OnLateFrame() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }
    protected internal virtual void OnPaused(bool paused) { }
    protected internal virtual void OnQuit() { }

    /// <summary>Runs the first step now and the others once a frame, until the routine ends or its object is switched off.
    /// A yielded null waits for the next frame.</summary>
    public Routine Run(IEnumerator<Wait?> steps) => Owner.World!.Routines.Start(this, steps);

    public T? Get<T>() where T : class => Owner.Get<T>();

    /// <param name="report">Is told what is missing; the log if there is nobody.</param>
    internal void FindParts(Action<string>? report = null)
    {
        if (HasParts) return;
        HasParts = true;
        foreach (var part in Kind!.Parts)
            if (!part.Fill(this)) Report(part.Type, part.Name);
        foreach (var tap in Kind.Taps)
            if (tap.Find(this) is null) Report(typeof(PushButton), tap.Name);

        void Report(Type type, string name)
        {
            var problem = $"{GetType().Name} finds no {type.Name} called {name}";
            if (report is null) Owner.World!.Log.Error($"{Owner.Name}: {problem}");
            else report(problem);
        }
    }
}
