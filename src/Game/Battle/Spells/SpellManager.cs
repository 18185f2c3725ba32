/*
 * Loads the tables for spells, auras, prices and consequences and hands out their entries by sku.
 * addContentCategories must run first, since it sets the fields that the lookups read. Spells come
 * as shared templates, as clones, or as clones configured for one creature, which getSpellText
 * turns into what screens show. Apart from the content, a dictionary counts by key how often
 * effects had their chance.
 */
using Stonewake.Rules.Creatures;
using SpellTable = System.Collections.Generic.Dictionary<string, Stonewake.Game.Battle.Spells.CreatureSpell>;

namespace Stonewake.Game.Battle.Spells;

/// <summary>The spells, auras, prices and consequences of the content.</summary>
public sealed class SpellManager
{
    private ContentData<Dictionary<string, List<ISpellIngredientSkillUp>>> mSpellUpgrades = null!;
    /// <summary>
    /// Each step carries the number of the aura part it belongs to.
    /// </summary>
    private ContentData<Dictionary<string, List<(int Part, ISpellIngredientSkillUp Step)>>> mAuraUpgrades = null!;
    /// <summary>
    /// If a sku is in both tables the active spell wins, as getCreatureSpell looks there first and
    /// turns to the passive ones only when that gives null.
    /// </summary>
    private ContentData<SpellTable> mActiveCreatureSpells = null!, mPassiveCreatureSpells = null!;
    private ContentData<Dictionary<string, Aura>> mCreatureAuras = null!;
    private ContentData<Dictionary<string, SpellCost>> mSpellCosts = null!;
    private ContentData<Dictionary<string, SpellConsequence>> mSpellConsequences = null!;

    /// <summary>
    /// Counts grow until ResetDinimishingFactors clears them; a key that is missing counts as 0.
    /// </summary>
    private readonly Dictionary<string, int> diminishing = [];

    public static SpellManager Instance => SingletonManager.Get<SpellManager>();

    public void addContentCategories()
    {
        // The upgrade tables hold a list for each sku, where the other tables hold a single
        // object.
        mSpellUpgrades = Add<SpellIngredientSkillUp, List<ISpellIngredientSkillUp>>(static row => row.Sku,
            ISpellIngredientSkillUp.addSpellSkillUps, "Content/creatureSpellIngredientUpgradesDefinitions");
        mAuraUpgrades = Add<AuraSkillUp, List<(int, ISpellIngredientSkillUp)>>(static row => row.Sku,
            ISpellIngredientSkillUp.addAuraSkillUps, "Content/creatureAuraIngredientUpgradesDefinitions");
        mActiveCreatureSpells = Add<SpellRow, CreatureSpell>(static row => row.Sku, static row => new CreatureActiveSpell(row),
            "Content/creatureSpellsDefinitions", "Content/creatureSpellsDefinitions2");
        mPassiveCreatureSpells = Add<SpellRow, CreatureSpell>(static row => row.Sku,
            static row => new CreaturePassiveSpell(row), "Content/creaturePassiveSpellsDefinitions");
        mCreatureAuras = Add<AuraRow, Aura>(static row => row.Sku, static row => new Aura(row), "Content/creatureAurasDefinitions");
        mSpellCosts = Add<SpellCostRow, SpellCost>(static row => row.Sku, SpellCost.Read, "Content/creatureSpellCostsDefinitions");
        mSpellConsequences = Add<SpellConsequenceRow, SpellConsequence>(static row => row.Sku,
            static row => new SpellConsequence(row), "Content/creatureSpellConsequencesDefinitions");
    }

    /// <summary>A template, to be read only.</summary>
    public CreatureSpell? getCreatureSpell(string? sku) =>
        sku is null ? null : mActiveCreatureSpells.Data.GetValueOrDefault(sku) ?? mPassiveCreatureSpells.Data.GetValueOrDefault(sku);

    /// <summary>
    /// To be used when the spell will be changed, because the template is shared by everyone who
    /// asks for the sku.
    /// </summary>
    public CreatureSpell? getCreatureSpellCloned(string? sku) => getCreatureSpell(sku)?.clone();
    public bool existsCreatureSpell(string? sku) => getCreatureSpell(sku) is not null;

