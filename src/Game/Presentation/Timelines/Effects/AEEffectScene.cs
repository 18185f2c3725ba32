using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Changes the look of the model, or moves something in the arena.</summary>
public sealed class AEEffectScene : IAEEffect
{
    private AESceneEffectsController? m_pSceneEffectsController;
    private AESceneEffectsController.AESceneEffect? m_kRelatedSceneEffect;

    public override ePlayedBy PlayedBy => ePlayedBy.ACTING;

    public override void ConfigureInternals()
    {
        m_pSceneEffectsController = World.Current.Assets.HasPictures ? m_kAffectedGO.Get<AESceneEffectsController>() : null;
        var given = m_kEventJSONData;
        m_kRelatedSceneEffect = m_pSceneEffectsController == null || given.Text(Keys.SCENE_EFFECT_SELECTED) is not { Length: > 0 } name ? null
            : m_pSceneEffectsController.AddSceneEffect(name, new AESceneEffectsController.AESceneEffectConfig
            {
                m_iSceneEffectObject = int.TryParse(given.Text(Keys.SCENE_EFFECT_OBJECT), out var number) ? number : 1,
                m_bSceneEffectObjectCanRepeat = given.Flag(Keys.SCENE_EFFECT_OBJECT_CAN_REPEAT),
                m_bSceneEffectObjectDestroyParticlesAtStart = given.Flag(Keys.SCENE_EFFECT_OBJECT_DESTROY_PARTICLES_AT_START),
                m_bSceneEffectObjectDoNotDestroyParticles = given.Flag(Keys.SCENE_EFFECT_OBJECT_DO_NOT_DESTROY_PARTICLES),
                m_strSceneInteractionActionToPlay = given.Text(Keys.SCENE_EFFECT_ACTION_TO_PLAY, Constants.Actions.IDLE)
            });
    }

    public override void UpdateEvent(TargetInfo? target)
    {
        if (m_kRelatedSceneEffect is null || m_pSceneEffectsController == null) return;
        var progress = m_kAssignedEvent.ProgressAt(m_kEventsController.m_fCurrentActionsTime);
        m_pSceneEffectsController.UpdateSceneEffect(m_kRelatedSceneEffect, (float)Math.Clamp(progress, 0, 1));
    }

    public override bool ResetEffect()
    {
        if (m_kRelatedSceneEffect is not null && m_pSceneEffectsController != null)
        {
            // A long frame may have jumped over its last moment.
            m_pSceneEffectsController.UpdateSceneEffect(m_kRelatedSceneEffect, 1);
            m_pSceneEffectsController.RemoveSceneEffect(m_kRelatedSceneEffect);
        }
        m_kRelatedSceneEffect = null;
        return true;
    }
}
