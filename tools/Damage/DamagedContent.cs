using System.Reflection;
using System.Xml.Linq;
using Stonewake.Rules.Definitions;

namespace Stonewake.Damage;

/// <summary>The game's content with one table in which every row has a wrong value, or lacks one that may be missing.</summary>
public sealed class DamagedContent : IDisposable
{
    private static readonly string[] Wrong = ["abc", "-1", "99999999999", "1e99", ";;:,", "", "0"];
    private static readonly Type[] Records = [.. new[] { typeof(TableAttribute), typeof(ContentManager) }.SelectMany(static type => type.Assembly.GetTypes())
        .Where(static type => type.IsDefined(typeof(TableAttribute), inherit: false))];
    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-damaged-").FullName;

    /// <param name="isSparse">Nothing is wrong: a column that the row can do without is empty or missing.</param>
    public DamagedContent(string root, string table, bool isSparse, Random random)
    {
        var readers = Records.Where(record => record.GetCustomAttribute<TableAttribute>()!.Covers(Path.GetFileNameWithoutExtension(table)))
            .Select(RecordReader.Of).ToArray();
        foreach (var entry in Directory.EnumerateFileSystemEntries(root))
            if (Path.GetFileName(entry) != "Content") Directory.CreateSymbolicLink(Path.Combine(folder, Path.GetFileName(entry)), entry);
        var content = Directory.CreateDirectory(Path.Combine(folder, "Content")).FullName;
        foreach (var entry in Directory.EnumerateFileSystemEntries(Path.Combine(root, "Content")))
            if (Path.GetFileName(entry) != table) File.CreateSymbolicLink(Path.Combine(content, Path.GetFileName(entry)), entry);
        var rows = XDocument.Load(Path.Combine(root, "Content", table), LoadOptions.PreserveWhitespace);
        foreach (var row in rows.Root!.Elements())
        {
            // A sku that stands twice would take the whole table away.
            XAttribute[] values = [.. row.Attributes().Where(value => value.Name != "sku"
                && (!isSparse || Array.TrueForAll(readers, reader => reader.IsOptional(value.Name.LocalName))))];
            if (values.Length == 0) continue;
            var damaged = values[random.Next(values.Length)];
            damaged.Value = isSparse ? "" : Wrong[random.Next(Wrong.Length)];
            var isMissing = isSparse && random.Next(2) == 0;
            Changes.Add($"{row.Attribute("sku")?.Value} {(isMissing ? "without " : "")}{damaged}");
            if (isMissing) damaged.Remove();
        }
        rows.Save(Path.Combine(content, table), SaveOptions.DisableFormatting);
    }

    public AssetFolder Assets => new(folder);
    public List<string> Changes { get; } = [];

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
