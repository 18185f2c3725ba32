using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Monkeys;

/// <summary>Something that a pointer can reach now, and where.</summary>
internal sealed record Target(SceneObject Thing, Vector2 At, string Name, bool IsInScene = false)
{
    public T? Get<T>() where T : class => Thing.Get<T>();

    public bool IsLarge => !IsInScene && Thing.Node is RectNode { WorldRect: var area }
        && area.Width * area.Height > 0.6f * World.Current.Window.Size.X * World.Current.Window.Size.Y;
}

/// <summary>One look at the interface.</summary>
internal sealed class Sight
{
    public readonly List<Target> Targets = [];
    public readonly List<string> Open = [];
    /// <summary>Pictures that a hand can change.</summary>
    public readonly List<Vector2> Painted = [];
    /// <summary>How each element looks, to see what a press has changed.</summary>
    public readonly Dictionary<int, (string Name, int Look)> Elements = [];
    public string Top => Open.LastOrDefault("");
    public string Signature = "";
}

/// <summary>Sees what a player sees: by the engine's own canvases, hit tests and rays.</summary>
internal sealed partial class Eyes(Report report)
{
    private readonly Dictionary<string, string> clean = [];
    private readonly HashSet<string> seenTexts = [];

    public readonly HashSet<string> Opened = [];

    /// <summary>Notes screens and popups that are open for a moment only.</summary>
    public void Glance(World world)
    {
        foreach (var canvas in world.Service<CanvasList>().Canvases)
            if (canvas.Node.Parent is null)
                foreach (var child in canvas.Node.Children) Opened.Add(Clean(child.Owner.Name));
    }

    public Sight Look(World world)
    {
        var sight = new Sight();
        var window = new Rect(0, 0, world.Window.Size.X, world.Window.Size.Y);
        foreach (var canvas in world.Service<CanvasList>().Canvases.ToArray())
        {
            if (canvas.IsInWorld || canvas.Node.Parent is not null) continue;
            foreach (var child in canvas.Node.Children.ToArray())
            {
                if (!child.Owner.ActiveSelf || child is not RectNode rect) continue;
                var name = Clean(child.Owner.Name);
                if (name.StartsWith("Screen", StringComparison.Ordinal) || name.StartsWith("Popup", StringComparison.Ordinal)) sight.Open.Add(name);
                Visit(sight, rect, name, name, window, 1, false);
            }
        }
        sight.Signature = string.Join('+', sight.Open) + " " + (Known.IsUp(world) ? Known.State : "");
        LookIntoScene(sight, world, window);
        return sight;
    }

    private void Visit(Sight sight, RectNode node, string screen, string path, Rect visible, float alpha, bool isField)
    {
        var thing = node.Owner;
        var area = node.WorldRect;
        var look = new HashCode();
        look.Add(MathF.Round(node.AnchoredPosition.X / 2));
        look.Add(MathF.Round(node.AnchoredPosition.Y / 2));
        var handles = false;
        foreach (var part in thing.Components)
        {
            if (!part.IsRunning) continue;
            switch (part)
            {
                case AlphaGroup group: alpha *= group.Alpha; break;
                case RectClip: visible = Shared(visible, area); break;
                case TextView text:
                    look.Add(text.Text);
                    look.Add(text.Colour);
                    if (alpha * text.Colour.A > 0.3f && text.Text.Length > 0) Read(text, area, visible, path, isField);
                    break;
                case ImageView image:
                    look.Add(image.Sprite is null ? 0 : image.Sprite.InstanceId);
                    look.Add(image.Colour);
                    look.Add(image.FillAmount);
                    break;
                case TextureView picture:
                    // Some are painted on, like the cover of a scratch card.
                    look.Add(picture.Texture?.InstanceId ?? 0);
                    look.Add((picture.Texture as Picture)?.Version ?? 0);
                    if (picture.Texture is Picture { Version: > 0 }) sight.Painted.Add(area.Min + area.Size / 2);
                    break;
                case Selectable control: look.Add(control.Interactable); break;
            }
            isField |= part is TextField;
            handles |= Answers(part);
        }
        look.Add(alpha > 0.3f);
        sight.Elements[thing.InstanceId] = (path, look.ToHashCode());
        if (handles && (thing.Get<Selectable>() is not { } selectable || selectable.CanBeUsed) && Reach(thing, Shared(visible, area)) is { } at)
            sight.Targets.Add(new Target(thing, at, path));
        foreach (var child in node.Children.ToArray())
            if (child.Owner.ActiveSelf && child is RectNode rect) Visit(sight, rect, screen, path + "/" + Clean(child.Owner.Name), visible, alpha, isField);
    }

