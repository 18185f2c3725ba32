using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Json;

namespace Stonewake.Server.Players;

/// <summary>What the townsfolk say to the player: something useful about whatever he names, else a friendly word.</summary>
/// <param name="heard">What was said a moment ago. Nobody repeats it while there is something else to say.</param>
internal sealed partial class ChatAnswers(ServerContent content, TownSpeech speech, HashSet<string> heard)
{
    private const double Silence = 0.35;

    /// <summary>Each is stronger than the next one, and the last one than the first.</summary>
    private static readonly string[] Circle = ["water", "fire", "air", "earth"];

    /// <summary>None, one or two.</summary>
    public IEnumerable<string> To(string text, Lot lot)
    {
        var words = Words(text);
        if (About(words, lot) is { } known) return known;
        if (speech.Lines.Items("tips")!.FirstOrDefault(tip => tip.Items("words")!.Any(word => Holds(words, word.AsText()))) is { } found
            && IsQuestion(text, words))
            return Some(Lines(found.Items("answers")), lot, 2);
        if (IsQuestion(text, words)) return Some(Lines(speech.Lines.Items("shrugs")), lot, 1);
        return lot.Of("silence").Share < Silence ? [] : Some(Lines(speech.Lines.Items("friendly")), lot, 1);
    }

    /// <summary>Without signs, and with a space at both ends.</summary>
    public static string Words(string text) => $" {NoWord().Replace(text.ToLowerInvariant(), " ").Trim()} ";

    /// <summary>How the name is found among the words. Where there are no spaces between words, anything may stand beside it.</summary>
    public static string Sought(string name) => Words(name) is var words && words[1] >= '\u2E80' ? words.Trim() : words;

    /// <summary>Words begin after a space where there are spaces between words.</summary>
    private static bool Holds(string words, string word) => words.Contains(word[0] < '\u2E80' ? " " + word : word, StringComparison.Ordinal);

    /// <summary>The longest name in the text counts.</summary>
    private IEnumerable<string>? About(string words, Lot lot)
    {
        var named = speech.Names.Where(name => words.Contains(name.Key, StringComparison.Ordinal))
            .OrderByDescending(static name => name.Key.Length)
            .FirstOrDefault();
        if (named.Value is not { } tid) return null;
        var name = speech.Text(tid);
        var sku = tid["TID_".Length..].ToLowerInvariant();
        if (content.Creature(sku) is { } creature)
            return Fill("creature", name, Named(creature.Element), Named(Beaten(creature.Element)), Named(Beating(creature.Element)));
        if (content.Table<CampaignLevel>()[sku] is { } level)
        {
            var elements = content.Table<CampaignWave>()
                .Where(wave => wave.DifficultyLevel == level.EasyLevel)
                .SelectMany(static wave => Enemy().Matches(wave.Enemies))
                .Select(enemy => content.Creature(enemy.Value)?.Element)
                .OfType<string>();
            var most = elements.CountBy(static element => element).OrderByDescending(static element => element.Value).FirstOrDefault().Key ?? Circle[0];
            return Fill("level", name, Named(most), Named(Beating(most)));
        }
        return Fill("set", name, speech.Text(tid + "_DESC"));

        string Named(string element) => speech.Text("TID_ELEMENT_" + element.ToUpperInvariant());
        IEnumerable<string> Fill(string kind, params object[] parameters) =>
            Some(Lines(speech.Lines.Items(kind)).Select(line => string.Format(System.Globalization.CultureInfo.InvariantCulture, line, parameters)), lot, 2);
    }

    private static string Beaten(string element) => element switch
    {
        "light" => "dark",
        "dark" => "light",
        _ => Circle[(Array.IndexOf(Circle, element) + 1) % Circle.Length]
    };

    private static string Beating(string element) => element switch
    {
        "light" => "dark",
        "dark" => "light",
        _ => Circle[(Array.IndexOf(Circle, element) + Circle.Length - 1) % Circle.Length]
    };

    private static bool IsQuestion(string text, string words) => text.AsSpan().ContainsAny('?', '？') || Question().IsMatch(words) && !text.EndsWith('!');

    private static IEnumerable<string> Lines(JsonArray? lines) => lines!.Select(static line => line.AsText());

    private IEnumerable<string> Some(IEnumerable<string> all, Lot lot, int most)
    {
        var lines = all.ToArray();
        if (lines.Where(line => !heard.Contains(line)).ToArray() is { Length: > 0 } fresh) lines = fresh;
        var (first, count) = (lot.Of("line").Below(lines.Length), 1 + lot.Of("count").Below(Math.Min(most, lines.Length)));
        return Enumerable.Range(first, count).Select(number => lines[number % lines.Length]);
    }

    [GeneratedRegex(@"[^\p{L}\p{N}]+")]
    private static partial Regex NoWord();

    /// <summary>"What a nice harbour" and "How lovely" are none.</summary>
    [GeneratedRegex("^ (what (?!an? )|how (?:about|can|come|could|did|do|does|far|is|long|many|much|often|to) |(?:where|who|why|when|which|can|is|does|do|anybody|any) )")]
    private static partial Regex Question();

    [GeneratedRegex(@"creature_\d+")]
    private static partial Regex Enemy();
}
