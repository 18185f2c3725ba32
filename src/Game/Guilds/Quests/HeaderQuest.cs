using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>The quest's name, how far it is, and what can be done about it now.</summary>
public sealed class HeaderQuest : Component
{
    [Part("Face")] private ImageView face = null!;
    [Part("QuestImage")] private ImageView picture = null!;
    [Part("QuestName")] private TextView questName = null!;
    [Part("ProgressBar")] private SceneObject bar = null!;
    [Part("ProgressBarForeground")] private ImageView fill = null!;
    [Part("AmountProgression")] private TextView amount = null!;
    [Part("AnchorTimer")] private SceneObject timer = null!;
    [Part("TimeLeft")] private Countdown timeLeft = null!;
    [Part("AnchorSale")] private SceneObject sale = null!;
    [Part("SaleLeft")] private Countdown saleLeft = null!;
    [Part("InfoBody")] private TextView body = null!;
    [Part("ActivateButton")] private PriceButton activate = null!;
    [Part("ContributeButton")] private SceneObject contribute = null!;

    private GuildQuest mQuest = null!;
    private GuildQuestInstance? mInstance;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        (mQuest, mInstance, picture.Sprite, face.Sprite) = (quest, instance, QuestLook.getGuildShopImageByType(quest.Type), QuestLook.Frame(quest));
        var (guilds, texts) = (ManagerGuilds.getThis(), TranslationsManager.Instance);
        var refusal = instance is null or { m_eState: E_QUEST_CANCELLED } ? guilds.CanPurchase(quest) : "";
        var isChosen = instance is not null and not { m_eState: E_QUEST_CANCELLED };
        UIUtils.setText(questName, QuestLook.getEventDIsplayName(quest));
        bar.SetActive(isChosen);
        var done = instance is null ? 0 : QuestLook.Done(instance);
        fill.FillAmount = (float)done / 100;
        UIUtils.setText(amount, QuestLook.Percent(done));
        timer.SetActive(instance?.m_eState == E_QUEST_STARTED);
        // The button to choose it, or why one can't, stands at the other side.
        sale.SetActive(!isChosen && quest.IsLimited);
        if (instance?.m_eState == E_QUEST_STARTED) timeLeft.follow(() => guilds.getRemainingQuestInstanceCompleteTime(instance.m_strUniqueID));
        else if (quest.BuyUntil is { } end) saleLeft.follow(() => (end - TimeUtils.NowServer).TotalSeconds);
        UIUtils.setText(body, instance switch
        {
            { m_eState: E_QUEST_COMPLETED } => texts.get("TID_GUILDS_QUEST_STATE_COMPLETED"),
            { IsOver: true } => texts.get("TID_GUILDS_QUEST_STATE_EXPIRED"),
            _ => texts.get(refusal)
        });
        activate.Owner.SetActive(!isChosen && refusal.Length == 0 && guilds.IsLeaderOrOfficer);
        activate.setUp(new TRewardPack([TSingleReward.createReward(quest.PurchasePrice.Currency, quest.PurchasePrice.Amount)!]), Activate);
        contribute.SetActive(instance?.m_eState == E_QUEST_PENDING);
    }

    [Tap("ContributeButton")] private void Contribute() => ManagerGameFlow.getThis().changeState(E_QUESTS_CONTRIBUTE, null, mInstance!.m_strUniqueID);

    private void Activate() => ManagerGuilds.getThis().questPurchase(mQuest.Code,
        () => UIUtils.showGuildConfirmationPopup("TID_GUILDS_QUESTS_DIALOG_ACTIVATED_TITLE",
            "TID_GUILDS_QUESTS_DIALOG_ACTIVATED_DESC", "UI/Assets/Icons/call-green", __purchasedShown, null),
        static error => QuestFailure.Tell(error, error switch
        {
            E_409_CONFLICT => "TID_GUILDS_QUESTS_DIALOG_ERROR_OTHER_ACTIVE",
            E_412_PRECONDITION_FAILED => "TID_GUILDS_QUESTS_DIALOG_ERROR_NO_SLOTS",
            E_417_EXPECTATION_FAILED => "TID_GUILDS_QUESTS_REQUIREMENTS_NOT_MET",
            _ => QuestFailure.General,
        }, error switch
        {
            E_417_EXPECTATION_FAILED => PopupGuildQuestDetail.Refresh,
            E_405_METHOD_NOT_ALLOWED => PopupGuildQuestDetail.closeAllGuilds,
            _ => PopupGuildQuestDetail.closeAndRefresh,
        }));

    private void __purchasedShown()
    {
        if (ManagerGuilds.getThis().getOpenInstance(mQuest.Code) is { } chosen && Owner.GetAbove<PopupGuildQuestDetail>().Exists(out var popup))
            popup.purchased(chosen.m_strUniqueID);
    }
}
