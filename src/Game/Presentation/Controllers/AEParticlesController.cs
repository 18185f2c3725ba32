using Stonewake.Engine.Effects;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Shows the particle effects that the actions of its model ask for, and lets them go.</summary>
public sealed class AEParticlesController : Component
{
    public const float s_fDefaultParticleSpaceX = 1.5f, s_fDefaultParticleSpaceY = 2;

    /// <summary>One effect that is shown.</summary>
    public sealed class AEParticle(ObjectTemplate template, Placement placement, SceneObject? aim, SceneObject thing, string action, bool permanent)
    {
        internal ObjectTemplate Template => template;
        internal Placement Placement => placement;

        /// <summary>To whom it stands on the way.</summary>
        internal SceneObject? Aim => aim;
        public SceneObject m_kParticleGO => thing;
        public string m_strRelatedAction => action;

        /// <summary>Stays until its action or its model lets it go.</summary>
        public bool m_bIsPermanent => permanent;
    }

    /// <summary>Where an effect stands and how large it is. Rotations are in turns: 1 goes round once.</summary>
    public sealed record Placement
    {
        public Vector3 Pivot { get; init; }
        public Vector3 Rotation { get; init; }
        public float Scale { get; init; } = 1;
        public string Bone { get; init; } = "";

        /// <summary>By the box of the model; otherwise on the way from the attacker to the target.</summary>
        public bool IsModelAround { get; init; }
        public bool IgnoreParentRotation { get; init; }

        /// <summary>Where its template puts it.</summary>
        public bool FreeTransform { get; init; }

        /// <summary>Aims at the whole other team.</summary>
        public bool AttackAll { get; init; }
        public bool AttackAllRotate { get; init; }

        internal bool IsOnTheWay => !FreeTransform && Bone == "" && !IsModelAround;
    }

    private static readonly PerWorld<Vector3> attackAllPosition = new();

    private readonly record struct Spot(Vector3 At, Vector3 Rotation, Node? Parent, bool IsFree = false);

    private readonly List<AEParticle> m_k2DParticles = [], m_kPermanentParticles = [];

    /// <summary>Where the other team stands, for effects that reach everybody there.</summary>
    public static void SetAttackAllBattlePosition(Vector3 kPosition) => attackAllPosition.Value = kPosition;

    /// <summary>None without particles, without a bone of that name, or without a target to aim at.</summary>
    /// <param name="target">For effects on the way to somebody.</param>
    /// <param name="strAssignedAction">Lets a permanent effect go later.</param>
    public AEParticle? AddParticle(ObjectTemplate? kParticle, SceneObject? kParticleParent,
        Placement placement, TargetInfo? target, bool bIsPermanent, string strAssignedAction)
    {
        if (!GlobalConfiguration.GAME_PARTICLES_ENABLED || kParticle == null || kParticleParent == null) return null;
        var body = kParticleParent.FindChild("Model");
        if (Find(placement, kParticleParent, body, target) is not { } spot) return null;
        var aim = placement.IsOnTheWay ? target?.Target : null;
        // A state that comes again replaces its particles.
        if (bIsPermanent)
            Remove(particle => particle.m_strRelatedAction == strAssignedAction && particle.Template == kParticle
                && particle.Placement == placement && particle.Aim == aim);
        var thing = kParticle.Create();
        var composer = thing.GetOrAdd<ParticleEffectComposer>();
        (composer.m_Scale, composer.m_IgnoreParentRotation) = (placement.Scale, placement.IgnoreParentRotation);
        if (spot.Parent != null) thing.Node.SetParent(spot.Parent, keepWorld: false);
        if (!spot.IsFree)
        {
            thing.Node.LocalPosition = spot.At;
            thing.Node.LocalAngles = spot.Rotation * 360;
        }
        composer.Initialize();
        var particle = new AEParticle(kParticle, placement, aim, thing, strAssignedAction, bIsPermanent);
        m_k2DParticles.Add(particle);
        if (bIsPermanent) m_kPermanentParticles.Add(particle);
        return particle;
    }

    /// <summary>A passing effect plays out; a permanent one stays.</summary>
    public void RemoveParticle(AEParticle kParticle)
    {
        if (m_k2DParticles.Remove(kParticle) && kParticle.m_kParticleGO != null && !kParticle.m_bIsPermanent) LetGo(kParticle);
    }

    /// <summary>Lets go what belongs to actions that mean nothing any more.</summary>
    public void RemovePermanentParticles(Predicate<string> isOver) => m_kPermanentParticles.RemoveAll(particle =>
    {
        if (!isOver(particle.m_strRelatedAction)) return false;
        LetGo(particle);
        return true;
    });

