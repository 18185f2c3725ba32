namespace Stonewake.Game.Ar;

/// <summary>Staged scenes: a place of the game, who stands there, and from where it is seen.</summary>
public sealed class MarketingData
{
    public int m_LastSceneIdx { get; set; }
    public List<MarketingSceneData> m_kMarketingScenes { get; } = [];

    public MarketingSceneData AddMarketingScene(string name) => AddMarketingScene(new MarketingSceneData(name));

    public MarketingSceneData AddMarketingScene(MarketingSceneData scene)
    {
        m_kMarketingScenes.Add(scene);
        return scene;
    }

    public MarketingSceneData CloneThis(MarketingSceneData scene, string name) =>
        AddMarketingScene(new MarketingSceneData(scene) { m_strMarketingSceneName = name });

    /// <summary>The first one with this name.</summary>
    public void DeleteMarketingScene(string name)
    {
        if (GetMarketingSceneByName(name) is { } scene) m_kMarketingScenes.Remove(scene);
    }

    public MarketingSceneData? GetMarketingSceneByName(string name) => m_kMarketingScenes.Find(scene => scene.m_strMarketingSceneName == name);
}

public sealed class MarketingSceneData(string name)
{
    public const int c_iNumCreatures = 10;

    public MarketingSceneData(MarketingSceneData other) : this(other.m_strMarketingSceneName)
    {
        m_strGameSceneSelected = other.m_strGameSceneSelected;
        m_kAllyCreatures = Array.ConvertAll(other.m_kAllyCreatures, static creature => creature with { });
        m_kEnemyCreatures = Array.ConvertAll(other.m_kEnemyCreatures, static creature => creature with { });
        (m_kLightAmbientPosition, m_kLightAmbientRotation) = (other.m_kLightAmbientPosition, other.m_kLightAmbientRotation);
        (m_kCameraPosition, m_kCameraRotation) = (other.m_kCameraPosition, other.m_kCameraRotation);
    }

    public string m_strMarketingSceneName { get; set; } = name;
    public string m_strGameSceneSelected { get; set; } = "";
    public MarketingCreatureData[] m_kAllyCreatures { get; } = [.. Enumerable.Range(0, c_iNumCreatures + 1).Select(static _ => new MarketingCreatureData())];
    public MarketingCreatureData[] m_kEnemyCreatures { get; } = [.. Enumerable.Range(0, c_iNumCreatures + 1).Select(static _ => new MarketingCreatureData())];
    public Vector3 m_kLightAmbientPosition { get; set; }
    public Quaternion m_kLightAmbientRotation { get; set; } = Quaternion.Identity;
    public Vector3 m_kCameraPosition { get; set; }
    public Quaternion m_kCameraRotation { get; set; } = Quaternion.Identity;
}

public sealed record MarketingCreatureData
{
    public string m_strCreaturePath { get; set; } = "";
    public string m_strCreatureConfig { get; set; } = "";
    public string m_strCreaturePlayingAction { get; set; } = "UNASSIGNED ACTION";
    public float m_fCreaturePlayingActionOffset { get; set; }
    public Vector3 m_kAnchorLocalPosition { get; set; }
    public Quaternion m_kAnchorLocalRotation { get; set; } = Quaternion.Identity;
    public Vector3 m_kAnchorLocalScale { get; set; } = Vector3.One;
}
