using Stonewake.Engine.Ui;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform;

/// <summary>A page of questions and answers, which needs no internet. Its parameter is the page.</summary>
public sealed class PopupHelpPage : IPopup
{
    private const string Stored = "stored", ExportCode = "/api/export/code", ExportUserData = "/api/export/userdata?code=";

    [Part("ButtonExportUserData")] private SceneObject export = null!;

    private string page = "";

    /// <summary>False if the game brings no such page.</summary>
    public static bool Open(string page)
    {
        if (!DefinitionsManager.SharedInstance.Table<HelpPage>().Any(row => row.Page == page)) return false;
        PopupManager.Instance.open<PopupHelpPage>(page);
        return true;
    }

    public override bool standsFor(string parameters) => parameters == page;

    public override void configure(string parameters)
    {
        page = parameters;
        export.SetActive(page == Stored);
        _ = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false, canPick: false, "", "Page", scrollBar: true, UIScrollListFilterClass.idHelpPage(page));
    }

    /// <summary>In the browser. The address holds for one opening and says nothing about the session.</summary>
    [Tap("ButtonExportUserData")]
    private void __export() => ServerManager.SharedInstance.Ask(ExportCode, null, [200], static (status, reply) =>
    {
        if (status == 200) DeviceUtilsManager.SharedInstance.OpenExternalURL(ServerManager.SharedInstance.GetServerConfig().GetServerURLComplete(false).TrimEnd('/') + ExportUserData + reply.Text("code"));
    });

    public override void translate() => __setTitleTID("TID_HELP_PAGE_" + page.ToUpperInvariant());
}

public static class HelpLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idHelpPage(string page) => new(new UIScrollListFilterTypeHelpPage(page));
    }
}

public sealed class UIScrollListFilterTypeHelpPage(string page) : IUIScrollListFilterType
{
    private const float Edge = 18;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var row in DefinitionsManager.SharedInstance.Table<HelpPage>().Where(row => row.Page == page))
        {
            var item = box.Content.Make("UI/Popups/PopupHelpItems/HelpItem");
            UIUtils.setText(item.FindBelow("Title"), TranslationsManager.Instance.get(row.Question));
            var body = item.FindBelow("Body")!;
            UIUtils.setText(body, TranslationsManager.Instance.get(row.Answer));
            var place = (RectNode)item.Node;
            place.SetSize(place.Rect.Size with { Y = Math.Max(place.Rect.Size.Y, body.Get<TextView>()!.PreferredHeight(((RectNode)body.Node).Rect.Size.X) + 2 * Edge) });
            box.add(item);
            yield return null;
        }
    }
}
