using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Assets;

public sealed class LoaderTests
{
    private const string Path = "UI/Prefabs/RewardItem";

    private readonly TestGame game = new();
    private readonly List<SceneObject> made = [];

    [Fact]
    public void One_large_object_is_held_at_a_time()
    {
        var loader = LazyObjectLoader.getThis();
        loader.startLoading(Path, made.Add, unloadPrevious: false);
        loader.startLoading("UI/Prefabs/TurnSlot", made.Add, unloadPrevious: false);      // too early
        Assert.False(loader.CanUnload);
        game.RunUntil(() => loader.CanUnload);
        loader.startLoading(Path, made.Add, unloadPrevious: false);                           // is there
        Assert.Single(made);
        loader.startLoading(Path, made.Add, unloadPrevious: true);
        game.RunUntil(() => made.Count == 2);
        Assert.True(made[0] == null && made[1] != null);
        loader.startLoading("UI/Prefabs/Nothing", made.Add, unloadPrevious: true);
        game.RunUntil(() => loader.CanUnload);
        Assert.Equal(2, made.Count);
    }

    [Fact]
    public void A_missing_asset_has_a_substitute()
    {
        string? first = null;
        string?[]? both = null;
        ResourceLoader.getThis().LoadAsyncWithCallback<ObjectTemplate>("UI/Prefabs/Nothing", found => first = found == null ? "none" : found.Name, Path);
        ResourceLoader.getThis().LoadAsyncWithCallback<ObjectTemplate>(["UI/Prefabs/Nothing", Path],
            found => both = Array.ConvertAll(found, one => one == null ? null : one.Name));
        game.RunUntil(() => first is not null && both is not null);
        Assert.Equal("RewardItem", first);
        Assert.Equal((null, "RewardItem"), (both![0], both[1]));
    }

    [Fact]
    public void A_heavy_change_waits_behind_its_screen()
    {
        var flow = ManagerGameFlow.getThis();
        flow.CurrentState = E_EXITING_BATTLE;
        ManagerUnloading.getThis().unload(new(E_MAP), isShort: true);
        ManagerUnloading.getThis().unload(new(E_CITY_BUILDING), isShort: true);
        game.Host.RunFrame();
        Assert.Equal((E_EXITING_BATTLE, true), (flow.CurrentState, ScreenManager.Instance.exists("ScenarioUnloader")));
        game.Host.RunSeconds(1);
        Assert.Equal((E_MAP, false), (flow.CurrentState, ScreenManager.Instance.exists("ScenarioUnloader")));
    }

    [Fact]
    public void What_is_in_use_stays_and_the_rest_is_loaded_anew()
    {
        var assets = game.World.Assets;
        var used = assets.Load<ObjectTemplate>(Path);
        var unused = Unused();
        assets.UnloadUnused();
        GC.Collect();
        Assert.Same(used, assets.Load<ObjectTemplate>(Path));
        Assert.False(unused.TryGetTarget(out _));
        Assert.NotNull(assets.Load<ObjectTemplate>("UI/Prefabs/TurnSlot"));

        WeakReference<ObjectTemplate> Unused() => new(assets.Load<ObjectTemplate>("UI/Prefabs/TurnSlot")!);
    }
}
