using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

/// <summary>One battle after the other, until there is a way from the splash screen into the game.</summary>
public sealed class PracticeBattle : Component
{
    private const int TeamLevel = 5;

    /// <summary>Each wave begins two enemies further on. Without enemies the battle has those of its level.</summary>
    private static readonly (string Level, string Difficulty, string Team, string Enemies, string Strength)[] Battles =
    [
        ("sd_level_0031", "sd_difficulty_0031", "0002 0106 0204 0330", "0309 0372 0200 0301 0109 0025 0230 0310", "xHp:0.5,xAttack:0.5"),
        ("sd_level_0015", "sd_difficulty_0015", "0310 0103 0007 0232", "0101 0106 0003 0109 0200 0000 0025 0103", "xHp:0.55,xAttack:0.6"),
        ("level_0108", "difficulty_level_0322", "0108 0415 0202 0373", "", ""),
        ("sd_level_0007", "sd_difficulty_0007", "0101 0330 0204 0496", "0000 0025 0003 0230 0309 0109 0301 0001", "xHp:0.6,xAttack:0.7"),
        ("sd_level_0023", "sd_difficulty_0023", "0002 0401 0105 0504", "0200 0275 0230 0500 0109 0372 0003 0232", "xHp:0.8,xAttack:0.9"),
    ];

    private ManagerGameFlow.eGameState state;
    private int next;
    private bool isWon;

    protected override void OnFrame()
    {
        var flow = ManagerGameFlow.getThis();
        if (ScreenManager.Instance.exists("Splash") && World.Current.Clock.GameTime > 3) flow.changeState(E_TEAM_SELECTION);
        if (state == flow.CurrentState) return;
        var (before, parameters) = (state, string.Join(',', flow.StateParameters));
        state = flow.CurrentState;
        switch (state)
        {
            case E_SETTINGS: Open("SettingsBattle", ""); break;
            case E_VICTORY:
                isWon = true;
                OpenResult("VictoryNavNew", parameters + ":victory");
                break;
            case E_FAILURE when Scene.canReplay(): Open("DefeatPrev", parameters); break;
            case E_FAILURE or E_FAILURE_NAV: OpenResult("DefeatNavNew", parameters + ":defeat"); break;
            case E_PLAYING when before == E_FAILURE: Scene.Current!.restartCurrentWave(); break;
            case E_PLAYING when parameters.Length > 0: Begin(flow); break;
            case E_AVATAR_LEVEL_UP: Open("AvatarLevelUp", parameters); break;
            case E_BATTLE_ENEMIES_WAVE_INFO: Open("BattleEnemies", parameters); break;
            case E_SD_MAP_DETAIL or E_MAP_DETAIL when before == E_SETTINGS:
                Open("DialogConfirmBattleExit", flow.StateParameters[0] + "," + state);
                flow.changeState(E_EXIT_BATTLE);
                break;
            case E_SD_MAP_DETAIL or E_MAP_DETAIL or E_MAP or E_CITY_BUILDING or E_TEAM_SELECTION or E_GOD_ALTAR or E_CHARACTER_MANAGEMENT or E_BUBBLES_TASKS
                or E_BATTLE_CONFIRMATION or E_BATTLE_SD_CONFIRMATION: Begin(flow); break;
        }
    }

    private void Begin(ManagerGameFlow flow)
    {
        PopupManager.Instance.closeAll();
        ScreenManager.Instance.closeAll();
        // Who has lost may want to do it better.
        if (isWon) next++;
        isWon = false;
        var (level, difficulty, team, enemies, strength) = Battles[next % Battles.Length];
        // Practice is possible every day, and so is another try.
        if (SpecialDungeonManager.Instance.getLevel(level) is { } place && DefinitionsManager.SharedInstance.GetDefinition(place.Region) is { } region)
        {
            region.SetValue("unlock", "1,2,3,4,5,6,7");
            region.SetValue("retry", "true");
        }
        if (enemies.Length > 0)
            foreach (var (i, wave) in SpecialDungeonManager.Instance.getWaves(difficulty).Index())
                wave.Enemies = string.Join(';', enemies.Split(' ').Skip(2 * i).Take(wave.NumEnemies).Select(sku => $"sku:creature_{sku},level:{TeamLevel},{strength}"));
        var loader = ScreenManager.Instance.enqueue("ScenarioLoader", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenScenarioLoader>()!;
        loader.loadScenario(level, difficulty, team.Split(' ').Select(Wake).ToArray(), enemyAvatar: false);
        flow.changeState(state = E_PLAYING);
    }

    private static string Wake(string sku)
    {
        var id = CreatureManager.Instance.addCreature("creature_" + sku);
        var creature = CreatureManager.Instance.get(id)!;
        creature.Level = TeamLevel;
        // It has learned what this level takes.
        creature.XP -= creature.XPRelative;
        return id;
    }

    private static void OpenResult(string popup, string parameters)
    {
        Open(popup, parameters);
        // The ways to places that are not there yet.
        foreach (var name in (ReadOnlySpan<string>)["ButtonHome", "ButtonMap", "ButtonWorldMap", "ButtonBubbles", "ButtonFastBattle", "ButtonInfo"])
            if (PopupManager.Instance.get(popup)!.FindBelow(name).Exists(out var button)) button.SetActive(false);
    }

    private static void Open(string popup, string parameters) => PopupManager.Instance.enqueue(popup, popup, parameters, UIManager.eUILayer.E_NORMAL_UI);
}
