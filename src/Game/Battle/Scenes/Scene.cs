namespace Stonewake.Game.Battle.Scenes;

/// <summary>The running battle.</summary>
public sealed partial class Scene
{
    /// <summary>Seconds between an escape and the moment the creature is gone.</summary>
    public const float TIMER_TO_ESCAPE_RAIDS = 2;

    private Creature? mNextAttacker, mNextTarget;

    /// <summary>None outside a battle.</summary>
    public static Scene? Current
    {
        get => SingletonManager.Get<Running>().Battle;
        set => SingletonManager.Get<Running>().Battle = value;
    }

    public IBattleView? View { get; set; }

    public CharactersManager mAlliesMgr { get; private set; } = new();
    public CharactersManager mEnemiesMgr { get; private set; } = new();
    public SceneStats mSceneStats { get; } = new();

    public eGameMode GameMode { get; private set; }
    public string RaidId { get; private set; } = "";
    public List<string> DeadEnemies { get; } = [];

    public List<SceneObject> Allies => mAlliesMgr.Creatures;
    public List<SceneObject> Enemies => mEnemiesMgr.Creatures;

    public bool IsRaids => GameMode is eGameMode.PVE_RAID or eGameMode.PVE_RAID_TEST;
    public bool IsPVP => GameMode is eGameMode.PVP or eGameMode.PVP_TEST_DEFENSE;
    public bool IsSpecialDungeon => GameMode is eGameMode.PVE_SPECIAL_DUNGEONS or eGameMode.PVE_TOWER_OF_TRIALS or eGameMode.PVE_TOWER_OF_ETERNITY;
    public bool IsBossWave => GetBossCreature() != null;

    public Creature? GetThisTurnAttackerCreature() => mNextAttacker;
    public Creature? GetThisTurnTargetCreature() => mNextTarget;

    public void enableCameraShake() => View?.ShakeCamera();

    public void Reset()
    {
        mNextAttacker = mNextTarget = null;
        mCreaturesKilledThisTurn.Clear();
        ClearBattleMessages();
        DeadEnemies.Clear();
        mSceneStats.Clear();
        SceneAurasManager.Instance.Clear();
    }

    /// <summary>Who protects the target takes its place.</summary>
    public void setCombatTarget(Creature launcher, Creature target) =>
        mNextTarget = launcher.IsEnemy != target.IsEnemy && target.hasHumanShield() ? target.getHumanShieldTarget() : target;

    public Creature? GetBossCreature()
    {
        foreach (var unit in Units(enemies: true))
            if (unit.IsBoss) return unit;
        return null;
    }

    public int GetTeamMembersWithTag(string tag, bool enemyTeam, bool aliveOnly) => (enemyTeam ? mEnemiesMgr : mAlliesMgr).GetTeamMembersWithTag(tag, aliveOnly);

    /// <summary>No living unit of the side can be seen.</summary>
    public bool checkInvisibilityNotValidForTeam(bool enemyTeam) => Units(enemyTeam).All(static unit => unit.IsDead || unit.hasInvisible());

    public void removeInvisibilityToTeam(bool enemyTeam)
    {
        foreach (var unit in Units(enemyTeam)) unit.RemoveInvisible();
    }

    public void addDeadEnemy(string sku)
    {
        if (sku != "") DeadEnemies.Add(sku);
    }

    private IEnumerable<Creature> Units(bool enemies) => (enemies ? Enemies : Allies).Select(static thing => thing.Get<Creature>()!);

    private sealed class Running
    {
        public Scene? Battle;
    }
}
