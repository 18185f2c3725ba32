using Stonewake.Engine;
using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Tests;

[Trait("Checks", "Content")]
public sealed class PictureTests
{
    private readonly AssetStore assets = new HeadlessHost().World.Assets;

    [Fact]
    public void Every_creature_has_its_portrait()
    {
        var missing = PlayedGame.Rows<CreatureRow>()
            .Where(row => assets.Load<Texture>($"Scene/Creatures/{row.Animation.Split('/')[^1]}/UI/transparent_fire_") == null)
            .Select(static row => $"{row.Sku}: animation names {row.Animation}, which has no portrait.").ToArray();
        Assert.True(missing.Length == 0, string.Join('\n', missing));
    }

    [Fact]
    public void Whatever_lies_at_the_Waking_Ring_has_a_picture_and_a_model()
    {
        using var game = new TestGame();
        var missing = GatchaLists.Stones.Concat(GatchaLists.ElementalStones).Concat(GatchaLists.Chests).Concat(GatchaLists.Guests)
            .Where(good => assets.Load<Texture>(good.Picture) == null || assets.Load<ObjectTemplate>("Scene/Objects/" + good.Model.Path) == null)
            .Select(static good => $"{good.Sku}: {good.Picture}, {good.Model.Path}").ToArray();
        Assert.True(missing.Length == 0, string.Join('\n', missing));
    }

    [Fact]
    public void Every_line_of_the_list_of_pictures_leads_to_one()
    {
        var broken = assets.LoadText("UI/Pictures")!.Split('\n').Where(line => line.Contains('=') && !line.StartsWith('#') && !line.EndsWith("/*"))
            .Where(line => assets.Load<Texture>(line.Split('=')[0].Trim().Replace("*", "any")) == null);
        Assert.True(!broken.Any(), string.Join('\n', broken));
    }
}
