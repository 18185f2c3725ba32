using Stonewake.Engine.Effects;
using static Stonewake.Game.Presentation.Constants.TimeLine;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Changes the look of its model (frost, stone, an evil glow, a shine, invisibility) and moves things of the arena.
/// A look stays until the effect that removes it has ended.</summary>
public sealed class AESceneEffectsController : Component
{
    /// <summary>What effects on the arena are told.</summary>
    public sealed record AESceneEffectConfig
    {
        /// <summary>Counted from 1.</summary>
        public int m_iSceneEffectObject { get; init; } = 1;
        public bool m_bSceneEffectObjectCanRepeat { get; init; }
        public bool m_bSceneEffectObjectDestroyParticlesAtStart { get; init; }
        public bool m_bSceneEffectObjectDoNotDestroyParticles { get; init; }
        public string m_strSceneInteractionActionToPlay { get; init; } = Constants.Actions.IDLE;
    }

    /// <summary>One effect at work.</summary>
    public sealed class AESceneEffect(string name, AESceneEffectConfig config)
    {
        public string m_strSceneEffectName => name;
        public AESceneEffectConfig m_kSceneEffectConfig => config;
        public bool m_bIsEffectReady { get; internal set; }
        public bool m_bIsFinished { get; internal set; }
        public bool m_bNeedToBeDestroyed { get; internal set; }
    }

    private const float EVIL_TIME_LOOP = 1, c_fMinEvilAmount = 0.6f;

    private readonly List<AESceneEffect> m_kSceneEffects = [];
    private readonly HashSet<int> m_kPreviouslyPlayedObjects = [];

    /// <summary>What played before the model was covered or died.</summary>
    private readonly List<Emitter> m_kModelAffectedParticles = [];
    private ModelLooks? looks;

    /// <summary>Asked for each fighter in every frame.</summary>
    public bool CheckForEffect(string name)
    {
        foreach (var effect in m_kSceneEffects)
            if (effect.m_strSceneEffectName == name) return true;
        return false;
    }

    public void SetForRemovingEffect(string name) =>
        m_kSceneEffects.FindAll(effect => effect.m_strSceneEffectName == name).ForEach(static effect => effect.m_bNeedToBeDestroyed = true);

    /// <summary>Forgets which things of the arena were played.</summary>
    public void Reset() => m_kPreviouslyPlayedObjects.Clear();

    /// <summary>Those of the model itself: the sparks of the last blow still fly.</summary>
    public void StopParticles()
    {
        var shown = Get<AEParticlesController>();
        foreach (var emitter in Owner.GetAllBelow<Emitter>())
        {
            if (!emitter.IsPlaying || shown.Exists() && shown.IsPassing(emitter)) continue;
            emitter.Stop();
            m_kModelAffectedParticles.Add(emitter);
        }
    }

    /// <summary>For who comes back to life. A covered model waits until its cover is gone.</summary>
    public void ResumeParticles()
    {
        if (!IsCovered) PlayStopped();
    }

    /// <summary>None if the model has that look already, or has nothing to remove.</summary>
    public AESceneEffect? AddSceneEffect(string name, AESceneEffectConfig config)
    {
        if (name == EFFECT_NAME_SCENE_INTERACTION && !config.m_bSceneEffectObjectCanRepeat && m_kPreviouslyPlayedObjects.Contains(config.m_iSceneEffectObject))
            return null;
        if (!name.StartsWith(SCENE_EFFECT_PREFIX, StringComparison.Ordinal) && name != EFFECT_NAME_EVIL && !IsAllowed(name)) return null;
        var effect = new AESceneEffect(name, config);
        m_kSceneEffects.Add(effect);
        return effect;
    }

