/// <summary>Rehearses a battle once the town has had all processors for itself. A new player fights before he sees it, so there it begins at once.</summary>
public sealed class BeforeFirstBattle : Component
{
    private const double Rest = 2;

    private double townSince = double.MaxValue, overSince = double.MaxValue;
    private bool isNewPlayer;
    private Task? rehearsal;

    /// <summary>What is given back exists until all of it is over.</summary>
    public static SceneObject Await(bool isNewPlayer)
    {
        var waiting = new SceneObject("BeforeFirstBattle");
        World.Current.Scenes.Keep(waiting);
        waiting.Add<BeforeFirstBattle>().isNewPlayer = isNewPlayer;
        return waiting;
    }

    protected override void OnFrame()
    {
        var now = World.Current.Clock.RealTime;
        if (rehearsal is null) Begin(now);
        else if (rehearsal.IsCompleted) End(now);
    }

    private void Begin(double now)
    {
        var isTown = ScreenManager.Instance.exists("CityBuilding") && !ScreenManager.Instance.exists("Splash");
        townSince = isTown ? Math.Min(townSince, now) : double.MaxValue;
        if (Scene.Current is null && !isNewPlayer && now < townSince + Rest) return;
        if (Scene.Current is null) rehearsal = Rehearsal.Begin(World.Current.Assets);
        // Whoever fights at once still needs what it has loaded.
        if (Scene.Current is not null || isNewPlayer) Owner.Destroy();
    }

    /// <summary>A battle takes more memory than the town, and there hardly anything happens that makes the collector look.</summary>
    private void End(double now)
    {
        if (overSince > now)
        {
            overSince = now;
            // In the background, for what has to say goodbye before it can go. The rest then takes one short pause.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        }
        if (now < overSince + Rest) return;
        if (Scene.Current is null) ManagerMemory.Compact();
        Owner.Destroy();
    }
}
