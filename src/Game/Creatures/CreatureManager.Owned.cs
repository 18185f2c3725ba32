namespace Stonewake.Game.Creatures;

public sealed partial class CreatureManager
{
    /// <summary>The player's creatures by their ids, as the server describes them.</summary>
    private readonly Dictionary<string, JsonObject> owned = [];

    public CreatureManager() => IDManager.Instance.setOwned(IDManager.eKeyType.E_CREATURES, () => owned.Keys);

    public IReadOnlyDictionary<string, JsonObject> Owned => owned;

    public int countBaseObtained(string sku) => owned.Values.Count(creature => creature.Text("sku").Replace("b", "") == sku.Replace("b", ""));
    public void addCreature(string id, string sku, bool addToNewCreatures) => owned[id] = new() { ["id"] = id, ["sku"] = sku };
    public void removeCreature(string id) => owned.Remove(id);

    public void loadPersistence(JsonObject whole)
    {
        owned.Clear();
        foreach (var creature in whole.Items("creatures") ?? [])
            if (creature is JsonObject record) owned[creature.Text("id")] = (JsonObject)record.DeepClone();
    }
}
