namespace Stonewake.Game.Assets.Downloadables;

/// <summary>How eagerly files are downloaded, and how often each kind of error counts.</summary>
public sealed class Config
{
    private readonly Dictionary<Error.EType, int> m_errorsConfig = [];

    /// <summary>Files are downloaded before anybody asks for them.</summary>
    public bool IsAutomaticDownloaderEnabled { get; private set; }

    /// <summary>So many failures of one file are tracked, unless their kind has a limit of its own.</summary>
    public int MaxTrackingEventsPerErrorType { get; private set; }

    public void Load(JsonNode? data)
    {
        m_errorsConfig.Clear();
        IsAutomaticDownloaderEnabled = data.Flag("autoEnabled", true);
        MaxTrackingEventsPerErrorType = data.Int("maxTrackingEventsPerErrorType", 1);
        foreach (var (name, limits) in data.Members("errors") ?? [])
            if (Error.StringToType(name) is var type and not Error.EType.None) m_errorsConfig.TryAdd(type, limits.Int("max"));
    }

    /// <summary>Null for a kind without a limit of its own.</summary>
    public int? GetErrorConfig(Error.EType type) => m_errorsConfig.TryGetValue(type, out var most) ? most : null;

    public int GetMaxTimesPerSessionPerErrorType(Error.EType type) => GetErrorConfig(type) ?? int.MaxValue;
}
