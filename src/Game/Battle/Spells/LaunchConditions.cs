/*
 * Turns the condition texts of spells and effects into TLaunchCondition values and decides whether
 * they hold. Parsing goes through the Keywords table, which is built once from the enum and the
 * special names. For a spell, AreLaunchConditionsMetForSpells asks IsMet about each condition, and
 * IsMet falls back on IsInState for what units are like and on comparing the event for the rest.
 * The methods in the extension block are called as static members of Spell.
 */
using System.Globalization;
using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Spells.Spell.eLaunchCondition;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Reads launch conditions and tests them.</summary>
public static class LaunchConditions
{
    /// <summary>The others are called like their members: SELF_HP_ABOVE is "selfHpAbove".</summary>
    private static readonly Dictionary<string, eLaunchCondition> SpecialKeywords = new()
    {
        ["prob"] = PROBABILITY,
        ["beforeAttack"] = BEFORE_ATTACK_INGREDIENT,
        ["afterAttackLaunched"] = AFTER_ATTACK,
        ["attackCriticalLaunched"] = AFTER_ATTACK_IS_CRITICAL,
        ["attackReceived"] = AFTER_ATTACK_IS_RECEIVED,
        ["attackCriticalReceived"] = AFTER_ATTACK_IS_RECEIVED_CRITICAL,
        ["attackKilledCreature"] = AFTER_ATTACK_KILLED_CREATURE,
        ["allyIsKilled"] = AFTER_ALLY_IS_KILLED,
        ["targetHasNotMarkPoints"] = TARGET_HAS_NOT_WOUND_POINTS,
        ["startOfTurn"] = AFTER_TURN_STARTS,
        ["endOfTurn"] = BEFORE_TURN_ENDS,
        ["selfDodgedAttack"] = SELF_DODGED,
        ["allyTeamHasNWithTag"] = TEAM_HAS_N_WITH_TAG
    };

    /// <summary>
    /// Must stand below SpecialKeywords, as static fields are set in the order of the text. A
    /// member with a special name is known by that alone: BEFORE_TURN_ENDS is "endOfTurn", not
    /// "beforeTurnEnds". Two equal keywords would make the constructor throw, and with it the first
    /// use of the class.
    /// </summary>
    private static readonly Dictionary<string, eLaunchCondition> Keywords = new(
        SpecialKeywords.Concat(Enum.GetValues<eLaunchCondition>().Except(SpecialKeywords.Values)
            .Select(static condition => KeyValuePair.Create(CamelCase(condition), condition))));

    extension(Spell)
    {
        /// <summary>ERROR for an unknown keyword; such a condition never comes true.</summary>
        public static eLaunchCondition strToLaunchCondition(string? text) =>
            string.IsNullOrEmpty(text) ? ALWAYS : Keywords.GetValueOrDefault(text, ERROR);

        /// <summary>"keyword:parameter,parameter;keyword"; nothing means always.</summary>
        public static TLaunchCondition[] strToLaunchConditions(string? text) => string.IsNullOrEmpty(text)
            ? [new TLaunchCondition(ALWAYS)]
            : Array.ConvertAll(text.Split(';'), static item => item.Split(':', 2) is [var keyword, var parameters]
                ? new TLaunchCondition(strToLaunchCondition(keyword), parameters)
                : new TLaunchCondition(strToLaunchCondition(item), ""));

        // No list at all, null, counts as a list without the condition.
        public static bool ContainsLaunchConditions(TLaunchCondition[]? conditions, eLaunchCondition condition)
        {
            foreach (var entry in conditions ?? [])
                if (entry.condition == condition) return true;
            return false;
        }

        /// <summary>Does something that just happened set the spell off?</summary>
        /// <param name="other">The other unit that had part in it.</param>
        public static bool AreLaunchConditionsMetForSpells(TLaunchCondition[] conditions, eLaunchCondition happened, Creature launcher, Creature? other)
        {
            // An empty list sets nothing off. A dead launcher answers to its own death only, since
            // && binds before ||.
            if (conditions.Length == 0 || launcher.IsDead && happened != SELF_DIES) return false;
            // All conditions must hold, and the first that fails ends the test. A probability is
            // thus drawn only if the conditions before it were met, so their order affects how
            // many random numbers are used.
            foreach (var entry in conditions)
                if (!IsMet(entry, happened, launcher, other)) return false;
            return true;
        }

