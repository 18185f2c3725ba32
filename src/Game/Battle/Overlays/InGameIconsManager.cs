namespace Stonewake.Game.Battle.Overlays;

/// <summary>Icons and texts of the battle effects, by effect keyword.</summary>
public sealed class InGameIconsManager
{
    public const string Folder = "UI/Prefabs/InGame/Icons Items/";

    private static readonly string[] Needed = ["spell", "icon", "buff", "tidTitle", "tidDesc"];

    /// <summary>File names of the large and of the small image.</summary>
    public sealed record TIconInfo(string Ingredient, bool IsBuff, string Icon, string IconBattle);
    public sealed record TIngredientTid(string IngredientTitleTID, string IngredientDescriptionTID);

    private ContentData<OrderedDictionary<string, TIconInfo>> icons = null!;
    private ContentData<Dictionary<string, TIngredientTid>> texts = null!;

    public static InGameIconsManager Instance => SingletonManager.Get<InGameIconsManager>();

    public void addContentCategories()
    {
        icons = GameContentManager.Instance.addContent<OrderedDictionary<string, TIconInfo>>(FillIcons, "Content/spellIconsDefinitions");
        texts = GameContentManager.Instance.addContent<Dictionary<string, TIngredientTid>>(FillTexts, "Content/spellTidsDefinitions");
    }

    public TIconInfo? getBySpell(string spell) => icons.Data.GetValueOrDefault(spell);
    public List<TIconInfo> getBuffs() => icons is null ? [] : [.. icons.Data.Values.Where(icon => icon.IsBuff)];
    public List<TIconInfo> getDebuffs() => icons is null ? [] : [.. icons.Data.Values.Where(icon => !icon.IsBuff)];
    public string getTitleTid(string ingredient) => texts.Data.GetValueOrDefault(ingredient)?.IngredientTitleTID ?? "TID_TITLE_MISSING_FOR_" + ingredient;
    public string getDescTid(string ingredient) => texts.Data.GetValueOrDefault(ingredient)?.IngredientDescriptionTID ?? "TID_DESC_MISSING_FOR_" + ingredient;

    private static void FillIcons(string category, ref OrderedDictionary<string, TIconInfo> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
            if (Array.TrueForAll(Needed, row.Has))
                content[row.Get("spell")] = new TIconInfo(row.Get("spell"), row.GetAsBool("buff"), row.Get("icon"), row.Get("iconBattle"));
    }

    private static void FillTexts(string category, ref Dictionary<string, TIngredientTid> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
            content[row.Get("spell")] = new TIngredientTid(row.Get("tidTitle"), row.Get("tidDesc"));
    }
}
