using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Creatures;

/// <summary>The templates of one content table, in the order of the table, with their families.</summary>
public sealed class TCreaturesManagement
{
    public TCreaturesManagement(IEnumerable<CreatureData> creatures)
    {
        foreach (var creature in creatures) Creatures.Add(creature.Sku, creature);
        CreaturesByAnimation = Creatures.Values
            .OrderBy(static creature => CreatureConfigurationsManager.Instance.getIndexElementByName(creature.Element))
            .ToLookup(static creature => creature.AnimationPath);
        CreaturesByMorphSku = Creatures.Values.Where(static creature => creature.MorphSku != "").ToLookup(static creature => creature.MorphSku);
        Evolutions = new EvolutionTree(Creatures.Select(static entry => (entry.Key, entry.Value.EvolutionSku)));
        Families = new TTypeFamily(Creatures.Values);
    }

    public OrderedDictionary<string, CreatureData> Creatures { get; } = [];
    public EvolutionTree Evolutions { get; }
    public TTypeFamily Families { get; }
    public ILookup<string, CreatureData> CreaturesByAnimation { get; }
    public ILookup<string, CreatureData> CreaturesByMorphSku { get; }

    public CreatureData? get(string sku) => Creatures.GetValueOrDefault(sku);
}
