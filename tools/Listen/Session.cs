using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Listen;

/// <summary>Hears what a player hears: the start, town, map, a victory, a defeat, the town again and the Waking Ring.</summary>
internal static class Session
{
    private const int Fights = 2;

    public static short[] Record()
    {
        using var game = new PlayedGame(rich: true);
        var recorder = Recorder.Begin(game.World);
        game.LogIn();
        Stay("town", 40);
        game.Tap("BattleButton");
        Stay("map", 20);
        game.Tap("RegionPuddingMoor");
        Stay("region", 10);
        for (var fight = 0; fight < Fights; fight++)
        {
            game.Tap("ButtonPlay");
            game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && ScreenManager.Instance.exists("CharacterSelection"));
            game.Run(2);
            var team = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!.ScrollList!;
            // The second time the same ones stand there already.
            for (var i = 0; i < 2 && fight == 0; i++) game.Tap(team.getAt(i)!);
            game.Tap("Start");
            game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
            var isLost = fight > 0;
            Scene.Current!.AutoMode = !isLost;
            Stay("battle", 25);
            game.RunUntil(() =>
            {
                if (isLost && Scene.Current is { IsAllysTurn: true } battle)
                    foreach (var unit in battle.Units(false)) unit.die();
                return PopupManager.Instance.exists(isLost ? "DefeatNavNew" : "VictoryNavNew");
            });
            Stay("result", 25);
            // Advice may lie over the result.
            while (isLost && !game.Places().First().Name.StartsWith("PopupDefeatNavNew", StringComparison.Ordinal)) game.Press(Engine.Input.Key.Back);
            ManagerGameFlow.getThis().changeState(isLost ? E_CITY_BUILDING : E_MAP_DETAIL, PopupManager.Instance.closeAll, "region_0000");
            game.RunUntil(() => ManagerGameFlow.getThis().CanChangeState && ScreenManager.Instance.exists(isLost ? "CityBuilding" : "MapDetail"));
            Stay("on the way", 10);
        }
        Stay("town", 30);
        game.Go(E_GATCHA);
        Stay("ring", 15);
        game.Tap("ButtonOpen");
        Stay("summoning", 20);
        return [.. recorder.Samples];

        void Stay(string place, double seconds)
        {
            var begun = recorder.Seconds;
            game.Run(seconds);
            var music = ObjectSearch.FindAny<GameAudioComposer>();
            Console.Error.WriteLine(
                FormattableString.Invariant(
                    $"{begun,6:0.0} s {place}: {(music == null ? "no music" : $"{music.Owner.Name} {music.getCurrentMusicGroup?.ID}")}"));
        }
    }
}
