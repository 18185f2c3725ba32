namespace Stonewake.Game.Ar;

/// <summary>Keeps an object for each surface that the device finds.</summary>
public sealed class ARKitAnchorManager(string surfaceBaseTemplate, string hitLayer)
{
    private readonly List<ARTrackedPlane> m_NewPlanes = [];
    private readonly List<SceneObject> m_kPlaneAnchorMap = [];
    private bool m_bEnabledRendering = true;

    /// <summary>Looks for surfaces.</summary>
    public bool m_bCanUpdate { get; set; }

    public void Update()
    {
        if (!m_bCanUpdate) return;
        var session = ARKitManager.SharedInstance.Session;
        var tracks = session.Exists() && session.IsTracking;
        World.Current.Device.CanSleep = !tracks;
        if (!tracks) return;
        m_kPlaneAnchorMap.RemoveAll(static plane => !plane.Exists());
        m_NewPlanes.Clear();
        session!.TakeNewPlanes(m_NewPlanes);
        foreach (var found in m_NewPlanes)
        {
            if (!World.Current.Assets.Load<ObjectTemplate>(surfaceBaseTemplate).Exists(out var template)) return;
            var plane = template.Create();
            ZephraUtils.SetLayer(plane, Layers.Number(hitLayer));
            World.Current.Scenes.Keep(plane);
            if (plane.Get<ARCoreTrackedPlaneVisualizer>().Exists(out var view))
            {
                view.m_bCanRender = m_bEnabledRendering;
                view.Initialize(found);
            }
            m_kPlaneAnchorMap.Add(plane);
        }
    }

    public void SetCurrentAnchorsVisible(bool visible)
    {
        m_bEnabledRendering = visible;
        foreach (var plane in m_kPlaneAnchorMap)
            if (plane.Exists() && plane.Get<ARCoreTrackedPlaneVisualizer>().Exists(out var view)) view.m_bCanRender = visible;
    }

    public void Destroy()
    {
        foreach (var plane in m_kPlaneAnchorMap)
            if (plane.Exists()) plane.DestroyNow();
        m_kPlaneAnchorMap.Clear();
    }

    public List<SceneObject> GetCurrentPlaneAnchors() => m_kPlaneAnchorMap;
}

/// <summary>Draws a surface that was found, with an edge that fades.</summary>
public sealed class ARCoreTrackedPlaneVisualizer : Component
{
    private const float FeatherLength = 0.2f, FeatherShare = 0.2f;

    private static readonly Colour[] k_PlaneColors =
    [
        Colour.White, new(0.956f, 0.262f, 0.211f), new(0.913f, 0.117f, 0.388f), new(0.611f, 0.152f, 0.654f), new(0.403f, 0.227f, 0.717f),
        new(0.247f, 0.317f, 0.709f), new(0.129f, 0.588f, 0.952f), new(0.011f, 0.662f, 0.956f), new(0, 0.737f, 0.831f), new(0, 0.588f, 0.533f),
        new(0.298f, 0.686f, 0.313f), new(0.545f, 0.764f, 0.29f), new(0.803f, 0.862f, 0.223f), new(1, 0.921f, 0.231f), new(1, 0.756f, 0.027f),
    ];

    private static readonly PerWorld<int> s_PlaneCount = new();

    private readonly Mesh m_Mesh = new();
    private ARTrackedPlane? m_TrackedPlane;
    private Vector3[] m_PreviousFrameMeshVertices = [];
    private MeshView? m_MeshRenderer;

    public bool m_bCanRender { get; set; } = true;

    public void Initialize(ARTrackedPlane plane)
    {
        m_TrackedPlane = plane;
        m_MeshRenderer = Get<MeshView>();
        if (!plane.IsPlain && m_MeshRenderer.Exists() && m_MeshRenderer.Material.Exists(out var material))
        {
            material.Set("_GridColor", k_PlaneColors[s_PlaneCount.Value++ % k_PlaneColors.Length]);
            material.Set("_UvRotation", World.Current.Service<UniformRandom>().Range(0, 360));
        }
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (!m_MeshRenderer.Exists()) m_MeshRenderer = Get<MeshView>();
        if (m_TrackedPlane is null || !m_MeshRenderer.Exists()) return;
        if (m_TrackedPlane.SubsumedBy is not null)
        {
            Owner.Destroy();
            return;
        }
        m_MeshRenderer.ComponentEnabled = m_TrackedPlane.IsTracking && m_bCanRender && !m_TrackedPlane.IsPlain;
        if (!m_TrackedPlane.IsTracking || m_TrackedPlane.Boundary.AsSpan().SequenceEqual(m_PreviousFrameMeshVertices)) return;
        m_PreviousFrameMeshVertices = [.. m_TrackedPlane.Boundary];
        Build(m_Mesh, m_TrackedPlane.Centre, m_PreviousFrameMeshVertices);
        m_MeshRenderer.Mesh = m_Mesh;
    }

    /// <summary>A clear ring around a visible one, which is filled.</summary>
    public static void Build(Mesh mesh, Vector3 centre, Vector3[] boundary)
    {
        var count = boundary.Length;
        var inner = Array.ConvertAll(boundary, point =>
        {
            var way = point - centre;
            return centre + (1 - MathF.Min(FeatherLength / way.Length(), FeatherShare)) * way;
        });
        mesh.Positions = [.. boundary, .. inner];
        mesh.Normals = [.. mesh.Positions.Select(static _ => Vector3.UnitY)];
        mesh.Colours = [.. boundary.Select(static _ => new Colour32(0, 0, 0, 0)), .. inner.Select(static _ => new Colour32(255, 255, 255, 255))];
        // The shader reads there how much of a corner is seen.
        mesh.Places = [.. boundary.Select(static _ => Vector2.Zero), .. inner.Select(static _ => Vector2.One)];
        var triangles = new List<int>();
        for (var i = 0; i < count - 2; i++) triangles.AddRange([count, count + i + 1, count + i + 2]);
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % count;
            triangles.AddRange([i, next, count + i, count + i, next, count + next]);
        }
        mesh.Triangles = [.. triangles];
        mesh.Changed();
    }
}
