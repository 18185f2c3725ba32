using System.Globalization;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Summoning;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Summoning;

/// <summary>The Waking Ring. Its parameter names a tab ("toStones", "toElemental", "toChest", "toJoker", "toExclusive") or a good.</summary>
public sealed class ScreenGatcha : IScreen
{
    public const string NAME = "Gatcha";

    private const int GuestsOfWeek = 3, Cards = 3;

    /// <summary>Seconds, and pixels, in which a press may still be the second one on "Continue": nobody has chosen yet what lies there now.</summary>
    private const float SecondPress = 0.6f, LongestFrame = 0.05f, SamePlace = 40;

    private static readonly Func<UIScrollListFilterClass>[] Tabs =
    [
        static () => UIScrollListFilterClass.idGatchaStones(), static () => UIScrollListFilterClass.idGatchaElementalStones(),
        static () => UIScrollListFilterClass.idGatchaChest(), static () => UIScrollListFilterClass.idGatchaJoker(),
    ];

    [Part("HolderAnchor")] private SceneObject anchor = null!;
    [Part("ButtonGroup")] private SceneObject tabs = null!;
    [Part("Background")] private SceneObject lower = null!;
    [Part("Items")] private SceneObject items = null!;
    [Part("LeftPanel")] private SceneObject left = null!;
    [Part("RightPanel")] private SceneObject right = null!;
    [Part("OpenButtons")] private SceneObject buttons = null!;
    [Part("ItemName")] private TextView itemName = null!;
    [Part("Description")] private TextView description = null!;
    [Part("Inside")] private SceneObject inside = null!;
    [Part("Ranks")] private SceneObject ranks = null!;
    [Part("InsideTitle")] private TextView insideTitle = null!;
    [Part("ButtonInfo")] private SceneObject guestsButton = null!;
    [Part("Guests")] private SceneObject guests = null!;
    [Part("ContentImage")] private ImageView contentImage = null!;
    [Part("StoneImage")] private ImageView placesImage = null!;
    [Part("PanelTitle")] private TextView panelTitle = null!;
    [Part("AvailableIcon")] private ImageView availableIcon = null!;
    [Part("FreeAvailableAmount")] private TextView available = null!;
    [Part("DescriptionRight")] private TextView hint = null!;
    [Part("InfoText")] private SceneObject missing = null!;
    [Part("BtnEvent")] private SceneObject dungeonButton = null!;
    [Part("eventsCurrency")] private SceneObject balance = null!;
    [Part("KeysNeeded")] private SceneObject keys = null!;
    [Part("Timer")] private SceneObject timer = null!;
    [Part("NextIn")] private TextView nextIn = null!;
    [Part("TimeLeftData")] private TextView timeLeft = null!;
    [Part("ButtonOpen")] private SceneObject openButton = null!;
    [Part("OpenText")] private TextView openText = null!;
    [Part("ButtonBuy")] private SceneObject buyButton = null!;
    [Part("CurrencyImage")] private ImageView priceIcon = null!;
    [Part("BuyPrice")] private TextView price = null!;

    private ButtonGroup mButtonGroup = null!;
    private Canvas3DGatcha mCanvas3D = null!;
    private ScreenGatchaCreatureHolder mHolder = null!;
    private UIScrollList? mScrollList;
    private ScreenGatchaListItem? mSelected;
    private string mSku = "";
    private int mLastTab = -1;
    private bool mIsOpeningGacha;
    private (Vector2 At, float Ago) continued = (default, SecondPress);

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => mCanvas3D.Loaded && mScrollList is null or { Loaded: true };
    public override Action? BackCallback => __back;
    public override Action? HomeCallback => __back;

    private static DungeonContent.TRegion? Curtain =>
        SpecialDungeonManager.Instance.getRegion("special_dungeon_region_0052") is { InGame: true, IsUnlocked: true } region ? region : null;

