/*
 * Lets midnight pass while a player stands just before a battle, then checks that what he wins
 * there outlasts a restart. Run lists the fitting regions with one player, then plays three cases
 * for each region, each with a new player on the same evening. Sweep brings the player to the
 * choice of a team or to a result, moves the clock, tries to enter, and ends the battle as won.
 * Holdings before and after the restart are then compared.
 */
using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>Battles in places that close or begin anew while the player is about to enter them: whoever is let in keeps what he wins.</summary>
internal static class CrossingSweep
{
    private static SpecialDungeonManager Dungeons => SpecialDungeonManager.Instance;

    // A Sunday that ends a month as well: everything closes or begins anew at once.
    private static readonly DateTime Evening = new(2027, 1, 31, 23, 30, 0, DateTimeKind.Utc);

    public static void Run(Faults faults, string[] arguments)
    {
        string[] regions;
        // This player serves only to read the regions. Their names are copied into an array while
        // he is there, and he is closed before the sweeps begin players of their own.
        using (Player.Begin(rich: true, now: Evening))
            regions = [.. Dungeons.InGameRegions.Where(static region => region.IsUnlocked && region.Levels.Count() > 1).Select(static region => region.Sku)];
        // Without arguments every listed region is swept, otherwise only those named.
        foreach (var region in regions.Where(region => arguments.Length == 0 || arguments.Contains(region)))
        {
            Sweep(faults, region, "before the choice of the team");
            Sweep(faults, region, "after \"Once more\" on the result", "ButtonPlay");
            Sweep(faults, region, "after \"Onwards\" on the result", "ButtonNext");
        }
    }

    /// <summary>The day ends while the player stands before the choice of his team, or before the result of the battle before.</summary>
    /// <param name="button">What he presses on the result.</param>
    private static void Sweep(Faults faults, string sku, string how, string? button = null)
    {
        using var player = Player.Begin(rich: true, now: Evening);
        var levels = Dungeons.getRegion(sku)!.Levels.Take(3).ToArray();
        // The levels before it are won by then.
        if (button is null) foreach (var level in levels[..^1]) Win(level.DifficultyLevels[0]);
        player.Game.Settle();
        PersistenceManager.Instance.FastBattle = true;
        // Of three levels the first two are won beforehand and the team is chosen for the third.
        // With a button, the first level is chosen, as its result is where that button stands.
        if (!Battles.ChooseTeam(player, levels[button is null ? ^1 : 0].Sku))
        {
            Console.Error.WriteLine($"{sku}, {how}: no way to the choice of a team, {player.Open}");
            return;
        }
        if (button is not null && !(Battles.Begin(player) && Battles.Fight(player)))
        {
            Console.Error.WriteLine($"{sku}, {how}: not won, {player.Open} {Player.Flow.CurrentState}");
            return;
        }
        // Counted only from here on: a case that never reached the border is written out but is
        // not a try.
        faults.Try();
        // From 23:30 the clock goes to two minutes past midnight, less what the way here has
        // already used up.
        player.Game.Pass(Evening.Date.AddDays(1).AddMinutes(2) - player.Game.World.Clock.UtcNow);
        player.Wait(1);
        player.Rest();
        // To be turned away is no fault. Only a player who is let in has a claim to what he wins.
        if (!Battles.Begin(player, button ?? "Start") || Scene.Current is not { CurrentSceneConfig: not null } battle)
        {
            Console.Error.WriteLine($"{sku}, {how}: nobody is let in, {player.Open}: {Words(player)}");
            return;
        }
        // As the result does it.
        var rewards = RewardsParser.getRewards(battle.Rewards, new RewardsParser.Option_Victory());
        battle.Mode.End(new BattleReport(3, true, rewards, battle.SelectedAllies, battle.DeadEnemies), null);
        player.Game.Settle();
        var held = Holdings.Now();
        player.Game.Restart();
        var now = Holdings.Now();
        // An amount under "E_" is lost when it is smaller than before, and a missing one counts as
        // 0: 120 -> 100 is reported, 100 -> 120 is not. The three names left out may fall. A rune
        // is lost only when its key is gone.
        var lost = held.Where(pair => pair.Key.StartsWith("E_") && pair.Key is not ("E_BATTLE_TOKEN" or "E_ENERGY" or "E_PVP_ENERGY")
            && double.Parse(pair.Value) > double.Parse(now.GetValueOrDefault(pair.Key, "0"))
            || pair.Key.StartsWith("rune ") && !now.ContainsKey(pair.Key)).ToArray();
        if (lost.Length > 0)
            faults.Add(
                $"{sku}, {how}: he is let in and wins, and after a restart it is gone: {string.Join(", ", lost.Select(pair => $"{pair.Key} {pair.Value} -> {now.GetValueOrDefault(pair.Key, "gone")}"))}");
    }

    /// <summary>
    /// The first five texts that aren't empty, to show in the log what the player was told.
    /// </summary>
    private static string Words(Player player) => string.Join(" | ",
        player.Game.Places()
            .First()
            .GetAllBelow<Stonewake.Engine.Ui.TextView>()
            .Select(static text => text.Text)
            .Where(static text => text.Length > 0)
            .Take(5));

    /// <summary>
    /// Wins a level without a battle: the price is paid, then start and end are reported in that
    /// order, with the level's rewards and the first three creatures obtained.
    /// </summary>
    private static void Win(string sku)
    {
        var level = Dungeons.getDifficultyLevel(sku)!;
        RewardsParser.getRewards(level.Price).spend(TrackingStatesManager.eWhere.Special, sku);
        Player.Flow.addActionDungeonSpecialStart(sku, false, null);
        Player.Flow.addActionDungeonSpecialEnd(sku, 3, true, RewardsParser.getRewards(level.Rewards, new RewardsParser.Option_Victory()),
            [.. CreatureManager.Instance.Obtained.Keys.Take(3)], null, []);
    }
}
