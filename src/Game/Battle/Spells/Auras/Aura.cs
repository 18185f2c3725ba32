using System.Globalization;
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Spells.Spell;

namespace Stonewake.Game.Battle.Spells;

/// <summary>A creature's standing effect on a battle, made of up to eight parts.</summary>
public sealed partial class Aura
{
    public const int MAX_COUNT = 8;

    private readonly List<AuraPart> mAuraParts = [];

    /// <summary>As holders bring it into battle, by their heroic stars.</summary>
    private Dictionary<int, Aura>? ready;

    private readonly List<(int Part, ISpellIngredientSkillUp Step)> mSkillUps;

    public Aura(AuraRow row)
    {
        Sku = row.Sku;
        mSkillUps = SpellManager.Instance.getCreatureAuraUpgrade(row.SpellUp) ?? [];
        foreach (var part in row.Parts.Select(AuraPart.Read).OfType<AuraPart>().Take(MAX_COUNT)) AddPart(part);
    }

    private Aura(Aura original, Func<AuraPart, AuraPart> copy)
    {
        Sku = original.Sku;
        mSkillUps = original.mSkillUps;
        foreach (var part in original.mAuraParts) AddPart(copy(part));
    }

    public string Sku { get; }
    public string NameTID { get; set; } = "";
    public string DescriptionTID { get; set; } = "";
    public string Icon { get; set; } = "";
    public Creature? Holder { get; set; }

    /// <summary>The heroic stars of the holder.</summary>
    public int Level { get; private set; }
    public List<string> BuffIcons { get; private set; } = [];
    public List<ISpellIngredientSkillUp> SortedSkillUps => [.. mSkillUps.Select(static entry => entry.Step).OrderBy(static step => step.HeroicRank)];

    public Aura Clone() => new(this, static part => part.Clone());

    /// <summary>A configured copy.</summary>
    public Aura ReadyFor(int level)
    {
        ready ??= [];
        if (!ready.TryGetValue(level, out var aura))
        {
            ready[level] = aura = Clone();
            aura.Configure(level);
        }
        return new Aura(aura, static part => part.Twin()) { Level = level, BuffIcons = aura.BuffIcons };
    }

    /// <summary>Gives the parts the strength that the holder's heroic stars allow.</summary>
    public void Configure(int level)
    {
        Level = level;
        for (var i = 0; i < mAuraParts.Count; i++)
            mAuraParts[i].Configure([.. mSkillUps.Where(entry => entry.Part == i && entry.Step.HeroicRank <= level).Select(static entry => entry.Step)]);
        BuffIcons = [.. mAuraParts.SelectMany(static part => part.BuffIcons).Distinct()];
    }

    public void UpdateMultipliers(List<SceneObject> friends, List<SceneObject> opponents)
    {
        if (Holder == null) return;
        foreach (var part in mAuraParts) part.UpdateMultipliers(friends, opponents);
    }

    public void NextWave(List<SceneObject> friends, List<SceneObject> opponents)
    {
        foreach (var part in mAuraParts) part.NextWave(friends, opponents);
    }

    /// <summary>Something happened to one of the holder's side; some parts answer with a spell.</summary>
    public void ExecuteAuras(eLaunchCondition condition, Creature launcher, SceneObject? target)
    {
        foreach (var part in mAuraParts) (part as AuraPartSpell)?.ExecuteAura(condition, launcher, target);
    }

    public ISpellIngredient? GetIngredient(eType type, Creature receiver)
    {
        foreach (var part in mAuraParts)
            if (part.GiftOf(type, receiver) is { } found) return found;
        return null;
    }

    /// <summary>Fills the array and answers how many there are.</summary>
    public int GetIngredients(ISpellIngredient[] found, eType type, Creature receiver)
    {
        var count = 0;
        foreach (var part in mAuraParts)
            if (count < found.Length && part.GiftOf(type, receiver) is { } gift) found[count++] = gift;
        return count;
    }

    public void GetAmountForIngredient(eType type, Creature receiver, ParamResult result)
    {
        for (var i = 0; i < mAuraParts.Count; i++)
            if (mAuraParts[i].GiftOf(type, receiver) is { } gift) result.Add(i, gift.Amount, mAuraParts[i].GetDiminishing("amount"));
    }

    public void GetSecAmountForIngredient(eType type, Creature receiver, ParamResult result)
    {
        for (var i = 0; i < mAuraParts.Count; i++)
            if (mAuraParts[i].GiftOf(type, receiver) is { } gift) result.Add(i, gift.SecAmount, mAuraParts[i].GetDiminishing("amount2"));
    }

    /// <param name="other">Some effects count only against creatures with certain tags, or under certain effects.</param>
    public void GetPercentageForIngredient(eType type, Creature receiver, ParamResult result, Creature? other)
    {
        for (var i = 0; i < mAuraParts.Count; i++)
            if (mAuraParts[i].GiftOf(type, receiver) is { } gift && Concerns(gift, other))
                result.Add(i, gift.Percentage, mAuraParts[i].GetDiminishing("percentage"));
    }

    public ISpellIngredient? GetIdxAsIngredientConfigured(int index) => (mAuraParts.ElementAtOrDefault(index) as AuraPartIngredient)?.Ingredient;
    public Spell? GetIdxAsSpellConfigured(int index) => (mAuraParts.ElementAtOrDefault(index) as AuraPartSpell)?.Spell;
    public float GetIdxProbability(int index) => mAuraParts.ElementAtOrDefault(index)?.Probability ?? 0;

    /// <summary>The limit at which a part casts, for the text of the aura; -1 for none.</summary>
    /// <param name="measure">Like "HP_ABSOLUTE".</param>
    public float GetStatConditionAt(int index, string measure)
    {
        foreach (var condition in (mAuraParts.ElementAtOrDefault(index) as AuraPartSpell)?.LaunchConditions ?? [])
            if (StateThresholds.Find(condition.condition) is { } threshold && threshold.Name == measure)
                return float.TryParse(condition.parameters.FirstOrDefault(), CultureInfo.InvariantCulture, out var limit) ? limit : -1;
        return -1;
    }

    /// <summary>Those of a team that the aura would reach if this creature held it.</summary>
    public List<string> GetAffectedCreaturesByIds(string holderId, IEnumerable<string> teamIds, bool includeSelfTargetForSpells) =>
        [.. teamIds.Distinct().Where(id => mAuraParts.Exists(part => part.IsAllyCreatureAffectedByThis(holderId, id, includeSelfTargetForSpells)))];

    private void AddPart(AuraPart part)
    {
        part.Parent = this;
        mAuraParts.Add(part);
    }

    private static bool Concerns(ISpellIngredient gift, Creature? other) =>
        other == null || gift.ReceiverTags is not { } tags || other.IsTaggedAs(tags) || tags.Any(tag => other.hasIngredient(GetIngredientType(tag), true));
}
