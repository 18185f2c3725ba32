using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>Lists of what may be found somewhere, and what is found there.</summary>
internal static class LootPromises
{
    /// <summary>Nobody has to be told that these come.</summary>
    private static readonly string[] Always = ["sc", "xp", "xpAvatar"];

    /// <summary>As often as slips go in one day.</summary>
    public static void Shortcuts(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        foreach (var level in (string[])["level_0001", "level_0008", "level_0108"])
        {
            var listed = ToLevel(player, level);
            if (!player.TryTap("ButtonInstant") || player.Game.Find("ButtonOk") is null) { player.GoBack(); continue; }
            var slider = player.Game.Find("Slider")!.Get<ValueSlider>()!;
            slider.Value = Math.Min(slider.Largest, 10);
            player.Wait(0.2);
            var before = Wares.Held();
            faults.Try();
            player.Game.Tap("ButtonOk");
            player.Rest();
            player.Game.Settle();
            Compare(faults, $"shortcuts: {level}, {slider.Value} times", listed, Wares.Came(before));
            player.GoBack();
        }
    }

    public static void Battles(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        foreach (var level in (string[])["level_0001", "level_0008", "level_0108"])
        {
            var listed = ToLevel(player, level);
            var before = Wares.Held();
            if (!player.TryTap("ButtonPlay") || !Sweeps.Battles.ChooseTeam(player) || !Sweeps.Battles.Begin(player) || !Sweeps.Battles.Fight(player))
            {
                faults.Add($"battles: {level} can't be won");
                player.Again();
                continue;
            }
            faults.Try();
            player.Game.Settle();
            Compare(faults, "battles: " + level, listed, Wares.Came(before));
            player.Again();
        }
    }

    /// <summary>What the town finds now and then, over a month.</summary>
    public static void Cellar(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        player.Game.Go(E_COLLECT_REWARD);
        player.Rest();
        player.Game.Tap("ButtonInfo");
        player.Rest();
        var info = player.Game.Places().First().FindBelow("Items")!;
        var listed = Wares.In(info).ToArray();
        player.GoBack();
        var most = new Dictionary<string, double>();
        for (var day = 0; day < 30; day++)
        {
            player.Game.Pass(TimeSpan.FromDays(1));
            player.Rest();
            if (!player.InTown && !player.GoBack()) player.Again();
            var before = Wares.Held();
            player.Game.Go(E_COLLECT_REWARD);
            player.Rest();
            foreach (var (ware, amount) in Wares.Came(before))
                if (ware is not ("sc" or "hc" or "amber")) most[ware] = Math.Max(most.GetValueOrDefault(ware), amount);
            player.TryTap("ButtonCollect");
        }
        foreach (var (ware, amount) in most)
        {
            faults.Try();
            // Several finds may have come together.
            faults.Check(listed.Any(seen => seen.Ware == ware && amount % seen.Amount == 0),
                $"cellar: {amount} {ware} at once, and listed are {Wares.Of(listed, ware)}");
        }
    }

    /// <returns>What its list says.</returns>
    private static HashSet<string> ToLevel(Player player, string level)
    {
        Player.Flow.executeShortcut("battle:" + level);
        player.Rest();
        player.Wait(1);
        var list = player.Game.Find("Loot") ?? throw new InvalidOperationException($"{level} has no list.");
        // It shows only what there is room for.
        var found = new HashSet<string>();
        for (var place = 0f; place <= 1; place += 0.5f)
        {
            if (list.GetAllBelow<ScrollBox>().Find(static box => box.Count > 0) is { } full) full.ScrollPosition = place;
            player.Wait(0.2);
            found.UnionWith(Wares.In(list).Select(static seen => seen.Ware));
        }
        return found;
    }

    /// <summary>Nothing comes that isn't listed. Not everything that is listed comes, but something does besides the Clinks that come always.</summary>
    private static void Compare(Faults faults, string what, HashSet<string> listed, Dictionary<string, double> came)
    {
        foreach (var ware in came.Keys)
            faults.Check(listed.Contains(ware) || Always.Contains(ware), $"{what}: {ware} comes, and the list has only {string.Join(", ", listed)}");
        string[] finds = [.. listed.Where(static ware => !Always.Contains(ware))];
        faults.Check(finds.Length == 0 || finds.Any(came.ContainsKey),
            $"{what}: the list has {string.Join(", ", listed)}, and only {string.Join(", ", came.Keys)} came");
    }
}
