using System.Numerics;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Monkeys;
using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>In every place the hand is tried: wheel, drags and quick swipes over its lists and pages, a press on the lit tab, everything pressed twice, and Escape,
/// also before the place is complete.</summary>
internal static partial class HandSweep
{
    /// <summary>Pixels of a drag, and how near to the rim of a list the wheel is tried.</summary>
    private const float Way = 140, Rim = 0.03f;

    private static readonly Vector2[] Points = [new(0.5f, 0.5f), new(Rim, 0.5f), new(1 - Rim, 0.5f), new(0.5f, Rim), new(0.5f, 1 - Rim)];

    /// <summary>Pictures of what a region can bring.</summary>
    private const string OnlyShown = "RunesPlate";

    public static void Run(Faults faults, string[] arguments)
    {
        using var player = Player.BeginNamed();
        var explorer = new Explorer(player, deepest: 3);
        if (arguments is [] or ["battle"]) TryBattle(player, explorer, faults);
        if (arguments is ["battle"]) return;
        explorer.Begin(arguments.ElementAtOrDefault(0) ?? "");
        var known = new HashSet<string>();
        while (explorer.Next() is { } way)
        {
            if (!Return(player, explorer, faults, way)) continue;
            var (from, had, left) = (Sign(player), Holdings.Now(), TurnOthers(player, explorer, way.Name));
            if (!explorer.Press(way.Name)) continue;
            faults.Try();
            var (once, open) = (Sign(player), player.Open);
            var (isPaid, things) = (!had.SequenceEqual(Holdings.Now()), CountThings(player));
            explorer.Look([.. way.Before, way.Name]);
            if (left.Count > 0 && !isPaid && once != from)
            {
                for (var press = 0; press < 3 && Sign(player) != from; press++) Escape(player);
                foreach (var (name, place) in Sign(player) == from ? left : [])
                    if (Find(player, name) is { } view && Place(view) < place / 2 - 0.01f && !ShowsChosen(view)) faults.Add($"{way}, and back: {name} is at its start again");
            }
            var isNew = known.Add(once);
            if (isNew && (Sign(player) == once || Return(player, explorer, faults, way) && explorer.Press(way.Name))) Try(player, explorer, faults, way);
            if (isPaid || once == from) continue;
            if (isNew && open != "ScreenCityBuilding") LeaveEarly(player, explorer, faults, way, open, things);
            if (Explorer.IsHouse(way.Name)) continue;
            if (!Return(player, explorer, faults, way) || Sign(player) != from) continue;
            if (!Twice(player, explorer, way.Name)) continue;
            if (Lit(player).Any(static row => row.Lit.Length > 1)) faults.Add($"{way}: pressed twice, two are lit: {Sign(player)}");
            var twice = player.Open;
            // News are told only the first time.
            if (twice == open || Return(player, explorer, faults, way) && explorer.Press(way.Name) && player.Open == twice) continue;
            faults.Add($"{way}: pressed twice it leads to {twice}, once to {open}");
        }
    }

    private static bool Return(Player player, Explorer explorer, Faults faults, Way way)
    {
        player.GoHome(faults);
        return explorer.Reach(way);
    }

    private static int CountThings(Player player) =>
        player.Game.Places().Take(1).SelectMany(static place => place.GetAllBelow<ScrollBox>(inactive: false)).Sum(static box => box.Count);

    /// <summary>Before its lists are full. The next time they are.</summary>
    private static void LeaveEarly(Player player, Explorer explorer, Faults faults, Way way, string open, int things)
    {
        if (!Return(player, explorer, faults, way) || !explorer.Touch(way.Name) || !player.Until(() => player.Open == open, 3000)) return;
        Escape(player);
        if (!Return(player, explorer, faults, way) || !explorer.Press(way.Name) || player.Open != open) return;
        if (!player.Until(() => CountThings(player) >= things)) faults.Add($"{way}: whoever left it at once finds {CountThings(player)} things there, not {things}");
    }

