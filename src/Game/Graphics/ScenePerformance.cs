namespace Stonewake.Game.Graphics;

/// <summary>Loads what the fighters of a battle will show, so that no blow waits for its picture.</summary>
public sealed class ScenePerformance
{
    private const float LongestWait = 5;

    private ICrono? wait;

    /// <summary>A battle begins late rather than never.</summary>
    public bool IsPreloadingFinished() => wait is null || wait.Finished || ActionsManager.SharedInstance.IsPreloadingFinished;

    public void Preload(CharacterActions unit)
    {
        if (!GlobalConfiguration.PRE_LOADING_ENABLED) return;
        wait ??= ICrono.newFixedCrono(LongestWait);
        ActionsManager.SharedInstance.PreloadParticleSpells(unit.Model);
    }

    public void UnloadAll()
    {
        wait = null;
        ActionsManager.SharedInstance.ResetPreloadedRequests();
    }
}
