using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Stonewake.Engine.Assets;

/// <summary>A piece of template that others use, and the names of the values that it takes.</summary>
internal sealed record TemplatePart(XElement Root, string File, HashSet<string> Values, bool HasSlot);

/// <summary>The text of templates, each file read once. Elements are only read, so all threads share them.</summary>
internal sealed partial class TemplateFiles(AssetFolder folder)
{
    /// <summary>The file of the small elements that all templates are made of.</summary>
    public const string Parts = "UI/Parts";

    private readonly ConcurrentDictionary<string, Lazy<TemplatePart?>> files = new();
    private readonly Lazy<Dictionary<string, TemplatePart>> parts = new(() => ReadParts(folder));

    public TemplatePart? File(string path) => files.GetOrAdd(path, p => new Lazy<TemplatePart?>(() => Read(p))).Value;

    /// <summary>Whether a file that begins with this element is a template.</summary>
    public bool IsTemplate(string element) => element is "Use" or "Object" or "Scene" || ElementKinds.Known.Contains(element) || Part(element) is not null;

    public TemplatePart? Part(string element) => parts.Value.GetValueOrDefault(element);

    private TemplatePart? Read(string path) =>
        folder.FileOf(path, ".xml") is { } file ? Make(Load(file), path) : null;

    private static Dictionary<string, TemplatePart> ReadParts(AssetFolder folder)
    {
        if (folder.FileOf(Parts, ".xml") is not { } file) return [];
        return Load(file).Elements().ToDictionary(part => part.Name.LocalName, part => Make(part.Elements().Single(), Parts));
    }

    private static XElement Load(string file)
    {
        try { return XDocument.Load(file, LoadOptions.SetLineInfo).Root!; }
        catch (XmlException error) { throw new InvalidDataException($"line {error.LineNumber}: {error.Message}"); }
    }

    private static TemplatePart Make(XElement root, string file) =>
        new(root, file, ValueUse().Matches(root.ToString()).Select(m => m.Groups[1].Value).ToHashSet(), root.Descendants("Slot").Any());

    /// <summary>{name} or {name|default}.</summary>
    [GeneratedRegex(@"\{([a-z]+)(?:\|([^}]*))?\}")]
    internal static partial Regex ValueUse();
}
