namespace Stonewake.Game.Battle.Scenes;

/// <summary>Turns a request to play into a battle that can begin.</summary>
public sealed partial class Scene
{
    private const int MostUnits = 5;

    private SceneAnchors? alliesAnchor, enemiesAnchor;
    private AttackAllTip? attackAllTip;

    /// <param name="view">None for a battle without pictures.</param>
    public Scene(IBattleView? view = null)
    {
        View = view;
        Current = this;
    }

    /// <summary>The stage stands and the first wave has begun.</summary>
    public bool levelLoaded() => mCurrentState > eGameState.E_INTRO;

    /// <summary>Campaign, special dungeons, towers, simulations and the speed test.</summary>
    /// <param name="allies">Ids of the player's creatures; none lets the game choose.</param>
    /// <param name="enemies">Fight these instead of those of the level.</param>
    public void loadLevel(
        string levelSku, string difficultyLevelSku, IReadOnlyList<string>? allies = null, bool enemyAvatar = false,
        SceneSimulationData? simulation = null, bool performanceTest = false, string enemies = "")
    {
        Reset(simulation);
        RefreshScenarioAndConfig(levelSku, difficultyLevelSku, performanceTest, autoBattle: simulation is not null || enemies.Length > 0, enemies);
        if (performanceTest && AlliesOfTheWave().ToArray() is { Length: > 0 } own) allies = own;
        __createEnemies(enemyAvatar, 0);
        if (!performanceTest) __loadBattleEvents();
        __LoadLevel(allies);
    }

    /// <summary>The raid's boss has the life that the guild has left it.</summary>
    /// <param name="safeMode">A rehearsal that counts for nothing.</param>
    public void loadLevelRaids(string levelSku, string difficultyLevelSku, string raidId,
        IReadOnlyList<string> allies, bool safeMode, SceneSimulationData? simulation = null)
    {
        Reset(simulation);
        RefreshScenarioAndConfig(levelSku, difficultyLevelSku, performanceTest: false, autoBattle: safeMode);
        RaidId = raidId;
        var raid = RaidsManager.Instance.getRaidInstanceByRaidId(raidId);
        __createEnemies(enemyAvatar: false, raid?.CurrentWave ?? 0);
        __loadBattleEvents();
        __LoadLevel(allies);
        foreach (var unit in mAlliesMgr.Units) unit.createEscapeSpell();
        if (raid is not null) TakeUpRaid(raid);
    }

    /// <param name="autoBattle">The player's team against the player's own defence.</param>
    public void loadLevelPVPBattle(IReadOnlyList<string> allies, bool autoBattle, bool revenge, SceneSimulationData? simulation = null)
    {
        Reset(simulation);
        IsPVPRevenge = revenge;
        RefreshScenarioAndConfig(PVPManager.LEVEL_SKU, PVPManager.DIFFICULTY_LEVEL_SKU, performanceTest: false, autoBattle);
        var opponent = PVPManager.Instance.EnemyInfo;
        if (autoBattle) mEnemiesMgr.createEnemies(PVPManager.Instance.DefenseCreatures.Select(CreatureManager.Instance.getCloned).OfType<CreatureData>());
        else if (opponent is not null) mEnemiesMgr.createEnemies(opponent.Enemies.Values.Select(static creature => creature.clone()));
        if (autoBattle) EnemyAvatar = Avatar.Create(isEnemy: true);
        else if (opponent is not null) EnemyAvatar = Avatar.Create(isEnemy: true, opponent.Avatar, opponent.Nodes);
        __playEnemiesIdleAnim();
        __LoadLevel(allies);
    }

    private void Reset(SceneSimulationData? simulation)
    {
        Simulation = simulation;
        mCurrentState = eGameState.E_WAITING_TO_LOAD;
        mCurrentWaveFromRestart = mExpired = false;
        ForgetCourse();
        mSceneStats.Clear();
        PlayerTurnsTaken = EnemyTurnsTaken = 0;
        BattleEvents = [];
        EscapedCreatures.Clear();
        if (EnemyAvatar != null) EnemyAvatar.Owner.Destroy();
        EnemyAvatar = null;
    }

    /// <summary>A battle may be left or begun anew at any moment, in the middle of a cast too.</summary>
    private void ForgetCourse()
    {
        course = new Course();
        SceneAurasManager.Instance.Clear();
        CharacterHitManager.Instance.reset();
    }

    private void RefreshScenarioAndConfig(string levelSku, string difficultyLevelSku, bool performanceTest, bool autoBattle, string enemies = "")
    {
        Mode = BattleMode.Of(levelSku, difficultyLevelSku, isRehearsal: autoBattle, isSpeedTest: performanceTest);
        // Also in the same place again: an event may have changed its enemies and prizes since.
        CurrentSceneConfig = new SceneConfig(difficultyLevelSku, enemies);
        if (View is null) return;
        SceneOptimiser.SharedInstance.m_IsEnabled = !performanceTest && GlobalConfiguration.SCENE_OPTIMISER_ENABLED;
        if (Mode.Content?.getLevel(levelSku) is not { } level) return;
        var (file, camera) = Mode.Stage(level);
        if (CurrentScenario is { } stage && stage.IsFor(level.Path, file, camera))
        {
            // The last battle there may have been won.
            LightTeam(StonewakeShadersUpdater.ESceneLight.E_SCENE_LIGHT_MODELS);
            return;
        }
        CurrentScenario?.destroy();
        CurrentScenario = new Scenario(level.Path, file, camera);
    }

