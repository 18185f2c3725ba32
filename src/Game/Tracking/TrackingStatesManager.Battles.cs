/*
 * Measures battles and reports how they go: time stamps and damage totals are gathered while a
 * battle runs, then sent as tracking events when a game state changes, a wave ends or the battle
 * ends. startLoadingBattle and startBattle set the marks from which durations are later counted,
 * so they have to run before SendEndBattleEvents, which picks the raid, PvP or dungeon events by
 * battle type. The damage totals belong to one wave, while the auto-battle mark lasts for the
 * whole battle. PlaceOf and Team turn a difficulty sku and a list of creatures into the values
 * that the events share.
 */
using System.Globalization;

namespace Stonewake.Game.Tracking;

/// <summary>The player's ways between town, map and battles, and how those end.</summary>
public sealed partial class TrackingStatesManager
{
    public enum eGameState { Map, Town, Battle }
    public enum eDungeonSource { Replay, Dungeon, Map }
    public enum eBattleResult { Victory, Lost, Abandoned }

    /// <summary>Seconds for which the creatures must have fought by themselves.</summary>
    private const double AutoBattleCounts = 5;

    /// <summary>Creatures as the record lists them: texts side by side.</summary>
    private readonly record struct Team(string Skus, string Ranks, string Levels, string HeroicRanks, string HeroicStats)
    {
        /// <summary>
        /// Null entries are dropped once, before the texts are joined, so position n means the same
        /// creature in all five texts. The array also keeps the source from being walked again for
        /// each text.
        /// </summary>
        public static Team Of(IEnumerable<CreatureData?> creatures)
        {
            var known = creatures.OfType<CreatureData>().ToArray();
            return new(Join(static creature => creature.Sku), Join(static creature => Text(creature.Rank)), Join(static creature => Text(creature.Level)),
                Join(static creature => Text(creature.HeroicRank)), Join(static creature => creature.HeroicStat));

            string Join(Func<CreatureData, string> value) => string.Join(',', known.Select(value));
        }
    }

    /// <summary>
    /// double.MaxValue stands for "not begun": now minus that value is hugely negative, so the test
    /// against AutoBattleCounts fails without a separate flag.
    /// </summary>
    private double mTimeStampAutoEnabled = double.MaxValue, mLoadingBattleTimeStamp = double.MaxValue, mBattleInitTimeStamp;

    /// <summary>Damage that the player's creatures did and took, and what healed them.</summary>
    public float DamageGet { get; private set; }
    public float DamageReceived { get; private set; }
    public float DamageHealed { get; private set; }

    /// <summary>Where the next battle was begun from.</summary>
    public eDungeonSource DungeonSource { get; set; } = eDungeonSource.Map;

    /// <summary>In milliseconds.</summary>
    public double StartTimeTimeStamp { get; private set; } = double.MaxValue;

    /// <summary>The creatures have fought by themselves for a while in this battle.</summary>
    public bool AutoBattle
    {
        // Switched on at second 100, this is false at 104 and true from 105 on.
        get => TimeUtils.NowDouble - mTimeStampAutoEnabled >= AutoBattleCounts;
        // Switching on again keeps the earliest mark. Switching off within five seconds forgets
        // it, but later the mark stays: on at 100 and off at 103 leaves nothing, on at 100 and off
        // at 107 keeps the battle counted as automatic until startBattle. If it was never on, the
        // difference is negative and switching off changes nothing.
        set
        {
            var now = TimeUtils.NowDouble;
            if (value) mTimeStampAutoEnabled = Math.Min(mTimeStampAutoEnabled, now);
            else if (now - mTimeStampAutoEnabled is >= 0 and < AutoBattleCounts) mTimeStampAutoEnabled = double.MaxValue;
        }
    }

    public void startTime() => StartTimeTimeStamp = TimeUtils.NowDoubleMS;
    public void startLoadingBattle() => mLoadingBattleTimeStamp = TimeUtils.NowDouble;

    /// <summary>
    /// Call it before the first damage or auto-battle change of a battle, because it wipes both.
    /// </summary>
    public void startBattle()
    {
        ForgetDamage();
        mTimeStampAutoEnabled = double.MaxValue;
        // Dropping the fraction can lengthen the reported duration by up to a second: begun at
        // 100.9 and over at 150.2, the battle counts 50 seconds instead of 49.
        mBattleInitTimeStamp = Math.Truncate(TimeUtils.NowDouble);
    }

