using Stonewake.Rules.Collection;

namespace Stonewake.Game.Collection;

/// <summary>Other looks for creatures: which there are, which the player owns, and who wears them.</summary>
public sealed partial class SkinsManager
{
    private ContentData<OrderedDictionary<string, TSkin>> mSkins = null!;
    private long mTimeLastUpdate = long.MinValue;

    public static SkinsManager Instance => SingletonManager.Get<SkinsManager>();

    public List<string> ObtainedSkins { get; private set; } = [];

    internal IEnumerable<TSkin> All => mSkins.Data.Values;

    public void addContentCategories() =>
        mSkins = GameContentManager.Instance.addContent<OrderedDictionary<string, TSkin>>(Fill, "Content/creaturesSkinsDefinitions");

    public void loadPersistence(JsonNode? obtained) => ObtainedSkins = [.. (obtained as JsonArray ?? []).Select(static skin => skin.AsText())];
    public void addSkin(string skinSku) => ObtainedSkins.Add(skinSku);

    public TSkin? getSkin(string skinSku) => mSkins.Data.GetValueOrDefault(skinSku);

    public List<string> getSkinsPerCreatureSku(string creatureSku) =>
        [.. All.Where(skin => skin.CreatureSkus.Contains(creatureSku)).Select(static skin => skin.Sku)];

    public List<string> getPurchasedSkinsPerCreatureSku(string creatureSku) => getSkinsPerCreatureSku(creatureSku).FindAll(ObtainedSkins.Contains);
    public bool creatureHasPurchasedSkin(CreatureData creature) => getPurchasedSkinsPerCreatureSku(creature.Sku).Count > 0;

    /// <summary>Of the creature below the skin, which keeps its voice. Other models stay what they are.</summary>
    public string modelWithoutSkin(string path) =>
        All.FirstOrDefault(skin => skin.Prefab.Length > 0 && path[..^1].EndsWith(skin.Prefab, StringComparison.Ordinal)) is { } worn
            && CreatureManager.Instance.get(worn.CreatureSkus[0]) is { } creature
            ? creature.AnimationPath[..^1] + path[^1]
            : path;

    /// <summary>All creature skus for which there is a skin.</summary>
    public List<string> getSkinneableSkus() => [.. All.SelectMany(static skin => skin.CreatureSkus).Distinct()];

    /// <summary>One creature sku for each group that shares skins.</summary>
    public List<string> getUniqueSkinneableSkus() => [.. All.Select(static skin => skin.CreatureSkus[0]).Distinct()];

    /// <summary>It is on sale, and the player has neither seen nor got it.</summary>
    public bool isNew(string skinSku) => getSkin(skinSku) is { Purchasable: true } && !ObtainedSkins.Contains(skinSku)
        && PersistenceManager.Instance.SeenSkins?.Contains(skinSku) != true;

    /// <param name="element">Of the creatures whom it fits; any if it is empty.</param>
    public bool IsThereNewSkin(string element = "") => All.Any(skin => isNew(skin.Sku)
        && (element.Length == 0 || CreatureManager.Instance.get(skin.CreatureSkus[0])?.Element == element));

    /// <summary>Looks once a second for skins that came on sale.</summary>
    public void update()
    {
        var now = (long)TimeUtils.NowDouble;
        if (now == mTimeLastUpdate) return;
        mTimeLastUpdate = now;
        foreach (var skin in All) skin.update();
    }

    private static void Fill(string category, ref OrderedDictionary<string, TSkin> content)
    {
        content = [];
        // One that fits nobody can't be shown.
        foreach (var row in DefinitionsManager.SharedInstance.Records<Skin>(category).Where(static row => row.CreatureSku.Count > 0))
            content.Add(row.Sku, new TSkin(row));
    }
}
