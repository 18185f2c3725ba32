using Stonewake.Rules.Creatures;
using Stonewake.Tests;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Weeks;

/// <summary>Battles in the order in which a plain person takes them: what is new in the odd places, then the story, then what pays best.</summary>
internal sealed class Roads(PlayedGame game, Diary diary, Training training)
{
    /// <summary>How much the team grows before it tries a lost battle again, and how much less it is with each visit.</summary>
    private const int Growth = 12, Impatience = 6;

    /// <summary>So often he tries a battle of the first road in one evening, with other friends each time.</summary>
    private const int Tries = 3;

    private const int StepsAVisit = 3;

    private readonly Dictionary<string, (int Visit, int Strength, int Tries, Team.Choice Choice)> lost = [];
    private readonly Dictionary<string, int> seen = [];
    private readonly HashSet<string> wonPlaces = [];
    private int visit;
    private readonly List<(DungeonContent.TLevel Level, string Difficulty, long Practice, int Strength)> known = [];

    /// <summary>The battle that brings most practice among those that have become easy.</summary>
    private (DungeonContent.TLevel Level, string Difficulty, long Practice, int Strength) Usual =>
        known.Where(battle => !IsTooStrong(battle.Difficulty) && Team.Strength >= battle.Strength + Growth / 3)
            .DefaultIfEmpty(known.MinBy(static battle => battle.Strength)).MaxBy(static battle => battle.Practice);

    private static LevelManager Story => LevelManager.Instance;
    private static SpecialDungeonManager Places => SpecialDungeonManager.Instance;

    public void Walk()
    {
        visit++;
        OddPlaces();
        while (diary.HasTime)
        {
            if (NextOfStory() is { } fresh)
            {
                if (Fight(fresh.Level, fresh.Difficulty, "story") is null) return;
            }
            else if (Open.FirstOrDefault(HasNews) is { } place && Climb(place)) { }
            else if (!diary.HasTime) return;
            else if (Usual is not { Level: not null } usual || Fight(usual.Level, usual.Difficulty, "again") is null) return;
            training.Raise();
        }
    }

    private (DungeonContent.TLevel Level, string Difficulty)? NextOfStory()
    {
        foreach (var asked in New(eDifficultyLevel.E_MEDIUM, static region => region.Sku == FirstWeeks.WantedRegion))
            if (!IsTooStrong(asked.Difficulty)) return asked;
        foreach (var difficulty in Enum.GetValues<eDifficultyLevel>())
            foreach (var next in New(difficulty, static _ => true))
            {
                if (!IsTooStrong(next.Difficulty)) return next;
                diary.Walls.Stop(next.Difficulty, NameOf(next.Level, next.Difficulty), difficulty, diary.Day);
            }
        return null;
    }

    /// <summary>Battles that can be fought and have not been won.</summary>
    private static IEnumerable<(DungeonContent.TLevel Level, string Difficulty)> New(eDifficultyLevel difficulty, Func<DungeonContent.TRegion, bool> isMeant) =>
        Story.InGameRegions.Where(region => region.CanBePlayed && isMeant(region)).SelectMany(static region => region.Levels)
            .Select(level => (Level: level, Difficulty: level.difficultyLevel(difficulty)))
            .Where(stop => stop.Difficulty.Length > 0 && !Story.getPlayed(stop.Difficulty) && Story.levelIsEnabled(stop.Level, difficulty));

    private static string NameOf(DungeonContent.TLevel level, string sku) =>
        $"{TranslationsManager.Instance.get(level.Name)} ({Story.DifficultyOf(sku).ToString()[2..].ToLowerInvariant()})";

    /// <summary>Half of the time at most. What is new comes first, and then where he has not been for longest.</summary>
    private void OddPlaces()
    {
        var open = Open.ToArray();
        foreach (var region in open.Where(HasNews).Concat(open.Where(region => !HasNews(region))))
            for (var steps = 0; steps < StepsAVisit && diary.HasHalfTheTime && Climb(region); steps++) { }
    }

