/*
 * Plays short stories in which a player leaves, sells or closes the program while something is
 * unfinished, and looks at what is left for him afterwards. Run goes through a table of names and
 * methods; each method begins its own player and returns "" if all is well, or else a sentence
 * that becomes the fault. The stories share no player, so they can run alone or in any order. Most
 * of them do something, let it settle or break off, start anew and compare holdings, letters or
 * what the screen shows.
 */
using Stonewake.Monkeys;
using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>Something of the player's is under way, and he goes away, or gives away what it needs. Nothing is lost without a word.</summary>
internal static class LeavingSweep
{
    /// <summary>
    /// Asked for anew at each use, as is Ferry, so that no manager from before a new start is held
    /// on to.
    /// </summary>
    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static LandExpeditionsManager Ferry => LandExpeditionsManager.Instance;

    public static void Run(Faults faults, string[] arguments)
    {
        foreach (var (name, play) in ((string, Func<string>)[])
        [
            ("a raid is over and its prize waits; he leaves the guild", () => Raid(leaves: true)),
            ("a raid is over and its prize waits; he stays", () => Raid(leaves: false)),
            ("his whole home team is sold", HomeTeam),
            ("an errand of the day is ready, and the day ends", Errand),
            ("a scratch card is paid for and the program is closed", Card),
            ("a boat has just put out and the program is closed", Boat),
            ("he is in the middle of a dungeon and the program is closed", Dungeon),
            ("he is in the middle of a contest and the program is closed", Contest),
        ])
        {
            // An argument is part of a story's name: "raid" picks both raids, "program is closed"
            // picks the four that end that way. Without arguments all are played.
            if (arguments.Length > 0 && !arguments.Any(name.Contains)) continue;
            faults.Try();
            string found;
            // These four kinds of error end only the story at hand, and the next one still runs;
            // any other kind ends the sweep. A story that can't be tried is reported as a fault as
            // well, with the first line of the stack that names the sweeps.
            try { found = play(); }
            catch (Exception error) when (error is InvalidOperationException or TimeoutException or NullReferenceException or ArgumentException)
            {
                found = "can't be tried: " + error.Message.Split('\n')[0]
                    + error.StackTrace?.Split('\n').FirstOrDefault(static line => line.Contains("Sweeps"));
            }
            if (found.Length > 0) faults.Add($"{name}: {found}");
            else Console.Error.WriteLine($"{name}: all right");
        }
    }

    /// <summary>
    /// Both ways expect the same: the prize comes by letter, whether he has left the guild or not.
    /// The player who stays shows whether a missing letter has to do with leaving at all.
    /// </summary>
    private static string Raid(bool leaves)
    {
        using var player = Player.Begin(rich: true);
        if (GuildLife.FightInRaid(player) is not { } raid) return "can't be tried: no raid in four days";
        // Twenty steps of six hours are five days at most. It stops sooner when the raid is over
        // or is no longer found. The status is asked for in each step, and the guild must be idle
        // again before time goes on.
        for (var day = 0; day < 20 && RaidsManager.Instance.getRaidInstanceByRaidId(raid.RaidId) is { IsOver: false }; day++)
        {
            player.Game.Pass(TimeSpan.FromHours(6));
            Guilds.raidStatus();
            player.Until(static () => Guilds.IsIdle, 5000);
            player.Wait(1);
        }
        player.Until(static () => RaidsManager.Instance.PendingReward is not null, 5000);
        // Noted before he leaves and before the restart, since the letters are compared with it
        // later.
        var prize = RaidsManager.Instance.PendingReward?.Reward.Rewards.Select(static reward => reward.CurrencyName).ToArray() ?? [];
        if (prize.Length == 0) return "nothing waits for him when the raid is over";
        if (leaves && !GuildLife.Ask(player, static (ok, ko) => Guilds.leave(ok, ko))) return "he can't leave";
        player.Game.Pass(TimeSpan.FromDays(9));
        player.Game.Restart();
        player.Letters();
        var letters = Enum.GetValues<InboxManager.eInboxCategory>()
            .Select(InboxManager.Instance.getTray)
            .OfType<InboxTray>()
            .SelectMany(static tray => Enumerable.Range(0, tray.Count).Select(tray.getAt))
            .Select(static letter => letter!.RewardType.ToString())
            .ToArray();
        // Only the kinds of reward are compared, not the amounts: each currency of the prize needs
        // a letter of that type in one of the trays.
        return prize.All(letters.Contains)
            ? ""
            : $"no letter brings the prize for his place in nine days ({string.Join(", ", prize)}; letters: {string.Join(", ", letters)})";
    }

