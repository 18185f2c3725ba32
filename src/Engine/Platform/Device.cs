using System.Collections.Concurrent;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Platform;

public enum NetworkReachability { None, CarrierData, LocalArea }

/// <summary>What the game wants to know of the machine it runs on. The host fills it in before the game starts.</summary>
public sealed class Device
{
    private string? picturesFolder, dataFolder;

    /// <summary>Language and region, like "en-US".</summary>
    public string Language { get; set; } = "en-US";

    /// <summary>Like "US". The language's own, unless something else is known.</summary>
    public string? Country { get => field ?? CountryOf(Language); set; }

    public NetworkReachability Network { get; set; } = NetworkReachability.LocalArea;

    /// <summary>Like "4G"; empty where the system doesn't tell.</summary>
    public string NetworkTechnology { get; set; } = "";

    /// <summary>"local" or "push" if a notification has opened the game, and which one.</summary>
    public string OpenedBy { get; set; } = "";
    public string OpenedByNotification { get; set; } = "";

    /// <summary>Pixels at the left, right, upper and lower edge that a camera in the screen takes; null for a screen that is whole.</summary>
    public IReadOnlyList<short>? CutoutSafeArea { get; set; }

    /// <summary>What cameras cover of it: left, top, width and height of two places, zeros for one that isn't there.</summary>
    public IReadOnlyList<short> CutoutBounds { get; set; } = [];

    /// <summary>The lower edge of the screen belongs to the system.</summary>
    public bool HasHomeIndicator { get; set; }

    /// <summary>The screen may go dark when nobody touches anything.</summary>
    public bool CanSleep { get; set; } = true;

    /// <summary>Version of a system that asks its players what programs may do; 0 for all others.</summary>
    public int SystemLevel { get; set; }

    /// <summary>When the game was installed; 0 where the system does not say.</summary>
    public long InstallDate { get; set; }

    /// <summary>What has installed it; empty where the system does not say.</summary>
    public string Installer { get; set; } = "";
    public bool IsFromStore { get; set; }

    /// <summary>The files in which the game came, on systems that keep it in them.</summary>
    public string PackageCodePath { get; set; } = "";
    public string PackageOBBPath { get; set; } = "";

    /// <summary>By which ads know the device; empty where the system has no such thing.</summary>
    public string MarketingID { get; set; } = "";

    /// <summary>The player has a program for letters, and it can be asked to write one.</summary>
    public bool HasMail { get; set; }

    /// <summary>Shows a page in the player's browser, or begins a letter.</summary>
    public Action<Uri> OpenAddress { get; set; } = static _ => { };

    /// <summary>Opens the store in which players rate the game, by its number there, or the system's own window for it. Null where there is none.</summary>
    public Action<string, bool>? OpenMarketForRating { get; set; }

    /// <summary>Those for which the player turned out to have no program. Any thread may add one.</summary>
    public ConcurrentQueue<Uri> UnopenedAddresses { get; } = new();

    /// <summary>Shows a short text beside whatever the player is doing. Null where the system has nothing for it.</summary>
    public Action<string>? Notify { get; set; }

    /// <summary>Where the game keeps its own files between two runs. Who names no place gets one that goes with the program.</summary>
    public string DataFolder
    {
        get => dataFolder ??= MakePassing();
        set => dataFolder = value;
    }

    /// <summary>Where the player keeps his pictures.</summary>
    public string PicturesFolder
    {
        get => picturesFolder ?? Path.Combine(DataFolder, "Pictures");
        set => picturesFolder = value;
    }

    /// <summary>A folder that all programs share; empty on systems without one.</summary>
    public string ExternalStorage { get; set; } = "";

    /// <summary>Files that can be fetched or made again.</summary>
    public string CacheFolder => Path.Combine(DataFolder, "Cache");

    /// <summary>None for a language alone, also if it names its letters like "zh-Hans".</summary>
    public static string? CountryOf(string language) =>
        language.Split('-').Skip(1).LastOrDefault(static piece => piece.Length == 2 && piece.All(char.IsAsciiLetter))?.ToUpperInvariant();

    private static string MakePassing()
    {
        var folder = Path.Combine(Path.GetTempPath(), $"stonewake-{Environment.ProcessId}-{Guid.NewGuid().ToString("N")[..8]}");
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try { Directory.Delete(folder, recursive: true); }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
        };
        return folder;
    }
}
