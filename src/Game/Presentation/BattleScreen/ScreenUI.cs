using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The screen of a running battle: it owns the battle, gives it its turn in every frame and shows the player what he can do.</summary>
public sealed partial class ScreenUI : IScreen, IBattleView
{
    /// <summary>Game time nearly stands while the player looks at something else.</summary>
    private static readonly string[] Covers =
    [
        "SettingsBattle", "DialogConfirmBattleExit", "DialogSystemMessage", "DialogConfirm", "BattleEnemies", "BattlePhoto", "PhotoPreview"
    ];

    [Part("PlayerUI")] private SceneObject mGOPlayerUI = null!;
    [Part("Auto")] private ScreenUIAuto mGOAutoButton = null!;
    [Part("Speed")] private ScreenUISpeed mGOSpeedButton = null!;
    [Part("BattleTimer")] private ScreenUIBattleTimer mGOBattleTimer = null!;
    [Part("WaveInfo")] private ScreenUIWaveInfo mGOWaveFlag = null!;
    [Part("Settings")] private PushButton mGOSettingsButton = null!;
    [Part("ChatPanel")] private SceneObject mGOChatPanel = null!;
    [Part("Corner")] private SceneObject corner = null!;
    [Part("AvatarProgress")] private ImageView mGOProgress = null!;

    private CreatureSelection? selection, wantedMark;
    private Creature? marked;
    private float mProgressLastValue;

    /// <summary>None while no battle is on the screen.</summary>
    public static ScreenUI? Open => ScreenManager.Instance.exists("UI") ? ScreenManager.Instance.open<ScreenUI>() : null;

    public Scene GameScene { get; private set; } = null!;

    /// <summary>The battle stands and its first wave has begun.</summary>
    public bool levelLoaded() => GameScene.levelLoaded();

    public override bool IsFullyLoaded => levelLoaded();
    public override Action? BackCallback => IsBeingPlaced ? mARSurfaceComponent!.back : openSettings;

    public ScreenUIBattleTimer? BattleTimer => mGOBattleTimer;

    /// <summary>Always on while the machine is rated.</summary>
    public bool AutoMode { get => GameScene.AutoMode || GameScene.Mode.IsAlwaysAuto; set => GameScene.AutoMode = value; }

    public int Speed
    {
        get => mGOSpeedButton.Multiplier;
        set => mGOSpeedButton.setSpeed(value);
    }

    /// <summary>The player can choose.</summary>
    public bool Visible => UIUtils.getAlpha(mGOPlayerUI) != 0;

    public bool IsCovered => IsBeingPlaced || TutorialFactory.IsMessageObjectCreated || Array.Exists(Covers, PopupManager.Instance.exists);

    public override void configure(string parameters)
    {
        QualitySettingsManager.SharedInstance.SetEnabledSubCameras(true);
        GameScene = new Scene(this);
        Speed = PersistenceManager.Instance.SpeedSelected;
        mGOSettingsButton.Clicked += openSettings;
        mGOAura.Clicked += __auraTapped;
        ManagerChat.getThis().AddChatConfiguration(mGOChatPanel);
        setVisibility(false, true);
    }

    public void loadLevel(string levelSku, string difficultyLevelSku, IReadOnlyList<string>? allies,
        bool enemyAvatar = false, bool performanceTest = false, string enemies = "") =>
        Begin(() => GameScene.loadLevel(levelSku, difficultyLevelSku, allies, enemyAvatar, null, performanceTest, enemies));

    public void loadLevelRaids(string levelSku, string difficultyLevelSku, string raidId, IReadOnlyList<string> allies, bool safeMode) =>
        Begin(() =>
        {
            GameScene.RaidSyncDue += GameScene.syncRaid;
            GameScene.loadLevelRaids(levelSku, difficultyLevelSku, raidId, allies, safeMode);
        });

    public void loadLevelSimulator(string levelSku, string difficultyLevelSku,
        IReadOnlyList<string>? allies, bool enemyAvatar, SceneSimulationData simulation) =>
        Begin(() => GameScene.loadLevel(levelSku, difficultyLevelSku, allies, enemyAvatar, simulation));

    public void loadLevelPVPBattle(IReadOnlyList<string> allies, bool autoBattle, bool revenge) =>
        Begin(() => GameScene.loadLevelPVPBattle(allies, autoBattle, revenge));

