using System.Xml.Linq;

namespace Stonewake.Damage;

/// <summary>The game's content with one table in which every row has a wrong value.</summary>
public sealed class DamagedContent : IDisposable
{
    private static readonly string[] Wrong = ["abc", "-1", "99999999999", "1e99", ";;:,", "", "0"];
    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-damaged-").FullName;

    public DamagedContent(string root, string table, Random random)
    {
        foreach (var entry in Directory.EnumerateFileSystemEntries(root))
            if (Path.GetFileName(entry) != "Content") Directory.CreateSymbolicLink(Path.Combine(folder, Path.GetFileName(entry)), entry);
        var content = Directory.CreateDirectory(Path.Combine(folder, "Content")).FullName;
        foreach (var entry in Directory.EnumerateFileSystemEntries(Path.Combine(root, "Content")))
            if (Path.GetFileName(entry) != table) File.CreateSymbolicLink(Path.Combine(content, Path.GetFileName(entry)), entry);
        var rows = XDocument.Load(Path.Combine(root, "Content", table), LoadOptions.PreserveWhitespace);
        foreach (var row in rows.Root!.Elements())
        {
            // A sku that stands twice would take the whole table away.
            XAttribute[] values = [.. row.Attributes().Where(static value => value.Name != "sku")];
            if (values.Length == 0) continue;
            var damaged = values[random.Next(values.Length)];
            damaged.Value = Wrong[random.Next(Wrong.Length)];
            Changes.Add($"{row.Attribute("sku")?.Value} {damaged.Name}=\"{damaged.Value}\"");
        }
        rows.Save(Path.Combine(content, table), SaveOptions.DisableFormatting);
    }

    public AssetFolder Assets => new(folder);
    public List<string> Changes { get; } = [];

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
