/*
 * Finds the places between && marks in a translated text and puts numbers there. The public
 * methods differ in who answers: a spell, an aura or a single ingredient. They hand Fill the
 * position of the value's name and a function that returns the number as text, or null if it has
 * none. The ValueOf overloads pass the question from aura to spell to effect, and LimitOf answers
 * for the limits of conditions. A text whose places can't be used becomes the error mark with its
 * id.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using static Stonewake.Game.Battle.Spells.Spell;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Fills the numbers of spells, auras and effects into their descriptions, so that one text serves every level. A spell's text
/// names an effect and one of its values, like &amp;&amp;1,turns&amp;&amp;; an aura's names the part, the effect and the value.</summary>
public static partial class SpellTexts
{
    private const string Error = "!!ERROR!!";

    extension(TranslationsManager texts)
    {
        // A negative index passes the check, as it means the spell itself, and so does a place of
        // one word, which Fill rejects. An index that is no number reads as int.MaxValue and gives
        // the error text.
        public string SpellUpdatedTIDValue(Spell spell, string? tid = null)
        {
            tid ??= spell.DescriptionTID;
            // It speaks of an effect that the spell hasn't got.
            return Places(texts.get(tid)).Any(words => words.Length > 1 && Index(words[0]) >= spell.OriginalSpellIngredients.Count) ? $"{Error} {tid}"
                : Fill(texts, tid, 1, words => ValueOf(spell, Index(words[0]), words[1..]));
        }

        public string AuraUdatedTIDValue(Aura aura, string? tid = null)
        {
            tid ??= aura.DescriptionTID;
            // The effect's index is checked only where the part is a spell, since a part that is
            // an ingredient ignores it. An unknown part passes too, and Fill then shows the
            // value's name.
            return Places(texts.get(tid)).Any(words => words.Length > 2 && aura.GetIdxAsIngredientConfigured(Index(words[0])) is null
                && aura.GetIdxAsSpellConfigured(Index(words[0])) is { } spell && Index(words[1]) >= spell.OriginalSpellIngredients.Count)
                ? Error + tid
                : Fill(texts, tid, 2, words => ValueOf(aura, Index(words[0]), Index(words[1]), words[2]));
        }

        // The first word is required but not read, because the ingredient is already given.
        public string IngredientUpdatedTIDValue(ISpellIngredient ingredient, string tid) =>
            Fill(texts, tid, 1, words => ValueOf(ingredient, words[1]));
    }

    /// <summary>
    /// "&amp;&amp;1,turns&amp;&amp;" gives the words "1" and "turns".
    /// </summary>
    private static IEnumerable<string[]> Places(string text) => Place().Matches(text).Select(static match => match.Groups[1].Value.Split(','));

    /// <summary>A value that nobody knows shows as its name, so that it is seen in the game too.</summary>
    /// <param name="name">Which word of each place names the value.</param>
    private static string Fill(TranslationsManager texts, string tid, int name, Func<string[], string?> value)
    {
        var text = texts.get(tid);
        // One place with too few words spoils the whole text. This check must come first, because
        // the value functions index the words without looking at their number.
        if (Places(text).Any(words => words.Length <= name)) return Error + tid;
        // bend gets the text with the numbers already in it.
        return TranslationsManager.bend(Place().Replace(text, match =>
        {
            var words = match.Groups[1].Value.Split(',');
            // For "&&0,foo&&" the player sees "&foo&".
            return value(words) ?? $"&{words[name]}&";
        }));
    }

    private static string? ValueOf(Aura aura, int part, int index, string name)
    {
        // That of the part itself.
        if (index < 0 && name == "prob") return Share(aura.GetIdxProbability(part));
        // An ingredient answers alone, even with null; the aura's own limits are tried only for a
        // spell.
        if (aura.GetIdxAsIngredientConfigured(part) is { } gift) return ValueOf(gift, name);
        // The effect's answer goes first and the aura's limit for this part fills in. Only the
        // name is passed on, so values that need further words, such as probRandom, find no match.
        return aura.GetIdxAsSpellConfigured(part) is { } spell ? ValueOf(spell, index, [name]) ?? LimitOf(aura, part, name) : null;
    }

    /// <param name="words">The value, and for random casts which spell, which of its effects and which of its parameters.</param>
    private static string? ValueOf(Spell spell, int index, string[] words)
    {
        // Belongs to the scene, so it is answered before the index counts. Null without a scene or
        // with a negative rate.
        if (words[0] == "raidEscapeSuccessRate") return Scenes.Scene.Current is { RaidEscapeSuccessRate: >= 0 and var rate } ? Whole(rate) : null;
        // A negative index means the spell itself, which knows only its chance, and that only if
        // it is passive.
        if (index < 0) return words[0] == "prob" && spell is CreaturePassiveSpell passive ? Chance(passive) : null;
        if (spell.OriginalSpellIngredients.ElementAtOrDefault(index) is not { } effect) return null;
        // The longer patterns must stand before the general one, which takes any first word.
        // "paramRandom,1,0,amount_float" asks slot 1, effect 0 for "amount"; the ending makes 0.25
        // show as 25.
        return words switch
        {
            ["buildCost"] => Whole(spell.getCostPointsForIngredient(SpellCost.Type.BUILD, index)),
            ["woundCost"] => Whole(spell.getCostPointsForIngredient(SpellCost.Type.WOUND, index)),
            ["probRandom", var slot, ..] => effect is SpellIngredientCastRandom random ? Share(random.GetSlotProbabilityAt(Index(slot))) : null,
            ["paramRandom", var slot, var which, var parameter] => effect is SpellIngredientCastRandom random
                ? Scaled(random.GetSlotIngredientParamAt(Index(slot), Index(which), parameter.Split('_')[0]),
                    parameter.EndsWith("_float", StringComparison.Ordinal) || parameter == "percentage")
                : null,
            [var name, ..] => ValueOf(effect, name),
            [] => null,
        };
    }

    /// <summary>
    /// The ending picks the scale: an amount of 0.15 is shown times 100 by amount_float and as it
    /// stands by amount_int.
    /// </summary>
    private static string? ValueOf(ISpellIngredient effect, string name) => name switch
    {
        "amount_int" => Plain(effect.Amount),
        "amount2_int" => Plain(effect.SecAmount),
        "amount_float" => Share(effect.Amount),
        "amount2_float" => Share(effect.SecAmount),
        "percentage" => Share(effect.Percentage),
        "prob" => Share(effect.Probability),
        "ignoreDef" => Share(effect.IgnoreDefense),
        "incAmount" => Share(Number(effect.GetParamFast(name)) ?? 0),
        "turns" => Whole(effect.Turns),
        "ingredientTurns" => Whole(effect.SecTurns),
        _ => LimitOf(effect, name),
    };

    /// <summary>The limit of a condition: "when its life is below 30 %".</summary>
    private static string? LimitOf(ISpellIngredient effect, string name)
    {
        if (MeasureOf(name) is not { } measure) return null;
        // The first condition on this measure with a readable number wins; an unreadable one is
        // passed over.
        foreach (var condition in effect.LaunchConditions ?? [])
            if (StateThresholds.Find(condition.condition)?.Name == measure && Number(condition.parameters.FirstOrDefault()) is { } limit)
                return Scaled(limit, IsShare(measure));
        // Without such a condition, a life limit can still come from the effect's status; if its
        // parameter can't be read, it shows as 0.
        return measure == "HP" && effect.Status is ISpellIngredient.eStatusCondition.HP_BELOW_X or ISpellIngredient.eStatusCondition.HP_ABOVE_X
            ? Scaled(Number(effect.StatusParam.FirstOrDefault()) ?? 0, true)
            : null;
    }

    /// <summary>
    /// A negative answer from the aura means that there is no limit.
    /// </summary>
    private static string? LimitOf(Aura aura, int part, string name) =>
        MeasureOf(name) is { } measure && aura.GetStatConditionAt(part, measure) is >= 0 and var limit ? Scaled(limit, IsShare(measure)) : null;

    private static string? MeasureOf(string name) => name switch
    {
        "hp" => "HP",
        "hp_absolute" => "HP_ABSOLUTE",
        "attack" => "ATTACK",
        "defense" => "DEFENSE",
        "criticalChance" => "CRITICAL_CHANCE",
        "criticalDamage" => "CRITICAL_DAMAGE",
        "accuracy" => "ACCURACY",
        "resistance" => "RESISTANCE",
        "speed" => "SPEED",
        _ => null,
    };

    /// <summary>
    /// These limits are fractions: an HP limit of 0.3 shows as 30, while one of 500 for HP_ABSOLUTE
    /// stays 500.
    /// </summary>
    private static bool IsShare(string measure) => measure is "HP" or "ACCURACY" or "RESISTANCE";

    /// <summary>
    /// A missing or unreadable parameter shows as 0.
    /// </summary>
    private static string? Chance(CreaturePassiveSpell spell) =>
        Share(Number(Array.Find(spell.LaunchConditions, condition => condition.condition == eLaunchCondition.PROBABILITY).parameters?.FirstOrDefault()) ?? 0);

    /// <summary>
    /// int.MaxValue lies past any list; a negative number would be taken for the spell or the part
    /// itself.
    /// </summary>
    private static int Index(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var index) ? index : int.MaxValue;
    private static float? Number(string? text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;

    // Texts say "lowers by": the sign is in the words.
    private static string Plain(float number) => StringUtils.FormatNumber(Math.Abs(number), 2);
    private static string Share(float number) => Plain(number * 100);
    private static string Scaled(float number, bool isShare) => isShare ? Share(number) : Plain(number);
    private static string Whole(int number) => Math.Abs(number).ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Needs at least one character between the marks, and none of them may be "&amp;".
    /// </summary>
    [GeneratedRegex("&&([^&]+)&&")]
    private static partial Regex Place();
}
