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

/// <summary>What the game and its server may remind players of.</summary>
public sealed class GameNotificationsContentManager
{
    public enum eNotificationType { E_LOCAL, E_PUSH }

    /// <param name="Source">Only "local" ones come by themselves. Others are sent by a server.</param>
    [Table("notificationsDefinitions")]
    public sealed record TNotification(string Sku, string Source, [Column("vexoId")] string VEXOId, string GameId,
        [Column("tid")] string TID = "", string Type = "", string Category = "")
    {
        public eNotificationType NotifType => Source == "local" ? eNotificationType.E_LOCAL : eNotificationType.E_PUSH;

        /// <summary>The name under which the system knows it.</summary>
        public string ScheduleSku => $"{VEXOId}_{GameId}";

        internal bool IsComplete => NotifType == eNotificationType.E_LOCAL ? TID.Length > 0 : Type.Length > 0 && Category.Length > 0;
    }

    private ContentData<Dictionary<string, TNotification>> mNotifs = null!;

    public static GameNotificationsContentManager Instance => SingletonManager.Get<GameNotificationsContentManager>();

    public void addContentCategories() =>
        mNotifs = GameContentManager.Instance.addContent<Dictionary<string, TNotification>>(Fill, "Content/notificationsDefinitions");

    public TNotification? getNotificationBySku(string sku) => mNotifs.Data.GetValueOrDefault(sku);

    private static void Fill(string category, ref Dictionary<string, TNotification> content) => content =
        DefinitionsManager.SharedInstance.Records<TNotification>(category).Where(static row => row.IsComplete).ToDictionary(static row => row.Sku);
}
