namespace Stonewake.Game.City;

internal static class CityReminders
{
    [Reminders]
    private static IEnumerable<Reminder> FullCellar()
    {
        var cellar = RudovuDuzuvoManager.Instance;
        if (!GeneralReminders.IsBeginner && AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.hard)
            && cellar.LastResetTime > 0 && !cellar.IsFull) yield return new("notif_0006", RudovuDuzuvoManager.MaxTimeRewards - cellar.TimeToExpire);
    }
}
