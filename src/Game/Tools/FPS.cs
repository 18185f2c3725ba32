namespace Stonewake.Game.Tools;

/// <summary>Counts the frames of each second.</summary>
public sealed class FPS : Component
{
    public enum eFPSType { E_CONTINUOUS, E_BY_SECOND }

    private readonly Crono mCrono = new(1);
    private int mFrames;
    private float m_fDeltaTime;

    public eFPSType Type { get; set; } = eFPSType.E_BY_SECOND;

    public int Frames { get; private set; }

    /// <summary>Milliseconds that were measured: a whole second, or one smoothed frame.</summary>
    public float MS { get; private set; }

    protected override void OnFrame()
    {
        if (Type == eFPSType.E_CONTINUOUS)
        {
            m_fDeltaTime += (World.Current.Clock.RealDelta - m_fDeltaTime) * 0.1f;
            (Frames, MS) = (m_fDeltaTime > 0 ? (int)(1 / m_fDeltaTime) : 0, m_fDeltaTime * 1000);
        }
        else if (!mCrono.Finished) mFrames++;
        else
        {
            (Frames, MS, mFrames) = (mFrames, 1000, 0);
            mCrono.reset(1);
        }
    }
}
