namespace Stonewake.Game.Avatars;

/// <summary>The schools of magic, to one of which the player belongs.</summary>
public sealed class MagicHouseManager
{
    public sealed record TMagicHouse(string Sku, string Name, string UIImage, string Icon, Colour RaysColor, Colour ChargeColor, Colour IconColor)
    {
        public string TID => Name is "anima" or "chimera" or "materia" ? "TID_HOUSE_" + Name.ToUpperInvariant() : "";
        public string TIDMayus => TID == "" ? "" : TID + "_MAYUS";
    }

    private ContentData<OrderedDictionary<string, TMagicHouse>> mMagicHouses = null!;

    public static MagicHouseManager Instance => SingletonManager.Get<MagicHouseManager>();

    public int CountMagicHouses => mMagicHouses.Data.Count;

    public void addContentCategories() =>
        mMagicHouses = GameContentManager.Instance.addContent<OrderedDictionary<string, TMagicHouse>>(Fill, "Content/magicHousesDefinitions");

    public TMagicHouse? getMagicHouseAt(int index) => mMagicHouses.Data.Values.ElementAtOrDefault(index);
    public TMagicHouse? getMagicHouse(string sku) => mMagicHouses.Data.GetValueOrDefault(sku);
    public string getMagicHouseTIDByName(string name) => mMagicHouses.Data.Values.FirstOrDefault(house => house.Name == name)?.TID ?? "";
    public bool isMagicHouseValid(string name) => mMagicHouses.Data.Values.Any(house => house.Name == name);
    public List<string> getMagicHouseNames() => [.. mMagicHouses.Data.Values.Select(static house => house.Name)];

    /// <summary>"model_anima_01" without its house.</summary>
    public string RemoveMagicHouseNames(string text) => getMagicHouseNames().Aggregate(text, static (rest, name) => rest.Replace($"_{name}_", ""));

    private static void Fill(string category, ref OrderedDictionary<string, TMagicHouse> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<MagicHouse>(category))
            content.Add(row.Sku,
                new TMagicHouse(row.Sku, row.Name, row.Image, "UI/Assets/Icons/icon-" + row.Icon,
                    Read(row.RaysColor), Read(row.ChargeColor), Read(row.IconColor)));
    }

    private static Colour Read(string text) => Colour.TryParse(text, out var colour) ? colour with { A = 1 } : Colour.White;
}
