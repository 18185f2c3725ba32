using Stonewake.Engine.Effects;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Sends out the projectiles that the actions of its model ask for.</summary>
public sealed class AEProjectilesController : Component
{
    private const float TrailFade = 0.3f;

    /// <summary>One thing on its way.</summary>
    public sealed class AEProjectile(SceneObject thing)
    {
        public SceneObject m_kProjectileGO => thing;
        public IAEProjectileBehaviour? m_pProjectileBehaviour { get; private set; }

        /// <summary>An unknown behaviour leaves it where it is.</summary>
        public void SetProjectileBehaviour(string strBehaviour, TargetInfo? pTarget, JsonObject parameters)
        {
            m_pProjectileBehaviour = strBehaviour switch
            {
                nameof(AEProjectileBehaviourAnim) => new AEProjectileBehaviourAnim(),
                nameof(AEProjectileBehaviourLinear) => new AEProjectileBehaviourLinear(),
                _ => null
            };
            m_pProjectileBehaviour?.ConfigureProjectileBehaviour(thing, pTarget, parameters);
        }
    }

    private readonly List<AEProjectile> m_kProjectiles = [];

    public AEProjectile? AddProjectile(ObjectTemplate? kProjectile, SceneObject? kProjectileParent, Vector3 kProjectilePivot, string strBoneSelected)
    {
        if (!GlobalConfiguration.GAME_PARTICLES_ENABLED || kProjectile == null || kProjectileParent == null) return null;
        var thing = kProjectile.Create();
        thing.Node.Position = StartOf(kProjectileParent, kProjectilePivot, strBoneSelected);
        thing.Node.LocalScale = kProjectileParent.Node.WorldScale;
        foreach (var emitter in thing.GetAllBelow<Emitter>()) emitter.SizeFactor *= kProjectileParent.Node.WorldScale;
        var projectile = new AEProjectile(thing);
        m_kProjectiles.Add(projectile);
        return projectile;
    }

    /// <param name="fDelta">How far it is, 0 to 1.</param>
    public void UpdateProjectile(AEProjectile kProjectile, float fDelta)
    {
        if (kProjectile.m_kProjectileGO != null) kProjectile.m_pProjectileBehaviour?.UpdateBehaviour(fDelta);
    }

    /// <summary>What trails behind it fades by itself.</summary>
    public void RemoveProjectile(AEProjectile kProjectile)
    {
        kProjectile.m_pProjectileBehaviour?.KillBehaviour();
        if (!m_kProjectiles.Remove(kProjectile) || kProjectile.m_kProjectileGO == null) return;
        foreach (var trail in kProjectile.m_kProjectileGO.GetAllBelow<RibbonTrail>()) trail.StopSmoothly(TrailFade);
        AEParticlesController.LetGo(kProjectile.m_kProjectileGO);
    }

    private static Vector3 StartOf(SceneObject model, Vector3 pivot, string strBone)
    {
        var body = model.FindChild("Model");
        if (body == null) return model.Node.Position;
        var bone = strBone == "" ? null : body.FindBelow(strBone);
        if (bone != null) return bone.Node.Position + Vector3.Transform(pivot, bone.Node.Rotation);
        return strBone == "" ? body.Node.ToWorldPoint(AEParticlesController.AroundBox(body, pivot)) : body.Node.Position;
    }
}