    /// <summary>
    /// The sign of the amount is ignored, here and in the two methods below, so -30 and 30 both add
    /// 30 and a total only grows until ForgetDamage.
    /// </summary>
    public void addDamageGet(float amount) => DamageGet += Math.Abs(amount);
    public void addDamageReceived(float amount) => DamageReceived += Math.Abs(amount);
    public void addDamageHealed(float amount) => DamageHealed += Math.Abs(amount);

    public void TrackStwkGameState(eGameState origin, eGameState destination, int loadingTime)
    {
        // Without a running loop or a frame counter the whole event is dropped, as there is no
        // frame rate to send.
        if (!mCanTrack || !GameLoop.getThis().Exists(out var loop) || !loop.Get<FPS>().Exists(out var counter)) return;
        Send("STWK_GAME_STATE", ("Origin_State", origin), ("New_State", destination), ("Avg_FPS", counter.Frames), XP, ("Loading_Time", loadingTime));
    }

    public void SendEndBattleEvents(eBattleResult result, eBattleType type)
    {
        if (!mCanTrack) return;
        // Counted from startLoadingBattle, so loading is included, whereas Total_Duration in the
        // dungeon event starts at startBattle.
        var seconds = (int)(TimeUtils.NowDouble - mLoadingBattleTimeStamp);
        switch (type)
        {
            // Raids send no player-mode event, unlike the other two branches.
            case eBattleType.E_RAIDS:
                __TrackRaidBattle(result);
                break;
            case eBattleType.E_PVP:
                __TrackPVPBattle(result);
                TrackCustomPlayerMode(seconds);
                break;
            // Any type without its own case is treated as a dungeon. The scene supplies the units
            // and the difficulty, so this must run while Scene.Current is still the finished
            // battle.
            default:
                if (Scene.Current is not { } battle) break;
                __TrackStwkDungeonOver(battle, result);
                __TrackStwkMonsterUsed(battle);
                TrackCustomPlayerMode(battle.DifficultyLevelSku, seconds);
                break;
        }
    }

    public void TrackStwkWaveOver(eBattleResult result)
    {
        if (!mCanTrack || Scene.Current?.CurrentSceneConfig is not { } config || PlaceOf(config.DifficultyLevelSku) is not { } place) return;
        Send("STWK_WAVE_OVER",
            ("Battle_Result", result), ("Wave_Retry", DungeonSource == eDungeonSource.Replay), ("Difficulty", place.Difficulty),
            ("Region_Name", place.Region), ("Dungeon_Name", place.Level), ("Wave_Number", config.Wave),
            ("Damage_Get", (int)DamageGet), ("Damage_Received", (int)DamageReceived), ("Damage_Healed", (int)DamageHealed), ("Auto_Mode", AutoBattle), Lvl);
        // Cleared only after sending, since the event reads the totals; the next wave then starts
        // from zero. The auto-battle mark is left alone.
        ForgetDamage();
    }

    // How long the player did one thing, in seconds.
    public void TrackCustomPlayerMode(string difficultyLevelSku, int seconds)
    {
        if (!ManagerVEXO.CanTrack) return;
        var campaign = LevelManager.Instance;
        // A sku that the campaign doesn't know is looked up in the special dungeons instead.
        var isCampaign = campaign.existsDifficultyLevel(difficultyLevelSku);
        var level = (isCampaign ? campaign : (DungeonContent)SpecialDungeonManager.Instance).getLevelWithDifficultyLevel(difficultyLevelSku)?.Sku ?? "";
        // The campaign difficulty is shifted to start from 1, so value 2 gives "_diff_3". Special
        // dungeons use 0 and so end in "_diff_1".
        PlayerMode("PvE", $"{level}_diff_{Text((isCampaign ? (int)campaign.DifficultyOf(difficultyLevelSku) : 0) + 1)}", seconds);
    }

    public void TrackCustomPlayerMode(int seconds) => PlayerMode("PvP", $"{PVPManager.Instance.MeInCurrentLeaderboard?.Score ?? 0}", seconds);
    public void TrackCustomPlayerMode(int currentStep, int totalSteps, int seconds) => PlayerMode("Tutorial", $"{currentStep}-{totalSteps}", seconds);
    public void TrackCustomPlayerMode_Building(int seconds) => PlayerMode("Building", "null", seconds);
    public void TrackCustomPlayerMode_Settings(int seconds) => PlayerMode("Settings", "null", seconds);

