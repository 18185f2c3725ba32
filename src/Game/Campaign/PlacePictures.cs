namespace Stonewake.Game.Campaign;

/// <summary>The picture of a place, as large as a screen.</summary>
public static class PlacePictures
{
    /// <summary>Some dungeons stand in a region of the campaign and have a picture of their own.</summary>
    public static Sprite? Of(DungeonContent.TLevel? level) => level is null ? null
        : SpecialDungeonManager.Instance.getRegion(level.Region) is { } region && ScreenMapSDDetail.PictureOf(region).Exists(out var own) ? own
        : Of(level.Path);

    /// <summary>A strip of the place.</summary>
    public static Texture? Thumb(DungeonContent.TLevel level) => new[] { level.File.Split('_')[0], level.Path }
        .Select(static place => World.Current.Assets.Load<Texture>($"Scene/Backgrounds/{place}/UI/thumb"))
        .FirstOrDefault(static picture => picture.Exists());

    /// <summary>Regions of the campaign are painted for their maps, dungeons for their screens.</summary>
    public static Sprite? Of(string path)
    {
        if (path.Length == 0) return null;
        string[] places = [$"Scene/Backgrounds/{path}/UI/map-detail-BG", "UI/Assets/Backgrounds/Art BGS/" + path];
        return places.Select(World.Current.Assets.Load<Sprite>).FirstOrDefault(static picture => picture.Exists());
    }
}
