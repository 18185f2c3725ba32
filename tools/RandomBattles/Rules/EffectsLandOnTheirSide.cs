using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.RandomBattles.Rules;

/// <summary>What is meant for friends doesn't land on enemies, nor the other way round.</summary>
internal sealed class EffectsLandOnTheirSide : IRule
{
    /// <summary>They take effects to the other side, or fighters who have some, or confuse them, as a stun may do.</summary>
    private static readonly eType[] Movers =
        [eType.E_TRANSFER_DEBUFF, eType.E_STEAL_BUFF, eType.E_MIRROR, eType.E_NECRO, eType.E_MADNESS, eType.E_CONFUSE, eType.E_CORRUPTION, eType.E_STUN];

    private bool mayStray;

    public IEnumerable<string> Broken(Scene battle)
    {
        mayStray = mayStray || battle.Everybody().Any(MovesEffects);
        if (mayStray) yield break;
        foreach (var unit in battle.Everybody())
            foreach (var effect in unit.Effects)
                if (effect.getLauncher() is { } by && effect.Team == (by.IsEnemy == unit.IsEnemy ? eTeam.E_RIVAL : eTeam.E_MINE))
                    yield return $"{effect.Name} for {effect.Target} of {(by as Creature)?.CreatureSku} lands on {unit.Name()}";
    }

    private static bool MovesEffects(Creature unit) => unit.Effects.Has(eType.E_CONFUSE) || unit.ActiveSpells.Concat<Spell>(unit.PassiveSpells)
        .Any(static spell => spell.SpellIngredients.Exists(static effect => Movers.Contains(effect.Type)));
}
