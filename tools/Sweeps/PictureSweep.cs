using System.Text.RegularExpressions;
using Raylib_cs;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Input;
using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>Goes everywhere, and takes a picture whenever enough is seen that no picture shows yet.</summary>
internal static partial class PictureSweep
{
    private const int EnoughNews = 6, FewestFrames = 8, MostFrames = 90;

    private static readonly (string Name, int Width, int Height)[] Shapes = [("16x9", 1280, 720), ("4x3", 1024, 768), ("21x9", 1680, 720)];

    private static DesktopHost? host;
    private static Picture? picture;
    private static readonly HashSet<int> Painters = [];
    private static int framesToDraw;

    public static void Run(Faults faults, string[] arguments)
    {
        var folder = Directory.CreateDirectory(arguments.ElementAtOrDefault(0) ?? "pictures").FullName;
        using var player = Player.BeginNamed(arguments.ElementAtOrDefault(1) ?? "en", Open);
        var explorer = new Explorer(player, deepest: 3);
        var seen = new HashSet<string>();
        if (arguments.Length > 2)
        {
            foreach (var name in arguments[2..])
            {
                var steps = name.Split('>');
                try { Show(player, steps[0].Split(':', 2)); }
                catch (InvalidOperationException error) { faults.Add($"{name}: {error.Message}"); }
                for (var step = 0; step < steps.Length; step++)
                {
                    if (step > 0) faults.Check(Press(player, steps[step]), $"{name}: {steps[step]} can't be pressed");
                    seen.Clear();
                    Take(player, explorer, seen, folder, faults);
                }
            }
            host?.Dispose();
            return;
        }
        Take(player, explorer, seen, folder, faults);
        explorer.Begin();
        while (explorer.Next() is { } way)
        {
            if (!player.InTown && !player.GoBack()) player.Again();
            if (!explorer.Follow(way.Before) || !explorer.Press(way.Name)) continue;
            player.Wait(1);
            explorer.Look([.. way.Before, way.Name]);
            Take(player, explorer, seen, folder, faults);
        }
        host?.Dispose();
    }

    /// <summary>A state of the flow, a shortcut, or a screen or popup without its way.</summary>
    private static void Show(Player player, string[] name)
    {
        if (!player.InTown && !player.GoBack()) player.Again();
        var parameters = name.ElementAtOrDefault(1) ?? "";
        if (Enum.TryParse<ManagerGameFlow.eGameState>(name[0], out var state))
            player.Game.Go(state, parameters.Split(',', StringSplitOptions.RemoveEmptyEntries));
        else if (name[0].StartsWith("Popup", StringComparison.Ordinal)) player.Game.Open<IPopup>(name[0]["Popup".Length..], parameters);
        else if (!name[0].StartsWith("Screen", StringComparison.Ordinal)) Player.Flow.executeShortcut(string.Join(':', name));
        else
        {
            ScreenManager.Instance.closeAll();
            player.Game.Open<IScreen>(name[0]["Screen".Length..], parameters);
        }
        player.Rest();
        player.Wait(1);
    }

    /// <summary>A button, or what takes longer: a team that is chosen, and a battle that fights itself.</summary>
    private static bool Press(Player player, string what) => what switch
    {
        "team" => Battles.ChooseTeam(player),
        "fight" => Battles.Begin(player) && Battles.Fight(player),
        _ when what.StartsWith("E_", StringComparison.Ordinal) => Go(player, what.Split(':')),
        _ => Tap(player, what),
    };

    private static bool Tap(Player player, string what)
    {
        // A photograph shows what was drawn last.
        if (what == "ButtonTakePhoto") framesToDraw = int.MaxValue;
        return player.TryTap(what) && player.Wait(3);
    }

    private static bool Go(Player player, string[] state)
    {
        player.Game.Go(Enum.Parse<ManagerGameFlow.eGameState>(state[0]), state[1..]);
        return player.Wait(3);
    }

    private static World Open(ManualClock clock, PreferenceStore preferences)
    {
        host?.Dispose();
        host = new DesktopHost("Stonewake", PlayedGame.Assets, preferences, new EngineLog(), clock);
        host.World.Window.TargetFrameRate = 1000;
        // Those of whoever runs this are his own.
        host.World.Device.PicturesFolder = Path.Combine(host.World.Device.DataFolder, "Pictures");
        host.World.Loop.ReadInput += static () =>
        {
            // The real pointer lies somewhere else.
            if (InputState.Current.IsHeld) InputState.Current.Move(InputState.Current.Position);
            // Most frames are not looked at. But portraits are taken in the first ones of their cameras.
            if (host!.World.Service<SceneViews>().Cameras.Count(static camera => camera.Target is not null && Painters.Add(camera.InstanceId)) > 0)
                framesToDraw = Math.Max(framesToDraw, FewestFrames);
            host.IsBlind = --framesToDraw < 0;
        };
        return host.World;
    }

    private static void Take(Player player, Explorer explorer, HashSet<string> seen, string folder, Faults faults)
    {
        var sight = explorer.Sight();
        if (sight.Elements.Values.Count(element => seen.Add(Digits().Replace(element.Name, ""))) < EnoughNews) return;
        faults.Try();
        Legibility.Check(player, faults);
        foreach (var (shape, width, height) in Shapes)
        {
            Raylib.SetWindowSize(width, height);
            var name = $"{faults.Tried:000} {string.Join('+', sight.Open.TakeLast(2))} {shape}.png";
            File.WriteAllBytes(Path.Combine(folder, name), PngFile.Write(Shoot(player)));
        }
        // The system takes its time, and the next press would land beside its button.
        Raylib.SetWindowSize(Shapes[0].Width, Shapes[0].Height);
        for (var frame = 0; frame < MostFrames && player.Game.World.Window.Size != new Vector2(Shapes[0].Width, Shapes[0].Height); frame++)
            player.Game.RunFrame();
        player.Game.RunFrame();
    }

    /// <summary>When everything in it is painted.</summary>
    private static Picture Shoot(Player player)
    {
        framesToDraw = int.MaxValue;
        for (var frame = 0; frame < FewestFrames || frame < MostFrames && (!host!.Ui.IsComplete || player.Game.World.Assets.IsLoading); frame++)
            player.Game.RunFrame();
        host!.World.Loop.Draw += Read;
        player.Game.RunFrame();
        host.World.Loop.Draw -= Read;
        framesToDraw = 0;
        return picture!;
    }

    private static void Read() => picture = host!.World.Service<GraphicsDevice>().Backend!.Read(null);

    [GeneratedRegex(@"[\d#]+")] private static partial Regex Digits();
}
