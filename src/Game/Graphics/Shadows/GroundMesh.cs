namespace Stonewake.Game.Graphics.Shadows;

/// <summary>A flat mesh that is laid on the ground, whatever its shape is.</summary>
internal static class GroundMesh
{
    private const float AboveHead = 500, FurthestGround = 3000, AboveGround = 0.04f;

    /// <summary>Others show the same shape elsewhere.</summary>
    public static void TakeOwn(MeshView view)
    {
        if (view.Mesh.Exists(out var shared))
            view.Mesh = new Mesh { Positions = [.. shared.Positions], Places = shared.Places, Normals = shared.Normals, Triangles = shared.Triangles };
    }

    /// <summary>Corners with nothing below them stay as they are.</summary>
    public static void Lay(MeshView view)
    {
        if (!view.Mesh.Exists(out var mesh)) return;
        var toWorld = view.Node.ToWorld;
        var height = Vector3.TransformNormal(Vector3.UnitY, toWorld).Length();
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var corner = Vector3.Transform(mesh.Positions[i] with { Y = 0 }, toWorld);
            if (RayQuery.First(new Ray(corner + Vector3.UnitY * AboveHead, -Vector3.UnitY),
                FurthestGround, GlobalConstants.LAYER_GROUND_COLLIDER) is { } ground)
                mesh.Positions[i].Y = (ground.Point.Y - corner.Y + AboveGround) / height;
        }
        mesh.Changed();
    }
}
