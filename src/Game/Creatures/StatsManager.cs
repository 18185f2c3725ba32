namespace Stonewake.Game.Creatures;

/// <summary>How stats are shown: name, icon, and what stands before and behind their values.</summary>
public sealed class StatsManager
{
    /// <param name="Multiplier">The shown value is so many times the real one.</param>
    [Table("statsUIDataDefinitions", "creatureStatsUIDataDefinitions")]
    public sealed record UIData(string StatName, [Column("tid")] string TID, [WhenEmpty(1)] float Multiplier,
        [Names("UI/Assets/Icons/{0}")] string Icon = "", [Column("suffix")] string RawSuffix = "")
    {
        public string CompleteTID => TID + "_COMPLETE";

        /// <summary>A percent sign stands where the player's language puts it.</summary>
        public string With(string value) => RawSuffix == "%" ? TranslationsManager.Instance.get("TID_PERCENTAGE", value) : value + RawSuffix;
    }

    private ContentData<List<UIData>> mRuneUIData = null!, mCreatureUIData = null!;

    public static StatsManager Instance => SingletonManager.Get<StatsManager>();

    public UIData? getRuneStatByName(string name) => mRuneUIData.Data.Find(stat => stat.StatName == name);
    public UIData? getCreatureStatByName(string name) => mCreatureUIData.Data.Find(stat => stat.StatName == name);

    public void addContentCategories()
    {
        mRuneUIData = GameContentManager.Instance.addContent<List<UIData>>(Fill, "Content/statsUIDataDefinitions");
        mCreatureUIData = GameContentManager.Instance.addContent<List<UIData>>(Fill, "Content/creatureStatsUIDataDefinitions");
    }

    private static void Fill(string category, ref List<UIData> content) => content = [.. DefinitionsManager.SharedInstance.Records<UIData>(category)];
}
