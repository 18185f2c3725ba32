namespace Stonewake.Game.Creatures;

/// <summary>The elements, classes and types of creatures, in the order of their tables.</summary>
public sealed partial class CreatureConfigurationsManager
{
    [Table("typesDefinitions")]
    private sealed record Kind(string Name);

    [Table("classesDefinitions")]
    public sealed record SingleClass(string Name, string CardIcon = "", string LifeBarIcon = "");

    private ContentData<List<string>> mTypes = null!;
    private ContentData<OrderedDictionary<string, SingleClass>> mClasses = null!;
    private ContentData<OrderedDictionary<string, SingleElement>> mElements = null!;

    public static CreatureConfigurationsManager Instance => SingletonManager.Get<CreatureConfigurationsManager>();

    public int CountTypes => mTypes.Data.Count;
    public int CountClasses => mClasses.Data.Count;
    public int CountElements => mElements.Data.Count;

    public string getTypeAt(int index) => mTypes.Data.ElementAtOrDefault(index) ?? "";
    public string getClassAt(int index) => mClasses.Data.Keys.ElementAtOrDefault(index) ?? "";
    public string getElementNameAt(int index) => mElements.Data.Keys.ElementAtOrDefault(index) ?? "";
    public int getIndexElementByName(string element) => mElements.Data.IndexOf(element);

    public SingleClass? getClass(string name) => mClasses.Data.GetValueOrDefault(name);
    public SingleElement? getElement(string name) => mElements.Data.GetValueOrDefault(name);
    public bool isTypeValid(string name) => mTypes.Data.Contains(name);
    public bool isClassValid(string name) => mClasses.Data.ContainsKey(name);
    public bool isElementValid(string name) => mElements.Data.ContainsKey(name);

    /// <summary>In the order of the table; unknown elements come first.</summary>
    public int compareElements(string left, string right) => getIndexElementByName(left).CompareTo(getIndexElementByName(right));

    /// <summary>"spell_fire_01" without its element.</summary>
    public string RemoveElementNames(string text) => mElements.Data.Keys.Aggregate(text, static (rest, element) => rest.Replace($"_{element}_", ""));

    /// <summary>"ELEMENT_FIRE" is how models name "fire"; other texts stay.</summary>
    public static string GetRelatedElement(string name) =>
        name is "ELEMENT_FIRE" or "ELEMENT_WATER" or "ELEMENT_AIR" or "ELEMENT_EARTH" or "ELEMENT_LIGHT" or "ELEMENT_DARK"
            ? name[8..].ToLowerInvariant()
            : name;

    public void addContentCategories()
    {
        mTypes = GameContentManager.Instance.addContent<List<string>>(FillTypes, "Content/typesDefinitions");
        mClasses = GameContentManager.Instance.addContent<OrderedDictionary<string, SingleClass>>(FillClasses, "Content/classesDefinitions");
        mElements = GameContentManager.Instance.addContent<OrderedDictionary<string, SingleElement>>(FillElements, "Content/elementsDefinitions");
    }

    private static void FillTypes(string category, ref List<string> content) =>
        content = [.. DefinitionsManager.SharedInstance.Records<Kind>(category).Select(static row => row.Name).Distinct()];

    private static void FillClasses(string category, ref OrderedDictionary<string, SingleClass> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<SingleClass>(category)) content.TryAdd(row.Name, row);
    }

    private static void FillElements(string category, ref OrderedDictionary<string, SingleElement> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<ElementRow>(category))
            if (row.Enabled) content.TryAdd(row.Name, new SingleElement(row));
    }
}
