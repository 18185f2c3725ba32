using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Graphics;

/// <summary>What is in a camera's picture before it draws.</summary>
public enum ClearMode { Sky, Colour, DepthOnly, Nothing }

/// <summary>Looks along its node's forward axis and draws what its mask selects, in the order of the cameras' depths.</summary>
public sealed class ViewCamera : Component
{
    public const string MainTag = "MainCamera";

    [TemplateField] public bool IsOrthographic { get; set; }
    /// <summary>Vertical, in degrees.</summary>
    [TemplateField] public float FieldOfView { get; set; } = 60;
    /// <summary>Half the height that an orthographic camera sees.</summary>
    [TemplateField] public float OrthographicSize { get; set; } = 5;
    [TemplateField] public float Near { get; set; } = 0.3f;
    [TemplateField] public float Far { get; set; } = 1000;
    /// <summary>Cameras with a higher one draw later.</summary>
    [TemplateField] public float Depth { get; set; }
    [TemplateField] public ClearMode Clear { get; set; }
    [TemplateField] public Colour Background { get; set; } = new(0.2f, 0.2f, 0.3f, 0);
    [TemplateField] public int LayerMask { get; set; } = Layers.All;
    /// <summary>The part of the picture that it fills, from 0 to 1.</summary>
    [TemplateField] public Rect Area { get; set; } = new(0, 0, 1, 1);

    /// <summary>Sees the world as a mirror on the ground shows it.</summary>
    [TemplateField] public bool IsMirrored { get; set; }

    /// <summary>How high things are in the mirror, how far up they are seen, and how suddenly they end. Materials may have a "_Mirror" of their own.</summary>
    [TemplateField] public Vector3 MirrorLook { get; set; } = Vector3.One;

    /// <summary>None draws to the window.</summary>
    [TemplateField] public PictureTarget? Target { get; set; }

    /// <summary>If set, everything that its shader fits is drawn with this material and nothing else is seen: for shadows and measurements.</summary>
    [TemplateField] public SurfaceMaterial? Replacement { get; set; }

    /// <summary>If set, nothing else is seen than this object and what lies below it.</summary>
    [TemplateField] public SceneObject? OnlyBelow { get; set; }

    /// <summary>The first running camera on an object with the tag "MainCamera".</summary>
    public static ViewCamera? Main => World.Current.Service<SceneViews>().Cameras.Find(camera => camera.Owner.Tag == MainTag);

    /// <summary>Size of the whole picture in pixels.</summary>
    public Vector2 PictureSize => Target.Exists() ? new Vector2(Target.Width, Target.Height) : World.Current.Window.Size;

    public float Aspect => PictureSize.X * Area.Width / MathF.Max(PictureSize.Y * Area.Height, 1);

    public Matrix4x4 View
    {
        get
        {
            var turn = Matrix4x4.CreateFromQuaternion(Node.Rotation);
            return Matrix4x4.CreateTranslation(-Node.Position) * Matrix4x4.Transpose(turn);
        }
    }

    /// <summary>Depths run from -1 to 1.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            float span = Far - Near;
            if (IsOrthographic)
            {
                var size = 1 / OrthographicSize;
                return new Matrix4x4(size / Aspect, 0, 0, 0, 0, size, 0, 0, 0, 0, 2 / span, 0, 0, 0, -(Far + Near) / span, 1);
            }
            var y = 1 / MathF.Tan(FieldOfView * MathF.PI / 360);
            return new Matrix4x4(y / Aspect, 0, 0, 0, 0, y, 0, 0, 0, 0, (Far + Near) / span, 1, 0, 0, -2 * Far * Near / span, 0);
        }
    }

    /// <summary>x and y from 0 at the bottom left to 1, z the distance along the view; below 0 the point lies behind the camera.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var high = IsOrthographic ? OrthographicSize : MathF.Tan(FieldOfView * MathF.PI / 360) * seen.Z;
        if (high == 0) return new Vector3(0.5f, 0.5f, seen.Z);
        return new Vector3(seen.X / (high * Aspect) * 0.5f + 0.5f, seen.Y / high * 0.5f + 0.5f, seen.Z);
    }

    public Vector3 ViewportToWorld(Vector3 place)
    {
        var high = IsOrthographic ? OrthographicSize : MathF.Tan(FieldOfView * MathF.PI / 360) * place.Z;
        var seen = new Vector3((place.X * 2 - 1) * high * Aspect, (place.Y * 2 - 1) * high, place.Z);
        return Vector3.Transform(seen, Node.Rotation) + Node.Position;
    }

    /// <summary>x and y in pixels from the bottom left of the picture.</summary>
    public Vector3 WorldToScreen(Vector3 point) => ToPixels(WorldToViewport(point));

    public Vector3 ScreenToWorld(Vector3 pixels) => ViewportToWorld(ToViewport(pixels));

    public Ray ScreenRay(Vector2 pixels) => ViewportRay(ToViewport(new Vector3(pixels, 0)));

    /// <summary>Begins on the near plane.</summary>
    public Ray ViewportRay(Vector3 place)
    {
        Vector3 from = ViewportToWorld(place with { Z = Near }), to = ViewportToWorld(place with { Z = Near + 10 });
        return new Ray(from, Vector3.Normalize(to - from));
    }

    /// <summary>Draws its picture now instead of with the frame; does nothing without a window.</summary>
    public void DrawNow() => World.Current.Service<GraphicsDevice>().Backend?.Draw(this);

    public bool Sees(SceneObject thing) => Layers.Contains(LayerMask, thing.Layer) && (OnlyBelow == null || IsBelow(thing.Node, OnlyBelow.Node));

    protected internal override void OnEnabled() => World.Current.Service<SceneViews>().Cameras.Add(this);
    protected internal override void OnDisabled() => World.Current.Service<SceneViews>().Cameras.Remove(this);

    private static bool IsBelow(Node node, Node top)
    {
        for (var at = node; at is not null; at = at.Parent)
            if (ReferenceEquals(at, top)) return true;
        return false;
    }

    private Vector3 ToPixels(Vector3 place)
    {
        var size = PictureSize;
        return new Vector3((Area.X + place.X * Area.Width) * size.X, (Area.Y + place.Y * Area.Height) * size.Y, place.Z);
    }

    private Vector3 ToViewport(Vector3 pixels)
    {
        var size = PictureSize;
        return new Vector3((pixels.X / size.X - Area.X) / Area.Width, (pixels.Y / size.Y - Area.Y) / Area.Height, pixels.Z);
    }
}
