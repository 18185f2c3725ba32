namespace Stonewake.Game.Graphics;

/// <summary>Loads what the fighters of a battle will show, so that no blow waits for its picture.</summary>
public sealed class ScenePerformance
{
    private const float LongestWait = 5;

    private static readonly string[] Numbers =
        ["NumbersDamage", "NumbersCritical", "NumbersHeal", "NumbersShield", "NumbersReflected", "NumbersInvincible", "NumbersFailed", "NumbersPositiveEffect", "NumbersNegativeEffect"];

    private AssetRequest<ObjectTemplate>[] numbers = [];
    private ICrono? wait;

    /// <summary>A battle begins late rather than never.</summary>
    public bool IsPreloadingFinished() => wait is null || wait.Finished
        || ActionsManager.SharedInstance.IsPreloadingFinished && Array.TrueForAll(numbers, static number => number.IsDone) && World.Current.Service<GraphicsDevice>().Backend is null or { IsSceneReady: true };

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
        if (GlobalConfiguration.PRE_LOADING_ENABLED) numbers = Array.ConvertAll(Numbers, static name => World.Current.Assets.LoadAsync<ObjectTemplate>("UI/Prefabs/InGame/" + name));
    }

    public void UnloadAll()
    {
        numbers = [];
        wait = null;
        ActionsManager.SharedInstance.ResetPreloadedRequests();
        ActionsManager.SharedInstance.UnloadPreloadedSounds();
    }
}
