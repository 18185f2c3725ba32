using System.Text.RegularExpressions;
using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Ui;

/// <summary>Which drawing is shown for a path: "UI/Assets/Icons/xp = Icons/Star". A star in both stands for the same text, and "*/xp" for that name
/// in any folder. Whole paths count first, then names, then the other stars; what they give may be in the list again.</summary>
internal sealed class PictureList
{
    private const string List = "UI/Pictures", Art = "UI/Art/";

    private readonly Dictionary<string, string> exact = new(StringComparer.Ordinal);
    private readonly List<(Regex Pattern, string Target)> patterns = [];

    public PictureList(AssetStore store)
    {
        foreach (var line in (store.LoadText(List) ?? "").Split('\n'))
        {
            var sign = line.IndexOf('=');
            if (sign < 0 || line.StartsWith('#')) continue;
            string from = line[..sign].Trim(), to = line[(sign + 1)..].Trim();
            if (from.LastIndexOf('*') > 0) patterns.Add((new Regex("^" + Regex.Escape(from).Replace("\\*", "(.+)") + "$"), to));
            else exact.TryAdd(from, to);
        }
    }

    /// <summary>The path of the drawing, or the path itself.</summary>
    public string Resolve(string path)
    {
        for (var step = 0; step < 8; step++)
            if (Next(path) is { } next) path = next;
            else break;
        return path;
    }

    private string? Next(string path)
    {
        if (path.StartsWith(Art, StringComparison.Ordinal)) return null;
        if (exact.TryGetValue(path, out var target) || exact.TryGetValue("*/" + Path.GetFileName(path), out target)) return Full(target);
        foreach (var (pattern, to) in patterns)
            if (pattern.Match(path) is { Success: true } match) return Full(to.Replace("*", match.Groups[1].Value));
        return null;
    }

    private static string Full(string target) =>
        target.StartsWith("Icons/", StringComparison.Ordinal) || target.StartsWith("Frames/", StringComparison.Ordinal) ? Art + target : target;
}
