using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>What a guild does together ends while the player looks at it. He can go on, and gets what is his, once.</summary>
internal static class EndingSweep
{
    private static readonly TimeSpan Longest = TimeSpan.FromDays(3.1);

    /// <summary>The best places in a raid are paid in Starmarbles.</summary>
    private static double Prizes => PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN) + PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);

    public static void Run(Faults faults, string[] arguments)
    {
        foreach (var place in (eGameState[])[E_GUILDS_MAIN, E_GUILDS_RAID_DETAIL, E_TEAM_SELECTION])
            Sweep(faults, "raid", place, static player => GuildLife.FightInRaid(player)?.Region, "BattleButton");
        foreach (var place in (eGameState[])[E_GUILDS_MAIN, E_QUESTS_DETAIL])
            Sweep(faults, "quest", place, static player => GuildLife.HelpInQuest(player)?.m_strUniqueID, "ButtonCollect");
    }

    /// <param name="begin">Takes part, and says what the panel shows.</param>
    /// <param name="button">What he presses when it has just ended.</param>
    private static void Sweep(Faults faults, string what, eGameState place, Func<Player, string?> begin, string button)
    {
        using var player = Player.Begin(rich: true);
        if (begin(player) is not { } shown) { Console.Error.WriteLine($"{what}, {place}: can't be tried"); return; }
        player.Complaints();
        player.Game.Go(E_GUILDS_MAIN);
        player.Rest();
        if (place != E_GUILDS_MAIN) player.Game.Go(place == E_TEAM_SELECTION ? E_GUILDS_RAID_DETAIL : place, shown);
        player.Rest();
        if (place == E_TEAM_SELECTION)
        {
            player.TryTap("BattleButton");
            player.Until(static () => ScreenManager.Instance.exists("CharacterSelection"));
            player.Wait(1);
            player.TryTap("ButtonClose");
            if (!Battles.ChooseTeam(player)) { Console.Error.WriteLine($"{what}, {place}: no choice of a team, {player.Open}"); return; }
        }
        faults.Try();
        var (before, letters) = (Prizes, player.Letters());
        player.Game.Pass(Longest);
        player.Wait(3);
        player.Rest();
        var isIn = place == E_TEAM_SELECTION && Battles.Begin(player);
        if (isIn) faults.Add($"{what}, {place}: it is over, and a battle begins");
        else player.TryTap(button);
        // Prizes and news come one after another.
        for (var popup = 0; popup < 8 && player.Open.StartsWith("Popup"); popup++)
            if (!player.TryTap("ButtonCollect") && !player.TryTap("ButtonOk") && !player.TryTap("ButtonClose")) break;
        if (!player.GoBack()) faults.Add($"{what}, {place}: Escape does not lead home; state {Player.Flow.CurrentState}, open {player.Open}");
        else if (!player.TownAnswers()) faults.Add($"{what}, {place}: the town is dead");
        if (player.Complaints() is { Length: > 0 } words) faults.Add($"{what}, {place}: {words}");
        if (player.Lost(static key => key.Contains("ENERGY") || key.Contains("TOKEN")) is { Length: > 0 } lost)
            faults.Add($"{what}, {place}: after a restart {lost}");
        player.Game.Pass(TimeSpan.FromDays(9));
        player.Game.Restart();
        var now = player.Letters();
        Console.Error.WriteLine($"{what}, {place}: {before} -> {Prizes} Hall Groats and Starmarbles, {letters} -> {now} letters");
        if (Prizes <= before && now <= letters) faults.Add($"{what}, {place}: the prize for his help never comes");
    }
}
