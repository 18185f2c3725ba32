/*
 * Finds what a ray meets in the world. Shapes enter the SceneViews list while they are enabled,
 * and RayQuery walks that list, filters by layer and asks each shape for its nearest hit. A shape
 * tests the ray in its node's own space and returns a distance that is valid on the world ray, so
 * that hits on different shapes can be compared.
 */
using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Graphics;

/// <summary>Something that rays can hit. Nothing pushes anything else.</summary>
public abstract class TouchShape : Component
{
    public abstract Bounds WorldBounds { get; }

    /// <summary>Distance and normal of the first point that the ray meets.</summary>
    public abstract (float Distance, Vector3 Normal)? Hit(Ray ray, float length);

    protected internal override void OnEnabled() => World.Current.Service<SceneViews>().Shapes.Add(this);
    protected internal override void OnDisabled() => World.Current.Service<SceneViews>().Shapes.Remove(this);
}

/// <summary>A box that is turned and scaled with its node.</summary>
public sealed class BoxShape : TouchShape
{
    [TemplateField] public Vector3 Centre { get; set; }
    [TemplateField] public Vector3 Size { get; set; } = Vector3.One;

    public override Bounds WorldBounds => new Bounds(Centre, Size).Moved(Node.ToWorld);

    public override (float Distance, Vector3 Normal)? Hit(Ray ray, float length)
    {
        // A node scaled to nothing along an axis has no inverse and cannot be hit.
        if (!Matrix4x4.Invert(Node.ToWorld, out var back)) return null;
        // The direction keeps its scaled length, so distances need no conversion.
        var local = new Ray(Vector3.Transform(ray.Origin, back), Vector3.TransformNormal(ray.Direction, back));
        // On a node scaled by 2, a direction of length 1 becomes 0.5 long; a face 10 away in the
        // world is 5 away here, and 5 / 0.5 is 10 again.
        if (new Bounds(Centre, Size).Distance(local) is not { } distance || distance > length) return null;
        // Dividing by the size makes the faces comparable: on a box of size (4, 1, 1), the point
        // (2, 0.3, 0) gives (0.5, 0.3, 0), so the X face was hit. The lower limit keeps a flat box
        // from dividing by zero.
        var side = (local.At(distance) - Centre) / Vector3.Max(Size, new Vector3(1e-6f));
        var away = Vector3.Abs(side);
        var normal = away.X > away.Y && away.X > away.Z ? new Vector3(MathF.Sign(side.X), 0, 0)
            : away.Y > away.Z ? new Vector3(0, MathF.Sign(side.Y), 0) : new Vector3(0, 0, MathF.Sign(side.Z));
        // Only the rotation is applied, so the node's scale cannot tilt the normal.
        return (distance, Vector3.Normalize(Vector3.Transform(normal, Node.Rotation)));
    }
}

/// <summary>A surface of triangles, such as the ground of an arena; it is hit from both sides.</summary>
public sealed class MeshShape : TouchShape
{
    [TemplateField] public Mesh? Mesh { get; set; }

    public override Bounds WorldBounds => (Mesh.Exists() ? Mesh.Bounds : default).Moved(Node.ToWorld);

    public override (float Distance, Vector3 Normal)? Hit(Ray ray, float length)
    {
        if (Mesh == null || !Matrix4x4.Invert(Node.ToWorld, out var back)) return null;
        var local = new Ray(Vector3.Transform(ray.Origin, back), Vector3.TransformNormal(ray.Direction, back));
        // Spares the walk over the triangles when the ray misses the whole box.
        if (Mesh.Bounds.Distance(local) is not { } first || first > length) return null;
        var nearest = length;
        var normal = Vector3.Zero;
        var corners = Mesh.Triangles;
        for (var i = 0; i < corners.Length; i += 3)
        {
            Vector3 a = Mesh.Positions[corners[i]], ab = Mesh.Positions[corners[i + 1]] - a, ac = Mesh.Positions[corners[i + 2]] - a;
            var p = Vector3.Cross(local.Direction, ac);
            var volume = Vector3.Dot(ab, p);
            // The ray runs along the triangle's plane, or the triangle has no area. Testing the
            // size and not the sign lets both sides be hit.
            if (MathF.Abs(volume) < 1e-12f) continue;
            var from = local.Origin - a;
            var u = Vector3.Dot(from, p) / volume;
            var q = Vector3.Cross(from, ab);
            var v = Vector3.Dot(local.Direction, q) / volume;
            var distance = Vector3.Dot(ac, q) / volume;
            // u and v are the shares of ab and ac at the meeting point. For corners (0,0,0),
            // (1,0,0), (0,0,1) and a ray from (0.25, 2, 0.25) straight down, both are 0.25 and the
            // distance is 2, which is a hit.
            if (u < 0 || v < 0 || u + v > 1 || distance < 0 || distance >= nearest) continue;
            nearest = distance;
            normal = Vector3.Cross(ab, ac);
        }
        // Still zero means that no triangle was accepted.
        if (normal == Vector3.Zero) return null;
        normal = Vector3.Normalize(Vector3.TransformNormal(normal, Node.ToWorld));
        // Turned towards the side the ray comes from, whichever way the triangle winds.
        return (nearest, Vector3.Dot(normal, ray.Direction) > 0 ? -normal : normal);
    }
}

public readonly record struct RayHit(TouchShape Shape, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Thing => Shape.Owner;
}

/// <summary>Asks what a ray meets among the shapes of some layers.</summary>
public static class RayQuery
{
    public static RayHit? First(Ray ray, float length = float.MaxValue, int layerMask = Layers.All)
    {
        RayHit? nearest = null;
        // The best distance so far becomes the next shape's limit, so an accepted hit is never
        // farther than the last one.
        foreach (var shape in World.Current.Service<SceneViews>().Shapes)
            if (Layers.Contains(layerMask, shape.Owner.Layer) && shape.Hit(ray, nearest?.Distance ?? length) is { } hit)
                nearest = new RayHit(shape, ray.At(hit.Distance), hit.Normal, hit.Distance);
        return nearest;
    }

    /// <summary>All hits, the nearest first.</summary>
    public static List<RayHit> All(Ray ray, float length = float.MaxValue, int layerMask = Layers.All)
    {
        var hits = new List<RayHit>();
        // Each shape gives one hit at most, its nearest, and is tested over the full length.
        foreach (var shape in World.Current.Service<SceneViews>().Shapes)
            if (Layers.Contains(layerMask, shape.Owner.Layer) && shape.Hit(ray, length) is { } hit)
                hits.Add(new RayHit(shape, ray.At(hit.Distance), hit.Normal, hit.Distance));
        // This sort is not stable: hits at equal distances may come in either order.
        hits.Sort((a, b) => a.Distance.CompareTo(b.Distance));
        return hits;
    }
}
