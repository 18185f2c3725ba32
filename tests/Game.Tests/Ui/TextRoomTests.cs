using Stonewake.Engine;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Ui;

/// <summary>What templates say has room in every language.</summary>
public sealed class TextRoomTests
{
    private static readonly Vector2 Screen = new(1920, 1080);

    private readonly AssetStore assets = new HeadlessHost().World.Assets;

    [Fact]
    public void Texts_stay_inside_their_buttons_in_all_languages()
    {
        var languages = Directory.GetFiles(Path.Combine(assets.Folder.Root, "Languages"), "*.txt")
            .ToDictionary(static file => Path.GetFileNameWithoutExtension(file),
                file => TranslationFile.Read(assets.LoadText("Languages/" + Path.GetFileNameWithoutExtension(file))!));
        var seen = new HashSet<Node>();
        var problems = TemplateCheck.Run(assets,
            component => component.Node.Parent == null && component.Node is RectNode root && seen.Add(root) ? ProblemsOf(root, languages) : []);
        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }

    private static IEnumerable<string> ProblemsOf(RectNode root, Dictionary<string, Dictionary<string, string>> languages)
    {
        if (root.AnchorMin != root.AnchorMax) root.SetSize(Screen);
        var texts = root.Owner.GetAllBelow<TextView>()
            .Where(static text => text.Text.StartsWith("TID_", StringComparison.Ordinal))
            .Select(static text => (View: text, Id: text.Text))
            .ToArray();
        foreach (var (language, words) in languages)
        {
            // Words that bend with a number have several forms; the first one stands alone.
            foreach (var (view, id) in texts) view.Text = words.GetValueOrDefault(id, "").Split('|')[0];
            foreach (var (view, id) in texts)
                if (view.Owner.GetAbove<Selectable>() is { } button && !IsInside(view, button.RectNode.WorldRect))
                    yield return $"{language}: {id} leaves {button.Owner.Name}";
        }
    }

    /// <summary>Names below round buttons have a place of their own.</summary>
    private static bool IsInside(TextView text, Rect button)
    {
        var own = text.RectNode.WorldRect;
        return text.Fits && (text.Node.Parent!.Owner.Get<RowLayout>() == null || own.Min.X >= button.Min.X - 1 && own.Max.X <= button.Max.X + 1);
    }
}
