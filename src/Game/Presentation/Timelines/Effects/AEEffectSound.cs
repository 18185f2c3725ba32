using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Plays one sound. Those of actions that all elements share keep to the common channel.</summary>
public sealed class AEEffectSound : IAEEffect
{
    public override bool IsExecuteOnce => true;

    public override void UpdateEvent(TargetInfo? target)
    {
        var given = m_kEventJSONData;
        var sounds = m_kAffectedGO.Get<AESoundsController>();
        if (sounds == null || given.Text(Keys.SOUND_SELECTED) is not { Length: > 0 } sound) return;
        var isCommon = m_kEventsController.GetIsActionCommon(m_kAssignedEvent.m_kAssignedTimeLineAction.m_kAssignedCharacterAction.m_strActionName);
        sounds.PlaySound(sound, isCommon && !given.Flag(Keys.SOUND_PLAY_AS_NON_COMMON) || given.Flag(Keys.SOUND_PLAY_AS_COMMON));
    }
}
