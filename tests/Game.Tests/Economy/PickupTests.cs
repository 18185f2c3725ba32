using Stonewake.Rules.Campaign;

namespace Stonewake.Game.Tests.Economy;

public sealed class PickupTests
{
    /// <summary>
    /// By itself after three seconds, at once when it is asked, and also when the place closes before. Without a battle there is nothing to find.
    /// </summary>
    [Theory, InlineData(false, false), InlineData(true, false), InlineData(false, true)]
    public void A_good_that_lies_there_is_the_players_once(bool isAsked, bool isClosed)
    {
        using var game = new PlayedGame();
        game.LogIn();
        ManagerGameFlow.getThis().addActionDungeonStart("difficulty_level_0000", false, false, null);
        var before = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        var pickup = Drop(game);
        game.Run(1);
        if (isAsked) pickup.collect();
        if (isClosed) pickup.Owner.DestroyNow();
        game.Run(isAsked || isClosed ? 1.2 : 3.3);
        Assert.False(pickup.Exists());
        Assert.Equal(before + Pickup.Amount, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        Drop(game).Owner.DestroyNow();
        game.Restart();
        Assert.Equal(before + Pickup.Amount, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
    }

    /// <summary>The first wave has one enemy only. What it leaves must not go with the wave.</summary>
    [Fact]
    public void The_first_enemy_to_fall_leaves_something_that_reaches_the_player()
    {
        using var game = new PlayedGame();
        game.LogIn();
        foreach (var way in (string[])["BattleButton", "RegionPuddingMoor", "ButtonPlay"])
        {
            game.Tap(way);
            game.RunUntil(() => ManagerGameFlow.getThis().CanChangeState);
            game.Run(1);
        }
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        for (var i = 0; i < 2; i++) game.Tap(choice.ScrollList!.getAt(i)!);
        game.Tap("Start");
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
        var battle = Scene.Current!;
        Assert.Equal("level_0001", battle.LevelSku);
        var before = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        battle.AutoMode = true;
        game.RunUntil(static () => Lying().Exists());
        var (pickup, seen) = (Lying()!, 0d);
        var last = pickup.Node.Position;
        for (; pickup.Exists() && seen < 10; seen += 0.1)
        {
            last = pickup.Node.Position;
            game.Run(0.1);
        }
        Assert.InRange(seen, 1.5, 4.2);
        Assert.InRange(Vector3.Distance(last, battle.AvatarPosition), 0, 2);
        Assert.Equal(before + Pickup.Amount, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        game.RunUntil(static () => Scene.Current!.CurrentSceneConfig!.Wave == 1);
        game.Run(3);
        Assert.False(Lying().Exists());
        game.Restart();
        Assert.Equal(before + Pickup.Amount, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));

        static CreatureRewardSoftCurrency? Lying() =>
            ObjectSearch.Find("Arena/Pickup").Exists(out var spot) ? spot.GetBelow<CreatureRewardSoftCurrency>() : null;
    }

    private static ICreatureReward Drop(PlayedGame game)
    {
        var pickup = game.World.Assets.Load<ObjectTemplate>(Currency.get3DAsset(Currency.eType.E_SOFT))!.Create().Get<ICreatureReward>()!;
        pickup.setUp(Pickup.Amount, 1);
        return pickup;
    }
}
