using System.Globalization;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Avatars;

/// <summary>One purchase in the tree of a magic house. Purchases at the same position follow each other.</summary>
/// <param name="Position">The column, which is a step of the tree, and the row, which is one of the ways to take there: "2,1".</param>
public record SpellNode(string Sku, string Position, string MagicHouseSku)
{
    public SpellNode(DefinitionNode row) : this(row.sku, row.Get("position"), row.Get("magicHouse"))
    {
    }

    public int Column { get; } = Part(Position, 0);
    public int Row { get; } = Part(Position, 1);

    /// <summary>Whatever is no position stands at 0, where no step leads.</summary>
    private static int Part(string position, int index) =>
        position.Split(',') is { Length: 2 } parts && int.TryParse(parts[index], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
