namespace Stonewake.Game.Avatars;

/// <summary>What the avatar casts.</summary>
public sealed partial class AvatarManager
{
    private sealed record TAvatarBaseSpell(string MagicHouseSku, AvatarSpell Spell);

    private ContentData<List<TAvatarBaseSpell>>? mBasicSpells;

    /// <summary>The player's spell.</summary>
    public AvatarSpell? getSpell() => getSpell(HouseSku);

    /// <summary>A new spell of a house; none for a house without one.</summary>
    /// <param name="bought">Skus of nodes in an opponent's tree; the player's own when none are named.</param>
    public AvatarSpell? getSpell(string house, IReadOnlyCollection<string>? bought = null) =>
        mBasicSpells?.Data.Find(row => row.MagicHouseSku == house)?.Spell.With([.. (bought is null ? AppliedIn(house) : Nodes.FindAll(node => bought.Contains(node.Sku))).OrderBy(static node => node.Column)]);

    private void addSpellCategories() => mBasicSpells = Rows("avatarBasicSpellDefinitions", static row => row.Has("image") && row.Has("TID") ? new TAvatarBaseSpell(row.Get("magicHouse"), new AvatarSpell(row)) : null);
}
