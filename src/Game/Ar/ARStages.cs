namespace Stonewake.Game.Ar;

/// <summary>Before what a creature can be photographed: the places of the game and one picture of the player's own.</summary>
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

    /// <summary>The place; none while the player's own picture is shown.</summary>
    public MarketingSceneData? Chosen { get; private set; }
    public Picture? OwnPicture { get; private set; }

    /// <summary>Of the floor in the own picture.</summary>
    public float Tilt { get; set; } = 20;

    public static string PictureOf(MarketingSceneData place) => "UI/Assets/Stages/" + place.m_strMarketingSceneName;

    public void Choose(MarketingSceneData place) => Chosen = place;

    /// <summary>False if there is none yet.</summary>
    public bool ChooseOwnPicture()
    {
        if (OwnPicture == null) return false;
        Chosen = null;
        return true;
    }

    public void ShowOwnPicture(Picture picture) => (OwnPicture, Chosen) = (picture, null);
}
