namespace Stonewake.Game.Battle.Scenes;

/// <summary>The running battle: who fights, whose turn it is, and what the player has chosen. Each of its states has a file of its own.</summary>
public sealed partial class Scene
{
    private static readonly PerWorld<Scene?> running = new();

    private CameraShake? shake;

    /// <summary>None outside a battle.</summary>
    public static Scene? Current
    {
        get => running.Value;
        set => running.Value = value;
    }

    /// <summary>None in a battle without pictures.</summary>
    public IBattleView? View { get; set; }

    public BattleMode Mode { get; private set; } = new CampaignMode("", "");
    public eGameMode GameMode => Mode.Kind;
    public string LevelSku => Mode.LevelSku;
    public string DifficultyLevelSku => Mode.DifficultyLevelSku;
    public string RaidId { get; private set; } = "";

    /// <summary>The arena battle answers an attack on the player.</summary>
    public bool IsPVPRevenge { get; private set; }

    /// <summary>The level of the Endless Stair.</summary>
    public int ToeLevel => Mode is EndlessStairMode ? Mode.LevelNumber : 0;

    public SceneConfig? CurrentSceneConfig { get; private set; }

    /// <summary>The place; none in a battle without pictures.</summary>
    public Scenario? CurrentScenario { get; private set; }

    /// <summary>Only in the balancing simulator, which plays many battles in a row and waits for no picture.</summary>
    public SceneSimulationData? Simulation { get; private set; }
    public bool IsSimulator => Simulation is not null;

    /// <summary>Nothing is played then: effects land at once, and a turn takes one frame.</summary>
    public bool IsUnwatched => Simulation is not null && View is null;

    public CharactersManager mAlliesMgr { get; } = new();
    public CharactersManager mEnemiesMgr { get; } = new();
    public Avatar? AllyAvatar { get; private set; }
    public Avatar? EnemyAvatar { get; private set; }
    public SceneStats mSceneStats { get; } = new();
    public List<BattleEvent> BattleEvents { get; private set; } = [];

    /// <summary>Ids of the creatures that were chosen for the battle.</summary>
    public List<string> SelectedAllies { get; private set; } = [];
    public string TeamText => string.Join(',', SelectedAllies);
    public List<string> DeadEnemies => course.mDeadEnemies;

    public string Rewards => CurrentSceneConfig?.Rewards ?? "";
    public string RewardsInstant => CurrentSceneConfig?.RewardsInstant ?? "";

    /// <summary>True until the first look at the battle events of a wave finds nothing to do.</summary>
    public bool IsBeginningOfWave { get; private set; }

    /// <summary>The wave is won when the boss falls, whoever else stands.</summary>
    public bool TargetIsDefeatBoss { get; set; }
    public bool EnemiesWaveInAnimEnabled { get; set; }

    /// <summary>After a won wave a battle event decides when the next one comes.</summary>
    public bool WaitForNextWaveInput { get; set; }

    public List<SceneObject> Allies => mAlliesMgr.Creatures;
    public List<SceneObject> Enemies => mEnemiesMgr.Creatures;
    public List<Creature> DeadAllies => mAlliesMgr.CreaturesDied;
    public int CountAllies => Allies.Count;
    public int CountEnemies => Enemies.Count;
    public int CountAliveAllies => mAlliesMgr.NumAlive;
    public int CountAliveEnemies => mEnemiesMgr.NumAlive;
    public int CountAlive => CountAliveAllies + CountAliveEnemies;
    public bool IsPlayerAlive => mAlliesMgr.AreAlive;

    /// <summary>Opens the figures that lie over the game, or closes them.</summary>
    public bool FPSVisible
    {
        set
        {
            if (value) ScreenManager.Instance.open<ScreenInGameStats>(layer: UIManager.eUILayer.E_DEBUG_UI);
            else ScreenManager.Instance.close("InGameStats");
        }
    }

    public bool IsPVP => Mode is ArenaMode;
    public bool IsPVPBattle => IsPVP && !Mode.IsRehearsal;
    public bool IsPVPAutoBattle => IsPVP && Mode.IsRehearsal;
    public bool IsRaids => Mode is RaidMode;
    public bool IsRaidsBattle => IsRaids && !Mode.IsRehearsal;
    public bool IsRaidsBattleTest => IsRaids && Mode.IsRehearsal;
    public bool IsSpecialDungeon => CurrentSceneConfig is { IsSpecialDungeon: true };

    public bool IsBossWave => mEnemiesMgr.Units.Exists(static unit => unit.IsBoss);
    public bool IsBossOrMiniBossWave => mEnemiesMgr.Units.Exists(static unit => unit.IsBoss || unit.IsMiniBoss);
    public Creature? GetBossCreature() => mEnemiesMgr.Units.Find(static unit => unit.IsBoss);
    public Creature? getAlly(string id) => mAlliesMgr.Units.Find(unit => unit.CreatureId == id);
    public List<Creature> Units(bool enemies) => (enemies ? mEnemiesMgr : mAlliesMgr).Units;

