/*
 * Holds the popups for giving to a guild quest, for showing rewards just received and for listing
 * the prizes of each place. Each reads its parameter in configure and leaves through forceClose,
 * which changes the state of the flow. In the contribution popup a tap sends the chosen amount
 * through ManagerGuilds; success leads to __contributed, which works out what was really taken,
 * and failure to a message fitting the error. mShouldUpdate gathers on the way whether the detail
 * state has to be refreshed, and forceClose passes it on as text.
 */
using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>How much the player puts in. Its parameter is the id of the quest.</summary>
public sealed class PopupGuildQuestContribution : IPopup
{
    [Part("Slider")] private ValueSlider slider = null!;
    [Part("Data2")] private TextView most = null!;
    [Part("PotionsAmountText")] private TextView amount = null!;
    [Part("IconCurrency")] private SceneObject icon = null!;
    [Part("Subtitle")] private TextView subtitle = null!;

    private const string Started = "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_STARTED";

    /// <summary>
    /// Stays null if configure finds no quest for the id; the button then does nothing.
    /// </summary>
    private GuildQuestInstance? mInstance;

    /// <summary>What lies below shows something that is no longer so.</summary>
    private bool mShouldUpdate;

    /// <summary>
    /// 0 as long as the player has given nothing. It needs mInstance, so it may be read only after
    /// that was checked.
    /// </summary>
    private int OwnContribution => Guilds.getContributionsByQuestIdAndUserId(mInstance!.m_strUniqueID, ManagerGuilds.OwnId)?.Contribution.Amount ?? 0;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    /// <summary>
    /// Both the amount shown and the amount sent come from here, cut to a whole number.
    /// </summary>
    private int mAmountSelected => (int)slider.Value;

    public override string NavBar => "PopupPointNavigationBar";

    public override void configure(string parameters)
    {
        mInstance = GuildsManager.SharedInstance.GetGuildQuestInstanceByID(parameters);
        if (mInstance is not { Quest.ActivationPrice: var activation } instance) return;
        var price = TSingleReward.createReward(activation.Currency, activation.Amount)!;
        // At least 1, so that the range stays valid when nothing is missing. With 250 missing the
        // slider runs from 1 to 250; with 1 or 0 it stands at 1 and can't be moved.
        var largest = Math.Max(1, QuestLook.Missing(instance));
        (slider.Smallest, slider.Largest, slider.Interactable) = (1, largest, largest > 1);
        slider.Changed += _ => Show();
        slider.Value = 1;
        if (Bar.Exists(out var bar)) bar.setRightNavigationItems(PurseFor(activation), touchable: true);
        price.loadIconInGO(icon);
        UIUtils.setText(most, Number(largest));
        UIUtils.setText(subtitle, TranslationsManager.Instance.get("TID_GUILDS_QUESTS_CONTRIBUTION_DESC", price.translatedText()));
        // Fills in the amount even if setting the slider to 1 has raised no change.
        Show();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_QUESTS_DETAIL, close, mShouldUpdate.ToString());

    [Tap("ButtonOk")]
    private void __contributePressed()
    {
        if (mInstance is not { Quest: { } quest } instance || Guilds.IsBlocked) return;
        // Has to be read before the request, since only the difference afterwards shows how much
        // was taken.
        var before = OwnContribution;
        Guilds.questContribute(instance.m_strUniqueID, TSingleReward.createReward(quest.ActivationPrice.Currency, mAmountSelected)!,
            () => __contributed(quest, before), error =>
            {
                // Both errors mean that the quest below is out of date. The |= keeps a true from
                // an earlier try.
                mShouldUpdate |= error is E_409_CONFLICT or E_410_GONE;
                // Conflict and gone are matched first, so the missing guild picks the text only
                // for other errors. Without a guild, whatever the error, closing the message does
                // not lead on to the quest's details.
                QuestFailure.Tell(error, error switch
                {
                    E_409_CONFLICT => Started,
                    E_410_GONE => "TID_GUILDS_QUESTS_DIALOG_CANCELED",
                    _ when Guilds.UserGuildId.Length == 0 => "TID_GUILDS_EMPTY_STATE_KICKED_FEEDBACK",
                    _ => QuestFailure.General
                }, Guilds.UserGuildId.Length == 0 ? null : forceClose);
            });
    }

