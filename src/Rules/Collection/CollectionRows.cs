using System.Globalization;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Collection;

/// <summary>What selling a creature gives.</summary>
[Table("sellingCreatureDefinitions")]
public sealed record CreatureSale(string Sku, string Element, int Rank, string Reward);

/// <param name="StartDate">Of its sale, like "24/12/2026 0:00:00". Empty for always.</param>
[Table("creaturesSkinsDefinitions")]
public sealed record Skin(string Sku, [Separated(';')] IReadOnlyList<string> CreatureSku,
    string Price, string Prefab = "", string Tid = "", string StartDate = "", string ExpirationDate = "")
{
    public DateTime? Begins => Date(StartDate);
    public DateTime? Ends => Date(ExpirationDate);

    public bool IsOnSale(DateTime now) => !(now <= Begins) && !(now >= Ends);

    private static DateTime? Date(string text) =>
        DateTime.TryParseExact(text, "d/M/yyyy H:m:s", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;
}

/// <summary>Something to say about a creature.</summary>
[Table("wikiFieldsDefinitions")]
public sealed record TField(string Sku, string Section, string Field, string Tid, [Names("UI/Assets/Icons/{0}")] string Icon = "");

public enum eSection { gameArea, glyphSet, playerExperience }

/// <summary>What fields are about.</summary>
/// <param name="Points">How many of its fields one player may name.</param>
[Table("wikiSectionsDefinitions")]
public sealed record TSection(string Sku, eSection Section, int Points);