    /// <summary>Lets the latest permanent effect of an action go.</summary>
    public void RemovePermanentParticle(string strActionName) => Remove(particle => particle.m_strRelatedAction == strActionName);

    public void RemoveAllPermanentParticles()
    {
        m_kPermanentParticles.ForEach(LetGo);
        m_kPermanentParticles.Clear();
    }

    /// <summary>Whether it belongs to an effect of an action, which ends by itself.</summary>
    internal bool IsPassing(Emitter emitter) => emitter.Owner.GetAbove<AutoRemove>().Exists()
        || m_k2DParticles.Exists(effect => !effect.m_bIsPermanent && effect.m_kParticleGO.Exists()
            && effect.m_kParticleGO.GetAllBelow<Emitter>().Contains(emitter));

    /// <summary>Nothing new comes, and what is there ends by itself.</summary>
    internal static void LetGo(SceneObject effect)
    {
        foreach (var emitter in effect.GetAllBelow<Emitter>())
        {
            emitter.Stop();
            // A hidden model takes its effects out of sight, and whatever is seen again would begin again.
            emitter.PlaysAtStart = false;
        }
        effect.GetOrAdd<AutoRemove>().ComponentEnabled = true;
    }

    /// <summary>The latest one.</summary>
    private void Remove(Predicate<AEParticle> wanted)
    {
        if (m_kPermanentParticles.FindLastIndex(wanted) is not (>= 0 and var index)) return;
        LetGo(m_kPermanentParticles[index]);
        m_kPermanentParticles.RemoveAt(index);
    }

    private static void LetGo(AEParticle particle)
    {
        if (particle.m_kParticleGO == null) return;
        if (particle.m_bIsPermanent) LetGo(particle.m_kParticleGO);
        else particle.m_kParticleGO.GetOrAdd<AutoRemove>().ComponentEnabled = true;
    }

    private Spot? Find(Placement placement, SceneObject model, SceneObject? body, TargetInfo? target)
    {
        if (placement.FreeTransform) return new Spot(default, default, null, IsFree: true);
        if (placement.Bone != "") return body == null ? null : OnBone(placement, model, body.FindBelow(placement.Bone));
        if (placement.IsOnTheWay) return target is null ? null : OnTheWay(placement, body, target);
        return new Spot(body == null ? Vector3.Zero : AroundBox(body, placement.Pivot), placement.Rotation, body == null ? model.Node : body.Node);
    }

    /// <summary>0 to 1 in height, -1 to 1 aside, in the space of the body.</summary>
    internal static Vector3 AroundBox(SceneObject body, Vector3 pivot)
    {
        var box = body.Get<BoxShape>();
        return box == null ? Vector3.Zero : box.Centre + new Vector3(pivot.X, pivot.Y - 0.5f, pivot.Z) * 2 * box.Size;
    }

    private Spot? OnBone(Placement placement, SceneObject model, SceneObject? bone)
    {
        if (bone == null) return null;
        var controller = Get<AEEventsController>();
        var scale = bone.Node.WorldScale / (controller == null ? Vector3.One : controller.CustomLossyScale);
        return new Spot(placement.Pivot / scale, placement.Rotation + model.Node.LocalAngles / 360, bone.Node);
    }

    /// <summary>From the attacker to the target: -0.5 is at the one, 0.5 at the other.</summary>
    private Spot OnTheWay(Placement placement, SceneObject? body, TargetInfo target)
    {
        var from = Node.Position;
        var way = (placement.AttackAll ? attackAllPosition.Value : target.position) - from;
        var at = from + way * (placement.Pivot.Z + 0.5f);
        var rotation = placement.Rotation;
        var along = way == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(way);
        if (along.Z > 0) rotation.Y += 0.5f;
        if (placement.AttackAllRotate)
        {
            var ahead = new Vector3(0, 0, along.Z > 0 ? 1 : -1);
            var angle = MathF.Acos(Math.Clamp(Vector3.Dot(along, ahead), -1, 1)) / MathF.Tau;
            rotation.Y += Vector3.Cross(along, ahead).Y > 0 ? -angle : angle;
        }
        at += new Vector3(-placement.Pivot.X * s_fDefaultParticleSpaceX,
            (body == null ? 0 : body.Node.LocalPosition.Y) + placement.Pivot.Y * s_fDefaultParticleSpaceY, 0);
        return new Spot(at, rotation, null);
    }
}
