/*
 * Gives interface objects built from XML elements the components and layout their element name
 * stands for. Prepare comes first and adds components and a default placement. Finish depends on
 * what has been added since, such as pictures and children, so it has to run after those exist.
 * The two meet at scroll areas: Prepare shapes a child of "Scroll" as growing content, and Finish
 * connects the first child to the ScrollView.
 */
using System.Collections.Frozen;
using System.Numerics;
using System.Xml.Linq;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Assets;

/// <summary>The interface elements of templates and the components that each of them brings.</summary>
internal static class ElementKinds
{
    public static readonly FrozenSet<string> Known = FrozenSet.Create(
        "Node", "Image", "Raw", "Text", "Button", "Toggle", "Slider", "Input", "Mask", "Scroll", "Row", "Column", "Grid");

    /// <summary>Centred and as large as the parent, with the element's components.</summary>
    public static void Prepare(SceneObject made, string element, XElement source)
    {
        // The object must already have a RectNode; any other node fails in this cast.
        var rect = (RectNode)made.Node;
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        // "Node" and "Text" have no case here, so they get only the placement.
        switch (element)
        {
            case "Image": made.Add<ImageView>(); break;
            case "Raw": made.Add<TextureView>(); break;
            case "Button": made.Add<PushButton>(); break;
            case "Toggle": made.Add<CheckToggle>(); break;
            case "Slider": made.Add<ValueSlider>(); break;
            case "Input": made.Add<TextField>(); break;
            case "Mask": made.Add<RectClip>(); break;
            case "Scroll": made.Add<RectClip>(); made.Add<ScrollView>(); break;
            case "Row": made.Add<RowLayout>(); break;
            case "Column": made.Add<ColumnLayout>(); break;
            case "Grid": made.Add<GridLayout>(); break;
        }
        // This has to follow the switch, because BecomeContent adjusts the layout component added
        // there. A child with its own "size" keeps the ordinary placement.
        if (source.Parent?.Name.LocalName == "Scroll" && source.Attribute("size") is null) BecomeContent(made, element);
    }

    public static void Finish(SceneObject made, string element)
    {
        // Prepare gives a mask no picture, so an ImageView found here was added in between, and
        // the clip then follows it.
        if (element == "Mask" && made.Get<ImageView>() is not null) made.Get<RectClip>()!.UsesPicture = true;
        if (element is "Button" or "Toggle" or "Slider" or "Input" or "Scroll" && made.Get<Graphic>() is null) made.Add<TouchArea>();
        // A scroll area without children, or whose first child has no RectNode, stays without
        // content.
        if (element != "Scroll" || made.Get<ScrollView>() is not { } scroll || made.Node.Children.FirstOrDefault() is not RectNode content) return;
        scroll.Content = content;
        // The direction comes from the content: a RowLayout scrolls sideways, anything else up and
        // down, never both.
        scroll.Horizontal = content.Owner.Get<RowLayout>() is not null;
        scroll.Vertical = !scroll.Horizontal;
    }

    /// <summary>What scrolls grows with its children: a row to the right, all others downwards.</summary>
    private static void BecomeContent(SceneObject made, string element)
    {
        var rect = (RectNode)made.Node;
        var row = element == "Row";
        rect.Pivot = new Vector2(0, 1);
        (rect.AnchorMin, rect.AnchorMax) = row ? (Vector2.Zero, new Vector2(0, 1)) : (new Vector2(0, 1), Vector2.One);
        var fit = made.Add<FitContent>();
        (fit.Width, fit.Height) = (row, !row);
        if (made.Get<LayoutGroup>() is { } layout) (layout.Align, layout.Level) = (TextAlign.Left, TextLevel.Top);
    }
}
