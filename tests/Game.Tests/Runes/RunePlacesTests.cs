using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.Runes;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Runes;

/// <summary>What becomes of the player's runes, as a player does it.</summary>
public sealed class RunePlacesTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_rune_rises_to_the_chosen_level_and_every_try_is_paid_once()
    {
        Enter();
        var id = ChooseRune();
        game.Tap("ButtonPowerupLeft");
        for (var press = 0; press < 3; press++) game.Tap("UpgradeToRightArrow");
        var clinks = Clinks();
        game.Tap("ButtonPowerup");
        game.Press(Key.Back);
        game.RunUntil(static () => PopupManager.Instance.exists("RunePowerupInfo"));
        Assert.Equal(4, RuneManager.Instance.getRune(id)!.Level);
        Assert.Contains((clinks - Clinks()).ToString(System.Globalization.CultureInfo.InvariantCulture), game.Find("Spent")!.GetAllBelow<TextView>().Select(static text => text.Text));
        game.Run(1);
        game.Tap("ButtonOk");
        game.Press(Key.Back);
        Assert.Equal("4", game.Find("UngravedRune")!.FindBelow("RuneLevel")!.Get<TextView>()!.Text);
        AssertSameAfterRestart(id);
    }

    private void Enter()
    {
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Go(E_CHARACTER_MANAGEMENT_RUNES, CreatureManager.Instance.SorteredObtainedSkus[0]);
    }

    /// <summary>The first one of the first set in the drawer.</summary>
    private string ChooseRune()
    {
        game.Tap(game.Find("LeftPanel")!.GetBelow<ScreenCharacterRunesListRuneFilterItem>()!.Owner);
        var rune = game.Find("LeftPanel")!.GetBelow<ListRuneItem>()!;
        game.Tap(rune.Owner);
        return rune.RuneId;
    }

    private void AssertSameAfterRestart(params string[] runes)
    {
        var before = What();
        game.Restart();
        Assert.Equal(before, What());
        Assert.DoesNotContain(game.Messages, static message => message.Contains("Out of step", StringComparison.Ordinal));

        string What() => $"{Clinks()} {string.Join(' ', runes.Select(static id => RuneManager.Instance.Obtained.GetValueOrDefault(id) is { } rune
            ? $"{id}: {rune.Level} {rune.seed} {rune.CreatureID} {string.Join(',', rune.SecondaryStats.Order())}" : $"{id}: gone"))}";
    }

    private static int Clinks() => (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
}
