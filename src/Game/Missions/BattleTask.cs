using Stonewake.Engine.Ui;

namespace Stonewake.Game.Missions;

/// <summary>The current task of the first weeks beside a battle: how far it is, and on a tap all that it asks for and its prize.</summary>
public sealed class BattleTask : Component
{
    [Part("BubbleTaskItem")] private ListBubbleTaskItem mBubbleTaskItem = null!;
    [Part("BubbleTaskCount")] private TextView count = null!;
    [Part("BubbleTaskDone")] private SceneObject done = null!;

    private MissionsManager.TBubbleTask? task;
    private int shown = -1;

    private static MissionsManager Missions => MissionsManager.Instance;

    protected override void OnCreated()
    {
        Owner.SetActive(Missions.getCurrentBubbleTask() is not null && TutorialManager.Instance.IsMainTutorialComplete());
        mBubbleTaskItem.Owner.SetActive(false);
    }

    protected override void OnFrame()
    {
        // Whose prize is taken makes room for the next one.
        if (Missions.getCurrentBubbleTask() is not { } current)
        {
            Owner.SetActive(false);
            return;
        }
        // It would look out from behind a result.
        if (PopupManager.Instance.PopupsOpen) mBubbleTaskItem.Owner.SetActive(false);
        var sum = 0;
        foreach (var mission in Missions.getBubbleMissionsByTaskSku(current.Sku)) sum += Missions.getCurrent(mission.Sku);
        if (sum != shown || current != task) updateBubbleTaskBattleInfo(current, sum);
    }

    private void updateBubbleTaskBattleInfo(MissionsManager.TBubbleTask current, int sum)
    {
        (task, shown) = (current, sum);
        var open = Missions.CurrentMissionOf(task.Sku);
        done.SetActive(open is null);
        UIUtils.setText(count, open is null ? "" : $"{UIUtils.formatWhole(Missions.getCurrent(open.Sku))}/{UIUtils.formatWhole(open.TotalAsInt)}");
        mBubbleTaskItem.setUp(task, isInBattle: true);
    }

    [Tap("BubbleTaskButton")] private void __showBubbleTaskInfo() => mBubbleTaskItem.Owner.SetActive(!mBubbleTaskItem.Owner.ActiveSelf);
}
