using Stonewake.Engine.Ui;

namespace Stonewake.Game.Dungeons;

/// <summary>Small pictures of what regions are about and of who may go there. They tell their names when they are touched.</summary>
internal static class RegionSigns
{
    public static void Show(SceneObject row, IEnumerable<DungeonContent.TRegion> regions) =>
        Show(row, regions.SelectMany(static region => region.Icons.Select(icon => SignOf(icon, region)).Concat(region.Filter?.Signs ?? [])));

    public static void Show(SceneObject row, IEnumerable<(string Icon, string Name)> signs)
    {
        row.Node.DestroyChildren();
        foreach (var (icon, name) in signs.Distinct())
        {
            var sign = row.Node.Make("UI/Screens/ScreenMapDetail & ScreenMapSDDetail Items/CreatureTagIcon");
            if (sign.FindBelow("Icon").Exists(out var picture) && picture.Get<ImageView>().Exists(out var image))
                image.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + icon);
            if (name.Length > 0)
                TooltipManager.Instance.add(sign, null, TooltipManager.eAnchorType.E_CENTER,
                    TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, name);
        }
    }

    /// <summary>A region can be known by the glyphs that are found there.</summary>
    private static (string Icon, string Name) SignOf(string icon, DungeonContent.TRegion region) =>
        RuneManager.Instance.getType(icon) is { } set ? ("icon-glyph-" + set.IconName, set.Name) : (icon, region.Name);
}
