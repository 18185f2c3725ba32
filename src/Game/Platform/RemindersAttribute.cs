namespace Stonewake.Game.Platform;

/// <summary>
/// Marks what a feature reminds the player of: a static method without parameters in a static
/// class of its folder. It answers which notifications of the content come in how many seconds.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemindersAttribute : Attribute;

public readonly record struct Reminder(string Sku, double Seconds)
{
    public const double Day = TimeUtils.DAY_TO_SECONDS;
}

/// <summary>The texts of the reminders.</summary>
public sealed class GameNotificationsContentManager
{
    /// <param name="Source">Only "local" ones come by themselves. Others are sent by a server, and here there is none that could.</param>
    [Table("notificationsDefinitions")]
    public sealed record TLocalNotification(string Sku, string Source, [Column("vexoId")] string VEXOId, string GameId, [Column("tid")] string TID)
    {
        /// <summary>The name under which the system knows it.</summary>
        public string ScheduleSku => $"{VEXOId}_{GameId}";
    }

    private ContentData<Dictionary<string, TLocalNotification>> mNotifs = null!;

    public static GameNotificationsContentManager Instance => SingletonManager.Get<GameNotificationsContentManager>();

    public void addContentCategories() =>
        mNotifs = GameContentManager.Instance.addContent<Dictionary<string, TLocalNotification>>(Fill, "Content/notificationsDefinitions");

    public TLocalNotification? getNotificationBySku(string sku) => mNotifs.Data.GetValueOrDefault(sku);

    private static void Fill(string category, ref Dictionary<string, TLocalNotification> content) => content =
        DefinitionsManager.SharedInstance.Records<TLocalNotification>(category).Where(static row => row.Source == "local").ToDictionary(static row => row.Sku);
}
