/*
 * Lists the guild quests of one kind at a time as cards below a group of tabs, and opens the
 * details of a card when its info button is tapped. Pressing a tab stores its kind and rebuilds
 * the list; the list's filter picks and sorts the quests and gives each to a card. The card's
 * configure fills in what belongs to the quest itself, then translate adds the texts and whether
 * it is running, asked anew from ManagerGuilds. Changes reported through questsChange redraw the
 * list and are remembered until closing, so that the state below hears of them.
 */
using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>All quests that the guild could undertake, kind by kind.</summary>
public sealed class PopupGuildQuestShop : IPopup
{
    [Part("ButtonGroup")] private SceneObject tabs = null!;
    [Part("EmptyStateMessage")] private SceneObject nothing = null!;

    private UIScrollList? mScrollList;
    private eQuestType mCurrentQuestType;

    /// <summary>The hall below has to be drawn anew.</summary>
    private bool mUpdateParent;

    /// <summary>
    /// The group's own first click is switched off, so the forced click on tab 0 builds the first
    /// list. The tab's number is cast straight to eQuestType, so the tabs must stand in the order
    /// of its values.
    /// </summary>
    public override void configure(string parameters) => new ButtonGroup((tab, _) =>
    {
        mCurrentQuestType = (eQuestType)tab;
        refresh();
    }, tabs, "", autoClickFirst: false).forceClick(0);

    public override void forceClose() =>
        ManagerGameFlow.getThis().changeState(ScreenManager.Instance.exists("Guilds") ? E_GUILDS_MAIN : E_CITY_BUILDING, close, mUpdateParent.ToString());

    /// <summary>Something has happened to the guild's quests.</summary>
    public void questsChange(IReadOnlyCollection<string> ids)
    {
        mUpdateParent = true;
        refresh();
    }

    public void refresh()
    {
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true, center: false, canPick: false,
            UIScrollListFilterClass.idGuildQuestShop(mCurrentQuestType));
        // The number of cards is known only after loading, so the message for an empty list has to
        // wait for this callback.
        mScrollList.setCallbackLoaded(() => nothing.SetActive(mScrollList.Count == 0));
    }
}

/// <summary>A quest that can be chosen, or has been.</summary>
public sealed class PopupGuildQuestShopItem : IScrollBoxItem
{
    [Part("Face")] private ImageView face = null!;
    [Part("QuestImage")] private ImageView picture = null!;
    [Part("QuestName")] private TextView questName = null!;
    [Part("TextDuration")] private TextView duration = null!;
    [Part("QuestGuildLevel")] private SceneObject needsLevel = null!;
    [Part("TextGuildLevel")] private TextView level = null!;
    [Part("Closed")] private SceneObject closed = null!;
    [Part("QuestParticipants")] private SceneObject needsPeople = null!;
    [Part("TextParticipants")] private TextView people = null!;
    [Part("QuestEvent")] private SceneObject limited = null!;
    [Part("InfoActive")] private TextView info = null!;
    [Part("ActiveBorder")] private SceneObject border = null!;
    [Part("RewardsIcons")] private SceneObject rewards = null!;

    /// <summary>
    /// Set by configure, which must run before Id, translate or a tap, since they all read it.
    /// </summary>
    private GuildQuest mGameQuest = null!;

    public override string Id => mGameQuest.Code.ToString(CultureInfo.InvariantCulture);

    public void configure(GuildQuest quest)
    {
        mGameQuest = quest;
        (picture.Sprite, face.Sprite) = (QuestLook.getGuildShopImageByType(quest.Type), QuestLook.Frame(quest));
        needsLevel.SetActive(quest.GuildLevel > 0);
        // A quest for level 5 is closed to a guild of level 4 and open from level 5 on.
        closed.SetActive(quest.GuildLevel > ManagerGuilds.getThis().getUserGuildLevel());
        needsPeople.SetActive(quest.MinMembers > 0);
        limited.SetActive(quest.IsLimited);
        QuestLook.AllRewardsOf(quest)
            .addLoot(rewards, RewardsParser.eUIType.E_GRID);
        // Without amounts, since nobody gets all of it.
        foreach (var prize in rewards.Node.Children)
            if (prize.Owner.FindBelow("Amount").Exists(out var amount)) amount.SetActive(false);
        translate();
    }

    public override void translate()
    {
        var (guilds, texts) = (ManagerGuilds.getThis(), TranslationsManager.Instance);
        var (open, times) = (guilds.getOpenInstance(mGameQuest.Code), guilds.getShopQuestFinishedByShopQuestId(mGameQuest.Code));
        border.SetActive(open is not null);
        UIUtils.setText(questName, QuestLook.getEventDIsplayName(mGameQuest));
        UIUtils.setText(duration, TimeUtils.getShortTime(mGameQuest.SecondsToComplete));
        UIUtils.setText(level, $"{texts.get("TID_LEVEL2")} {mGameQuest.GuildLevel.ToString(CultureInfo.InvariantCulture)}");
        UIUtils.setText(people, mGameQuest.MinMembers.ToString(CultureInfo.InvariantCulture));
        // A running quest shows its progress even if it was completed before; the cast drops any
        // fraction, so 45.9 appears as 45. With neither, the empty text clears what stood there.
        UIUtils.setText(info, open is not null ? texts.get("TID_GUILDS_QUESTS_RUNNING", ((int)guilds.getTotalProgressByQuestId(open)).ToString(CultureInfo.InvariantCulture))
            : times > 0 ? texts.get("TID_GUILDS_QUESTS_TIMES_COMPLETED", times.ToString(CultureInfo.InvariantCulture)) : "");
    }

    [Tap("ButtonInfo")]
    private void __infoPressed()
    {
        // Asked at the moment of the tap, not taken from the drawn card. The last parameter tells
        // the detail state which id it gets: that of the running instance, or the quest's code.
        if (ManagerGuilds.getThis().getOpenInstance(mGameQuest.Code) is { } open) ManagerGameFlow.getThis().changeState(E_QUESTS_DETAIL, null, open.m_strUniqueID, "INSTANCE");
        else ManagerGameFlow.getThis().changeState(E_QUESTS_DETAIL, null, Id, "SHOP");
    }
}