    /// <summary>A list hears the taps on its items.</summary>
    private static bool Answers(Component part) => part.IsRunning && part is IPointerClick or IPointerDown or IDrag or IScrollBoxItem;

    /// <summary>A point at which the pointer really meets it.</summary>
    private static Vector2? Reach(SceneObject thing, Rect area)
    {
        if (area.Width < 2 || area.Height < 2) return null;
        foreach (var (x, y) in ((float, float)[])
        [
            (0.5f, 0.5f), (0.25f, 0.5f), (0.75f, 0.5f), (0.5f, 0.2f), (0.5f, 0.8f), (0.1f, 0.1f), (0.9f, 0.9f), (0.1f, 0.9f), (0.9f, 0.1f)
        ])
        {
            var at = area.Min + area.Size * new Vector2(x, y);
            for (var node = PointerRouter.Current.Hit(at)?.Node; node is not null; node = node.Parent)
            {
                if (!node.Owner.Components.Any(Answers)) continue;
                if (ReferenceEquals(node.Owner, thing)) return at;
                // A list takes drags that begin on its items.
                if (thing.Get<ScrollView>() is null || node.Owner.Get<IDrag>() is not null) break;
            }
        }
        return null;
    }

    /// <summary>Fighters, buildings and all else in the scene that answers to a ray and is not covered.</summary>
    private void LookIntoScene(Sight sight, World world, Rect window)
    {
        var views = world.Service<SceneViews>();
        foreach (var shape in views.Shapes.ToArray())
        {
            var camera = views.Cameras.Find(camera => camera.IsRunning && camera.Target is null && camera.Sees(shape.Owner));
            if (camera is null) continue;
            var place = camera.WorldToScreen(shape.WorldBounds.Centre);
            var at = new Vector2(place.X, place.Y);
            if (place.Z <= 0 || !window.Contains(at) || PointerRouter.Current.Hit(at) is not null) continue;
            sight.Targets.Add(new Target(shape.Owner, at, $"{sight.Top}/scene/{Clean(shape.Owner.Name)}", IsInScene: true));
        }
    }

    private void Read(TextView view, Rect area, Rect visible, string path, bool isField)
    {
        var text = view.Text;
        var seen = Shared(visible, area);
        if (isField || seen.Width < area.Width * 0.9f || seen.Height < area.Height * 0.9f || !seenTexts.Add(path + text)) return;
        if (seenTexts.Count > 200_000) seenTexts.Clear();
        if (Raw().IsMatch(text)) report.Add("raw text", Short(text), path);
        if (view.Smallest <= 0 || area.Width < 1) return;
        // The text's own place, by the same allowance that the engine grants: a line may stand a little over its box, its letters may not.
        var own = view.RectNode.Rect;
        var lines = view.AreaOf(0, text.Length).ToArray();
        if (lines.Length == 0) return;
        var height = lines.Max(static line => line.Height);
        var wide = lines.Max(static line => line.Width) - (own.Width - 2 * view.Pad.X);
        var rows = lines.Select(static line => MathF.Round(line.Y)).Distinct().Count();
        var high = rows > 1 ? lines.Max(static line => line.Y + line.Height) - lines.Min(static line => line.Y) - (own.Height - 2 * view.Pad.Y) : 0;
        if (wide > 2 && wide > height * 0.15f || high > height * 0.45f) report.Add("cut text", $"\"{Short(text)}\" needs {MathF.Max(wide, high):0} more", path);
    }

    private string Clean(string name)
    {
        if (clean.TryGetValue(name, out var known)) return known;
        return clean[name] = Counter().Replace(name.Replace("(Clone)", ""), "#");
    }

    private static string Short(string text) => text.Length > 90 ? text[..90].ReplaceLineEndings(" ") + "…" : text.ReplaceLineEndings(" ");

    private static Rect Shared(Rect a, Rect b)
    {
        var min = Vector2.Max(a.Min, b.Min);
        return Rect.FromMinMax(min, Vector2.Max(min, Vector2.Min(a.Max, b.Max)));
    }

    [GeneratedRegex(@"TID_|%\d%|\{\d|\{color|\bNaN\b|Infinity|\bStonewake\.\w|\bSystem\.\w")] private static partial Regex Raw();
    [GeneratedRegex(@"(?<=[a-z_ ])\d+$|\d{3,}")] private static partial Regex Counter();
}
