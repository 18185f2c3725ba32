using Stonewake.Engine.Assets;

namespace Stonewake.Game.Tests.Altar;

public sealed class ShapeTests
{
    /// <summary>Its model comes late, as on a slow machine.</summary>
    [Fact]
    public void The_old_shape_does_not_stand_beside_the_new_one()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var creature = CreatureManager.Instance.Obtained.items().First(static creature => creature.Sku == "creature_0204");
        game.World.Assets.Load<ObjectTemplate>(CharacterHelper.GetAnimatorCreaturePath(creature));
        using var comes = new ManualResetEventSlim();
        game.World.Assets.Add(new LateModel(CharacterHelper.GetAnimatorCreaturePath(CreatureManager.Instance.get("creature_0203")!), comes));
        var result = game.Open<ScreenGodAltarResult>("GodAltarResult", $"E_EVOLVE,{creature.ID},{creature.Sku}");
        game.Run(2);
        comes.Set();
        game.RunUntil(() => result.IsFullyLoaded);
        game.Run(0.5);
        Assert.Single(ObjectSearch.FindAny<CreatureHolder>()!.Model!.Node.Parent!.Children);
    }

    private sealed class LateModel(string late, ManualResetEventSlim comes) : IAssetLoader
    {
        public Type AssetType => typeof(ObjectTemplate);

        public Asset? Load(AssetStore store, string path)
        {
            if (path == late) comes.Wait();
            return null;
        }
    }
}
