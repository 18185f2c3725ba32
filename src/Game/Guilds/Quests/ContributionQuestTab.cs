using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;
using static Stonewake.Game.Guilds.Quests.GuildQuestInstance.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>What the members put together before it begins.</summary>
public sealed class ContributionQuestTab : Component
{
    [Part("CurrencyIcon")] private SceneObject icon = null!;
    [Part("CurrencyAmount")] private TextView missing = null!;
    [Part("OpenedBy")] private TextView openedBy = null!;
    [Part("ButtonCancelQuest")] private PriceButton cancel = null!;
    [Part("CancelQuest")] private SceneObject note = null!;
    [Part("NoGivers")] private SceneObject noGivers = null!;

    private UIScrollList? mScrollList;
    private GuildQuestInstance? mInstance;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        mInstance = instance;
        var (isOpen, texts, price) = (instance?.State == PENDING, TranslationsManager.Instance,
            TSingleReward.createReward(quest.Activation.Currency, quest.Activation.Amount)!);
        price.loadIconInGO(icon);
        UIUtils.setText(missing, UIUtils.formatWhole(isOpen ? instance!.Missing : quest.Activation.Amount));
        UIUtils.setText(openedBy,
            isOpen
                ? texts.get("TID_GUILDS_QUEST_OPENED_BY", QuestLook.NameOf(instance!.PurchasedBy))
                : texts.get("TID_GUILDS_QUESTS_CONTRIBUTION_DESC", price.translatedText()));
        cancel.Owner.SetActive(isOpen && ManagerGuilds.getThis().IsLeaderOrOfficer);
        cancel.setUp(new TRewardPack([TSingleReward.createReward(quest.Cancel.Currency, quest.Cancel.Amount)!]), __cancelPressed);
        note.SetActive(isOpen);
        noGivers.SetActive(isOpen && instance!.Contributions.Count == 0);
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false, canPick: false, "", "Givers",
            new UIScrollListFilterClass(
                new UIScrollListFilterTypeGuildRows<HelperRow, (int Index, (string UserId, long Amount) Item)>(
                    "UI/Popups/PopupGuildQuestDetail Items/HelperRow",
                    isOpen ? instance!.Contributions.Index() : [],
                    (row, giver) => row.configure(giver.Index + 1, giver.Item.UserId, giver.Item.Amount, price))));
    }

    private void __cancelPressed() => UIUtils.showGuildConfirmationPopup("TID_GUILDS_QUESTS_ACTIVE_CANCEL_QUEST",
        "TID_GUILDS_QUESTS_DIALOG_CONFIRMATION_PURCHASE", "UI/Assets/Icons/warning-big",
        () => ManagerGuilds.getThis().questCancel(mInstance!,
            static () => UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_ACTION_TITLE",
                "TID_GUILDS_QUESTS_DIALOG_CANCEL_DESC", "UI/Assets/Icons/call-green", PopupGuildQuestDetail.closeAndRefresh, null),
            __cancelError),
        null, null);

    private static void __cancelError(ManagerGuilds.eError error)
    {
        if (error is E_409_CONFLICT) QuestFailure.Tell("TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_FINISHED", null, "TID_POPUP_PERFORM_AN_ACTION");
        else QuestFailure.Tell(error is E_410_GONE ? "TID_GUILDS_QUESTS_DIALOG_CANCELED" : QuestFailure.General, PopupGuildQuestDetail.closeAndRefresh);
    }
}
