namespace Stonewake.Game.Platform;

/// <summary>Marks what a feature reminds the player of: a static method without parameters in a static class of its folder. It answers which notifications of the content come in how many seconds.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemindersAttribute : Attribute;

public readonly record struct Reminder(string Sku, double Seconds)
{
    public const double Day = TimeUtils.DAY_TO_SECONDS;
}

/// <summary>The texts of the reminders.</summary>
public sealed class GameNotificationsContentManager
{
    public sealed record TLocalNotification(string VEXOId, string GameId, string TID)
    {
        /// <summary>The name under which the system knows it.</summary>
        public string ScheduleSku => $"{VEXOId}_{GameId}";
    }

    private ContentData<Dictionary<string, TLocalNotification>> mNotifs = null!;

    public static GameNotificationsContentManager Instance => SingletonManager.Get<GameNotificationsContentManager>();

    public void addContentCategories() => mNotifs = GameContentManager.Instance.addContent<Dictionary<string, TLocalNotification>>(Fill, "Content/notificationsDefinitions");

    public TLocalNotification? getNotificationBySku(string sku) => mNotifs.Data.GetValueOrDefault(sku);

    /// <summary>Others are sent by a server, and here there is none that could.</summary>
    private static void Fill(string category, ref Dictionary<string, TLocalNotification> content) => content = DefinitionsManager.SharedInstance.GetDefinitionsList(category)
        .Where(static row => row.Get("source") == "local" && row.Has("vexoId") && row.Has("gameId") && row.Has("tid"))
        .ToDictionary(static row => row.sku, static row => new TLocalNotification(row.Get("vexoId"), row.Get("gameId"), row.Get("tid")));
}
