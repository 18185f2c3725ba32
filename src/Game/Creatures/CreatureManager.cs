using Stonewake.Rules.Collection;
using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Creatures;

/// <summary>The creatures of the world and those of the player.</summary>
public sealed partial class CreatureManager
{
    [Table("creatureTagsDefinitions")]
    public sealed record TCreatureTag([Column("tag")] string Name, [Column("name")] string TID, [Names("UI/Assets/Icons/{0}")] string Icon = "",
        [WhenEmpty(false)] bool Visible = true);

    /// <summary>What creatures of a kind are called, alone and together.</summary>
    [Table("creaturesTypeDefinitions")]
    public sealed record TCreatureType(
        string Sku, string Name, [Column("tidSingular")] string TIDSingular, [Column("tidPlural")] string TIDPlural,
        [Column("groupTidSingular")] string GroupTIDSingular, [Column("groupTidPlural")] string GroupTIDPlural);

    /// <summary>The sound of a hit, by the path of the model.</summary>
    [Table("creatureHitsSfxsDefinitions")]
    private sealed record HitSound(string Sku, [Column("hitSound")] string Sound);

    /// <summary>What a creature of this element brings when it is sold.</summary>
    public sealed record TSellingCreature(int Rank, string Element, string Rewards);

    private ContentData<OrderedDictionary<string, TCreatureTag>> mCreatureTags = null!;
    private ContentData<Dictionary<string, string>> mCreatureHitsSfxs = null!;
    private ContentData<TCreaturesManagement> mCreaturesManagement = null!, mBossCreaturesManagement = null!;
    private ContentData<Dictionary<string, TCreatureType>> mCreatureTypes = null!;
    private ContentData<List<TSellingCreature>> mSellingCreatures = null!;

    public CreatureManager() => IDManager.Instance.setOwned(IDManager.eKeyType.E_CREATURES, () => Obtained.Keys.Concat(Obtained.HiddenIds));

    public static CreatureManager Instance => SingletonManager.Get<CreatureManager>();

    public TCreaturesManagement Templates => mCreaturesManagement.Data;
    public TCreaturesManagement Bosses => mBossCreaturesManagement.Data;

    /// <summary>Empty until the player's state has come.</summary>
    public TComplexDataManagerCreatures Obtained { get; private set; } = new();

    /// <summary>All creatures that the player ever had.</summary>
    public CreatureCodex Codex { get; } = new();

    public void addContentCategories()
    {
        var content = GameContentManager.Instance;
        mCreatureTags = content.addContent<OrderedDictionary<string, TCreatureTag>>(FillTags, "Content/creatureTagsDefinitions");
        mCreatureHitsSfxs = content.addContent<Dictionary<string, string>>(FillHitSounds, "Content/creatureHitsSfxsDefinitions");
        mCreaturesManagement = content.addContent<TCreaturesManagement>(
            FillCreatures, "Content/creaturesDefinitions", "Content/creaturesDefinitions1", "Content/creaturesDefinitions2", "Content/creaturesDefinitions3");
        mBossCreaturesManagement = content.addContent<TCreaturesManagement>(FillBosses, "Content/bossCreaturesDefinitions");
        mCreatureTypes = content.addContent<Dictionary<string, TCreatureType>>(FillTypes, "Content/creaturesTypeDefinitions");
        mSellingCreatures = content.addContent<List<TSellingCreature>>(FillSelling, "Content/sellingCreatureDefinitions");
    }

    /// <summary>The player's creature with this id, else the template with this sku.</summary>
    public CreatureData? get(string? key) => string.IsNullOrEmpty(key) ? null : Obtained.getById(key) ?? Template(key);
    public CreatureData? getCloned(string? key) => get(key)?.clone();
    public CreatureData? cloneFromBase(string? sku) => string.IsNullOrEmpty(sku) ? null : Template(sku)?.clone();
    public bool existsInBase(string sku) => Templates.get(sku) is not null;

    public int Count => Templates.Creatures.Count;
    public int CountBosses => Bosses.Creatures.Count;
    public IReadOnlyList<string> Skus => Templates.Creatures.Keys;
    public CreatureData? getBaseCreatureAt(int index) => Templates.Creatures.Values.ElementAtOrDefault(index);
    public CreatureData? getBossCreatureAt(int index) => Bosses.Creatures.Values.ElementAtOrDefault(index);

    public List<CreatureData> getBrothersByAnimation(string animation, bool obtainable, bool notObtainable) =>
        [.. obtainable ? Templates.CreaturesByAnimation[animation] : [], .. notObtainable ? Bosses.CreaturesByAnimation[animation] : []];

    public List<CreatureData> getCreaturesByMorphSku(string morphSku) => [.. Templates.CreaturesByMorphSku[morphSku], .. Bosses.CreaturesByMorphSku[morphSku]];

    public int countOfElement(string element) => Templates.Creatures.Values.Count(creature => creature.Element == element);
    public int countOfMagicHouse(string magicHouseSku) => Templates.Creatures.Values.Count(creature => creature.MagicHouseSku == magicHouseSku);

