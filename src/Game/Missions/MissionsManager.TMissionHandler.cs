using Stonewake.Rules.Missions;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Missions;

public sealed partial class MissionsManager
{
    /// <summary>Missions that are counted together, and what has been counted for them.</summary>
    public sealed class TMissionHandler
    {
        private readonly IMission[] all;

        public TMissionHandler(IEnumerable<IMission?> missions)
        {
            all = [.. missions.OfType<IMission>()];
            foreach (var group in all.GroupBy(static mission => mission.Group)) Missions[group.Key] = [.. group.OrderBy(static mission => mission.Order)];
        }

        /// <summary>By their groups, in the order of the table.</summary>
        public OrderedDictionary<string, List<IMission>> Missions { get; } = [];
        public IReadOnlyList<IMission> All => all;
        public JsonObject Progress { get; set; } = [];

        /// <summary>Something has happened.</summary>
        public void Count(in Progress progress)
        {
            progress.AddTo(Progress);
            foreach (var mission in all)
                if (mission.Count.meetRequirements(progress)) Check(mission, true);
        }

        public void setGranted(string type)
        {
            foreach (var mission in all)
                if (mission.Goal.Type == type) Check(mission, true);
        }

        /// <summary>Counts all of them again.</summary>
        public void setAllGranted(bool track)
        {
            foreach (var mission in all) Check(mission, track);
        }

        /// <summary>The same, also for those that were ready. What the player had once is enough, unless more is asked for now.</summary>
        public void CountAnew()
        {
            foreach (var mission in all)
                if (Instance.getStatus(mission.Sku) == E_CAN_BE_GRANTED
                    && !(mission.Goal.IsOfHaving && Instance.getCurrent(mission.Sku) >= mission.TotalAsInt)) Instance.resetStatus(mission.Sku);
            setAllGranted(true);
        }

        public void reset()
        {
            Progress = [];
            foreach (var mission in all) Instance.resetStatus(mission.Sku);
        }

        /// <param name="state">"progress", the skus of what is "completed", and of what was "ready" when the player gave away what it asked for.</param>
        public void loadPersistence(JsonObject? state)
        {
            reset();
            Progress = (JsonObject?)state.Members("progress")?.DeepClone() ?? [];
            foreach (var sku in state.Items("completed") ?? []) Instance.setStatus(E_COMPLETED, sku.AsText());
            foreach (var sku in state.Items("ready") ?? []) Instance.setStatus(E_CAN_BE_GRANTED, sku.AsText());
        }

        /// <summary>The goal in the sku of a guild quest's mission; none in any other.</summary>
        public static string? GoalOf(string sku) => sku.Split('#') is [_, _, var last] && last.Split('_') is [var goal, _] ? goal : null;

        /// <summary>How far a goal of a guild quest is. All of its steps share the count.</summary>
        public static int getProgress(JsonObject tree, string sku) => GoalOf(sku) is { } goal ? tree.Int(goal) : 0;

        /// <summary>The player has done something for a guild quest.</summary>
        public void incProgress(string sku, int amount)
        {
            ManagerGuilds.getThis().onMissionProgressIncrement(sku);
            if (GoalOf(sku) is not { } goal) return;
            Progress[goal] = Progress.Int(goal) + amount;
            ManagerGuilds.getThis().addScoreForMission(sku, amount);
            setAllGranted(true);
        }

        /// <summary>It has to be done anew.</summary>
        public void zeroProgress(string sku)
        {
            if (GoalOf(sku) is not { } goal) return;
            ManagerGuilds.getThis().zeroScoreForMission(sku);
            Progress[goal] = 0;
            setAllGranted(true);
        }

        private void Check(IMission mission, bool track)
        {
            if (Instance.getStatus(mission.Sku) == E_IN_PROGRESS) mission.checkGranted(Progress, track);
        }
    }
}
