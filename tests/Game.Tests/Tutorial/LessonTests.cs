using System.Numerics;
using Stonewake.Engine.Input;

namespace Stonewake.Game.Tests.Tutorial;

/// <summary>Somebody who knows nothing: he reads what is said, taps where a ring is, and in a battle the first enemy.</summary>
public sealed class LessonTests
{
    private const double Longest = 360;

    private static TutorialManager lessons => TutorialManager.Instance;

    [Fact]
    public void Rings_lead_a_newcomer_through_a_battle_and_a_summoning_in_six_minutes()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        Follow(game, lessons.IsMainTutorialComplete);
        Assert.Equal(("creature_0275", 2), (CreatureManager.Instance.Obtained.items().Last().Sku, AvatarManager.Instance.Level));
        Assert.Equal((false, "ScreenCityBuilding(Clone)"), (lessons.IsShowing, string.Join(' ', game.Places().Select(static place => place.Name))));

        game.Restart();
        game.Run(3);
        Assert.Equal((true, false), (lessons.IsMainTutorialComplete(), lessons.IsShowing));
    }

    /// <summary>Otherwise the way on would lie under the veil.</summary>
    [Fact]
    public void What_opens_over_a_lesson_can_be_used()
    {
        using var game = new PlayedGame(lessons: true);
        game.LogIn();
        game.RunUntil(static () => TutorialDialog.Open.Exists());
        TutorialDialog.Open!.OnSkip();
        game.RunUntil(static () => lessons.GetCurrentHighlight().Exists());
        Assert.Throws<InvalidOperationException>(() => game.Tap("ShopButton"));

        game.Open<PopupDialogConfirm>("DialogConfirm", "TID_EXIT_GAME_BODY");
        game.Tap("ButtonNo");
        Assert.False(PopupManager.Instance.PopupsOpen);
        Assert.Equal("taps a ring", Step(game));
        game.RunUntil(static () => ScreenManager.Instance.exists("Map"));
    }

    private static void Follow(PlayedGame game, Func<bool> isDone)
    {
        var (steps, played) = (new List<string>(), 0.0);
        while (!isDone())
        {
            // Only what the player waits for counts, not how fast this machine loads.
            game.RunUntil(() => !ScreenManager.Instance.exists("ScenarioLoader") && !ScreenManager.Instance.exists("ScenarioUnloader") && game.Places().First().Get<UIBase>() is { IsFullyLoaded: true } and not ScreenLogin);
            var before = World.Current.Clock.RealTime;
            steps.Add($"{played:0}: {Step(game)} in {game.Places().First().Name}");
            game.Run(0.3);
            played += World.Current.Clock.RealTime - before;
            if (played > Longest) Assert.Fail(string.Join('\n', steps.Distinct().Concat(game.Messages)));
        }
    }

    private static string Step(PlayedGame game)
    {
        if (TutorialDialog.Open.Exists(out var dialog))
        {
            if (!dialog.isDone) game.Tap(dialog.Owner.FindBelow("ButtonSkip")!);
            return "listens";
        }
        if (lessons.GetCurrentHighlight().Exists(out var ring) && ring.Name.StartsWith("TutorialPointerCircles", StringComparison.Ordinal))
        {
            game.Tap(new Vector2(ring.Node.Position.X, ring.Node.Position.Y));
            return "taps a ring";
        }
        if (Scene.Current is { IsAllysTurn: true } battle)
        {
            battle.Tap(battle.Units(enemies: true).First(static unit => !unit.IsDead));
            return "attacks";
        }
        if (game.Find("ButtonCollect").Exists(out var button) || game.Find("ButtonContinue").Exists(out button)) game.Tap(button);
        return "waits";
    }
}
