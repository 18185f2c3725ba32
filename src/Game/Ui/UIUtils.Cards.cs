/*
 * Gives the template paths of the normal and heroic circular creature cards and loads one by path.
 */
namespace Stonewake.Game.Ui;

/// <summary>The cards that stand for creatures in lists.</summary>
public static partial class UIUtils
{
    public enum CardType { NORMAL, HEROIC }

    public static string GetCircularPrefabPathNormal() => ListCreatureCircularCard.Template;
    public static string GetCircularPrefabPathHeroic() => ListCreatureCircularCard.Template + "Heroic";

    /// <summary>
    /// An empty path answers null before the assets are asked.
    /// </summary>
    public static ObjectTemplate? GetCircularCard(string path) => path.Length == 0 ? null : World.Current.Assets.Load<ObjectTemplate>(path);
}
