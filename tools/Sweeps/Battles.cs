/*
 * Takes a player from the town to the choice of a team, into a battle and to its end, by tapping
 * what stands on the screen. The calls belong in that order: a team is chosen, the battle is
 * begun, then it is fought. Each step gives false when it did not come about, so a caller can join
 * them with && and stop at the first that fails.
 */
using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>The way into a battle and through it, as a player goes it.</summary>
internal static class Battles
{
    public static bool ChooseTeam(Player player, string levelSku)
    {
        Player.Flow.executeShortcut("battle:" + levelSku);
        player.Rest();
        // No shortcut leads to the walls of glyphs; the map does.
        if (player.InTown && SpecialDungeonManager.Instance.getRegionWithLevel(levelSku) is { } region)
        {
            Player.Flow.executeShortcut("battle:dragonmist");
            player.Rest();
            player.Game.Go(E_SD_MAP_DETAIL, region.Group, region.PrefabDetail);
            player.Rest();
        }
        return player.TryTap("ButtonPlay") && ChooseTeam(player);
    }

    /// <summary>The first five that can come.</summary>
    public static bool ChooseTeam(Player player)
    {
        if (ScreenManager.Instance.get("CharacterSelection")?.Get<ScreenCharacterSelection>() is not { } choice) return false;
        player.Until(() => choice.ScrollList is { Loaded: true });
        player.Wait(1);
        player.Learn();
        // A creature out of reach is passed over and not replaced: with two such among the first
        // five, three are tapped.
        for (var i = 0; i < Math.Min(5, choice.ScrollList!.Count); i++)
            if (choice.ScrollList.getAt(i) is { } creature && PlayedGame.CanReach(creature)) player.Game.Tap(creature);
        return true;
    }

    /// <returns>The fighters stand there.</returns>
    public static bool Begin(Player player, string button = "Start")
    {
        if (!player.TryTap(button)) return false;
        if (player.Game.Find("ButtonYes").Exists()) player.TryTap("ButtonYes");
        if (!player.Until(static () => Player.Flow.CurrentState == E_PLAYING && Scene.Current is { CurrentSceneConfig: not null }, 10000)) return false;
        player.Wait(3);
        player.Learn();
        // The state is read once more, as it may have changed during the wait.
        return Player.Flow.CurrentState == E_PLAYING;
    }

    /// <summary>The creatures fight by themselves.</summary>
    /// <returns>They have won.</returns>
    public static bool Fight(Player player)
    {
        for (var second = 0; second < 400 && Player.Flow.CurrentState == E_PLAYING; second++)
        {
            Scene.Current!.AutoMode = true;
            player.Wait(1);
            if (Scene.Current is { mGOObject: { Owner: { ActiveSelf: true } trunk } }) player.Game.TapOnStage(trunk);
        }
        player.Wait(5);
        player.Rest();
        // A battle still running after 400 rounds ends the loop as well, and counts as not won.
        return Player.Flow.CurrentState == E_VICTORY;
    }
}
