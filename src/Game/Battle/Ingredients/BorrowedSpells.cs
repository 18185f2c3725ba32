using System.Globalization;
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Stands for another spell of the same creature, whose effects take its place when the spell is set up.</summary>
[Ingredient("castSpell", E_CAST_SPELL)]
public sealed class SpellIngredientAttackCastSpell : SilentIngredient
{
    public int SpellIdx { get; private set; }

    public override eFamily Family => eFamily.E_INSTANT;

    protected override bool __configure(IngredientParameters given)
    {
        SpellIdx = given.Has("idx") ? given.Whole("idx") : 1;
        return true;
    }
}

/// <summary>Other fighters of the launcher's side act with it: each casts a spell of its own.</summary>
public abstract class JointAction : SilentIngredient
{
    public override eFamily Family => eFamily.E_INSTANT;
    protected abstract float Wanted { get; }
    protected abstract bool CanJoin(Creature ally);

    /// <summary>Draws the allies that join.</summary>
    public override void PrepareTargets()
    {
        var launcher = mAction!.mLauncher;
        var allies = getTargets(launcher.IsEnemy, eTeam.E_MINE).FindAll(thing =>
            thing.Get<Creature>() is Creature ally && ally != launcher && !ally.IsDead && !ally.isFrozen() && CanJoin(ally));
        Targets = [];
        while (allies.Count > 0 && Targets.Count < Wanted)
        {
            var index = World.Current.Random.Range(0, allies.Count);
            Targets.Add(allies[index]);
            allies.RemoveAt(index);
        }
    }
}

/// <summary>As many allies as the amount says attack together with the launcher.</summary>
[Ingredient("teamUp", E_TEAM_UP)]
public sealed class SpellIngredientAttackTeamUp : JointAction
{
    private string tags = "";

    protected override float Wanted => Amount;
    protected override bool CanJoin(Creature ally) => tags == "" || ally.IsTaggedAs(tags);

    protected override bool __configure(IngredientParameters given)
    {
        tags = given["tags"];
        return TakeAmount(given);
    }
}

/// <summary>One ally of a certain kind casts one of its spells.</summary>
[Ingredient("castSpellAlly", E_CAST_SPELL_ALLY)]
public sealed class SpellIngredientAttackCastSpellAlly : JointAction
{
    public int SpellIdx { get; private set; }
    public string AllySku { get; private set; } = "";

    protected override float Wanted => 1;

    protected override bool CanJoin(Creature ally) =>
        !(SpellIdx > 0 && ally.hasMute()) && !(SpellIdx > 1 && ally.hasSilence())
        && CreatureManager.Instance.FindBaseEvolutionFast(ally.CreatureSku, true) == AllySku;

    protected override bool __configure(IngredientParameters given)
    {
        if (given.Has("idx")) SpellIdx = given.Whole("idx");
        AllySku = given["sku"];
        return AllySku != "";
    }
}

/// <summary>Casts one of several spells, drawn anew each time.</summary>
public abstract class SpellIngredientCastRandom : SilentIngredient
{
    private sealed record RandomSpellSlot(float Probability, List<ISpellIngredient> Ingredients);

    private List<RandomSpellSlot> mSpellSlots = [];

    public override eFamily Family => eFamily.E_INSTANT;

    public override IReadOnlyList<string> getBuffIcons() =>
        [.. mSpellSlots.SelectMany(slot => slot.Ingredients).SelectMany(ingredient => ingredient.getBuffIcons())];

    public float GetSlotProbabilityAt(int slot) => mSpellSlots.ElementAtOrDefault(slot)?.Probability ?? 0;

    public float GetSlotIngredientParamAt(int slot, int ingredient, string parameter) =>
        float.TryParse(mSpellSlots.ElementAtOrDefault(slot)?.Ingredients.ElementAtOrDefault(ingredient)?.GetParamFast(parameter),
            CultureInfo.InvariantCulture, out var value)
            ? value : 0;

    public bool isUpdatingFirstIngredient() => mSpellSlots.Exists(slot => slot.Ingredients is [{ Updating: true }, ..]);

    /// <summary>The effects of one spell; none when the draw falls beyond all of them.</summary>
    public List<ISpellIngredient>? getRandomIngredients()
    {
        var draw = World.Current.Random.Value;
        foreach (var slot in mSpellSlots)
        {
            if (slot.Probability >= draw) return slot.Ingredients;
            draw -= slot.Probability;
        }
        return null;
    }

    protected override bool __configure(IngredientParameters given)
    {
        if (!given.Has("spell")) return false;
        mSpellSlots = [.. (RandomSpellsManager.Instance.getSpellParameters(given["spell"]) ?? []).Select(spell => Slot(spell, given))];
        return mSpellSlots.TrueForAll(slot => slot.Ingredients.TrueForAll(ingredient => ingredient.Configured));
    }

    public override ISpellIngredient Twin()
    {
        var twin = (SpellIngredientCastRandom)base.Twin();
        twin.mSpellSlots = mSpellSlots.ConvertAll(static slot => slot with { Ingredients = slot.Ingredients.ConvertAll(static effect => effect.Twin()) });
        return twin;
    }

    private static RandomSpellSlot Slot(RandomSpellsManager.TSpellParameters spell, IngredientParameters given)
    {
        var ingredients = new List<ISpellIngredient>();
        addIngredients(asAvatar: false, ingredients, DefinitionsManager.SharedInstance.Table<SpellRow>()[spell.Sku]?.Effects ?? []);
        var pieces = spell.Params.Split(';');
        for (var i = 0; i < ingredients.Count; i++) ingredients[i].configure(pieces.ElementAtOrDefault(i) ?? "", given.SkillUps);
        return new RandomSpellSlot(spell.Probability, ingredients);
    }
}

[Ingredient("castRandomAlly", E_CAST_RANDOM_ALLY)]
public sealed class SpellIngredientCastNegativeCastRandomAlly : SpellIngredientCastRandom;

[Ingredient("castRandomEnemy", E_CAST_RANDOM_ENEMY)]
public sealed class SpellIngredientCastNegativeCastRandomEnemy : SpellIngredientCastRandom;
