using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>How pictures look in a state: factors of which 1 changes nothing, light to add, and how far they are blurred.</summary>
public sealed record ImageStateConfig(float m_fBrightness = 1, float m_fContrast = 1, float m_fSaturation = 1, float m_fBlurSize = 0)
{
    public static readonly ImageStateConfig Neutral = new();

    /// <summary>In the order of the states.</summary>
    public static readonly ImageStateConfig[] Usual =
    [
        new(0.8f, 1, 0) { m_kTintColor = new Colour(0, 0, 0, 0.549f) }, new(1.3f, 1.2f), new(m_fBlurSize: 3), Neutral, Neutral
    ];

    public Colour m_kTintColor { get; init; } = new(0, 0, 0, 1);

    /// <summary>Rows are what red, green, blue and one contribute.</summary>
    public Matrix4x4 Matrix
    {
        get
        {
            var (grey, offset) = ((1 - m_fSaturation) * m_fContrast, m_fBrightness - 1 + (1 - m_fContrast) / 2);
            float r = 0.3086f * grey, g = 0.6094f * grey, b = 0.082f * grey, own = m_fSaturation * m_fContrast;
            return new Matrix4x4(r + own, r, r, 0, g, g + own, g, 0, b, b, b + own, 0, offset, offset, offset, 1);
        }
    }

    public bool IsPlain => this == Neutral;

    public static ImageStateConfig Mix(ImageStateConfig a, ImageStateConfig b, float share) =>
        new(float.Lerp(a.m_fBrightness, b.m_fBrightness, share), float.Lerp(a.m_fContrast, b.m_fContrast, share),
            float.Lerp(a.m_fSaturation, b.m_fSaturation, share), float.Lerp(a.m_fBlurSize, b.m_fBlurSize, share))
        {
            m_kTintColor = Colour.Mix(a.m_kTintColor, b.m_kTintColor, share),
        };
}

/// <summary>The blurred backdrops that are open. One blur over another would cost twice and show nothing more.</summary>
internal sealed class Backdrops
{
    private readonly List<UIImageModifier> open = [];

    public void Add(UIImageModifier backdrop)
    {
        if (!open.Contains(backdrop)) open.Add(backdrop);
        Choose();
    }

    public void Remove(UIImageModifier backdrop)
    {
        if (open.Remove(backdrop)) Choose();
    }

    private void Choose()
    {
        open.RemoveAll(static backdrop => !backdrop.Exists());
        var front = open.Count == 0 ? 0 : open.Max(static backdrop => Place(backdrop.Node));
        foreach (var backdrop in open) backdrop.SetBlurEffectsEnabled(Place(backdrop.Node) == front);
    }

    /// <summary>Grows with the layer, then with the screen on it, then with the depth.</summary>
    private static long Place(Node node)
    {
        var layer = node.Owner.GetAbove<UiCanvas>();
        if (layer == null) return 0;
        long depth = 1;
        for (; node.Parent.Exists(out var parent) && parent != layer.Node; node = parent) depth++;
        return depth + ((long)node.SiblingIndex << 10) + ((long)layer.SortOrder << 30);
    }
}
