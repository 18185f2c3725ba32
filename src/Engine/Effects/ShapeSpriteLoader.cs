using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Effects;

/// <summary>Gives single soft shapes of the effects to sprites in the scene: "Shapes/ring".</summary>
public sealed class ShapeSpriteLoader : IAssetLoader
{
    private const string Folder = "Shapes/";

    public Type AssetType => typeof(Sprite);

    public Asset? Load(AssetStore store, string path)
    {
        if (!path.StartsWith(Folder, StringComparison.Ordinal)) return null;
        var (low, high) = SpriteSheet.Area(SpriteSheet.Number(path[Folder.Length..]));
        var sheet = SpriteSheet.Picture;
        // Its rows are counted from the top.
        return new Sprite(sheet, new Rect(low.X * sheet.Width, (1 - high.Y) * sheet.Height, (high.X - low.X) * sheet.Width, (high.Y - low.Y) * sheet.Height));
    }
}
