using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Game.City.Buildings;
using static Stonewake.Game.City.CityBuildingManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>The town, from which nearly every way begins.</summary>
public sealed partial class ScreenCityBuilding : IScreen
{
    public const string NAME = "CityBuilding";

    private static readonly (string Button, ManagerGameFlow.eGameState State, int Fade)[] Ways =
    [
        ("BattleButton", E_MAP, FadeBlocker.FADE_NONE), ("AvatarButton", E_AVATAR, FadeBlocker.FADE_NONE), ("InboxButton", E_INBOX, FadeBlocker.FADE_NONE),
        ("SettingsButton", E_CITY_BUILDING_SETTINGS, FadeBlocker.FADE_NONE), ("MissionsButton", E_MISSIONS, FadeBlocker.FADE_NONE),
        ("BubblesTasksButton", E_BUBBLES_TASKS, FadeBlocker.FADE_NONE), ("ButtonDailyReward", E_DAILY_REWARDS, FadeBlocker.FADE_NONE),
        ("BattlePassButton", E_BATTLE_PASS, FadeBlocker.FADE_NONE), ("LotteryButton", E_LOTTERY, FadeBlocker.FADE_NONE),
        ("TeamManagementButton", E_CHARACTER_MANAGEMENT, FadeBlocker.FADE_BASIC), ("SkinsManagementButton", E_SKINS_MANAGEMENT, FadeBlocker.FADE_BASIC),
        ("InventoryButton", E_INVENTORY, FadeBlocker.FADE_NONE), ("ChatPanel", E_NEW_CHAT, FadeBlocker.FADE_NONE),
    ];

    /// <summary>What stands at which place of the town.</summary>
    private static readonly (string Anchor, Func<SceneObject, IScreenCityBuilding> Make)[] Houses =
    [
        ("SchoolAnchor", static thing => thing.Add<ScreenCityBuildingSchool>()),
        ("GatchaAnchor", static thing => thing.Add<ScreenCityBuildingGatcha>()),
        ("AcademyTrainingAnchor", static thing => thing.Add<ScreenCityBuildingAcademyTraining>()),
        ("TradingHouseAnchor", static thing => thing.Add<ScreenCityBuildingLandExpeditions>()),
        ("HardCurrencyBuildingAnchor", static thing => thing.Add<ScreenCityBuildingCurrencies>()),
        ("ResidenceAnchor", static thing => thing.Add<ScreenCityBuildingMagicalShop>()),
        ("GuildsAnchor", static thing => thing.Add<ScreenCityBuildingGuilds>()),
        ("ArenaAnchor", static thing => thing.Add<ScreenCityBuildingArena>()),
        ("QuestsAnchor", static thing => thing.Add<ScreenCityBuildingQuest>()),
        ("MenagerieAnchor", static thing => thing.Add<ScreenCityBuildingMenagerie>()),
    ];

    /// <summary>In the order in which it will be wanted.</summary>
    private static readonly string[] Needed =
    [
        "Scene/CityBuilding", "UI/Screens/ScreenCityBuilding", "UI/Prefabs/Navigation/NavigationBars/ScreenNavigationBarCityBuilding",
        "Scene/Canvas Objects/CityBuilding/CityBuildingCamera", "Audio/Music/Menus/Audio",
    ];

    [Part("Labels")] private ParallaxController mArea = null!;
    [Part("Fill")] private ImageView experience = null!;
    [Part("Name")] private TextView avatarName = null!;
    [Part("Level")] private TextView avatarLevel = null!;
    [Part("AnchorLoader")] private SceneObject mGOAnchorLoader = null!;
    [Part("Cover")] private SceneObject cover = null!;
    [Part("LotteryButton")] private SceneObject mGOLotteryButton = null!;
    [Part("GuildsLoading")] private SceneObject mGOGuildsLoading = null!;
    [Part("BattlePassButton")] private SceneObject mBattlePassButton = null!;
    [Part("ClosedIcon")] private SceneObject mGOEventsClosed = null!;
    [Part("NotifCollect")] private SceneObject mGOEventsCollect = null!;
    [Part("LoadingAnchor")] private SceneObject mGOEventsLoading = null!;

