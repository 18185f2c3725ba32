namespace Stonewake.Game.Graphics.Lights;

/// <summary>One of the lights that the shared light stands for. It comes and goes softly.</summary>
internal sealed class InterpolatedLight
{
    public const float FadeTime = 400;

    private readonly DeltaTimer timer = new(usesTicks: false);
    private float m_fStartingRange, m_fStartingIntensity;
    private bool m_bAppearing = true;

    public InterpolatedLight(LightSource light)
    {
        (m_kLight, m_fStartingRange, m_fStartingIntensity) = (light, light.Range, light.Intensity);
        timer.Start(FadeTime, false);
        Update();
    }

    public LightSource? m_kLight { get; private set; }
    public bool m_bDestroying { get; private set; }
    public bool m_bNeedsToBeDestroyed => m_bDestroying && timer.IsFinished();

    public Vector3 Position { get; private set; }
    public Colour Colour { get; private set; }
    public float Range { get; private set; }
    public float Intensity { get; private set; }

    /// <summary>Goes out from where it stands now.</summary>
    public void Die()
    {
        (m_fStartingRange, m_fStartingIntensity, m_kLight, m_bDestroying) = (Range, Intensity, null, true);
        timer.Start(FadeTime, false);
    }

    public void Update()
    {
        if (m_kLight.Exists(out var light)) (Position, Colour, Range, Intensity) = (light.Node.Position, light.Colour, light.Range, light.Intensity);
        if (m_bAppearing || m_bDestroying)
        {
            var share = timer.IsFinished() ? 1 : timer.GetDelta(CustomEase.EaseType.linear_01);
            if (m_bDestroying) share = 1 - share;
            (Range, Intensity) = (m_fStartingRange * share, m_fStartingIntensity * share);
            m_bAppearing &= !timer.IsFinished();
        }
        Intensity = MathF.Max(Intensity, 0);
    }
}
