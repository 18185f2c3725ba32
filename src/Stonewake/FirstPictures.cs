/// <summary>
/// Every machine takes long over the first picture of each kind, and remembers the work for later starts.
/// So a battle that nobody sees runs quickly up to the player's first turn before anybody plays; then the program ends.
/// </summary>
public sealed class FirstPictures : Component
{
    private const float Speed = 4, LongestTime = 60;

    protected override void OnFrame()
    {
        var clock = World.Current.Clock;
        if (Scene.Current is not null) clock.TimeScale = Speed;
        if (Scene.Current is { IsAllysTurn: true } || clock.RealTime > LongestTime) World.Current.Window.Close();
    }
}
