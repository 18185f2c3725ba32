/*
 * Pairs a kind of exception with its values; StrToType gives TYPE_NONE for null and for words it
 * doesn't list, capitalised ones included.
 */
namespace Stonewake.Game.Battle.Spells;

public partial class Spell
{
    /// <summary>Whom an effect spares.</summary>
    public readonly record struct SpellException(int type, string[] value)
    {
        public const int TYPE_NONE = 0, TYPE_CREATURE = 1, TYPE_ELEMENT = 2, TYPE_TAG = 3;

        public static int StrToType(string? text) => text switch { "creature" => TYPE_CREATURE, "element" => TYPE_ELEMENT, "tag" => TYPE_TAG, _ => TYPE_NONE };
    }
}
