using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>
/// One quest: what has to be done, who helps and what it pays. Parameters: its id, the place to go back to, and how it is looked at.
/// </summary>
public sealed class PopupGuildQuestDetail : IPopup
{
    /// <summary>How a quest is for whoever looks at it.</summary>
    public enum GuildState
    {
        E_ACTIVE,
        /// <summary>Its price is being put together.</summary>
        E_PURCHASING,
        E_NOT_ACTIVE, E_EXPIRED, E_COMPLETED,
    }

    public enum PopupMode
    {
        NONE,
        /// <summary>The guild has not chosen it: the id is its code.</summary>
        SHOP,
        INSTANCE,
    }

    private const int Collection = 0, About = 1, ToDo = 2, Helpers = 3;

    [Part("HeaderQuest")] private HeaderQuest header = null!;
    [Part("ButtonGroup")] private SceneObject buttons = null!;
    [Part("ButtonContributions")] private SceneObject collectionButton = null!;
    [Part("ContributionQuest")] private ContributionQuestTab contributions = null!;
    [Part("InfoQuest")] private InfoQuestTab info = null!;
    [Part("MissionsQuest")] private MissionsQuestTab missions = null!;
    [Part("ParticipationQuest")] private ParticipationQuestTab participation = null!;
    [Part("MissionsBadge")] private SceneObject missionsBadge = null!;
    [Part("ParticipationBadge")] private SceneObject participationBadge = null!;

    private ButtonGroup mButtonGroup = null!;
    private GuildQuest? mQuest;
    private GuildQuestInstance? mInstance;
    private ManagerGameFlow.eGameState mPrevState = E_GUILDS_MAIN;
    private GuildState mInitialState;

    /// <summary>What lies below has to be drawn anew.</summary>
    private bool mUpdatePopup;

    /// <summary>Something has happened while the player read a message.</summary>
    private bool mMissed;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];

    private GuildState Now => Guilds.GetQuestsPopupState(mInstance?.m_strUniqueID ?? "");

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        if (parts.Length > 1 && Enum.TryParse<ManagerGameFlow.eGameState>(parts[1], out var state)) mPrevState = state;
        if (parts is [_, _, nameof(PopupMode.SHOP)])
            mQuest = GuildsManager.SharedInstance.GetGuildQuestByID(int.TryParse(parts[0], CultureInfo.InvariantCulture, out var code) ? code : 0);
        else configureInstance(parts[0]);
        mButtonGroup = new ButtonGroup(__setTab, buttons, "", autoClickFirst: false);
        __setData();
        mButtonGroup.forceClick(mInitialState switch { GuildState.E_NOT_ACTIVE => About, GuildState.E_PURCHASING => Collection, _ => ToDo });
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, close, mUpdatePopup.ToString());

    public override void update()
    {
        var flow = ManagerGameFlow.getThis();
        if (!flow.CanChangeState || flow.CurrentState != E_QUESTS_DETAIL) return;
        // Something else lay over it when the player was sent away.
        if (Guilds.Kicked && !PopupManager.Instance.exists("DialogGuildConfirmation")) closeAllGuilds();
        else if (mMissed) questsChange([]);
    }

    /// <summary>The guild has just chosen it.</summary>
    public void purchased(string instanceId)
    {
        mUpdatePopup = true;
        configureInstance(instanceId);
        __setData();
    }

    /// <summary>The player has put something in, or somebody else was quicker.</summary>
    public void contributed()
    {
        mUpdatePopup = true;
        __setData();
        if (mInitialState == GuildState.E_ACTIVE) mButtonGroup.forceClick(About);
    }

    /// <summary>The player has seen what his place has brought.</summary>
    public void collected() => refreshData();

    public void refreshData()
    {
        mUpdatePopup = true;
        __setData();
    }

    /// <summary>What the player wanted of the open one is done, or can't be.</summary>
    internal static void closeAndRefresh()
    {
        if (!PopupManager.Instance.get("GuildQuestDetail").Exists(out var open)) return;
        var detail = open.Get<PopupGuildQuestDetail>()!;
        detail.mUpdatePopup = true;
        detail.forceClose();
    }

    internal static void Refresh()
    {
        if (PopupManager.Instance.get<PopupGuildQuestDetail>("GuildQuestDetail").Exists(out var open)) open.refreshData();
    }

    /// <summary>The player has nothing to do with it any more.</summary>
    internal static void closeAllGuilds() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, null, "True", "True");

    /// <summary>Something has happened to the guild's quests.</summary>
    /// <param name="ids">Of the chosen ones that are concerned; none for all.</param>
    public void questsChange(IReadOnlyCollection<string> ids)
    {
        mMissed = PopupManager.Instance.exists("DialogGuildConfirmation");
        if (mQuest is null || mMissed) return;
        mUpdatePopup = true;
        if (mInstance is null)
        {
            if (Guilds.getOpenInstance(mQuest.Code) is not { } chosen || ids.Count > 0 && !ids.Contains(chosen.m_strUniqueID)) return;
            configureInstance(chosen.m_strUniqueID);
            __setData();
            return;
        }
        if (ids.Count > 0 && !ids.Contains(mInstance.m_strUniqueID)) return;
        var (before, now) = (mInitialState, Now);
        __setData();
        if (now != before && (now == GuildState.E_NOT_ACTIVE || now == GuildState.E_EXPIRED && mInstance is not { m_iStartedAt: > 0 }))
        {
            // Whoever has called it off himself is told so.
            if (!Guilds.IsBlocked)
                UIUtils.showGuildConfirmationPopup("TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_FINISHED_TITLE",
                    now == GuildState.E_EXPIRED ? "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_FINISHED_DESC" : "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_CANCELED",
                    "UI/Assets/Icons/cross-red", closeAndRefresh, null);
            return;
        }
        if (before == GuildState.E_PURCHASING && now == GuildState.E_ACTIVE) mButtonGroup.forceClick(About);
    }

    private void configureInstance(string id)
    {
        mInstance = GuildsManager.SharedInstance.GetGuildQuestInstanceByID(id);
        if (mInstance is null) return;
        mQuest = mInstance.Quest;
        ManagerGuilds.seenQuest(id);
    }

    private void __setData()
    {
        if (mQuest is null) return;
        if (mInstance is not null) mInstance = GuildsManager.SharedInstance.GetGuildQuestInstanceByID(mInstance.m_strUniqueID);
        mInitialState = Now;
        collectionButton.SetActive(mInitialState is GuildState.E_PURCHASING or GuildState.E_NOT_ACTIVE);
        missionsBadge.SetActive(mInstance is not null && ManagerGuilds.hasMissionsRewards(mInstance));
        participationBadge.SetActive(mInstance is not null && Guilds.hasRankingReward(mInstance));
        header.configure(mQuest, mInstance);
        contributions.configure(mQuest, mInstance);
        info.configure(mQuest, mInstance);
        missions.configure(mQuest, mInstance);
        participation.configure(mQuest, mInstance);
    }

    private void __setTab(int tab, bool forced)
    {
        UIUtils.setGOVisible(contributions.Owner, tab == Collection);
        UIUtils.setGOVisible(info.Owner, tab == About);
        UIUtils.setGOVisible(missions.Owner, tab == ToDo);
        UIUtils.setGOVisible(participation.Owner, tab == Helpers);
    }
}