    /// <summary>
    /// The team is a single creature, so selling that one leaves him with no team at home.
    /// </summary>
    private static string HomeTeam()
    {
        using var player = Player.Begin(rich: true);
        var id = CreatureManager.Instance.Obtained.Keys.Last();
        Player.Flow.addActionPVPDefenders([id], null);
        player.Game.Settle();
        // It is taken out here and sold by an action as well, so both the program and the account
        // are without it. The team was settled before, so the sale takes a creature that already
        // belongs to it.
        CreatureManager.Instance.removeCreature(id);
        Player.Flow.addActionCreatureSell([id], null);
        player.Game.Settle();
        player.Game.Pass(TimeSpan.FromDays(3));
        player.Game.Restart();
        player.Game.Go(E_ARENA);
        player.Rest();
        // Three tries at most, so a popup that stays open can't hold up the story.
        for (var popup = 0; popup < 3 && player.Open.StartsWith("Popup"); popup++) { if (!player.TryTap("ButtonClose")) player.TryTap("ButtonCollect"); }
        player.TryTap("Start");
        // It is enough that the tap leads out of the arena or that some feedback text can be seen;
        // only if neither happens is it a fault.
        return Player.Flow.CurrentState != E_ARENA
            || new Explorer(player, 1).Sight().Elements.Values.Any(static element => element.Name.Contains("FeedbackText"))
            ? ""
            : "the button to begin a contest says nothing";
    }

