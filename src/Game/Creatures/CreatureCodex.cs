namespace Stonewake.Game.Creatures;

/// <summary>Every creature that the player ever had: one bit for each creature number, in words of 64, the highest first.
/// An awakened form ("creature_123b") shares the number of the plain one.</summary>
public sealed class CreatureCodex
{
    public const int LONG_SIZE = 64;

    private List<long> mCollection = [];
    private List<string>? mCollectionSkus;

    public IReadOnlyList<long> Words => mCollection;

    public void creatureCollected(string sku)
    {
        var number = __getID(sku);
        while (mCollection.Count <= number / LONG_SIZE) mCollection.Insert(0, 0);
        mCollection[^(number / LONG_SIZE + 1)] |= 1L << number % LONG_SIZE;
        mCollectionSkus = null;
    }

    public bool hasCollectedCreature(string sku)
    {
        var number = __getID(sku);
        return number / LONG_SIZE < mCollection.Count && (mCollection[^(number / LONG_SIZE + 1)] & 1L << number % LONG_SIZE) != 0;
    }

    /// <summary>Nothing given means an empty codex.</summary>
    public void setHistoricCreatures(JsonArray? words = null)
    {
        mCollection = [.. (words ?? []).Select(static word => word.AsLong())];
        mCollectionSkus = null;
    }

    public void Clear() => setHistoricCreatures();

    /// <summary>The collected templates, in the order of their table.</summary>
    public IReadOnlyList<string> creaturesInCollection() => mCollectionSkus ??= [.. CreatureManager.Instance.Skus.Where(hasCollectedCreature)];
    public bool creatureInCollection(string sku) => creaturesInCollection().Contains(sku);

    /// <summary>Without awakened forms.</summary>
    public List<string> creaturesInCollectionUnique() => [.. creaturesInCollection().Where(static sku => !sku.EndsWith('b'))];
    public int creaturesInCollectionUniqueCount() => creaturesInCollection().Count(static sku => !sku.EndsWith('b'));

    private static int __getID(string sku)
    {
        var number = 0;
        foreach (var letter in sku)
            if (char.IsAsciiDigit(letter)) number = number * 10 + (letter - '0');
        return number;
    }
}
