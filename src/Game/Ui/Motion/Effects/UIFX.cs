namespace Stonewake.Game.Ui.Motion;

/// <summary>Moves, fades or turns the interface element that it stands on. It runs on real time, so pauses do not stop it.</summary>
public abstract class UIFX : Component
{
    protected VisualFXManager? mFXs;

    [TemplateField] public float Time { get; set; }
    [TemplateField] public float Delay { get; set; }
    [TemplateField] public IEaseFunction.eType Ease { get; set; } = IEaseFunction.eType.E_LINEAL;

    public bool Updating => mFXs is { Updating: true };
    public float FXTime { get => Time; set => Time = value; }

    /// <summary>Ends a run and brings back what it has changed.</summary>
    public virtual void stop()
    {
        mFXs?.resetAll();
        mFXs = null;
    }

    protected abstract void Build(VisualFXManager fxs);

    /// <summary>A run before this one stops where it is.</summary>
    protected void Start()
    {
        mFXs = new VisualFXManager();
        if (Time > 0) Build(mFXs);
    }

    protected override void OnFrame() => mFXs?.update();
}

/// <summary>Runs when its screen or popup opens; the element's own ones keep it from being ready.</summary>
public abstract class IUIFXAppear : UIFX
{
    public virtual void execute() => Start();
}

/// <summary>Runs when its screen or popup closes; the element's own ones keep it alive until they are over.</summary>
public abstract class IUIFXDisappear : UIFX
{
    public virtual void execute() => Start();
}

/// <summary>Runs when its name is called on the element or above it. The empty name is called when a screen or popup has appeared.</summary>
public abstract class IUIFXTrigger : UIFX
{
    [TemplateField] public string Trigger { get; set; } = "";

    public string TriggerName { get => Trigger; set => Trigger = value; }

    public virtual void execute(string trigger)
    {
        if (trigger == Trigger) Start();
    }

    public void execute(float timeOverride, string trigger)
    {
        Time = timeOverride;
        execute(trigger);
    }

    /// <summary>Effects without a name stop with every other one.</summary>
    public void stop(string trigger)
    {
        if (Trigger.Length == 0 || Trigger == trigger) stop();
    }
}
