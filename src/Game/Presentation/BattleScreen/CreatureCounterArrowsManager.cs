namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The pictures that tell how well a spell would go against a unit.</summary>
public sealed class CreatureCounterArrowsManager
{
    public enum eCounterType { E_GOOD, E_BAD, E_NEUTRAL, E_HEAL, E_NONE }

    [Table("counterIconsDefinitions")]
    private sealed record Arrow(string Name, [Names("UI/Prefabs/InGame/CounterArrows Items/{0}")] string Icon);

    private ContentData<Dictionary<eCounterType, string>> mValues = null!;

    public static CreatureCounterArrowsManager Instance => SingletonManager.Get<CreatureCounterArrowsManager>();

    public void addContentCategories() =>
        mValues = GameContentManager.Instance.addContent<Dictionary<eCounterType, string>>(Fill, "Content/counterIconsDefinitions");

    /// <summary>An empty text for a type without a picture.</summary>
    public string getIcon(eCounterType type) => mValues.Data.GetValueOrDefault(type) ?? "";

    public Sprite? getPicture(eCounterType type) => World.Current.Assets.Load<Sprite>("UI/Prefabs/InGame/CounterArrows Items/" + getIcon(type));

    private static void Fill(string category, ref Dictionary<eCounterType, string> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<Arrow>(category))
            if (Enum.TryParse<eCounterType>("E_" + row.Name, ignoreCase: true, out var type)) content[type] = row.Icon;
    }
}
