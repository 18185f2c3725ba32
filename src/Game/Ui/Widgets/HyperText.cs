using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Lets words of the text on its object be tapped: "&lt;link=GoToPartners>our partners&lt;/link>", with parameters "&lt;link=Action_2;param1:a>words&lt;/link>".</summary>
public sealed partial class HyperText : Component
{
    public sealed record HyperLinkData(string Text, string Action, string Parameters, int StartPosIndex);

    private const string Highlight = "UI/Prefabs/Form/Link";

    private readonly List<HyperLinkData> mLinks = [];
    private readonly List<SceneObject> pieces = [];
    private TextView? mText;
    private string shown = "";
    private Vector2 size;

    public IReadOnlyList<HyperLinkData> Links => mLinks;

    protected override void OnCreated() => mText = Get<TextView>();

    protected override void OnFrame()
    {
        // The text changes with the language, and its lines with the size.
        if (mText == null || mText.Text == shown && RectNode.Rect.Size == size) return;
        if (mText.Text != shown) mText.Text = shown = Read(mText.Text);
        size = RectNode.Rect.Size;
        PlaceHighlights(mText);
    }

    /// <summary>Notes the links and takes their marks out.</summary>
    private string Read(string text)
    {
        mLinks.Clear();
        for (var at = Link().Match(text); at.Success; at = Link().Match(text))
        {
            var words = at.Groups[3].Value;
            mLinks.Add(new HyperLinkData(words, at.Groups[1].Value.Trim(), at.Groups[2].Value.Trim(), at.Index));
            text = text[..at.Index] + words + text[(at.Index + at.Length)..];
        }
        return Leftover().Replace(text, "");
    }

    /// <summary>A link that runs over several lines has a piece on each.</summary>
    private void PlaceHighlights(TextView text)
    {
        foreach (var piece in pieces) piece.DestroyNow();
        pieces.Clear();
        if (mLinks.Count == 0 || !World.Current.Assets.Load<ObjectTemplate>(Highlight).Exists(out var template)) return;
        foreach (var link in mLinks)
            foreach (var area in text.AreaOf(link.StartPosIndex, link.Text.Length))
            {
                var piece = template.Create(Node);
                var rect = (RectNode)piece.Node;
                rect.SetSize(area.Size);
                rect.LocalPosition = new Vector3(area.Center, 0);
                if (piece.Get<PushButton>().Exists(out var button)) button.Clicked += () => HyperLinksManager.Instance.ExecuteAction(link.Action, link.Parameters);
                pieces.Add(piece);
            }
    }

    [GeneratedRegex("<link=([^;>]*)(?:;([^>]*))?>(.*?)</link>", RegexOptions.Singleline)]
    private static partial Regex Link();

    [GeneratedRegex("<link=[^>]*>|</link>")]
    private static partial Regex Leftover();
}
