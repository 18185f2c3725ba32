using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>Prizes that are named first and come later: from trips, contests, and what a guild does together.</summary>
internal static class TripPromises
{
    private static readonly string[] Onwards = ["ButtonCollect", "ButtonTake", "TakeButton", "ButtonOk", "ButtonClose"];

    public static void Ferry(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        Trips.Man(player);
        var said = Wares.In(player.Game.Find("Quest")!).ToList();
        Trips.Sail(player);
        Trips.ToFerry(player);
        Take(player, faults, "ferry", said);
    }

    public static void Outings(Faults faults)
    {
        using var player = Player.Begin(more: static account => account["profile"]!["level"] = 12);
        Trips.ToOuting(player);
        var said = Wares.In(player.Game.Find("ScreenQuestsQuest(Clone)") ?? player.Game.Find("ScreenQuestsQuest")!).ToList();
        player.Game.Tap("ButtonSelectQuest");
        player.TryTap("ButtonYes");
        player.Game.Settle();
        var before = Wares.Held();
        player.Game.Pass(TimeSpan.FromHours(25));
        player.Until(static () => Player.Flow.CurrentState == E_QUESTS_MISSION_END);
        player.Rest();
        player.Game.Settle();
        Keep(faults, "outings", said, before);
    }

    /// <summary>The new place in the league, and the good name that a contest brings.</summary>
    public static void Contests(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        string[] team = [.. CreatureManager.Instance.Obtained.Keys.Take(4)];
        Player.Flow.addActionPVPDefenders(team, null);
        PVPManager.Instance.setAttackTeamData(string.Join(',', team), 0, "");
        player.Game.Settle();
        player.Game.Go(E_ARENA);
        player.Rest();
        for (var popup = 0; popup < 3 && player.Open.StartsWith("Popup"); popup++) PressOn(player);
        player.TryTap("Start");
        if (!player.Until(static () => ScreenManager.Instance.exists("CharacterSelectionPVP")) || !player.Rest() || !Battles.Begin(player))
            throw new InvalidOperationException($"No contest begins; {player.Open}.");
        var before = Wares.Held();
        Battles.Fight(player);
        player.Until(() => player.Game.Find("PointsValue").Exists());
        player.Wait(2);
        player.Game.Settle();
        var said = (Wares.Numbers(player.Game.Text("PointsValue")).FirstOrDefault() + int.Parse(player.Game.Text("PointsLost"), CultureInfo.InvariantCulture), Wares.Seen(player));
        var goodName = Wares.Numbers(player.Game.Text("ReputationAmount")).Select(static amount => ("reputationPoint", amount));
        Keep(faults, "contests", [.. said.Item2, .. goodName], before);
        for (var popup = 0; popup < 4 && player.Open.StartsWith("Popup"); popup++) PressOn(player);
        player.Until(static () => Player.Flow.CurrentState == E_ARENA);
        player.Wait(2);
        var points = Wares.Numbers(player.Game.Text("AmountPoints")).FirstOrDefault();
        faults.Check(points == said.Item1, $"contests: {said.Item1} points are promised, and it has {points}");
    }

    /// <summary>A raid and a guild's quest are over, and their prizes are shown one after another.</summary>
    public static void Guilds(Faults faults)
    {
        foreach (var (what, begin) in ((string, Func<Player, bool>)[])
            [("raids", static player => GuildLife.FightInRaid(player) is not null), ("quests", static player => GuildLife.HelpInQuest(player) is not null)])
        {
            using var player = Player.Begin(rich: true);
            if (!begin(player)) throw new InvalidOperationException($"There are no {what}.");
            player.Game.Pass(TimeSpan.FromDays(3.1));
            // The service says since when it is over.
            player.Wait(5);
            player.Until(static () => ManagerGuilds.getThis().IsIdle);
            player.Game.Go(E_GUILDS_MAIN);
            player.Rest();
            player.Wait(2);
            var hasCome = false;
            for (var popup = 0; popup < 8 && player.Open.StartsWith("Popup"); popup++)
            {
                var (said, before, open) = (Wares.Seen(player), Wares.Held(), player.Open);
                if (!PressOn(player)) break;
                player.Game.Settle();
                // What is left of quests has come before it is shown.
                if (Wares.Came(before).Count > 0) Keep(faults, $"{what}, {open}", [.. said, .. Wares.Seen(player)], before);
                hasCome |= open.StartsWith(what == "raids" ? "PopupGuildRaidLoot" : "PopupGuildQuestLoot", StringComparison.Ordinal);
                faults.Check(what != "raids" || !open.StartsWith("PopupDialog", StringComparison.Ordinal) || hasCome, "raids: he is told that the time is up, and the beast has fallen");
            }
            faults.Check(hasCome, $"{what}: no prize is shown; open {player.Open}");
        }
    }

    /// <summary>How much brighter a guild glows, and at which level.</summary>
    public static void Cocoa(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        GuildLife.Found(player);
        player.Game.Go(E_GUILDS_MAIN);
        player.Rest();
        player.Game.Tap("ButtonPotions");
        player.Rest();
        foreach (var cups in (int[])[1, 7, 40])
        {
            var slider = player.Game.Find("Slider")!.Get<ValueSlider>()!;
            slider.Value = Math.Min(cups, slider.Largest);
            player.Wait(0.3);
            var (glow, level, before) = (First("XPObtained"), First("LevelsAmount"), ManagerGuilds.getGuildXP(ManagerGuilds.getThis().Guild));
            faults.Try();
            player.Game.Tap("ButtonUpgrade");
            player.Wait(4);
            player.Game.Settle();
            player.Until(static () => ManagerGuilds.getThis().IsIdle);
            while (player.Open.StartsWith("PopupGuildLevelUp") && PressOn(player)) { }
            var xp = ManagerGuilds.getGuildXP(ManagerGuilds.getThis().Guild);
            faults.Check(xp - before == glow, $"cocoa: {glow} are promised, and {xp - before} come");
            var reached = ManagerGuilds.getGuildLevel(ManagerGuilds.getThis().Guild);
            faults.Check(reached == level, $"cocoa: level {level} is promised, and it is {reached}");
        }

        double First(string name) => Wares.Numbers(player.Game.Text(name)).FirstOrDefault();
    }

    private static void Take(Player player, Faults faults, string what, List<(string Ware, double Amount)> said)
    {
        var before = Wares.Held();
        player.Game.Tap("ButtonCollect");
        player.Rest();
        player.Game.Settle();
        Keep(faults, what, said, before);
    }

    /// <summary>All that comes was named with its amount, and something comes.</summary>
    private static void Keep(Faults faults, string what, List<(string Ware, double Amount)> said, Dictionary<string, double> before)
    {
        faults.Try();
        var came = Wares.Came(before);
        faults.Check(came.Count > 0, $"{what}: nothing comes, and said was {string.Join(", ", said)}");
        foreach (var (ware, amount) in came)
            faults.Check(said.Exists(seen => seen.Ware == ware && PromiseSweep.IsSame(seen.Amount, amount)),
                $"{what}: {ware} +{amount}, and said was {Wares.Of(said, ware)}");
    }

    private static bool PressOn(Player player) => Onwards.Any(player.TryTap);
}
