using Stonewake.Engine.Ui;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform;

/// <summary>A page of questions and answers that the game brings along, for those who have no server yet. Its parameter is the page.</summary>
public sealed class PopupHelpPage : IPopup
{
    private const int Few = 5;
    private const float High = 940;

    [Part("Page")] private SceneObject list = null!;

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
        var texts = TranslationsManager.Instance;
        WebPage.Block[] blocks = [.. DefinitionsManager.SharedInstance.Table<HelpPage>()
            .Where(row => row.Page == page)
            .Select(row => new WebPage.Block(WebPage.eKind.E_HEADING, texts.get(row.Question), texts.get(row.Answer)))];
        var panel = (RectNode)list.Node.Parent!.Parent!;
        if (blocks.Length > Few) panel.SetSize(panel.Rect.Size with { Y = High });
        HelpLists.Show(Owner, blocks);
    }

    public override void translate() => __setTitleTID("TID_HELP_PAGE_" + page.ToUpperInvariant());
}

public static class HelpLists
{
    /// <summary>Fills the place "Page" with what there is to read.</summary>
    public static void Show(SceneObject owner, IReadOnlyList<WebPage.Block> blocks, Action<string>? follow = null) =>
        _ = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, owner, multiple: false, center: false, canPick: false, "",
            "Page", scrollBar: true, new UIScrollListFilterClass(new UIScrollListFilterTypeHelpPage(blocks, follow)));

    /// <summary>Makes a row higher by what its "Body" has no room for.</summary>
    public static void Grow(SceneObject row)
    {
        var (place, body) = ((RectNode)row.Node, row.FindBelow("Body")!.Get<TextView>()!);
        var room = body.RectNode.Rect.Size;
        place.SetSize(place.Rect.Size + new Vector2(0, Math.Max(0, body.PreferredHeight(room.X) - room.Y)));
    }
}

public sealed class UIScrollListFilterTypeHelpPage(IReadOnlyList<WebPage.Block> blocks, Action<string>? follow) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var block in blocks)
        {
            box.add(Make(box.Content, block));
            yield return null;
        }
    }

    private SceneObject Make(RectNode content, WebPage.Block block)
    {
        var item = content.Make("UI/Popups/PopupHelpItems/" + block switch
        {
            { Kind: WebPage.eKind.E_LINK } => "HelpLink",
            { Kind: WebPage.eKind.E_TEXT } => "HelpItemNoTitle",
            { More: "" } => "HelpSectionTitle",
            _ => "HelpItem",
        });
        if (block.Kind == WebPage.eKind.E_LINK) item.GetBelow<PushButton>()!.Clicked += () => follow?.Invoke(block.More);
        if (!item.FindBelow("Body").Exists(out var body))
        {
            UIUtils.setText(item.GetBelow<TextView>(), block.Text);
            return item;
        }
        UIUtils.setText(item.FindBelow("Title"), block.Text);
        UIUtils.setText(body, block.Kind == WebPage.eKind.E_TEXT ? block.Text : block.More);
        HelpLists.Grow(item);
        return item;
    }
}
