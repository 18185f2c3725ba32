using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Has the effects and sounds of a battle at hand before its actions are played.</summary>
public sealed partial class ActionsManager
{
    private readonly HashSet<string> m_kPreloadingRequests = [];

    public bool IsPreloadingFinished => m_kPreloadingRequests.All(static path => World.Current.Assets.IsLoaded<ObjectTemplate>(path));

    /// <summary>Loads the effects and sounds of all actions of a model.</summary>
    public void PreloadParticleSpells(SceneObject? model)
    {
        var controller = ControllerOf(model, AEEventsController.EEventsControllerType.EC_GAME_MAIN);
        if (controller == null) return;
        foreach (var data in (ReadOnlySpan<ActionsData?>)[controller.ElementActionsData, controller.ActionsData])
            if (data != null)
                foreach (var action in data.m_kCharacterActions)
                    foreach (var happening in action.m_kActionEvents) Prepare(happening, model!.Get<AESoundsController>());
    }

    public void ResetPreloadedRequests() => m_kPreloadingRequests.Clear();

    private void Prepare(ActionEvent happening, AESoundsController? sounds)
    {
        var given = happening.Parameters;
        if (happening.m_strAEEffectName == nameof(AEEffectSound))
        {
            if (sounds != null) GameAudioManager.loadSound(sounds.PathOf(given.Text(Keys.SOUND_SELECTED)));
            return;
        }
        var (folder, name) = happening.m_strAEEffectName switch
        {
            nameof(AEEffectParticle2D) => (Keys.PARTICLE_PATH, Keys.PARTICLE_SELECTED),
            nameof(AEEffectProjectile) => (Keys.PROJECTILE_PATH, Keys.PROJECTILE_SELECTED),
            nameof(AEEffectTrail) => (Keys.TRAIL_PATH, Keys.TRAIL_SELECTED),
            _ => ("", "")
        };
        if (name != "" && given.Text(name) != "" && m_kPreloadingRequests.Add(given.Text(folder) + given.Text(name))) EffectTemplates.Prepare(given.Text(folder) + given.Text(name));
    }
}