    /// <summary>The others may have left less to give than the player meant to.</summary>
    private void __contributed(GuildQuest quest, int before)
    {
        // Set before either message, because forceClose reads it when the message is closed.
        mShouldUpdate = true;
        // If the player chose 40 and his total went from 30 to 50, the message names 20. If it has
        // not grown, he is told of a conflict although the request succeeded.
        if (OwnContribution - before is > 0 and var taken)
            UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_ACTION_TITLE", "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_SENT",
                "UI/Assets/Icons/call-green", forceClose, TSingleReward.createReward(quest.ActivationPrice.Currency, taken));
        else QuestFailure.Tell(E_409_CONFLICT, Started, forceClose);
    }

    /// <summary>
    /// For a currency other than these two the bar gets no items.
    /// </summary>
    private static INavBar.eItem[] PurseFor(QuestPrice price) => Currency.nameStrToEnum(price.Currency) switch
    {
        Currency.eType.E_SOFT => [INavBar.eItem.E_CURRENCY_SOFT],
        Currency.eType.E_HARD => [INavBar.eItem.E_CURRENCY_HARD],
        _ => [],
    };

    private void Show() => UIUtils.setText(amount, Number(mAmountSelected));
    private static string Number(int number) => UIUtils.formatWhole(number);
}

/// <summary>What the player has just got from the guild. Its parameter is the place to go back to.</summary>
public sealed class PopupGuildQuestLoot : IPopup
{
    [Part("Loot")] private RewardPanel loot = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;
    [Part("LimitationInfo")] private SceneObject room = null!;

    private ManagerGameFlow.eGameState mPrevState = E_GUILDS_MAIN;

    public override void configure(string parameters)
    {
        // A parameter that names no state leaves E_GUILDS_MAIN in place.
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parameters, out var state)) mPrevState = state;
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", particles, "ui_godrays");
        room.SetActive(ManagerGuilds.getThis().getPendingRewards()?.hasRuneRewards() == true);
        if (ManagerGuilds.getThis().getPendingRewards() is { } prize) loot.show(prize);
        // Must come after both reads above, which would otherwise find no rewards to show.
        ManagerGuilds.getThis().cleanPendingRewards();
    }

    public override void translate()
    {
        base.translate();
        UIUtils.setLimitationInfo(room);
    }

    [Tap("ButtonCollect")] public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, close);
}

/// <summary>What every place gets, for each part of a quest that is done. Its parameter is the quest's code.</summary>
public sealed class PopupGuildQuestLeaderboardInfoRewards : IPopup
{
    public override void configure(string parameters)
    {
        // Text that is no number is looked up as code 0; if no quest is found, no list is built.
        if (GuildsManager.SharedInstance.GetGuildQuestByID(int.TryParse(parameters, CultureInfo.InvariantCulture, out var code) ? code : 0) is not { } quest) return;
        _ = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, multiple: false, center: true, canPick: false,
            UIScrollListFilterClass.idGuildQuestPercentages(quest));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_QUESTS_DETAIL, close);
}

/// <summary>The prizes for one part of a quest.</summary>
public sealed class QuestLeaderboardRewardItem : IScrollBoxItem
{
    [Part("ProgressionAmountText")] private TextView title = null!;
    [Part("Rewards")] private SceneObject rewards = null!;

    private TPercentageComplete mBracket = null!;

    public void configure(GuildQuest quest, TPercentageComplete bracket, IReadOnlyList<IHelperTier> tiers)
    {
        mBracket = bracket;
        // Rows are only added, never cleared, so configure is meant to run once for each item. The
        // prize depends on both the bracket and the tier.
        foreach (var tier in tiers)
            rewards.Node.Make<ParticipationDivider>("UI/Popups/PopupGuildQuestLeaderboardInfoRewards Items/QuestLeaderboardRewardTier")
                .configure(tier, quest.PrizeOf(bracket.Sku, tier.Sku));
        translate();
    }

    public override void translate() => UIUtils.setText(title, TranslationsManager.Instance.get(mBracket.Tid));
}
