using System.Net;
using System.Text;
using Stonewake.Rules.Platform;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server;

/// <summary>Questions and support as plain pages, for the game's own reader and for any browser on this machine.</summary>
internal sealed class HelpEndpoint(ServerContent content, ServerSettings settings)
{
    private const string Help = "/help", WhereItIsKept = "stored_01", WhereTheLogIs = "support_01";

    private static readonly string[] Pages = ["faq", "support", "stored"];

    public void AddTo(Routes routes) => routes.Add(Help, Show);

    /// <summary>Without a page that exists it shows which there are. Players who come from the game want support.</summary>
    private Answer Show(Request request)
    {
        var page = request.Parameter("page");
        if (!Pages.Contains(page)) page = request.Parameter("hlpxuid").Length > 0 ? "support" : "";
        return Write(page, request.Parameter("language"), "");
    }

    /// <summary>The page about what is stored, with all of it below.</summary>
    public Answer ShowStored(string language, string everything) => Write("stored", language, $"<pre>{WebUtility.HtmlEncode(everything)}</pre>\n");

    private Answer Write(string page, string wantedLanguage, string more)
    {
        var language = ServerTexts.Known(wantedLanguage);
        var texts = content.Speech(language);
        var title = Say(page.Length > 0 ? NameOf(page) : "TID_SETTINGS_HELP");
        var text = new StringBuilder($"<!DOCTYPE html>\n<html lang=\"{language.Replace('_', '-')}\">\n<head><meta charset=\"utf-8\">");
        text.Append($"<title>{title}</title></head>\n<body>\n<h1>{title}</h1>\n");
        foreach (var row in content.Table<HelpPage>().Where(row => row.Page == page))
        {
            text.Append($"<h3>{Say(row.Question)}</h3>\n<p>{Say(row.Answer)}");
            if (row.Sku == WhereItIsKept) text.Append("<br>").Append(WebUtility.HtmlEncode(Folder));
            if (row.Sku == WhereTheLogIs) text.Append("<br>").Append(WebUtility.HtmlEncode(Path.Combine(Folder, "Logs")));
            text.Append("</p>\n");
        }
        text.Append("<ul>\n");
        foreach (var other in Pages.Where(other => other != page))
            text.Append($"<li><a href=\"{Help}?page={other}&amp;language={language}\">{Say(NameOf(other))}</a></li>\n");
        return new(200, text.Append("</ul>\n").Append(more).Append("</body>\n</html>\n").ToString()) { IsPage = true };

        string Say(string tid) => WebUtility.HtmlEncode(texts.Text(tid));
    }

    private string Folder => Path.GetDirectoryName(Path.GetFullPath(settings.DataFile))!;

    private static string NameOf(string page) => "TID_HELP_PAGE_" + page.ToUpperInvariant();
}
