using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Animation;

/// <summary>One clip of a player: where it stands and how much it counts.</summary>
public sealed class ClipState(Clip clip)
{
    public Clip Clip => clip;
    public string Name => clip.Name;
    public float Length => clip.Length;

    public bool Enabled { get; set; }
    public float Weight { get; set; }
    /// <summary>In seconds.</summary>
    public float Time { get; set; }
    public float Speed { get; set; } = 1;
}

/// <summary>Plays clips on what lies below its object, or poses it by hand: enable states, set their times and weights, then sample.</summary>
public sealed class ClipPlayer : Component
{
    private readonly Dictionary<object, ClipPoser> posers = [];
    private ClipState[]? states;

    [TemplateField] public List<Clip> Clips { get; set; } = [];

    /// <summary>The clip that plays by itself when the object is enabled; empty for none.</summary>
    [TemplateField] public string StartClip { get; set; } = "";

    public IReadOnlyList<ClipState> States => states ??= Clips.Select(clip => new ClipState(clip)).ToArray();

    /// <summary>None for an unknown name.</summary>
    public ClipState? this[string name]
    {
        get
        {
            foreach (var state in States)
                if (state.Name == name) return state;
            return null;
        }
    }

    /// <summary>True while a clip runs by itself.</summary>
    public bool IsPlaying => States.Any(IsOn);

    /// <summary>Plays one clip alone from its begin; the start clip without a name.</summary>
    public void Play(string name = "")
    {
        if (this[name.Length > 0 ? name : StartClip] is not { } wanted) return;
        Stop();
        (wanted.Enabled, wanted.Weight, wanted.Time) = (true, 1, wanted.Speed < 0 ? wanted.Length : 0);
        Sample();
    }

    public void Stop()
    {
        foreach (var state in States) (state.Enabled, state.Weight) = (false, 0);
    }

    /// <summary>Applies all enabled states at their times; their weights are taken as shares.</summary>
    public void Sample()
    {
        var total = 0f;
        foreach (var state in States)
            if (IsOn(state)) total += state.Weight;
        if (total <= 0) return;
        foreach (var state in States)
            if (IsOn(state)) PoserOf(state.Clip).Add(state.Clip, state.Time, state.Weight / total);
        foreach (var poser in posers.Values) poser.Apply();
    }

    protected internal override void OnEnabled()
    {
        if (StartClip.Length > 0) Play();
    }

    protected internal override void OnAnimate()
    {
        var passed = Owner.World!.Clock.GameDelta;
        var any = false;
        foreach (var state in States)
        {
            if (!IsOn(state)) continue;
            state.Time += passed * state.Speed;
            any = true;
        }
        if (!any) return;
        Sample();
        foreach (var state in States)
            if (IsOn(state) && !state.Clip.Loops && (state.Speed > 0 ? state.Time >= state.Length : state.Speed < 0 && state.Time <= 0)) state.Enabled = false;
    }

    private static bool IsOn(ClipState state) => state is { Enabled: true, Weight: > 0 };

    private ClipPoser PoserOf(Clip clip)
    {
        if (!posers.TryGetValue(clip.PoserKey, out var poser)) posers[clip.PoserKey] = poser = clip.NewPoser(Owner);
        return poser;
    }
}
