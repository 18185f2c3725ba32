namespace Stonewake.Game.City;

internal static class CityReminders
{
    /// <summary>The cellar is full.</summary>
    [Reminders]
    private static IEnumerable<Reminder> setRudovuDuzuvoFullNotification()
    {
        var cellar = RudovuDuzuvoManager.Instance;
        if (!GeneralReminders.IsBeginner && AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.hard)
            && cellar.LastResetTime is not null && !cellar.IsFull) yield return new("notif_0006", RudovuDuzuvoManager.MaxTimeRewards - cellar.TimeToExpire);
    }
}
