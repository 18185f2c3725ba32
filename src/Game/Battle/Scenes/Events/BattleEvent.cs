namespace Stonewake.Game.Battle.Scenes.Events;

/// <param name="Conditions">Like "bossLifeUnder:0.25", with ";" between them, as between the actions.</param>
/// <param name="Needs">Other events that must have happened.</param>
/// <param name="ResetTag">"wave1" lets the event happen again in the second wave.</param>
[Table("battleEventsDefinitions")]
public sealed record TBattleEvent(string Sku, string Conditions = "", string Actions = "", string Group = "", string Needs = "", string ResetTag = "");

/// <summary>When its conditions hold, its actions run, once. A word that nobody knows holds as a condition and does nothing as an action.</summary>
public sealed class BattleEvent(TBattleEvent row)
{
    private enum eState { Waiting, Performing, Performed }

    private readonly List<BattleCondition> conditions = Read(row.Conditions, BattleCondition.GetCondition);
    private readonly List<BattleAction> actions = Read(row.Actions, BattleAction.GetAction);
    private readonly string[] needs = row.Needs.Split(';', StringSplitOptions.RemoveEmptyEntries);
    private eState mPerformed;

    public string sku => row.Sku;
    public string resetTag => row.ResetTag;

    public bool Check(Scene scene) => mPerformed != eState.Performed
        && conditions.TrueForAll(condition => condition.Check(scene))
        && Array.TrueForAll(needs, need => scene.BattleEvents.Exists(other => other.sku == need && other.mPerformed == eState.Performed));

    public void Perform(Scene scene)
    {
        foreach (var action in actions) action.Perform(scene);
        mPerformed = eState.Performing;
    }

    public bool IsDone(Scene scene)
    {
        if (mPerformed != eState.Performing) return true;
        if (!actions.TrueForAll(action => action.IsDone(scene))) return false;
        mPerformed = eState.Performed;
        return true;
    }

    public void Reset() => mPerformed = eState.Waiting;

    /// <summary>"word:parameter" with ";" between the entries.</summary>
    private static List<T> Read<T>(string text, Func<string, string, T?> make) where T : class
    {
        var made = new List<T>();
        foreach (var entry in text.Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            var pieces = entry.Split(':');
            if (make(pieces[0], pieces.Length > 1 ? pieces[1].Split(',')[0] : "") is { } one) made.Add(one);
            else World.Current.Log.Warning($"Battle events know no \"{pieces[0]}\".");
        }
        return made;
    }
}