    private readonly List<IScreenCityBuilding> mBuildings = [];
    private Canvas3DCityBuilding mCanvas3D = null!;
    private string mStrTo = "";
    private DateTime mStart;
    private bool mScreenOnTop = true, mEnterInGuilds, mEventsInitialized;

    public bool ComesFromLogin { get; private set; }
    public bool AreBuildingsLoaded => mBuildings.Count > 0 && !IsOpeningHouses;
    /// <summary>Nothing covers it any more.</summary>
    public bool IsInSight => !cover.Exists() || !cover.ActiveSelf;
    public bool ScrollEnabled { set => mArea.ScrollEnabled = value; }

    /// <summary>Has the town built while the player still waits for something else.</summary>
    public static void Prepare()
    {
        for (var i = 0; i < Needed.Length; i++) World.Current.Assets.LoadAsync<ObjectTemplate>(Needed[i], Needed.Length - i);
    }

    public override string GetName() => NAME;
    public override string NavBar => "ScreenNavigationBarCityBuilding";
    public override INavBar.eItem[] LayoutNavBarComponents => AvatarManager.Instance.isBuildingObtained(eBuildingType.arena)
        ? [INavBar.eItem.E_CURRENCY_ENERGY, INavBar.eItem.E_CURRENCY_PVP_ENERGY, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT]
        : [INavBar.eItem.E_CURRENCY_ENERGY, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];

    public override bool IsFullyLoaded => mCanvas3D.Loaded && mStrTo.Length == 0;
    public override Action? BackCallback => null;
    public override ManagerBack.eBackSecondaryAction BackSecondaryAction => ManagerBack.eBackSecondaryAction.E_EXIT_GAME;

