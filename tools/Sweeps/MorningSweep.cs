using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>A border of time passes with a place open. What it shows then, and when it is opened again, is what a new start shows.</summary>
internal static partial class MorningSweep
{
    /// <summary>What others do, what comes by itself, and posters of events that are gone: they stay until the next login.</summary>
    private static readonly string[] Alive =
        ["ScreenChat", "ScreenEvents", "PopupChatOptions", "PopupGuildSearch", "PopupRudovuDuzuvoRewards", "PopupInbox"];
    private static readonly string[] Moving = ["NewMembers", "ChatText", "notificationParent", "TimeLeftData", "PanelTitle", "PanelText"];

    /// <summary>Errands get their new amounts when the player is back in the town; which boats have gone is told when they leave;
    /// another event may stand first by now; the season's creature stays open when the next season brings another, and so do goods that
    /// are being bought.</summary>
    private static readonly string[] Late =
        ["ScreenMissions", "PopupEventDetail", "PopupLandExpeditionsQuickStart", "PopupGuildLevelUp", "PopupStorePurchase", "PopupCharacterDetail",
        "PopupMagicalShopPurchase", "PopupDialogConfirmSpendCurrency"];

    /// <summary>Days by which the clock jumps at noon: it was set, or the machine slept.</summary>
    private static readonly Dictionary<string, double> Jumps = new() { ["back"] = -1, ["ahead"] = 1, ["days"] = 3, ["weeks"] = 21, ["season"] = 92 };

    public static void Run(Faults faults, string[] arguments)
    {
        var border = arguments.ElementAtOrDefault(0) ?? "midnight";
        using var player = Player.BeginNamed();
        var explorer = new Explorer(player, deepest: 1);
        explorer.Begin();
        var seen = new HashSet<string> { explorer.Sight().Signature };
        Try(player, explorer, faults, border, []);
        while (explorer.Next() is { } way)
        {
            if (!player.InTown && !player.GoBack()) player.Again();
            if (!explorer.Reach(way) || !explorer.Press(way.Name)) continue;
            string[] path = [.. way.Before, way.Name];
            explorer.Look(path);
            if (seen.Add(explorer.Sight().Signature)) Try(player, explorer, faults, border, path);
        }
    }

    private static void Try(Player player, Explorer explorer, Faults faults, string border, string[] path)
    {
        var noon = player.Game.World.Clock.UtcNow.Date.AddDays(2.5);
        var (before, after) = Jumps.TryGetValue(border, out var days) ? (noon, noon.AddDays(days))
            : BoundarySweep.Next(player.Game.World.Clock.UtcNow, border) is var begin ? (begin.AddMinutes(-4), begin.AddSeconds(30)) : default;
        if (!player.InTown && !player.GoBack()) player.Again();
        player.Game.Pass(before - player.Game.World.Clock.UtcNow);
        Start(player);
        if (Open() is null) return;
        var place = explorer.Sight().Signature;
        player.Game.Pass(after - player.Game.World.Clock.UtcNow);
        // After a long sleep the hall asks by itself what the others have done. On a busy machine the answers come later than the frames.
        for (var second = 0; second < (days >= 1 ? 40 : 10); second++)
        {
            player.Wait(1);
            Thread.Sleep(50);
        }
        player.Rest();
        var left = explorer.Sight().Signature == place && !Array.Exists(Late, place.Contains) ? Read(player) : null;
        if (!player.InTown && !player.GoBack()) player.Again();
        var again = Open();
        Start(player);
        var fresh = Open();
        faults.Try();
        Console.Error.WriteLine($"{faults.Tried}: {place}");
        Compare("left open", left);
        Compare("opened again", again);

        HashSet<string>? Open() => explorer.Follow(path) ? Read(player) : null;

        void Compare(string how, HashSet<string>? now)
        {
            if (now is null || fresh is null || now.SetEquals(fresh)) return;
            var (old, missing) = (string.Join(" | ", now.Except(fresh).Take(6)), string.Join(" | ", fresh.Except(now).Take(6)));
            faults.Add($"{string.Join(" > ", path.Select(Way.Short))} {place}, {how} at {border}: {old}; after a new start: {missing}");
        }
    }

    private static void Start(Player player)
    {
        player.Again();
        player.Wait(2);
        // The hall stays shut until its service has answered, and the town shows events when all their pictures are there.
        player.Until(static () => ManagerGuilds.getThis().IsInitialized && ManagerLiveEvents.getThis().Loaded);
        player.Rest();
        if (!player.InTown) player.GoBack();
    }

    /// <summary>Texts and what can be pressed. The town is read only when nothing lies over it.</summary>
    private static HashSet<string> Read(Player player)
    {
        var places = player.Game.Places().Where(place => !Alive.Contains(Player.Name(place)) && (player.InTown || Player.Name(place) != "ScreenCityBuilding"))
            .ToArray();
        var names = places.Select(Player.Name).ToArray();
        return
        [
            .. places.SelectMany(static place => place.GetAllBelow<TextView>())
                .Where(static text => text.Text.Length > 0 && !Moving.Contains(text.Owner.Name) && TextSweep.IsSeen(text.Owner))
                .Select(static text => $"{text.Owner.Name}: {Ticking().Replace(text.Text, "#").Trim()}"),
            .. player.Eyes.Look(player.Game.World).Targets.Select(static target => target.Name).Where(name => Array.Exists(names, name.StartsWith))
                .Select(Way.Short)
        ];
    }

    /// <summary>Times that run.</summary>
    [GeneratedRegex(@"\b\d+ ?(s|m|min|h|hours?|minutes?|seconds?)\b( \d+ ?(s|m|min)\b)?")]
    private static partial Regex Ticking();
}
