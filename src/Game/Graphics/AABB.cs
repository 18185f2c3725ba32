namespace Stonewake.Game.Graphics;

/// <summary>An upright box that grows with everything that is put into it.</summary>
public sealed class AABB
{
    private Vector3 m_kMin, m_kMax;
    private Bounds m_kBounds;

    public AABB() => Empty();

    /// <summary>The next point begins a new box; until then the old one is still given out.</summary>
    public void Empty() => (m_kMin, m_kMax) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));

    public Bounds GetBounds() => m_kBounds;

    /// <summary>The middle stays.</summary>
    public void SetRotatedSize(Vector3 size) => m_kBounds = m_kBounds with { Size = size };

    public void AddPoint(Vector3 point)
    {
        (m_kMin, m_kMax) = (Vector3.Min(m_kMin, point), Vector3.Max(m_kMax, point));
        m_kBounds = Bounds.FromMinMax(m_kMin, m_kMax);
    }

    /// <summary>Adds the corners of a box as they are seen from a position, turned around it.</summary>
    public void AddBounds(Vector3 position, Bounds bounds, Quaternion rotation)
    {
        var half = bounds.Size / 2;
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3((corner & 1) == 0 ? half.X : -half.X, (corner & 2) == 0 ? half.Y : -half.Y, (corner & 4) == 0 ? half.Z : -half.Z);
            AddPoint(Vector3.Transform(bounds.Centre - position + side, rotation));
        }
    }
}
