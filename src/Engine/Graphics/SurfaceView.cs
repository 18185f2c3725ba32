using System.Numerics;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Graphics;

/// <summary>Something that cameras draw with materials.</summary>
public abstract class SurfaceView : Component
{
    private List<SurfaceMaterial> materials = [];
    private bool ownMaterials;

    [TemplateField] public bool CastsShadows { get; set; } = true;
    [TemplateField] public bool TakesShadows { get; set; } = true;

    /// <summary>Among see-through surfaces a higher one is drawn later.</summary>
    [TemplateField] public int SortingOrder { get; set; }

    /// <summary>If set, it is only seen while its material has this look.</summary>
    [TemplateField] public string OnlyLook { get; set; } = "";

    /// <summary>Where its ground lies on the picture of what lamps throw on it: scale, then offset. Without one it only knows the light of its corners.</summary>
    public Vector4 LightMapPlace { get; set; }

    public bool IsShown => OnlyLook.Length == 0 || SharedMaterial is { } material && material.Look == OnlyLook;

    /// <summary>Materials that other views may use too.</summary>
    [TemplateField]
    public List<SurfaceMaterial> SharedMaterials
    {
        get => materials;
        set => (materials, ownMaterials) = (value, false);
    }

    public SurfaceMaterial? SharedMaterial
    {
        get => materials.Count > 0 ? materials[0] : null;
        set => SharedMaterials = value == null ? [] : [value];
    }

    /// <summary>Copies for this view alone, made when they are first asked for.</summary>
    public List<SurfaceMaterial> Materials
    {
        get
        {
            if (!ownMaterials) materials = materials.ConvertAll(material => material.Copy());
            ownMaterials = true;
            return materials;
        }
        set => (materials, ownMaterials) = (value, true);
    }

    public SurfaceMaterial? Material
    {
        get => Materials.Count > 0 ? materials[0] : null;
        set => Materials = value == null ? [] : [value];
    }

    public abstract Bounds WorldBounds { get; }

    protected internal override void OnEnabled() => World.Current.Service<SceneViews>().Surfaces.Add(this);
    protected internal override void OnDisabled() => World.Current.Service<SceneViews>().Surfaces.Remove(this);
}

/// <summary>Draws a mesh where its node is.</summary>
public sealed class MeshView : SurfaceView
{
    [TemplateField] public Mesh? Mesh { get; set; }

    public override Bounds WorldBounds => (Mesh.Exists() ? Mesh.Bounds : default).Moved(Node.ToWorld);
}

/// <summary>Draws a mesh that is moved by bones, which are ordinary nodes.</summary>
public sealed class SkinnedMeshView : SurfaceView
{
    [TemplateField] public Mesh? Mesh { get; set; }

    /// <summary>In the order of the mesh's bone numbers.</summary>
    [TemplateField] public List<Node> Bones { get; set; } = [];

    /// <summary>The box at rest, moved with the node.</summary>
    public override Bounds WorldBounds => (Mesh.Exists() ? Mesh.Bounds : default).Moved(Node.ToWorld);
}

/// <summary>Draws a sprite in the world, facing against its node's forward axis.</summary>
public sealed class SpriteView : SurfaceView
{
    [TemplateField] public Sprite? Sprite { get; set; }
    [TemplateField] public Colour Colour { get; set; } = Colour.White;
    [TemplateField] public bool FlipX { get; set; }
    [TemplateField] public bool FlipY { get; set; }

    public override Bounds WorldBounds => (Sprite.Exists() ? Sprite.Bounds : default).Moved(Node.ToWorld);

    /// <summary>Adds its four corners in the world.</summary>
    public void Paint(SpriteQuads quads)
    {
        if (!Sprite.Exists()) return;
        var (area, sheet, box) = (Sprite.Area, Sprite.Texture, Sprite.Bounds);
        var (left, right) = FlipX ? (area.Max.X, area.X) : (area.X, area.Max.X);
        var (low, high) = FlipY ? (area.Max.Y, area.Y) : (area.Y, area.Max.Y);
        quads.Quad(
            Node.ToWorldPoint(box.Centre), Vector3.TransformNormal(new Vector3(box.Size.X / 2, 0, 0), Node.ToWorld),
            Vector3.TransformNormal(new Vector3(0, box.Size.Y / 2, 0), Node.ToWorld),
            new Vector2(left / sheet.Width, 1 - high / sheet.Height), new Vector2(right / sheet.Width, 1 - low / sheet.Height),
            SpriteQuads.Mix(new Vector3(Colour.R, Colour.G, Colour.B), Colour.A, 0));
    }
}
