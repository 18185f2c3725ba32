using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Expeditions.LandExpeditionsManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Expeditions;

/// <summary>The Ferry Steps: a boat for each trip.</summary>
public sealed class ScreenLandExpeditions : IScreen
{
    private const int Boats = 6;
    private const float XPBarWidth = 348;

    [Part("Quests")] private SceneObject mGOQuests = null!;
    [Part("LevelText")] private TextView mLevelText = null!;
    [Part("XPAmountText")] private TextView mXPAmountText = null!;
    [Part("ProgressBarFill")] private UIFXWidthFromTo mImageProgressBarFill = null!;
    [Part("TimerText")] private Countdown mTimerText = null!;
    [Part("ButtonCollect")] private PushButton mButtonCollect = null!;
    [Part("ButtonQuickStart")] private PushButton mButtonQuickStart = null!;

    private readonly List<LandExpeditionQuest> quests = [];

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => static () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC);

    public override void configure(string parameters)
    {
        __setTitleTID("TID_LAND_EXPEDITIONS_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        for (var i = 0; i < Boats; i++) quests.Add(mGOQuests.Node.Make<LandExpeditionQuest>("UI/Screens/ScreenLandExpeditions Items/LandExpeditionQuest"));
        mButtonQuickStart.Owner.SetActive(IsQuickStartEnabled);
        mTimerText.follow(Instance.GetTimeToNextRefresh);
        Instance.SortByRarity();
        Instance.ExpeditionsDataChanged += RefreshData;
        Instance.InitialiseIfNecessary();
        PersistenceManager.Instance.ShowNotifRefreshExpeditions = false;
        PersistenceManager.Instance.UnlockedLandExpedtions = true;
        RefreshData();
    }

    protected override void OnDestroyed() => Instance.ExpeditionsDataChanged -= RefreshData;

    public override void update()
    {
        if (mButtonCollect.Interactable != Instance.IsAnyExpeditionReady)
        {
            UIUtils.setUsable(mButtonCollect, Instance.IsAnyExpeditionReady);
            mButtonCollect.RectNode.SetSize(mButtonCollect.RectNode.Rect.Size with { Y = mButtonCollect.Interactable ? 145.4f : 130 });
        }
        if (mButtonQuickStart.Interactable != Instance.IsAnyExpeditionReadyToStart) UIUtils.setUsable(mButtonQuickStart, Instance.IsAnyExpeditionReadyToStart);
    }

    public void RefreshData()
    {
        var (level, next, xp) = (Instance.GetExpeditionsLevel(), Instance.GetExpeditionsNextLevel(), PlayerProfile.Instance.getCurrency(Currency.eType.E_EXPEDITION_XP));
        mLevelText.Text = TranslationsManager.Instance.get("TID_LAND_EXPEDITIONS_MAIN_LEVEL", (level?.Level ?? 0).ToString(CultureInfo.InvariantCulture));
        mXPAmountText.Text = next is null ? TranslationsManager.Instance.get("TID_MAX") : $"{UIUtils.formatWhole(xp)}/{UIUtils.formatWhole(next.ExpRequired)}";
        var width = XPBarWidth * (next is null ? 1 : (float)(xp - (level?.ExpRequired ?? 0)) / (next.ExpRequired - (level?.ExpRequired ?? 0)));
        if (mImageProgressBarFill.WidthTo != width)
        {
            mImageProgressBarFill.WidthTo = width;
            mImageProgressBarFill.execute("");
        }
        foreach (var (number, quest) in quests.Index()) quest.configure(Instance.GetExpeditions().ElementAtOrDefault(number), number);
    }

    [Tap("ButtonQuickStart")] private void __quickStart() => ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS_QUICK_START);
    [Tap("ButtonInfo")] private void __info() => ExpeditionInfo.Open("LandExpeditionsInfo");

    [Tap("ButtonCollect")]
    private void __collect()
    {
        ManagerGameFlow.getThis().sTempRewardPack = Instance.CollectAll();
        ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS_COLLECT);
        RefreshData();
    }
}

