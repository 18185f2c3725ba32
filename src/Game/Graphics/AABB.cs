namespace Stonewake.Game.Graphics;

/// <summary>A box that grows with what is added to it.</summary>
public sealed class AABB
{
    private Vector3 m_kMin, m_kMax;
    private Bounds m_kBounds;

    public AABB() => Empty();

    /// <summary>The last box stays until something is added.</summary>
    public void Empty() => (m_kMin, m_kMax) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));

    public void AddPoint(Vector3 point)
    {
        (m_kMin, m_kMax) = (Vector3.Min(m_kMin, point), Vector3.Max(m_kMax, point));
        m_kBounds = new Bounds((m_kMin + m_kMax) / 2, m_kMax - m_kMin);
    }

    /// <summary>Adds the corners of a box as they are seen from a position after a turn.</summary>
    public void AddBounds(Vector3 position, Bounds bounds, Quaternion turn)
    {
        for (var i = 0; i < 8; i++)
        {
            var side = new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f);
            AddPoint(Vector3.Transform(bounds.Centre - position + bounds.Size * side, turn));
        }
    }

    public Bounds GetBounds() => m_kBounds;
    public void SetRotatedSize(Vector3 size) => m_kBounds = new Bounds(m_kBounds.Centre, size);
}