    /// <summary>
    /// It begins at 21:00 UTC and five hours pass, so midnight lies between the ready prize and the
    /// restart.
    /// </summary>
    private static string Errand()
    {
        using var player = Player.Begin(now: new DateTime(2027, 3, 10, 21, 0, 0, DateTimeKind.Utc), more: static account => account["profile"]!["level"] = 6);
        PlayedGame.WinClinks();
        player.Game.Settle();
        player.Wait(1);
        var ready = MissionsManager.Instance.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, "", false)
            .Where(static mission => mission.Sku.StartsWith("daily"))
            .Select(static mission => mission.Sku)
            .ToArray();
        var before = player.Letters();
        player.Game.Pass(TimeSpan.FromHours(5));
        player.Wait(2);
        player.Game.Restart();
        var after = player.Letters();
        var still = MissionsManager.Instance.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, "", false)
            .Select(static mission => mission.Sku).Intersect(ready).Count();
        Console.Error.WriteLine($"   ready {string.Join(", ", ready)}, still {still}, letters {before} -> {after}");
        // Three things must come together for a fault: something was ready, none of it can be
        // collected any more, and there are no more letters than before. If nothing was ready the
        // story passes, and only the line above shows it.
        return ready.Length > 0 && still == 0 && after <= before ? $"{ready.Length} ready prizes are gone, and no letter comes" : "";
    }

    /// <summary>
    /// The price is taken and the start of the card is sent, but the card is never played to its
    /// end; the callback does nothing.
    /// </summary>
    private static string Card()
    {
        using var player = Player.Begin(rich: true);
        PlayedGame.WinClinks();
        player.Game.Settle();
        var before = Holdings.Now();
        PlayerProfile.Instance.decCurrency(Currency.eType.E_HARD, 15);
        Player.Flow.addActionLotteryStart(false, static _ => { });
        player.Game.Settle();
        // It is settled at the next login, by letter or at once.
        var letters = player.Letters();
        player.Game.Restart();
        player.Game.Restart();
        var after = Holdings.Now();
        // Any of three signs will do: a new letter, another holding that changed, or a balance
        // that isn't exactly 15 lower. From 500, a balance of 485 with no letter and no other
        // change is the fault; 500 again means that the price came back. Energy is left out, as it
        // can change by itself.
        return player.Letters() > letters
            || after.Any(pair => !pair.Key.Contains('/') && pair.Key is not ("E_HARD" or "E_ENERGY") && before.GetValueOrDefault(pair.Key) != pair.Value)
            || after["E_HARD"] != (double.Parse(before["E_HARD"]) - 15).ToString() ? "" : "15 Starmarbles are gone, and nothing has come for them";
    }

    private static string Boat()
    {
        using var player = Player.Begin(rich: true);
        Ask();
        // Every boat that still lies in port is sent if a crew can be suggested for it; the others
        // stay where they are.
        foreach (var slot in Ferry.GetExpeditions().Where(static slot => slot.CurrentExpedition.Status == LandExpeditionsManager.ExpeditionStatus.Unstarted))
            if (Ferry.GetCreatureSuggestionsForExpedition(slot.CurrentExpedition) is { Count: > 0 } crew) Ferry.Start(slot.CurrentExpedition, crew);
        // The server hears of some, the player does not see that any more.
        Known.Flush();
        player.Wait(0.5);
        player.Again();
        Ask();
        // Counted after the new start, so only boats count whose departure was kept. The same
        // number must be home three days later: if three are under way, three must be completed.
        var left = Ferry.GetExpeditions().Count(static slot => slot.CurrentExpedition.Status == LandExpeditionsManager.ExpeditionStatus.Ongoing);
        player.Game.Pass(TimeSpan.FromDays(3));
        Ask();
        var home = Ferry.GetExpeditions().Count(static slot => slot.CurrentExpedition.Status == LandExpeditionsManager.ExpeditionStatus.Completed);
        Ferry.CollectAll();
        return left == 0 ? "can't be tried: no boat leaves"
            : home != left ? $"{left} boats left, {home} are home three days later ({string.Join(", ", Ferry.GetExpeditions().Select(static slot => slot.CurrentExpedition.Status))})"
            : player.Lost();

        void Ask()
        {
            var isTold = false;
            void Told() => isTold = true;
            // He listens before he asks, so an answer that comes at once isn't missed, and stops
            // listening afterwards, so that later calls don't add up.
            Ferry.ExpeditionsDataChanged += Told;
            Ferry.RequestExpeditionData();
            player.Until(() => isTold);
            Ferry.ExpeditionsDataChanged -= Told;
        }
    }

    /// <summary>
    /// Breaking off may cost energy but nothing else, and afterwards both the town and the same
    /// level must still be open to him.
    /// </summary>
    private static string Dungeon()
    {
        using var player = Player.Begin(rich: true);
        player.Game.Settle();
        var before = Holdings.Now();
        // If there is no such region, First throws and Run reports that the story can't be tried.
        var region = SpecialDungeonManager.Instance.InGameRegions.First(static region => region.IsUnlocked && region.Levels.Count() > 1);
        if (!Battles.ChooseTeam(player, region.Levels.First().Sku) || !Battles.Begin(player)) return $"can't be tried: {player.Open}";
        player.Again();
        // Every key he had before is compared with its value now, so a rise is reported like a
        // loss. Keys that are new don't appear. What counts for today and the achievements may
        // change.
        var gone = string.Join(", ",
            before.Where(static pair => !pair.Key.Contains("ENERGY") && !pair.Key.StartsWith("today/") && !pair.Key.StartsWith("achievements/"))
                .Where(static pair => Holdings.Now().GetValueOrDefault(pair.Key) != pair.Value)
                .Select(static pair => pair.Key));
        if (gone.Length > 0) return "other things than Pep are gone: " + gone;
        if (!player.TownAnswers()) return "the town is dead afterwards";
        return Battles.ChooseTeam(player, region.Levels.First().Sku) && Battles.Begin(player) ? "" : $"he can't go there again: {player.Open}";
    }

    private static string Contest()
    {
        using var player = Player.Begin(rich: true);
        // The same four, or fewer if he has fewer, defend and attack, so neither side of the
        // contest lacks a team.
        string[] team = [.. CreatureManager.Instance.Obtained.Keys.Take(4)];
        Player.Flow.addActionPVPDefenders(team, null);
        PVPManager.Instance.setAttackTeamData(string.Join(',', team), 0, "");
        player.Game.Settle();
        if (!Enter() || !Battles.Begin(player)) return $"can't be tried: {player.Open}";
        player.Again();
        // The message must come by itself after the new start. It has to be closed before the town
        // can answer, which is why he goes back first.
        if (!player.Until(static () => PopupManager.Instance.exists("DialogSystemMessage"))) return "he isn't told that it is lost";
        player.Rest();
        if (!player.GoBack() || !player.TownAnswers()) return $"the town is dead afterwards; state {Player.Flow.CurrentState}, open {player.Open}";
        if (!Enter() || !Battles.Begin(player)) return $"there is no other contest: {player.Open}";
        return player.Complaints();

        // True only when the choice of the team is open and the screen has come to rest. It is
        // used twice, to begin the contest and to show that another can follow the broken one.
        bool Enter()
        {
            player.Game.Go(E_ARENA);
            player.Rest();
            for (var popup = 0; popup < 3 && player.Open.StartsWith("Popup"); popup++) { if (!player.TryTap("ButtonClose")) player.TryTap("ButtonCollect"); }
            player.TryTap("Start");
            return player.Until(static () => ScreenManager.Instance.exists("CharacterSelectionPVP")) && player.Rest();
        }
    }
}
