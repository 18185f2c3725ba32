namespace Stonewake.Game.Presentation.AnimatedObjects;

/// <param name="AnimationPath">Of its template below "Scene/Objects/".</param>
[Table("animatedObjectsDefinitions")]
public sealed record AnimatedObjectData(string Sku, [Column("animation")] string AnimationPath)
{
    public string FileName => AnimationPath.Split('/') is [_, var name] ? name : AnimationPath;
}

/// <summary>The things that play actions, by their skus.</summary>
public sealed class AnimatedObjectCollectionManager
{
    private ContentData<OrderedDictionary<string, AnimatedObjectData>> mObjects = null!;

    public static AnimatedObjectCollectionManager Instance => SingletonManager.Get<AnimatedObjectCollectionManager>();

    public int Count => mObjects.Data.Count;

    public void addContentCategories() =>
        mObjects = GameContentManager.Instance.addContent<OrderedDictionary<string, AnimatedObjectData>>(Fill, "Content/animatedObjectsDefinitions");

    public bool exists(string sku) => mObjects.Data.ContainsKey(sku);
    public AnimatedObjectData? get(string sku) => mObjects.Data.GetValueOrDefault(sku);
    public AnimatedObjectData? getAt(int index) => mObjects.Data.Values.ElementAtOrDefault(index);

    private static void Fill(string category, ref OrderedDictionary<string, AnimatedObjectData> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<AnimatedObjectData>(category)) content[row.Sku] = row;
    }
}
