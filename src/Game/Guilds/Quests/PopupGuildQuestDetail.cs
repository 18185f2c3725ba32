using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;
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
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_SOFT];

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        if (parts.Length > 1 && Enum.TryParse<ManagerGameFlow.eGameState>(parts[1], out var state)) mPrevState = state;
        mInstance = parts is [_, _, "SHOP"] ? null : Guilds.GetGuildQuestInstanceByID(parts[0]);
        mQuest = mInstance?.Quest ?? Guilds.GetGuildQuestByID(int.TryParse(parts[0], CultureInfo.InvariantCulture, out var code) ? code : 0);
        mButtonGroup = new ButtonGroup(__setTab, buttons, "", autoClickFirst: false);
        refresh();
        mButtonGroup.forceClick(mInstance?.State switch { null or CANCELLED => About, PENDING => Collection, _ => ToDo });
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, close);

    /// <summary>Something has happened to the guild's quests.</summary>
    public void questsChange()
    {
        if (mQuest is null) return;
        var before = mInstance;
        mInstance = before is null ? Guilds.getOpenInstance(mQuest) : Guilds.GetGuildQuestInstanceByID(before.Id);
        var collected = before is { State: PENDING } && mInstance is null or { State: CANCELLED or EXPIRED };
        refresh();
        if (before?.State == PENDING && mInstance?.State == STARTED) mButtonGroup.forceClick(ToDo);
        if (before is null && mInstance is not null) mButtonGroup.forceClick(Collection);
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
        info.configure(mQuest);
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
    [Part("InfoBody")] private TextView body = null!;
    [Part("ActivateButton")] private PriceButton activate = null!;
    [Part("ContributeButton")] private SceneObject contribute = null!;

    private GuildQuest mQuest = null!;
    private GuildQuestInstance? mInstance;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        (mQuest, mInstance, picture.Sprite, face.Sprite) = (quest, instance, QuestLook.Picture(quest), QuestLook.Frame(quest));
        var (guilds, texts) = (ManagerGuilds.getThis(), TranslationsManager.Instance);
        var refusal = instance is null or { State: CANCELLED } ? guilds.CanPurchase(quest) : "";
        var isChosen = instance is not null and not { State: CANCELLED };
        UIUtils.setText(questName, QuestLook.Name(quest));
        bar.SetActive(isChosen);
        var done = instance is null ? 0 : instance.State == PENDING ? 100 - 100.0 * instance.Missing / quest.Activation.Amount : instance.Percentage;
        fill.FillAmount = (float)done / 100;
        UIUtils.setText(amount, QuestLook.Percent(done));
        timer.SetActive(instance?.State == STARTED || !isChosen && quest.BuyUntil is not null);
        if (instance?.State == STARTED) timeLeft.follow(() => instance.SecondsLeft);
        else if (quest.BuyUntil is { } end) timeLeft.follow(() => (end - TimeUtils.NowServer).TotalSeconds);
        UIUtils.setText(body, instance switch
        {
            { State: COMPLETED } => texts.get("TID_GUILDS_QUEST_STATE_COMPLETED"),
            { IsOver: true } => texts.get("TID_GUILDS_QUEST_STATE_EXPIRED"),
            _ => texts.get(refusal)
        });
        activate.Owner.SetActive(!isChosen && refusal.Length == 0 && guilds.IsLeaderOrOfficer);
        activate.setUp(new TRewardPack([TSingleReward.createReward(quest.Purchase.Currency, quest.Purchase.Amount)!]), Activate);
        contribute.SetActive(instance?.State == PENDING);
    }

    [Tap("ContributeButton")] private void Contribute() => ManagerGameFlow.getThis().changeState(E_QUESTS_CONTRIBUTE, null, mInstance!.Id);

    private void Activate() => ManagerGuilds.getThis().questPurchase(mQuest,
        static () => UIUtils.showGuildConfirmationPopup("TID_GUILDS_QUESTS_DIALOG_ACTIVATED_TITLE",
            "TID_GUILDS_QUESTS_DIALOG_ACTIVATED_DESC", "UI/Assets/Icons/call-green", null, null),
        static error => QuestFailure.Tell(error switch
        {
            E_409_CONFLICT => "TID_GUILDS_QUESTS_DIALOG_ERROR_OTHER_ACTIVE",
            E_412_PRECONDITION_FAILED => "TID_GUILDS_QUESTS_DIALOG_ERROR_NO_SLOTS",
            E_417_EXPECTATION_FAILED => "TID_GUILDS_QUESTS_REQUIREMENTS_NOT_MET",
            _ => QuestFailure.General,
        }));
}

