using Stonewake.Game.Economy;
using Stonewake.Game.Flow;
using Stonewake.Game.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>A raid by the buttons that a player has.</summary>
public sealed class RaidRoundTripTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    [Fact]
    public void A_battle_against_the_beast_of_the_guild_counts_and_pays()
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(E_GUILDS_MAIN);
        game.Tap("ButtonSearch");
        game.Run(1);
        game.Write("InputField", "kettles");
        Tap("ButtonJoin");
        Tap("ButtonClose");
        game.RunUntil(static () => Guilds.IsIdle && !PopupManager.Instance.PopupsOpen);

        // Townsfolk lead here: they have begun one.
        game.RunUntil(static () => RaidsManager.Instance.Current is not null);
        Tap("ButtonRaids");
        game.Go(E_GUILDS_RAID_DETAIL, RaidsManager.Instance.Current!.RegionSku);
        Tap("BattleButton");
        game.RunUntil(static () => ScreenManager.Instance.exists("CharacterSelection"));
        var selection = ScreenManager.Instance.get("CharacterSelection")!.Get<ScreenCharacterSelection>()!;
        game.RunUntil(() => selection.getFirstSelectableGO().Exists());
        game.Run(0.5);
        game.Tap(selection.getFirstSelectableGO()!);
        game.RunUntil(() => selection.CountSelected == 1);
        Tap("Start");
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
        var coins = PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);
        RaidsManager.Instance.setRaidBattleCreatureDamage(Scene.Current!.RaidId, "-1", 5000);
        foreach (var unit in Scene.Current.Units(false)) unit.die();
        game.RunUntil(static () => PopupManager.Instance.exists("DefeatRaid"));
        game.RunUntil(() => PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN) > coins);
        Tap("ButtonTake");
        game.RunUntil(static () => ScreenManager.Instance.exists("Guilds") && Guilds.IsIdle);
        game.RunUntil(static () => RaidsManager.Instance.Current is { Attempts: 1 } raid && raid.OwnPlace > 0);
        Assert.All(game.Messages, static message => Assert.Contains("listens", message));
    }

    /// <summary>As soon as it can be seen.</summary>
    private void Tap(string name)
    {
        game.RunUntil(() => Guilds.IsIdle && game.Find(name).Exists());
        game.Run(0.5);
        game.Tap(name);
    }
}
