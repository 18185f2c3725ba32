using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Guilds;

/// <summary>The hall of the guilds: the player's own, its quests, its raids and its shop, or the ways into one.</summary>
public sealed class ScreenGuildsMain : IScreen
{
    public enum eInitialTab { E_MAIN, E_SHOP, E_QUESTS, E_RAIDS }

    private const int Main = 0, Quests = 1, Raids = 2, Shop = 3;
    private const string Info = "Guilds";

    private static readonly eGuildTab[] Tracked = [eGuildTab.Guild, eGuildTab.Quests, eGuildTab.Raids, eGuildTab.Guild_Shop];

    [Part("ButtonGroup")] private SceneObject tabs = null!;
    [Part("MainTab")] private ScreenGuildsMainTab main = null!;
    [Part("GuildsQuests")] private Quests.ScreenGuildsQuestsTab quests = null!;
    [Part("GuildsRaids")] private ScreenGuildsRaidsTab raids = null!;
    [Part("ChestContainer")] private ScreenGuildsChestContainer chest = null!;
    [Part("GuildsShop")] private ScreenGuildsShopTab shop = null!;
    [Part("BGNavBar")] private SceneObject mGOBGNavBar = null!;
    [Part("ButtonHelp")] private SceneObject mGOHelpButton = null!;
    [Part("GlowHighlightedHolder")] private SceneObject glow = null!;

