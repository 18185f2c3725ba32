namespace Stonewake.Game.Battle.Scenes;

/// <summary>How much faster each level of the battle speed is.</summary>
public sealed class SpeedMultiplierManager
{
    [Table("speedMultiplierDefinitions")]
    private sealed record Speed([WhenEmpty(1)] float Multiplier);

    private ContentData<List<float>> values = null!;

    public static SpeedMultiplierManager Instance => SingletonManager.Get<SpeedMultiplierManager>();

    public int Count => values.Data.Count;

    public void addContentCategories() => values = GameContentManager.Instance.addContent<List<float>>(Fill, "Content/speedMultiplierDefinitions");

    public float getMultiplierValueAt(int index) => values.Data.ElementAtOrDefault(index) is var value and > 0 ? value : 1;

    private static void Fill(string category, ref List<float> content) => content =
        [.. DefinitionsManager.SharedInstance.Records<Speed>(category).Select(static speed => speed.Multiplier)];
}