/// <summary>A boat: what its trip asks for and brings, or who is aboard and when they are back.</summary>
public sealed class LandExpeditionQuest : ILandExpeditionItem
{
    [Part("Base")] private ImageView mBase = null!;
    [Part("Sea")] private ImageView sea = null!;
    [Part("Boat")] private ImageView boat = null!;
    [Part("Trip")] private SceneObject trip = null!;
    [Part("Requirements")] private LandExpeditionRequirements mRequirementsPanel = null!;
    [Part("Buttons")] private SceneObject mButtonsPanel = null!;
    [Part("ButtonReroll")] private SceneObject mButtonReroll = null!;
    [Part("RerollCostIcon")] private SceneObject mRerollCostIcon = null!;
    [Part("RerollAmount")] private TextView mRerollAmount = null!;
    [Part("Progress")] private SceneObject mProgressPanel = null!;
    [Part("Crew")] private SceneObject crew = null!;
    [Part("BarFill")] private ImageView mBarFill = null!;
    [Part("TimeLeft")] private TextView mTimeLeft = null!;
    [Part("Locked")] private SceneObject locked = null!;
    [Part("BlockedText")] private TextView mBlockedText = null!;

    private Slot? slot;
    private string shown = "";

    /// <param name="given">None for a boat that is not ready yet.</param>
    public void configure(Slot? given, int number)
    {
        slot = given;
        shown = "";
        trip.SetActive(slot is not null);
        locked.SetActive(slot is null);
        var texts = TranslationsManager.Instance;
        mBase.Sprite = World.Current.Assets.Load<Sprite>(slot is null
            ? "UI/Assets/Backgrounds/bg-Empty-Quest"
            : "UI/Assets/LandExpedition Quests/Quest_" + slot.CurrentExpedition.Rarity);
        var level = Instance.GetSlotUnlockLevel(number);
        // Nobody waits for a boat that no level brings.
        Owner.SetActive(slot is not null || level < int.MaxValue);
        mBlockedText.Text = texts.get("TID_LAND_EXPEDITIONS_SLOT_LOCKED", level.ToString(CultureInfo.InvariantCulture));
        if (slot?.CurrentExpedition is not { } expedition) return;
        ConfigureVisualsFromExpedition(expedition);
        sea.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/LandExpedition Quests/Sea_" + expedition.Rarity);
        boat.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/LandExpedition Quests/Boat_" + expedition.Rarity);
        mRequirementsPanel.Show(expedition);
        ShowNaturalRank(expedition);
        var waits = expedition.Status == ExpeditionStatus.Unstarted;
        mRequirementsPanel.Owner.SetActive(waits);
        mButtonsPanel.SetActive(waits);
        mProgressPanel.SetActive(!waits);
        UIUtils.setAlpha(trip, expedition.Collected ? 0.5f : 1);
        var price = Instance.GetRerollCost(slot);
        mButtonReroll.SetActive(price is not null);
        mRerollCostIcon.SetActive(price > 0);
        mRerollAmount.Text = price > 0 ? string.Create(CultureInfo.InvariantCulture, $"{price}") : texts.get("TID_FREE");
        crew.Node.DestroyChildren();
        foreach (var id in expedition.AssignedCreatures)
            if (CreatureManager.Instance.get(id) is { } creature) crew.Node.Make<MapDetailFace>("UI/Screens/ScreenMapDetail Items/Face").Show(creature);
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (slot?.CurrentExpedition is not { Status: not ExpeditionStatus.Unstarted } expedition) return;
        var text = expedition.Status == ExpeditionStatus.Ongoing
            ? $"{TranslationsManager.Instance.get("TID_TIME_LEFT")} {TimeUtils.getLongTime((long)expedition.TimeLeft)}"
            : TranslationsManager.Instance.get("TID_LAND_EXPEDITIONS_COMPLETE");
        if (text == shown) return;
        mTimeLeft.Text = shown = text;
        mBarFill.FillAmount = expedition.Status == ExpeditionStatus.Ongoing ? 1 - (float)(expedition.TimeLeft / expedition.Duration) : 1;
    }

    [Tap("ButtonInfo")] private void __info() => ExpeditionInfo.Open("LandExpeditionsInfo");

    [Tap("ButtonGo")]
    private void __go()
    {
        if (slot is not null) ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS_MANUAL_START, null, slot.Id);
    }

    [Tap("ButtonReroll")]
    private void __reroll()
    {
        if (slot is not { CurrentExpedition.Status: ExpeditionStatus.Unstarted } boat || Instance.GetRerollCost(boat) is not { } price) return;
        if (price == 0) Instance.Reroll(boat);
        else
            new TRewardPack([new TSingleReward_HC(price)])
                .spendWithConfirmationPopupAndPopupWhenNotEnough(TrackingStatesManager.eWhere.Expedition, "", () =>
                {
                    // Behind the question a new day may have begun, with other trips.
                    if (!Instance.IsOffered(boat.CurrentExpedition))
                    {
                        PlayerProfile.Instance.incCurrency(Currency.eType.E_HARD, price);
                        UIUtils.showFeedbackText("TID_LAND_EXPEDITIONS_TRIP_GONE");
                        return;
                    }
                    ManagerGameFlow.spendMissions(Currency.eType.E_HARD, price);
                    Instance.Reroll(boat);
                }, null, null, null);
    }
}