    private IEnumerable<DungeonContent.TRegion> Open =>
        Places.InGameRegions.Where(static region => region.IsUnlocked && AvatarManager.Instance.IsFeatureObtained(region.Group))
            .OrderBy(region => seen.GetValueOrDefault(region.Sku));

    private static bool IsStair(DungeonContent.TRegion region) => region.PrefabDetail == "MapSDDetailInfiniteTower";

    private bool HasNews(DungeonContent.TRegion region) =>
        (IsStair(region) ? TowerOfEternityManager.Instance.CurrentLevel : Places.getLastUnlocked(region)) is { } next
            && (IsStair(region) || !next.Played) && !IsTooStrong(next.DifficultyLevels[0]);

    /// <returns>True if he has won something new, and wants to see what comes behind it.</returns>
    private bool Climb(DungeonContent.TRegion region)
    {
        if (IsStair(region)) TowerOfEternityManager.Instance.askForLevels();
        game.Settle();
        var level = IsStair(region) ? TowerOfEternityManager.Instance.CurrentLevel : Places.getLastUnlocked(region);
        // Who has lost there stays further down until he is stronger.
        while (level is not null && IsTooStrong(level.DifficultyLevels[0])) level = IsStair(region) ? null : Places.getLevel(level.PrevLevel);
        if (level is null || region.PrefabDetail != "MapSDDetailExclusiveDungeon" && !Places.levelIsEnabled(level)) return false;
        seen[region.Sku] = visit;
        var isNew = IsStair(region) || !level.Played;
        return Fight(level, level.DifficultyLevels[0], "odd") == true && isNew;
    }

    /// <summary>Whoever has lost comes back when he has grown. The longer ago it is, the less it takes.</summary>
    private bool IsTooStrong(string difficulty) => lost.TryGetValue(difficulty, out var last) && (IsOnFirstRoad(difficulty)
        ? visit == last.Visit && last.Tries >= Tries
        : Team.Strength < last.Strength + Growth - (visit - last.Visit) * Impatience);

    /// <summary>There he wants to know how the story goes on.</summary>
    private static bool IsOnFirstRoad(string difficulty) =>
        Story.existsDifficultyLevel(difficulty) && Story.DifficultyOf(difficulty) == eDifficultyLevel.E_EASY;

    /// <summary>The same as in a window, without its picture.</summary>
    /// <returns>None if it could not be begun.</returns>
    private bool? Fight(DungeonContent.TLevel level, string sku, string kind)
    {
        var content = DungeonContent.Of(sku)!;
        var place = content.getDifficultyLevel(sku)!;
        var region = content.getRegionWithLevel(level.Sku);
        var choice = lost.TryGetValue(sku, out var last) ? (Team.Choice)(((int)last.Choice + 1) % 3) : Team.Choice.Strongest;
        var team = Team.ForBattle(place.Allies, creature => region?.Filter?.isValid(creature) != false, choice, ElementsIn(content, sku));
        if (team.Count == 0 || !Purse.Pay(place.Price)) return null;
        if (kind == "again" && !diary.IsNewcomer
            && training.Helper is { IsMaxLevel: false } helper && !Team.IsAway(helper) && !team.Contains(helper) && Team.All.Contains(helper))
            team[^1] = helper;
        List<string> ids = team.ConvertAll(static creature => creature.ID);
        var mode = BattleMode.Of(level.Sku, sku);
        mode.Begin(retry: false, null);
        var isFirst = !Story.getPlayed(sku);
        using var battle = game.BeginBattle();
        if (last.Tries > 0) battle.Watcher = Aim.Mark;
        battle.Scene.loadLevel(level.Sku, sku, ids, place.UseEnemyAvatar, new SceneSimulationData(1));
        if (!battle.Run()) throw new InvalidOperationException($"{sku} has no end.");
        var (won, turns) = (battle.End!.Value.Victory, battle.Scene.TurnsTaken);
        if (!won && kind == "story" && diary.Walls.StoodBefore(sku, diary.Day)
            && mode.OffersSecondTry(battle.Scene) && IsClose(battle.Scene) && battle.Scene.CurrentSceneConfig is { Wave: var lostWave } && Purse.Pay($"hc:{PricesManager.Instance.hcLevelRetry}"))
        {
            foreach (var enemy in battle.Scene.DeadEnemies) mode.CountKill(enemy);
            mode.End(new BattleReport(lostWave, false, null, ids, battle.Scene.DeadEnemies), null);
            mode.Begin(retry: true, null);
            if (!battle.RunAgain()) throw new InvalidOperationException($"{sku} has no end.");
            won = battle.End!.Value.Victory;
            turns += battle.Scene.TurnsTaken;
        }
        var practice = Book(battle.Scene, mode, place, team, won);
        game.Settle();
        diary.Fought(kind, won, turns);
        var name = kind == "odd" ? TranslationsManager.Instance.get(region!.Name) : NameOf(level, sku);
        // He changes his team when it has lost.
        Team.Known = diary.IsNewcomer && won ? ids : [];
        if (!won)
        {
            lost[sku] = (visit, Team.Strength, last.Visit == visit ? last.Tries + 1 : 1, choice);
            diary.Lost(name);
            if (kind == "story") diary.Walls.Stop(sku, name, Story.DifficultyOf(sku), diary.Day);
            if (IsOnFirstRoad(sku)) training.Rivals = ElementsIn(content, sku);
        }
        else if (kind == "story" && isFirst)
        {
            diary.Walls.Pass(sku, diary.Day);
            if (IsOnFirstRoad(sku)) training.Rivals = [];
            diary.Won(level, Story.DifficultyOf(sku));
            known.Add((level, sku, practice, Team.Strength));
        }
        else if (kind == "odd" && wonPlaces.Add($"{sku} {mode.LevelNumber}")) diary.Climbed(name);
        return won;
    }