internal static class QuestFailure
{
    public const string General = "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC";

    public static void Tell(string body, Action? closed = null) =>
        UIUtils.showGuildConfirmationPopup("TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE", body, "UI/Assets/Icons/cross-red", closed, null);
}

/// <summary>What the members put together before it begins.</summary>
public sealed class ContributionQuestTab : Component
{
    [Part("CurrencyIcon")] private SceneObject icon = null!;
    [Part("CurrencyAmount")] private TextView missing = null!;
    [Part("OpenedBy")] private TextView openedBy = null!;
    [Part("ButtonCancelQuest")] private PriceButton cancel = null!;
    [Part("CancelQuest")] private SceneObject note = null!;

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
        note.SetActive(cancel.Owner.ActiveSelf);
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
                "TID_GUILDS_QUESTS_DIALOG_CANCEL_DESC", "UI/Assets/Icons/call-green", null, null),
            static error => QuestFailure.Tell(error switch
            {
                E_409_CONFLICT => "TID_GUILDS_QUESTS_DIALOG_CONTRIBUTION_FINISHED",
                E_410_GONE => "TID_GUILDS_QUESTS_DIALOG_CANCELED",
                _ => QuestFailure.General
            })),
        null, null);
}

/// <summary>What it is about, and for whom.</summary>
public sealed class InfoQuestTab : Component
{
    [Part("ParagraphEvent")] private TextView text = null!;
    [Part("TextDuration")] private TextView duration = null!;
    [Part("QuestGuildLevel")] private SceneObject needsLevel = null!;
    [Part("TextGuildLevel")] private TextView level = null!;
    [Part("QuestParticipants")] private SceneObject needsPeople = null!;
    [Part("TextParticipants")] private TextView people = null!;
    [Part("AllRewards")] private SceneObject rewards = null!;

    public void configure(GuildQuest quest)
    {
        var texts = TranslationsManager.Instance;
        UIUtils.setText(text, quest.Text(texts.ISO.ToString()));
        UIUtils.setText(duration, texts.get("TID_GUILDS_QUESTS_ACTIVE_INFO_DURATION", TimeUtils.getShortTime(quest.SecondsToComplete)));
        needsLevel.SetActive(quest.GuildLevel > 1);
        UIUtils.setText(level, texts.get("TID_GUILDS_QUESTS_ACTIVE_INFO_LEVEL", quest.GuildLevel.ToString(CultureInfo.InvariantCulture)));
        needsPeople.SetActive(quest.MinMembers > 0);
        UIUtils.setText(people, texts.get("TID_GUILDS_QUESTS_ACTIVE_INFO_PLAYERS", quest.MinMembers.ToString(CultureInfo.InvariantCulture)));
        RewardsParser.getRewards(quest.AllRewards, new RewardsParser.Option_All()).addLoot(rewards, RewardsParser.eUIType.E_INLINE);
    }
}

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

/// <summary>Who helped, in which place, and what the places get.</summary>
public sealed class ParticipationQuestTab : Component
{
    [Part("SelfPosition")] private SceneObject own = null!;
    [Part("AmountSelfPosition")] private TextView place = null!;
    [Part("RewardsList")] private SceneObject rewards = null!;
    [Part("ButtonCollect")] private SceneObject collect = null!;
    [Part("TextCollected")] private TextView note = null!;

    private UIScrollList? mScrollList;
    private GuildQuest mQuest = null!;
    private GuildQuestInstance? mInstance;

