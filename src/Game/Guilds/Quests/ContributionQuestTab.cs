using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>What the members put together before it begins.</summary>
public sealed class ContributionQuestTab : Component
{
    [Part("CurrencyIcon")] private SceneObject icon = null!;
    [Part("CurrencyAmount")] private TextView missing = null!;
    [Part("Total")] private TextView total = null!;
    [Part("OpenedBy")] private TextView openedBy = null!;
    [Part("OpeningPrice")] private SceneObject openingPrice = null!;
    [Part("ButtonCancelQuest")] private PriceButton cancel = null!;
    [Part("CancelQuest")] private SceneObject note = null!;
    [Part("NoGivers")] private SceneObject noGivers = null!;

    private UIScrollList? mScrollList;
    private GuildQuestInstance? mInstance;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        mInstance = instance;
        var (isOpen, guilds, texts, price) = (instance?.m_eState == E_QUEST_PENDING, ManagerGuilds.getThis(), TranslationsManager.Instance,
            TSingleReward.createReward(quest.ActivationPrice.Currency, quest.ActivationPrice.Amount)!);
        var given = isOpen ? guilds.getContributionsByQuestId(instance!.m_strUniqueID) : [];
        var opener = isOpen ? guilds.getLeadContributionIdByQuestId(instance!.m_strUniqueID) : "";
        price.loadIconInGO(icon);
        UIUtils.setText(missing, UIUtils.formatWhole(isOpen ? QuestLook.Missing(instance!) : price.Amount));
        UIUtils.setText(total, isOpen ? texts.get("TID_GUILDS_CONTRIBUTION_X_OF_Y",
            UIUtils.formatWhole(guilds.getTotalContributions(instance!.m_strUniqueID)), UIUtils.formatWhole(price.Amount)) : "");
        UIUtils.setText(openedBy,
            isOpen
                ? texts.get("TID_GUILDS_QUESTS_CONTRIBUTION_OPEN", QuestLook.NameOf(opener), QuestLook.RoleOf(opener))
                : texts.get("TID_GUILDS_QUESTS_CONTRIBUTION_DESC", price.translatedText()));
        openingPrice.SetActive(isOpen);
        new TRewardPack([TSingleReward.createReward(quest.PurchasePrice.Currency, quest.PurchasePrice.Amount)!])
            .addLoot(openingPrice, RewardsParser.eUIType.E_INLINE);
        cancel.Owner.SetActive(isOpen && ManagerGuilds.getThis().IsLeaderOrOfficer);
        cancel.setUp(new TRewardPack([TSingleReward.createReward(quest.CancelPrice.Currency, quest.CancelPrice.Amount)!]), __cancelPressed);
        note.SetActive(isOpen);
        noGivers.SetActive(isOpen && given.Count == 0);
        // Others give all the time, and whoever reads the list stays where he is.
        var place = mScrollList?.ScrollPosition ?? 0;
        mScrollList?.clean();
        var list = mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false, canPick: false, "", "Givers",
            UIScrollListFilterClass.idGuildQuestContributors(given));
        if (place > 0) list.setCallbackLoaded(() => list.scrollTo(place));
    }

    private void __cancelPressed() => UIUtils.showGuildConfirmationPopup("TID_GUILDS_QUESTS_ACTIVE_CANCEL_QUEST",
        "TID_GUILDS_QUESTS_DIALOG_CONFIRMATION_PURCHASE", "UI/Assets/Icons/warning-big",
        () => ManagerGuilds.getThis().questCancel(mInstance!.m_strUniqueID,
            static () => UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_ACTION_TITLE",
                "TID_GUILDS_QUESTS_DIALOG_CANCEL_DESC", "UI/Assets/Icons/call-green", PopupGuildQuestDetail.closeAndRefresh, null),
            __cancelError),
        null, null);

    private static void __cancelError(ManagerGuilds.eError error)
    {
        if (error is E_409_CONFLICT) QuestFailure.Tell(error, "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_FINISHED", PopupGuildQuestDetail.Refresh, "TID_POPUP_PERFORM_AN_ACTION");
        else QuestFailure.Tell(error, error is E_410_GONE ? "TID_GUILDS_QUESTS_DIALOG_CANCELED" : QuestFailure.General, PopupGuildQuestDetail.closeAndRefresh);
    }
}