    private ButtonGroup mButtonGroup = null!;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_GUILD_COINS];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => chest.IsFullyLoaded;
    public override Action? BackCallback => __close;
    public override Action? HomeCallback => __close;

    /// <param name="parameters">The tab to begin with, by one of its names.</param>
    public override void configure(string parameters)
    {
        main.configure();
        chest.configure(ShowHall);
        OpeningBar.Prepare(GONavBar);
        OpeningBar.Prepare(mGOBGNavBar);
        UIUtils.setGOVisible(glow, PersistenceManager.Instance.InfoButtons?.Contains(Info) != true);
        PersistenceManager.Instance.UnlockedGuilds = true;
        mButtonGroup = new ButtonGroup(__tabSelected, tabs, "", autoClickFirst: false);
        mButtonGroup.setCheckCanPressFunction(__canChangeTab);
        mButtonGroup.forceClick(Guilds.UserGuildId.Length == 0 ? Main : parameters switch
        {
            "toShop" or nameof(eInitialTab.E_SHOP) => Shop,
            "toRaid" or nameof(eInitialTab.E_RAIDS) => Raids,
            "toQuest" or nameof(eInitialTab.E_QUESTS) => Quests,
            _ => Main,
        });
        if (Guilds.getDaysToDismantle() is var days && Guilds.shouldShowInactivityPopup(days)) Guilds.showInactivityPopup(days);
        __checkLevel();
        Guilds.CollectLeftovers();
    }

    public override void translate()
    {
        __setTitleTID("TID_GUILDS_SCREEN_TITLE");
        main.refreshData();
        shop.translate();
    }

    /// <summary>One piece of news after the other. A closed hall has been left when that was read.</summary>
    public override void update()
    {
        // A trunk that is being opened comes first: its prizes couldn't be shown over other news.
        if (chest.IsOpening) return;
        if (!Flow.CanChangeState || Flow.CurrentState != E_GUILDS_MAIN) return;
        if (!Guilds.ServiceIsAvailable) __close();
        else if (Guilds.IsIdle && Guilds.getPendingRewards() is { Count: > 0 }) Greet(E_QUESTS_REWARD);
        else if (Guilds.UserGuildId.Length > 0 && PersistenceManager.Instance.LastGuildLevel is >= 0 and var seen && seen < Guilds.getUserGuildLevel())
            Greet(E_GUILD_LEVEL_UP);
        else if (RaidsManager.Instance.PendingReward is not null) Greet(E_GUILD_RAID_LOOT);
        else if (Guilds.IsIdle && RaidsManager.Instance.ExpiredInstance is { CanBeCollected: false, IsOutdated: false } raid)
        {
            if (PersistenceManager.Instance.ExpiredRaids?.Contains(raid.RaidId) != true)
                UIUtils.showGuildConfirmationPopup("TID_GUILDS_RAID_FINISHED", "TID_GUILDS_RAID_TIME_UP", "UI/Assets/Icons/stat-patience", null, null);
            RaidsManager.Instance.seenExpired(raid.Region);
        }
    }

    private static void Greet(ManagerGameFlow.eGameState news) => Flow.surprise(news);

    /// <summary>The guild has changed.</summary>
    /// <param name="selectedTab">-1 stays where the player is.</param>
    public void refreshData(int selectedTab)
    {
        main.refreshData();
        quests.refresh();
        refreshRaids();
        shop.translate();
        if (Guilds.UserGuildId.Length == 0) selectedTab = Main;
        // A trunk that is being opened stays in sight.
        if (selectedTab >= 0 && !chest.IsOpening) mButtonGroup.forceClick(selectedTab);
        __checkLevel();
        refreshNotifications();
    }

    public void refreshQuests() => quests.refresh();

    public void refreshRaids()
    {
        raids.refresh();
        chest.refreshKeys();
    }

    /// <summary>What lay in the trunk was taken. The player may have left the guild meanwhile.</summary>
    public void chestPurchased()
    {
        chest.initialState();
        if (Guilds.UserGuildId.Length == 0) refreshData(Main);
    }

    public void refreshActivityFeed() => main.refreshActivityFeed();

    public static void refreshNotifications() => GameNotificationsManager.Instance.forceExecute();

    [Tap("ButtonHelp")]
    private void Help()
    {
        PersistenceManager.Instance.addInfoButton(Info);
        UIUtils.setGOVisible(glow, false);
        Flow.changeState(E_GUILDS_HELP_SECTION, null, "main,quests,raids");
    }

    private void ShowHall(bool shown)
    {
        foreach (var part in new[] { tabs, raids.Owner, mGOHelpButton }) UIUtils.setGOVisible(part, shown);
        UIUtils.uiTrigger(shown ? OpeningBar.Back : OpeningBar.Away, Owner);
    }

    private static bool __canChangeTab(int tab)
    {
        if (tab == Main || Guilds.UserGuildId.Length > 0) return true;
        UIUtils.showFeedbackText("TID_GUILDS_EMPTY_FEEDBACK");
        return false;
    }

    private void __tabSelected(int tab, bool forced)
    {
        UIUtils.setGOVisible(main.Owner, tab == Main);
        UIUtils.setGOVisible(quests.Owner, tab == Quests);
        UIUtils.setGOVisible(raids.Owner, tab == Raids);
        UIUtils.setGOVisible(chest.Owner, tab == Raids);
        UIUtils.setGOVisible(shop.Owner, tab == Shop);
        if (tab == Quests) quests.configure();
        if (tab == Raids)
        {
            raids.configure();
            chest.refreshKeys();
        }
        if (tab == Shop) shop.configure();
        TrackingStatesManager.Instance.TrackGuildTabs(Tracked[tab]);
    }

    /// <summary>The first look at a guild is no news.</summary>
    private static void __checkLevel()
    {
        var (before, now) = (PersistenceManager.Instance.LastGuildLevel, Guilds.getUserGuildLevel());
        if (Guilds.UserGuildId.Length > 0 && (before < 0 || before > now)) PersistenceManager.Instance.LastGuildLevel = now;
    }

    private void __close()
    {
        if (chest.giveUp()) return;
        Flow.changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, () =>
        {
            Guilds.generateSeenPlayers();
            Guilds.generateSeenQuests();
            Guilds.kickedUsed();
            close();
        });
    }
}

/// <summary>What the guild's own currency buys.</summary>
public sealed class ScreenGuildsShopTab() : ShopShelf(ShopManager.EShopType.E_GUILDS);