    public void configure(GuildQuest quest, GuildQuestInstance? instance)
    {
        (mQuest, mInstance) = (quest, instance);
        var position = instance?.OwnPlace ?? 0;
        own.SetActive(position > 0 || instance is { State: STARTED });
        UIUtils.setText(place, position > 0 ? position.ToString(CultureInfo.InvariantCulture) : "–");
        RewardsParser.getRewards(position > 0 ? instance!.PlaceReward : "", new RewardsParser.Option_All()).addLoot(rewards, RewardsParser.eUIType.E_INLINE);
        collect.SetActive(instance?.HasPlaceReward == true);
        UIUtils.setText(note,
            TranslationsManager.Instance.get(instance?.IsPlaceRewarded == true ? "TID_GUILDS_QUESTS_REWARD_COLLECTED"
                : position == 0 && instance?.IsOver == true ? "TID_GUILDS_QUESTS_LEADERBOARD_NO_PARTICIPATION"
                : ""));
        mScrollList?.clean();
        var content = DefinitionsManager.SharedInstance;
        var helpers = new UIScrollListFilterTypeHelpers(content.QuestTiers, instance?.Ranking ?? [], content.QuestTierOf, PrizeOf);
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
            canPick: false, "", "Helpers", new UIScrollListFilterClass(helpers));

        string PrizeOf(IHelperTier tier)
        {
            var reached = instance is { State: STARTED or COMPLETED or EXPIRED } ? instance.Percentage : 100;
            return quest.PrizeOf(content.QuestBracketOf(reached).Sku, tier.Sku);
        }
    }

    [Tap("ButtonRewards")]
    private void __viewRewardsPressed() =>
        ManagerGameFlow.getThis().changeState(E_QUESTS_ALL_REWARDS, null, mQuest.Code.ToString(CultureInfo.InvariantCulture));

    [Tap("ButtonCollect")]
    private void __collectPressed() => ManagerGuilds.getThis().questRankingCollect(mInstance!,
        static () => ManagerGameFlow.getThis().changeState(E_QUESTS_REWARD), static _ => QuestFailure.Tell(QuestFailure.General));
}

/// <summary>Everybody who helped, below the tier in which he is. Before anybody has, the tiers alone.</summary>
internal sealed class UIScrollListFilterTypeHelpers(IReadOnlyList<IHelperTier> tiers,
    IReadOnlyList<(string UserId, long Score)> ranking, Func<int, int, int> tierOf, Func<IHelperTier, string> prizeOf)
    : IUIScrollListFilterType
{
    private const string Items = "UI/Popups/PopupGuildQuestDetail Items/";

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var helpers = ranking.Index().ToLookup(helper => tierOf(helper.Index + 1, ranking.Count));
        foreach (var (number, tier) in tiers.Index())
        {
            if (ranking.Count > 0 && !helpers.Contains(number)) continue;
            var divider = box.Content.Make<ParticipationDivider>(Items + "ParticipationDivider");
            divider.configure(tier, prizeOf(tier));
            box.add(divider.Owner);
            foreach (var (index, (user, score)) in helpers[number])
            {
                var row = box.Content.Make<HelperRow>(Items + "HelperRow");
                row.configure(index + 1, user, score, null);
                box.add(row.Owner);
            }
            yield return null;
        }
    }
}

/// <summary>A tier of helpers and what each of them gets.</summary>
public sealed class ParticipationDivider : IScrollBoxItem
{
    [Part("Text")] private TextView text = null!;
    [Part("Loot")] private SceneObject loot = null!;
    [Part("BG")] private ImageView sign = null!;

    private IHelperTier mTier = null!;

    public void configure(IHelperTier tier, string rewards)
    {
        mTier = tier;
        sign.Colour = UIUtils.hexStrtoColor(tier.Color, applyAlpha: false);
        RewardsParser.getRewards(rewards, new RewardsParser.Option_All()).addLoot(loot, RewardsParser.eUIType.E_INLINE);
        translate();
    }

    public override void translate() => UIUtils.setText(text, TranslationsManager.Instance.get(mTier.Tid));
}

/// <summary>Somebody who helped, or put something in.</summary>
public sealed class HelperRow : IScrollBoxItem
{
    [Part("Number")] private TextView number = null!;
    [Part("Username")] private TextView username = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Icon")] private SceneObject icon = null!;
    [Part("Own")] private SceneObject own = null!;

    /// <param name="good">What the amount is of.</param>
    public void configure(int position, string userId, long score, TSingleReward? good)
    {
        UIUtils.setText(number, position.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(username, QuestLook.NameOf(userId));
        UIUtils.setText(amount, UIUtils.formatWhole(score));
        own.SetActive(userId == ManagerGuilds.OwnId);
        icon.SetActive(good is not null);
        good?.loadIconInGO(icon);
    }
}
