namespace Stonewake.Game.Presentation.Timelines;

/// <summary>The actions of a model that has none of its own: they take their time, and their hits land.</summary>
public sealed class DefaultActionsData : ActionsData
{
    private static readonly (string Prefix, int Milliseconds, float? Hit)[] Kinds =
    [
        ("ACTION_ATTACK", 900, 0.5f),
        ("ACTION_CAST", 800, 0.5f),
        ("ACTION_IDLE", 2000, null),
        ("ACTION_RECEIVE_", 300, null),
        ("ACTION_FINISH_", 300, null),
        ("ACTION_VICTORY", 1500, null),
        ("ACTION_", 600, null)
    ];

    public static DefaultActionsData Instance => SingletonManager.Get<DefaultActionsData>();

    public override CharacterAction? GetActionByName(string name)
    {
        // Bosses fall back to what everybody does.
        if (base.GetActionByName(name) is var known && (known is not null || name.EndsWith("_BOSS", StringComparison.Ordinal))) return known;
        var kind = Array.Find(Kinds, kind => name.StartsWith(kind.Prefix, StringComparison.Ordinal));
        if (kind.Prefix is null) return null;
        var made = AddAction(name);
        made.m_strAssignedGameAction = name;
        made.m_iNeutralActionTimeMS = kind.Milliseconds;
        if (kind.Hit is { } hit)
            made.AddTimeLineEvent(new ActionEvent
            {
                m_strAEEffectName = AEEffectHit.Name,
                m_fStartingTime = hit,
                m_fDurationTime = 0.05f,
                m_strAEEffectJSONData = """{"HitTriggerVisualDamage":"true"}"""
            });
        return made;
    }
}
