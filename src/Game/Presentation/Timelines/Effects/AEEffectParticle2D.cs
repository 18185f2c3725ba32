using Stonewake.Engine.Effects;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>A particle effect on the model, on one of its bones, or on the way to its target or to each of them.</summary>
public sealed class AEEffectParticle2D : ShownEffect<List<AEParticlesController.AEParticle>>
{
    /// <summary>As large as whom it is shown on.</summary>
    public const string Fits = "FitModel";

    private AEParticlesController? Particles => m_kAffectedGO.Get<AEParticlesController>();

    protected override string PathOf(JsonObject parameters) =>
        parameters.Text(Keys.PARTICLE_SELECTED) is { Length: > 0 } name ? parameters.Text(Keys.PARTICLE_PATH) + name : "";

    protected override List<AEParticlesController.AEParticle>? Show(ObjectTemplate template, TargetInfo? target)
    {
        var given = m_kEventJSONData;
        var shown = new List<AEParticlesController.AEParticle>();
        if (!given.Flag(Keys.ALL_TARGETS)) Add(target);
        else m_kAssignedEvent.m_kAssignedTimeLineAction.m_kTargetInfo.ForEach(Add);
        return shown;

        void Add(TargetInfo? aim)
        {
            if (Show(template, aim, given) is { } particle) shown.Add(particle);
        }
    }

    private AEParticlesController.AEParticle? Show(ObjectTemplate template, TargetInfo? target, JsonObject given)
    {
        var permanent = given.Flag(Keys.PERMANENT);
        var placement = new AEParticlesController.Placement
        {
            Pivot = given.Vector(Keys.PARTICLE_OFFSET),
            Rotation = given.Vector(Keys.PARTICLE_ROTATION),
            Scale = (float)given.Number(Keys.PARTICLE_SCALE),
            Bone = given.Flag(Keys.IS_BONE_ATTACHED) ? given.Text(Keys.SELECTED_BONE) : "",
            IsModelAround = given.Flag(Keys.IS_MODEL_AROUND),
            IgnoreParentRotation = given.Flag(Keys.IGNORE_PARENT_ROTATION),
            FreeTransform = given.Flag(Keys.FREE_TRANSFORM),
            AttackAll = given.Flag(Keys.ATTACK_ALL),
            AttackAllRotate = given.Flag(Keys.ATTACK_ALL_ROTATE)
        };
        var particles = Particles;
        var action = m_kAssignedEvent.m_kAssignedTimeLineAction.m_kAssignedCharacterAction.m_strAssignedGameAction;
        var particle = particles == null ? null : particles.AddParticle(template, m_kAffectedGO, placement, target, permanent, action);
        if (particle is null) return null;

        var thing = particle.m_kParticleGO;
        if (!placement.FreeTransform && given.Flag(Keys.STAY_IN_PLACE)) thing.Node.SetParent(null);
        else foreach (var emitter in thing.GetAllBelow<Emitter>()) emitter.Carries = true;
        TakeLayer(thing);
        var composer = thing.Get<ParticleEffectComposer>()!;
        var body = m_kAffectedGO.FindChild("Model");
        if (!placement.FreeTransform && body != null) composer.SetInitialParent(body.Node);
        if (given.Flag(Fits)) composer.FitTo(placement.IsModelAround ? body == null ? null : body.Get<BoxShape>() : target?.modelBoxCollider);
        composer.IgnoreParentScale = given.Flag(Keys.IGNORE_PARENT_SCALE);
        composer.TimeScale = m_kAssignedEvent.m_fTimeScale;
        (composer.Overlay, composer.FlipX, composer.FlipY) = (given.Flag(Keys.OVERLAY), given.Flag(Keys.FLIP_X), given.Flag(Keys.FLIP_Y));
        if (given.Flag(Keys.SHURIKEN)) thing.GetOrAdd<AutoRemove>().ComponentEnabled = !permanent;
        composer.Begin();
        return particle;
    }

    protected override void Hide(List<AEParticlesController.AEParticle> shown)
    {
        var particles = Particles;
        if (particles != null) shown.ForEach(particles.RemoveParticle);
    }
}
