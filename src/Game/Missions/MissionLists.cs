using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Missions;

public static class MissionLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>Missions of the day, or achievements of one region; those that belong to none have an empty one.</summary>
        public static UIScrollListFilterClass idAchievementsMissions(bool isMissions, string currentRegion) =>
            new(new UIScrollListFilterTypeAchievementsMissions(isMissions, currentRegion));

        /// <summary>All steps of the chain to which a mission belongs.</summary>
        public static UIScrollListFilterClass idMissions(string missionSku) => new(new UIScrollListFilterTypeMissions(missionSku));

        /// <summary>What a guild quest asks for.</summary>
        /// <param name="instance">The one that the guild has chosen, if it has.</param>
        /// <param name="isRunning">It has begun, or is over.</param>
        public static UIScrollListFilterClass idQuestsMissions(int questCode, GuildQuestInstance? instance, bool isRunning) =>
            new(new UIScrollListFilterTypeMissionsQuests(questCode, instance?.Key, isRunning));
    }
}

/// <summary>Missions of which one stands for each group: first what can be collected, then what is under way, then what is done.</summary>
public abstract class MissionFilter(string templates) : IUIScrollListFilterType
{
    protected abstract IEnumerable<IMission> Of(MissionStatus.eStatus status);

    /// <summary>The end of the name of a template.</summary>
    protected virtual string FaceOf(MissionStatus.eStatus status) => status switch
    {
        E_IN_PROGRESS => "InProgress",
        E_CAN_BE_GRANTED => "Completed",
        _ => "Collected"
    };

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var mission in Shown())
        {
            // Whoever has collected something meanwhile has got all the others with it.
            if (IsLoaded) yield break;
            box.add(Make(box, mission));
            yield return null;
        }
    }

    /// <summary>Each group keeps its element, which moves to its new place and gets a new face if it needs one.</summary>
    public override bool reorder(ScrollBox box)
    {
        var shown = Shown();
        var positions = new Dictionary<SceneObject, int>();
        foreach (var item in ItemsOf(box).OfType<IScreenMissionsItem>().ToArray())
        {
            var place = shown.FindIndex(mission => mission.Group == item.Mission.Group);
            if (place < 0) continue;
            var element = item.Owner;
            if (item.Mission != shown[place] || item.ShownStatus != MissionsManager.Instance.getStatus(item.Id))
                box.swap(element, element = Make(box, shown[place]));
            else item.translate();
            positions[element] = place;
        }
        for (var place = 0; place < shown.Count; place++)
        {
            if (positions.ContainsValue(place)) continue;
            var element = Make(box, shown[place]);
            box.add(element);
            positions[element] = place;
        }
        box.reorder(positions);
        IsLoaded = true;
        return true;
    }

    private SceneObject Make(ScrollBox box, IMission mission)
    {
        var item = box.Content.Make<IScreenMissionsItem>(templates + FaceOf(MissionsManager.Instance.getStatus(mission.Sku)));
        item.configure(mission);
        return item.Owner;
    }

    private List<IMission> Shown() => [.. Of(E_CAN_BE_GRANTED)
        .Concat(Of(E_IN_PROGRESS)
            .OrderByDescending(static mission => mission.Progress)
            .ThenBy(static mission => mission.TotalAsInt)
            .ThenBy(static mission => mission.Sku, StringComparer.Ordinal))
        .Concat(Of(E_COMPLETED)).DistinctBy(static mission => mission.Group)];
}

public sealed class UIScrollListFilterTypeAchievementsMissions(bool isMissions, string region)
    : MissionFilter("UI/Screens/ScreenMissions Items/ScreenMissionsItem")
{
    protected override IEnumerable<IMission> Of(MissionStatus.eStatus status) =>
        isMissions ? MissionsManager.Instance.getMissions(status, region, false) : MissionsManager.Instance.getAchievements(status, region, false, false);
}

public sealed class UIScrollListFilterTypeMissionsQuests(int questCode, int? instanceKey, bool isRunning) : MissionFilter("UI/Popups/PopupGuildQuestDetail Items/Item")
{
    protected override IEnumerable<IMission> Of(MissionStatus.eStatus status) => instanceKey is { } key
        ? MissionsManager.Instance.getInstanceQuests(status, key)
        : MissionsManager.Instance.getShopQuests(status, questCode);
    protected override string FaceOf(MissionStatus.eStatus status) => isRunning ? base.FaceOf(status) : "NotStarted";
}

public sealed class UIScrollListFilterTypeMissions(string missionSku) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var current = false;
        foreach (var mission in MissionsManager.Instance.get(missionSku) ?? [])
        {
            var kind = mission.Progress >= 1 ? "Completed" : current ? "Pendant" : "Current";
            current |= kind == "Current";
            var item = box.Content.Make<PopupMissionDetailItem>("UI/Popups/PopupMissionDetail Items/PopupMissionDetailItem" + kind);
            item.configure(mission);
            box.add(item.Owner);
            yield return null;
        }
    }
}
