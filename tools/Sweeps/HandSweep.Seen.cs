using System.Numerics;
using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>The lists and the tabs that a player sees before him.</summary>
internal static partial class HandSweep
{
    /// <summary>Pixels that may lie out of sight without anybody missing them.</summary>
    private const float Unseen = 12;

    private static string Sign(Player player) => player.Open + " " + string.Join(' ', Lit(player).Select(static row => string.Join('&', row.Lit.Select(static tab => tab.Name))));

    /// <summary>Rows of tabs in the front place, and those of each that look chosen.</summary>
    private static List<(SceneObject Row, SceneObject[] Lit)> Lit(Player player)
    {
        var rows = new List<(SceneObject, SceneObject[])>();
        if (player.Game.Places().FirstOrDefault() is not { } front) return rows;
        foreach (var row in front.GetAllBelow<PushButton>(inactive: false).Where(static button => RampOf(button) is not null).GroupBy(static button => button.Node.Parent))
            if (row.Count() > 1 && row.Select(static button => RampOf(button)!.Path).Distinct().Count() == 1 && row.All(static button => RampOf(button)!.Ramp is "gold" or "night" or "plum")
                && row.Select(static button => RampOf(button)!.Ramp).Distinct().Count() > 1)
                rows.Add((row.Key!.Owner, [.. row.Where(static button => RampOf(button)!.Ramp == "gold").Select(static button => button.Owner)]));
        foreach (var row in front.GetAllBelow<CheckToggle>(inactive: false).Where(static toggle => toggle.Group.Exists()).GroupBy(static toggle => toggle.Group))
            rows.Add((row.Key!.Owner, [.. row.Where(static toggle => toggle.IsOn).Select(static toggle => toggle.Owner)]));
        return rows;
    }

    private static VectorPicture? RampOf(PushButton button) => button.Get<ImageView>()?.Sprite?.Texture as VectorPicture;

    private static IEnumerable<ScrollView> Views(Player player) =>
        player.Game.Places().Take(1).SelectMany(static place => place.GetAllBelow<ScrollView>(inactive: false)).Where(static view => view.Content.Exists() && Meets(view, Middle(view)));

    private static string NameOf(SceneObject thing) => string.Join('/', Above(thing).Reverse().Skip(1));
    private static string Ways(string path) => Sweeps.Way.Short(path);

    private static IEnumerable<string> Above(SceneObject thing)
    {
        for (var node = thing.Node; node is not null; node = node.Parent) yield return Player.Name(node.Owner);
    }

    private static Rect Seen(ScrollView view)
    {
        var (area, window) = (view.RectNode.WorldRect, World.Current.Window.Size);
        var min = Vector2.Max(area.Min, Vector2.Zero);
        return Rect.FromMinMax(min, Vector2.Max(min, Vector2.Min(area.Max, new Vector2(window.X, window.Y))));
    }

    private static Vector2 Middle(ScrollView view) => Seen(view).Center;

    private static bool Meets(ScrollView view, Vector2 at) =>
        PointerRouter.Current.Hit(at) is { } hit && UIUtils.is1stChildOf2nd(hit, view.Owner);

    /// <summary>From 0 at the start to 1.</summary>
    private static float Place(ScrollView view) => Hidden(view) is { Y: > Unseen } ? 1 - view.NormalisedPosition.Y : view.NormalisedPosition.X;

    /// <summary>How much more there is than fits, if it is worth a turn.</summary>
    private static Vector2? Hidden(ScrollView view)
    {
        var rest = view.Content!.WorldRect.Size - view.RectNode.WorldRect.Size;
        return rest.X > Unseen || rest.Y > Unseen ? rest : null;
    }
}
