namespace Stonewake.Game.Graphics.Scenery;

/// <summary>Weather of an arena: rain as two layers that fall one after the other, and lightning.</summary>
public sealed class MeteoManager : Component
{
    private const int Slices = 4, Rows = 5, DropsInRow = 8, Pace = 40;
    private const float c_fMaxSpeedXZ = 8, c_fDropSeparation = 2, c_fDropSeparationY = 4,
        c_fSliceSeparationZ = DropsInRow * c_fDropSeparation / Slices, LayerHeight = Rows * c_fDropSeparationY;
    private const float c_iRayMinMS = 500, c_iRayRandomMS = 500, c_iRayIntervalMinMS = 5000, c_iRayIntervalRandomMS = 5000, FirstRayMS = 4000;
    private const float RiseEnd = 0.15f, FallStart = 0.75f;

    private sealed class Layer(Node node)
    {
        public readonly Node Node = node;
        public Vector3 Moved;
    }

    private readonly List<Layer> layers = [];
    private readonly DeltaTimer m_kRayTimer = new(usesTicks: false), m_kRayTimerInterval = new(usesTicks: false);
    private StonewakeShadersUpdater? m_kArenaModelShaderUpdater;
    private Node? m_kMeteoGrid;
    private bool m_bMakingRay;

    [TemplateField] public ObjectTemplate? m_MeteoEffectDrop { get; set; }
    /// <summary>Wind, and how fast the rain falls.</summary>
    [TemplateField] public Vector3 m_MeteoEffectSpeed { get; set; } = new(0, -0.8f, 0);
    [TemplateField] public Vector3 m_MeteoEffectSpeedScale { get; set; } = new(0.01f, 0.1f, 0.01f);
    [TemplateField] public bool m_MeteoHasRays { get; set; }

    private static UniformRandom Random => World.Current.Service<UniformRandom>();

    public void MakeRay()
    {
        m_kRayTimer.Start(c_iRayMinMS + Random.Value * c_iRayRandomMS, false);
        m_bMakingRay = true;
    }

    protected override void OnCreated()
    {
        var arena = StonewakeGITexture.FindArena();
        m_kArenaModelShaderUpdater = arena == null ? null : arena.GetBelow<StonewakeShadersUpdater>();
        m_kRayTimerInterval.Start(FirstRayMS, false);
    }

    protected override void OnFirstFrame()
    {
        if (m_MeteoEffectDrop == null) m_MeteoEffectDrop = World.Current.Assets.Load<ObjectTemplate>("Scene/Meteo/Raindrop");
        var drop = m_MeteoEffectDrop == null ? null : m_MeteoEffectDrop.Root.GetBelow<MeshView>();
        if (drop != null && drop.Mesh.Exists()) CreateGrid(drop);
    }

    protected override void OnFrame()
    {
        if (m_MeteoHasRays) Flash();
        if (m_kMeteoGrid.Exists()) Fall(m_kMeteoGrid);
    }

    /// <summary>The next place does not begin in a flash.</summary>
    protected override void OnDestroyed()
    {
        if (!m_bMakingRay) return;
        SceneOptimiser.SharedInstance.m_bSceneMakingRay = false;
        World.Current.Service<ShaderGlobals>().Set("_RayLightValue", 0);
    }

    private void Flash()
    {
        if (!m_kRayTimer.IsFinished())
        {
            var share = m_kRayTimer.GetDelta(CustomEase.EaseType.linear_01);
            var strength = share < RiseEnd ? share / RiseEnd : share > FallStart ? (1 - share) * 4 : 1;
            Shine(strength * (0.5f + 0.5f * Random.Value));
        }
        else if (m_bMakingRay)
        {
            m_bMakingRay = false;
            Shine(0);
        }
        if (!m_kRayTimerInterval.IsFinished()) return;
        MakeRay();
        m_kRayTimerInterval.Start(c_iRayIntervalMinMS + Random.Value * c_iRayIntervalRandomMS, false);
    }

