namespace Stonewake.Game.Core;

/// <summary>Draws what the server draws too, from the seed that it has sent. Every result is noted, so that a reply can show
/// where the two went apart.</summary>
public sealed class RandomMD5
{
    private static readonly PerWorld<RandomMD5?> shared = new(), tower = new();

    private Md5Sequence sequence;
    private bool mIsSingleton;

    /// <summary>For draws before the server has sent a seed.</summary>
    public RandomMD5() : this(World.Current.Clock.UtcNow.Millisecond) { }

    public RandomMD5(long seed) => setSeed(seed);

    public static RandomMD5 Instance => shared.Value ??= new RandomMD5 { mIsSingleton = true };

    /// <summary>For the rewards of the Endless Stair, which has a seed of its own.</summary>
    public static RandomMD5 InstanceToE => tower.Value ??= new RandomMD5 { mIsSingleton = true };

    public static RandomMD5 getInstanceWithSeed(long seed) => shared.Value = new RandomMD5(seed) { mIsSingleton = true };
    public static RandomMD5 getInstanceToEWithSeed(long seed) => tower.Value = new RandomMD5(seed);

    public List<int> DebugRolls { get; } = [];

    public void cleanDebugRolls() => DebugRolls.Clear();

    /// <summary>For the server, which may draw the same numbers.</summary>
    public JsonArray DebugRollsJSON => [.. DebugRolls.Select(static roll => JsonValue.Create(roll))];

    /// <summary>0 to below the bound; see <see cref="Md5Sequence.Next"/> for the one exception.</summary>
    public int nextInt(int bound)
    {
        var drawn = sequence.Next(bound);
        DebugRolls.Add(drawn);
        if (bound >= 1 && !mIsSingleton) Instance.DebugRolls.Add(drawn);
        return drawn;
    }

    public void setSeed(long seed) => sequence = new Md5Sequence(seed);

    /// <summary>A generator made from it goes on where this one stands.</summary>
    public long getSeed() => sequence.Seed;
}
