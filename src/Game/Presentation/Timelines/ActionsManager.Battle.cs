using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Has the effects and sounds of a battle at hand before its actions are played.</summary>
public sealed partial class ActionsManager
{
    private readonly HashSet<string> m_kPreloadingRequests = [], m_kPreloadedSounds = [];

    public bool IsPreloadingFinished => m_kPreloadingRequests.All(IsLoaded);

    /// <summary>0 to 1.</summary>
    public float GetPreloadingProgress => m_kPreloadingRequests.Count == 0 ? 1 : m_kPreloadingRequests.Count(IsLoaded) / (float)m_kPreloadingRequests.Count;

    /// <summary>Begins to load the effects of all actions of a model.</summary>
    public void PreloadParticleSpells(SceneObject? model)
    {
        foreach (var happening in EventsOf(model))
            if (EffectOf(happening) is { Length: > 0 } path && m_kPreloadingRequests.Add(path)) EffectTemplates.Prepare(path);
    }

    public void PreloadSounds(SceneObject? model)
    {
        var sounds = model == null ? null : model.Get<AESoundsController>();
        if (sounds == null) return;
        foreach (var happening in EventsOf(model))
            if (happening.m_strAEEffectName == nameof(AEEffectSound)
                && sounds.PathOf(happening.Parameters.Text(Keys.SOUND_SELECTED)) is { Length: > 0 } path && m_kPreloadedSounds.Add(path))
                GameAudioManager.loadSound(path);
    }

    public void ResetPreloadedRequests() => m_kPreloadingRequests.Clear();

    public void UnloadPreloadedSounds()
    {
        foreach (var path in m_kPreloadedSounds) GameAudioManager.SharedInstance.RemoveAudioClip(path);
        m_kPreloadedSounds.Clear();
    }

    private static bool IsLoaded(string path) => World.Current.Assets.IsLoaded<ObjectTemplate>(path);

    private static IEnumerable<ActionEvent> EventsOf(SceneObject? model)
    {
        var controller = ControllerOf(model, AEEventsController.EEventsControllerType.EC_GAME_MAIN);
        // Loading would spoil what a test of the device measures.
        if (controller == null || PerformanceTestManager.IsPeformanceTestBeingExecuted()) return [];
        var own = controller.ElementActionsData;
        return (own == null ? [] : own.m_kCharacterActions).Concat(controller.ActionsData.m_kCharacterActions)
            .SelectMany(static action => action.m_kActionEvents);
    }

    /// <summary>The template that an event shows; empty for other events.</summary>
    private static string EffectOf(ActionEvent happening)
    {
        var (folder, name) = happening.m_strAEEffectName switch
        {
            nameof(AEEffectParticle2D) => (Keys.PARTICLE_PATH, Keys.PARTICLE_SELECTED),
            nameof(AEEffectProjectile) => (Keys.PROJECTILE_PATH, Keys.PROJECTILE_SELECTED),
            nameof(AEEffectTrail) => (Keys.TRAIL_PATH, Keys.TRAIL_SELECTED),
            _ => ("", "")
        };
        var given = happening.Parameters;
        return name != "" && given.Text(name) is { Length: > 0 } selected ? given.Text(folder) + selected : "";
    }
}
