using System.Collections.Frozen;

namespace Stonewake.Game.Flow;

/// <summary>
/// Marks the method that answers a word of a shortcut: a static `Destination? Name(string parameter)` in a class whose name ends with "Transitions".
/// Shortcuts are short texts of content that lead to a place, like "shop:magical". None means that there is no way now.
/// </summary>
/// <param name="word">Alone, or with the parameter for which the button says something else, open or not.</param>
/// <param name="label">The text of a button that leads there.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ShortcutAttribute(string word, string label) : Attribute
{
    public string Word => word;
    public string Label => label;
}

/// <summary>Where a shortcut leads.</summary>
/// <param name="Label">If the button says something else than usual.</param>
internal sealed record Destination(ManagerGameFlow.eGameState State, string Screen, string Parameters = "", string? Label = null);

internal static class Shortcuts
{
    private static readonly FrozenDictionary<string, (string Label, Func<string, Destination?> Find)> Words = Transitions.Methods<ShortcutAttribute>()
        .ToFrozenDictionary(static found => found.Mark.Word, static found => (found.Mark.Label, found.Method.CreateDelegate<Func<string, Destination?>>()));

    /// <param name="label">Stays as it is for an unknown word.</param>
    public static Destination? Find(string shortcut, ref string label)
    {
        var parts = shortcut.Split(':');
        if (!Words.TryGetValue(string.Join(':', parts.Take(2)), out var word) && !Words.TryGetValue(parts[0], out word)) return null;
        var place = word.Find(parts.ElementAtOrDefault(1) ?? "");
        label = place?.Label ?? word.Label;
        return place;
    }
}
