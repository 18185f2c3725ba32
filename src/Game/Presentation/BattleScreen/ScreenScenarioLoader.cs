using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lies over the battle screen until the battle behind it can be seen, and tells where it goes.</summary>
public sealed class ScreenScenarioLoader : IScreen
{
    private const int Tips = 3;

    [Part("Place")] private TextView? place = null;
    [Part("Tip")] private TextView? tip = null;

    private ScreenUI? battle;

    public override bool IsFullyLoaded => battle != null && battle.levelLoaded();

    public void loadScenario(string levelSku, string difficultyLevelSku, IReadOnlyList<string>? allies, bool enemyAvatar, bool performanceTest = false, string enemies = "") =>
        Load(levelSku, screen => screen.loadLevel(levelSku, difficultyLevelSku, allies, enemyAvatar, performanceTest, enemies));

    public void loadScenarioRaids(string levelSku, string difficultyLevelSku, string raidId, IReadOnlyList<string> allies, bool safeMode) =>
        Load(levelSku, screen => screen.loadLevelRaids(levelSku, difficultyLevelSku, raidId, allies, safeMode));

    public void loadScenarioPVP(IReadOnlyList<string> allies, bool autoBattle, bool revenge)
    {
        TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.totalPVP);
        Load(PVPManager.LEVEL_SKU, screen => screen.loadLevelPVPBattle(allies, autoBattle, revenge));
    }

    /// <summary>Nobody waits for the pictures of a simulation.</summary>
    public void loadScenarioSimulator(string levelSku, string difficultyLevelSku, IReadOnlyList<string>? allies, bool enemyAvatar, SceneSimulationData simulation)
    {
        GlobalConfiguration.SPEED_MULTIPLIER = 100;
        Load(levelSku, screen =>
        {
            screen.loadLevelSimulator(levelSku, difficultyLevelSku, allies, enemyAvatar, simulation);
            screen.Speed = 1;
            screen.AutoMode = true;
        });
    }

    public override void update()
    {
        if (IsFullyLoaded) ScreenManager.Instance.close(Owner);
    }

    private void Load(string levelSku, Action<ScreenUI> load)
    {
        var texts = TranslationsManager.Instance;
        var region = LevelManager.Instance.getRegionWithLevel(levelSku) ?? SpecialDungeonManager.Instance.getRegionWithLevel(levelSku) ?? RaidsManager.Instance.getRegionWithLevel(levelSku);
        UIUtils.setText(place, region is null ? "" : texts.get(region.Name));
        UIUtils.setText(tip, texts.get("TID_CONV_TUTO_BATTLE_0" + World.Current.Service<UniformRandom>().Range(1, Tips + 1).ToString(CultureInfo.InvariantCulture)));
        battle = ScreenManager.Instance.enqueue("UI", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenUI>()!;
        load(battle);
        battle.Node.SiblingIndex = Node.SiblingIndex;
    }
}
