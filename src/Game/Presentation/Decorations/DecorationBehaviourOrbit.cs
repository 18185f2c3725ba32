using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Decorations;

/// <summary>Circles around the model.</summary>
public sealed class DecorationBehaviourOrbit : IDecorationBehaviour
{
    private float m_fYaw, m_fPitch, m_fMirror;
    private Vector3 m_kBBSize;

    public override void ConfigureInternals()
    {
        // On a bone the way round has no box to keep to.
        var box = Place.Owner.GetAbove<BoxShape>();
        var isBody = box != null && box.Node == Place;
        if (box != null) m_kBBSize = isBody ? box.Size : Vector3.One;
        ReadCommon("10.0", isBody ? box : null);
        m_iDecorationCycleDurationMS = (int)(Read(Keys.DURATION, Values.FLOAT_ONE, "0.25,8.0,1.0,false") * 1000);
        m_fYaw = Read(Keys.YAW, Values.FLOAT_ONE, "-1.0,1.0,1.0,false");
        m_fPitch = Read(Keys.PITCH, Values.FLOAT_ZERO, "-1.0,1.0,0.0,false");
        m_fMirror = Read(Keys.MIRROR, Values.FLOAT_ZERO, "0.0,1.0,0.0,true");
    }

    public override void UpdateBehaviour()
    {
        var turn = Phase(m_iDecorationCycleDurationMS) * MathF.Tau;
        float aside = m_fYaw < 0 ? -1 : 1, up = m_fPitch < 0 ? -1 : 1, mirror = m_fMirror == 1 ? -1 : 1;
        var width = Math.Abs(m_fYaw);
        var flat = Vector3.Transform(new Vector3(mirror * m_kBBSize.X, 0, aside * m_kBBSize.Z) * width,
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside * turn));
        var offset = flat with { Y = up * m_kBBSize.Y * Math.Abs(m_fPitch) * MathF.Cos(turn) };
        Put(Vector3.Transform(offset, Quaternion.Inverse(Place.Rotation)) + m_kPivotPosition);
    }
}
