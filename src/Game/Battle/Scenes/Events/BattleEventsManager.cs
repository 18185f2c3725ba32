namespace Stonewake.Game.Battle.Scenes.Events;

/// <summary>Scripted turns of a battle: what a boss does when it is nearly beaten.</summary>
public sealed class BattleEventsManager
{
    private ContentData<List<TBattleEvent>> events = null!;

    public static BattleEventsManager Instance => SingletonManager.Get<BattleEventsManager>();

    public void addContentCategories() => events = GameContentManager.Instance.addContent(
        static (string category, ref List<TBattleEvent> content) => content = [.. DefinitionsManager.SharedInstance.Records<TBattleEvent>(category)],
        "Content/battleEventsDefinitions");

    /// <summary>New events of these groups, in the order of the table.</summary>
    public List<BattleEvent> GetBattleEvents(string[] groups) =>
        [.. events.Data.Where(row => groups.Contains(row.Group)).Select(static row => new BattleEvent(row))];
}
