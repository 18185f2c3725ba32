/*
 * Looks up the icon and the text keys of a battle effect by its keyword. addContentCategories
 * registers two tables with GameContentManager, which fills them through FillIcons and FillTexts;
 * the lookups then read the Data of each. It has to run before getBySpell, getTitleTid or
 * getDescTid, while the buff and debuff lists can be asked for earlier.
 */
namespace Stonewake.Game.Battle.Spells;

/// <summary>Icons and texts of the battle effects, by effect keyword.</summary>
public sealed class InGameIconsManager
{
    public const string Folder = "UI/Prefabs/InGame/Icons Items/";

    /// <summary>File names of the large and of the small image.</summary>
    [Table("spellIconsDefinitions")]
    public sealed record TIconInfo([Column("spell"), Names("effect")] string Ingredient, [Column("buff")] bool IsBuff,
        [Names("UI/Prefabs/InGame/Icons Items/{0}")] string Icon, string TidTitle, string TidDesc,
        [Names("UI/Prefabs/InGame/Icons Items/{0}")] string IconBattle = "");

    [Table("spellTidsDefinitions")]
    public sealed record TIngredientTid([Column("spell"), Names("effect")] string Ingredient,
        [Column("tidTitle")] string IngredientTitleTID = "", [Column("tidDesc")] string IngredientDescriptionTID = "");

    /// <summary>
    /// Ordered, so that getBuffs and getDebuffs list the icons in the order of the table.
    /// </summary>
    private ContentData<OrderedDictionary<string, TIconInfo>> icons = null!;
    private ContentData<Dictionary<string, TIngredientTid>> texts = null!;

    public static InGameIconsManager Instance => SingletonManager.Get<InGameIconsManager>();

    public void addContentCategories()
    {
        icons = GameContentManager.Instance.addContent<OrderedDictionary<string, TIconInfo>>(FillIcons, "Content/spellIconsDefinitions");
        texts = GameContentManager.Instance.addContent<Dictionary<string, TIngredientTid>>(FillTexts, "Content/spellTidsDefinitions");
    }

    public TIconInfo? getBySpell(string spell) => icons.Data.GetValueOrDefault(spell);
    /// <summary>
    /// Before addContentCategories has run the field is still null, and the list is empty instead
    /// of the call failing.
    /// </summary>
    public List<TIconInfo> getBuffs() => icons is null ? [] : [.. icons.Data.Values.Where(icon => icon.IsBuff)];
    public List<TIconInfo> getDebuffs() => icons is null ? [] : [.. icons.Data.Values.Where(icon => !icon.IsBuff)];
    /// <summary>
    /// The fallback names the keyword, so a gap shows up on screen: "foo" without a row gives
    /// "TID_TITLE_MISSING_FOR_foo". An empty title in an existing row is returned as it is.
    /// </summary>
    public string getTitleTid(string ingredient) => texts.Data.GetValueOrDefault(ingredient)?.IngredientTitleTID ?? "TID_TITLE_MISSING_FOR_" + ingredient;
    public string getDescTid(string ingredient) => texts.Data.GetValueOrDefault(ingredient)?.IngredientDescriptionTID ?? "TID_DESC_MISSING_FOR_" + ingredient;

    private static void FillIcons(string category, ref OrderedDictionary<string, TIconInfo> content)
    {
        content = [];
        // When a keyword comes twice, the later row replaces the earlier one but keeps its place
        // in the order.
        foreach (var row in DefinitionsManager.SharedInstance.Records<TIconInfo>(category)) content[row.Ingredient] = row;
    }

    private static void FillTexts(string category, ref Dictionary<string, TIngredientTid> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<TIngredientTid>(category)) content[row.Ingredient] = row;
    }
}