    private bool IsSecondPress => continued.Ago < SecondPress && Vector2.Distance(InputState.Current.Position, continued.At) < SamePlace;

    public bool isChestMode() => mLastTab == 2;

    /// <summary>From the payment until the result was seen.</summary>
    public bool IsOpening => mIsOpeningGacha;

    public override void configure(string parameters)
    {
        mCanvas3D = Owner.Add<Canvas3DGatcha>();
        mCanvas3D.configureScene(0);
        mHolder = anchor.Node.Make<ScreenGatchaCreatureHolder>("UI/Screens/ScreenGatcha Items/ScreenGatchaItemHolder");
        mHolder.configure(mCanvas3D);
        OpeningBar.Prepare(GONavBar);
        mButtonGroup = new ButtonGroup((tab, _) => __setTab(tab), tabs, "", autoClickFirst: false);
        mButtonGroup.setCheckCanPressFunction(checkCanChangeElement);
        if (!parameters.StartsWith("to", StringComparison.Ordinal)) mSku = parameters;
        mButtonGroup.forceClick(TabOf(parameters));
    }

    public override void translate()
    {
        __setTitleTID("TID_GATCHA_TITLE");
        mScrollList?.translate();
        Describe();
    }

    public override void update()
    {
        continued.Ago += Math.Min(World.Current.Clock.RealDelta, LongestFrame);
        // Some press on and on.
        if (UIUtils.hasPressed() && IsSecondPress) continued.Ago = 0;
        if (mCanvas3D.Initialized)
        {
            mCanvas3D.configure();
            if (mSelected.Exists()) mHolder.setUp(mSelected.Good);
        }
        if (!mSelected.Exists() && mScrollList is { Loaded: true, Count: > 0 })
            __active(mSku.Length > 0 && mScrollList.getElement(mSku).Exists(out var wanted) ? wanted : mScrollList.getAt(0)!);
        if (!mSelected.Exists()) return;
        // In the last second no whole one is left, and it isn't free yet.
        var isAwaited = mSelected.Good is { Freebie: not null, IsFree: false };
        if (timer.ActiveSelf && !isAwaited && mHolder.IsIdle) recreateScrollList();
        timer.SetActive(isAwaited);
        if (isAwaited) UIUtils.setText(timeLeft, TimeUtils.getLongTime(Math.Max(1, mSelected.Good.FreeIn)));
    }

    /// <summary>Who has just come out of the stone.</summary>
    public Canvas3DCreature? TakeNewcomer() => mHolder.TakeNewcomer();

    /// <summary>Other guests sleep in the stones now.</summary>
    public void reloadRewards() => recreateScrollList();

    /// <summary>After the result was seen.</summary>
    public void reset()
    {
        // After Escape no press is the second one.
        continued = (InputState.Current.Position, InputState.Current.WentUp ? 0 : SecondPress);
        mHolder.firstState();
        ShowPanels(true);
        recreateScrollList();
    }

    public override void shopClosed() => recreateScrollList();

    /// <summary>What the player has, or what things cost, has changed.</summary>
    public void recreateScrollList()
    {
        for (var i = 0; i < (mScrollList?.Count ?? 0); i++)
            if (mScrollList!.getAt(i).Exists(out var element) && element.Get<ScreenGatchaListItem>().Exists(out var item)) item.RefreshData();
        Describe();
    }

    public void selectItem(int index)
    {
        if (mScrollList is not null && mScrollList.getAt(index).Exists(out var element)) __active(element);
    }

    private static int TabOf(string parameter) => parameter switch
    {
        "toElemental" => 1,
        "toChest" => 2,
        "toJoker" or "toExclusive" => 3,
        _ when GatchaManager.Instance.getChest(parameter) is not null => 2,
        _ when GatchaManager.Instance.getJoker(parameter) is not null || ExclusiveStonesManager.Instance.get(parameter) is not null => 3,
        _ when GatchaManager.Instance.getStone(parameter) is { StoneType: >= GatchaManager.eRewardSize.E_FIRE and <= GatchaManager.eRewardSize.E_AIR } => 1,
        _ => 0,
    };