    /// <summary>Moves the lists of this place on, but for the one with the thing that is to be pressed.</summary>
    private static Dictionary<string, float> TurnOthers(Player player, Explorer explorer, string name)
    {
        var thing = explorer.Sight().Targets.Find(target => target.Name == name)?.Thing;
        foreach (var view in Views(player).Where(view => Hidden(view) is not null && !(thing.Exists() && UIUtils.is1stChildOf2nd(thing, view.Owner))).ToArray())
            Turn(player, Middle(view), -3);
        return Views(player).Where(static view => Hidden(view) is not null && Place(view) > 0.02f && !NameOf(view.Owner).Contains(OnlyShown)).GroupBy(static view => NameOf(view.Owner))
            .ToDictionary(static same => same.Key, static same => Place(same.First()));
    }

    /// <summary>Whoever comes back sees what he has chosen.</summary>
    private static bool ShowsChosen(ScrollView view) =>
        view.Owner.GetAllBelow<IScrollBoxItem>(inactive: false).Any(static item => item.State == EScrollListElementState.E_ACTIVE);

    private static void Escape(Player player)
    {
        player.Game.Press(Key.Back);
        player.Rest();
    }

    private static ScrollView? Find(Player player, string name) => Views(player).FirstOrDefault(view => NameOf(view.Owner) == name);

