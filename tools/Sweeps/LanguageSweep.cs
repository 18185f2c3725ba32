/*
 * Walks through the places an Explorer can reach and has the TranslationsManager load its texts
 * again in each, to see whether the visible text views keep their words. In the town, or where the
 * open place has "Settings" in its name, Run switches to the other language and back; elsewhere it
 * reloads the current one. The words noted before, between and after are matched by index, so one
 * array of views serves the whole step. DefinedTexts has to run first, since it tells which
 * English texts must change with the language.
 */
using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>With each place open all texts are read anew, as new content does it. In the town and its settings, where the player can choose it, another
/// language is spoken meanwhile. Every text has its words afterwards.</summary>
internal static partial class LanguageSweep
{
    private const string First = "en";

    /// <summary>Seconds after which what is counted every second has been written anew.</summary>
    private const double Moment = 1.5;

    public static void Run(Faults faults, string[] arguments)
    {
        var other = arguments.ElementAtOrDefault(0) ?? "de";
        using var player = Player.BeginNamed(First);
        var ids = DefinedTexts(TranslationsManager.Instance);
        var explorer = new Explorer(player, deepest: 3);
        explorer.Begin(arguments.ElementAtOrDefault(1) ?? "");
        var told = new HashSet<string>();
        while (explorer.Next() is { } way)
        {
            if (!player.InTown && !player.GoBack()) player.Again();
            if (!explorer.Reach(way) || !explorer.Press(way.Name)) continue;
            explorer.Look([.. way.Before, way.Name]);
            // After a new start it is another one.
            var texts = TranslationsManager.Instance;
            TextView[] seen = [.. player.Game.Places().SelectMany(static place => place.GetAllBelow<TextView>()).Where(static text => TextSweep.IsSeen(text.Owner))];
            var before = Array.ConvertAll(seen, static text => text.Text);
            // It stays the same array unless the language is switched. The test "between !=
            // before" below compares references, and so tells whether that was done.
            var between = before;
            if (player.InTown || player.Open.Contains("Settings", StringComparison.Ordinal))
            {
                texts.setLanguageFromISOString(other, persist: false);
                player.Wait(Moment);
                // A view that is gone gives "", which can't pass for an unchanged text, since the
                // check below skips empty ones.
                between = Array.ConvertAll(seen, static text => text.Exists() ? text.Text : "");
                texts.setLanguageFromISOString(First, persist: false);
            }
            else texts.reloadCurrentLanguage();
            player.Wait(Moment);
            for (var i = 0; i < seen.Length; i++)
            {
                if (!seen[i].Exists()) continue;
                faults.Try();
                var name = $"{Place(seen[i])}/{seen[i].Owner.Node.Parent?.Owner.Name}/{seen[i].Owner.Name}";
                // Both checks share told, so a view is reported once under its name, however many
                // ways lead to it.
                if (Plain(before[i]) != Plain(seen[i].Text) && told.Add(name)) faults.Add($"{way}: {name} said \"{before[i]}\" and now says \"{seen[i].Text}\"");
                else if (between != before && before[i].Length > 0 && between[i] == before[i] && ids.TryGetValue(before[i], out var id) && told.Add(name))
                    faults.Add($"{way}: {name} still says \"{before[i]}\" ({id}) in the other language");
            }
        }

        // What is the same in both says nothing.
        Dictionary<string, string> DefinedTexts(TranslationsManager manager)
        {
            var all = File.ReadLines(Path.Combine(World.Current.Assets.Folder.Root, "Languages", "english.txt"))
                .Select(static line => line.Split('=')[0]).Where(static id => id.StartsWith("TID_", StringComparison.Ordinal)).Distinct()
                .ToDictionary(static id => id, id => manager.get(id));
            // The English words must be in the dictionary before this, as get answers in the
            // language that is set.
            manager.setLanguageFromISOString(other, persist: false);
            var foreign = all.Where(text => manager.get(text.Key) != text.Value).GroupBy(static text => text.Value).ToDictionary(static same => same.Key, static same => same.First().Key);
            // Two ids can share an English text. If both say "Level" and only one changes, "Level"
            // is dropped, because a view that still says it may rightly show the other id.
            foreach (var (id, text) in all)
                if (manager.get(id) == text) foreign.Remove(text);
            manager.setLanguageFromISOString(First, persist: false);
            return foreign;
        }
    }

    private static string Place(TextView text)
    {
        var node = text.Owner.Node;
        while (node.Owner.Get<UIBase>() is null && node.Parent is { } parent) node = parent;
        return node.Owner.Name.Replace("(Clone)", "");
    }

    /// <summary>Time goes on meanwhile.</summary>
    private static string Plain(string text) => Numbers().Replace(text, "");

    /// <summary>
    /// With amounts and times taken out, "Ends in 2d 5h" and "Ends in 2d 4h" are equal, so a
    /// running countdown is no fault.
    /// </summary>
    [GeneratedRegex(@"[\d.,:%]+[dhms]?")]
    private static partial Regex Numbers();
}