    [Tap("ChatPanel")] private void __openChat() => ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_NEW_CHAT);

    /// <summary>Freezes the battle and opens its settings. Not while the end of the battle is shown.</summary>
    public void openSettings()
    {
        if (!GameScene.CanOpenSettings) return;
        PhotoModeManager.SetPhotoPausedMode(true);
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_SETTINGS);
    }

    public override void update()
    {
        ShowAvatarProgress();
        GameScene.update();
        // A touch that leads to nothing brings back to mind whom the spell is for.
        if (GameScene.IsAllysTurn && UIUtils.hasPressed() && UIUtils.getTouchedUIGO() == null && !IsCovered) StressHint();
        hintFXs.update();
        UpdateAR();
    }

    public void setVisibility(bool visible, bool fullUI)
    {
        UIUtils.setGOVisible(mGOPlayerUI, visible);
        if (!visible) HideTooltips();
        if (!fullUI) return;
        UIUtils.setGOVisible(mGOAutoButton.Owner, visible);
        UIUtils.setGOVisible(mGOSpeedButton.Owner, visible);
        // After the battle a popup's counters stand there.
        UIUtils.setGOVisible(corner, visible);
        setLevelInfoVisible(visible);
    }

    /// <summary>Its place stays: nothing else may come under a pointer that is on its way there.</summary>
    public void ShowSettingsButton(bool visible) => UIUtils.setGOVisible(mGOSettingsButton.Owner, visible);

    public void showWaveFlag(float seconds, string title, int wave, int waves, Colour colour) => mGOWaveFlag.configure(seconds, title, wave, waves, colour);

    public CreatureCanvas? AddCanvas(Creature unit)
    {
        var template = World.Current.Assets.Load<ObjectTemplate>(CreatureCanvas.Template);
        return template == null ? null : template.Create().Get<CreatureCanvas>();
    }

    public void MarkUnits(Creature? acting, Creature? wanted)
    {
        if (acting != null && acting != marked && !acting.IsEnemy && !GameScene.AutoMode)
            GameAudioManager.SharedInstance.PlayGameSound("Audio/Sounds/spells/turn_start", false, 0, 0, true);
        if (marked.Exists() && marked.Canvas.Exists(out var before)) before.IsMarked = false;
        marked = acting;
        if (marked.Exists() && marked.Canvas.Exists(out var now)) now.IsMarked = true;
        selection = Mark(selection, acting);
        wantedMark = Mark(wantedMark, wanted);
    }

    public IAppearance? Summon(Scene scene, bool allies, bool afterBoss) => SummonAnimation.GetSummonAnimation(scene, afterBoss, allies);

    public void onMusicEvent(string name, string argument)
    {
        if (GetAudioObject.Exists(out var music)) music.onEvent(name, argument);
    }

    /// <summary>Popups over the battle do not stop its pictures; the game's own settings do.</summary>
    protected override bool StepsWhen(bool covered) => !PopupManager.Instance.exists("Settings");

    protected override void OnDestroyed()
    {
        onPressedARSurfaceBack();
        GameScene.destroy();
        QualitySettingsManager.SharedInstance.SetEnabledSubCameras(false);
        MarkUnits(null, null);
        foreach (var mark in new[] { selection, wantedMark })
            if (mark != null) mark.Owner.Destroy();
    }

    private void Begin(Action load)
    {
        // On the Stair it still names the last step, until the first wave tells where this battle is.
        ShowLevelInfo(false);
        load();
        mAudioObjectName = Music(DungeonContent.Of(GameScene.DifficultyLevelSku));
        loadMusic();
        mGOBattleTimer.Owner.SetActive(ScreenUIBattleTimer.canShowTimers(GameScene));
    }

    /// <summary>Each place has its music, and so have the bosses of the campaign.</summary>
    private string Music(DungeonContent? content)
    {
        if (content?.getLevel(GameScene.LevelSku) is not { } level) return "Bandstand";
        return content is LevelManager
            && content.getWaves(GameScene.DifficultyLevelSku).Any(static wave => wave.Enemies.Contains("type:boss", StringComparison.Ordinal))
            ? "Boss"
            : ScreenMusic.Of(level.Path, GameScene.Mode.IsEndless
                ? GameScene.Mode.LevelNumber - 1
                : content.Levels.Where(other => other.Path == level.Path).TakeWhile(other => other != level).Count());
    }

    private void ShowAvatarProgress()
    {
        var progress = GameScene.getAvatarProgress();
        if (progress == mProgressLastValue) return;
        mProgressLastValue = Math.Clamp(mProgressLastValue + (progress - mProgressLastValue) / (GlobalConfiguration.UPDATE_FRAME_RATE * 0.2f), 0, 1);
        mGOProgress.FillAmount = mProgressLastValue;
    }

    private static CreatureSelection? Mark(CreatureSelection? mark, Creature? unit)
    {
        if (mark == null && unit != null && World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/InGame/CreatureSelection").Exists(out var template))
        {
            mark = template.Create().Get<CreatureSelection>()!;
            World.Current.Scenes.Keep(mark.Owner);
        }
        if (mark == null) return null;
        if (unit == null) mark.disable();
        else mark.enable(unit);
        return mark;
    }
}
