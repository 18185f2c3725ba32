using System.Globalization;
using System.Text;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>All quests that there are, kept on the device: the service only tells what has changed since.</summary>
internal static class QuestArchive
{
    private const string Path = "quests/quests.zip", Quests = "quests", Timestamp = "timestamp";

    private static string File => FileUtils.GetDeviceStoragePath(Path);
    private static string Password => ServerManager.SharedInstance.GetServerConfig().m_strExternalFilesParole;

    /// <summary>Nothing, as of 0, where there is no sound archive.</summary>
    public static (IEnumerable<GuildQuest> Quests, long Timestamp) Read()
    {
        if (!FileUtils.FileExists(Path) || ZLibManager.ReadZip(File, Password) is not { } entries) return ([], 0);
        var quests = JsonNode.Parse(entries.GetValueOrDefault(Quests) ?? "{}"u8.ToArray()) as JsonObject ?? [];
        return (quests.Select(static quest => new GuildQuest(quest.Value!)),
            long.TryParse(entries.GetValueOrDefault(Timestamp), CultureInfo.InvariantCulture, out var time) ? time : 0);
    }

    public static void Write(IEnumerable<GuildQuest> quests, long timestamp) => ZLibManager.WriteZip(File, Password, new Dictionary<string, byte[]>
    {
        [Quests] = Encoding.UTF8.GetBytes(new JsonObject(quests.Select(static quest =>
            KeyValuePair.Create(quest.Code.ToString(CultureInfo.InvariantCulture), (JsonNode?)quest.Definition.DeepClone()))).ToJsonString()),
        [Timestamp] = Encoding.UTF8.GetBytes(timestamp.ToString(CultureInfo.InvariantCulture)),
    });
}
