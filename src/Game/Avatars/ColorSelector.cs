using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>A ring of colour with a handle. Where the handle passes, the ring takes on a little of the wanted colour.</summary>
public sealed class ColorSelector : Component, IPointerDown, IBeginDrag, IDrag
{
    private const float Width = 0.2f, SmallestTurn = 3, Mixed = 0.05f;

    [Part("MixerGradient")] private TextureView ring = null!;
    [Part("SelectedColor")] private ImageView chosen = null!;
    [Part("PickerController")] private RectNode handle = null!;
    [Part("Paint")] private ImageView paint = null!;

    private Picture picture = new(1, 1, new byte[4]);
    private Action<Colour>? mCallbackWhenColorChanged;
    private Colour mNewColor;
    private float mLastAngle = float.MaxValue;

    /// <param name="callbackWhenColorChanged">Hears each colour that the handle comes to.</param>
    public void configure(Colour baseColor, Colour toColor, Action<Colour>? callbackWhenColorChanged)
    {
        mCallbackWhenColorChanged = callbackWhenColorChanged;
        setColor(toColor);
        var size = (int)ring.RectNode.Rect.Width;
        picture = new Picture(size, size, new byte[size * size * 4]);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var fromMiddle = Vector2.Distance(new(x + 0.5f, y + 0.5f), new(size / 2f)) / size;
                // Soft at both edges.
                Paint(x, y, baseColor with { A = Math.Clamp(Math.Min(0.5f - fromMiddle, fromMiddle - 0.5f + Width) * size, 0, 1) });
            }
        ring.Texture = picture;
        chosen.Colour = baseColor;
    }

    /// <summary>What is mixed in from now on.</summary>
    public void setColor(Colour toColor) => mNewColor = paint.Colour = toColor;

    public void OnPointerDown(PointerEvent pointer) => Turn(pointer);
    public void OnBeginDrag(PointerEvent pointer) { }
    public void OnDrag(PointerEvent pointer) => Turn(pointer);

    private void Turn(PointerEvent pointer)
    {
        var area = ring.RectNode.WorldRect;
        var way = pointer.Position - (new Vector2(area.X, area.Y) + area.Size / 2);
        if (way.Length() < 1) return;
        var angle = MathF.Atan2(way.X, way.Y) * 180 / MathF.PI;
        if (Math.Abs(angle - mLastAngle) <= SmallestTurn) return;
        mLastAngle = angle;
        var at = Vector2.Normalize(way) * (1 - Width) * picture.Width / 2;
        handle.AnchoredPosition = at;
        var (x, y) = ((int)(picture.Width / 2f + at.X), (int)(picture.Height / 2f - at.Y));
        var pixel = picture.Pixels.AsSpan((y * picture.Width + x) * 4, 4);
        var colour = Colour.FromBytes(pixel[0], pixel[1], pixel[2]);
        Mix(x, y, (int)(handle.Rect.Width / 2), Colour.Mix(colour, mNewColor, Mixed));
        chosen.Colour = colour;
        mCallbackWhenColorChanged?.Invoke(colour);
    }

    private void Mix(int x, int y, int radius, Colour colour)
    {
        for (var row = Math.Max(0, y - radius); row <= Math.Min(picture.Height - 1, y + radius); row++)
            for (var column = Math.Max(0, x - radius); column <= Math.Min(picture.Width - 1, x + radius); column++)
                if (Vector2.Distance(new(column, row), new(x, y)) <= radius)
                    Paint(column, row, colour with { A = picture.Pixels[(row * picture.Width + column) * 4 + 3] / 255f });
        picture.Version++;
    }

    private void Paint(int x, int y, Colour colour)
    {
        var pixel = picture.Pixels.AsSpan((y * picture.Width + x) * 4, 4);
        (pixel[0], pixel[1], pixel[2], pixel[3]) = (Byte(colour.R), Byte(colour.G), Byte(colour.B), Byte(colour.A));
    }

    private static byte Byte(float share) => (byte)MathF.Round(Math.Clamp(share, 0, 1) * 255);
}