    /// <param name="progress">0 to 1.</param>
    public void UpdateSceneEffect(AESceneEffect effect, float progress)
    {
        if (effect.m_bIsFinished) return;
        looks ??= new ModelLooks(Owner);
        switch (effect.m_strSceneEffectName)
        {
            case EFFECT_NAME_REMOVE_FROST or EFFECT_NAME_REMOVE_STONE:
                if (looks.Covering == LookRemovedBy(effect.m_strSceneEffectName)) looks.Cover(Math.Max(1 - progress, 0));
                break;
            case EFFECT_NAME_STONE when CheckForEffect(EFFECT_NAME_FROST):
            case EFFECT_NAME_EVIL when IsCovered:
                return;
            case EFFECT_NAME_FROST or EFFECT_NAME_STONE or EFFECT_NAME_EVIL:
                MakeReady(effect);
                looks.Cover(progress);
                return;
        }
        MakeReady(effect);
    }

    /// <summary>The event that drove it is over. Looks stay.</summary>
    public void RemoveSceneEffect(AESceneEffect effect)
    {
        effect.m_bIsFinished = true;
        var name = effect.m_strSceneEffectName;
        effect.m_bNeedToBeDestroyed |= name.StartsWith(SCENE_EFFECT_PREFIX, StringComparison.Ordinal) || LookRemovedBy(name) is not null;
    }

    protected override void OnFrame()
    {
        if (m_kSceneEffects.Count == 0) return;
        looks?.update();
        for (var i = m_kSceneEffects.Count - 1; i >= 0; i--)
        {
            var effect = m_kSceneEffects[i];
            if (effect.m_strSceneEffectName == EFFECT_NAME_EVIL)
            {
                var lap = (float)(Owner.World!.Clock.RealTime % EVIL_TIME_LOOP / EVIL_TIME_LOOP);
                UpdateSceneEffect(effect, c_fMinEvilAmount + (1 - c_fMinEvilAmount) * MathF.Sin(lap * MathF.PI));
            }
            if (!effect.m_bNeedToBeDestroyed) continue;
            Finish(effect);
            m_kSceneEffects.RemoveAt(i);
            // Another look may have taken its colours away.
            foreach (var evil in m_kSceneEffects)
                if (evil.m_strSceneEffectName == EFFECT_NAME_EVIL) evil.m_bIsEffectReady = false;
        }
    }

    private static string? LookRemovedBy(string name) => name switch
    {
        EFFECT_NAME_REMOVE_FROST => EFFECT_NAME_FROST,
        EFFECT_NAME_REMOVE_STONE => EFFECT_NAME_STONE,
        EFFECT_NAME_REMOVE_FRESNEL => EFFECT_NAME_FRESNEL,
        EFFECT_NAME_REMOVE_INVISIBLE => EFFECT_NAME_INVISIBLE,
        _ => null
    };

    private bool IsCovered => CheckForEffect(EFFECT_NAME_FROST) || CheckForEffect(EFFECT_NAME_STONE)
        || CheckForEffect(EFFECT_NAME_REMOVE_FROST) || CheckForEffect(EFFECT_NAME_REMOVE_STONE);

    /// <summary>Frost for whoever is of stone, too, and the other way round.</summary>
    private string? CoverBeside(string? look) => m_kSceneEffects.Find(effect => !effect.m_bNeedToBeDestroyed
        && effect.m_strSceneEffectName != look && effect.m_strSceneEffectName is EFFECT_NAME_FROST or EFFECT_NAME_STONE)?.m_strSceneEffectName;

    private bool IsAllowed(string name)
    {
        if (CheckForEffect(name) || LookRemovedBy(name) is { } look && !CheckForEffect(look)) return false;
        return name switch
        {
            EFFECT_NAME_FRESNEL => !CheckForEffect(EFFECT_NAME_REMOVE_FRESNEL),
            EFFECT_NAME_INVISIBLE => !CheckForEffect(EFFECT_NAME_REMOVE_INVISIBLE),
            _ => true
        };
    }

