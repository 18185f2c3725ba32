using Stonewake.Engine.Effects;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Ribbons that follow two bones of the model, such as the ends of a weapon.</summary>
public sealed class AETrailsController : Component
{
    private const float Fade = 0.3f;

    /// <summary>One ribbon.</summary>
    public sealed record AETrail(SceneObject m_kTrailGO, RibbonTrail? m_kTrailScript);

    public List<AETrail> m_kTrails { get; } = [];

    /// <summary>None if the model lacks one of the bones.</summary>
    public AETrail? AddTrail(ObjectTemplate? kTrail, SceneObject? kTrailParent, string strInitBone, string strEndBone)
    {
        if (!GlobalConfiguration.GAME_PARTICLES_ENABLED || kTrail == null || kTrailParent == null) return null;
        var body = kTrailParent.FindChild("Model");
        if (body == null || !body.FindBelow(strInitBone).Exists(out var from) || !body.FindBelow(strEndBone).Exists(out var to)) return null;
        var thing = kTrail.Create(kTrailParent.Node);
        var ribbon = thing.GetBelow<RibbonTrail>();
        if (ribbon != null) (ribbon.FromNode, ribbon.ToNode) = (from.Node, to.Node);
        var trail = new AETrail(thing, ribbon);
        m_kTrails.Add(trail);
        return trail;
    }

    /// <summary>It fades and is gone.</summary>
    public void RemoveTrail(AETrail trail)
    {
        if (!m_kTrails.Remove(trail) || trail.m_kTrailGO == null) return;
        if (trail.m_kTrailScript != null) trail.m_kTrailScript.StopSmoothly(Fade);
        AEParticlesController.LetGo(trail.m_kTrailGO);
    }
}
