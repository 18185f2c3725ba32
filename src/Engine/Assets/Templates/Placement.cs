/*
 * Turns the short texts of the "at" and "size" attributes into the anchors, pivot, position and
 * size of a RectNode. SetPlace sets the pivot and moves only anchors that coincide, while SetSize
 * pins an unstretched axis to the pivot and leaves the position alone, so the two can be applied
 * in either order. A text of the wrong shape throws FormatException, which TemplateReader turns
 * into a report.
 */
using System.Collections.Frozen;
using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Assets;

/// <summary>The short forms of place and size.</summary>
internal static class Placement
{
    private static readonly FrozenDictionary<string, Vector2> Corners = new Dictionary<string, Vector2>
    {
        ["top-left"] = new(0, 1), ["top"] = new(0.5f, 1), ["top-right"] = new(1, 1),
        ["left"] = new(0, 0.5f), ["center"] = new(0.5f, 0.5f), ["right"] = new(1, 0.5f),
        ["bottom-left"] = new(0, 0), ["bottom"] = new(0.5f, 0), ["bottom-right"] = new(1, 0),
    }.ToFrozenDictionary();

    /// <summary>"top-left 40 30": anchored to that corner, 40 inwards and 30 inwards. On a centred axis positive is right and up.</summary>
    public static void SetPlace(RectNode rect, string value)
    {
        var words = value.Split(' ');
        if (!Corners.TryGetValue(words[0], out var corner) || words.Length is not (1 or 3)) throw new FormatException();
        Vector2 min = rect.AnchorMin, max = rect.AnchorMax;
        // A stretched axis keeps its anchors: after the size "* 50", "top" moves only the vertical
        // pair, to 1.
        if (min.X == max.X) min.X = max.X = corner.X;
        if (min.Y == max.Y) min.Y = max.Y = corner.Y;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (min, max, corner);
        var way = words.Length == 1 ? Vector2.Zero : new Vector2(FieldValues.Number(words[1]), FieldValues.Number(words[2]));
        // Offsets change sign at the right and top edges: "top-right 40 30" gives (-40, -30),
        // "bottom-left 40 30" gives (40, 30).
        rect.AnchoredPosition = new Vector2(corner.X == 1 ? -way.X : way.X, corner.Y == 1 ? -way.Y : way.Y);
    }

    /// <summary>Each of width and height is a number, "*" (as large as the parent), "*-40" (40 less) or "auto" (as large as the content).</summary>
    public static void SetSize(RectNode rect, string value)
    {
        var words = value.Split(' ');
        if (words.Length != 2) throw new FormatException();
        var (left, right, width) = Axis(words[0], rect.Pivot.X);
        var (bottom, top, height) = Axis(words[1], rect.Pivot.Y);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (new Vector2(left, bottom), new Vector2(right, top), new Vector2(width, height));
        bool autoWidth = words[0] == "auto", autoHeight = words[1] == "auto";
        // An earlier "auto" may have left a FitContent, whose flags have to be cleared when a
        // fixed size replaces it.
        if (!autoWidth && !autoHeight && rect.Owner.Get<FitContent>() is null) return;
        var fit = rect.Owner.GetOrAdd<FitContent>();
        (fit.Width, fit.Height) = (autoWidth, autoHeight);
    }

    /// <summary>
    /// "*-40" gives anchors 0 and 1 with size -40; "120" at pivot 0.5 gives both anchors 0.5 with
    /// size 120.
    /// </summary>
    private static (float Min, float Max, float Size) Axis(string word, float pivot) => word switch
    {
        "*" => (0, 1, 0),
        "auto" => (pivot, pivot, 0),
        _ when word.StartsWith('*') => (0, 1, FieldValues.Number(word[1..])),
        _ => (pivot, pivot, FieldValues.Number(word)),
    };
}
