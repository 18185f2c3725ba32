using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Places;

namespace Stonewake.Engine.Tests;

public sealed class PlaceTests
{
    private readonly HeadlessHost host = new(pictures: true);

    private IEnumerable<string> Paths(string folder, string ending) =>
        Directory.GetFiles(host.World.Assets.Folder.Root + folder, "*" + ending).Select(file => folder + "/" + Path.GetFileNameWithoutExtension(file));

    [Fact]
    public void Every_place_prop_and_effect_builds()
    {
        var faults = new List<string>();
        host.World.Log.Written += (_, message, _) => { lock (faults) faults.Add(message); };
        var store = host.World.Assets;
        var book = store.Load<PropBook>(PropBook.Folder)!;
        // A small machine has no room for many of them at once, and a busy one would begin ever more.
        Parallel.ForEach(Paths("Scene/Places", ".place"), new ParallelOptions { MaxDegreeOfParallelism = 4 }, path =>
        {
            if (store.Load<Place>(path) is not { Parts: not null }) lock (faults) faults.Add(path);
            store.Release<Place>(path);
        });
        string[] paths = [.. Paths("Scene/Effects", ".effect"), .. book.PropNames.Select(name => PropBook.Folder + "/" + name)];
        Parallel.ForEach(paths, path =>
        {
            if (store.Load<ObjectTemplate>(path) == null) lock (faults) faults.Add(path);
        });
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Theory]
    [InlineData("Fire", 0)]         // what flew to the target has arrived
    [InlineData("Earth", 0.22f)]
    public void An_effect_ends_by_itself_and_knows_when_it_hurts(string name, float hit)
    {
        var effect = host.World.Assets.Load<ObjectTemplate>("Scene/Effects/" + name)!.Create();
        effect.Add<AutoRemove>();
        Assert.Equal(hit, effect.Get<EffectTiming>()!.Hit, 1e-3f);
        Assert.NotEmpty(effect.GetAllBelow<Emitter>());
        host.RunSeconds(0.5);
        Assert.True(effect.Exists());
        Assert.True(host.RunUntil(() => !effect.Exists(), 90));
    }

    [Fact]
    public void What_flies_lasts_until_it_is_stopped()
    {
        var flight = host.World.Assets.Load<ObjectTemplate>("Scene/Effects/FireFlight")!.Create();
        host.RunSeconds(3);
        Assert.All(flight.GetAllBelow<Emitter>(), emitter => Assert.True(emitter.IsPlaying));
        Assert.NotNull(flight.GetBelow<RibbonTrail>());
        Assert.Null(host.World.Assets.Load<ObjectTemplate>("Scene/Effects/EarthFlight"));
    }

    [Fact]
    public void What_stands_before_a_lamp_throws_its_shadow_on_the_ground()
    {
        var place = new PlaceBuilder(host.World.Assets.Load<PropBook>(PropBook.Folder)!, fineSize: 64).Build(PlaceWords.Read("""
            ground grass
            wave
            place Lantern at 0 6
            place Pillar at 1.6 6
            """, "Yard"));
        // The lamp hangs beside its post.
        int Light(float x) => place.LampLight!.Pixels[(Point(6) * place.LampLight.Width + Point(x)) * 4];
        int Point(float along) => (int)((along / Ground.FineSpan + 1) / 2 * place.LampLight!.Width);
        Assert.InRange(Light(0.42f), 60, 255);
        Assert.True(Light(0.42f - 2) > 2 * Light(0.42f + 2), $"{Light(0.42f - 2)} beside {Light(0.42f + 2)}");
        Assert.Equal(0, Light(5));
    }

    [Fact]
    public void Who_points_through_an_arch_meets_what_stands_behind_it()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-place-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "Scene/Places"));
        File.WriteAllText(Path.Combine(folder, "Scene/Places/Yard.place"), """
            place Arch at 0 0 0 as Front/Arch
            place Pillar at 0 0 6 as Back/Pillar
            """);
        var yard = new HeadlessHost(new AssetFolder(AssetFolder.Find().Root, new AssetFolder(folder)), pictures: true);
        PlaceView.Show(yard.World.Assets.Load<Place>("Scene/Places/Yard")!);
        Assert.Equal(["Arch", "Pillar", ""], new[] { -1.5f, 0, 1 }.Select(static x =>
            RayQuery.First(new Ray(new Vector3(x, 1, -20), Vector3.UnitZ))?.Thing.Node.Parent!.Owner.Name ?? ""));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_place_lends_its_air_while_it_is_there()
    {
        var view = PlaceView.Show(host.World.Assets.Load<Place>("Scene/Places/KettleCrags")!);
        var views = host.World.Service<SceneViews>();
        Assert.Equal(("Kettle Crags", 3), (views.Places.Single().Place.Title, view.Place.Waves.Count));
        Assert.NotNull(view.Owner.FindChild("Water"));
        view.Owner.SetActive(false);
        Assert.Empty(views.Places);
    }
}
