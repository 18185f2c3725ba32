using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Economy.InboxManager.eInboxCategory;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Economy;

/// <summary>The player's letters: energy on one page, all other gifts on the other. Its parameter is the place to which it leads back.</summary>
public sealed class PopupInbox : IPopup
{
    private const int Room = 60;

    [Part("ButtonGroup")] private SceneObject tabs = null!;
    [Part("EmptyStateMessage")] private SceneObject mEmptyState = null!;
    [Part("TextAmount")] private TextView mGOTextAmount = null!;

    private ManagerGameFlow.eGameState prevState = E_CITY_BUILDING;
    private InboxTray? shown;
    private UIScrollList? mScrollList;
    private bool showsEnergy;

    private static InboxTray? Gifts => InboxManager.Instance.getTray(E_GIFT);

    public override void configure(string parameters)
    {
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parameters, out var from)) prevState = from;
        _ = new ButtonGroup((tab, _) => reload(onlyEnergy: tab == 0), tabs, "", autoClickFirst: true);
    }

    public override void translate() => ShowCount();

    /// <summary>The server may have told of other letters meanwhile.</summary>
    public override void update()
    {
        if (Gifts != shown) reload(showsEnergy);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(prevState, close);

    public void reload(bool onlyEnergy)
    {
        var isSame = onlyEnergy == showsEnergy;
        (showsEnergy, shown) = (onlyEnergy, Gifts);
        if (isSame && mScrollList is not null)
        {
            mScrollList.refillCurrent();
            return;
        }
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
            canPick: false, "", "Box", scrollBar: true, UIScrollListFilterClass.idInbox(E_GIFT, onlyEnergy));
        mScrollList.setCallbackLoaded(ShowCount);
    }

    public void removeElement(SceneObject element)
    {
        if (mScrollList is { Box: var box } && box.Exists()) box.remove(element, instant: false);
        ShowCount();
    }

    private void ShowCount()
    {
        mEmptyState.SetActive(mScrollList is { Loaded: true, Count: 0 });
        UIUtils.setText(mGOTextAmount,
            TranslationsManager.Instance.get("TID_INBOX_TOTAL_ITEMS",
                (Gifts?.Count ?? 0).ToString(CultureInfo.InvariantCulture), Room.ToString(CultureInfo.InvariantCulture)));
    }
}

/// <summary>One letter, with what lies in it.</summary>
public sealed class PopupInboxGiftsItemCollect : IScrollBoxItem
{
    [Part("Title")] private TextView mGOTitle = null!;
    [Part("Date")] private TextView mGODate = null!;
    [Part("Loot")] private SceneObject mGOLoot = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;
    [Part("ButtonCollect")] private PushButton take = null!;

    private InboxTray.Letter mLetter = null!;
    private bool mCollected;

    public override string Id => mLetter.ID;

    public void configure(InboxTray.Letter letter)
    {
        mLetter = letter;
        // Whoever comes back after weeks finds dozens.
        take.HasNext = true;
        ShopManager.getShownRewards(mLetter.RewardStr).addLoot(mGOLoot, mGOTooltipAnchor, RewardsParser.eUIType.E_INLINE);
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(mGOTitle, TranslationsManager.Instance.get(mLetter.TID));
        UIUtils.setText(mGODate, $"{TranslationsManager.Instance.get("TID_TIME_LEFT")} {mLetter.TimeStr}");
    }

    protected override void OnFrame()
    {
        translate();
        if (mCollected || !mLetter.Expired) return;
        mCollected = true;
        InboxManager.Instance.deleteLetter(mLetter.ID);
        Leave();
    }

    [Tap("ButtonCollect")]
    private void Collect()
    {
        if (mCollected) return;
        mCollected = true;
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "reward");
        FlyingPrize.From(mGOLoot);
        ManagerGameFlow.getThis().addActionInboxCollect(mLetter, Leave);
    }

    private void Leave()
    {
        if (Owner.Exists() && Owner.GetAbove<PopupInbox>().Exists(out var inbox)) inbox.removeElement(Owner);
    }
}

public static class InboxLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idInbox(InboxManager.eInboxCategory category, bool onlyEnergy) =>
            new(new UIScrollListFilterTypeInbox(category, onlyEnergy));
    }
}

/// <summary>Letters of one category; the one that expires first stands first.</summary>
public sealed class UIScrollListFilterTypeInbox(InboxManager.eInboxCategory category, bool onlyEnergy) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var letters = InboxManager.Instance.getTray(category)?.Letters ?? [];
        foreach (var letter in letters.Where(letter => !letter.Expired && letter.IsRewardEnergy == onlyEnergy)
            .OrderBy(static letter => letter.ValidUntil)
            .ToArray())
        {
            var item = box.Content.Make<PopupInboxGiftsItemCollect>("UI/Popups/PopupInbox Items/PopupInboxGiftsItemCollect");
            item.configure(letter);
            box.add(item.Owner);
            yield return null;
        }
    }
}
