/*
 * Holds a price as an ordered list of levels and finds how far up a caster can go. A cast asks
 * getHighestPayableCost for an index, passes it to payCost, and lets in effects whose Level is not
 * above it. The same index thus picks the price and the effects.
 */
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Spells;

/// <summary>What a spell asks for, in levels: who can pay more gets more of its effects.</summary>
public sealed class SpellCost
{
    public enum Type { NONE, BUILD, WOUND, INGREDIENT }

    /// <param name="effect">Keyword of an effect that the caster takes upon itself.</param>
    public readonly record struct Level(Type type, int amount = 0, string effect = "", string param = "");

    private readonly Level[] mLevels;

    private SpellCost(params Level[] levels) => mLevels = levels;

    /// <summary>
    /// Its one level can be paid by anyone, so the highest is 0 and effects of level 0 take part.
    /// </summary>
    public static SpellCost NONE { get; } = new(new Level(Type.NONE));

    public static SpellCost Read(SpellCostRow row) =>
        new([.. row.Levels.Select(static level => new Level(getTypeFromStr(level.Type), level.Amount, level.Effect, level.Params))]);

    public static Type getTypeFromStr(string text) => text.ToLowerInvariant() switch
    {
        "build" => Type.BUILD,
        "wound" => Type.WOUND,
        "ingredient" => Type.INGREDIENT,
        _ => Type.NONE
    };

    public bool Has(Type type) => mLevels.Any(level => level.type == type);

    /// <summary>The last level before the first that cannot be paid; -1 for none.</summary>
    public int getHighestPayableCost(CharacterActions launcher, Creature? target)
    {
        // With build prices 0, 3 and 6 and 4 points, levels 0 and 1 pass and 2 fails: the result
        // is 1. A payable level behind an unpayable one is not reached.
        var highest = -1;
        while (highest + 1 < mLevels.Length && CanPay(mLevels[highest + 1], launcher, target)) highest++;
        return highest;
    }

    private static bool CanPay(Level level, CharacterActions launcher, Creature? target) => level.type switch
    {
        Type.BUILD => launcher.getBuildPoints() >= level.amount,
        Type.WOUND => target != null && target.getWoundPoints() >= level.amount,
        _ => true
    };

    /// <summary>Only this level is paid, not those below it.</summary>
    public void payCost(int index, CharacterActions launcher, Creature? target)
    {
        // Takes the -1 of getHighestPayableCost as nothing to pay.
        if (index < 0 || index >= mLevels.Length) return;
        var level = mLevels[index];
        if (level.type == Type.BUILD) launcher.addBuildPoints(-level.amount);
        // Build points need no target and are already paid; wounds and ingredients do need one.
        if (target == null) return;
        if (level.type == Type.WOUND) target.addWoundPoints(-level.amount);
        if (level.type != Type.INGREDIENT || GetIngredient(level.effect, "self", launcher.IsAvatar, "", false, false) is not { } price) return;
        price.configure(level.param, null);
        CharacterHitManager.Instance.Run(launcher, target.Owner, [price]);
    }

    /// <summary>
    /// Outside the list the default level is found, of type NONE and amount 0, so the answer is 0.
    /// </summary>
    public int GetAmountPerTypeAndLevel(Type type, int level) => mLevels.ElementAtOrDefault(level) is var found && found.type == type ? found.amount : 0;

    /// <summary>
    /// The default level has a null effect, despite the declared "", hence the null check in the
    /// pattern.
    /// </summary>
    public string GetEffectPerTypeAndLevel(Type type, int level) =>
        mLevels.ElementAtOrDefault(level) is { effect: { } effect } found && found.type == type ? effect : "";
}