    /// <summary>What summoning may give.</summary>
    /// <param name="excluded">Skus that it must not give now.</param>
    public List<CreatureData> getBaseCreaturesOfRankAndGetInGatcha(int rank, ICollection<string>? excluded, string? element = null) =>
        [.. Templates.Creatures.Values
            .Where(creature => creature.Rank == rank && creature.GetInGatcha
                && excluded?.Contains(creature.Sku) != true && (element is null || creature.Element == element))
            .Select(static creature => creature.clone())];

    /// <summary>A team for somebody who has chosen none: one creature of each element in turn.</summary>
    public List<string> autoSelectFromBase(int count)
    {
        var elements = CreatureConfigurationsManager.Instance;
        return [.. Enumerable.Range(0, count).Select(i => elements.getElementNameAt(i % elements.CountElements))
            .Select(element => Templates.Creatures.Values.FirstOrDefault(creature => creature.Element == element)?.Sku ?? "")];
    }

    public bool isSpider(string? key) => get(key)?.IsSpider ?? false;
    public ObjectTemplate? getCircularCard(string? key) => get(key)?.CircularPrefab;

    public TCreatureTag? getCreatureTag(string name) => mCreatureTags.Data.GetValueOrDefault(name);
    public List<TCreatureTag> getVisibleCreatureTags()
    {
        var houses = MagicHouseManager.Instance.getMagicHouseNames();
        return [.. mCreatureTags.Data.Values.Where(tag => tag.Visible && !houses.Contains(tag.Name))];
    }

    /// <summary>"*" is what all creatures are called.</summary>
    public TCreatureType? getCreatureType(string key) => mCreatureTypes.Data.GetValueOrDefault(key);
    public string getHitSfxForAnimationPath(string animationPath) => mCreatureHitsSfxs.Data.GetValueOrDefault(animationPath, "");

    /// <summary>By the rank with which the creature was found.</summary>
    public string getRewardsForSellingCreature(string id) =>
        get(id) is { } creature ? mSellingCreatures.Data.Find(row => row.Element == creature.Element && row.Rank == creature.RankBase)?.Rewards ?? "" : "";

    /// <summary>What one creature can bring; what it is depends on the element.</summary>
    public TRewardPack getRewardsForSellingCreature(int rank) => new(mSellingCreatures.Data.Where(row => row.Rank == rank)
        .SelectMany(static row => RewardsParser.getRewards(row.Rewards, new RewardsParser.Option_All()).Rewards)
        .DistinctBy(static reward => (reward.Type, reward.Icon)));

    /// <summary>Takes over the player's creatures from the server's whole state.</summary>
    public void loadPersistence(JsonNode? state)
    {
        if (state.Items("creatures") is { } creatures)
        {
            Obtained = new TComplexDataManagerCreatures();
            Codex.Clear();
            Obtained.addCreatures(creatures);
        }
        foreach (var id in state.At("creaturesDistribution").Items("favourites") ?? [])
            if (Obtained.getById(id.AsText()) is { } creature) creature.IsFavorite = true;
    }

    private CreatureData? Template(string sku) => Templates.get(sku) ?? Bosses.get(sku);

    private static void FillTags(string category, ref OrderedDictionary<string, TCreatureTag> content)
    {
        content = [];
        foreach (var tag in DefinitionsManager.SharedInstance.Records<TCreatureTag>(category)) content.TryAdd(tag.Name, tag);
    }

    private static void FillHitSounds(string category, ref Dictionary<string, string> content) =>
        content = DefinitionsManager.SharedInstance.Records<HitSound>(category).ToDictionary(static row => row.Sku, static row => row.Sound);

    private static void FillCreatures(string category, ref TCreaturesManagement content)
    {
        var rows = DefinitionsManager.SharedInstance.Records<CreatureRow>(category)
            .Where(static row => row.IsEnabled && CreatureConfigurationsManager.Instance.isElementValid(row.Element))
            .ToArray();
        var skus = rows.Select(static row => row.Sku).ToHashSet();
        // Nobody becomes somebody who isn't there, or comes from him.
        content = new TCreaturesManagement(rows.Select(row => new CreatureData(row with
        {
            EvolvesTo = EvolutionTargets.Known(row.EvolvesTo, skus.Contains),
            EvolveFrom = EvolutionTargets.Known(row.EvolveFrom, skus.Contains),
        })));
    }

    private static void FillBosses(string category, ref TCreaturesManagement content) =>
        content = new TCreaturesManagement(DefinitionsManager.SharedInstance.Records<CreatureRow>(category).Select(static row => new CreatureData(row)));

    private static void FillTypes(string category, ref Dictionary<string, TCreatureType> content)
    {
        content = new() { ["*"] = new TCreatureType("*", "*", "TID_CREATURE_SINGULAR", "TID_CREATURE_PLURAL", "TID_CREATURE_SINGULAR", "TID_CREATURE_PLURAL") };
        foreach (var row in DefinitionsManager.SharedInstance.Records<TCreatureType>(category)) content[row.Sku] = row;
    }

    private static void FillSelling(string category, ref List<TSellingCreature> content) =>
        content = [.. DefinitionsManager.SharedInstance.Records<CreatureSale>(category)
            .Select(static row => new TSellingCreature(row.Rank, row.Element, row.Reward))];
}
