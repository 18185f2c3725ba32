using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.Quests.GuildQuestInstance.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>
/// One quest: what has to be done, who helps and what it pays. Parameters: its id, the place to go back to, and "SHOP" for one that is not chosen yet.
/// </summary>
public sealed class PopupGuildQuestDetail : IPopup
{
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

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        if (parts.Length > 1 && Enum.TryParse<ManagerGameFlow.eGameState>(parts[1], out var state)) mPrevState = state;
        mInstance = parts is [_, _, "SHOP"] ? null : Guilds.GetGuildQuestInstanceByID(parts[0]);
        if (mInstance is not null) ManagerGuilds.seenQuest(mInstance.Id);
        mQuest = mInstance?.Quest ?? Guilds.GetGuildQuestByID(int.TryParse(parts[0], CultureInfo.InvariantCulture, out var code) ? code : 0);
        mButtonGroup = new ButtonGroup(__setTab, buttons, "", autoClickFirst: false);
        refresh();
        mButtonGroup.forceClick(mInstance?.State switch { null or CANCELLED => About, PENDING => Collection, _ => ToDo });
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, close);

    /// <summary>What the player wanted of the open one is done, or can't be.</summary>
    internal static void closeAndRefresh()
    {
        if (PopupManager.Instance.get("GuildQuestDetail").Exists(out var open)) open.Get<PopupGuildQuestDetail>()!.forceClose();
    }

    /// <summary>The player has nothing to do with it any more.</summary>
    internal static void closeAllGuilds() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, null, "True", "True");

    /// <summary>Something has happened to the guild's quests.</summary>
    public void questsChange()
    {
        if (mQuest is null) return;
        var before = mInstance;
        mInstance = before is null ? Guilds.getOpenInstance(mQuest) : Guilds.GetGuildQuestInstanceByID(before.Id);
        var collected = before is { State: PENDING } && mInstance is null or { State: CANCELLED or EXPIRED };
        refresh();
        if (before?.State == PENDING && mInstance?.State == STARTED) mButtonGroup.forceClick(About);
        if (before is null && mInstance is not null) ManagerGuilds.seenQuest(mInstance.Id);
        if (collected && !Guilds.IsBlocked)
            UIUtils.showGuildConfirmationPopup("TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_FINISHED_TITLE",
                mInstance?.State == EXPIRED ? "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_FINISHED_DESC" : "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_CANCELED",
                "UI/Assets/Icons/cross-red", forceClose, null);
        else if (before is not null && mInstance is null) forceClose();
    }

    private void refresh()
    {
        if (mQuest is null) return;
        collectionButton.SetActive(mInstance is null or { State: PENDING or CANCELLED });
        missionsBadge.SetActive(mInstance?.HasMissionsRewards == true);
        participationBadge.SetActive(mInstance?.HasPlaceReward == true);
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