    private void __createEnemies(bool enemyAvatar, int wave)
    {
        if (enemyAvatar) EnemyAvatar = Avatar.Create(isEnemy: true);
        LoadWave(wave);
    }

    private void __loadBattleEvents()
    {
        if (CurrentSceneConfig?.Difficulty is { EventsGroup: { Length: > 0 } groups })
            BattleEvents = BattleEventsManager.Instance.GetBattleEvents(groups.Split(';'));
    }

    private void __LoadLevel(IReadOnlyList<string>? allies)
    {
        __CreateAllies(allies is { Count: > 0 } ? allies : CreatureManager.Instance.autoSelectFromBase(CurrentSceneConfig!.NumAllies), force: false);
        BeginScript();
        mCreatureMeditationSpell = SpellManager.Instance.getCreatureSpell(GlobalConstants.SPELL_MEDITATION_SKU)?.ReadyFor("amount:1", 0);
        setTimeForCharacterActions(actionSpeed);
    }

    /// <summary>What events have changed holds no longer, and they may happen again.</summary>
    private void BeginScript()
    {
        TargetIsDefeatBoss = IsSpecialDungeon && Mode.HasTurns;
        EnemiesWaveInAnimEnabled = true;
        WaitForNextWaveInput = false;
        foreach (var happening in BattleEvents) happening.Reset();
    }

    /// <summary>The same team as before is only made as new.</summary>
    private void __CreateAllies(IReadOnlyList<string> ids, bool force)
    {
        if (AllyAvatar == null) AllyAvatar = Avatar.Create(isEnemy: false);
        // Some may have changed sides or fled.
        var isSame = !force && mAlliesMgr.Units.Concat(mAlliesMgr.CreaturesDied).Select(static unit => unit.CreatureId).Order().SequenceEqual(ids.Order());
        if (isSame) mAlliesMgr.RefreshAllies();
        else
        {
            mAlliesMgr.removeAllCreatures();
            mAlliesMgr.createAllies(ids);
            SelectedAllies = [.. ids];
        }
        PlaceAnchors();
        __playAlliesIdleAnim();
    }

    /// <summary>The speed test names its own team.</summary>
    private IEnumerable<string> AlliesOfTheWave()
    {
        foreach (var entry in (CurrentSceneConfig?.WaveRecord?.Enemies ?? "").Split(';'))
            if (entry.Split(':') is ["ally", var sku]) yield return sku;
    }

    private void TakeUpRaid(RaidInstance raid)
    {
        RaidEscapeSuccessRate = (int)(RaidsManager.Instance.getRegion(raid.Region)?.EscapeSuccessRate ?? -1);
        var boss = GetBossCreature();
        if (boss != null)
        {
            if (!raid.IsFinished) boss.setLife(raid.getBossLifePerWave(raid.CurrentWave) * boss.TotalLife);
            if (raid.CooldownsPerWave.TryGetValue(raid.CurrentWave, out var cooldowns)) Restore(boss.ActiveSpells, cooldowns, epics: false);
        }
        foreach (var unit in mAlliesMgr.Units)
            if (raid.CreaturesUsed.TryGetValue(unit.CreatureId, out var used)) Restore(unit.ActiveSpells, used.Cooldowns, epics: true);
    }

    /// <summary>Whoever comes back to a raid has the life with which he left. Auras decide how much he can have, so they come first.</summary>
    private void TakeUpWounds()
    {
        if (!IsRaids || RaidsManager.Instance.getRaidInstanceByRaidId(RaidId) is not { } raid) return;
        foreach (var unit in mAlliesMgr.Units)
            if (raid.CreaturesUsed.TryGetValue(unit.CreatureId, out var used)) unit.setLife(used.HP);
    }

    /// <summary>Each number is for the spell at its place.</summary>
    private static void Restore(IReadOnlyList<CreatureActiveSpell> spells, int[] cooldowns, bool epics)
    {
        for (var i = 0; i < Math.Min(spells.Count, cooldowns.Length); i++)
        {
            if (spells[i].IsEpic && !epics) continue;
            spells[i].active();
            spells[i].increaseCooldown(cooldowns[i], overflow: false);
        }
    }

    public void destroy()
    {
        if (IsSimulator) GlobalConfiguration.SPEED_MULTIPLIER = 1;
        CurrentScenario?.destroy();
        CurrentScenario = null;
        CurrentSceneConfig = null;
        mAlliesMgr.removeAllCreatures();
        mEnemiesMgr.removeAllCreatures();
        mScenePerformance.UnloadAll();
        if (hand is not null) TutorialManager.Instance.RemoveHighlight(hand);
        if (View is not null) SceneOptimiser.SharedInstance.ProcessCameraChangeOptimization(false);
        foreach (var thing in (ReadOnlySpan<Component?>)[AllyAvatar, EnemyAvatar, alliesAnchor, enemiesAnchor, attackAllTip, mGOObject, shake])
            if (thing != null) thing.Owner.Destroy();
        AllyAvatar = EnemyAvatar = null;
        if (Current == this) Current = null;
    }
}
