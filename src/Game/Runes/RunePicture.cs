using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>A rune as it is seen everywhere: the stone of its shape, the sign of its set in the colour of its rarity, and its level.</summary>
public sealed class RunePicture : Component
{
    public const string Template = "UI/Prefabs/RunePicture";

    private const string Art = "UI/Assets/Runes/Runes Art/", Dark = "rune_rarity_0006";

    /// <summary>Levels above this one were added later and are marked.</summary>
    private const int OldMaxLevelGlyphs = 15;

    [Part("hole")] private ImageView hole = null!;
    [Part("rune")] private ImageView stone = null!;
    [Part("icon")] private ImageView sign = null!;
    [Part("BGLevel")] private TextView level = null!;
    [Part("StrokeLevel")] private SceneObject stroke = null!;

    public static string HolePath(TRuneShape shape) => "UI/Assets/Runes/rune-hole-empty-" + shape.Path;
    public static string StonePath(TRuneShape shape) => Art + "base-" + shape.Path;

    /// <param name="held">The level whose colour it has, if that is another one.</param>
    public static string Write(int level, int? held = null)
    {
        var number = level.ToString(CultureInfo.InvariantCulture);
        return (held ?? level) > OldMaxLevelGlyphs ? $"<color=#F68B2C>{number}</color>" : number;
    }

    public void show(TRune rune, bool withHole, bool withLevel = true)
    {
        var runes = RuneManager.Instance;
        if (runes.getShape(rune.ShapeSku) is not { } shape || runes.getType(rune.TypeSku) is not { } type || runes.getRarity(rune.RaritySku) is not { } rarity)
            return;
        hole.Owner.SetActive(withHole);
        if (withHole) Paint(hole, HolePath(shape));
        Paint(stone, StonePath(shape) + (rarity.Sku == Dark ? "-dark" : ""));
        Paint(sign, $"{Art}icon-base-{type.IconName}-R{rarity.Path}");
        level.Owner.SetActive(withLevel);
        stroke.SetActive(rune.Level > OldMaxLevelGlyphs && rune.Level == runes.maxLevel(rune.RaritySku));
        level.Text = Write(rune.Level);
    }

    private static void Paint(ImageView view, string path) => view.Sprite = World.Current.Assets.Load<Sprite>(path);
}

public static class RunePictures
{
    extension(TRune rune)
    {
        /// <summary>Shows the rune on an object, as large as that.</summary>
        /// <param name="grey">It can't be used now.</param>
        public void buildIcon(SceneObject place, bool withHole = false, bool grey = false, bool withLevel = true)
        {
            if (!place.GetBelow<RunePicture>().Exists(out var picture))
            {
                picture = place.Node.Make<RunePicture>(RunePicture.Template);
                (picture.RectNode.AnchorMin, picture.RectNode.AnchorMax, picture.RectNode.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
            }
            picture.Owner.SetActive(true);
            picture.show(rune, withHole, withLevel);
            if (grey || picture.Get<UIImageModifier>() != null)
                picture.Owner.GetOrAdd<UIImageModifier>()
                    .SetState(grey ? UIImageModifier.EImageState.E_IMAGE_DISABLED : UIImageModifier.EImageState.E_IMAGE_NORMAL, false, false);
        }
    }

    extension(TRune)
    {
        public static void setVisibility(SceneObject place, bool visible)
        {
            if (place.GetBelow<RunePicture>().Exists(out var picture)) picture.Owner.SetActive(visible);
        }

        public static void destroy(SceneObject place) => TRune.setVisibility(place, false);
    }
}
