namespace Stonewake.Game.Graphics.Lights;

/// <summary>Shows all small lights of a scene as a single one, so that their number costs nothing.</summary>
public sealed class SecondaryLightManager : Component
{
    private const float HighAbove = 1000, LeastHeight = 2, Reach = 1.5f;

    private readonly List<InterpolatedLight> m_kInterpolatedLights = [];
    private LightSource? m_kSharedLight;
    private Vector3 position;

    public static SecondaryLightManager SharedInstance => GameContext.SharedInstance.AddMainComponent<SecondaryLightManager>();

    /// <summary>Without making the manager.</summary>
    public static bool IsLit => ObjectSearch.FindAny<SecondaryLightManager>().Exists(out var manager) && manager.IsEnabled();

    private IEnumerable<InterpolatedLight> Effective => m_kInterpolatedLights.Where(static light => !light.m_bDestroying);

    public int CountEffectiveLights() => Effective.Count();
    public bool IsEnabled() => m_kSharedLight.Exists() && m_kSharedLight.ComponentEnabled;

    public void AddPointLight(LightSource light)
    {
        if (m_kInterpolatedLights.Exists(known => known.m_kLight == light)) return;
        m_kInterpolatedLights.Add(new InterpolatedLight(light));
        if (m_kSharedLight == null) m_kSharedLight = InitialiseSharedLight();
        if (CountEffectiveLights() == 1) position = m_kInterpolatedLights[0].Position;
        m_kSharedLight.LayerMask |= light.LayerMask;
    }

    public void RemovePointLight(LightSource light) => m_kInterpolatedLights.Find(known => known.m_kLight == light)?.Die();

    protected override void OnLateFrame()
    {
        if (m_kInterpolatedLights.Count == 0 || PhotoModeManager.IsPhotoPausedModeActivated()) return;
        foreach (var light in m_kInterpolatedLights) light.Update();
        if (m_kSharedLight.Exists()) RecalculateDestinations(m_kSharedLight);
        m_kInterpolatedLights.RemoveAll(static light => light.m_bNeedsToBeDestroyed);
        // A light that is left on would keep the arena from ever resting again.
        if (m_kInterpolatedLights.Count == 0 && m_kSharedLight.Exists(out var dark)) (dark.LayerMask, dark.ComponentEnabled) = (0, false);
    }

    private static LightSource InitialiseSharedLight()
    {
        var arena = ObjectSearch.Find("Arena");
        var light = new SceneObject("light_secondary", arena == null ? null : arena.Node).Add<LightSource>();
        (light.Light, light.ComponentEnabled, light.CastsShadows, light.LayerMask) = (LightKind.Point, false, false, 0);
        return light;
    }

    /// <summary>The light stands in the middle of the others, well above the ground, and reaches as far as they do.</summary>
    private void RecalculateDestinations(LightSource shared)
    {
        var effective = Effective.ToArray();
        if (effective.Length > 0)
        {
            var centre = effective.Aggregate(Vector3.Zero, static (sum, light) => sum + light.Position) / effective.Length;
            var ground = RayQuery.First(new Ray(centre + Vector3.UnitY * HighAbove, -Vector3.UnitY), 2 * HighAbove, GlobalConstants.LAYER_GROUND_COLLIDER)
                ?.Point.Y
                ?? float.MinValue;
            var sum = Vector3.Zero;
            foreach (var light in effective)
            {
                var away = light.Position - centre;
                var place = light.Position + (away == Vector3.Zero ? away : Vector3.Normalize(away) * light.Range / 2);
                if (place.Y >= ground - light.Range / 2) sum += place;
            }
            position = sum / effective.Length;
            position.Y = MathF.Max(position.Y, ground + LeastHeight);
        }
        var all = m_kInterpolatedLights;
        var mean = all.Average(static light => light.Range / 2);
        float Weight(InterpolatedLight light) => mean > 0 ? light.Range / 2 / mean : 1;
        shared.Node.Position = position;
        shared.Range = Reach * all.Max(light => Vector3.Distance(light.Position, position) + light.Range / 2);
        shared.Intensity = all.Sum(light => light.Intensity * Weight(light)) / all.Count;
        shared.Colour = Colour.FromVector(all.Aggregate(Vector4.Zero,
            (sum, light) => sum + light.Colour.ToVector() * Weight(light)) / all.Count) with
        { A = 0 };
        shared.ComponentEnabled = shared.Intensity > 0 || shared.Range > 0;
    }
}

/// <summary>Hands a light of the scene over to the shared one.</summary>
public sealed class StonewakeLightMerger : Component
{
    private LightSource? m_kLight;

    protected override void OnCreated()
    {
        m_kLight = Get<LightSource>();
        if (m_kLight == null) return;
        m_kLight.ComponentEnabled = false;
        if (m_kLight.Light == LightKind.Point) SecondaryLightManager.SharedInstance.AddPointLight(m_kLight);
    }

    protected override void OnDestroyed()
    {
        if (m_kLight != null && m_kLight.Light == LightKind.Point) SecondaryLightManager.SharedInstance.RemovePointLight(m_kLight);
    }
}
