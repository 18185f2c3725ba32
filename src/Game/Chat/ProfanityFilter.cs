using System.Collections.Frozen;
using System.Text;
using System.Text.RegularExpressions;

namespace Stonewake.Game.Chat;

/// <summary>
/// Finds web addresses and forbidden words in what a player types, also when they are disguised. What stands in the lists of "BlackLists" may use patterns.
/// </summary>
public sealed partial class ProfanityFilter
{
    private const string Removed = ".,:;-_=";

    private static readonly string[] Shorteners =
    [
        "bit.ly", "goo.gl", "tinyurl.com", "ow.ly", "is.gd", "buff.ly", "adf.ly", "t.co", "clck.ru",
        "mcaf.ee", "su.pr", "cutt.ly", "rebrand.ly", "tiny.cc", "shorte.st", "v.gd", "rb.gy", "t.ly",
        "x.co", "lnkd.in", "db.tt", "qr.ae", "cur.lv", "ity.im", "q.gs", "po.st", "bc.vc", "soo.gd", "j.mp",
        "buzurl.com", "cutt.us", "u.bb", "yourls.org", "prettylinkpro.com", "scrnch.me", "vzturl.com",
    ];

    /// <summary>An accent may be typed as a sign of its own, behind its letter.</summary>
    private static readonly FrozenDictionary<char, (string Plain, string Accented)> Accents = new Dictionary<char, (string, string)>
    {
        ['\u0300'] = ("aeiou", "àèìòù"),
        ['\u0301'] = ("aeiouy", "áéíóúý"),
        ['\u0302'] = ("aeiou", "âêîôû"),
        ['\u0303'] = ("aon", "ãõñ"),
        ['\u0306'] = ("gи", "ğй"),
        ['\u0308'] = ("aeiouе", "äëïöüё"),
        ['\u0327'] = ("cs", "çş"),
    }.ToFrozenDictionary();

    private readonly Regex links = new($@"https?\s*:|{string.Join('|', Shorteners.Select(static domain => $@"\b{domain.Replace(".", @"\s*\.\s*")}\b"))}");
    private readonly Dictionary<string, Regex?> lists = [];

    public static ProfanityFilter Instance => SingletonManager.Get<ProfanityFilter>();

    /// <summary>False if something has to go.</summary>
    /// <param name="filteredValue">What may be shown.</param>
    public bool Check(string value, string language, out string filteredValue)
    {
        filteredValue = value;
        if (links.IsMatch(Dot().Replace(value, ".")))
        {
            filteredValue = "(link deleted)";
            return false;
        }
        if (List(language) is not { } words) return true;
        var letters = value.ToCharArray();
        // Who writes Turkish means "ı" by "I", and "i" if he has no Turkish keys.
        foreach (var reading in TranslationsManager.Instance.ISO == TranslationsManager.eISO.tr ? [value, value.Replace('I', 'ı')] : (string[])[value])
        {
            var (plain, places) = Normalise(reading);
            foreach (Match match in words.Matches(plain))
                Array.Fill(letters, '*', places[match.Index].From, places[match.Index + match.Length - 1].To - places[match.Index].From);
        }
        filteredValue = new string(letters);
        return filteredValue == value;
    }

    public bool Check(string value, string language) => Check(value, language, out _);

    /// <summary>For what players of all languages will read.</summary>
    public bool Check(string value) => Enum.GetNames<TranslationsManager.eISO>().All(language => Check(value, language));

    /// <summary>Signs that stand for letters become letters, and those between letters go. With each comes its place in the text.</summary>
    private static (string Text, List<(int From, int To)> Places) Normalise(string value)
    {
        var (text, places) = (new StringBuilder(), new List<(int From, int To)>());
        for (int from = 0, to; from < value.Length; from = to)
        {
            to = from + 1;
            if (Removed.Contains(value[from])) continue;
            var letter = value[from] switch
            {
                '0' => 'o',
                '1' => 'i',
                '3' => 'e',
                '4' => 'a',
                '5' or '$' => 's',
                '7' => 't',
                '@' => 'a',
                'İ' => 'i',
                '|' when to < value.Length && value[to] == '<' => 'k',
                var other => char.ToLowerInvariant(other)
            };
            if (value[from] == '|' && letter == 'k') to++;
            for (; to < value.Length && Accents.TryGetValue(value[to], out var accent); to++)
                if (accent.Plain.IndexOf(letter) is >= 0 and var place) letter = accent.Accented[place];
            text.Append(letter);
            places.Add((from, to));
        }
        return (text.ToString(), places);
    }

    private Regex? List(string language)
    {
        if (lists.TryGetValue(language, out var known)) return known;
        var file = World.Current.Assets.Folder.FileOf($"BlackLists/{language}", ".txt");
        var entries = file is null
            ? []
            : File.ReadAllLines(file)
                .Where(static entry => entry.Trim().Length > 0 && IsPattern(entry))
                .Select(static entry => entry.Normalize(NormalizationForm.FormC))
                .ToArray();
        return lists[language] = entries.Length == 0
            ? null
            : new Regex($@"\b(?:{string.Join('|', entries)})\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
    }

    /// <summary>One that cannot be read, or is found where nothing stands, would let all others through.</summary>
    private static bool IsPattern(string entry)
    {
        try
        {
            if (!Regex.IsMatch("", entry)) return true;
        }
        catch (ArgumentException) { }
        Debug.TaggedLogError(LogManager.CHAT_TAG, $"The forbidden word \"{entry}\" cannot be read.");
        return false;
    }

    [GeneratedRegex(@"\(dot\)|\[dot\]|\{dot\}|<dot>")]
    private static partial Regex Dot();
}
