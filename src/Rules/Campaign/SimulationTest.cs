using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Campaign;

/// <summary>A team for the balancing tool. The one called "allies" meets all the others.</summary>
/// <param name="Creatures">Their skus.</param>
[Table("balancingDefinitions")]
public sealed record SimulationTest(string Sku, [Column("creature#Sku"), Numbered(1)] IReadOnlyList<string> Creatures)
{
    public const string Allies = "allies";
}
