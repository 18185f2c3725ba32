using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Game.Battle.Scenes;
using Stonewake.Game.Creatures;
using Stonewake.Game.Flow;
using Stonewake.Game.Presentation.BattleScreen;
using Stonewake.Game.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

/// <summary>One battle after the other, until there is a way from the splash screen into the game.</summary>
internal sealed class PracticeBattle : Component
{
    private const int TeamLevel = 8;

    private static readonly (string Level, string Difficulty, string[] Team)[] Battles =
    [
        ("sd_level_0031", "sd_difficulty_0031", ["creature_0002", "creature_0106", "creature_0200", "creature_0332"]),
        ("sd_level_0015", "sd_difficulty_0015", ["creature_0024", "creature_0309", "creature_0300", "creature_0102"]),
        ("sd_level_0007", "sd_difficulty_0007", ["creature_0106", "creature_0330", "creature_0002", "creature_0200"]),
        ("level_0008", "difficulty_level_0022", ["creature_0332", "creature_0002", "creature_0106", "creature_0200"]),
        ("sd_level_0023", "sd_difficulty_0023", ["creature_0300", "creature_0024", "creature_0309", "creature_0330"]),
    ];

    private ManagerGameFlow.eGameState state;
    private int next;

    protected override void OnFrame()
    {
        var flow = ManagerGameFlow.getThis();
        if (ScreenManager.Instance.exists("Splash") && World.Current.Clock.GameTime > 3) flow.changeState(E_TEAM_SELECTION);
        if (state == flow.CurrentState) return;
        state = flow.CurrentState;
        if (state is E_SETTINGS) Open("SettingsBattle", "");
        else if (state is E_VICTORY) Open("VictoryNavNew", flow.StateParameters[0] + ":victory");
        else if (state is E_FAILURE or E_FAILURE_NAV) Open("DefeatNavNew", flow.StateParameters[0] + ":defeat");
        else if (state > E_SPLASH && state is not E_PLAYING) Begin(flow);
    }

    /// <summary>Every other way leads to the next battle.</summary>
    private void Begin(ManagerGameFlow flow)
    {
        PopupManager.Instance.closeAll();
        ScreenManager.Instance.closeAll();
        var (level, difficulty, team) = Battles[next++ % Battles.Length];
        var screen = ScreenManager.Instance.enqueue("UI", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenUI>()!;
        screen.GameScene.Ended += end => flow.changeState(end.Next, null, end.Parameter);
        screen.loadLevel(level, difficulty, team.Select(Wake).ToArray());
        flow.changeState(E_PLAYING);
        state = E_PLAYING;
    }

    private static string Wake(string sku)
    {
        var id = CreatureManager.Instance.addCreature(sku);
        CreatureManager.Instance.get(id)!.Level = TeamLevel;
        return id;
    }

    private static void Open(string popup, string parameters)
    {
        if (PopupManager.Instance.enqueue(popup, popup, parameters, UIManager.eUILayer.E_NORMAL_UI) == null) ManagerGameFlow.getThis().changeState(E_TEAM_SELECTION);
    }
}
