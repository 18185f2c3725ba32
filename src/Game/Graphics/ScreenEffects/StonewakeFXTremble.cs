namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>Lets the picture tremble for a moment, ever more and then ever less.</summary>
public sealed class StonewakeFXTremble : ScreenEffect
{
    public enum ETrembleFXState { TREMBLE_FX_IN, TREMBLE_FX_OUT, TREMBLE_FX_NONE }

    private const string Shader = "Stonewake/FX/Tremble";
    private const float LongestTime = 100;

    private readonly DeltaTimer m_kFXTimer = new(usesTicks: false);
    private ETrembleFXState m_eFXState = ETrembleFXState.TREMBLE_FX_NONE;
    private float timeX = 1;
    private bool m_bExecutingEffect, m_bForceToBlit;

    /// <summary>Milliseconds of the way up and of the way down.</summary>
    [TemplateField] public float TimeIn { get; set; } = 200;
    [TemplateField] public float TimeOut { get; set; } = 200;
    [TemplateField] public float Speed { get; set; } = 30;
    /// <summary>The furthest that the picture moves, as a part of its size.</summary>
    [TemplateField] public float Offset { get; set; } = 0.008f;

    /// <summary>How far it moves now.</summary>
    public float OffsetTemp { get; private set; }

    /// <summary>Starts it; the component must be enabled.</summary>
    public void ExecuteFX()
    {
        (m_bExecutingEffect, m_eFXState) = (true, ETrembleFXState.TREMBLE_FX_IN);
        m_kFXTimer.Start(TimeIn, false);
    }

    /// <summary>Keeps the effect running at rest, for those who draw on after it.</summary>
    public void SetForceToBlit(bool force) => m_bForceToBlit = force;

    public override bool IsNeeded => m_bExecutingEffect || m_bForceToBlit;

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        var material = MaterialFor(Shader);
        if (m_bExecutingEffect) Step(material);
        device.Pass(source, target, material);
    }

    private void Step(SurfaceMaterial? material)
    {
        var ends = m_kFXTimer.IsFinished() && m_eFXState == ETrembleFXState.TREMBLE_FX_OUT;
        if (m_kFXTimer.IsFinished() && !ends)
        {
            m_eFXState = ETrembleFXState.TREMBLE_FX_OUT;
            m_kFXTimer.Start(TimeOut, false);
        }
        var share = m_kFXTimer.GetDelta(CustomEase.EaseType.linear_01);
        OffsetTemp = ends ? 0 : Offset * (m_eFXState == ETrembleFXState.TREMBLE_FX_IN ? share : 1 - share);
        timeX += World.Current.Clock.GameDelta;
        if (timeX > LongestTime) timeX = 0;
        if (material != null)
        {
            material.Set("_TimeX", timeX);
            material.Set("_Value", Speed);
            material.Set("_Value2", OffsetTemp);
            material.Set("_Value3", OffsetTemp);
        }
        if (!ends) return;
        m_bExecutingEffect = false;
        if (!m_bForceToBlit) ComponentEnabled = false;
    }
}
