/*
 * Builds the tooltip rows for build and wound points lazily, walking the spell's
 * OriginalSpellIngredients in order. An effect yields its cost rows first, build before wound, and
 * then at most one row for points it adds. Texts and icon paths are looked up while the caller
 * enumerates, so the singletons' content must be loaded by then.
 */
using System.Globalization;
using Charge = Stonewake.Game.Battle.Spells.SpellCost.Type;

namespace Stonewake.Game.Battle.Spells;

/// <summary>A line of a spell's tooltip about build or wound points: what an effect takes, or that it adds some.</summary>
/// <param name="Icon">Path of the picture.</param>
public readonly record struct ChargeRow(string Text, string Icon, bool Adds)
{
    public static IEnumerable<ChargeRow> CreateBuildWoundIconsForTooltip(Spell spell)
    {
        for (var i = 0; i < spell.OriginalSpellIngredients.Count; i++)
        {
            var effect = spell.OriginalSpellIngredients[i];
            // The cost is asked by the effect's place i, so the loop must keep the original order.
            // A cost of 0 gives no row; 2 build and 1 wound points give two.
            foreach (var type in (Charge[])[Charge.BUILD, Charge.WOUND])
                if (spell.getCostPointsForIngredient(type, i) is > 0 and var points)
                    yield return new ChargeRow(
                        Texts.get("TID_TOOLTIP_SPELL_CLEAR_X", points.ToString(CultureInfo.InvariantCulture))
                            + "\n" + Texts.get("TID_TOOLTIP_SPELL_CAST_X", Title(effect.Name)),
                        IconOf(type), false);
            if (effect.Type is ISpellIngredient.eType.E_BUILD or ISpellIngredient.eType.E_WOUND)
                yield return new ChargeRow(Texts.get("TID_TOOLTIP_SPELL_ADD_X", Title(effect.Name)),
                    IconOf(effect.Type == ISpellIngredient.eType.E_BUILD ? Charge.BUILD : Charge.WOUND), true);
        }
    }

    private static TranslationsManager Texts => TranslationsManager.Instance;
    private static string Title(string effect) => Texts.get(InGameIconsManager.Instance.getTitleTid(effect));
    private static string IconOf(Charge type) => InGameIconsManager.Folder + (type == Charge.BUILD ? "icon-charges-build-menus" : "icon-charges-wound-menus");
}
