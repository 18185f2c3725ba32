using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Battle.Modes;

/// <summary>A kind of battle: what the server hears of it, where the player goes from it, and what the screen offers meanwhile.
/// A new kind is a class of its own and a line in <see cref="Of"/>.</summary>
public abstract class BattleMode(string levelSku, string difficultyLevelSku)
{
    /// <summary>Finds the kind by the place.</summary>
    /// <param name="isRehearsal">Against the player's own defence, against a beast that remembers nothing, or against whom a developer likes.</param>
    public static BattleMode Of(string levelSku, string difficultyLevelSku, bool isRehearsal = false, bool isSpeedTest = false)
    {
        var dungeons = SpecialDungeonManager.Instance;
        if (isSpeedTest) return new SpeedTestMode(levelSku, difficultyLevelSku);
        if (dungeons.isToT(difficultyLevelSku)) return new TwinTowersMode(levelSku, difficultyLevelSku);
        if (dungeons.isToE(difficultyLevelSku)) return new EndlessStairMode(levelSku, difficultyLevelSku);
        if (dungeons.existsDifficultyLevel(difficultyLevelSku)) return new SpecialDungeonMode(levelSku, difficultyLevelSku);
        if (levelSku == PVPManager.LEVEL_SKU) return isRehearsal ? new DefenceTestMode() : new ArenaMode();
        if (RaidsManager.Instance.existsLevel(levelSku))
            return isRehearsal ? new RaidRehearsalMode(levelSku, difficultyLevelSku) : new RaidMode(levelSku, difficultyLevelSku);
        return isRehearsal ? new TrialMode(levelSku, difficultyLevelSku) : new CampaignMode(levelSku, difficultyLevelSku);
    }

    public string LevelSku => levelSku;
    public string DifficultyLevelSku => difficultyLevelSku;
    public abstract Scene.eGameMode Kind { get; }

    /// <summary>The tables that describe the place.</summary>
    public virtual DungeonContent? Content => DungeonContent.Of(difficultyLevelSku);

    /// <summary>Where auras must work to work here.</summary>
    public virtual int AuraLocation => SceneAurasManager.LOCATION_ALL;

    // What the server hears.

    /// <summary>Tells the server, and calls when it has agreed.</summary>
    public virtual void Begin(bool retry, Action? begun) => begun?.Invoke();

    /// <summary>Tells the server how the battle went. What was won belongs to the player from then on.</summary>
    public virtual void End(BattleReport report, Action? done) => done?.Invoke();

    /// <summary>The player gives up.</summary>
    public virtual void Flee(Scene battle, Action left) => End(BattleReport.OfLost(battle, battle.SelectedAllies), left);

    /// <summary>Errands count what falls.</summary>
    public virtual void CountKill(string sku) { }

    /// <summary>Something lies about for the player to pick up.</summary>
    public virtual bool LeavesGoods => false;

    /// <summary>Who brings down the last boss finds a trunk.</summary>
    public virtual bool BossGuardsTrunk => false;

    // Where the player goes.

    /// <summary>What the flow is asked for when the battle is decided.</summary>
    public virtual Scene.TEnd AfterVictory(Scene battle) => new(true, E_VICTORY, battle.TeamText);

    /// <param name="isError">The battle could not be brought to its end.</param>
    public virtual Scene.TEnd AfterDefeat(Scene battle, bool isError) =>
        new(false, battle.CurrentSceneConfig is { Wave: > 0 } ? E_FAILURE : E_FAILURE_NAV, battle.TeamText);

    /// <summary>The popup with the result.</summary>
    /// <param name="parameter">What <see cref="Scene.TEnd"/> has brought.</param>
    public virtual TPlace Result(Scene battle, bool isVictory, string parameter)
    {
        if (isVictory) return new(E_VICTORY, "VictoryNavNew", parameter + ":victory");
        return OffersSecondTry(battle) ? new(E_FAILURE, "DefeatPrev", parameter) : new(E_FAILURE_NAV, "DefeatNavNew", battle.TeamText + ":defeat");
    }

    /// <summary>Where the player was when the battle began; none if nobody knows.</summary>
    public abstract TPlace? Home { get; }

    /// <summary>Who loses late may pay and fight the same wave again.</summary>
    public virtual bool HasSecondTry => false;

    public bool OffersSecondTry(Scene battle) => HasSecondTry && AfterDefeat(battle, isError: false).Next == E_FAILURE;

    /// <summary>Its prizes are a <see cref="BattleOutcome"/>.</summary>
    public virtual bool PaysAtOnce => false;

    /// <summary>How the battle has ended, as the server was told; none before.</summary>
    public bool? Told { get; protected set; }

    /// <summary>The battle is decided, but the player has not seen its result yet.</summary>
    public virtual void Tell(Scene battle, bool isVictory) { }

    /// <summary>Nothing that happens here counts.</summary>
    public virtual bool IsRehearsal => false;

    /// <summary>The way leads on for ever and never back: a victory opens the next fight, a defeat pays nothing.</summary>
    public virtual bool IsEndless => false;

    // What is different in the fight.

    public virtual bool HasTurns => true;
    public virtual void Prepare(Creature enemy) { }
    public virtual (string File, string Camera) Stage(DungeonContent.TLevel level) => (level.File, level.Cam);

    // What the screen offers.

    public virtual bool HasTimer => false;

    /// <summary>The AI plays from the beginning if the player has left it so.</summary>
    public virtual bool RemembersAutoMode => true;
    public virtual bool IsAlwaysAuto => false;

    /// <summary>Who or what stands at the top.</summary>
    public virtual eHeader Header => eHeader.E_LEVEL;

    /// <summary>The header can be hidden while something else is shown.</summary>
    public virtual bool CanHideHeader => true;

    /// <summary>The number of the level on its way.</summary>
    public virtual int LevelNumber => (Content?.playedLevelNumber(levelSku) ?? 0) + 1;

    /// <summary>What the ribbon calls the place.</summary>
    public virtual string? Title => Content?.getLevel(levelSku) is { } level ? TranslationsManager.Instance.get(level.Name) : null;

    /// <summary>How many spells of the boss, and of those with it, its bar shows.</summary>
    public virtual (int Boss, int Others) ShownSpells => default;

    /// <summary>The name for reports about how battles end.</summary>
    public virtual TrackingStatesManager.eBattleType TrackedAs => TrackingStatesManager.eBattleType.E_CLASSIC;

    public enum eHeader { E_NONE, E_LEVEL, E_OPPONENT, E_OWN_DEFENCE }

    /// <summary>A state of the game, what opens there, and what that is told.</summary>
    public readonly record struct TPlace(ManagerGameFlow.eGameState State, string Name, string Parameters = "");
}

/// <summary>How a battle went.</summary>
/// <param name="Wave">Waves that were begun.</param>
/// <param name="Rewards">None after a battle that was left or is fought again.</param>
/// <param name="Team">Ids of the player's creatures.</param>
/// <param name="Killed">Skus of the enemies.</param>
public sealed record BattleReport(int Wave, bool IsVictory, TRewardPack? Rewards, IReadOnlyList<string> Team, IReadOnlyList<string> Killed)
{
    public static BattleReport OfLost(Scene battle, IReadOnlyList<string> team) =>
        new((battle.CurrentSceneConfig?.Wave ?? 0) + 1, false, null, team, battle.DeadEnemies);
}