    public override void configure(string parameters)
    {
        mStart = TimeUtils.NowUTC;
        TrackingStatesManager.Instance.MapSource = TrackingStatesManager.eMapSource.Main;
        ComesFromLogin = parameters == "true";
        if (parameters is "toLottery" or "toMagicalShop") mStrTo = parameters;
        ManagerAnnouncements.Instance.getAnnouncements();
        UIUtils.showNotBlockingLoader(mGOAnchorLoader);
        mCanvas3D = Owner.Add<Canvas3DCityBuilding>();
        mCanvas3D.configureScene(0);
        foreach (var (name, state, fade) in Ways)
            if (Owner.FindBelow(name).Exists(out var way) && way.Get<PushButton>().Exists(out var button))
                button.Clicked += () => ManagerGameFlow.getThis().changeState(state, fade);
        if (ManagerGameFlow.NeedsToShowPopupByGlobalPlayerTime())
            GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, Owner.FindBelow("SettingsButton"),
                SocialPlatformManager.SharedInstance.IsSignInMissing, null, GameNotificationsManager.NotificationGlobeType.RED);
        BattlePassManager.Instance.InitialiseIfNecessary();
        if (AvatarManager.Instance.isBuildingObtained(eBuildingType.expeditions)) LandExpeditionsManager.Instance.InitialiseIfNecessary();
        MissionsManager.Instance.checkDailyConnection();
        mBattlePassButton.SetActive(AvatarManager.Instance.IsFeatureObtained("battlePass"));
        refreshNotifications();
        ManagerLiveEvents.getThis().askForLost();
        // A prize may be won over the town, too.
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, Owner.FindBelow("EventsButton"),
            static () => MissionsManager.Instance.haveToCollect(IMission.eMissionType.E_EVENT, false), _ => refreshEventsButton(),
            GameNotificationsManager.NotificationGlobeType.NONE);
        UIUtils.setActive(Owner.FindBelow("GuildsButton"), !AvatarManager.isBuildingCommingSoon(eBuildingType.guilds));
        UIUtils.setActive(Owner.FindBelow("GuildsLock"), !AvatarManager.Instance.isBuildingObtained(eBuildingType.guilds));
        if (Owner.FindBelow("ChatPanel").Exists(out var panel)) ManagerChat.getThis().AddChatConfiguration(panel);
        ShowAvatar();
        if (ComesFromLogin && AvatarManager.Instance.Level <= LastLevelOfTasks)
        {
            Seen.BubbleTaskInfo |= ServerManager.SharedInstance.GetServerAuthBConfig().At("config").Flag("bubblePopup");
            if (!MissionsManager.Instance.areBubbleNotifications()) showBubbleTasksButtonHint();
        }
        refreshTriggeredOffers();
        TutorialManager.Instance.RegisterTutorialFinishedEvent(__onTutorialFinished);
    }

    /// <summary>There is a card as long as a free one waits.</summary>
    public void refreshNotifications() => UIUtils.setGOVisible(mGOLotteryButton, FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY));

    /// <summary>It says whether an event has a prize, and is grey until that is known.</summary>
    public void refreshEventsButton()
    {
        mEventsInitialized = ManagerLiveEvents.getThis().Loaded;
        var waits = MissionsManager.Instance.numToCollect(IMission.eMissionType.E_EVENT, false) > 0;
        foreach (var (sign, isShown) in new[] { (mGOEventsClosed, !waits), (mGOEventsCollect, waits) })
        {
            sign.SetActive(isShown);
            sign.GetOrAdd<UIImageModifier>()
                .SetState(mEventsInitialized ? UIImageModifier.EImageState.E_IMAGE_NORMAL : UIImageModifier.EImageState.E_IMAGE_DISABLED, false, false);
        }
        mGOEventsLoading.SetActive(!mEventsInitialized);
    }

    public override void translate()
    {
        mArea.translate();
        ShowAvatar();
    }

    public override void update()
    {
        if (mCanvas3D.Initialized) SetUpTown(mCanvas3D);
        if (mCanvas3D.Loaded && mStrTo.Length > 0)
        {
            // The flow is in the popup's state already; only the popup itself is missing.
            var (popup, _) = (mStrTo == "toLottery" ? "Lottery" : "MagicalShop", mStrTo = "");
            if (!PopupManager.Instance.enqueue(popup, popup, "", UIManager.eUILayer.E_NORMAL_UI).Exists())
                ManagerGameFlow.getThis().changeState(E_CITY_BUILDING);
        }
        if (UIUtils.hasPressed() && !mArea.IsMouseOverNavigation) mArea.closeNavigation();
        mArea.update();
        if (mEventsInitialized != ManagerLiveEvents.getThis().Loaded) refreshEventsButton();
        if (BattlePassManager.Instance.HasEnded) BattlePassManager.Instance.InitialiseIfNecessary();
        if (mCanvas3D.Loaded) InboxManager.Instance.Timer.callInbox();
        refreshNotifications();
        mGOGuildsLoading.SetActive(AvatarManager.Instance.isBuildingObtained(eBuildingType.guilds) && !ManagerGuilds.getThis().IsInitialized);
        StepGreetings();
        SwingSword();
        if (!mEnterInGuilds || ManagerGuilds.getThis().UpdatingBackgroundInfo) return;
        mEnterInGuilds = false;
        ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN);
    }

    /// <summary>Leads from a house to what it is for.</summary>
    public static void gotoBuilding(eBuildingType type)
    {
        var avatar = AvatarManager.Instance;
        if (!avatar.isBuildingObtained(type) && !AvatarManager.isBuildingCommingSoon(type))
        {
            UIUtils.showBuildingFeedbackText("TID_FEATURE_LOCKED_FEEDBACK", avatar.unlockLevel(type));
            return;
        }
        var isNew = type == eBuildingType.arena && !PersistenceManager.Instance.UnlockedArena
            || type == eBuildingType.expeditions && !PersistenceManager.Instance.UnlockedLandExpedtions;
        if (isNew) GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "unlock");
        if (type == eBuildingType.arena) PersistenceManager.Instance.UnlockedArena = true;
        if (type == eBuildingType.expeditions) PersistenceManager.Instance.UnlockedLandExpedtions = true;
        var flow = ManagerGameFlow.getThis();
        switch (type)
        {
            case eBuildingType.arena: flow.changeState(E_ARENA); break;
            case eBuildingType.gatcha: flow.changeState(E_GATCHA, FadeBlocker.FADE_BASIC); break;
            case eBuildingType.guilds when Open.Exists(out var town): town.buttonGuildsPressed(); break;
            case eBuildingType.hard or eBuildingType.soft when HasRoomForRunes(): flow.changeState(E_COLLECT_REWARD, null, type.ToString()); break;
            case eBuildingType.hard or eBuildingType.soft: flow.changeState(E_AFK_NO_SIM_ALLOWED); break;
            case eBuildingType.menagerie: flow.changeState(E_CHARACTER_COLLECTION, FadeBlocker.FADE_BASIC); break;
            case eBuildingType.quest: flow.changeState(E_QUESTS); break;
            case eBuildingType.magicalShop: flow.changeState(E_MAGICAL_SHOP); break;
            case eBuildingType.school: flow.changeState(E_AVATAR, FadeBlocker.FADE_BASIC); break;
            case eBuildingType.expeditions: flow.changeState(E_LAND_EXPEDITIONS); break;
            // The training ground leads to the altar.
            case eBuildingType.training: flow.executeShortcut("godAltar"); break;
        }
    }

    [Tap("ShopButton")]
    private void shop() => ManagerGameFlow.getThis().openShop("ShopButton", "");

    [Tap("EventsButton")]
    private void ToEvents()
    {
        if (ManagerLiveEvents.getThis().Loaded) ManagerGameFlow.getThis().changeState(E_EVENTS, FadeBlocker.FADE_BASIC);
    }

    /// <summary>Enters as soon as the game knows what others have changed there.</summary>
    [Tap("GuildsButton")]
    public void buttonGuildsPressed()
    {
        var guilds = ManagerGuilds.getThis();
        if (!AvatarManager.Instance.isBuildingObtained(eBuildingType.guilds))
            UIUtils.showBuildingFeedbackText("TID_FEATURE_LOCKED_FEEDBACK",
                AvatarManager.isBuildingCommingSoon(eBuildingType.guilds) ? -1 : AvatarManager.Instance.unlockLevel(eBuildingType.guilds));
        else if (!guilds.ServiceIsAvailable)
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_GUILDS_NOT_INITIALIZED, UIManager.eUILayer.E_NORMAL_UI);
        else if (guilds.IsInitialized)
        {
            guilds.updateData();
            mEnterInGuilds = true;
        }
    }

    public void refreshBuilding(eBuildingType type) => Each(type, static house => house.refresh2D());
    public void setBuildingEnabled(eBuildingType type, IScreenCityBuilding.eEnableType enabled) => Each(type, house => house.EnabledType = enabled);

    public void setOnlyBuildingEnabled(eBuildingType type) =>
        mBuildings.ForEach(house => house.EnabledType = house.Type == type
            ? IScreenCityBuilding.eEnableType.E_ENABLED
            : IScreenCityBuilding.eEnableType.E_NOT_CLICKABLE);

    public bool resetBuildingsState()
    {
        mBuildings.ForEach(static house => house.resetBuildingState());
        return AreBuildingsLoaded;
    }

    public bool isBuildingNavOpen() => mArea.IsBuildingNavOpen;
    public void blockParallax(bool blocked) => mArea.block(blocked);
    public void centerToBuilding(eBuildingType type) => mArea.centerToBuilding(Find(type));

    /// <summary>The plate with the house's name.</summary>
    public SceneObject? getNamePlate(eBuildingType type) => Find(type).Exists(out var house) && house.NamePlate.Exists(out var plate) ? plate.Owner : null;

    internal bool HasSignAt(Vector2 pointer) => mBuildings.Exists(house => house.HasSignAt(pointer));

    /// <summary>Where the house is seen, in pixels.</summary>
    public bool getProjected(eBuildingType type, out Vector3 position)
    {
        position = default;
        if (!Find(type).Exists(out var house) || !mCanvas3D.Camera.Exists(out var camera)) return false;
        position = camera.WorldToScreen(house.Node.Position) with { Z = 0 };
        return true;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (GetAudioObject.Exists() && UIManager.Instance.isOnTop(Owner) != mScreenOnTop) HearHarbour(!mScreenOnTop);
    }

    protected override void OnDestroyed()
    {
        HearHarbour(false);
        TrackingStatesManager.Instance.TrackCustomPlayerMode_Building((int)(TimeUtils.NowUTC - mStart).TotalSeconds);
        base.OnDestroyed();
    }

    private void HearHarbour(bool heard)
    {
        const float time = 2;
        mScreenOnTop = heard;
        if (GetAudioObject.Exists(out var music) && !music.isEnding) music.fadePlayAudioDrones(time, heard ? mMustPlayDroneMusic : "");
    }

    internal static ScreenCityBuilding? Open => ScreenManager.Instance.get<ScreenCityBuilding>(NAME);

    /// <summary>For as much as a trunk can hold.</summary>
    private static bool HasRoomForRunes()
    {
        const int trunk = 5;
        var limits = LimitationsManager.Instance;
        return trunk + limits.GameRunesFree < limits.HardRunesInventory && limits.isFreeUnderLimit(0);
    }

    private IScreenCityBuilding? Find(eBuildingType type) => mBuildings.Find(house => house.Type == type);
    private void Each(eBuildingType type, Action<IScreenCityBuilding> action) => mBuildings.FindAll(house => house.Type == type).ForEach(action);

    private void SetUpTown(Canvas3DCityBuilding canvas)
    {
        canvas.configure();
        foreach (var (anchor, make) in Houses)
            if (canvas.Base!.FindBelow(anchor).Exists(out var place) && place.Node.Children.FirstOrDefault().Exists(out var house))
                mBuildings.Add(make(house.Owner));
        canvas.Base!.Add<TownLife>();
        if (canvas.Base!.Get<CityBuildingScene>().Exists(out var town)) mArea.configure(town, canvas.Camera!);
        foreach (var house in mBuildings)
        {
            house.configure(__clickBuilding, canvas.Camera!, canvas.Layer);
            mArea.add2DBuildingLabel(house, AvatarManager.isBuildingCommingSoon(house.Type) ? CityNameItem.EActive.E_COMING_SOON
                : AvatarManager.Instance.isBuildingObtained(house.Type) ? CityNameItem.EActive.E_ACTIVE : CityNameItem.EActive.E_LOCKED);
        }
        FindNewHouses();
        mGOAnchorLoader.Node.DestroyChildren();
    }

    private void __clickBuilding(SceneObject thing)
    {
        if (!thing.Get<IScreenCityBuilding>().Exists(out var house)) return;
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + (house.isBuildingEnabled ? "click_in" : "invalid"));
        if (GlobalConfiguration.SHOW_CITYBUILDING_NAVIGATION) mArea.openNavigation(house, BuildingNav.Template);
        else gotoBuilding(house.Type);
    }

    private void ShowAvatar()
    {
        var avatar = AvatarManager.Instance;
        UIUtils.setText(avatarName, avatar.Name);
        UIUtils.setText(avatarLevel, avatar.Level.ToString(CultureInfo.InvariantCulture));
        experience.FillAmount = avatar.MaxXPRelative == 0 ? 1 : avatar.XPRelative / avatar.MaxXPRelative;
    }
}
