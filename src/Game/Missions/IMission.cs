using System.Globalization;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

/// <summary>Something that the player is asked to do, and what it pays. How far he is stands in the missions manager, under its sku.</summary>
public sealed class IMission
{
    public enum eMissionType
    {
        E_ACHIEVEMENT,
        /// <summary>Of the day.</summary>
        E_MISSION,
        E_EVENT,
        /// <summary>No mission, only a banner: an event has begun for this player.</summary>
        E_TRIGGERED_EVENT,
        E_QUEST,
        E_BUBBLE,
    }

    private readonly Func<RewardsParser.IOption?, TRewardPack> rewards;
    private readonly DailyMission? daily;
    private readonly int minAvatarLevel;
    private readonly IReadOnlyList<string> regions;

    private IMission(eMissionType type, string sku, MissionGoal goal, MissionCount count, Mission? row, Func<RewardsParser.IOption?, TRewardPack> rewards)
    {
        (MissionType, Sku, Group, Goal, Count, this.rewards) = (type, sku, sku, goal, count, rewards);
        (daily, minAvatarLevel, regions) = (row as DailyMission, row?.MinAvatarLevel ?? 0, row?.Regions ?? []);
    }

    public eMissionType MissionType { get; }
    public string Sku { get; }

    /// <summary>Of an event or a quest: its code, the tab, and the id of the goal.</summary>
    public string[] Parts => Sku.Split('#');

    /// <summary>The id of the goal of a guild quest, by which all of its steps are counted.</summary>
    public string QuestGoal => MissionsManager.TMissionHandler.GoalOf(Sku) ?? "";

    /// <summary>Missions of a group are shown one after the other.</summary>
    public string Group { get; set; }
    public MissionGoal Goal { get; }
    public MissionCount Count { get; }

    /// <summary>The way to where the player can do it.</summary>
    public string Shortcut { get; private init; } = "";
    public bool IsTutorial { get; private init; }
    public int Order { get; private init; }

    /// <summary>What one of it counts in a whole guild quest.</summary>
    public int Weight { get; private init; } = 1;

    /// <summary>To look at: where chance decides, one stands for all that there may be.</summary>
    public TRewardPack Rewards
    {
        get
        {
            if (field is not null) return field;
            field = rewards(new RewardsParser.Option_Expanded());
            field.joinRewardsRuneTypes();
            return field;
        }
    }

    /// <summary>Another pack each time: what was collected keeps the ids of its creatures and runes.</summary>
    public TRewardPack RewardsToCollect => rewards(null);
    public string Text => MissionTexts.Of(Goal, TotalAsInt);
    public int TotalAsInt => Count.CountsOthers ? Missions.OthersOf(this).Count : Count.Total;

    /// <summary>1 when it is done.</summary>
    public float Progress => (float)Missions.getCurrent(Sku) / TotalAsInt;

    /// <summary>The player has what he needs for it.</summary>
    public bool IsActive =>
        AvatarManager.Instance.Level >= minAvatarLevel && regions.All(static region => LevelManager.Instance.getRegion(region)?.CanBePlayed == true);

    /// <summary>The region that it belongs to; empty for most.</summary>
    public string RegionSku => regions is [var first, ..] ? first : "";

    /// <summary>Missions of the day are chosen by the level at which the player began it.</summary>
    public bool FitsAvatarLevel => daily?.IsFor(AvatarManager.Instance.LevelWhenStartedDailyMissions) ?? true;

    private static MissionsManager Missions => MissionsManager.Instance;

    /// <summary>None if its goal cannot be counted.</summary>
    public static IMission? Of(eMissionType type, Mission row)
    {
        if (MissionCount.Of(row.Goal, DefinitionsManager.SharedInstance) is not { } count) return null;
        return new(type, row.Sku, row.Goal, count, row, option => RewardsParser.getRewards(row.Rewards, option))
        {
            Group = row.Group,
            Order = row.Order,
            Shortcut = row.Shortcut,
            IsTutorial = row is Achievement { Tutorial: true } or DailyMission { Tutorial: true },
        };
    }

