using static Stonewake.Game.Creatures.EvolveItemsManager;

namespace Stonewake.Game.Creatures;

/// <summary>Texts and pictures of what evolution needs.</summary>
public static class EvolveItemNames
{
    private const string Folder = "UI/Assets/Evolution Items/";

    extension(EvolveItemsManager items)
    {
        public string getTIDByTypeAndSize(TEvolveItem.eType type, TEvolveItem.eSize size) => "TID_EVOLVE_ITEM_" + Last(type) + "_" + Last(size);
        public string getTIDBySize(TEvolveItem.eSize size, bool plural) => $"TID_{Last(size)}_EVOLUTION_ITEM_{Number(plural)}";
        public string getIconForSku(string sku) =>
            items.getItem(sku) is { } item ? Folder + item.TypeStr + (item.Size == TEvolveItem.eSize.E_BIG ? "-large" : "-small") : "";

        public string getBookTID(bool plural) => "TID_BOOK_" + Number(plural);
        public string getLightBookTID(bool plural) => "TID_LIGHT_BOOK_" + Number(plural);
        public string getDarkBookTID(bool plural) => "TID_DARK_BOOK_" + Number(plural);
        public string getIconForBook() => Folder + "book";
        public string getIconForLightBook() => Folder + "bookLight";
        public string getIconForDarkBook() => Folder + "bookDark";
    }

    private static string Number(bool plural) => plural ? "PLURAL" : "SINGULAR";

    /// <summary>FIRE for E_FIRE.</summary>
    private static string Last(Enum value) => value.ToString()[2..];
}