    /// <summary>
    /// Callers need no check of their own, because the one here covers them. isSuccess is 1 even
    /// for a lost battle: the event measures time spent, not the outcome.
    /// </summary>
    private static void PlayerMode(string mode, string rank, int seconds)
    {
        if (ManagerVEXO.CanTrack) Send("custom.player.mode", ("playingMode", mode), ("rank", rank), ("isSuccess", 1), ("duration", seconds));
    }

    private void ForgetDamage() => DamageGet = DamageReceived = DamageHealed = 0;

    /// <summary>Region, level and a difficulty from 1, in the campaign and in special dungeons.</summary>
    private static (string Region, string Level, int Difficulty)? PlaceOf(string difficultyLevelSku)
    {
        // The campaign is asked first and special dungeons serve as the fallback. The result is
        // null if the level or its region can't be found, and callers must handle that.
        DungeonContent content = LevelManager.Instance.existsDifficultyLevel(difficultyLevelSku) ? LevelManager.Instance : SpecialDungeonManager.Instance;
        return content.getLevelWithDifficultyLevel(difficultyLevelSku) is { } level && content.getRegionWithLevel(level.Sku) is { } region
            ? (region.Sku, level.Sku, Array.IndexOf(level.DifficultyLevels, difficultyLevelSku) + 1) : null;
    }

    private void __TrackStwkDungeonOver(Scene battle, eBattleResult result)
    {
        if (PlaceOf(battle.DifficultyLevelSku) is not { } place) return;
        // Fallen allies are added to the units, so they appear in the team texts and can still be
        // the best creature.
        var units = battle.mAlliesMgr.Units.Concat(battle.DeadAllies).ToArray();
        var (team, best, most) = (Team.Of(units.Select(static unit => unit.Data)), "", 0f);
        foreach (var unit in units)
        {
            Scene.calculateMVPValues(unit.CreatureId, out _, out _, out _, out var score);
            // The comparison is strict: a tie keeps the earlier unit, and a score of 0 never wins.
            // Scores of 40, 70 and 70 name the second unit.
            if (score > most) (best, most) = (unit.TrackingName, score);
        }
        // Tower levels are named by the current tower floor in this event only; the second event
        // gets the plain level sku. The team is looked up by the plain sku in both.
        Tell("STWK_DUNGEON_OVER",
            place.Level.StartsWith("toe_level", StringComparison.Ordinal) ? "toe_level_" + Text(TowerOfEternityManager.Instance.Current) : place.Level);
        Tell("custom.gameplay.dungeonover", place.Level);

        void Tell(string name, string level) => Send(name,
            ("Battle_Result", result), ("Difficulty", place.Difficulty), ("Region_Name", place.Region),
            ("Dungeon_Name", level), ("Source", DungeonSource), ("Fast_Battle", PersistenceManager.Instance.FastBattle),
            ("Team_Selected", PersistenceManager.Instance.getTeamByLevelSku(place.Level)),
            ("Total_Duration", (int)(TimeUtils.NowDouble - mBattleInitTimeStamp)),
            ("Player_Team", team.Skus), ("Player_Stars", team.Ranks), ("Player_Levels", team.Levels),
            ("Player_Purple_Stars", team.HeroicRanks), ("Player_Heroic_stat", team.HeroicStats), Lvl, ("Mvp", NotEmpty(best)));
    }

    private static void __TrackStwkMonsterUsed(Scene battle)
    {
        // Unlike the dungeon event, an unknown place doesn't stop this one: region, difficulty and
        // dungeon are then sent as null.
        var place = PlaceOf(battle.DifficultyLevelSku);
        foreach (var id in battle.SelectedAllies)
        {
            if (CreatureManager.Instance.get(id) is not { } creature) continue;
            var unit = battle.mAlliesMgr.Units.Find(unit => unit.CreatureSku == creature.Sku);
            // Holes whose sku leads to no rune are left out.
            var runes = creature.RuneHoles.Select(static hole => RuneManager.Instance.getRune(hole.RuneSku)?.Sku).OfType<string>().ToArray();
            // HP is a percentage rounded up to steps of five: 33 life of 100 gives 6.6, then 7,
            // then 35. A unit with any life left therefore shows at least 5, and one not found
            // among the units shows 0 and not alive.
            Send("STWK_MOSTER_USED",
                ("Monster_Level", creature.Level), ("Monster_Stars", creature.Rank),
                ("Monsters_Runes", runes.Length > 0 ? string.Join(',', runes) : "NONE"), ("Monster_Alive", unit != null && !unit.IsDead),
                ("HP", unit != null && unit.TotalLife > 0 ? (int)Math.Ceiling(unit.Life * 20 / unit.TotalLife) * 5 : 0),
                ("Monster_Name", creature.TrackingName), ("Monster_Purple_Stars", creature.HeroicRank),
                ("Region_Name", place?.Region), ("Difficulty", place?.Difficulty), ("Dungeon_Name", place?.Level), Lvl);
        }
    }

