using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Sweeps;

/// <summary>A border of time passes with a place open. What can be read and pressed there then, and when it is opened again, is what a new start shows.</summary>
internal static partial class MorningSweep
{
    /// <summary>The town behind a place, and what others do meanwhile.</summary>
    private static readonly string[] Alive = ["ScreenCityBuilding", "ScreenChat", "PopupGuildSearch", "PopupRudovuDuzuvoRewards"];

    public static void Run(Faults faults, string[] arguments)
    {
        var border = arguments.ElementAtOrDefault(0) ?? "midnight";
        var level = int.Parse(arguments.ElementAtOrDefault(1) ?? "0");
        using var player = Player.Begin(rich: level == 0, level);
        if (level is 0 or > 15) GuildLife.Found(player);
        var explorer = new Explorer(player, deepest: 1);
        explorer.Begin();
        var seen = new HashSet<string> { explorer.Sight().Signature };
        while (explorer.Next() is { } way)
        {
            if (!player.InTown && !player.GoBack()) player.Again();
            if (!explorer.Reach(way) || !explorer.Press(way.Name)) continue;
            string[] path = [.. way.Before, way.Name];
            explorer.Look(path);
            if (!seen.Add(explorer.Sight().Signature)) continue;

            var begin = BoundarySweep.Next(player.Game.World.Clock.UtcNow, border);
            if (!player.InTown && !player.GoBack()) player.Again();
            player.Game.Pass(begin.AddMinutes(-4) - player.Game.World.Clock.UtcNow);
            Start(player);
            if (Open() is null) continue;
            var place = explorer.Sight().Signature;
            player.Game.Pass(begin.AddSeconds(30) - player.Game.World.Clock.UtcNow);
            player.Wait(10);
            player.Rest();
            var left = explorer.Sight().Signature == place ? Read(player) : null;
            if (!player.InTown && !player.GoBack()) player.Again();
            var again = Open();
            Start(player);
            var fresh = Open();
            faults.Try();
            Console.Error.WriteLine($"{faults.Tried} {way}: {place}");
            Compare("left open", left);
            Compare("opened again", again);

            HashSet<string>? Open() => explorer.Follow(path) ? Read(player) : null;

            void Compare(string when, HashSet<string>? one)
            {
                if (one is null || fresh is null || one.SetEquals(fresh)) return;
                faults.Add($"{way}, {when} at {border}: {string.Join(" | ", one.Except(fresh).Take(6))}; after a new start: {string.Join(" | ", fresh.Except(one).Take(6))}");
            }
        }
    }

    private static void Start(Player player)
    {
        player.Again();
        player.Wait(2);
        player.Rest();
        if (!player.InTown) player.GoBack();
    }

    private static HashSet<string> Read(Player player) =>
    [
        .. player.Game.Places().Where(static place => !Alive.Contains(Player.Name(place)))
            .SelectMany(static place => place.GetAllBelow<TextView>().Where(static text => text.Text.Length > 0 && TextSweep.IsSeen(text.Owner))
                .Select(text => $"{Player.Name(place)}/{text.Owner.Name}: {Ticking().Replace(text.Text, "#").Trim()}")),
        .. player.Eyes.Look(player.Game.World).Targets.Select(static target => target.Name).Where(static name => !Array.Exists(Alive, name.StartsWith)).Select(Way.Short)
    ];

    /// <summary>Times that run.</summary>
    [GeneratedRegex(@"\b\d+ ?(s|m|min|h|hours?|minutes?|seconds?)\b( \d+ ?(s|m|min)\b)?")]
    private static partial Regex Ticking();
}
