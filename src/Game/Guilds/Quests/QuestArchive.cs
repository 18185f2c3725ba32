using System.Globalization;
using System.Text;
using System.Text.Json;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>All quests that there are, kept on the device: the service only tells what has changed since. The program brings a first copy along.</summary>
internal static class QuestArchive
{
    private const string Path = "quests/quests.zip", Shipped = "quests", Quests = "quests", Timestamp = "timestamp";

    /// <summary>It is there as long as the archive is complete.</summary>
    private const string Marker = "quests/quests.0";

    private const string StampPreference = "Guilds.QuestZIP.TimeStamp", InstallPreference = "Guilds.QuestZIP.InstallDate";

    private static string File => FileUtils.GetDeviceStoragePath(Path);
    private static string Password => ServerManager.SharedInstance.GetServerConfig().m_strExternalFilesParole;

    /// <summary>As of when the device knows the quests; 0 if it knows none.</summary>
    public static long TimeStamp { get => Number(StampPreference); private set => Keep(StampPreference, value); }

    /// <summary>After the program was installed anew its copy may be the newer one.</summary>
    public static void ProcessWithLocalQuestZIPFile()
    {
        if (!FileUtils.FileExists(Marker) && FileUtils.FileExists(Path)) FileUtils.RemoveFileInDeviceStorage(Path);
        var installed = DeviceUtilsManager.GetInstallDate();
        if (installed != 0 && installed == Number(InstallPreference) && FileUtils.FileExists(Path)) return;
        Keep(InstallPreference, installed != 0 ? installed : (long)(TimeUtils.NowUTCDouble * 1000));
        if (!FileUtils.FileExists(Path) || TimeStamp == 0 || TimeStamp < StampOf(Open(ShippedFile))) Install();
    }

    /// <summary>Whatever has happened to the archive, the game goes on with the shipped one, or with what the service tells.</summary>
    public static IReadOnlyList<GuildQuest> Quests_Read()
    {
        if (!FileUtils.FileExists(Path)) Forget();
        else if (Parse() is { } known) return known;
        else
        {
            World.Current.Log.Error("The guild quests on this device are damaged. Those that came with the game take their place.");
            Forget();
            if (Install() && Parse() is { } shipped) return shipped;
            Forget();
        }
        return [];
    }

    public static void CreateQuestsZIP(IEnumerable<GuildQuest> quests, long timestamp)
    {
        if (!ZLibManager.CreateZipFile(File, Password, new Dictionary<string, byte[]>
        {
            [Quests] = Encoding.UTF8.GetBytes(new JsonObject(quests.Select(static quest =>
                KeyValuePair.Create(quest.Code.ToString(CultureInfo.InvariantCulture), (JsonNode?)quest.Definition.DeepClone()))).ToJsonString()),
            [Timestamp] = Encoding.UTF8.GetBytes(timestamp.ToString(CultureInfo.InvariantCulture)),
        })) return;
        TimeStamp = timestamp;
        FileUtils.WriteText(Marker, "");
    }

    private static string? ShippedFile => World.Current.Assets.Folder.FileOf(Shipped, ".zip");

    /// <summary>False where the program has brought none, or a damaged one.</summary>
    private static bool Install()
    {
        if (ShippedFile is not { } shipped || Open(shipped) is not { } entries || !ZLibManager.CreateZipFile(File, Password, entries)) return false;
        TimeStamp = StampOf(entries);
        return FileUtils.WriteText(Marker, "");
    }

    private static void Forget()
    {
        foreach (var file in (string[])[Marker, Path])
            if (FileUtils.FileExists(file)) FileUtils.RemoveFileInDeviceStorage(file);
        TimeStamp = 0;
    }

    private static Dictionary<string, byte[]>? Open(string? file) => file is null ? null : ZLibManager.OpenZipFile(file, Password);

    private static long StampOf(Dictionary<string, byte[]>? entries) =>
        long.TryParse(entries?.GetValueOrDefault(Timestamp), CultureInfo.InvariantCulture, out var time) ? time : 0;

    /// <summary>None if it holds anything but quests.</summary>
    private static List<GuildQuest>? Parse()
    {
        try
        {
            return Open(File)?.GetValueOrDefault(Quests) is { } json && JsonNode.Parse(json) is JsonObject quests
                && quests.All(static quest => quest.Value.Text("code") == quest.Key)
                ? [.. quests.Select(static quest => new GuildQuest(quest.Value!))]
                : null;
        }
        catch (Exception error) when (error is JsonException or FormatException or InvalidOperationException or ArgumentException or OverflowException)
        {
            return null;
        }
    }

    private static long Number(string preference) =>
        long.TryParse(World.Current.Preferences.GetText(preference), CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static void Keep(string preference, long number)
    {
        World.Current.Preferences.SetText(preference, number.ToString(CultureInfo.InvariantCulture));
        World.Current.Preferences.Save();
    }
}
