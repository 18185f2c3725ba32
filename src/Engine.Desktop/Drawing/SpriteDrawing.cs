using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Places;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Draws everything soft: the sky, particles, ribbons, halos of lamps and single sprites.</summary>
internal sealed class SpriteDrawing(ProgramStore programs, TextureStore textures, QuadBuffer quads)
{
    /// <summary>In a second.</summary>
    private const float FlickerSteps = 10;

    private static readonly int Glow = SpriteSheet.Number("glow");

    private readonly SpriteQuads sprites = new();
    private EffectPainter? painter;

    /// <summary>A wall far behind everything; beyond the painted part it goes on as in a mirror.</summary>
    public void DrawSky(Lens lens, PlaceLight light, float ray)
    {
        if (programs.Find("Shaders/Picture/Backdrop") is not { } program) return;
        Span<SpriteQuads.Corner> wall = stackalloc SpriteQuads.Corner[4];
        for (var i = 0; i < 4; i++)
        {
            float x = i is 2 or 3 ? 3 : -3, y = i is 0 or 3 ? 3 : -3;
            wall[i] = new SpriteQuads.Corner(lens.Eye + new Vector3(x, y, 1) * 120,
                new Vector2((x + 0.88f) / 1.76f, (y + 0.05f) / 0.43f), new Colour32(255, 255, 255, 255));
        }
        program.Use();
        program.Set("toPicture", lens.ToPicture);
        program.Set("rayLight", ray);
        program.Bind("picture", light.Sky, 0);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        quads.Draw(wall);
        Rlgl.EnableBackfaceCulling();
    }

    /// <param name="place">Its lamps have halos.</param>
    public void Draw(ViewCamera camera, Lens lens, IReadOnlyList<SurfaceView> seen, PlaceView? place, float time, TileMarks? marks)
    {
        painter ??= new EffectPainter(sprites);
        sprites.Clear();
        painter.Face(camera);
        if (place is not null)
            foreach (var lamp in place.Place.Lamps)
                painter.PaintHalo(Glow, place.Node.ToWorldPoint(lamp.At),
                    lamp.Halo * Flicker(time, lamp.At.X), lamp.Colour, 0.25f + 0.25f * place.Place.Air.Lamps);
        foreach (var view in seen) painter.Paint(view);
        Draw(lens, SpriteSheet.Picture, marks);
        foreach (var view in seen.OfType<SpriteView>().OrderBy(static view => view.SortingOrder))
        {
            sprites.Clear();
            view.Paint(sprites);
            if (view.Sprite is { } sprite) Draw(lens, sprite.Texture, marks);
        }
    }

    /// <summary>All lamps at once, in steps too small to be seen: halos are large, and between the steps the picture stays as it is.</summary>
    private static float Flicker(float time, float at) => 1 + 0.05f * MathF.Sin(MathF.Floor(time * FlickerSteps) / FlickerSteps * 3 + at * 5);

    private void Draw(Lens lens, Texture picture, TileMarks? marks)
    {
        marks?.Add(sprites.Corners, lens.ToPlace * lens.ToPicture, (uint)picture.GetHashCode());
        if (sprites.Corners.IsEmpty || programs.Find("Shaders/Particles/Sprites") is not { } program || textures.Find(picture) is not { } sheet) return;
        // Changing the blend mode lets go of the shader.
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.AlphaPremultiply);
        Rlgl.EnableDepthTest();
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        program.Use();
        program.Set("toPicture", lens.ToPlace * lens.ToPicture);
        program.Bind("picture", sheet.Texture, 0);
        quads.Draw(sprites.Corners);
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }
}
