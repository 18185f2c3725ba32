using System.Globalization;
using Stonewake.Engine.Desktop;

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
        DungeonContent[] places = [LevelManager.Instance, SpecialDungeonManager.Instance, RaidsManager.Instance];
        battle.loadLevel(level, places.First(place => place.existsLevel(level)).getLevel(level)!.DifficultyLevels[0], allies,
            enemies: string.Join(';', enemies.Select(static sku => sku.Contains(':') ? sku.Replace('+', ',') : $"sku:{sku},level:1")));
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

    /// <summary>Spells of creatures at eight moments each: "creature_0002:1" is the second spell, without a number all are cast.</summary>
    public void Spells(string file, string[] wanted)
    {
        float[] moments = [.2f, .5f, .7f, .9f, 1.15f, 1.5f];
        var sheet = new Sheet(moments.Length, 480, 270);
        foreach (var words in wanted.Select(static name => name.Split(':')))
        {
            var battle = Scene.Current ?? new Scene(new PlainBattleView());
            battle.loadLevel("level_0201", "difficulty_level_0000", [words[0], "creature_0106"],
                enemies: "sku:creature_0300,level:1,xHp:1000;sku:creature_0200,level:1,xHp:1000;sku:creature_0309,level:1,xHp:1000");
            while (battle.CurrentState != Scene.eGameState.E_WAIT_FOR_SELECTION || battle.mAlliesMgr.Updating) Run(battle, auto: false);
            var caster = battle.getAlly(words[0])!;
            for (var index = 0; index < caster.ActiveSpells.Count; index++)
            {
                if (words.Length > 1 && words[1] != index.ToString(CultureInfo.InvariantCulture)) continue;
                var spell = caster.ActiveSpells[index];
                spell.enqueue(caster, (spell.targetsOpponent() ? battle.Enemies[1] : battle.Allies[1]));
                var start = clock.Seconds;
                foreach (var moment in moments)
                {
                    while (clock.Seconds - start < moment) Step();
                    sheet.Add(host.World.Service<GraphicsDevice>().Backend!.Read(null)!,
                        moment == moments[0]
                            ? $"{caster.TrackingName} {index}: {string.Join(' ', spell.SpellIngredients.Select(static effect => effect.Name))}"
                            : "");
                }
                for (start = clock.Seconds; clock.Seconds - start < 1;) Step();
            }
        }
        sheet.Save(file);

        void Step()
        {
            clock.Advance(Frame);
            host.World.Loop.RunFrame();
            CharacterHitManager.Instance.update();
            CharacterHitManager.Instance.hasPending();
        }
    }

    /// <summary>Creatures that hold lasting effects: "poison", or "poison+stun" for several on one.</summary>
    public void States(string file, string[] wanted)
    {
        const string Given = "turns:9,amount:0.1,amount2:0.1,percentage:0.1,ingredientTurns:2,amount3:0,amount4:0,animation:morph_turnip";
        var sheet = new Sheet(4, 480, 270);
        foreach (var names in wanted)
        {
            var battle = Scene.Current ?? new Scene(new PlainBattleView());
            battle.loadLevel("level_0201", "difficulty_level_0000", ["creature_0002", "creature_0106"],
                enemies: "sku:creature_0300,level:1,xHp:1000;sku:creature_0200,level:1,xHp:1000");
            while (battle.CurrentState != Scene.eGameState.E_WAIT_FOR_SELECTION || battle.mAlliesMgr.Updating) Run(battle, auto: false);
            foreach (var name in names.Split('+'))
                foreach (var (caster, target) in ((Creature, Creature)[])
                [
                    (battle.Units(true)[0], battle.Units(false)[0]), (battle.Units(false)[0], battle.Units(true)[0])
                ])
                {
                    var effect = ISpellIngredient.GetIngredient(name, "one_enemy", asAvatar: false, "", permanent: false, avoidAccRes: true)!;
                    effect.configure(Given, null);
                    new ReceiverBuffDebuff(caster, target, effect, effect.Reaction, false, false).execute();
                }
            for (var start = clock.Seconds; clock.Seconds - start < 3;)
            {
                clock.Advance(Frame);
                host.World.Loop.RunFrame();
            }
            sheet.Add(host.World.Service<GraphicsDevice>().Backend!.Read(null)!, names);
        }
        sheet.Save(file);
    }

    private void Run(Scene battle, bool auto = true)
    {
        clock.Advance(Frame);
        host.World.Loop.RunFrame();
        battle.AutoMode = auto;
        battle.update();
    }
}
