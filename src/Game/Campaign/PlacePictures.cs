namespace Stonewake.Game.Campaign;

/// <summary>The picture of a place, as large as a screen.</summary>
public static class PlacePictures
{
    /// <summary>Regions of the campaign are painted for their maps, dungeons for their screens.</summary>
    public static Sprite? Of(string path)
    {
        if (path.Length == 0) return null;
        string[] places = [$"Scene/Backgrounds/{path}/UI/map-detail-BG", "UI/Assets/Backgrounds/Art BGS/" + path];
        return places.Select(World.Current.Assets.Load<Sprite>).FirstOrDefault(static picture => picture.Exists());
    }
}
