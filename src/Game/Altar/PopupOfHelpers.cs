using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Altar;

/// <summary>Other creatures help one on, and are gone afterwards: places for them above, those who could help below.</summary>
public abstract class PopupOfHelpers : IPopup
{
    /// <summary>Whoever presses a button twice has not seen yet who lies below his finger.</summary>
    private const float BeforeFirstChoice = 0.25f, LongestFrame = 0.05f;

    [Part("InfoText")] private TextView mGOInfoText = null!;
    [Part("HolesList")] private SceneObject mHolesRoot = null!;
    [Part("BottomList")] private SceneObject mGOBottomCenter = null!;
    [Part("NotAvailable")] private SceneObject mGONotAvailable = null!;
    [Part("Missing")] private TextView missing = null!;
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject mGOAnchorFilter = null!;
    [Part("Price")] private SceneObject price = null!;
    [Part("ButtonBless")] private PushButton mGOButton = null!;

    private readonly List<ListCreatureCircularSlot> mGOHoles = [];
    private readonly List<string> mUsed = [];
    private readonly HashSet<string> mToAdd = [];
    private UIScrollList? mItems;
    private CreatureListFilter mFilter = null!;
    private float seen;
    private bool paid;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_SOFT];
    public override Action? BackCallback => mFilter.Exists() && mFilter.Shown ? mFilter.Hide : __no;

    /// <summary>The creature that gets better, if it is about one.</summary>
    protected CreatureData mData { get; private set; } = null!;

    /// <summary>Who helps, in the order of the places.</summary>
    protected IReadOnlyList<string> Chosen => mUsed.FindAll(static id => id.Length > 0);
    protected bool HasFreeHole => mUsed.Contains("");
    protected virtual bool IsReady => !HasFreeHole;

    protected abstract int CountHoles { get; }
    protected abstract bool IsAvailable { get; }
    protected abstract TRewardPack Prices { get; }
    protected virtual ScreenGodAltar.eAction Rite => ScreenGodAltar.eAction.E_NONE;
    protected abstract eWhere Where { get; }
    protected abstract string InfoText { get; }
    protected abstract string FullTID { get; }

    /// <summary>Rays greet whoever takes a place.</summary>
    protected virtual bool ShowsRays => false;

    /// <summary>The chosen ones bear a sign if they wear glyphs.</summary>
    protected virtual bool ShowsRunes => false;

    /// <summary>The name under which the player's choice of a filter is kept.</summary>
    protected abstract string FilterName { get; }

    protected abstract UIScrollListFilterClass List(TLevelFilter? restriction);

    /// <summary>It is paid, and the helpers are there.</summary>
    protected abstract void Do();

    /// <summary>False if nothing can come of it now, and the player is told why.</summary>
    protected virtual bool MayDo => true;

    /// <summary>Others are chosen now.</summary>
    protected virtual void Changed() { }

    /// <summary>Nothing came of it: the player can choose on.</summary>
    protected void TryAgain()
    {
        paid = false;
        ShowButton();
    }

    /// <summary>All places are free for the next ones.</summary>
    protected void Clear()
    {
        for (var place = 0; place < mUsed.Count; place++) Fill(place, "");
        mItems?.refillCurrent();
        TryAgain();
    }

    protected void Begin(CreatureData? creature, TLevelFilter? restriction)
    {
        mData = creature!;
        mUsed.AddRange(Enumerable.Repeat("", CountHoles));
        mHolesRoot.Node.DestroyChildren();
        for (var i = 0; i < CountHoles; i++)
        {
            mGOHoles.Add(mHolesRoot.Node.Make<ListCreatureCircularSlot>("UI/Prefabs/Lists/ListCreatureCircularSlot"));
            mGOHoles[i].Owner.Name = "Slot_" + i.ToString(CultureInfo.InvariantCulture);
        }
        Prices.addLoot(price, RewardsParser.eUIType.E_INLINE);
        mGONotAvailable.SetActive(!IsAvailable);
        mFilter = mGOAnchorFilter.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilterPopup");
        mFilter.configure(reorder, FilterName, levelFilter: restriction);
        ShowButton();
    }

    protected void SetFilters(bool showRank, bool showElement, bool canOpen)
    {
        mFilter.SetVisibility(showRank, showElement, showFavorite: false);
        if (!canOpen) mFilter.hideOpenButton();
    }

    public override void translate()
    {
        if (!mFilter.Exists()) return;
        UIUtils.setText(mGOInfoText, InfoText);
        if (!IsAvailable) UIUtils.setText(missing, mData.MissingFor(Rite));
    }

    public override void forceClose() => __no();

    public override void update()
    {
        if (!mFilter.Exists()) return;
        if (Loaded) seen += MathF.Min(World.Current.Clock.RealDelta, LongestFrame);
        // Whoever was looked at more closely may have become a favourite.
        for (var i = 0; i < mUsed.Count; i++)
            if (CreatureManager.Instance.get(mUsed[i]) is { IsFavorite: true }) Put(i, "");
        // A touch on a place sends its creature back.
        if (UIUtils.getTouchedUIGO().Exists(out var touched) && mGOHoles.FindIndex(hole => UIUtils.is1stChildOf2nd(touched, hole.Owner)) is >= 0 and var place)
            Put(place, "");
        foreach (var id in mToAdd.Where(id => mItems?.existsElement(id) == true).ToArray())
        {
            mToAdd.Remove(id);
            mItems?.Mark(id, mUsed.Contains(id));
        }
    }

    public override void close()
    {
        if (mFilter.Exists()) mFilter.ForgetIfEmpty(mItems);
        base.close();
    }

    /// <summary>False if the creature helps nobody, and the player is told why.</summary>
    protected static bool MayHelp(CreatureData creature)
    {
        var reason = creature.IsFavorite ? "TID_FORBIDDEN_CREATURE_FAVORITE"
            : creature.IsAway ? Whereabouts.Tell(creature.ID)
            : PVPManager.TeamOf(creature.ID) is { } team
                ? TranslationsManager.Instance.get("TID_FORBIDDEN_CREATURE_DEFENSE", PVPManager.getNameTeamData(team))
            : "";
        if (reason.Length > 0) UIUtils.showFeedbackText(reason);
        return reason.Length == 0;
    }

    /// <summary>Into the first free place.</summary>
    /// <param name="delay">Of several that come at once each has its moment.</param>
    protected void Place(string id, float? delay = null)
    {
        var place = mUsed.IndexOf("");
        Put(place, id);
        if (delay is { } seconds) mGOHoles[place].Appear(seconds);
        // The list may not have come to it yet.
        mToAdd.Add(id);
    }

    private void reorder(ICreatureFilter filter)
    {
        mItems?.clean();
        mItems = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, mGOBottomCenter,
            false, true, false, "Filter", "CBox", List(mFilter.RestrictionLevelFilter));
        mItems.setCallbackTapElement(__creatureClicked);
        mItems.setCallbackTapDisabledElement(__creatureClicked);
        mItems.setCallbackHoldElement(__creatureHold);
        mItems.setCallbackHoldElementDisabled(__creatureHold);
        mItems.setCallbackLoaded(() => mGOEmptyState.SetActive(IsAvailable && !mFilter.HasElements(mItems)));
        mToAdd.UnionWith(Chosen);
    }

    private void __creatureClicked(SceneObject element)
    {
        if (mGONotAvailable.ActiveSelf || seen < BeforeFirstChoice || !element.Get<ListCreatureCircularCard>().Exists(out var card) || card.CreatureData is not { } creature) return;
        if (mUsed.IndexOf(creature.ID) is >= 0 and var place) Put(place, "");
        else if (!HasFreeHole) UIUtils.showFeedbackText(FullTID);
        else if (MayHelp(creature)) Place(creature.ID);
    }

    private static void __creatureHold(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)) ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, card.Sku, "OWN");
    }

    /// <param name="id">Empty to free the place.</param>
    private void Put(int place, string id)
    {
        Fill(place, id);
        if (ShowsRays && id.Length > 0) mGOHoles[place].AnimateRays();
        ShowButton();
    }

    private void Fill(int place, string id)
    {
        if (mUsed[place].Length > 0) mItems?.Mark(mUsed[place], false);
        mUsed[place] = id;
        foreach (var old in mGOHoles[place].Node.Children.Where(static child => child.Owner.Get<ListCreatureCircularCard>().Exists()).ToArray())
            old.Owner.DestroyNow();
        if (id.Length > 0) AltarCards.Make(mGOHoles[place].Owner, id, CreatureStats.eMode.E_CLASS_LEVEL, showRunes: ShowsRunes);
    }

    private void ShowButton()
    {
        mGOButton.Interactable = IsAvailable && IsReady && !paid;
        Changed();
    }

    [Tap("ButtonBless")]
    private void __action()
    {
        // A chosen creature may have left meanwhile.
        if (paid || !IsReady || !Chosen.All(CreatureManager.Instance.isObtained) || !MayDo) return;
        // What they wear goes with them.
        if (Chosen.Any(static id => CreatureManager.Instance.get(id)!.CountEquippedRunes > 0))
            ManagerGameFlow.getThis().openConfirmPopup(Pay, null, "TID_SELLING_CREATURES_GLYPHS_DIALOG_DESC", "TID_SELLING_CREATURES_GLYPHS_DIALOG_TITLE");
        else Pay();
    }

    private void Pay() => Prices.spendWithPopupWhenNotEnough(Where, mData?.Sku ?? "", () =>
    {
        paid = true;
        Do();
    }, null, null);

    protected virtual void __no()
    {
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR);
        close();
        // Whoever has become a favourite no longer counts as a helper.
        ScreenGodAltar.ReloadOpen();
    }
}
