using System.Globalization;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Time;
using Stonewake.Game.Battle.Scenes;
using Stonewake.Game.Content;
using Stonewake.Game.Core;
using Stonewake.Game.Presentation;

namespace Stonewake.Paint;

/// <summary>Plays real battles frame by frame, however long a frame takes to draw, and keeps moments of them.</summary>
internal sealed class Film : IDisposable
{
    private const double Frame = 1 / 30.0;

    private readonly ManualClock clock = new();
    private readonly DesktopHost host;

    public Film()
    {
        var log = new EngineLog();
        log.Written += (_, message, _) => Console.WriteLine(message);
        host = new DesktopHost("Film", AssetFolder.Find(), new PreferenceStore(null, log), log, clock);
        host.World.Window.TargetFrameRate = 1000;
        host.World.Random.Seed(1);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        host.World.Clock.FixedStep = 0.005f;
        var cameras = host.World.Assets.Load<ObjectTemplate>("Scene/Main")!.Root.FindBelow("Scene Cameras")!.Copy();
        cameras.Name = "Scene Cameras";
        host.World.Scenes.Keep(cameras);
    }

    public void Dispose() => host.Dispose();

    public void Fight(string file, string level, string seconds, string[] allies, string[] enemies)
    {
        var battle = new Scene(new PlainBattleView()) { AutoMode = true };
        battle.loadLevel(level, "difficulty_level_0000", allies, enemies: string.Join(';', enemies.Select(static sku => sku.Contains(':') ? sku.Replace('+', ',') : $"sku:{sku},level:1")));
        var moments = Array.ConvertAll(seconds.Split(','), static text => double.Parse(text, CultureInfo.InvariantCulture));
        while (battle.CurrentState <= Scene.eGameState.E_INTRO)
        {
            Run(battle);
            Thread.Sleep(1);
        }
        var start = clock.Seconds;
        var sheet = new Sheet(moments.Length < 3 ? 1 : 3, moments.Length < 3 ? 1280 : 640, moments.Length < 3 ? 720 : 360);
        foreach (var moment in moments)
        {
            while (clock.Seconds - start < moment) Run(battle);
            sheet.Add(host.World.Service<GraphicsDevice>().Backend!.Read(null)!, $"{moment} {battle.CurrentState}");
        }
        sheet.Save(file);
    }

    private void Run(Scene battle)
    {
        clock.Advance(Frame);
        host.World.Loop.RunFrame();
        battle.AutoMode = true;
        battle.update();
    }
}
