using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Draws meshes with their materials under the light of a place.</summary>
internal sealed class SurfaceDrawing(ProgramStore programs, MeshStore meshes, TextureStore textures, PictureTools tools)
{
    private const string OwnLight = "_LightFakeDirection", OwnMirror = "_Mirror";

    private static readonly int SceneLayer = Layers.Number("Scene");

    private readonly BoneRows bones = new();
    private readonly HashSet<GpuProgram> ready = [];
    private Lens lens;
    private PlaceLight light = null!;
    private IReadOnlyList<LightSource> lamps = [];
    private float time, rayLight;
    private bool plain, fewBones;
    private int shadowFilter;
    private LightSource? flash;

    /// <summary>The number by which the library knows them.</summary>
    private int BackSides => lens.IsMirrored ? 0 : 1;

    public void BeginFrame() => bones.Clear();

    /// <summary>What holds for all surfaces that one camera sees.</summary>
    public void Begin(Lens seen, PlaceLight placeLight, SceneViews views, float seconds, float ray, RenderQuality quality)
    {
        // Bones are kept in the space of the place.
        if (seen.ToPlace != lens.ToPlace) bones.Clear();
        (lens, light, lamps, time, rayLight, plain) = (seen, placeLight, views.Lights, seconds, ray, !quality.FineSurfaces);
        // One is enough for the ground; models take them all.
        flash = plain
            ? null
            : lamps.Where(static lamp => lamp.Light == LightKind.Point && lamp.Intensity > 0 && Layers.Contains(lamp.LayerMask, SceneLayer))
                .MaxBy(static lamp => lamp.Intensity * lamp.Range);
        (fewBones, shadowFilter) = (quality.BonesPerCorner < 4, quality.ShadowFilter);
        ready.Clear();
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.SetCullFace(BackSides);
    }

    public void Draw(SurfaceView view) => Draw(view, view.SharedMaterial);

    /// <param name="material">May be another one than the view's own.</param>
    public void Draw(SurfaceView view, SurfaceMaterial? material)
    {
        if (material is null || MeshOf(view) is not { } mesh || Prepare(view, material) is not { } program) return;
        if (material.IsTwoSided) Rlgl.DisableBackfaceCulling();
        Draw(program, Shape(view, mesh));
        if (material.IsTwoSided) Rlgl.EnableBackfaceCulling();
    }

    /// <summary>The outline is the body once more, a little fatter and seen from the inside.</summary>
    public void DrawOutline(SkinnedMeshView view, float width)
    {
        if (view.Mesh is null || view.Bones.Count == 0 || view.SharedMaterial is not { } material || Prepare(view, material) is not { } program) return;
        program.Set("outline", new Vector4(width, lens.Picture.X, lens.Picture.Y, lens.PixelSize));
        Rlgl.SetCullFace(1 - BackSides);
        Draw(program, Shape(view, view.Mesh));
        Rlgl.SetCullFace(BackSides);
        program.Set("outline", Vector4.Zero);
    }

    /// <summary>Draws only depths, as the sun sees them.</summary>
    public void DrawShadow(SurfaceView view, GpuProgram still, GpuProgram moved)
    {
        var skinned = view as SkinnedMeshView;
        if (MeshOf(view) is not { } mesh) return;
        var program = skinned is null ? still : moved;
        program.Use();
        if (skinned is null) program.Set("toPlace", view.Node.ToWorld * lens.ToPlace);
        else program.Set("bones", bones.Of(skinned, lens.ToPlace));
        Draw(program, Shape(view, mesh));
    }

    /// <summary>Makes the meshes of something new ready to be drawn; called on the thread that has loaded it.</summary>
    public void Prepare(SceneObject thing, RenderQuality quality)
    {
        foreach (var view in thing.GetAllBelow<SurfaceView>())
            if (MeshOf(view) is { } mesh) meshes.Prepare(mesh, IsCoarse(view, !quality.FineSurfaces));
    }

