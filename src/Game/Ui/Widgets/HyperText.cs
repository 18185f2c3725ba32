using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>
/// Lets words of the text on its object be tapped: "&lt;link=GoToPartners>our
/// partners&lt;/link>", with parameters "&lt;link=Action_2;param1:a>words&lt;/link>".
/// </summary>
public sealed partial class HyperText : Component
{
    /// <param name="StartPosIndex">Counts the letters that are seen, not the tags between them.</param>
    /// <param name="Place">Where the words stand in the text with its tags.</param>
    public sealed record HyperLinkData(string Text, string Action, string Parameters, int StartPosIndex, int Place)
    {
        public int EndPosIndex => StartPosIndex + LengthOf(Text) - 1;

        /// <summary>One for each line that the words stand on.</summary>
        public List<HyperTextHighlight> Highlights { get; } = [];
    }

    private readonly List<HyperLinkData> mLinks = [];
    private TextView? mText;
    private string shown = "";
    private Vector2 size;

    /// <summary>The template that marks the words.</summary>
    [TemplateField] public string mLinkHighlightTemplate { get; set; } = "UI/Prefabs/Form/Link";

    /// <summary>Off for a text that calls Initialize when it is complete.</summary>
    [TemplateField] public bool mAutoInit { get; set; } = true;

    public IReadOnlyList<HyperLinkData> Links => mLinks;

    public static bool IsTag(string text) => Tag().IsMatch($"<{text.TrimStart('<').TrimEnd('>')}>");

    /// <summary>Finds the links and puts their marks where the words stand now.</summary>
    public void Initialize()
    {
        mText = Get<TextView>();
        if (mText == null) return;
        if (mText.Text != shown) mText.Text = shown = Read(mText.Text);
        size = RectNode.Rect.Size;
        PlaceHighlights(mText);
    }

    protected override void OnFrame()
    {
        // The text changes with the language, and its lines with the size.
        if (mText == null ? mAutoInit : mText.Text != shown || RectNode.Rect.Size != size) Initialize();
    }

    /// <summary>Notes the links and takes their marks out.</summary>
    private string Read(string text)
    {
        foreach (var link in mLinks) Forget(link);
        mLinks.Clear();
        for (var at = Link().Match(text); at.Success; at = Link().Match(text))
        {
            var words = at.Groups[3].Value;
            mLinks.Add(new HyperLinkData(words, at.Groups[1].Value.Trim(), at.Groups[2].Value.Trim(), LengthOf(text[..at.Index]), at.Index));
            text = text[..at.Index] + words + text[(at.Index + at.Length)..];
        }
        return Leftover().Replace(text, "");
    }

    private void PlaceHighlights(TextView text)
    {
        var template = World.Current.Assets.Load<ObjectTemplate>(mLinkHighlightTemplate);
        for (var i = 0; i < mLinks.Count; i++)
        {
            var link = mLinks[i];
            Forget(link);
            if (template == null) continue;
            var name = $"Link_{i + 1}";
            foreach (var area in text.AreaOf(link.Place, link.Text.Length))
            {
                var piece = template.Create(Node);
                piece.Name = name;
                name += "_Sublink";
                var rect = (RectNode)piece.Node;
                rect.SetSize(area.Size);
                rect.LocalPosition = new Vector3(area.Center, 0);
                var highlight = piece.GetOrAdd<HyperTextHighlight>();
                highlight.Init(link);
                link.Highlights.Add(highlight);
            }
        }
    }

    private static void Forget(HyperLinkData link)
    {
        foreach (var piece in link.Highlights)
            if (piece.Exists()) piece.Owner.DestroyNow();
        link.Highlights.Clear();
    }

    private static int LengthOf(string text) => Tag().Replace(text, "").Length;

    [GeneratedRegex("<link=([^;>]*)(?:;([^>]*))?>(.*?)</link>", RegexOptions.Singleline)]
    private static partial Regex Link();

    [GeneratedRegex("<link=[^>]*>|</link>")]
    private static partial Regex Leftover();

    [GeneratedRegex("<(/?[bi]|/size|/color|/link|(size|color|link)=[^>]*)>")]
    private static partial Regex Tag();
}

/// <summary>Marks the words of a link on one line. All lines of a link look pressed together.</summary>
public sealed class HyperTextHighlight : PushButton
{
    private HyperText.HyperLinkData? mHyperLink;

    public void Init(HyperText.HyperLinkData link)
    {
        mHyperLink = link;
        Clicked += () => HyperLinksManager.Instance.ExecuteAction(link.Action, link.Parameters);
    }

    protected override void ShowState(ControlState state)
    {
        if (mHyperLink is null) return;
        foreach (var piece in mHyperLink.Highlights) piece.ShowOwn(state);
    }

    private void ShowOwn(ControlState state) => base.ShowState(state);
}
