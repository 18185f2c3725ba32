/*
 * Keeps the effects of a consequence as plain parts and builds ingredients from them at the first
 * payment, once for creatures and once for avatars. payConsequence runs twins of these through
 * CharacterHitManager, so the cached ones serve later payments too. Icons are gathered in the
 * constructor, as they need no ingredient.
 */
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Effects that follow a spell. They can't be resisted.</summary>
public sealed class SpellConsequence
{
    public readonly record struct TSpellConsequencePart(string effect, string param, string target);

    private readonly List<TSpellConsequencePart> mParts = [];
    private readonly List<string> mBuffIcons = [];

    /// <summary>Of creatures, and of avatars.</summary>
    private readonly List<ISpellIngredient>?[] effects = new List<ISpellIngredient>?[2];

    public SpellConsequence(SpellConsequenceRow row)
    {
        foreach (var effect in row.Effects)
        {
            mParts.Add(new(effect.Effect, effect.Params, effect.Target));
            if (InGameIconsManager.Instance.getBySpell(effect.Effect) is { } icon) mBuffIcons.Add(InGameIconsManager.Folder + icon.Icon);
        }
    }

    public IReadOnlyList<string> getBuffIcons() => mBuffIcons;

    public void payConsequence(CharacterActions launcher, SceneObject target)
    {
        // Slot 1 is for avatars, slot 0 for creatures; Read runs while the slot is null.
        var read = effects[launcher.IsAvatar ? 1 : 0] ??= Read(launcher.IsAvatar);
        CharacterHitManager.Instance.Run(launcher, target, read.ConvertAll(static effect => effect.Twin()));
    }

    private List<ISpellIngredient> Read(bool asAvatar)
    {
        var read = new List<ISpellIngredient>();
        foreach (var part in mParts)
        {
            // A part that yields no ingredient is dropped, and the others still run.
            if (GetIngredient(part.effect, part.target, asAvatar, "", false, avoidAccRes: true) is not { } effect) continue;
            effect.configure(part.param, null);
            read.Add(effect);
        }
        return read;
    }
}
