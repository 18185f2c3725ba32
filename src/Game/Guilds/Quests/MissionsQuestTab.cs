using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.Quests.GuildQuestInstance.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>The goals. What can be collected comes first.</summary>
public sealed class MissionsQuestTab : Component
{
    private UIScrollList? mScrollList;
    private (string Id, bool IsRunning) mShown;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        var id = instance?.Id ?? quest.Code.ToString(CultureInfo.InvariantCulture);
        var shown = (id, instance is not null and not { State: PENDING });
        if (instance is null) MissionsManager.Instance.addQuestGoals(id, quest, null);
        if (shown == mShown && mScrollList?.Box.Exists(out var box) == true)
        {
            mScrollList.Filter?.Content.reorder(box);
            return;
        }
        mShown = shown;
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false,
            center: false, canPick: false, UIScrollListFilterClass.idQuestMissions(id, mShown.IsRunning));
    }
}
