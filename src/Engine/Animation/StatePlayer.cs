using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Animation;

/// <summary>States with a clip each, and the ways between them.</summary>
public sealed class StateChart : Asset
{
    /// <param name="Next">The state that follows when the clip has ended; empty to stay.</param>
    public sealed record State(string Name, Clip? Clip, string Next = "");

    /// <summary>Leads from a state (any, if empty) to another while a parameter has this value.</summary>
    public sealed record Way(string From, string To, string Parameter, int Value);

    public List<State> States { get; } = [];
    public List<Way> Ways { get; } = [];
    public Dictionary<string, int> Parameters { get; } = new(StringComparer.Ordinal);
}

/// <summary>Plays the clips of a chart by itself. Begins with the first state.</summary>
public sealed class StatePlayer : Component
{
    private readonly Dictionary<string, int> parameters = new(StringComparer.Ordinal);
    private readonly Dictionary<object, ClipPoser> posers = [];
    private StateChart? chart;
    private StateChart.State? state;

    [TemplateField] public float Speed { get; set; } = 1;

    [TemplateField]
    public StateChart? Chart
    {
        get => chart;
        set
        {
            if (ReferenceEquals(chart, value)) return;
            chart = value;
            parameters.Clear();
            state = null;
        }
    }

    /// <summary>Empty before the first frame and without a chart.</summary>
    public string CurrentState => state?.Name ?? "";

    /// <summary>Seconds since the state began.</summary>
    public float StateTime { get; private set; }

    public int this[string parameter]
    {
        get => parameters.TryGetValue(parameter, out var value) ? value : chart.Exists() ? chart.Parameters.GetValueOrDefault(parameter) : 0;
        set => parameters[parameter] = value;
    }

    /// <summary>Starts a state from its begin; the first one without a name.</summary>
    public void Restart(string name = "")
    {
        if (chart == null) return;
        state = name.Length == 0 ? chart.States.FirstOrDefault() : chart.States.Find(known => known.Name == name) ?? state;
        StateTime = 0;
        Pose();
    }

    protected internal override void OnAnimate()
    {
        if (chart == null) return;
        if (state is null) Restart();
        else StateTime += Owner.World!.Clock.GameDelta * Speed;
        foreach (var way in chart.Ways)
        {
            if (way.From.Length > 0 && way.From != CurrentState || way.To == CurrentState || this[way.Parameter] != way.Value) continue;
            Restart(way.To);
            return;
        }
        Pose();
        if (state is { Next.Length: > 0 } && StateTime >= (state.Clip.Exists() ? state.Clip.Length : 0)) Restart(state.Next);
    }

    private void Pose()
    {
        if (state?.Clip is not { } clip) return;
        if (!posers.TryGetValue(clip.PoserKey, out var poser)) posers[clip.PoserKey] = poser = clip.NewPoser(Owner);
        poser.Add(clip, StateTime, 1);
        poser.Apply();
    }
}
