using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>A ribbon between two bones of the model, such as the ends of a weapon.</summary>
public sealed class AEEffectTrail : ShownEffect<AETrailsController.AETrail>
{
    public override ePlayedBy PlayedBy => ePlayedBy.ACTING;

    private AETrailsController? Trails => m_kAffectedGO.Get<AETrailsController>();

    protected override string PathOf(JsonObject parameters) =>
        parameters.Text(Keys.TRAIL_SELECTED) is { Length: > 0 } name ? parameters.Text(Keys.TRAIL_PATH) + name : "";

    protected override AETrailsController.AETrail? Show(ObjectTemplate template, TargetInfo? target)
    {
        var trails = Trails;
        return trails == null
            ? null
            : trails.AddTrail(template, m_kAffectedGO, m_kEventJSONData.Text(Keys.TRAIL_INIT_POINT), m_kEventJSONData.Text(Keys.TRAIL_END_POINT));
    }

    protected override void Hide(AETrailsController.AETrail shown)
    {
        var trails = Trails;
        if (trails != null) trails.RemoveTrail(shown);
    }
}
