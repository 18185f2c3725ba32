using System.Net;
using System.Text;
using System.Text.RegularExpressions;

namespace Stonewake.Game.Platform.Web;

/// <summary>What there is to read on a page of the web. Scripts, pictures and looks are left out.</summary>
public static partial class WebPage
{
    public enum eKind { E_HEADING, E_TEXT, E_LINK }

    /// <param name="More">What stands beside a small heading, or where a link leads.</param>
    public sealed record Block(eKind Kind, string Text, string More = "")
    {
        /// <summary>Its paragraph stands beside it.</summary>
        public bool IsSmall { get; init; }
    }

    private static readonly string[] Inline = ["b", "i", "em", "strong", "span", "code", "small", "u"];

    /// <param name="query">What the page's address asks for. Parts with `data-if="key=value"` are for one answer only, and an `output` shows the value of
    /// its name; in other views the page's own script sees to both.</param>
    public static List<Block> Read(string html, IReadOnlyDictionary<string, string>? query = null)
    {
        if (query is not null)
        {
            html = Conditional().Replace(html, part => query.GetValueOrDefault(part.Groups["key"].Value) == part.Groups["value"].Value ? part.Value : "");
            html = Output().Replace(html, place => WebUtility.HtmlEncode(query.GetValueOrDefault(place.Groups["key"].Value, "")));
        }
        var blocks = new List<Block>();
        var links = new List<Block>();
        var text = new StringBuilder();
        var (open, address, linkStart, last) = ("", "", 0, 0);
        html = Unread().Replace(html, "");
        foreach (Match tag in Tag().Matches(html))
        {
            text.Append(Words(html[last..tag.Index]));
            last = tag.Index + tag.Length;
            var (name, isEnd) = (tag.Groups["name"].Value.ToLowerInvariant(), tag.Groups["end"].Length > 0);
            if (name == "br") text.Append('\n');
            else if (name == "a" && !isEnd) (address, linkStart) = (WebUtility.HtmlDecode(Address().Match(tag.Value).Groups["to"].Value), text.Length);
            else if (name == "a")
            {
                if (address.Length > 0) links.Add(new(eKind.E_LINK, text.ToString(linkStart, text.Length - linkStart).Trim(), address));
                address = "";
            }
            else if (!Inline.Contains(name))
            {
                End();
                open = isEnd ? "" : name;
            }
        }
        text.Append(Words(html[last..]));
        End();
        return blocks;

        void End()
        {
            var words = text.ToString().Trim();
            text.Clear();
            (address, linkStart) = ("", 0);
            // A link that stands alone is not told twice.
            if (words.Length > 0 && (links.Count != 1 || links[0].Text != words)) Add(words);
            blocks.AddRange(links);
            links.Clear();
        }

        void Add(string words)
        {
            if (open is ['h', >= '1' and <= '6']) blocks.Add(new(eKind.E_HEADING, words) { IsSmall = open[1] > '2' });
            else if (open == "p" && blocks is [.., { IsSmall: true, More: "" } heading]) blocks[^1] = heading with { More = words };
            else blocks.Add(new(eKind.E_TEXT, open == "li" ? "• " + words : words));
        }
    }

    private static string Words(string html) => WebUtility.HtmlDecode(Gap().Replace(html, " "));

    [GeneratedRegex(@"<!--.*?-->|<(script|style|head)\b.*?</\1\s*>", RegexOptions.Singleline | RegexOptions.IgnoreCase)]
    private static partial Regex Unread();

    [GeneratedRegex(@"<(?<end>/?)(?<name>[a-z][a-z0-9]*)[^>]*>|<![^>]*>", RegexOptions.IgnoreCase)]
    private static partial Regex Tag();

    [GeneratedRegex("""\bhref\s*=\s*(?<quote>["'])(?<to>.*?)\k<quote>""", RegexOptions.IgnoreCase | RegexOptions.Singleline)]
    private static partial Regex Address();

    [GeneratedRegex("""<(?<name>\w+)\b[^>]*\bdata-if="(?<key>\w+)=(?<value>\w*)"[^>]*>.*?</\k<name>>""", RegexOptions.Singleline)]
    private static partial Regex Conditional();

    [GeneratedRegex("""<output\b[^>]*\bname="(?<key>\w+)"[^>]*></output>""")]
    private static partial Regex Output();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Gap();
}