    private static void Try(Player player, Explorer explorer, Faults faults, Way way)
    {
        Console.Error.WriteLine($"{way}: {Sign(player)}");
        foreach (var (row, lit) in Lit(player))
            if (lit.Length > 1) faults.Add($"{way}: {lit.Length} are lit in {row.Name}");
        var open = player.Open;
        foreach (var name in Views(player).Select(static view => NameOf(view.Owner)).Distinct().ToArray())
        {
            if (Find() is not { } view || Hidden(view) is not { } hidden) continue;
            foreach (var point in Points) CheckWheel(point);
            foreach (var steps in (int[])[8, 2]) CheckDrag(steps);
            Turn(player, Middle(view), -4);
            if (Find() is not { } turned || Place(turned) is var place && place < 0.02f) continue;
            // Where all tabs share a list, each leads to its part of it.
            foreach (var (_, lit) in turned.Owner.GetBelow<ScrollBoxDivider>().Exists() ? [] : Lit(player))
            {
                if (lit.Length != 1 || !Press(lit[0])) continue;
                if (player.Open != open) break;
                if (Find() is { } again && Place(again) < place / 2 - 0.01f) faults.Add($"{way}: {name} jumps back after a press on the lit {lit[0].Name}");
                if (Find() is { } back && Place(back) < 0.02f) Turn(player, Middle(back), -4);
            }
            if (player.Open != open || Find() is not { } list) continue;
            place = Place(list);
            var item = explorer.Sight().Targets.Find(target => target.Thing.GetAbove<ScrollView>() == list && target.Get<ScrollView>() is null && target.Get<TextField>() is null);
            if (item is null || !explorer.Press(item.Name)) continue;
            for (var press = 0; press < 3 && player.Open != open; press++) Escape(player);
            if (player.Open == open && Find() is { } after && Place(after) < place / 2 - 0.01f)
                faults.Add($"{way}: {name} jumps back after {Ways(item.Name)} ({place:0.00} to {Place(after):0.00})");

            ScrollView? Find() => HandSweep.Find(player, name);

            void CheckWheel(Vector2 point)
            {
                if (Find() is not { } now || Hidden(now) is null) return;
                var area = Seen(now);
                var at = area.Min + area.Size * point;
                if (!Meets(now, at)) return;
                var before = now.Content!.AnchoredPosition;
                Turn(player, at, -2);
                if (Find() is { } then && then.Content!.AnchoredPosition == before) Turn(player, at, 2);
                if (Find() is { } last && last.Content!.AnchoredPosition == before) faults.Add($"{way}: the wheel at {point} doesn't move {name}, hidden are {hidden}");
                Told($"the wheel at {point} on {name}");
            }

            void CheckDrag(int steps)
            {
                foreach (var sense in (int[])[1, -1])
                {
                    if (Find() is not { } now || Hidden(now) is not { } rest || !Meets(now, Middle(now))) return;
                    var before = now.Content!.AnchoredPosition;
                    var (at, by) = (Middle(now), rest.Y > Unseen ? new Vector2(0, Way * sense) : new Vector2(-Way * sense, 0));
                    var input = InputState.Current;
                    input.Move(at);
                    player.Game.RunFrame();
                    input.Press(at);
                    player.Game.RunFrame();
                    for (var step = 1; step <= steps; step++)
                    {
                        input.Move(at + by * step / steps);
                        player.Game.RunFrame();
                    }
                    input.Release(at + by);
                    player.Wait(0.7);
                    Told($"{(steps < 5 ? "a swipe" : "a drag")} on {name}");
                    if (Find() is { } then && then.Content!.AnchoredPosition != before) return;
                }
                faults.Add($"{way}: {(steps < 5 ? "a swipe" : "a drag")} doesn't move {name}, hidden are {hidden}");
            }
        }
        if (player.Open == open) CheckEscape();

        void Told(string what)
        {
            if (player.Open != open) faults.Add($"{way}: {what} leads to {player.Open}");
            foreach (var pages in player.Game.Places().SelectMany(static place => place.GetAllBelow<ScrollableBulletInfo>(inactive: false)))
                if (pages.Owner.GetBelow<ScrollView>() is { } view && pages.NumPages > 1
                    && (int)MathF.Round(view.NormalisedPosition.X * (pages.NumPages - 1)) != pages.CurrentPage)
                    faults.Add($"{way}: {what}: page {pages.CurrentPage} is told, another one is seen");
        }

        void CheckEscape()
        {
            var places = player.Game.Places().Select(Player.Name).ToArray();
            foreach (var field in player.Game.Places().First().GetAllBelow<TextField>(inactive: false).Where(static field => field is { SelectsAll: false, CanBeUsed: true }).Take(1))
            {
                field.Focus();
                InputState.Current.Type("ab");
                player.Wait(0.1);
                var text = field.Text;
                Escape(player);
                if (player.Open != open) faults.Add($"{way}: Escape while typing closes more than the field");
                else if (field.Text != text) faults.Add($"{way}: Escape loses what was typed");
            }
            if (player.InTown || Array.Exists(Player.Answered, open.StartsWith)) return;
            // Twice, as a hurried hand does: it means one thing.
            var targets = explorer.Sight().Targets.Count;
            for (var press = 0; press < 2; press++)
            {
                InputState.Current.PressKey(Key.Back);
                player.Game.RunFrame();
                InputState.Current.ReleaseKey(Key.Back);
                player.Game.RunFrame();
            }
            player.Until(() => player.Open != open, 3000);
            player.Rest();
            var left = player.Game.Places().Select(Player.Name).ToArray();
            // Whoever has joined a guild goes on to its hall.
            var hasJoined = way.Name.EndsWith("ButtonJoin", StringComparison.Ordinal) && ManagerGuilds.getThis().UserGuildId.Length > 0;
            // An open filter goes first.
            if (left.SequenceEqual(places) && explorer.Sight().Targets.Count == targets) faults.Add($"{way}: Escape does nothing in {open}");
            else if (places.Length - left.Length > 1 && !hasJoined && !open.Contains("ScreenLogin")) faults.Add($"{way}: Escape closes more than one: {open} to {player.Open}");
        }

        bool Press(SceneObject tab)
        {
            if (explorer.Sight().Targets.Find(target => target.Thing == tab) is not { } target) return false;
            return explorer.Press(target.Name);
        }
    }

    private static bool Twice(Player player, Explorer explorer, string name)
    {
        if (explorer.Sight().Targets.Find(target => target.Name == name) is not { } target) return false;
        var input = InputState.Current;
        input.Move(target.At);
        for (var press = 0; press < 2; press++)
        {
            input.Press(target.At);
            player.Game.RunFrame();
            input.Release(target.At);
            player.Game.RunFrame();
        }
        player.Wait(0.4);
        return player.Rest();
    }

    private static void Turn(Player player, Vector2 at, int notches)
    {
        InputState.Current.Move(at);
        player.Game.RunFrame();
        InputState.Current.Turn(new Vector2(0, notches));
        player.Wait(0.6);
    }
}
