namespace Stonewake.Game.City;

/// <summary>A creature is in one place at a time: at home, on an outing or at sea. The server knows the same rule.</summary>
public static class Whereabouts
{
    public static bool IsAway(string id) => ManagerQuests.getThis().isOnMission(id) || LandExpeditionsManager.Instance.IsCreatureBlocked(id);

    /// <summary>Where it is and how long it will be away; empty for who is at home.</summary>
    public static string Tell(string id)
    {
        var texts = TranslationsManager.Instance;
        if (ManagerQuests.getThis().isOnMission(id)) return texts.get("TID_CREATURE_ON_OUTING", Short(ManagerQuests.getThis().AssignedMissionRemainingTime));
        if (!LandExpeditionsManager.Instance.IsCreatureBlocked(id)) return "";
        var left = LandExpeditionsManager.Instance.GetExpeditions().Select(static slot => slot.CurrentExpedition)
            .FirstOrDefault(trip => trip.AssignedCreatures.Contains(id))
            ?.TimeLeft
            ?? 0;
        return left > 0 ? texts.get("TID_CREATURE_AT_SEA", Short(left)) : texts.get("TID_LAND_EXPEDITIONS_START_FEEDBACK3");
    }

    private static string Short(double seconds) => TimeUtils.getShortTime((long)Math.Ceiling(seconds)).TrimEnd();
}
