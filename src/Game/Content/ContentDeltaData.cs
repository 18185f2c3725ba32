using System.Globalization;

namespace Stonewake.Game.Content;

/// <summary>Which content there is: one such table comes with the program, another one from the server.</summary>
public sealed class ContentDeltaData(JsonNode? table)
{
    public enum EAssetType { Content, Bundle }

    public bool Exists => table is JsonObject;

    /// <summary>Where the archives are.</summary>
    public string m_strURLBase => table.Text("urlBase");
    public int m_iDeltasVersion => table.Int("deltas");
    public int m_iBundlesVersion => table.Int("bundles");

    /// <summary>Where the bundles of assets are, below the archives.</summary>
    public string m_strBundlesBase => table.Text("bundlesBase");
    public int m_iRevisionVersion => table.Int("revision");

    /// <summary>Changes are made for one release of the program only.</summary>
    public string m_iReleaseVersion => table.Text("release");

    public string VersionAsString => string.Create(CultureInfo.InvariantCulture,
        $"{m_iReleaseVersion}.{m_iDeltasVersion}/{m_iBundlesVersion}.{m_iRevisionVersion}");

    /// <summary>The checksum of a content file after all changes, without its line breaks.</summary>
    public long? CrcOf(string name) => AssetOf(name) switch
    {
        null => null,
        JsonObject asset => asset.Long("crc32"),
        var sum => sum.AsLong(),
    };

    public long SizeOf(string name) => AssetOf(name).Long("size");
    public EAssetType TypeOf(string name) => AssetOf(name).Text("type") == "bundle" ? EAssetType.Bundle : EAssetType.Content;

    private JsonNode? AssetOf(string name) =>
        table.Members("assets")?.FirstOrDefault(asset => Path.GetFileNameWithoutExtension(asset.Key) == name).Value;
}