    public int GetTeamMembersWithTag(string tag, bool enemyTeam, bool aliveOnly) =>
        (enemyTeam ? mEnemiesMgr : mAlliesMgr).GetTeamMembersWithTag(tag, aliveOnly);

    /// <summary>Somebody of the side still plays something, or a life bar still moves.</summary>
    public bool AlliesUpdating => IsUpdating(mAlliesMgr, AllyAvatar);
    public bool EnemiesUpdating => IsUpdating(mEnemiesMgr, EnemyAvatar);
    public bool CreaturesUpdating => AlliesUpdating || EnemiesUpdating;

    public bool IsAllyAttacking => CurrentState is eGameState.E_WAIT_ALLY_SPELLS_END or eGameState.E_WAIT_AVATAR_ALLY_SPELLS_END;

    /// <summary>The player is asked to choose.</summary>
    public bool IsAllysTurn => CurrentState == eGameState.E_WAIT_FOR_SELECTION && course.mNextAttacker != null && !course.mNextAttacker.IsEnemy;
    public bool IsAvatarsTurn => IsAllysTurn && getAvatarProgress() >= 1;

    public Creature? GetThisTurnAttackerCreature() => course.mNextAttacker;
    public Creature? GetThisTurnTargetCreature() => course.mNextTarget;

    /// <summary>Some player's creature carries an aura that works in battles.</summary>
    public bool AnyAuras => SelectedAllies.Exists(static id => CreatureManager.Instance.get(id) is { HeroicRank: >= 1 });

    /// <summary>Won or lost; the result comes in a moment, unless something lies over the battle.</summary>
    public bool IsDecided =>
        CurrentState is eGameState.E_WON_AND_WAIT_ANIMATIONS or eGameState.E_WON_AND_WAIT_ANIMATIONS2 or eGameState.E_WON_AND_WAIT_INTERACTION;

    public bool CanOpenSettings => !IsDecided;

    /// <summary>The first one that lives, or that is dead, from a random place on.</summary>
    public static Creature? selectRandomCharacter(IReadOnlyList<SceneObject> characters, bool alive) =>
        selectRandomCharacter(characters, alive ? static unit => !unit.IsDead : static unit => unit.IsDead);

    public static Creature? selectRandomCharacter(IReadOnlyList<SceneObject> characters, Predicate<Creature> suits)
    {
        if (characters.Count == 0) return null;
        var start = World.Current.Random.Range(0, characters.Count);
        for (var i = 0; i < characters.Count; i++)
            if (characters[(start + i) % characters.Count].Get<Creature>()! is var unit && suits(unit)) return unit;
        return null;
    }

    public bool IsSpellSelected => Selected != eSelectedSpell.E_NONE;

    /// <summary>Who protects the target takes its place.</summary>
    public void setCombatTarget(CharacterActions launcher, Creature target) =>
        course.mNextTarget = launcher.IsEnemy != target.IsEnemy && target.hasHumanShield() ? target.getHumanShieldTarget() : target;

    public void setSpellIdxSelected(int index)
    {
        course.mNextSpellIdx = index;
        // What enemies choose is nothing to aim with.
        if (course.mNextAttacker == null || !course.mNextAttacker.IsEnemy) View?.OnSpellSelected();
    }

    public Vector3 AvatarPosition => AllyAvatar == null ? Vector3.Zero : AllyAvatar.Node.Position;

    /// <summary>The picture trembles for a moment.</summary>
    public void enableCameraShake()
    {
        if (View is null) return;
        if (shake == null) shake = new SceneObject("CameraShake").Add<CameraShake>();
        shake.ExecuteEffect();
    }

    private static bool IsUpdating(CharactersManager team, Avatar? avatar) =>
        team.Updating || !team.LifeBarsFinishedUpdating || avatar != null && avatar.Updating;

    /// <summary>Everybody on the stage, the enemies first.</summary>
    private IEnumerable<Creature> Everybody => mEnemiesMgr.Units.Concat(mAlliesMgr.Units);
}

/// <summary>How a row of simulated battles goes.</summary>
public sealed class SceneSimulationData(int iterations)
{
    private int victories;

    /// <summary>A battle was won, or lost. The next one begins at once.</summary>
    public event Action<bool>? Fought;

    public int TotalIterations => iterations;
    public int CurrentIteration { get; private set; }
    public bool areAllIterationsDone => CurrentIteration >= iterations;

    /// <summary>0 to 1.</summary>
    public float getVictoryPercent() => CurrentIteration == 0 ? 0 : (float)victories / CurrentIteration;

    public void addResult(bool victory)
    {
        CurrentIteration++;
        if (victory) victories++;
        Fought?.Invoke(victory);
    }
}