    private static Graphics.Mesh? MeshOf(SurfaceView view) => view is SkinnedMeshView { Bones.Count: > 0 } skinned ? skinned.Mesh : (view as MeshView)?.Mesh;

    /// <summary>Eyes are small, flat and looked at: they stay as they are.</summary>
    private static bool IsCoarse(SurfaceView view, bool plain) => plain && view is SkinnedMeshView && view.SharedMaterial?.IsKeywordOn("EYES") != true;

    private GpuMesh Shape(SurfaceView view, Graphics.Mesh mesh) => IsCoarse(view, plain) ? meshes.FindCoarse(mesh) : meshes.Find(mesh);

    private void Draw(GpuProgram program, GpuMesh mesh)
    {
        program.Use();
        mesh.Draw();
    }

    private GpuProgram? Prepare(SurfaceView view, SurfaceMaterial material)
    {
        if (programs.Find(material, plain) is not { } program) return null;
        program.Use();
        if (ready.Add(program))
        {
            light.Share(program, lens, time, tools.White);
            program.Set("rayLight", rayLight);
            program.Set("shadowStrength", ShadowStrength());
            program.Set("flashPlace", flash is null ? Vector4.Zero : new Vector4(Vector3.Transform(flash.Node.Position, lens.ToPlace), flash.Range));
            program.Set("flashLight", flash is null ? Vector3.Zero : new Vector3(flash.Colour.R, flash.Colour.G, flash.Colour.B) * flash.Intensity);
            program.Set("shadowFilter", shadowFilter);
            program.Set("fewBones", fewBones ? 1f : 0);
            program.Set("outline", Vector4.Zero);
            program.BonesOf = null;
        }
        if (view is SkinnedMeshView skinned)
        {
            var rows = bones.Of(skinned, lens.ToPlace);
            if (!ReferenceEquals(program.BonesOf, rows)) program.Set("bones", rows);
            program.BonesOf = rows;
            program.Set("flash", Flash(view));
        }
        else
        {
            program.Set("toPlace", view.Node.ToWorld * lens.ToPlace);
            program.Set("lampPlace", view.LightMapPlace);
        }
        Send(program, material);
        if (lens.IsMirrored && material.Vector(OwnMirror).X == 0) program.Set(OwnMirror, new Vector4(lens.Mirror, 0));
        else if (!lens.IsMirrored) program.Set(OwnMirror, Vector4.Zero);
        if (material.Vector(OwnLight) is { W: > 0 } towards) program.Set(OwnLight, Vector4.Transform(towards with { W = 0 }, lens.ToPlace) with { W = 1 });
        return program;
    }

    /// <summary>Gives a program what a material says.</summary>
    public void Send(GpuProgram program, SurfaceMaterial material, int firstSlot = 0)
    {
        var shader = material.Shader!;
        foreach (var (name, _) in shader.Values) program.Set(name, material.Vector(name));
        foreach (var name in shader.Matrices) program.Set(name, material.Matrix(name));
        var slot = firstSlot;
        foreach (var name in shader.Textures)
            program.Bind(name, material.Texture(name) is { } texture && textures.Find(texture) is { } entry ? entry.Texture : tools.White, slot++);
    }

    private float ShadowStrength()
    {
        var least = 1f;
        foreach (var lamp in lamps)
            if (lamp is { Light: LightKind.Directional, CastsShadows: true }) least = MathF.Min(least, lamp.ShadowStrength);
        return least;
    }

    /// <summary>What small lamps, such as those of effects, throw on a model.</summary>
    private Vector3 Flash(SurfaceView view)
    {
        var sum = Vector3.Zero;
        foreach (var lamp in lamps)
        {
            if (lamp.Light != LightKind.Point || lamp.Intensity <= 0 || !Layers.Contains(lamp.LayerMask, view.Owner.Layer)) continue;
            var far = Vector3.Distance(lamp.Node.Position, view.Node.Position) / lamp.Range;
            if (far < 1) sum += new Vector3(lamp.Colour.R, lamp.Colour.G, lamp.Colour.B) * lamp.Intensity * (1 - far * far);
        }
        return sum;
    }
}
