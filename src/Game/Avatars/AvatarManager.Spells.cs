namespace Stonewake.Game.Avatars;

/// <summary>What the avatar casts.</summary>
public sealed partial class AvatarManager
{
    /// <summary>The player's spell.</summary>
    public AvatarSpell? getSpell() => getSpell(HouseSku);

    /// <summary>A new spell of a house; none for a house without one.</summary>
    /// <param name="bought">Skus of nodes in an opponent's tree; the player's own when none are named.</param>
    public AvatarSpell? getSpell(string house, IReadOnlyCollection<string>? bought = null) =>
        Table<TAvatarBaseSpell>().FirstOrDefault(spell => spell.MagicHouse == house) is { } spell
            ? new AvatarSpell(spell, (bought is null ? getAppliedByMagicHouse(house) : Nodes.Where(node => bought.Contains(node.Sku))).OrderBy(static node => node.Column))
            : null;
}
