using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.RandomBattles.Rules;

/// <summary>A lasting effect loses a turn with each turn of its holder.</summary>
internal sealed class EffectsEnd : IRule
{
    /// <summary>Turns of the holder that may pass an effect by, like the one in which it came.</summary>
    private const int MostMissed = 2;

    private readonly Dictionary<Creature, int> turns = [];
    private Dictionary<(ISpellIngredient, Creature), (int Left, int Since)> held = [];
    private Creature? acting;

    public IEnumerable<string> Broken(Scene battle)
    {
        var next = battle.GetThisTurnAttackerCreature();
        if (acting is not null && acting != next) turns[acting] = turns.GetValueOrDefault(acting) + 1;
        acting = next;
        var now = new Dictionary<(ISpellIngredient, Creature), (int Left, int Since)>();
        foreach (var unit in battle.Everybody())
            foreach (var effect in unit.Effects)
            {
                if (effect.Permanent || effect.Turns < 0 || effect.UpdateType is not (eUpdateType.E_TURNS or eUpdateType.E_TURNS_AND_AMOUNT)) continue;
                var own = turns.GetValueOrDefault(unit);
                var since = held.TryGetValue((effect, unit), out var before) && before.Left == effect.Turns ? before.Since : own;
                now[(effect, unit)] = (effect.Turns, since);
                if (own - since > MostMissed) yield return $"{effect.Name} on {unit.Name()} still has {effect.Turns} turns after {own - since} of its holder's";
            }
        held = now;
    }
}
