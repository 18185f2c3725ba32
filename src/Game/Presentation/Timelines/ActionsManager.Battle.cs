using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>What a battle needs before its actions are played: their effects at hand, and how much room the fighters take.</summary>
public sealed partial class ActionsManager
{
    private readonly List<SceneObject> m_kBattleCreatures = [];
    private readonly HashSet<string> m_kPreloadingRequests = [];
    private Bounds? m_kBattleBounds, m_kBattleCreaturesBounds;

    /// <summary>Everything where fighters have stood.</summary>
    public Bounds GetBattleBounds() => m_kBattleBounds ?? default;

    /// <summary>Around a fighter, as large as the largest of them.</summary>
    public Bounds GetBattleCreaturesBounds() => m_kBattleCreaturesBounds ?? default;

    public bool IsPreloadingFinished => m_kPreloadingRequests.All(static path => World.Current.Assets.IsLoaded<ObjectTemplate>(path));

    public void AddBattleCreature(SceneObject creature)
    {
        m_kBattleCreatures.Add(creature);
        UpdateBattleBounds();
    }

    public void RemoveBattleCreature(SceneObject creature)
    {
        if (m_kBattleCreatures.Remove(creature)) UpdateBattleBounds();
    }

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

    private void UpdateBattleBounds()
    {
        m_kBattleCreaturesBounds = null;
        foreach (var creature in m_kBattleCreatures)
        {
            var box = creature.GetBelow<BoxShape>();
            if (box == null) continue;
            var bounds = box.WorldBounds;
            m_kBattleBounds = m_kBattleBounds?.With(bounds) ?? bounds;
            bounds = bounds with { Centre = bounds.Centre - creature.Node.Position };
            m_kBattleCreaturesBounds = m_kBattleCreaturesBounds?.With(bounds) ?? bounds;
        }
    }
}
