using Stonewake.Engine.Animation;
using static Stonewake.Game.Presentation.Constants.JSON;
using static Stonewake.Game.Presentation.Timelines.AEEffectCurveModifier;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Poses the model with one of its clips. A clip goes on over several events in a row, and another one blends in.</summary>
public sealed class AEEffectAnimation : IAEEffect
{
    private const int c_iAnimationSamplingRate = 40;

    private ClipPlayer[] players = [];
    private double playedBefore, othersPlayedBefore;
    private bool blends;

    public override ePlayedBy PlayedBy => ePlayedBy.MAIN;
    public override ePose Pose => ePose.ANIMATION;

    private string Clip { get; set; } = "";
    private float BlendingTime { get; set; }

    public override void ConfigureInternals()
    {
        // Nobody sees how models move in a battle without pictures.
        var body = World.Current.Assets.HasPictures ? m_kAffectedGO.FindChild("Model") : null;
        players = body == null ? [] : [.. body.GetAllBelow<ClipPlayer>(inactive: false)];
        Clip = m_kEventJSONData.Text(Keys.ANIM_SELECTED);
        BlendingTime = (float)m_kEventJSONData.Number(Keys.BLEND_TIME);
    }

    public override void SetEventRelatedToThis(AETimeLineEvent? earlier)
    {
        base.SetEventRelatedToThis(earlier);
        blends = earlier is not null;
        (playedBefore, othersPlayedBefore) = (0, 0);
        if (earlier is null) return;
        var continues = ClipOf(earlier) == Clip;
        var later = continues ? m_kAssignedEvent : earlier;
        var found = continues ? earlier : Before(earlier);
        for (; found is not null && ClipOf(found) == ClipOf(later); (later, found) = (found, Before(found)))
        {
            var played = CalculateAnimationMoment(found, (later.StartingTimeProcessed - found.StartingTimeProcessed) * 0.001);
            if (continues) playedBefore += played;
            else othersPlayedBefore += played;
        }
        blends = !continues;
    }

    public override void UpdateEvent(TargetInfo? target)
    {
        var now = m_kEventsController.m_fCurrentActionsTime;
        var weight = 1f;
        if (blends)
        {
            var length = BlendingTime * m_kAssignedEvent.GetDurationTimeProcessed();
            var share = length > 0 ? (float)Math.Min(m_kAssignedEvent.ElapsedAt(now) / length, 1) : 1;
            weight = share * share * (3 - 2 * share);
        }
        foreach (var player in players)
        {
            if (player[Clip] is not { } state) continue;
            var before = weight < 1 ? player[ClipOf(m_kRelatedEventWithThis!)] : null;
            if (before is not null) Show(before, m_kRelatedEventWithThis!, 1 - weight, othersPlayedBefore);
            Show(state, m_kAssignedEvent, weight, playedBefore);
            player.Sample();
            // By themselves they don't run.
            state.Enabled = false;
            before?.Enabled = false;
        }
    }

    /// <summary>Seconds of the clip that an event has played after so many seconds.</summary>
    public static double CalculateAnimationMoment(AETimeLineEvent happening, double elapsed)
    {
        var parameters = happening.Authored.Parameters;
        var speed = parameters.Number(Keys.ANIM_SPEED) * happening.m_fTimeScale;
        var curve = (ECurveModifierType)parameters.Int(Keys.CURVE_INDEX);
        if (curve == ECurveModifierType.E_CURVE_MODIFIER_LINEAR) return speed * elapsed;
        var samples = Math.Min((int)(elapsed * c_iAnimationSamplingRate), c_iAnimationSamplingRate);
        if (samples < 1) return 0;
        var step = elapsed / samples;
        var sum = 0.0;
        for (var i = 0; i < samples; i++)
        {
            var progress = (float)Math.Clamp(step * 1000 * i / happening.GetDurationTimeProcessed(), 0, 1);
            var running = GetDeltaProcessedFor(curve, progress);
            sum += step * speed * (curve == ECurveModifierType.E_CURVE_MODIFIER_SLOW_FINISHING ? 1 - running : running);
        }
        return sum;
    }

    private static string ClipOf(AETimeLineEvent happening) => happening.Authored.Parameters.Text(Keys.ANIM_SELECTED);

    private AETimeLineEvent? Before(AETimeLineEvent happening) => m_kEventsController.FindTypeEventPreviousToThis(happening, onlyCurrentAction: false);

    private void Show(ClipState state, AETimeLineEvent happening, float weight, double offset)
    {
        var start = happening.Authored.Parameters.Number(Keys.INITIAL_OFFSET) * state.Length;
        var elapsed = happening.ElapsedAt(m_kEventsController.m_fCurrentActionsTime) * 0.001;
        (state.Enabled, state.Weight) = (true, weight);
        state.Time = (float)Math.Abs(start + offset + CalculateAnimationMoment(happening, elapsed));
    }
}
