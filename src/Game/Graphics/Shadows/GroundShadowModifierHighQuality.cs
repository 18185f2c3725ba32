/*
 * Draws the shadows of all fighters into one picture and spreads it over the ground. Show finds or
 * creates the component below the arena, fills m_ObjectsToRender with the owners of the box shapes
 * and calls ComputeShadowMesh. That method fits the camera and the ground mesh around the boxes,
 * and OnFrame calls it once more when the countdown ends. The camera and the mesh view come from
 * OnCreated; without them, or with an empty list, nothing is drawn.
 */
namespace Stonewake.Game.Graphics.Shadows;

/// <summary>The shadows of everybody in a battle: a camera that looks along the light draws them, and a mesh on the ground shows its picture.</summary>
public sealed class GroundShadowModifierHighQuality : Component
{
    private const string Template = "Scene/Decorations/GroundShadows/GroundShadowsHigh";
    private const int FramesToSettle = 30, PictureSize = 1024;
    private const float Distance = 7, FlattestLight = 0.001f;

    private readonly List<SceneObject> m_ObjectsToRender = [];
    private ViewCamera? m_kShadowCamera;
    private MeshView? m_kMeshRenderer;
    private PictureTarget? m_kRenderTexture;
    /// <summary>
    /// True between a computing and its repeat: ComputeShadowMesh flips it, OnFrame counts down
    /// from 30 while it is true, and the repeat flips it back.
    /// </summary>
    private bool firstTime;
    private int framesToCompute;

    /// <summary>For the fighters below these objects, in the arena that is open.</summary>
    public static void Show(params IEnumerable<SceneObject?> teams)
    {
        var arena = ObjectSearch.Find("Arena");
        if (arena == null) return;
        var shadows = arena.GetBelow<GroundShadowModifierHighQuality>();
        // With high shadows switched off an existing one is only hidden, and none is created.
        if (!GlobalConfiguration.QUALITY_HIGH_SHADOWS)
        {
            if (shadows != null) shadows.Owner.SetActive(false);
            return;
        }
        if (shadows == null && World.Current.Assets.Load<ObjectTemplate>(Template).Exists(out var template))
            shadows = template.Create(arena.Node).Get<GroundShadowModifierHighQuality>();
        if (shadows == null) return;
        shadows.Owner.SetActive(true);
        shadows.ClearObjectsToRender();
        foreach (var team in teams)
            if (team != null)
                foreach (var body in team.GetAllBelow<BoxShape>()) shadows.AddGameObjectToRender(body.Owner);
        shadows.ComputeShadowMesh();
    }

    public void AddGameObjectToRender(SceneObject thing)
    {
        // A fighter with several box shapes comes here once for each of them but must stand in the
        // list once.
        if (!m_ObjectsToRender.Contains(thing)) m_ObjectsToRender.Add(thing);
    }

    public void RemoveGameObjectToRender(SceneObject thing) => m_ObjectsToRender.Remove(thing);
    public void ClearObjectsToRender() => m_ObjectsToRender.Clear();

    /// <summary>Looks at all of them from the light. Once more a moment later, when everybody has found his place.</summary>
    public void ComputeShadowMesh()
    {
        (firstTime, framesToCompute) = (!firstTime, FramesToSettle);
        m_ObjectsToRender.RemoveAll(static thing => thing == null);
        if (m_kShadowCamera == null || m_kMeshRenderer == null || m_ObjectsToRender.Count == 0) return;
        var room = new AABB();
        foreach (var thing in m_ObjectsToRender)
            if (thing.GetBelow<BoxShape>().Exists(out var body)) room.AddBounds(Vector3.Zero, body.WorldBounds, Quaternion.Identity);
        // Where the ground lies is what the middle of the picture shows.
        var (centre, radius) = (room.GetBounds().Centre with { Y = room.GetBounds().Min.Y }, room.GetBounds().Size.Length() / 2);

        var sun = ObjectSearch.Find("Arena/Light_ambient");
        var light = sun == null ? Vector3.Normalize(new Vector3(1, -1, 1)) : sun.Node.Forward;
        if (m_kRenderTexture == null) m_kRenderTexture = new PictureTarget(PictureSize, PictureSize);
        // The whole node moves first, because the camera below it would be carried along if it
        // were placed before.
        Node.Position = centre;
        m_kShadowCamera.Node.Rotation = Angles.Towards(light);
        // The radius is half the diagonal of the room: a room of 6 by 2 by 3 has the diagonal 7
        // and the radius 3.5. The camera then stands 10.5 before the centre and sees 21 deep, with
        // the centre halfway.
        m_kShadowCamera.Node.Position = centre - light * (Distance + radius);
        (m_kShadowCamera.OrthographicSize, m_kShadowCamera.Far, m_kShadowCamera.Target) = (radius, 2 * (Distance + radius), m_kRenderTexture);

        // Slanting light draws the picture out.
        var ground = m_kMeshRenderer.Node;
        ground.Rotation = Angles.Towards(light with { Y = 0 });
        // With the radius 3.5 and a light whose Y is -0.5 the mesh is 7 wide and 7 / 0.5 = 14
        // long. Nearly level light would make the length endless, so it stays 1 there.
        ground.LocalScale = new Vector3(2 * radius, 1, MathF.Abs(light.Y) > FlattestLight ? 2 * radius / MathF.Abs(light.Y) : 1);
        // Lay reads the world transform of the mesh, so place, turn and size have to be set
        // before.
        GroundMesh.Lay(m_kMeshRenderer);
        if (m_kMeshRenderer.Material.Exists(out var material)) material.Set("_MainTex", m_kRenderTexture);
    }

    protected override void OnCreated()
    {
        (m_kShadowCamera, m_kMeshRenderer) = (Owner.GetBelow<ViewCamera>(), Owner.GetBelow<MeshView>());
        if (m_kMeshRenderer != null) GroundMesh.TakeOwn(m_kMeshRenderer);
    }

    protected override void OnFrame()
    {
        if (firstTime && --framesToCompute <= 0) ComputeShadowMesh();
    }

    /// <summary>
    /// Runs for pausing and for resuming alike, so the picture is set up anew both times.
    /// </summary>
    protected override void OnPaused(bool paused) => ComputeShadowMesh();

    protected override void OnDestroyed()
    {
        // The target was created here and has to be given back here; there is none if no computing
        // got that far.
        if (m_kRenderTexture.Exists(out var picture)) picture.Release();
    }
}