    /// <summary>As the creature would cast it, for texts.</summary>
    public CreatureSpell? getCreatureSpellClonedConfigured(CreatureData creature, int index)
    {
        // Null if the creature has no spell at this index or its sku is unknown. The clone
        // matters: the lines below write names and values into it.
        if (creature.getSpellAt(index) is not { } entry || getCreatureSpellCloned(entry.Sku) is not { } spell) return null;
        spell.NameTID = entry.NameTID;
        spell.DescriptionTID = entry.DescriptionTID;
        spell.configureIngredients(entry.Params, entry.Level);
        return spell;
    }

    /// <summary>What screens tell of a spell. The title is a text id; a passive spell has no turns.</summary>
    public readonly record struct TSpellText(string Text, string TitleTID, int Turns, IReadOnlyList<string> BuffIcons);

    public TSpellText? getSpellText(CreatureData creature, int index) => GetSpellText(getCreatureSpellClonedConfigured(creature, index));

    /// <summary>
    /// Expects a configured spell: the text is checked against OriginalSpellIngredients, which
    /// configureIngredients fills. While that list is empty, a text that names effect 0 gives the
    /// error text.
    /// </summary>
    public TSpellText? GetSpellText(CreatureSpell? spell) =>
        spell is null
            ? null
            : new TSpellText(TranslationsManager.Instance.SpellUpdatedTIDValue(spell), spell.NameTID,
                spell is CreatureActiveSpell ? spell.Turns : 0, spell.getBuffIcons());

    public Aura? getCreatureAuraClonedConfigured(CreatureData creature)
    {
        var entry = creature.getAura();
        // Null for an unknown sku, and also when ReadyFor yields nothing for this rank.
        if (mCreatureAuras.Data.GetValueOrDefault(entry.sku)?.ReadyFor(creature.HeroicRank) is not { } aura) return null;
        // Text and icon come from the creature's entry, so creatures can share an aura and
        // describe it differently.
        aura.DescriptionTID = entry.descTID;
        aura.Icon = entry.icon;
        return aura;
    }

    /// <summary>
    /// This is the table's own list. Spell copies the steps out with AddRange, so that its own list
    /// can change without touching the content.
    /// </summary>
    public IReadOnlyList<ISpellIngredientSkillUp>? getCreatureSpellIngredientUpgrade(string sku) => mSpellUpgrades.Data.GetValueOrDefault(sku);
    /// <summary>
    /// Also the table's own list, and a mutable one: a change would reach later readers.
    /// </summary>
    public List<(int Part, ISpellIngredientSkillUp Step)>? getCreatureAuraUpgrade(string sku) => mAuraUpgrades.Data.GetValueOrDefault(sku);

    /// <summary>Nothing to pay for an unknown sku.</summary>
    public SpellCost getSpellCost(string sku) => mSpellCosts.Data.GetValueOrDefault(sku, SpellCost.NONE);
    /// <summary>
    /// Null for an unknown sku, so callers must allow for a spell without consequence.
    /// </summary>
    public SpellConsequence? getSpellConsequence(string sku) => mSpellConsequences.Data.GetValueOrDefault(sku);

    /// <summary>How often an effect has had its chance. Some chances are squared for each time.</summary>
    public int GetDiminishingFactor(string key) => diminishing.GetValueOrDefault(key);
    /// <summary>
    /// The first call for a key stores 1, the second 2.
    /// </summary>
    public void AddDiminishingFactor(string key) => diminishing[key] = GetDiminishingFactor(key) + 1;
    public void ResetDinimishingFactors() => diminishing.Clear();

    /// <summary>
    /// Builds a dictionary from the records of a category. ToDictionary throws if two of them share
    /// a sku.
    /// </summary>
    private static ContentData<Dictionary<string, T>> Add<TRow, T>(Func<TRow, string> sku, Func<TRow, T> make, params string[] files) where TRow : class =>
        GameContentManager.Instance.addContent<Dictionary<string, T>>(
            (string category, ref Dictionary<string, T> content) => content = DefinitionsManager.SharedInstance.Records<TRow>(category).ToDictionary(sku, make),
            files);
}
