namespace Stonewake.Game.Creatures;

/// <summary>How stats are shown: name, icon, and what stands before and behind their values.</summary>
public sealed class StatsManager
{
    /// <param name="Multiplier">The shown value is so many times the real one.</param>
    public sealed record UIData(string StatName, string TID, float Multiplier, string RawSuffix, string Icon)
    {
        public string CompleteTID => TID + "_COMPLETE";
        public string Suffix => RawSuffix.Replace("%", TranslationsManager.Instance.get("TID_PERCENT"));
    }

    private ContentData<List<UIData>> mRuneUIData = null!, mCreatureUIData = null!;

    public static StatsManager Instance => SingletonManager.Get<StatsManager>();

    public UIData? getRuneStatByName(string name) => mRuneUIData.Data.Find(stat => stat.StatName == name);
    public UIData? getCreatureStatByName(string name) => mCreatureUIData.Data.Find(stat => stat.StatName == name);

    public void addContentCategories()
    {
        mRuneUIData = GameContentManager.Instance.addContent<List<UIData>>(
            static (string category, ref List<UIData> content) => content = Read(category, needsIcon: false), "Content/statsUIDataDefinitions");
        mCreatureUIData = GameContentManager.Instance.addContent<List<UIData>>(
            static (string category, ref List<UIData> content) => content = Read(category, needsIcon: true), "Content/creatureStatsUIDataDefinitions");
    }

    private static List<UIData> Read(string category, bool needsIcon) =>
        [.. DefinitionsManager.SharedInstance.GetDefinitionsList(category)
            .Where(row => row.Has("statName") && row.Has("tid") && row.Has("multiplier") && (row.Has("icon") || !needsIcon))
            .Select(static row => new UIData(row.Get("statName"), row.Get("tid"), row.GetAsFloat("multiplier", 1), row.Get("suffix"), row.Get("icon")))];
}
