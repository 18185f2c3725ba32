namespace Stonewake.Game.Graphics.Lights;

/// <summary>Paints from above what the baked lamps of an arena throw on it: their colours in one picture, where that light comes from in another.</summary>
public sealed class GILightManager : Component
{
    private const float Height = 50, PointsPerUnit = 2;

    private Bounds m_kTextureWorld;
    private PictureTarget? m_kRenderTextureColor, m_kRenderTexturePosition;
    private bool m_bGIToBeProcessed, m_bForceDebugTextures;

    public static GILightManager SharedInstance => GameContext.SharedInstance.AddMainComponent<GILightManager>();

    public PictureTarget? GetRenderTextureColor() => m_kRenderTextureColor;
    public PictureTarget? GetRenderTexturePosition() => m_kRenderTexturePosition;

    /// <summary>Of the room that the pictures show.</summary>
    public Vector3 GetRenderTextureSize() => m_kTextureWorld.Size;
    public Vector3 GetRenderTextureReferencePoint() => m_kTextureWorld.Centre + m_kTextureWorld.Size * new Vector3(0.5f, -0.5f, 0.5f);

    /// <summary>For tools that want to look at the pictures.</summary>
    public bool GetForceDebugTextures() => m_bForceDebugTextures;
    public void SetForceDebugTextures(bool value) => m_bForceDebugTextures = value;

    /// <summary>In the next frame.</summary>
    public void SetGIToBeProcessed() => m_bGIToBeProcessed = true;

    /// <summary>Lights what lies below the arena's marker.</summary>
    public void ProcessSceneGI()
    {
        ResetGI();
        var arena = StonewakeGITexture.FindArena();
        var lit = arena == null ? null : arena.GetBelow<StonewakeGITexture>();
        if (lit == null) return;
        var lamps = arena!.GetAllBelow<LightSource>()
            .Where(static light => light.IsBaked && light.Light != LightKind.Directional)
            .OrderBy(static light => light.Light)
            .ToList();
        var room = new AABB();
        foreach (var view in lit.Owner.GetAllBelow<MeshView>()) room.AddBounds(Vector3.Zero, view.WorldBounds, Quaternion.Identity);
        foreach (var lamp in lamps) room.AddPoint(lamp.Node.Position);
        m_kTextureWorld = room.GetBounds();
        if (m_kTextureWorld.Size is not { X: > 0, Z: > 0 }) return;
        m_kRenderTextureColor = RenderGITexture(lit.Owner, lamps, "Stonewake/Lights/GIColor");
        m_kRenderTexturePosition = RenderGITexture(lit.Owner, lamps, "Stonewake/Lights/GIPosition");
    }

    /// <summary>The same light once more, without shadows.</summary>
    public static LightSource CloneLight(LightSource lamp)
    {
        var light = new SceneObject("Cloned Light", lamp.Node).Add<LightSource>();
        (light.Light, light.Colour, light.Intensity, light.Range) = (lamp.Light, lamp.Colour, lamp.Intensity, lamp.Range);
        (light.LayerMask, light.CastsShadows) = (lamp.LayerMask, false);
        return light;
    }

    public void ResetGI()
    {
        if (m_kRenderTextureColor.Exists(out var colour)) colour.Release();
        if (m_kRenderTexturePosition.Exists(out var position)) position.Release();
        m_kRenderTextureColor = m_kRenderTexturePosition = null;
    }

    protected override void OnFrame()
    {
        if (!m_bGIToBeProcessed) return;
        m_bGIToBeProcessed = false;
        ProcessSceneGI();
    }

    protected override void OnDestroyed() => ResetGI();

    /// <summary>First everything in the dark, then each lamp on top.</summary>
    private PictureTarget RenderGITexture(SceneObject lit, List<LightSource> lamps, string shader)
    {
        var (centre, size) = (m_kTextureWorld.Centre, m_kTextureWorld.Size);
        var picture = new PictureTarget(Math.Max(1, (int)(PointsPerUnit * size.X)), Math.Max(1, (int)(PointsPerUnit * size.Z)));
        var material = new SurfaceMaterial(ShaderProgram.Find(shader));
        var camera = new SceneObject("GICamera", Node).Add<ViewCamera>();
        camera.ComponentEnabled = false;
        (camera.Node.Position, camera.Node.WorldAngles) = (centre + Vector3.UnitY * Height, new Vector3(90, 0, 0));
        (camera.IsOrthographic, camera.OrthographicSize, camera.Far) = (true, size.Z / 2, Height + size.Y);
        (camera.Target, camera.OnlyBelow, camera.Replacement, camera.Background, camera.Clear) = (picture, lit, material, Colour.Black, ClearMode.Colour);
        material.Set("_AreaSize", new Vector4(size, 0));
        material.Set("_AreaRefPoint", new Vector4(GetRenderTextureReferencePoint(), 0));
        camera.DrawNow();
        camera.Clear = ClearMode.DepthOnly;
        foreach (var lamp in lamps)
        {
            var light = CloneLight(lamp);
            material.Set("_GILightIntensity", light.Intensity);
            material.Set("_GILightColor", light.Colour);
            material.Set("_GILightPlace", new Vector4(light.Node.Position, light.Range));
            camera.DrawNow();
            light.Owner.DestroyNow();
        }
        camera.Owner.Destroy();
        return picture;
    }
}
