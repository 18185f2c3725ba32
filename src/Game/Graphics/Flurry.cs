using Stonewake.Engine.Ui;

namespace Stonewake.Game.Graphics;

/// <summary>Small pieces that fly over the interface: paper, or stars that glitter.</summary>
public sealed class Flurry : Graphic
{
    public enum Pieces { Paper, Star }

    private const float Flutter = 9, Waist = 0.22f;

    private readonly List<GraphicVertex> corners = [];
    private double begun;

    [TemplateField] public Pieces Piece { get; set; }
    [TemplateField] public int Count { get; set; } = 40;
    [TemplateField] public float Size { get; set; } = 16;
    /// <summary>Seconds that a piece is seen.</summary>
    [TemplateField] public float Life { get; set; } = 2;
    /// <summary>Units a second, and how much pieces differ from it.</summary>
    [TemplateField] public Vector2 Speed { get; set; }
    [TemplateField] public Vector2 Spread { get; set; }
    [TemplateField] public float Fall { get; set; }
    /// <summary>Comes again and again instead of all at once.</summary>
    [TemplateField] public bool Loops { get; set; }
    /// <summary>Begins along the edges of the element instead of anywhere in it.</summary>
    [TemplateField] public bool AtEdges { get; set; }
    [TemplateField] public List<Colour> Colours { get; set; } = [Colour.White];

    protected override void OnFirstFrame() => begun = World.Current.Clock.RealTime;

    protected override void OnFrame()
    {
        corners.Clear();
        var time = (float)(World.Current.Clock.RealTime - begun);
        for (var i = 0; i < Count; i++)
        {
            var age = Loops ? (time + Noise.Hash(i, 1) * Life) % Life : time;
            if (age < Life) Draw(i, age);
        }
        Shape = [.. corners];
        if (!Loops && time > Life) ComponentEnabled = false;
    }

    private void Draw(int piece, float age)
    {
        float Luck(int use) => Noise.Hash(piece, use) * 2 - 1;
        // A piece that flies again starts in another place.
        var room = RectNode.Rect.Size / 2;
        var start = new Vector2(Luck(2), Luck(3)) * room;
        if (AtEdges)
            start = Math.Abs(Luck(4)) * (room.X + room.Y) < room.X
                ? start with { Y = room.Y * Math.Sign(Luck(3)) }
                : start with { X = room.X * Math.Sign(Luck(2)) };
        // Fewer far out, in all directions: a cloud, where luck for each axis would make a square.
        var (side, up) = MathF.SinCos(Luck(5) * MathF.PI);
        var apart = Spread * new Vector2(side, up) * (1.3f * MathF.Pow(Noise.Hash(piece, 6), 0.7f));
        var at = start + (Speed + apart) * age - new Vector2(0, Fall * age * age / 2);
        var share = age / Life;
        var colour = Colours[piece % Colours.Count];
        if (Piece == Pieces.Star)
        {
            var glitter = Size * (0.6f + 0.4f * Math.Abs(Luck(7))) * MathF.Sin(share * MathF.PI);
            for (var ray = 0; ray < 4; ray++) AddRay(at, ray * MathF.PI / 2, glitter, colour);
            return;
        }
        var (sin, cos) = MathF.SinCos(Luck(8) * MathF.PI + age * 4 * Luck(9));
        var (along, across) = (new Vector2(cos, sin) * Size, new Vector2(-sin, cos) * (Size * 0.6f * MathF.Cos(age * Flutter + piece)));
        Add(at - along - across, at + along - across, at + along + across, colour.WithAlpha(Math.Min(1, (1 - share) * 3)));
        Add(at - along - across, at + along + across, at - along + across, colour.WithAlpha(Math.Min(1, (1 - share) * 3)));
    }

    private void AddRay(Vector2 at, float angle, float length, Colour colour)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var side = new Vector2(-sin, cos) * (length * Waist);
        Add(at - side, at + new Vector2(cos, sin) * length, at + side, colour);
    }

    private void Add(Vector2 a, Vector2 b, Vector2 c, Colour colour)
    {
        foreach (var corner in (ReadOnlySpan<Vector2>)[a, b, c]) corners.Add(new GraphicVertex(corner, default, colour));
    }
}
