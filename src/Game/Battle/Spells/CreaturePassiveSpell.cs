using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Acts on its own when something happens in the battle.</summary>
public sealed class CreaturePassiveSpell(SpellRow row) : CreatureSpell(row)
{
    public TLaunchCondition[] LaunchConditions { get; } = Read(row.Launch);

    private bool? givesForGood, hasLinks;

    /// <summary>Some of its effects belong to the creature for as long as it is itself.</summary>
    public bool GivesForGood => givesForGood ??= SpellIngredients.Exists(static effect => effect.Permanent);

    /// <summary>Some of its effects join every spell that the creature casts.</summary>
    public bool HasLinks => hasLinks ??= SpellIngredients.Exists(static effect => effect.ContainsLaunchCondition(eLaunchCondition.LINK));

    public bool IsExecutable(eLaunchCondition condition, Creature launcher, Creature? other) =>
        !launcher.isFrozen()
        && Spell.AreLaunchConditionsMetForSpells(LaunchConditions, condition, launcher, other)
        && SpellIngredients.Exists(static effect => !effect.Permanent && !effect.ContainsLaunchCondition(eLaunchCondition.LINK));

    public void AddConfiguredLinkIngredients(List<ISpellIngredient> into)
    {
        foreach (var effect in SpellIngredients)
            foreach (var condition in effect.LaunchConditions ?? [])
                if (condition.condition == eLaunchCondition.LINK) into.Add(effect.clone());
    }

    /// <summary>Unlike an effect, a passive spell without conditions never acts.</summary>
    private static TLaunchCondition[] Read(string text) => text == "" ? [] : Array.ConvertAll(text.Split(';'), static item => item.Split(':') switch
    {
        [var keyword, var parameters, ..] => new TLaunchCondition(Spell.strToLaunchCondition(keyword), parameters),
        var alone => new TLaunchCondition(Spell.strToLaunchCondition(alone[0]))
    });
}
