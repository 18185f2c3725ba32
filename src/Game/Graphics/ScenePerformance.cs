namespace Stonewake.Game.Graphics;

/// <summary>Loads what the fighters of a battle will show, so that no blow waits for its picture.</summary>
public sealed class ScenePerformance
{
    private const float LongestWait = 5;

    private static readonly string[] Numbers =
        [
            "NumbersDamage", "NumbersCritical", "NumbersHeal", "NumbersShield", "NumbersReflected",
            "NumbersInvincible", "NumbersFailed", "NumbersPositiveEffect", "NumbersNegativeEffect"
        ];

    private AssetRequest<ObjectTemplate>[] numbers = [];
    private ICrono? wait;

    public bool IsPreloadingFinished()
    {
        if (wait is null) return true;
        var backend = World.Current.Service<GraphicsDevice>().Backend;
        var isReady = ActionsManager.SharedInstance.IsPreloadingFinished
            && Array.TrueForAll(numbers, static number => number.IsDone) && backend is null or { IsSceneReady: true };
        // After some time the battle begins although not everything is ready.
        if (!isReady && !wait.Finished) return false;
        wait = null;
        // Between two waves the player would see the pause.
        if (ScreenManager.Instance.exists("ScenarioLoader")) ManagerMemory.Compact();
        return true;
    }

    public void Preload(CharacterActions unit)
    {
        if (!GlobalConfiguration.PRE_LOADING_ENABLED) return;
        wait ??= ICrono.newFixedCrono(LongestWait);
        ActionsManager.SharedInstance.PreloadParticleSpells(unit.Model);
        ActionsManager.SharedInstance.PreloadSounds(unit.Model);
    }

    /// <summary>What leaps up over units.</summary>
    public void PreloadNumbers()
    {
        if (GlobalConfiguration.PRE_LOADING_ENABLED)
            numbers = Array.ConvertAll(Numbers, static name => World.Current.Assets.LoadAsync<ObjectTemplate>("UI/Prefabs/InGame/" + name));
    }

    public void UnloadAll()
    {
        numbers = [];
        wait = null;
        ActionsManager.SharedInstance.ResetPreloadedRequests();
        ActionsManager.SharedInstance.UnloadPreloadedSounds();
    }
}
