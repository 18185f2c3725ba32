/*
 * Turns the XML of one template into a tree of inert objects, reporting what is wrong and building
 * the rest. Build walks the elements: engine kinds become objects directly, while "Use" and parts
 * are expanded by BuildPart under a new Scope, which holds the values and inner elements given by
 * the user of the part. Attributes are resolved against the scope and applied at once, but the
 * fields of scripts wait in a list until the tree is complete. A reader serves one Build, since
 * its lists are not cleared; Report can still be called afterwards, because it looks up where each
 * object was written.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Assets;

/// <summary>Builds the inert objects of one template from its text.</summary>
internal sealed class TemplateReader(AssetStore store, TemplateFiles files, Action<string> report)
{
    /// <summary>What the use of a part gives it: values, inner elements, and the scope in which those were written.</summary>
    private sealed record Scope(string File, Dictionary<string, string> Values, XElement? Inner, Scope? Outer);

    /// <summary>
    /// Filled for each object made from an element, and kept after Build so that problems found
    /// later can still name a line.
    /// </summary>
    private readonly Dictionary<SceneObject, (XElement Element, Scope Scope)> places = [];
    /// <summary>
    /// The paths of the templates being expanded now, outermost first; BuildUse pushes and pops
    /// them to notice a template that contains itself.
    /// </summary>
    private readonly List<string> inside = [];
    /// <summary>
    /// Field assignments of scripts, run in the order written once all objects exist.
    /// </summary>
    private readonly List<Action> later = [];
    /// <summary>
    /// May be null. Texts then get no look of their own, and attributes that name a look or colour
    /// are reported as unreadable.
    /// </summary>
    private readonly Theme? theme = store.Load<Theme>(Theme.Path);

    public SceneObject Build(TemplatePart file, string name)
    {
        inside.Add(file.File);
        // If the root element can't be built, an empty object takes its place, so callers get an
        // object even from a faulty file.
        var root = Build(file.Root, new Scope(file.File, [], null, null), null) ?? SceneObject.Inert(name);
        // A name written on the file's root element wins; otherwise the given name replaces the
        // one that the object got from its tag or from a part.
        if (file.Root.Attribute("name") is null) root.Name = name;
        // References may point to objects that come later in the file.
        foreach (var step in later) step();
        // Runs after the fields are set and over the whole tree, so each component meets its final
        // surroundings.
        foreach (var component in root.GetAllBelow<Component>()) component.FindParts(problem => Report(component, problem));
        return root;
    }

    /// <summary>With the place where the component's object is written. What stands in for a missing part was reported before.</summary>
    public void Report(Component component, string problem)
    {
        // An object that was not made from an element has no entry, and its problem is dropped.
        if (places.TryGetValue(component.Owner, out var place)) Report(place.Element, place.Scope, problem);
    }

    /// <summary>
    /// Makes the object for one element with all that is below it. Null means that the problem was
    /// reported and nothing was made; the siblings are still built.
    /// </summary>
    private SceneObject? Build(XElement element, Scope scope, SceneObject? parent)
    {
        var tag = element.Name.LocalName;
        if (tag == "Use") return BuildUse(element, scope, parent);
        // Parts are looked up before the engine's kinds, so a part with the same name as a kind
        // takes precedence.
        if (files.Part(tag) is { } part) return BuildPart(part, element, scope, parent);
        var isPlain = tag is "Object" or "Scene";
        if (!isPlain && !ElementKinds.Known.Contains(tag))
        {
            Report(element, scope, $"there is no element {tag}");
            return null;
        }
        var made = SceneObject.Inert(tag, rect: !isPlain, parent);
        places[made] = (element, scope);
        if (!isPlain) ElementKinds.Prepare(made, tag, element);
        // A Text has its view even when no attribute asks for one; later calls of TextOf find this
        // one.
        if (tag == "Text") TextOf(made);
        // Attributes take effect in the order written, which matters where one reads what another
        // sets: "size" pins fixed axes to the current pivot, so a "pivot" written after it leaves
        // those anchors where they were.
        foreach (var attribute in element.Attributes()) Apply(made, element, scope, attribute.Name.LocalName, Resolve(attribute.Value, scope));
        AddChildren(made, element, scope);
        if (!isPlain) ElementKinds.Finish(made, tag);
        return made;
    }

    /// <summary>
    /// Expands another template in place. The path may contain values of the surrounding scope, so
    /// it is resolved before the lookup.
    /// </summary>
    private SceneObject? BuildUse(XElement element, Scope scope, SceneObject? parent)
    {
        var path = Resolve(element.Attribute("path")?.Value ?? "", scope);
        if (files.File(path) is not { } file)
        {
            Report(element, scope, $"there is no template {path}");
            return null;
        }
        // If A uses B and B uses A, the list holds A and B when A comes up again; going on would
        // recurse without end.
        if (inside.Contains(path))
        {
            Report(element, scope, $"{path} contains itself");
            return null;
        }
        inside.Add(path);
        var made = BuildPart(file, element, scope, parent);
        inside.RemoveAt(inside.Count - 1);
        return made;
    }

    /// <summary>Attributes that the part mentions as {name} fill those places; all others go to the part's own root.</summary>
    private SceneObject? BuildPart(TemplatePart part, XElement use, Scope scope, SceneObject? parent)
    {
        // The values were written by the user of the part, so they are resolved in that scope
        // before the part sees them.
        var values = use.Attributes().ToDictionary(a => a.Name.LocalName, a => Resolve(a.Value, scope));
        // The part's own attributes are applied during this call and those of its user after it,
        // so the user's win.
        var made = Build(part.Root, new Scope(part.File, values, use, scope), parent);
        if (made is null) return null;
        // With a part that contains "{label|OK}", label="Play" fills the text and at="top" goes to
        // the root. The path only names the template and is never applied.
        foreach (var (name, value) in values)
            if (name != "path" && !part.Values.Contains(name)) Apply(made, use, scope, name, value);
        // Without a slot, the inner elements are added to the part's root, after its own children.
        if (!part.HasSlot) AddChildren(made, use, scope);
        return made;
    }

    /// <summary>
    /// Adds what is written inside an element to an object that exists already, in the order of the
    /// file.
    /// </summary>
    private void AddChildren(SceneObject made, XElement element, Scope scope)
    {
        foreach (var child in element.Elements())
        {
            if (child.Name.LocalName == "Slot")
            {
                // The inner elements belong to the scope outside the part, so their {names} and
                // their own slots are looked up there. Inner is only set together with Outer; in
                // the file that is being loaded both are null, and a slot stays empty.
                if (scope.Inner is { } inner) AddChildren(made, inner, scope.Outer!);
            }
            else if (child.Name.LocalName == "Script") AddScript(made, child, scope);
            else Build(child, scope, made);
        }
    }

    /// <summary>
    /// Adds the component now and queues its fields. The values are resolved here, and only the
    /// assignment waits.
    /// </summary>
    private void AddScript(SceneObject made, XElement element, Scope scope)
    {
        var name = element.Attribute("class")?.Value ?? "";
        if (AddComponent(made, element, scope, name) is not { } component) return;
        foreach (var attribute in element.Attributes())
        {
            if (attribute.Name.LocalName == "class") continue;
            var (field, value) = (attribute.Name.LocalName, Resolve(attribute.Value, scope));
            // An empty value leaves the field as the component made it, so a part can pass on
            // "{name}" that its user did not give.
            if (value.Length == 0) continue;
            later.Add(() =>
            {
                if (FieldValues.Set(component, field, value, store, theme) is { } problem) Report(element, scope, problem);
            });
        }
    }

    /// <summary>
    /// Gives the component for a class name, or null after a report. The "script" attribute uses it
    /// too, but sets no fields.
    /// </summary>
    private Component? AddComponent(SceneObject made, XElement element, Scope scope, string name)
    {
        if (ComponentTypes.Find(name) is not { } type)
        {
            Report(element, scope, $"there is no component {name}");
            return null;
        }
        // An element brings its own engine components; the game's class of a control takes the place of the plain one.
        foreach (var component in made.Components)
            if (component.GetType() == type && type.Assembly == typeof(Component).Assembly) return component;
        // The plain control has to go before its subclass is added, or the object would hold two
        // controls. Other components stay.
        made.ComponentList.RemoveAll(component => component is Selectable or ScrollView && type.IsSubclassOf(component.GetType()));
        try { return made.Add(type); }
        catch (Exception error) when (error is InvalidOperationException or ArgumentException)
        {
            Report(element, scope, error.Message);
            return null;
        }
    }

    /// <summary>
    /// With "{label|OK}", a given label="Play" yields "Play" and a missing one "OK"; "{label}"
    /// without a value yields an empty text. A value that is given but empty counts as given, so
    /// the default is not used. Inserted values are not searched for braces again.
    /// </summary>
    private static string Resolve(string text, Scope scope) => !text.Contains('{') ? text : TemplateFiles.ValueUse().Replace(text, match =>
        scope.Values.TryGetValue(match.Groups[1].Value, out var value) ? value : match.Groups[2].Value);

    /// <summary>
    /// Sets one attribute whose value is already resolved. The source and scope are those where it
    /// was written, so a report points to the user of a part and not to the part.
    /// </summary>
    private void Apply(SceneObject made, XElement source, Scope scope, string name, string value)
    {
        // Lets a part write at="{at}": if its user gives none, the attribute is skipped rather
        // than reported.
        if (value.Length == 0) return;
        try
        {
            // Attributes of place, picture and text need a RectNode, so on "Object" and "Scene"
            // they are reported as unknown.
            if (!ApplyPlain(made, source, scope, name, value) && (made.Node is not RectNode rect || !ApplyRect(made, rect, name, value)))
                Report(source, scope, $"there is no attribute {name}");
        }
        catch (FormatException) { Report(source, scope, $"{name}=\"{value}\" cannot be read"); }
    }

    /// <summary>Attributes that every object has.</summary>
    private bool ApplyPlain(SceneObject made, XElement source, Scope scope, string name, string value)
    {
        switch (name)
        {
            case "name": made.Name = value; return true;
            case "tag": made.Tag = value; return true;
            case "hidden": made.SetActive(value != "true"); return true;
            case "script": AddComponent(made, source, scope, value); return true;
            case "layer":
                var layer = Layers.Number(value);
                // A negative number means that no layer has this name; the exception makes Apply
                // report the value as unreadable.
                if (layer < 0) throw new FormatException();
                made.Layer = layer;
                return true;
            case "angles": made.Node.LocalAngles = FieldValues.Vector3(value); return true;
            // A single number scales all three axes: "2" gives (2, 2, 2).
            case "scale": made.Node.LocalScale = value.Contains(' ') ? FieldValues.Vector3(value) : new Vector3(FieldValues.Number(value)); return true;
            // On a RectNode this case is passed over and "position" ends up reported as unknown;
            // "at" or "pos" place such an object.
            case "position" when made.Node is not RectNode: made.Node.LocalPosition = FieldValues.Vector3(value); return true;
            default: return false;
        }
    }

    /// <summary>
    /// Gives false for a name that neither it nor ApplyText knows. Many cases add the component
    /// they need, so an attribute can turn a bare element into a picture or a text.
    /// </summary>
    private bool ApplyRect(SceneObject made, RectNode rect, string name, string value)
    {
        switch (name)
        {
            case "at": Placement.SetPlace(rect, value); return true;
            case "size": Placement.SetSize(rect, value); return true;
            case "pivot": rect.Pivot = FieldValues.Vector2(value); return true;
            case "pos": rect.AnchoredPosition = FieldValues.Vector2(value); return true;
            case "anchors":
                var anchors = FieldValues.Vector4(value);
                (rect.AnchorMin, rect.AnchorMax) = (new Vector2(anchors.X, anchors.Y), new Vector2(anchors.Z, anchors.W));
                return true;
            case "alpha": made.GetOrAdd<AlphaGroup>().Alpha = FieldValues.Number(value); return true;
            case "interactable": made.GetOrAdd<AlphaGroup>().Interactable = value == "true"; return true;
            case "touch":
                // Reaches only graphics that exist at this moment, so one added by a later
                // attribute is not changed here.
                foreach (var graphic in made.GetAll<Graphic>()) graphic.IsTouchTarget = value == "true";
                if (value != "true") made.GetOrAdd<AlphaGroup>().BlocksTouches = false;
                return true;
            case "clip": if (value == "true") made.GetOrAdd<RectClip>(); return true;
            case "frame" or "icon": return SetPicture(made, name == "icon", value);
            case "tint":
                // A TextureView is coloured if there is one; otherwise the ImageView is, and it is
                // added if missing.
                Graphic tinted = made.Get<TextureView>() is { } raw ? raw : made.GetOrAdd<ImageView>();
                tinted.Colour = Colour(value);
                return true;
            case "glow": made.GetOrAdd<ImageView>().Glows = value == "true"; return true;
            case "fill": made.GetOrAdd<ImageView>().FillAmount = FieldValues.Number(value); return true;
            case "radial":
                var clock = made.GetOrAdd<ImageView>();
                (clock.FillFrom, clock.FillAmount) = (FillFrom.Radial, FieldValues.Number(value));
                return true;
            case "gap":
                // Only a layout has gaps; elsewhere the attribute is reported as unknown.
                if (made.Get<LayoutGroup>() is not { } lined) return false;
                lined.Gap = FieldValues.Pair(value);
                return true;
            case "pad":
                // The layout comes first; without one the padding goes to the text, which is added
                // if missing.
                if (made.Get<LayoutGroup>() is { } padded) padded.Pad = FieldValues.Pair(value);
                else TextOf(made).Pad = FieldValues.Pair(value);
                return true;
            case "align": return SetAlign(made, value);
            default: return ApplyText(made, name, value);
        }
    }

    private bool ApplyText(SceneObject made, string name, string value)
    {
        switch (name)
        {
            case "text":
                // A backslash followed by n in the attribute becomes a line break.
                TextOf(made).Text = value.Replace("\\n", "\n");
                // Ids of texts are for the game's own component, which follows the player's language.
                if (value.StartsWith("TID_", StringComparison.Ordinal) && ComponentTypes.Find("Translator") is { } translator)
                    FieldValues.Set(made.Components.FirstOrDefault(translator.IsInstanceOfType) ?? made.Add(translator), "TID", value, store, theme);
                return true;
            case "look":
                if (theme == null || !theme.Looks.TryGetValue(value, out var look)) throw new FormatException();
                TextOf(made).Look = look;
                return true;
            case "font": TextOf(made).Size = FieldValues.Number(value); return true;
            case "smallest": TextOf(made).Smallest = FieldValues.Number(value); return true;
            case "readable": TextOf(made).Readable = FieldValues.Number(value); return true;
            case "color": TextOf(made).Colour = Colour(value); return true;
            case "wrap": TextOf(made).Wraps = value == "true"; return true;
            default: return false;
        }
    }

    /// <summary>Texts let touches through to what they are written on.</summary>
    private TextView TextOf(SceneObject made)
    {
        if (made.Get<TextView>() is { } known) return known;
        var view = made.Add<TextView>();
        view.IsTouchTarget = false;
        if (theme != null) view.Look = theme.Look("body");
        return view;
    }

    /// <summary>
    /// Shared by "frame" and "icon", which differ in how the picture fills its rectangle and in the
    /// folder where a short name is looked up.
    /// </summary>
    private bool SetPicture(SceneObject made, bool icon, string value)
    {
        var view = made.GetOrAdd<ImageView>();
        view.Mode = icon ? ImageMode.Fitted : ImageMode.Stretched;
        if (value == "none")
        {
            view.Sprite = null;
            return true;
        }
        // The icon "coin" is loaded from "UI/Art/Icons/coin"; a value with a slash is taken as the
        // full path.
        var path = value.Contains('/') ? value : (icon ? "UI/Art/Icons/" : "UI/Art/Frames/") + value;
        view.Sprite = store.Load<Sprite>(path) ?? throw new FormatException();
        return true;
    }

    /// <summary>
    /// Each word sets one axis and leaves the other, so "right top" and "top right" do the same.
    /// Words before an unknown one have already taken effect when the exception is thrown.
    /// </summary>
    private bool SetAlign(SceneObject made, string value)
    {
        foreach (var word in value.Split(' '))
        {
            TextAlign? align = word switch { "left" => TextAlign.Left, "right" => TextAlign.Right, "center" => TextAlign.Centre, _ => null };
            TextLevel? level = word switch { "top" => TextLevel.Top, "bottom" => TextLevel.Bottom, "middle" => TextLevel.Middle, _ => null };
            if (align is null && level is null) throw new FormatException();
            if (made.Get<LayoutGroup>() is { } layout) (layout.Align, layout.Level) = (align ?? layout.Align, level ?? layout.Level);
            else
            {
                var text = TextOf(made);
                (text.Align, text.Level) = (align ?? text.Align, level ?? text.Level);
            }
        }
        return true;
    }

    /// <summary>
    /// Throws for an unknown colour or a missing theme; Apply catches it and reports the attribute.
    /// </summary>
    private Colour Colour(string value) => theme != null && theme.TryColour(value, out var colour) ? colour : throw new FormatException();

    private void Report(XElement element, Scope scope, string problem) => report($"{Place(element, scope)}: {problem}");

    /// <summary>The line that a maker of screens has written; for what is wrong in a part, followed by the part's own line.</summary>
    private static string Place(XElement element, Scope scope)
    {
        var place = string.Create(CultureInfo.InvariantCulture, $"{scope.File}, line {((IXmlLineInfo)element).LineNumber}");
        return scope is { File: TemplateFiles.Parts, Inner: { } use, Outer: { } outer } ? $"{Place(use, outer)} ({place})" : place;
    }
}
