using Stonewake.Engine.Ui;
using Stonewake.Rules.Tutorial;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lies over the battle screen until the battle behind it can be seen, and tells where it goes.</summary>
public sealed class ScreenScenarioLoader : IScreen
{
    [Part("Place")] private TextView place = null!;
    [Part("Tip")] private TextView tip = null!;
    [Part("Picture")] private ImageView picture = null!;
    [Part("WhoWaits")] private WhoWaits enemies = null!;

    private FighterModels? models;
    private ScreenUI? battle;
    private Action? open, begin;
    private long opened;

    /// <summary>The first frame of a battle has more to do than others, so it stays covered too.</summary>
    private bool hasBegun;

    public override Action? BackCallback => null;
    public override bool IsFullyLoaded => open is null && begin is null && battle != null && battle.levelLoaded();

    public void loadScenario(string levelSku, string difficultyLevelSku, IReadOnlyList<string>? allies,
        bool enemyAvatar, bool performanceTest = false, string enemies = "")
    {
        Load(levelSku, difficultyLevelSku, [.. allies ?? [], .. enemies.Split(';')],
            screen => screen.loadLevel(levelSku, difficultyLevelSku, allies, enemyAvatar, performanceTest, enemies));
        // A developer has chosen others than those who wait there.
        if (enemies.Length > 0) this.enemies.Owner.SetActive(false);
    }

    public void loadScenarioRaids(string levelSku, string difficultyLevelSku, string raidId, IReadOnlyList<string> allies, bool safeMode) =>
        Load(levelSku, difficultyLevelSku, allies, screen => screen.loadLevelRaids(levelSku, difficultyLevelSku, raidId, allies, safeMode),
            RaidsManager.Instance.getRaidInstanceByRaidId(raidId)?.CurrentWave ?? 0);

    public void loadScenarioPVP(IReadOnlyList<string> allies, bool autoBattle, bool revenge)
    {
        TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.totalPVP);
        Load(PVPManager.LEVEL_SKU, PVPManager.DIFFICULTY_LEVEL_SKU,
            [.. allies, .. PVPManager.Instance.EnemyInfo?.Enemies.Values.Select(static enemy => enemy.Sku) ?? []],
            screen => screen.loadLevelPVPBattle(allies, autoBattle, revenge));
    }

    /// <summary>Nobody waits for the pictures of a simulation.</summary>
    public void loadScenarioSimulator(string levelSku, string difficultyLevelSku,
        IReadOnlyList<string>? allies, bool enemyAvatar, SceneSimulationData simulation)
    {
        GlobalConfiguration.SPEED_MULTIPLIER = 100;
        Load(levelSku, difficultyLevelSku, allies ?? [], screen =>
        {
            screen.loadLevelSimulator(levelSku, difficultyLevelSku, allies, enemyAvatar, simulation);
            screen.Speed = 1;
            screen.AutoMode = true;
        });
    }

    public override void update()
    {
        // Two new screens would be too much for one frame.
        if (World.Current.Clock.Frame > opened) open?.Invoke();
        if (begin is not null && models!.AreReady) Begin();
        if (hasBegun) ScreenManager.Instance.close(Owner);
        hasBegun = IsFullyLoaded;
    }

    /// <param name="fighters">Those that the level doesn't name.</param>
    /// <param name="beaten">So many waves are won already.</param>
    private void Load(string levelSku, string difficultyLevelSku, IEnumerable<string> fighters, Action<ScreenUI> load, int beaten = 0)
    {
        var texts = TranslationsManager.Instance;
        var region = LevelManager.Instance.getRegionWithLevel(levelSku)
            ?? SpecialDungeonManager.Instance.getRegionWithLevel(levelSku) ?? RaidsManager.Instance.getRegionWithLevel(levelSku);
        UIUtils.setText(place, region is null ? "" : texts.get(region.Name));
        var tips = DefinitionsManager.SharedInstance.Table<LoadingTip>().Where(static row => AvatarManager.Instance.IsFeatureObtained(row.Feature)).ToArray();
        if (tips.Length > 0) UIUtils.setText(tip, texts.get(tips[World.Current.Service<UniformRandom>().Range(0, tips.Length)].Tid));
        if (PlacePictures.Of(DungeonContent.Of(difficultyLevelSku)?.getLevel(levelSku)).Exists(out var painted)) picture.Sprite = painted;
        enemies.show(difficultyLevelSku, beaten);
        (open, opened) = (Open, World.Current.Clock.Frame);
        if (!World.Current.Assets.HasPictures) Open();

        void Open()
        {
            open = null;
            battle = ScreenManager.Instance.open<ScreenUI>();
            if (battle.Node.SiblingIndex > Node.SiblingIndex) battle.Node.SiblingIndex = Node.SiblingIndex;
            begin = () => load(battle);
            if (World.Current.Assets.HasPictures) Prepare(models = battle.Owner.Add<FighterModels>(), difficultyLevelSku, fighters, beaten);
            else Begin();
        }
    }

    /// <summary>The battle begins with everybody of its first wave at hand; the others follow while it goes on.</summary>
    private static void Prepare(FighterModels models, string difficultyLevelSku, IEnumerable<string> fighters, int beaten)
    {
        models.PrepareAvatar();
        models.Prepare(fighters, isNeeded: true);
        var waves = (DungeonContent.Of(difficultyLevelSku)?.getWaves(difficultyLevelSku) ?? []).Skip(beaten);
        foreach (var (index, wave) in waves.Index()) models.Prepare(wave.Enemies.Split(';'), isNeeded: index == 0);
    }

    private void Begin()
    {
        var ready = begin!;
        begin = null;
        ready();
        if (ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("useVEXOCaching")) VEXOManager.SharedInstance.SaveOfflineUnsentEvents(lazyEvaluation: true);
    }
}