    /// <summary>Whoever pays for another try wants to have a chance.</summary>
    private static bool IsClose(Scene battle) => battle.Units(enemies: true) is var enemies
        && enemies.Sum(static enemy => enemy.Life) <= enemies.Sum(static enemy => enemy.TotalLife) / 2;

    private static string[] ElementsIn(DungeonContent content, string battle) =>
        [.. content.getWaves(battle)
            .SelectMany(static wave => Enemies.Skus(wave.Enemies))
            .Select(static sku => DefinitionsManager.SharedInstance.Table<CreatureRow>()[sku]?.Element ?? "")];

    /// <summary>What the battle's screens do at its end.</summary>
    /// <returns>The practice of each creature.</returns>
    private static long Book(Scene scene, BattleMode mode, DungeonContent.TDifficultyLevel place, List<CreatureData> team, bool won)
    {
        foreach (var price in RewardsParser.getRewards(place.Price).Rewards)
            MissionsManager.Instance.incSpendCurrencyDungeonPVE(place.Sku, price.Type.ToString(), price.Amount);
        foreach (var enemy in scene.DeadEnemies) mode.CountKill(enemy);
        if (mode.IsEndless && !won) mode.End(BattleReport.OfLost(scene, scene.SelectedAllies), null);
        if (place.Rewards.Length == 0 || mode.IsEndless && !won) return 0;
        var wave = (scene.CurrentSceneConfig?.Wave ?? 0) + 1;
        var loot = RewardsParser.getRewards(place.Rewards, won ? new RewardsParser.Option_Victory() : new RewardsParser.Option_Wave(wave));
        mode.End(new BattleReport(wave, won, loot, team.ConvertAll(static creature => creature.ID), scene.DeadEnemies), null);
        foreach (var prize in loot.Rewards)
        {
            MissionsManager.Instance.obtainCurrencyDungeon(place.Sku, prize.CurrencyName, prize.Amount);
            if (prize is TSingleReward_Rune rune) MissionsManager.Instance.obtainRuneDungeon(rune.Sku, place.Sku);
        }
        loot.getXPReward(out var forCreatures, out var forPlayer, team.Count + 1);
        foreach (var creature in team) creature.incXP(forCreatures, static () => { });
        AvatarManager.Instance.incXP(TrackingStatesManager.eWhere.Dungeon,
            (int)forPlayer - loot.maxAmountByRewardType(TSingleReward.eRewardType.xpAvatar), static () => { });
        return forCreatures;
    }
}
