using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>Sends creatures away.</summary>
internal static class Trips
{
    public static void ToFerry(Player player)
    {
        player.Game.Go(E_LAND_EXPEDITIONS);
        player.Until(static () => LandExpeditionsManager.Instance.GetExpeditions().Count > 0);
        player.Rest();
    }

    /// <summary>The first boat, ready to leave.</summary>
    public static void Man(Player player)
    {
        ToFerry(player);
        player.Game.Tap("ButtonGo");
        player.Until(static () => ScreenManager.Instance.exists("LandExpeditionsManualSelect"));
        player.Rest();
        player.Game.Tap("ButtonAutoselect");
        player.Wait(0.5);
    }

    /// <summary>It is home again at the next start.</summary>
    public static void Sail(Player player)
    {
        player.Game.Tap("ButtonStart");
        player.Rest();
        player.Game.Settle();
        player.Game.Pass(TimeSpan.FromHours(20));
        player.Again();
    }

    /// <summary>Three friends before the board: only the outing is still to be chosen.</summary>
    public static void ToOuting(Player player)
    {
        ScreenCityBuilding.gotoBuilding(CityBuildingManager.eBuildingType.quest);
        player.Until(static () => ScreenManager.Instance.exists("Quests"));
        player.Rest();
        player.Wait(1);
        foreach (var id in CreatureManager.Instance.SorteredObtainedSkus.Take(3)) player.Game.Tap(player.Game.Find("Circular_" + id)!);
        player.Game.Tap("ButtonConfirm");
    }
}
