/// <summary>Rehearses a battle once the town has had all processors for itself. A new player fights before he sees it, so there it begins at once.</summary>
public sealed class BeforeFirstBattle : Component
{
    private const double Rest = 2;

    private double townSince = double.MaxValue;
    private bool isNewPlayer;

    public static void Await(bool isNewPlayer)
    {
        var waiting = new SceneObject("BeforeFirstBattle");
        World.Current.Scenes.Keep(waiting);
        waiting.Add<BeforeFirstBattle>().isNewPlayer = isNewPlayer;
    }

    protected override void OnFrame()
    {
        var now = World.Current.Clock.RealTime;
        var isTown = ScreenManager.Instance.exists("CityBuilding") && !ScreenManager.Instance.exists("Splash");
        townSince = isTown ? Math.Min(townSince, now) : double.MaxValue;
        if (Scene.Current is null && !isNewPlayer && now < townSince + Rest) return;
        if (Scene.Current is null) Rehearsal.Begin(World.Current.Assets);
        Owner.Destroy();
    }
}
