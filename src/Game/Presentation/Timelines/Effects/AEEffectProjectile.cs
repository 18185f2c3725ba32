using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Something that flies from the model to its target.</summary>
public sealed class AEEffectProjectile : ShownEffect<AEProjectilesController.AEProjectile>
{
    /// <summary>So late it would only flash up.</summary>
    private const double Latest = 0.95;

    public override ePlayedBy PlayedBy => ePlayedBy.MAIN;

    private AEProjectilesController? Projectiles => m_kAffectedGO.Get<AEProjectilesController>();
    private double Progress => m_kAssignedEvent.ProgressAt(m_kEventsController.m_fCurrentActionsTime);

    public override void UpdateEvent(TargetInfo? target)
    {
        base.UpdateEvent(target);
        if (Shown is not null) Move((float)Progress);
    }

    public override bool ResetEffect()
    {
        if (Shown is not null) Move(1);
        return base.ResetEffect();
    }

    protected override string PathOf(JsonObject parameters) =>
        Progress < Latest && parameters.Text(Keys.PROJECTILE_SELECTED) is { Length: > 0 } name ? parameters.Text(Keys.PROJECTILE_PATH) + name : "";

    protected override AEProjectilesController.AEProjectile? Show(ObjectTemplate template, TargetInfo? target)
    {
        var given = m_kEventJSONData;
        var projectiles = Projectiles;
        var bone = given.Flag(Keys.IS_BONES_ORIGIN) ? given.Text(Keys.SELECTED_BONE) : "";
        var projectile = projectiles == null ? null : projectiles.AddProjectile(template, m_kAffectedGO, given.Vector(Keys.PROJECTILE_OFFSET), bone);
        if (projectile is null) return null;
        TakeLayer(projectile.m_kProjectileGO);
        projectile.SetProjectileBehaviour(Constants.TimeLine.ProjectileBehaviours.ANIM, target, given);
        return projectile;
    }

    protected override void Hide(AEProjectilesController.AEProjectile shown)
    {
        var projectiles = Projectiles;
        if (projectiles != null) projectiles.RemoveProjectile(shown);
    }

    private void Move(float progress)
    {
        var projectiles = Projectiles;
        if (projectiles != null) projectiles.UpdateProjectile(Shown!, progress);
    }
}
