/*
 * Measures the visible texts of all open places and reports those that are too small, don't fit,
 * stick out of their panel or lie on another text. Check turns each line of a text into a
 * rectangle in the window with InWindow, judges its size, and cuts it with Clipped to what can be
 * seen. Leaves then looks for the panel behind it, and at the end the texts of a place are
 * compared in pairs with Overlap and IsCovered. Size and fit have to come before the cutting, or a
 * line half scrolled away would seem too small.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>Texts that nobody can read: too small, cut, beside their panel or under another one.</summary>
internal static class Legibility
{
    /// <summary>In a window of 1280 x 720.</summary>
    private const float SmallestLetters = 15.5f;

    /// <summary>Of a line's height: above and below it are only parts of letters.</summary>
    private const float Body = 0.5f;

    /// <summary>Edges of letters and frames may touch.</summary>
    private const float Touch = 3;

    /// <summary>
    /// Order is the text's index among the place's graphics, and Lines are its rectangles in the
    /// window after cutting.
    /// </summary>
    private sealed record Seen(TextView View, int Order, string Path, Rect[] Lines);

    public static void Check(Player player, Faults faults)
    {
        var language = TranslationsManager.Instance.ISO;
        var window = World.Current.Window.Size;
        // The smaller of the two ratios, so that sizes and tolerances grow and shrink with the
        // window.
        var unit = MathF.Min(window.X / UiCanvas.ReferenceSize.X, window.Y / UiCanvas.ReferenceSize.Y);
        foreach (var place in player.Game.Places())
        {
            var all = new List<Seen>();
            var drawn = place.GetAllBelow<Graphic>();
            foreach (var text in place.GetAllBelow<TextView>()
                .Where(static text => text.Text.Trim().Length > 0 && text.Text != "!" && text.Colour.A > 0.3f && TextSweep.IsSeen(text.Owner)))
            {
                var path = $"{Player.Name(place)}/{text.Owner.Node.Parent?.Owner.Name}/{text.Owner.Name}";
                var lines = text.AreaOf(0, text.Text.Length).Select(line => InWindow(text, line)).ToArray();
                if (lines.Length == 0) continue;
                var letters = lines.Min(static line => line.Height) / unit / 1.5f / Body / 1.22f;
                // It opens or closes just now.
                var scale = text.RectNode.WorldScale;
                if (letters < 1 || scale.Y < 0.98f * scale.X) continue;
                if (letters < SmallestLetters) faults.Add($"{language}, {path}: {letters:0} pixels are too small; \"{text.Text}\"");
                if (!text.Fits) faults.Add($"{language}, {path}: does not fit; \"{text.Text}\"");
                // Lines scrolled out of sight have no size left and drop out here, so they neither
                // leave a panel nor cover anything.
                lines = [.. lines.Select(line => Clipped(text, line)).Where(static line => line.Width > 1 && line.Height > 1)];
                if (lines.Length == 0) continue;
                if (Leaves(text, lines, window, Touch * unit) is { } panel) faults.Add($"{language}, {path}: leaves {panel}; \"{text.Text}\"");
                all.Add(new Seen(text, drawn.IndexOf(text), path, lines));
            }
            // Each pair is looked at once. The graphics between the two are handed to IsCovered:
            // if one nearly opaque picture there holds the centre of every line of the first text,
            // that text is hidden and there is no clash. This needs the texts in the same order as
            // the graphics.
            for (var one = 0; one < all.Count; one++)
                for (var other = one + 1; other < all.Count; other++)
                    if (all[one].Lines.Any(line => all[other].Lines.Any(with => Overlap(line, with, Touch * unit)))
                        && !IsCovered(all[one], drawn[all[one].Order..all[other].Order]))
                        faults.Add($"{language}, {all[one].Path}: \"{all[one].View.Text}\" and {all[other].Path}: \"{all[other].View.Text}\" cover each other");
        }
    }

    /// <summary>The nearest picture below it, if it begins on that; otherwise the window.</summary>
    private static string? Leaves(TextView text, Rect[] lines, Vector2 window, float touch)
    {
        // The first picture upwards that is visible enough and holds the centres of all lines
        // decides alone; those further out are not asked.
        for (var node = text.Node.Parent; node is RectNode rect; node = node.Parent)
        {
            if (rect.Owner.Get<ImageView>() is not { } image || image.Colour.A < 0.2f) continue;
            var area = rect.WorldRect;
            if (!lines.All(line => area.Contains(line.Center))) continue;
            // On a button there is some room beside it.
            var over = rect.Owner.Get<Selectable>().Exists() ? -touch : touch;
            // Only the sides are tested. With a touch of 3 and a panel from 100 to 300, a text may
            // reach from 97 to 303, but on a button only from 103 to 297.
            return lines.Any(line => line.X < area.X - over || line.Max.X > area.Max.X + over) ? rect.Owner.Name : null;
        }
        return lines.Any(line => line.X < -touch || line.Max.X > window.X + touch) ? "the window" : null;
    }

    /// <summary>By a panel that lies between it and the other text.</summary>
    private static bool IsCovered(Seen text, IEnumerable<Graphic> above) =>
        above.OfType<ImageView>().Any(image => image.Colour.A > 0.8f && TextSweep.IsSeen(image.Owner)
            && text.Lines.All(line => image.RectNode.WorldRect.Contains(line.Center)));

    private static Rect InWindow(TextView text, Rect line)
    {
        var (own, world, scale) = (text.RectNode.Rect, text.RectNode.WorldRect, text.RectNode.WorldScale);
        return new Rect(world.X + (line.X - own.X) * scale.X, world.Y + (line.Y - own.Y + line.Height * (1 - Body) / 2) * scale.Y,
            line.Width * scale.X, line.Height * Body * scale.Y);
    }

    private static Rect Clipped(TextView text, Rect line)
    {
        // Begins at the text itself and goes up to the top, since clips within clips each take
        // something away.
        for (var node = text.Node; node is RectNode rect; node = node.Parent)
            if (rect.Owner.Get<RectClip>().Exists())
            {
                var min = Vector2.Max(line.Min, rect.WorldRect.Min);
                // The outer Max keeps the size from falling below zero: a line from 0 to 50 in a
                // clip from 100 to 200 becomes 100 to 100, with no width.
                line = Rect.FromMinMax(min, Vector2.Max(min, Vector2.Min(line.Max, rect.WorldRect.Max)));
            }
        return line;
    }

    /// <summary>
    /// They must share more than touch in both directions; lines that only meet at an edge or a
    /// corner don't count.
    /// </summary>
    private static bool Overlap(Rect one, Rect other, float touch) =>
        MathF.Min(one.Max.X, other.Max.X) - MathF.Max(one.X, other.X) > touch && MathF.Min(one.Max.Y, other.Max.Y) - MathF.Max(one.Y, other.Y) > touch;
}
