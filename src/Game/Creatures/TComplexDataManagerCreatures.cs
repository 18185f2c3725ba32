using System.Globalization;

namespace Stonewake.Game.Creatures;

/// <summary>The player's creatures by id. Those that the player has not looked at yet are marked as new, also after a restart.</summary>
public sealed class TComplexDataManagerCreatures : TComplexDataManager<CreatureData>
{
    private List<string>? mNewCreatures;

    public List<string> NewCreatures => mNewCreatures ??= PersistenceManager.Instance.NewCreatures ?? [];

    /// <summary>Those whom content has switched off. The server keeps them, so nobody else gets their ids.</summary>
    public List<string> HiddenIds { get; } = [];

    public CreatureData? getById(string id) => find(id);

    protected override IEnumerable<IEnumerable<string>> __getKeys()
    {
        var tables = CreatureConfigurationsManager.Instance;
        // No creature is filed under its rank or as a favourite: these change too often.
        return [
            Enumerable.Range(0, tables.CountElements).Select(tables.getElementNameAt), Enumerable.Range(0, tables.CountClasses).Select(tables.getClassAt),
            Enumerable.Range(1, RankManager.Instance.CountRanks).Select(static rank => $"rank{rank}"), ["favouriteTrue", "favouriteFalse"]
        ];
    }

    public void addItem(string id, CreatureData creature, bool isNew)
    {
        creature.ID = id;
        // It may have become one of another element or class.
        removeItem(id);
        __addItem(id, __getKey(creature.Element) | __getKey(creature.Class), creature);
        if (isNew && !NewCreatures.Contains(id)) SaveNew([.. NewCreatures, id]);
    }

    /// <summary>A creature becomes another one and keeps what the player made of it.</summary>
    public bool replace(string id, CreatureData next)
    {
        if (getById(id) is not { } old) return false;
        (next.Rank, next.Level, next.XP) = (old.Rank, old.Level, old.XP);
        (next.HeroicRank, next.HeroicStat, next.IsFavorite) = (old.HeroicRank, old.HeroicStat, old.IsFavorite);
        for (var i = 0; i < old.CountSpells; i++)
            if (next.getSpellAt(i) is { } spell) spell.Level = old.getSpellAt(i)!.Level;
        next.ID = id;
        foreach (var rune in old.getNonEmptyRunes()) next.addRuneSku(rune);
        addItem(id, next, isNew: false);
        return true;
    }

    /// <summary>As the server describes them. What cannot be read is left out.</summary>
    internal void addCreatures(JsonArray creatures)
    {
        foreach (var node in creatures)
        {
            if (Read(node) is not { } creature)
            {
                HiddenIds.Add(node.Text("id"));
                continue;
            }
            if (int.TryParse(creature.ID, CultureInfo.InvariantCulture, out var number))
                IDManager.Instance.useIDFromContent(IDManager.eKeyType.E_CREATURES, number);
            addItem(creature.ID, creature, isNew: false);
            CreatureManager.Instance.Codex.creatureCollected(creature.Sku);
        }
    }

    /// <summary>None without an id or for an unknown sku.</summary>
    public static CreatureData? Read(JsonNode? node)
    {
        if (!node.Has("id") || CreatureManager.Instance.cloneFromBase(node.Text("sku")) is not { } creature) return null;
        creature.ID = node.Text("id");
        creature.Rank = node.Int("rank", creature.Rank);
        creature.Level = node.Int("level", creature.Level);
        creature.XP = (float)node.Number("xp", creature.XP);
        creature.HeroicRank = node.Int("heroicRank", creature.HeroicRank);
        creature.HeroicStat = node.Text("heroicStat", creature.HeroicStat);
        creature.SkinSku = node.Text("skin", creature.SkinSku);
        var levels = node.Items("spells") ?? [];
        for (var i = 0; i < levels.Count; i++)
            if (creature.getSpellAt(i) is { } spell) spell.Level = levels[i].AsInt();
        return creature;
    }

    public bool isNewCreature(string id) => NewCreatures.Contains(id);
    public int countNewCreatures(params ReadOnlySpan<string> filters) => filters.Length == 0 ? NewCreatures.Count : ids(filters).Count(isNewCreature);

    public void creatureViewed(string id) => creaturesViewed([id]);
    public void creaturesViewed(IEnumerable<string> viewed) => SaveNew([.. NewCreatures.Except(viewed)]);
    public void creaturesViewed() => SaveNew([]);

    public bool isRuneEngraved(string runeId) => getCreatureSkuWithRune(runeId) != "";
    public string getCreatureWithRune() => items().Find(static creature => creature.CountEquippedRunes > 0)?.ID ?? "";

    /// <summary>The id of the creature that carries the rune.</summary>
    public string getCreatureSkuWithRune(string runeId) => items().Find(creature => creature.hasRune(runeId))?.ID ?? "";

    private void SaveNew(List<string> ids) => PersistenceManager.Instance.NewCreatures = mNewCreatures = ids;
}
