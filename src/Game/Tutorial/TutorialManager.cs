namespace Stonewake.Game.Tutorial;

/// <summary>Shows new players around.</summary>
public sealed class TutorialManager
{
    public static TutorialManager Instance => SingletonManager.Get<TutorialManager>();

    public void Update() { }
}
