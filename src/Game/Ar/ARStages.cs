namespace Stonewake.Game.Ar;

/// <summary>The places of the game before which a creature can be photographed.</summary>
public sealed class ARStages
{
    private const float Near = 11.4f, High = 2.7f, Down = 7.5f;

    public ARStages()
    {
        foreach (var place in (string[])["PuddingMoor", "SoggyBottoms", "KettleCrags", "UpperWhistlingSunset", "HushwoodMoon", "Bandstand"])
        {
            var scene = Places.AddMarketingScene(place);
            scene.m_strGameSceneSelected = "Scene/Places/" + place;
            (scene.m_kCameraPosition, scene.m_kCameraRotation) = (new Vector3(0, High, -Near), Angles.ToRotation(new Vector3(Down, 0, 0)));
        }
        Chosen = Places.m_kMarketingScenes[0];
    }

    public static ARStages Instance => SingletonManager.Get<ARStages>();

    public MarketingData Places { get; } = new();

    public MarketingSceneData Chosen { get; private set; }

    public static string PictureOf(MarketingSceneData place) => "UI/Assets/Stages/" + place.m_strMarketingSceneName;

    public void Choose(MarketingSceneData place) => Chosen = place;
}
