using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Shows where the player types and what is selected, and keeps the caret inside the field.</summary>
internal sealed class TextCaret(TextView label, TextEditor editor)
{
    private readonly List<ImageView> marks = [];
    private ImageView? line;

    public void Show(bool focused, RectNode field)
    {
        var count = 0;
        if (focused && editor.Length > 0)
            foreach (var area in label.AreaOf(editor.Start, editor.Length))
            {
                if (count == marks.Count) marks.Add(Make("Selection", Theme.Current.ColourOf("sky/0.45")));
                Place(marks[count++], area);
            }
        for (var i = 0; i < marks.Count; i++) marks[i].Owner.SetActive(i < count);

        if (focused) line ??= Make("Caret", Theme.Current.ColourOf("gold.light"));
        if (line is null) return;
        line.Owner.SetActive(focused);
        if (!focused)
        {
            label.RectNode.AnchoredPosition = Vector2.Zero;
            return;
        }
        var at = label.CaretAt(editor.Caret);
        Place(line, at with { X = at.X - 1, Width = 2.5f });
        KeepVisible(field);
    }

    /// <summary>A line that is longer than the field moves under it.</summary>
    private void KeepVisible(RectNode field)
    {
        if (label.Wraps) return;
        const float margin = 6;
        var room = label.RectNode.ParentRect?.Rect ?? field.Rect;
        var at = label.RectNode.LocalPosition.X + label.CaretAt(editor.Caret).X;
        var shift = at > room.X + room.Width - margin ? room.X + room.Width - margin - at : at < room.X + margin ? room.X + margin - at : 0;
        if (shift != 0) label.RectNode.AnchoredPosition = new Vector2(MathF.Min(0, label.RectNode.AnchoredPosition.X + shift), 0);
    }

    private ImageView Make(string name, Colour colour)
    {
        var view = new SceneObject(name, label.Node, rect: true).Add<ImageView>();
        view.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Solid");
        view.Colour = colour;
        view.IsTouchTarget = false;
        return view;
    }

    private static void Place(ImageView view, Rect area)
    {
        var node = view.RectNode;
        var own = node.ParentRect!.Rect;
        node.AnchorMin = node.AnchorMax = node.Pivot = Vector2.Zero;
        node.AnchoredPosition = area.Min - own.Min;
        node.SizeDelta = area.Size;
    }
}