/// <summary>The trip, above those who could sail. It shows what the chosen crew would bring.</summary>
public sealed class LandExpeditionHeader : ILandExpeditionItem
{
    [Part("Requirements")] private LandExpeditionRequirements requirements = null!;

    public void UpdateSelectedCreatures(Expedition trip, IReadOnlyList<string> crew)
    {
        ConfigureVisualsFromExpedition(trip.With(crew));
        ShowNaturalRank(trip, crew);
        requirements.Show(trip, crew);
    }
}

/// <summary>Who sails? Only those are shown who would do. Its parameter is the boat.</summary>
public sealed class ScreenLandExpeditionsManualSelect : IScreen
{
    private const float RoomForCrew = 1880, PlaceWidth = 407;

    [Part("Anchors")] private SceneObject mCreaturesAnchor = null!;
    [Part("BottomCenter")] private SceneObject mGOBottomCenter = null!;
    [Part("ButtonStart")] private PushButton mButtonStart = null!;
    [Part("Quest")] private LandExpeditionHeader mQuest = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject mAnchorCreatureListFilter = null!;

    private readonly List<CreatureHolder> places = [];
    private readonly HashSet<string> marked = [];
    private Expedition? mExpedition;
    private CreatureListFilter? mFilter;
    private UIScrollList? mScrollList;
    private string slot = "";

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => mFilter.Exists(out var filter) && filter.Shown ? filter.Hide : static () => ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS);

    private bool CanStart => mExpedition is { Status: ExpeditionStatus.Unstarted } trip
        && Crew is { Length: > 0 } crew && crew.Length == trip.MinCreatures && trip.FulfillsNatRankConstraints(crew);

    private string[] Crew => [.. places.Where(static place => place.HasCreature).Select(static place => place.ID)];

    public override void configure(string parameters)
    {
        __setTitleTID("TID_LAND_EXPEDITIONS_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        slot = parameters;
        mExpedition = Instance.GetExpeditionBySlotId(parameters);
        mButtonStart.Owner.Add<GreyPress>().Heard += () => UIUtils.showFeedbackText(
            Crew.Length < mExpedition?.MinCreatures ? "TID_LAND_EXPEDITIONS_RULE_1" : "TID_LAND_EXPEDITIONS_CREW_RULE_1");
        for (var i = 0; i < (mExpedition?.MinCreatures ?? 0); i++)
        {
            var place = mCreaturesAnchor.Node.Make<CreatureHolder>(CreatureHolder.Template);
            place.unSetUp(forceShowSelectText: true);
            // Whoever is pressed in his place stays at home after all.
            place.Owner.Add<TouchArea>();
            place.Owner.Add<PushButton>().Clicked += () =>
            {
                if (place.HasCreature) place.cancel();
            };
            places.Add(place);
        }
        // Crews of five stand closer together.
        mCreaturesAnchor.Node.LocalScale = new Vector3(MathF.Min(1, RoomForCrew / (places.Count * PlaceWidth)));
        RefreshData();
        if (mExpedition is not { } trip) return;
        var demanded = trip.GetRestricitonsFilter();
        mFilter = mAnchorCreatureListFilter.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        mFilter.List = mGOBottomCenter;
        mFilter.configure(_ => reorder(demanded), "LandExpedition", levelFilter: demanded);
    }

    /// <summary>Whoever wants none of those who would do sees nobody.</summary>
    private void reorder(TLevelFilter demanded)
    {
        if (mFilter!.RestrictionLevelFilter is not { AllFilters.Count: 0 })
        {
            ListCreatures(demanded);
            return;
        }
        mScrollList?.clean();
        mFilter.Empty = true;
    }

    private void ListCreatures(TLevelFilter demanded)
    {
        mScrollList?.clean();
        marked.Clear();
        var list = mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, mGOBottomCenter, false, true,
            false, UIScrollListFilterClass.idObtainedAll(true, true, CreatureStats.eMode.E_ELEMENT_LEVEL,
            UIScrollListFilterTypeCreature.eScreenFilter.LAND_EXPEDITION, null, demanded));
        list.setCallbackTapElement(element => Tapped(element));
        list.setCallbackTapDisabledElement(element => Tapped(element));
        list.setCallbackHoldElement(ShowDetail);
        list.setCallbackHoldElementDisabled(ShowDetail);
        list.setCallbackLoaded(() => mFilter!.Empty = list.Count == 0);
    }

    /// <summary>Whoever is aboard glows in the list, as soon as the list has come so far. A trip that has gone meanwhile leads back to the boats.</summary>
    public override void update()
    {
        if (mExpedition is { } trip && !Instance.IsOffered(trip))
        {
            if (ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS)) UIUtils.showFeedbackText("TID_LAND_EXPEDITIONS_TRIP_GONE");
            return;
        }
        var crew = Crew;
        foreach (var id in marked.Except(crew).ToArray())
            if (Mark(id, isAboard: false)) marked.Remove(id);
        foreach (var id in crew.Except(marked))
            if (Mark(id, isAboard: true)) marked.Add(id);
    }

    private bool Mark(string id, bool isAboard)
    {
        if (mScrollList?.existsElement(id) != true || !mScrollList.getHolderElement(id).Exists(out var element)
            || !element.Get<TCreatureFilterHolder>().Exists(out var holder)) return false;
        holder.State = isAboard ? EScrollListElementState.E_ACTIVE : EScrollListElementState.E_NORMAL;
        holder.GlowEnabled = isAboard;
        return true;
    }

    private void Tapped(SceneObject element)
    {
        if (!element.Get<ListCreatureCircularCard>().Exists(out var card)) return;
        if (Whereabouts.Tell(card.Sku) is { Length: > 0 } where) UIUtils.showFeedbackText(where);
        else if (places.Find(place => place.HasCreature && place.ID == card.Sku).Exists(out var taken)) taken.cancel();
        else if (!Add(card.Sku)) UIUtils.showFeedbackText("TID_TEAM_COMPLETE");
    }

    private static void ShowDetail(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)) ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, card.Sku, "OWN");
    }

    private bool Add(string id)
    {
        if (!places.Find(static place => !place.HasCreature).Exists(out var place)) return false;
        place.setUp(CreatureHolder.eMode.E_CHARACTER_SELECTION_POPUP, id, (_, _) => RefreshData(), false, "CharacterSelection");
        RefreshData();
        return true;
    }

    /// <summary>A boat leaves only when it is full.</summary>
    private void RefreshData()
    {
        mQuest.Owner.SetActive(mExpedition is not null);
        if (mExpedition is { } trip) mQuest.UpdateSelectedCreatures(trip, Crew);
        UIUtils.setUsable(mButtonStart, CanStart);
    }

    [Tap("ButtonInfo")] private void __info() => ExpeditionInfo.Open("LandExpeditionsInfoManualSelection");

    /// <summary>To those who would do, once they have learned a little more.</summary>
    [Tap("ButtonToCharacterManagement")]
    private void __creatures() =>
        ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT, FadeBlocker.FADE_BASIC, null, slot);

    [Tap("ButtonAutoselect")]
    private void __autoselect()
    {
        if (mExpedition is not { } trip) return;
        var crew = Instance.GetCreatureSuggestionsForExpedition(trip);
        if (crew.Count == 0)
        {
            UIUtils.showFeedbackText("TID_LAND_EXPEDITIONS_QUICK_START_FEEDBACK1");
            return;
        }
        foreach (var place in places.Where(static place => place.HasCreature)) place.cancel();
        foreach (var id in crew) Add(id);
    }

    [Tap("ButtonStart")]
    private void __start()
    {
        if (!CanStart || !Instance.IsOffered(mExpedition!)) return;
        Instance.Start(Instance.GetExpeditionBySlotId(slot)!, Crew);
        ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS);
    }
}

/// <summary>Shows what the boats have brought, and leads back to them.</summary>
public sealed class PopupLandExpeditionsCollectAllComponent : Component
{
    public void configure()
    {
        if (!Owner.Get<IPopupRewards>().Exists(out var popup)) return;
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", popup.ParticlesAnchor.Exists(out var anchor) ? anchor : Owner, "ui_godrays");
        popup.mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, true, true,
            false, "", "Loot", UIScrollListFilterClass.idSellCreaturesLoot(popup.RunesTooltipAnchor));
        popup.SetCloseButtonVisibility(false);
        popup.SetCollectAction(() => ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS, popup.close));
    }
}
