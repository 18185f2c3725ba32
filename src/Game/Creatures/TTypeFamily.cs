namespace Stonewake.Game.Creatures;

/// <summary>Creatures that can feed each other's heroic stars.</summary>
public sealed class TTypeFamily(IEnumerable<CreatureData> creatures)
{
    /// <summary>These feed everybody's.</summary>
    public const string HEROIC_STRING = "heroic";

    private readonly Dictionary<string, List<string>> mFamilySkus = creatures.Where(static creature => creature.CreatureType != "")
        .GroupBy(static creature => creature.Family, static creature => creature.Sku)
        .ToDictionary(static family => family.Key, static family => family.ToList());

    /// <summary>None if no creature is of that family.</summary>
    public List<string>? Of(string family) => mFamilySkus.GetValueOrDefault(family);
}
