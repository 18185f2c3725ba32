using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.City;

/// <summary>Where the town sends a team of creatures, for how long, and what they bring home.</summary>
[Table("questMissionsDefinitions")]
public sealed record TMission(string Sku, string Title, string Description, [WhenEmpty(1)] int Seconds, [Column("sc")] int SC,
    [Column("hc")] int HC, int Energy, [Column("pvp_energy")] int PVPEnergy, double XpBonus, [Names("UI/Assets/Provisional/{0}")] string IconPath)
{
    /// <summary>Creatures in a team.</summary>
    public const int TeamSize = 3;

    public IEnumerable<(string Good, int Amount)> Loot =>
        new[]
        {
            (Good: "hc", Amount: HC), (Good: "sc", Amount: SC), (Good: "energy", Amount: Energy), (Good: "pvpEnergy", Amount: PVPEnergy)
        }.Where(static heap => heap.Amount > 0);
}
