namespace Stonewake.Game.Avatars;

/// <summary>What the avatar can do in a battle.</summary>
public sealed partial class AvatarManager
{
    private const float StrengthPerLevel = 0.1f;

    private ContentData<List<DefinitionNode>> mBasicSpells = null!, mFeatureUnlocks = null!;

    /// <summary>The school of magic; empty before the player has chosen one.</summary>
    public string HouseSku { get; set; } = "";

    /// <summary>What its blows are made of; the avatar of the enemy is no stronger.</summary>
    public float MinAttack => (GetLevelNode(Level)?.Attack ?? 0) * (1 + StrengthPerLevel * (Level - 1));

    /// <summary>A new spell of a house; none for a house without one.</summary>
    public AvatarSpell? getSpell(string house)
    {
        if (mBasicSpells.Data.Find(row => row.Get("magicHouse") == house) is not { } row) return null;
        var spell = new AvatarSpell(row);
        spell.configureIngredients(row.Get("parameters"), 0);
        return spell;
    }

    /// <summary>A feature that the table doesn't list is free.</summary>
    public bool IsFeatureObtained(string feature) => Level >= (mFeatureUnlocks.Data.Find(row => row.Get("feature") == feature)?.GetAsInt("unlockAt") ?? 0);

    private void addBattleCategories()
    {
        mBasicSpells = Rows("Content/avatarBasicSpellDefinitions");
        mFeatureUnlocks = Rows("Content/avatarFeatureUnlockDefinitions");
    }

    private static ContentData<List<DefinitionNode>> Rows(string file) => GameContentManager.Instance.addContent(
        static (string category, ref List<DefinitionNode> content) => content = [.. DefinitionsManager.SharedInstance.GetDefinitionsList(category)], file);
}
