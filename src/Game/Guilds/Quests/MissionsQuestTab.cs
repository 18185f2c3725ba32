using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>The goals. What can be collected comes first.</summary>
public sealed class MissionsQuestTab : Component
{
    private UIScrollList? mScrollList;
    private (int Quest, string? Instance, bool IsRunning)? mShown;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        var shown = (quest.Code, instance?.m_strUniqueID, instance is not null and not { m_eState: GuildsManager.QuestInstanceState.E_QUEST_PENDING });
        if (shown == mShown && mScrollList?.Box.Exists(out var box) == true)
        {
            mScrollList.Filter?.mFilterType.reorder(box);
            return;
        }
        mShown = shown;
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false,
            center: false, canPick: false, UIScrollListFilterClass.idQuestsMissions(quest.Code, instance, shown.Item3));
    }
}