    private void MakeReady(AESceneEffect effect)
    {
        if (effect.m_bIsEffectReady) return;
        effect.m_bIsEffectReady = true;
        switch (effect.m_strSceneEffectName)
        {
            case EFFECT_NAME_FROST or EFFECT_NAME_STONE:
                looks!.StartCover(effect.m_strSceneEffectName);
                StopParticles();
                break;
            // Whoever is both frozen and of stone stays the other, without a moment between.
            case EFFECT_NAME_REMOVE_FROST or EFFECT_NAME_REMOVE_STONE when CoverBeside(LookRemovedBy(effect.m_strSceneEffectName)) is { } other:
                looks!.StartCover(other);
                looks.Cover(1);
                break;
            case EFFECT_NAME_EVIL: looks!.StartCover(EFFECT_NAME_EVIL); break;
            case EFFECT_NAME_FRESNEL:
                var controller = Get<AEEventsController>();
                looks!.Shine(controller == null ? "" : controller.m_strAvatarMagicHouse);
                break;
            case EFFECT_NAME_INVISIBLE: looks!.Hide(); break;
            case EFFECT_NAME_SCENE_INTERACTION: Interact(effect.m_kSceneEffectConfig); break;
            case EFFECT_NAME_SCENE_SHADOWS_DISABLE or EFFECT_NAME_SCENE_SHADOWS_ENABLE:
                var shadow = ThingOfArena(Constants.Identifiers.MODEL_SHADOWS, effect.m_kSceneEffectConfig);
                if (shadow != null) shadow.SetActive(effect.m_strSceneEffectName == EFFECT_NAME_SCENE_SHADOWS_ENABLE);
                break;
        }
    }

    private void Interact(AESceneEffectConfig config)
    {
        var thing = ThingOfArena(Constants.Identifiers.UNCHARTED_OBJECTS, config);
        if (thing == null) return;
        m_kPreviouslyPlayedObjects.Add(config.m_iSceneEffectObject);
        ActionsManager.SharedInstance.PlayAction(thing, null, config.m_strSceneInteractionActionToPlay,
            false, 1, 0, killAllPreviousActions: config.m_bSceneEffectObjectCanRepeat);
        if (config.m_bSceneEffectObjectDestroyParticlesAtStart) StopParticlesOf(thing, config);
    }

    private static void StopParticlesOf(SceneObject? thing, AESceneEffectConfig config)
    {
        if (thing == null || config.m_bSceneEffectObjectCanRepeat || config.m_bSceneEffectObjectDoNotDestroyParticles) return;
        foreach (var emitter in thing.GetAllBelow<Emitter>()) emitter.Stop();
    }

    private static SceneObject? ThingOfArena(string folder, AESceneEffectConfig config)
    {
        var things = ObjectSearch.Find(Constants.Identifiers.ARENA + "/" + folder);
        var index = config.m_iSceneEffectObject - 1;
        return things == null || (uint)index >= (uint)things.Node.Children.Count ? null : things.Node.Children[index].Owner;
    }

    private void Finish(AESceneEffect effect)
    {
        if (!effect.m_bIsEffectReady) return;
        var name = effect.m_strSceneEffectName;
        if (name == EFFECT_NAME_SCENE_INTERACTION)
            StopParticlesOf(ThingOfArena(Constants.Identifiers.UNCHARTED_OBJECTS, effect.m_kSceneEffectConfig), effect.m_kSceneEffectConfig);
        if (LookRemovedBy(name) is not { } look) return;
        SetForRemovingEffect(look);
        switch (name)
        {
            case EFFECT_NAME_REMOVE_FRESNEL: looks!.StopShining(); break;
            case EFFECT_NAME_REMOVE_INVISIBLE: looks!.Show(); break;
            default:
                if (CoverBeside(look) is not null) break;
                looks!.Uncover();
                var unit = Owner.GetBelow<Creature>();
                if (unit == null || !unit.IsDead) PlayStopped();
                break;
        }
    }

    private void PlayStopped()
    {
        // What was let go meanwhile would never end.
        foreach (var emitter in m_kModelAffectedParticles)
            if (emitter != null && !emitter.Owner.GetAbove<AutoRemove>().Exists()) emitter.Play();
        m_kModelAffectedParticles.Clear();
    }
}
