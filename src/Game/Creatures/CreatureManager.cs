namespace Stonewake.Game.Creatures;

/// <summary>The creatures of the world and those of the player.</summary>
public sealed partial class CreatureManager
{
    public static CreatureManager Instance => SingletonManager.Get<CreatureManager>();

    /// <summary>The player's creature with this id, else the template with this sku.</summary>
    public CreatureData? get(string? key) => throw new NotImplementedException();
    public CreatureData? getCloned(string? key) => throw new NotImplementedException();
    public CreatureData? cloneFromBase(string? sku) => throw new NotImplementedException();
    public bool isObtained(string? id) => throw new NotImplementedException();
    public List<CreatureData> getCreaturesByMorphSku(string morphSku) => throw new NotImplementedException();
    public string FindBaseEvolutionFast(string key, bool top) => throw new NotImplementedException();
    public List<string> autoSelectFromBase(int count) => throw new NotImplementedException();
}
