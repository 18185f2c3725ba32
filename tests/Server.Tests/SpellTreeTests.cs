using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Server.Tests;

/// <summary>The tree of spells, by hand.</summary>
public sealed class SpellTreeTests
{
    [Fact]
    public void What_is_bought_taken_back_and_changed_costs_the_same_on_both_sides()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        Agree();

        // A whole way and the choice of the next one.
        Tap("ButtonRemove");
        while (AvatarManager.Instance.countObtained(1) > 0) Tap("ButtonRemove");
        var points = Points;
        for (var i = 0; i < 4; i++) Buy();
        Assert.Equal((points - 4 * AvatarManager.Instance.SpellPointPerNode, 3, 1),
            (Points, AvatarManager.Instance.countObtained(1), AvatarManager.Instance.countObtained(2)));
        Agree();

        // One after the other, and away in the middle of a choice.
        Tap("ButtonRemove");
        Tap("ButtonRemove");
        Assert.Equal(0, AvatarManager.Instance.countObtained(1));
        game.Tap("ButtonUpgrade");
        game.Press(Key.Back);
        game.Press(Key.Back);
        Agree();

        var other = AvatarManager.Instance.HouseSku == "magic_house_0001" ? "ButtonMateria" : "ButtonChimera";
        game.Tap(other);
        Tap("ButtonChangeHouse");
        Assert.Equal((points, 0), (Points, AvatarManager.Instance.countObtained(1)));
        Buy();
        Agree();

        void Buy()
        {
            Tap("ButtonUpgrade");
            if (PopupManager.Instance.exists("SpellUpgradeSelection")) TapTwice("ButtonOk");
        }

        // In a hurry.
        void TapTwice(string name)
        {
            var button = game.Find(name)!.Get<PushButton>()!;
            button.Click();
            if (button.Exists()) button.Click();
            game.Run(0.5);
        }

        void Tap(string name)
        {
            game.Tap(name);
            if (PopupManager.Instance.exists("DialogConfirmSpendCurrency")) game.Tap("ButtonContinue");
        }

        void Agree()
        {
            game.Settle();
            var client = Holdings.Now();
            var tree = Tree;
            game.Restart();
            Assert.Equal("", Holdings.Differences(client, Holdings.Now()));
            Assert.Equal(tree, Tree);
            game.Go(E_AVATAR);
            game.Go(E_AVATAR_PROGRESSION);
        }
    }

    private static int Points => (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);

    private static string Tree => string.Join(' ',
        Enumerable.Range(1, AvatarManager.Instance.MaxCol)
            .SelectMany(static column => Enumerable.Range(1, AvatarManager.Instance.MaxRow).Select(row => AvatarManager.Instance.countObtained(column, row))));
}