    private static void __TrackPVPBattle(eBattleResult result)
    {
        var (battle, arena) = (Scene.Current, PVPManager.Instance);
        var isRehearsal = battle is { IsPVPAutoBattle: true };
        var own = Team.Of(battle?.mAlliesMgr.Units.Select(static unit => unit.Data) ?? []);
        // In an auto battle the opponents are the player's own defence creatures. Otherwise they
        // come from the enemy info, and without one the opponent texts have no entries.
        var other = Team.Of(isRehearsal ? arena.DefenseCreatures.Select(CreatureManager.Instance.get) : arena.EnemyInfo?.Enemies.Values ?? []);
        // A victory was told before it is recorded, so the run holds it already.
        var streak = battle is null || result != eBattleResult.Victory ? 0 : arena.SeasonWinStreak;
        SendBoth("STWK_PVP_BATTLE", "custom.gameplay.pvpbattle",
            ("Player_Team", own.Skus), ("Player_Stars", own.Ranks), ("Player_Levels", own.Levels),
            ("Opponent_Team", other.Skus), ("Opponent_Stars", other.Ranks), ("Opponent_Levels", other.Levels),
            ("Player_Purple_Stars", own.HeroicRanks), ("Player_Heroic_stat", own.HeroicStats),
            ("Opponent_Purple_Stars", other.HeroicRanks), ("Opponent_heroic_stats", other.HeroicStats),
            ("Revenge", battle is { IsPVPRevenge: true }), ("Battle_Result", result), ("Win_Streak", streak), Lvl);
    }

    private static void __TrackRaidBattle(eBattleResult result)
    {
        var raids = RaidsManager.Instance;
        if (ManagerGuilds.getThis().Guild is not { } guild || Scene.Current is not { } battle
            || raids.getRegionWithDifficultyLevel(battle.DifficultyLevelSku) is not { } region) return;
        if (raids.getRaidInstanceByRegionId(region.Sku) is not { } raid) return;
        // Waves count from 0 in the config, so the last of three has Wave 2 and becomes 3, which
        // is what TotalWaves is compared with below.
        var wave = (battle.CurrentSceneConfig?.Wave ?? 0) + 1;
        // Progress is in millionths of the raid's total: 250 of 1000 gives 250,000. Test battles
        // report 0, and so does a total of 0, which would otherwise be divided by.
        var progress = battle.IsRaidsBattleTest || raid.TotalDamage == 0 ? 0f : raid.DamageDone * 1_000_000f / raid.TotalDamage;
        // Raid_Beaten needs a victory in the last wave, not just in any wave. Monster_damage is
        // capped before the cast, so 3,000,000,000 is sent as 2,147,483,647 rather than
        // overflowing. The activation time is read as seconds since the Unix epoch and is null
        // when it isn't above 0.
        SendBoth("STWK_RAID_BATTLE", "custom.gameplay.raidbattle",
            [.. DescriptionOf(guild), ("Raid_Region", region.Sku), ("Wave_Number", wave), ("Safe_Mode", battle.IsRaidsBattleTest),
            ("Raid_Beaten", result == eBattleResult.Victory && battle.CurrentSceneConfig?.TotalWaves == wave),
            ("Progression_Made", progress), Lvl, ("Raid_Id", raid.RaidId),
            ("Activation_time", raid.StartTimeTimeStamp > 0 ? DateTime.UnixEpoch.AddSeconds(raid.StartTimeTimeStamp).ToString(CultureInfo.InvariantCulture) : null),
            ("Player_Team", Team.Of(battle.mAlliesMgr.Units.Select(static unit => unit.Data)).Skus),
            ("Monster_damage", (int)Math.Min(raid.DamageDone, int.MaxValue))]);
    }
}
