using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Decorations;

/// <summary>Always faces the camera. It can pulse, fade, spin and lean towards the viewer.</summary>
public sealed class DecorationBehaviourFaceToCamera : IDecorationBehaviour
{
    private float m_fScaleMin, m_fScaleAnim, m_fAlphaMin, m_fAlphaAnim, m_fRadius, m_fRotation, m_fLastRotation, m_fRadiusSize;
    private Vector3 m_kStoredPosition;

    public override void ConfigureInternals()
    {
        m_kStoredPosition = m_kDecorationGO.Node.Position;
        var box = Place.Owner.Get<BoxShape>();
        m_fRadiusSize = box == null ? 1 : 2 * Math.Max(box.Size.X, box.Size.Z);
        ReadCommon("3.0", box);
        m_fScaleMin = Read(Keys.SCALE_MIN, Values.FLOAT_ONE, "0.0,1.0,1.0,false");
        m_fScaleAnim = Read(Keys.SCALE_ANIM, Values.FLOAT_ZERO, "0.0,1.0,0.0,false");
        m_fAlphaMin = Read(Keys.ALPHA_MIN, Values.FLOAT_ONE, "0.0,1.0,1.0,false");
        m_fAlphaAnim = Read(Keys.ALPHA_ANIM, Values.FLOAT_ZERO, "0.0,1.0,0.0,false");
        m_fRadius = Read(Keys.RADIUS, Values.FLOAT_ZERO, "0.0,1.0,0.0,false");
        m_fRotation = Read(Keys.ROTATION, Values.FLOAT_ZERO, "-1.0,1.0,0.0,false");
    }

    public override void UpdateBehaviour()
    {
        if (m_fAlphaAnim > 0) Fade(Swing(m_fAlphaMin, m_fAlphaAnim));
        if (m_fScaleAnim > 0) ScaleMeshes(Swing(m_fScaleMin, m_fScaleAnim));
        var camera = ViewCamera.Main;
        var at = m_kPivotPosition;
        if (camera != null)
        {
            m_fLastRotation = (m_fLastRotation + m_fRotation * 360 * World.Current.Clock.GameDelta) % 360;
            m_kDecorationGO.Node.Rotation = camera.Node.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, m_fLastRotation * MathF.PI / 180);
            if (m_fRadius > 0)
                at = Vector3.Normalize(camera.Node.Position - m_kStoredPosition) with { Y = 0 } * m_fRadius * m_fRadiusSize;
        }
        Put(at);
    }

    private static float Swing(float lowest, float seconds) =>
        lowest + (1 - lowest) * (MathF.Sin(MathF.Tau * Phase((int)(seconds * 1000))) + 1) / 2;
}
