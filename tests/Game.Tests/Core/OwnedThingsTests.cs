using Stonewake.Engine;

namespace Stonewake.Game.Tests.Core;

public sealed class OwnedThingsTests
{
    private sealed class Pebbles : TComplexDataManager<string>
    {
        protected override IEnumerable<IEnumerable<string>> __getKeys() => [["red", "blue"], ["round", "flat"]];

        public void Add(string id, string colour, string shape) => __addItem(id, __getKey(colour) + __getKey(shape), $"{colour} {shape} {id}");
    }

    [Fact]
    public void Records_are_found_by_any_of_their_keys()
    {
        var pebbles = new Pebbles();
        Assert.Empty(pebbles.ids());
        pebbles.Add("1", "red", "round");
        pebbles.Add("2", "blue", "flat");
        pebbles.Add("3", "red", "flat");
        pebbles.Add("1", "red", "round");
        Assert.Equal(["2", "3", "1"], pebbles.Keys);
        Assert.Equal(["1", "3"], pebbles.ids("red"));
        Assert.Equal(["3"], pebbles.ids("flat", "red"));
        Assert.Empty(pebbles.ids("red", "blue"));
        Assert.Equal(3, pebbles.count("unknown", ""));

        var flat = pebbles.items("red", "flat");
        Assert.Same(flat, pebbles.items("flat", "red"));
        pebbles.removeItem("3");
        Assert.Empty(pebbles.items("flat", "red"));
    }

    [Fact]
    public void Ids_go_on_after_the_highest()
    {
        _ = new HeadlessHost();
        var ids = IDManager.Instance;
        Assert.Equal(0, ids.generateNewID(IDManager.eKeyType.E_RUNES));
        ids.useIDFromContent(IDManager.eKeyType.E_RUNES, 7);
        ids.useIDFromContent(IDManager.eKeyType.E_RUNES, 3);
        Assert.Equal((8, 8), (ids.generateNewID(IDManager.eKeyType.E_RUNES), PersistenceManager.Instance.loadID(IDManager.eKeyType.E_RUNES)));
        Assert.Equal(1, ids.generateNewIDFromRealIDs(IDManager.eKeyType.E_RUNES));
        ids.setOwned(IDManager.eKeyType.E_RUNES, () => ["7", "12", "3"]);
        Assert.Equal(13, ids.generateNewIDFromRealIDs(IDManager.eKeyType.E_RUNES));
    }

    [Fact]
    public void Every_draw_is_noted_where_the_server_looks_for_it()
    {
        _ = new HeadlessHost();
        var shared = RandomMD5.getInstanceWithSeed(0);
        var draws = new[] { shared.nextInt(100), shared.nextInt(100) };
        var rune = new RandomMD5(1);
        Assert.Equal([61, 97, 5], [.. draws, rune.nextInt(100)]);
        Assert.Equal([61, 97, 5], RandomMD5.Instance.DebugRolls);
        Assert.Equal([5], rune.DebugRolls);
        rune.nextInt(0);
        Assert.Equal(3, RandomMD5.Instance.DebugRolls.Count);
    }
}
