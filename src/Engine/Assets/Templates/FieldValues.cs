/*
 * Converts attribute text to the type of a component field and stores it there. Set finds the
 * field, lets Read choose a conversion by type, and turns the usual conversion failures into a
 * message. Read calls itself through ReadList and ReadParts, so lists may hold records and records
 * may hold anything Read knows: ";" separates list items, "," the parts of a record, and spaces
 * the numbers of a vector. References are resolved at once in the tree around the component, so
 * the objects they name must already be there.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Assets;

/// <summary>Turns the texts of a template into the values of a component's fields.</summary>
internal static class FieldValues
{
    /// <summary>
    /// Found by name alone, which works while AssetStore has a single public Load; a second
    /// overload would make GetMethod throw. Read closes it with the field's asset type.
    /// </summary>
    private static readonly MethodInfo LoadMethod = typeof(AssetStore).GetMethod(nameof(AssetStore.Load))!;

    /// <summary>Returns what is wrong, or null.</summary>
    public static string? Set(Component component, string name, string text, AssetStore store, Theme? theme)
    {
        if (ComponentKind.Of(component.GetType()).Field(name) is not { } field) return $"{component.GetType().Name} has no template field {name}";
        try
        {
            // Read finishes before Set is called, so text that can't be read leaves the field as
            // it was.
            field.Set(component, Read(field.Type, text, component, store, theme));
            return null;
        }
        catch (Exception error) when (error is FormatException or ArgumentException or OverflowException or TargetInvocationException)
        {
            // The type is named as the runtime names it: a bad float is reported as "is no
            // Single".
            return $"{component.GetType().Name}.{name}=\"{text}\" is no {field.Type.Name}";
        }
    }

    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// "is var n" matches every result and only gives the array a name, so the default is never
    /// used. A wrong count has already thrown in Numbers.
    /// </summary>
    public static Vector2 Vector2(string text) => Numbers(text, 2) is var n ? new Vector2(n[0], n[1]) : default;
    public static Vector3 Vector3(string text) => Numbers(text, 3) is var n ? new Vector3(n[0], n[1], n[2]) : default;
    public static Vector4 Vector4(string text) => Numbers(text, 4) is var n ? new Vector4(n[0], n[1], n[2], n[3]) : default;

    /// <summary>Two numbers, or one for both.</summary>
    public static Vector2 Pair(string text) => text.Contains(' ') ? Vector2(text) : new Vector2(Number(text));

    private static float[] Numbers(string text, int count)
    {
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Number).ToArray();
        return numbers.Length == count ? numbers : throw new FormatException();
    }

    /// <summary>
    /// The order of the tests matters: special types come first, then the general rules for lists,
    /// assets, objects and records, and last the plain conversion for numbers and bools.
    /// </summary>
    private static object? Read(Type type, string text, Component owner, AssetStore store, Theme? theme)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return text;
        // Text that begins with a letter is taken as layer names; for "12" ReadMask gives null and
        // the plain conversion at the end reads the number.
        if (type == typeof(int) && ReadMask(text) is { } mask) return mask;
        if (type.IsEnum) return Enum.Parse(type, text, ignoreCase: true);
        if (type == typeof(Vector2)) return Pair(text);
        if (type == typeof(Vector3)) return text.Contains(' ') ? Vector3(text) : new Vector3(Number(text));
        if (type == typeof(Vector4)) return Vector4(text);
        if (type == typeof(Curve)) return Curve.Read(text.Split(' '), Number);
        if (type == typeof(Rect)) return Vector4(text) is var r ? new Rect(r.X, r.Y, r.Z, r.W) : default;
        // Colours and text looks are known only by their names in the theme, so without a theme
        // these fields can't be set.
        if (type == typeof(Colour)) return theme != null && theme.TryColour(text, out var colour) ? colour : throw new FormatException();
        if (type == typeof(TextLook)) return theme != null && theme.Looks.TryGetValue(text, out var look) ? look : throw new FormatException();
        if (type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) return ReadList(type, text, owner, store, theme);
        // Templates name others as text and load them when they need them: they may name each other.
        if (typeof(Asset).IsAssignableFrom(type) && type != typeof(ObjectTemplate))
            return LoadMethod.MakeGenericMethod(type).Invoke(store, [text]) ?? throw new FormatException();
        // An Asset is an EngineObject too, so the asset test must stay above this one, or a path
        // to a file would be searched for among the nodes.
        if (typeof(EngineObject).IsAssignableFrom(type)) return Reference(type, text, owner) ?? throw new FormatException();
        // Exactly one public constructor with at least two parameters marks a type as a record
        // that can be written in parts.
        if (type.GetConstructors() is [var record] && record.GetParameters() is { Length: > 1 } parts)
            return record.Invoke(ReadParts(parts, text, owner, store, theme));
        return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }

    /// <summary>What a small record is made of, with "," between; the last ones may be left out.</summary>
    private static object?[] ReadParts(ParameterInfo[] parts, string text, Component owner, AssetStore store, Theme? theme)
    {
        // For parameters (string, float, float = 1) the text "a, 2" gives a, 2 and 1. Words beyond
        // the last parameter are ignored, and no part can hold a comma itself.
        var words = text.Split(',', StringSplitOptions.TrimEntries);
        return [.. parts.Select((part, i) => i < words.Length ? Read(part.ParameterType, words[i], owner, store, theme)
            : part.HasDefaultValue ? part.DefaultValue
            : throw new FormatException())];
    }

    /// <summary>Names of layers: "Scene, Models".</summary>
    private static int? ReadMask(string text)
    {
        if (text.Length == 0 || !char.IsLetter(text[0])) return null;
        var names = text.Split(',', StringSplitOptions.TrimEntries);
        // One unknown name refuses the whole mask instead of leaving that layer out.
        return names.All(name => Layers.Number(name) >= 0) ? Layers.Mask(names) : throw new FormatException();
    }

    /// <summary>Values with ";" between them.</summary>
    private static IList ReadList(Type type, string text, Component owner, AssetStore store, Theme? theme)
    {
        var element = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        // "a, 1; b, 2" becomes two items, each read by the rules of the element type. An empty
        // text or a ";" at the end still counts as an item with empty text.
        var values = text.Split(';', StringSplitOptions.TrimEntries).Select(word => Read(element, word, owner, store, theme)).ToArray();
        var list = type.IsArray ? Array.CreateInstance(element, values.Length) : (IList)Activator.CreateInstance(type)!;
        for (var i = 0; i < values.Length; i++)
        {
            // An array has a fixed length and throws on Add, so it is filled by index, while the
            // new list is empty and has to grow.
            if (type.IsArray) list[i] = values[i];
            else list.Add(values[i]);
        }
        return list;
    }

    /// <summary>
    /// "Body/Title" begins at the component's own object, "/Body/Title" at the root of the template, "." is the object itself, ".." the one above.
    /// </summary>
    private static EngineObject? Reference(Type type, string path, Component owner)
    {
        var at = path.StartsWith('/') ? owner.Node.Root : owner.Node;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            if (name == ".") continue;
            // Only direct children are searched, and the first with the name wins. A missing child
            // or a step above the root gives null, which stays null through the remaining names,
            // and Read then throws.
            at = name == ".." ? at?.Parent : at?.Children.FirstOrDefault(child => child.Owner.Name == name);
        }
        if (at is null || type == typeof(SceneObject)) return at?.Owner;
        // The node itself is tried before the components of its object, so a field can ask for
        // either with the same path.
        if (type.IsInstanceOfType(at)) return at;
        return at.Owner.Components.FirstOrDefault(type.IsInstanceOfType);
    }
}