    private bool checkCanChangeElement(int tab)
    {
        if (!mHolder.IsIdle || IsSecondPress) return false;
        if (tab != Cards || GatchaManager.Instance.availableJokers()) return true;
        UIUtils.showFeedbackText("TID_NO_JOKER_AVAILABLE");
        return false;
    }

    private void __setTab(int tab)
    {
        if (tab == mLastTab) return;
        mLastTab = tab;
        mSelected = null;
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, items, multiple: false, center: true, canPick: false, "", "Box", Tabs[tab]());
        // Some press long.
        mScrollList.setCallbackTapElement(Choose);
        mScrollList.setCallbackHoldElement(Choose);

        void Choose(SceneObject element)
        {
            if (!IsSecondPress) __active(element);
        }
    }

    private void __active(SceneObject element)
    {
        if (!mHolder.IsIdle || !element.Get<ScreenGatchaListItem>().Exists(out var item) || item == mSelected) return;
        if (mSelected.Exists()) mSelected.ItemEnabled = false;
        mSelected = item;
        item.ItemEnabled = true;
        mHolder.setUp(item.Good);
        Describe();
        TrackingStatesManager.Instance.TrackDropRate();
    }

    private void Describe()
    {
        if (!mSelected.Exists()) return;
        var good = mSelected.Good;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(itemName, texts.get(good.NameTID));
        UIUtils.setText(description, texts.get(good.DescriptionTID));
        // The guests themselves stand in place of the description.
        description.Owner.SetActive(good.Guests.Count == 0);
        guestsButton.SetActive(good.Guests.Count > 0);
        var shown = ExclusiveStonesManager.Instance.getDropTypeForStone(good.Sku) == IDrop.eDropType.E_WEEKLY ? GuestsOfWeek : 1;
        GuestCards.Fill(guests, good.Guests.Take(shown), "UI/Screens/ScreenGatcha Items/ScreenGatchaGuest");
        UIUtils.setText(insideTitle, good.Content);
        ShowRates(good);
        var has = good.Available > 0;
        UIUtils.setText(panelTitle, texts.get(good.TitleTID));
        availableIcon.Sprite = World.Current.Assets.Load<Sprite>(good.Picture);
        UIUtils.setText(available,
            good.Needed > 1 ? $"{UIUtils.formatWhole(good.Held)}/{UIUtils.formatWhole(good.Needed)}" : UIUtils.formatWhole(good.Available));
        UIUtils.setText(hint, texts.get(good.HintTID));
        UIUtils.setText(nextIn, texts.get(good.NextInTID));
        ShowKeys(good.Keys);
        ShowBalance(good);
        dungeonButton.SetActive(good.IsFromCurtain && Curtain is not null);
        openButton.SetActive(good.IsInUse && (has || good.HasKeys));
        UIUtils.setText(openText, texts.get(good.NextOpening switch
        {
            eOpenType.E_FREE => "TID_FREE",
            eOpenType.E_PAID => "TID_OPEN_KEYS",
            _ => good.OpenTID,
        }));
        buyButton.SetActive(good.IsInUse && !openButton.ActiveSelf && good.Price is not null);
        Picture(contentImage, good.ContentPicture);
        // There, keys, times and balances go before.
        Picture(placesImage, has || balance.ActiveSelf || dungeonButton.ActiveSelf || good.FreeIn > 0 ? "" : good.PlacesPicture);
        missing.SetActive(good.IsInUse && good.Missing.Length > 0);
        UIUtils.setText(missing.GetBelow<TextView>(), good.Missing);
        if (good.Price is not { } cost) return;
        priceIcon.Sprite = World.Current.Assets.Load<Sprite>(Currency.getTexture(cost.Type));
        UIUtils.setText(price, UIUtils.formatWhole(cost.Amount));
    }

    private static void Picture(ImageView place, string path)
    {
        place.Owner.SetActive(path.Length > 0);
        if (path.Length > 0) place.Sprite = World.Current.Assets.Load<Sprite>(path);
    }

    /// <summary>The server may keep them to itself.</summary>
    private void ShowRates(SummonGood good)
    {
        var config = ServerManager.SharedInstance.GetServerAuthBConfig().Members("config");
        var shows = !config.Has("showRates") || config.Flag("showRates");
        foreach (var part in (SceneObject[])[inside, ranks]) part.SetActive(shows);
        if (!shows) return;
        var texts = TranslationsManager.Instance;
        ranks.Node.DestroyChildren();
        if (good.ContentTID.Length > 0)
            foreach (var line in texts.get(good.ContentTID).Split('\n'))
                UIUtils.setText(ranks.Node.Make("UI/Screens/ScreenGatcha Items/ScreenGatchaLine"), line);
        ShowRanks(good.Chances);
        if (good.Certain is var (inARow, stars))
            UIUtils.setText(ranks.Node.Make("UI/Screens/ScreenGatcha Items/ScreenGatchaLine"),
                $"<color=gold>{texts.get("TID_GATCHA_CERTAIN", UIUtils.formatWhole(inARow), UIUtils.formatWhole(stars))}</color>");
        ShowMore(good);
    }

    /// <summary>Of what a card costs, unless that stands above already.</summary>
    private void ShowBalance(SummonGood good)
    {
        var currency = good.Type == ScreenGatchaListItem.eType.E_JOKER ? good.Price?.Type : null;
        balance.SetActive(currency is not null and not Currency.eType.E_HARD);
        if (!balance.ActiveSelf) return;
        balance.FindBelow("Icon")!.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>(Currency.getTexture(currency!.Value));
        UIUtils.setText(balance.FindBelow("Amount"), UIUtils.formatWhole(PlayerProfile.Instance.getCurrency(currency.Value)));
    }

    /// <summary>A row of stars for each rank that may be in it, with its chance.</summary>
    private void ShowRanks(IReadOnlyList<double> chances)
    {
        for (var i = 0; i < chances.Count; i++)
        {
            if (chances[i] <= 0) continue;
            var row = ranks.Node.Make("UI/Screens/ScreenGatcha Items/ScreenGatchaRank");
            for (var star = 1; star <= 5; star++)
                if (row.FindBelow("Star" + star.ToString(CultureInfo.InvariantCulture)).Exists(out var shown)) shown.SetActive(star <= i + 1);
            if (row.FindBelow("Chance").Exists(out var chance))
                UIUtils.setText(chance,
                    TranslationsManager.Instance.get("TID_SOULSTONE_DROP_RATE", StringUtils.FormatNumber(chances[i] * 100, 1)));
        }
    }

    /// <summary>There is room for the glyphs of a trunk; a tap tells the rest.</summary>
    private void ShowMore(SummonGood good)
    {
        var texts = TranslationsManager.Instance;
        var more = string.Join("\n\n",
            good.More.Where(static place => place.Any()).Select(place => string.Join('\n',
                place.Select(prize => $"{prize.Name}: {texts.get("TID_SOULSTONE_DROP_RATE", StringUtils.FormatNumber(prize.Chance, 1))}"))));
        TooltipManager.Instance.remove(inside);
        if (more.Length == 0) return;
        UIUtils.setText(ranks.Node.Make("UI/Screens/ScreenGatcha Items/ScreenGatchaLine"), $"<color=gold>{texts.get("TID_OPEN_RATES_MORE")}</color>");
        TooltipManager.Instance.add(inside, null, TooltipManager.eAnchorType.E_RIGHT,
            TooltipManager.eTooltipType.E_BIG_DESC, TooltipManager.eOffsetType.E_NONE, null, more);
    }

    private void ShowKeys(IReadOnlyDictionary<GatchaManager.eRewardSize, int> needed)
    {
        keys.Node.DestroyChildren();
        keys.SetActive(needed.Count > 0);
        foreach (var (size, count) in needed)
        {
            var slot = keys.Node.Make("UI/Screens/ScreenGatcha Items/ScreenGatchaKey");
            if (slot.FindBelow("Icon").Exists(out var icon)) icon.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>(GatchaManager.getKeysImagePath(size));
            if (slot.FindBelow("Amount").Exists(out var amount))
                UIUtils.setText(amount, $"{UIUtils.formatWhole(GatchaManager.Instance.obtainedKeys(size))}/{count}");
            TooltipManager.Instance.add(slot, null, TooltipManager.eAnchorType.E_CENTER, TooltipManager.eTooltipType.E_SHORT_DESC,
                TooltipManager.eOffsetType.E_NONE, null, TranslationsManager.Instance.get(GatchaManager.getKeysTID(size, singular: false)));
        }
    }

    [Tap("ButtonOpen")] private void __openPressed() => WhenReady(__open);
    [Tap("ButtonBuy")] private void __buyPressed() => WhenReady(__buy);

    /// <summary>Before the ring stands there, no way would lead back from it. What was pressed is meant for the good that lay there then.</summary>
    private void WhenReady(Action<SummonGood> press)
    {
        if (!IsSecondPress && mSelected.Exists(out var pressed)) whenLoaded(() =>
        {
            if (mSelected == pressed && mHolder.IsIdle) press(pressed.Good);
        });
    }

    private void __open(SummonGood good)
    {
        if (good.Type == ScreenGatchaListItem.eType.E_CHEST && !HasRoomForRunes())
            ManagerGameFlow.getThis().changeState(E_GATCHA_NO_SIM_ALLOWED, null, good.Sku);
        else Begin(good.NextOpening);
    }

    /// <summary>Nothing is paid before the server has said what is in the next one.</summary>
    private void __buy(SummonGood good)
    {
        if (good.Price is not { } cost) return;
        if (!good.HasNextReward) UIUtils.showFeedbackText("TID_SERVER_FEEDBACK_STILL_LOST");
        else ManagerGameFlow.getThis().spend(good.Sku, () => Begin(eOpenType.E_PAID), null, [cost]);
    }

    [Tap("ButtonInfo")]
    private void __info()
    {
        if (mSelected.Exists() && mHolder.IsIdle) ManagerGameFlow.getThis().changeState(E_GATCHA_EXCLUSIVE_STONE_INFO, null, mSelected.Good.Sku);
    }

    [Tap("BtnEvent")]
    private void __onDungeonExclusive()
    {
        if (Curtain is { } curtain && mHolder.IsIdle) ManagerGameFlow.getThis().changeState(E_SD_MAP_DETAIL, null, curtain.Sku, curtain.PrefabDetail);
    }

    [Tap("ButtonSkipAnimation")] private void __nextStepPressed() => mHolder.nextStepPressed();

    private void Begin(eOpenType type)
    {
        ShowPanels(false);
        mHolder.nextState(type);
    }

    private void ShowPanels(bool shown)
    {
        foreach (var panel in new[] { tabs, lower, items, left, right, buttons }) UIUtils.setGOVisible(panel, shown);
        if (mIsOpeningGacha == shown) UIUtils.uiTrigger(shown ? OpeningBar.Back : OpeningBar.Away, Owner);
        mIsOpeningGacha = !shown;
    }

    internal static bool HasRoomForRunes()
    {
        const int trunk = 5;
        var limits = LimitationsManager.Instance;
        return trunk + limits.GameRunesFree < limits.HardRunesInventory && limits.isFreeUnderLimit(0);
    }

    private void __back()
    {
        if (mHolder.CanSkip) mHolder.skip();
        else if (mHolder.giveUp()) ShowPanels(true);
        else if (mHolder.IsIdle) ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
    }
}