        /// <summary>Tests what two units are like. Conditions that are events have no answer.</summary>
        /// <param name="limitIncluded">A spell is set off at "half of its life or less", an effect of a spell asks for less than half.</param>
        public static bool? IsInState(TLaunchCondition condition, Creature? self, Creature? target, bool limitIncluded = false)
        {
            var given = condition.parameters;
            // Conditions with a numeric limit are settled here. A missing unit or a first
            // parameter that is no number gives false, not null, so the caller doesn't go on to
            // compare the event.
            if (StateThresholds.Find(condition.condition) is { } threshold)
            {
                var measured = threshold.Self ? self : target;
                return measured.Exists() && float.TryParse(given.FirstOrDefault(), CultureInfo.InvariantCulture, out var limit)
                    && threshold.Passes(measured, limit, limitIncluded);
            }
            // Picks whom the condition is about. A new condition on the target must be added here
            // as well as in the switch below, or it would test self.
            var unit = condition.condition is TARGET_HAS_BUFF_DEBUFF or TARGET_HAS_BUFF or TARGET_HAS_NOT_BUFF
                or TARGET_HAS_DEBUFF or TARGET_HAS_NOT_DEBUFF or TARGET_HAS_NOT_WOUND_POINTS
                ? target : self;
            // The negative buff and debuff tests ask for all the given names, so lacking one of
            // several is enough. An absent unit fails the negative tests too. Null is left for
            // conditions that the switch doesn't know, which IsMet then takes as events.
            return condition.condition switch
            {
                TARGET_HAS_BUFF_DEBUFF or SELF_HAS_BUFF_DEBUFF => unit.Exists() && (unit.hasAnyBuff(given) || unit.hasAnyDebuff(given)),
                TARGET_HAS_BUFF or SELF_HAS_BUFF => unit.Exists() && unit.hasAnyBuff(given),
                TARGET_HAS_NOT_BUFF or SELF_HAS_NOT_BUFF => unit.Exists() && !unit.hasAllBuffs(given),
                TARGET_HAS_DEBUFF or SELF_HAS_DEBUFF => unit.Exists() && unit.hasAnyDebuff(given),
                TARGET_HAS_NOT_DEBUFF or SELF_HAS_NOT_DEBUFF => unit.Exists() && !unit.hasAllDebuffs(given),
                TARGET_HAS_NOT_WOUND_POINTS => unit.Exists() && unit.getWoundPoints() < Count(given, int.MaxValue),
                SELF_HAS_NOT_BUILD_POINTS => unit.Exists() && unit.getBuildPoints() < Count(given, int.MaxValue),
                SELF_NUM_BUFFS => unit.Exists() && unit.getNumBuffs() >= Count(given, int.MinValue),
                SELF_NUM_DEBUFFS => unit.Exists() && unit.getNumDebuffs() >= Count(given, int.MinValue),
                TEAM_HAS_N_WITH_TAG => unit.Exists() && given is [var tag, var text, ..] && int.TryParse(text, out var wanted)
                    && Scene.Current is { } scene && scene.Units(unit.IsEnemy).Count(mate => mate.IsTaggedAs(tag)) >= wanted,
                _ => null
            };
        }
    }

    /// <summary>
    /// A chance of 0.25 passes when the number drawn is at most 0.25; an unreadable chance fails.
    /// The four events in the second case can carry a tag: then the other unit must exist and have
    /// it, while without a tag the event alone decides. States are tested whatever has happened, so
    /// they can narrow down an event in the same list.
    /// </summary>
    private static bool IsMet(TLaunchCondition condition, eLaunchCondition happened, Creature launcher, Creature? other) => condition.condition switch
    {
        PROBABILITY => float.TryParse(condition.parameters.FirstOrDefault(), CultureInfo.InvariantCulture, out var chance)
            && RandomCombatGenerator.Range(0, 1) <= chance,
        AFTER_ATTACK or AFTER_ATTACK_IS_RECEIVED or AFTER_ATTACK_IS_RECEIVED_CRITICAL or AFTER_ALLY_IS_KILLED =>
            condition.condition == happened && (condition.parameters is not [{ Length: > 0 } tag, ..] || other != null && other.IsTaggedAs(tag)),
        _ => Spell.IsInState(condition, launcher, other, limitIncluded: true) ?? condition.condition == happened
    };

    /// <summary>
    /// Callers choose the fallback so that a missing or unreadable number doesn't hold the
    /// condition back: any usual count is below int.MaxValue and at least int.MinValue.
    /// </summary>
    private static int Count(string[] given, int otherwise) => int.TryParse(given.FirstOrDefault(), out var count) ? count : otherwise;

    private static string CamelCase(eLaunchCondition condition)
    {
        // SELF_NUM_BUFFS becomes "self", "Num" and "Buffs", hence "selfNumBuffs". Each word after
        // the first needs a letter, so a doubled or trailing underscore in a member's name would
        // throw here.
        var words = condition.ToString().Split('_');
        return words[0].ToLowerInvariant() + string.Concat(words.Skip(1).Select(static word => word[0] + word[1..].ToLowerInvariant()));
    }
}
