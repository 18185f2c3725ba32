namespace Stonewake.Game.Dungeons;

/// <summary>The Endless Stair.</summary>
public sealed class TowerOfEternityManager
{
    private ContentData<TSingleTypeEncapsulator<float>> mMultipliers = null!;

    public static TowerOfEternityManager Instance => SingletonManager.Get<TowerOfEternityManager>();

    /// <summary>The level that the player climbs next.</summary>
    public int Current { get; set; } = 1;

    /// <summary>Highest speed multiplier of an enemy there.</summary>
    public float MaxCreatureSpeed => mMultipliers.Data.Data;

    public void addContentCategories() =>
        mMultipliers = GameContentManager.Instance.addContent<TSingleTypeEncapsulator<float>>(Fill, "Content/infiniteTowerMultipliersDefinitions");

    public void update() { }

    private static void Fill(string category, ref TSingleTypeEncapsulator<float> content) => content = new(
        DefinitionsManager.SharedInstance.GetDefinitionsList(category).LastOrDefault(row => row.Has("maxSpd"))?.GetAsFloat("maxSpd", float.MaxValue) ?? float.MaxValue);
}
