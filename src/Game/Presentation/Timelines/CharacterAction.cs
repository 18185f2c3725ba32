using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>A named action: its length and what happens in it.</summary>
public sealed class CharacterAction(string name) : IComparable<CharacterAction>
{
    public const int c_iNeutralActionTimeMSMin = 50;
    public const int c_iNeutralActionTimeMSMax = 8000;

    public string m_strActionName { get; set; } = name;

    /// <summary>What the action is in the game: an idle is recognised by it.</summary>
    public string m_strAssignedGameAction { get; set; } = "";

    /// <summary>Length at normal speed.</summary>
    public int m_iNeutralActionTimeMS { get; set; } = c_iNeutralActionTimeMSMin;
    public float m_fCameraUseProbability { get; set; }

    /// <summary>Where it begins in its file, counted from 1; 0 if it has not been written yet.</summary>
    public int Line { get; internal set; }

    /// <summary>Another file has it, which this one extends.</summary>
    public bool IsInherited { get; internal set; }
    public List<ActionEvent> m_kActionEvents { get; } = [];

    public void AddTimeLineEvent(ActionEvent happening) => m_kActionEvents.Add(happening);
    public void RemoveTimeLineEvent(ActionEvent happening) => m_kActionEvents.Remove(happening);

    /// <summary>The events that are played, by their start.</summary>
    public IEnumerable<ActionEvent> Played =>
        m_kActionEvents.Where(static happening => happening.IsPlayed).OrderBy(static happening => happening.m_fStartingTime);

    /// <summary>Those of them at which effects land. Most actions have one.</summary>
    internal IEnumerable<ActionEvent> Hits
    {
        get
        {
            var hits = m_kActionEvents.FindAll(static happening => happening.IsPlayed && happening.m_strAEEffectName == AEEffectHit.Name);
            return hits.Count < 2 ? hits : hits.OrderBy(static happening => happening.m_fStartingTime);
        }
    }

    public int CompareTo(CharacterAction? other) => other is null ? 1 : string.Compare(m_strActionName, other.m_strActionName, StringComparison.Ordinal);
}

/// <summary>One thing that happens in an action. Times are shares of the action's length.</summary>
public sealed class ActionEvent
{
    /// <summary>Moments of an action that are as near as that are the same.</summary>
    internal const float Touching = 1e-5f;

    private string json = "{}";
    private JsonObject? parameters;
    private (bool OnlyIngredients, bool ShowsDamage)? hit;

    /// <summary>The class of the effect.</summary>
    public string m_strAEEffectName { get; set; } = "";
    public int m_iAEEffectTrackIndex { get; set; }
    public float m_fStartingTime { get; set; }
    public float m_fDurationTime { get; set; }

    /// <summary>False for an event that lies beyond the end of its action.</summary>
    public bool m_bStretchEnabled { get; set; } = true;
    public bool m_bMuted { get; set; }

    /// <summary>In the file of its action, counted from 1; 0 if it has not been written yet.</summary>
    public int Line { get; internal set; }

    public bool IsPlayed => m_bStretchEnabled && !m_bMuted;

    /// <summary>Events that only touch do not overlap.</summary>
    public bool Overlaps(float start, float length) =>
        m_fStartingTime < start + length - Touching && start < m_fStartingTime + m_fDurationTime - Touching;

    public string m_strAEEffectJSONData
    {
        get => json;
        set => (json, parameters, hit) = (value, null, null);
    }

    /// <summary>What the effect is told, read once.</summary>
    public JsonObject Parameters => parameters ??= JsonReading.Parse(json) as JsonObject ?? [];

    /// <summary>What lands at a hit. Each blow of a battle asks.</summary>
    internal (bool OnlyIngredients, bool ShowsDamage) Hit =>
        hit ??= (Parameters.Flag(Keys.HIT_ONLY_INGREDIENTS), Parameters.Flag(Keys.HIT_TRIGGER_VISUAL_DAMAGE));
}