    /// <summary>A step of what a guild quest asks for. None if its goal cannot be counted.</summary>
    /// <param name="key">Of the quest that the guild has chosen, or only looks at.</param>
    public static IMission? Of(int key, QuestObjective asked, int step)
    {
        var reached = asked.Steps[step];
        var goal = asked.Goal with { Amount = reached.Amount };
        if (MissionCount.Of(goal, DefinitionsManager.SharedInstance) is not { } count) return null;
        return new(eMissionType.E_QUEST, MissionsManager.SkuOf(key, asked, step), goal, count, null, _ => RewardsParser.JSONToList(reached.Prize))
        {
            Group = string.Create(CultureInfo.InvariantCulture, $"{key}#{asked.Tab}#{asked.Id}"),
            Order = step,
            Weight = asked.Weight,
        };
    }

    /// <summary>As a server writes it. None if it has no tab or pays nothing, or if its goal cannot be counted.</summary>
    /// <param name="sku">Where it belongs, its tab and its id, with "#" between them.</param>
    public static IMission? Of(eMissionType type, string sku, JsonNode? goal)
    {
        if (goal is not JsonObject words || words.Text("tab").Length == 0 || words.At("rewards") is not { } goods) return null;
        try
        {
            var wanted = MissionGoal.Read(words);
            return MissionCount.Of(wanted, DefinitionsManager.SharedInstance) is { } count
                ? new(type, sku, wanted, count, null, _ => RewardsParser.JSONToList(goods)) { Shortcut = words.Text("gameLink") }
                : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// <summary>Counts again. What it pays can be collected when the total is reached.</summary>
    public void checkGranted(JsonObject progress, bool track)
    {
        var (total, count) = (TotalAsInt,
            MissionType == eMissionType.E_QUEST ? MissionsManager.TMissionHandler.getProgress(progress, Sku)
                : Count.CountsOthers
                ? Missions.OthersOf(this).Count(static other => Missions.getStatus(other.Sku) == MissionStatus.eStatus.E_COMPLETED)
                : Count.Count(progress, new MissionPlayer()));
        Missions.setCurrent(count, Sku);
        if (count >= total && total > 0)
        {
            Missions.setStatus(MissionStatus.eStatus.E_CAN_BE_GRANTED, Sku);
            if (track && Missions.showInGameNotificationWhenCompleted(this)) this.track();
            if (MissionType == eMissionType.E_QUEST) ManagerGuilds.getThis().onMissionCompleted(Sku);
        }
    }

    public void track()
    {
        var status = Missions.getStatus(Sku);
        if (status == MissionStatus.eStatus.E_IN_PROGRESS) return;
        var action = status == MissionStatus.eStatus.E_COMPLETED ? TrackingStatesManager.eMissionAction.Reward : TrackingStatesManager.eMissionAction.Completed;
        if (MissionType == eMissionType.E_ACHIEVEMENT) TrackingStatesManager.Instance.TrackAchievement(action, Sku, Group, Order);
        else if (MissionType == eMissionType.E_MISSION) TrackingStatesManager.Instance.TrackMission(action, Sku, Group, Order);
        else if (MissionType == eMissionType.E_EVENT) TrackingStatesManager.Instance.TrackLiveEvent(action, Sku);
    }
}

public sealed class MissionStatus
{
    public enum eStatus
    {
        E_IN_PROGRESS,
        /// <summary>Done, and not yet paid.</summary>
        E_CAN_BE_GRANTED,
        E_COMPLETED,
    }

    public int Current { get; set; }
    public eStatus Completed { get; set; }
}

/// <summary>The player of this game, as missions see him.</summary>
internal sealed class MissionPlayer : IMissionPlayer
{
    public int AvatarLevel => AvatarManager.Instance.Level;
    public string House => AvatarManager.Instance.HouseSku;
    public string Guild => ManagerGuilds.getThis().UniverseGuildId;
    public JsonObject Streaks => MissionsManager.Instance.PVEStreakProgress;
    public int ArenaStreak => MissionsManager.Instance.PVPStreakProgress;
    public bool HasWon(string difficultyLevel) => LevelManager.Instance.getPlayed(difficultyLevel);
    public IEnumerable<string> Runes => RuneManager.Instance.Obtained.Values.Select(static rune => rune.Sku);

    public IEnumerable<RuneWearer> Creatures => CreatureManager.Instance.Obtained.items().Select(WearerOf);

    public static RuneWearer WearerOf(CreatureData creature) => new(creature.Class,
        [.. creature.getNonEmptyRunes().Select(RuneManager.Instance.getRune).OfType<TRune>().Select(static rune => (MissionsManager.KindOf(rune), rune.Level))]);
}
