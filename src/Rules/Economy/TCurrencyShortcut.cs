using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Economy;

/// <summary>Where more of a good is found.</summary>
/// <param name="Type">The good, as rewards name it.</param>
/// <param name="Shortcut">Ways there, each with a text and a picture.</param>
/// <param name="InventoryScale">Of its picture in the bag. A good without it has no ways.</param>
[Table("currencyItemDefinitions")]
public sealed record TCurrencyShortcut(string Sku, string Type, [Numbered(0)] IReadOnlyList<string> Shortcut,
    [Numbered(0)] IReadOnlyList<string> TidShortcut, [Numbered(0)] IReadOnlyList<string> Image, float InventoryScale = 0)
{
    /// <summary>A way without its text or picture ends the list.</summary>
    public IEnumerable<(string Shortcut, string TID, string Image)> Ways => Shortcut.Zip(TidShortcut, Image);

    public static TCurrencyShortcut? getCurrencyChortcutsByType(Table<TCurrencyShortcut> goods, string type) => goods.FirstOrDefault(good => good.Type == type && good.InventoryScale > 0);
}