    private void Shine(float strength)
    {
        SceneOptimiser.SharedInstance.m_bSceneMakingRay = strength > 0;
        if (m_kArenaModelShaderUpdater != null) m_kArenaModelShaderUpdater.MakeRayEffect(strength);
    }

    /// <summary>A layer that has fallen out of sight goes on above the others.</summary>
    private void Fall(Node grid)
    {
        var wind = m_MeteoEffectSpeed = new Vector3(Math.Clamp(m_MeteoEffectSpeed.X, -c_fMaxSpeedXZ, c_fMaxSpeedXZ),
            m_MeteoEffectSpeed.Y, Math.Clamp(m_MeteoEffectSpeed.Z, -c_fMaxSpeedXZ, c_fMaxSpeedXZ));
        const float width = DropsInRow * c_fDropSeparation, room = width / 4;
        grid.LocalPosition = new Vector3(-width / 2 - room * wind.X / c_fMaxSpeedXZ, -room, -width / 2 - room * wind.Z / c_fMaxSpeedXZ);
        var step = wind * m_MeteoEffectSpeedScale * (World.Current.Clock.GameDelta * Pace);
        foreach (var layer in layers)
        {
            layer.Moved += step;
            var place = layer.Node.LocalPosition + step;
            if (place.Y < -LayerHeight)
            {
                place += new Vector3(-layer.Moved.X, 2 * LayerHeight, -layer.Moved.Z);
                layer.Moved = Vector3.Zero;
            }
            layer.Node.LocalPosition = place;
        }
    }

    private void CreateGrid(MeshView drop)
    {
        var grid = new SceneObject("MeteoGrid", Node);
        var slices = new SceneObject("MeteoGridSlices", grid.Node);
        for (var slice = 0; slice < Slices; slice++)
            foreach (var (kind, offset) in new[] { ("Bottom", 0), ("Top", 1) })
            {
                var layer = new SceneObject(FormattableString.Invariant($"MeteoGridSlice {kind} {slice}"), slices.Node).Node;
                layer.LocalPosition = new Vector3(0, offset * LayerHeight, slice * c_fSliceSeparationZ);
                for (var row = 0; row < Rows; row++) CreateInterSlice(layer, row, offset, drop);
                layers.Add(new Layer(layer));
            }
        UIUtils.setLayer(grid, "Models");
        m_kMeteoGrid = grid.Node;
    }

    /// <summary>One mesh of drops side by side, each a little out of line and leaning with the wind.</summary>
    private void CreateInterSlice(Node layer, int row, int offset, MeshView drop)
    {
        var view = new SceneObject(FormattableString.Invariant($"MeteoGridInterSlice {row}"), layer).Add<MeshView>();
        var one = drop.Mesh!;
        var lean = Angles.ToRotation(new Vector3(-2 * m_MeteoEffectSpeed.Z, 0, 2 * m_MeteoEffectSpeed.X));
        List<Vector3> places = [];
        List<int> corners = [];
        for (var i = 0; i < DropsInRow; i++)
        {
            float side = Random.Value - 0.5f, up = Random.Value - 0.5f, away = Random.Value - 0.5f;
            var stagger = (row + offset) % 2 / 2f;
            var at = new Vector3((i + stagger + side) * c_fDropSeparation, (row + up) * c_fDropSeparationY, away * c_fSliceSeparationZ);
            corners.AddRange(one.Triangles.Select(corner => corner + places.Count));
            places.AddRange(one.Positions.Select(place => Vector3.Transform(place, lean) + at));
        }
        view.Mesh = new Mesh
        {
            Positions = [.. places], Triangles = [.. corners],
            Normals = [.. Enumerable.Repeat(one.Normals, DropsInRow).SelectMany(static normals => normals)],
            Places = [.. Enumerable.Repeat(one.Places, DropsInRow).SelectMany(static texture => texture)],
        };
        (view.CastsShadows, view.TakesShadows, view.SharedMaterial) = (false, false, drop.SharedMaterial);
    }
}
