namespace Stonewake.Game.Ui.Motion;

/// <summary>When and how a change runs.</summary>
/// <param name="Repeats">Begins again at its end.</param>
/// <param name="Recaptures">Each repetition starts from what the last one has left.</param>
public readonly record struct FXTiming(SceneObject? Target, float Time, float Delay,
    IEaseFunction.eType Ease, bool Repeats, bool Recaptures, ICrono.eType Clock);

/// <summary>Changes one property of an object, up to four numbers, over some time. Its manager moves it on.</summary>
/// <param name="read">The property as it is; none for what cannot be reset.</param>
/// <param name="path">The value for the one that the change began with and a share of the way, which curves may carry beyond 0 and 1.</param>
public sealed class IVisualFX(IVisualFX.eVisualFXType type, Func<Vector4>? read, Action<Vector4> write, Func<Vector4, float, Vector4> path)
{
    public enum eVisualFXType
    {
        E_ALPHA, E_MOVEMENT, E_MOVEMENT_OFFSET, E_MOVEMENT_BEZIER_SPLINE, E_ROTATION, E_SCALE, E_SIZE_DELTA, E_TEXTURE_ANIMATE_UVS, E_LIGHT_COLOR,
        E_LIGHT_INTENSITY, E_LIGHT_STRENGTH, E_MESH_RENDERER_COLOR, E_GLOW_EFFECT,
        E_MATERIAL_PROPERTY, E_MATERIAL_COLOR_PROPERTY, E_FILL_AMOUNT, E_SCROLL, E_NONE,
    }

    private FXTiming timing;
    private ICrono? crono;
    private Vector4 initial;
    private bool waits, enabled = true;

    public eVisualFXType Type => type;
    public SceneObject? GO => timing.Target;

    /// <summary>The material that a change of a material's property was made for.</summary>
    public string MaterialName { get; init; } = "";

    /// <summary>False once the time is over or the change has ended.</summary>
    public bool Updating => crono is not null && (waits || !crono.Finished);

    public void Init(FXTiming newTiming)
    {
        timing = newTiming;
        waits = timing.Delay != 0;
        crono = ICrono.newCrono(waits ? timing.Delay : timing.Time, timing.Clock);
        Capture();
    }

    public void update()
    {
        if (crono is null) return;
        if (waits)
        {
            if (!crono.Finished) return;
            waits = false;
            crono.reset(timing.Time);
            return;
        }
        if (!GO.Exists()) return;
        var over = crono.Finished;
        write(path(initial, over || !enabled ? Share(1, 1) : Share(crono.CurrentTime, timing.Time)));
        if (!over) return;
        if (timing.Repeats && timing.Time != 0)
        {
            crono.reset(timing.Time);
            if (timing.Recaptures) Capture();
        }
        else crono = null;
    }

    /// <summary>Ends what runs now: the delay, or the change, which then writes its end value.</summary>
    public void finish() => crono?.finish();

    /// <summary>From now on it only holds its end value.</summary>
    public void disable() => enabled = false;

    /// <summary>Brings back the value that the change began with.</summary>
    public void reset()
    {
        if (read is not null && GO.Exists()) write(initial);
    }

    private void Capture()
    {
        if (read is not null && GO.Exists()) initial = read();
    }

    private float Share(float time, float total) => IEaseFunction.getValue(timing.Ease, time, total);
}
