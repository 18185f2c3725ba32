using Stonewake.Engine.Input;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Ar;

public sealed class PhotoTests
{
    private static string[] Kept(PlayedGame game) => Directory.Exists(Path.Combine(game.Folder, "Pictures", "Stonewake")) ? Directory.GetFiles(Path.Combine(game.Folder, "Pictures", "Stonewake")) : [];

    /// <summary>From the book to where the creature can be placed.</summary>
    private static void GoToPlaces(PlayedGame game)
    {
        game.LogIn();
        game.Go(E_CHARACTER_MANAGEMENT);
        game.Go(E_CHARACTER_COLLECTION);
        game.Go(E_CREATURE_VIEWER, "creature_0003");
        game.Tap("ButtonAR");
        game.RunUntil(() => game.Find("ButtonDetected").Exists());
    }

    private static void AssertAsBefore(PlayedGame game)
    {
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_CREATURE_VIEWER && !ScreenManager.Instance.exists("CharacterCollectionDetailAR"));
        game.Run(1);
        Assert.Equal((1, 0.005f), (game.World.Clock.TimeScale, game.World.Clock.FixedStep));
        Assert.True(ScreenManager.Instance.get("CharacterManagement")!.ActiveSelf);
        Assert.Equal(("MainCamera", false), (ViewCamera.Main!.Owner.Tag, game.World.Scenes.IsLoaded("ARCreatureCollection")));
        Assert.False(ARKitManager.SharedInstance.CheckIfInitialised());
        Assert.DoesNotContain(game.Messages, static message => message.StartsWith("Error", StringComparison.Ordinal) || message.StartsWith("Exception", StringComparison.Ordinal));
    }

    [Fact]
    public void A_creature_is_photographed_in_a_place_and_the_pictures_are_kept()
    {
        using var game = new PlayedGame(rich: true);
        GoToPlaces(game);
        game.Tap("ButtonDetected");
        game.Tap("ButtonGo");
        for (var i = 0; i < 2; i++)
        {
            game.Tap("ButtonTakePhoto");
            game.RunUntil(() => game.Find("ButtonShare").Exists());
            game.Run(1);
            for (var times = 0; times < 2; times++)
            {
                var before = Kept(game).Length;
                game.Tap("ButtonShare");
                game.RunUntil(() => Kept(game).Length > before && game.Text("Kept").Length > 0);
            }
            game.Press(Key.Back);
            Assert.Equal(E_CREATURE_VIEWER_AR, ManagerGameFlow.getThis().CurrentState);
        }
        Assert.Equal(4, Kept(game).Length);
        Assert.Empty(Directory.GetFiles(Path.Combine(game.Folder, "captures")));
        game.Press(Key.Back);
        AssertAsBefore(game);
    }

    [Theory]
    [InlineData]
    [InlineData("ButtonDetected")]
    [InlineData("ButtonDetected", "ButtonGo", "ButtonSelectSurface")]
    public void Escape_leads_back_from_everywhere(params string[] taps)
    {
        using var game = new PlayedGame(rich: true);
        GoToPlaces(game);
        foreach (var tap in taps) game.Tap(tap);
        game.RunUntil(() =>
        {
            if (ManagerGameFlow.getThis().CurrentState == E_CREATURE_VIEWER_AR) game.Press(Key.Back);
            return ManagerGameFlow.getThis().CurrentState != E_CREATURE_VIEWER_AR;
        });
        AssertAsBefore(game);
    }
}
