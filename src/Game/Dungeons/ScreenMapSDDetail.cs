using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Dungeons;

/// <summary>The dungeons of a group: a tab for each, the levels of the chosen one on a path, and beside them what a level is about.
/// Its parameters are the group, or one of its regions, and a difficulty level to begin with; "," between them.</summary>
public class ScreenMapSDDetail : IScreen
{
    private const float TabGap = 14;

    [Part("Image")] private ImageView? mGOImage = null;
    [Part("MapAnchor")] private IScreenMapSDDetailMap mGOMap = null!;
    [Part("MapLoot")] private ScreenMapSDDetailMapLoot mGOMapLoot = null!;
    [Part("EventInfo")] private SceneObject mGOEventInfo = null!;
    [Part("ButtonGroup")] private SceneObject mGOButtonGroupParent = null!;
    [Part("GeneralTimerLeft")] private Countdown mGOGeneralTimer = null!;
    [Part("Icons")] private SceneObject mGOIcons = null!;
    [Part("ButtonLore")] private SceneObject mGOButtonLore = null!;

    private readonly Dictionary<TRegion, RegionTab> tabs = [];
    private SpecialDungeonManager.TSpans day;

    public TRewardPack? PricePerLevel => mGOMapLoot.PricePerLevel;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_MAP_DETAIL];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    // The Waking Ring leads here before the map does.
    public override Action? BackCallback => () =>
        ManagerGameFlow.getThis().changeState(AvatarManager.Instance.IsFeatureObtained("SpecialDungeons") ? E_SD_MAP : E_GATCHA, close);
    public override bool IsFullyLoaded => mGOMapLoot.IsFullyLoaded;

    /// <summary>The group that is shown; a region without one is shown alone.</summary>
    protected string Group { get; private set; } = "";
    protected TRegion? Region { get; private set; }

    /// <summary>The difficulty level that the panel shows.</summary>
    protected string Opened { get; private set; } = "";

    /// <summary>Where nobody asks for a level: the place of the last battle. Empty for the level to play next.</summary>
    protected virtual string Begins => LevelManager.Instance.LastPlayed;

    public override void configure(string parameters)
    {
        var (given, dungeons) = (parameters.Split(','), SpecialDungeonManager.Instance);
        var wanted = given.ElementAtOrDefault(1) ?? "";
        var last = wanted.Length > 0 ? wanted : LevelManager.Instance.LastPlayed;
        day = dungeons.Today;
        var region = dungeons.getRegion(given[0]);
        Group = region?.Group ?? given[0];
        var open = region is { Group: "" } ? [region] : dungeons.getGroupAvailableRegions(Group).ToArray();
        // Whoever comes from a battle, or from the choice of a team, finds the place where he was.
        region ??= open.FirstOrDefault(region => region == dungeons.getRegionWithDifficultyLevel(last)) ?? open.FirstOrDefault();
        MakeTabs(region is { Group: "" } ? [region] : dungeons.getGroupRegions(Group));
        if (region is not null) elementSelected(region, wanted.Length > 0 ? wanted : Begins);
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
    }

    public override void translate()
    {
        __setTitleTID(Region is { Group: "" } alone ? alone.Name : ScreenMapSDLevel.GetTidByGroup(Group));
        mGOMapLoot.translate();
    }

    /// <summary>On a new day other places are open, and some begin anew. Who stands before such a one is told.</summary>
    public override void update()
    {
        var (before, today) = (day, SpecialDungeonManager.Instance.Today);
        // Another message is read first: it may have to begin the game again.
        if (day == today && Region is not null || PopupManager.Instance.exists("DialogSystemMessage")) return;
        day = today;
        if (Region is { IsUnlocked: false }) Tell(PopupDialogSystemMessage.eType.E_SPECIAL_DUNGEON_EXPIRED);
        else if (Region is { } region && SpecialDungeonManager.hasBegunAnew(region, before, today)) Tell(PopupDialogSystemMessage.eType.E_SPECIAL_DUNGEON_RENEWED);
        else refreshTimer();

        static void Tell(PopupDialogSystemMessage.eType message) =>
            PopupDialogSystemMessage.OpenDialogSystemMessage(message, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    public override void shopClosed() => mGOMapLoot.Refresh();

    /// <summary>Shows what is open now, or the map if nothing is. Where it can, the chosen level stays.</summary>
    public void refreshTimer()
    {
        if (Region is { IsUnlocked: true } region) configure($"{region.Sku},{Opened}");
        else if (SpecialDungeonManager.Instance.getGroupDetailPrefab(Group).Length > 0) configure(Group);
        else BackCallback!();
        translate();
    }

    /// <summary>Shows a region with one of its levels chosen: the wanted one, or the one to play next.</summary>
    protected virtual void elementSelected(TRegion region, string difficultyLevelSku)
    {
        if (!region.IsUnlocked)
        {
            UIUtils.showFeedbackText("TID_REGION_NOT_AVAILABLE");
            return;
        }
        Region = region;
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Map, region.Sku);
        foreach (var (other, tab) in tabs) tab.Mark(other == region);
        if (mGOImage.Exists() && PictureOf(region).Exists(out var picture)) mGOImage.Sprite = picture;
        mMustPlayDroneMusic = region.Path;
        if (GetAudioObject.Exists(out var music)) music.fadePlayAudioDrones(1, region.Path);
        mGOGeneralTimer.TID = SpecialDungeonManager.isRenewed(region) ? "TID_DUNGEON_BEGINS_ANEW_IN" : "TID_DUNGEON_CLOSES_IN";
        mGOGeneralTimer.follow(() => region.Time);
        // What is always open leaves no gap before its signs.
        if (mGOGeneralTimer.Panel.Exists(out var panel)) panel.SetActive(region.Time >= 0);
        RegionSigns.Show(mGOIcons, region.Filter is null && region.Icons.Length < 2 ? [] : [region]);
        mGOEventInfo.SetActive(region.Filter?.hasCreatureFilters() == true);
        DungeonBadges.See(region);
        var dungeons = SpecialDungeonManager.Instance;
        // Where the player fought last may have begun anew since.
        var wanted = dungeons.getLevelWithDifficultyLevel(difficultyLevelSku);
        if ((wanted?.Region == region.Sku && dungeons.getLevelIsPlayable(wanted) ? wanted : dungeons.getLastUnlocked(region)) is not { } level) return;
        ShowPath(mGOMap, region, level);
        Open(level.DifficultyLevels[0]);
    }

    /// <summary>From then on the title names the chosen place. Whoever presses the lit tab keeps his level.</summary>
    protected virtual void TabPressed(TRegion region)
    {
        elementSelected(region, Opened);
        if (Region == region) __setTitleTID(region.Name + "_TITLE");
    }

    protected virtual void ShowPath(IScreenMapSDDetailMap map, TRegion region, TLevel level) => map.setUp(region, "Medium", Open);

    protected void Open(string difficultyLevelSku)
    {
        if (SpecialDungeonManager.Instance.getLevelWithDifficultyLevel(difficultyLevelSku) is not { } level) return;
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Special_Map, level.Region);
        Opened = difficultyLevelSku;
        mGOMap.Choose(difficultyLevelSku);
        mGOMapLoot.setUp(level);
        mGOButtonLore.SetActive(ConversationManager.Instance.Exists(Lore));
    }

    /// <summary>One place needs no tabs, and nobody waits for the dream of another day.</summary>
    protected virtual void MakeTabs(IEnumerable<TRegion> regions)
    {
        mGOButtonGroupParent.Node.DestroyChildren();
        tabs.Clear();
        foreach (var region in regions.Where(static region => region.IsUnlocked || !region.IsDaily))
        {
            var tab = tabs[region] = mGOButtonGroupParent.Node.Make<RegionTab>("UI/Screens/ScreenMapSDDetail Items/RegionTab");
            tab.setUp(region, () => TabPressed(region));
        }
        mGOButtonGroupParent.SetActive(tabs.Count > 1);
        // More than four get narrower, so that none lies over what is beside them.
        var room = ((RectNode)mGOButtonGroupParent.Node).Rect.Size.X + TabGap;
        foreach (var tab in tabs.Values)
            if (tab.RectNode.Rect.Size is var size && size.X + TabGap > room / tabs.Count) tab.RectNode.SetSize(new Vector2(room / tabs.Count - TabGap, size.Y));
    }

    private string Lore => $"opt_lore_{Region?.Sku}_{SpecialDungeonManager.Instance.getLevelWithDifficultyLevel(Opened)?.Sku}";

    /// <summary>None where all of a group look alike.</summary>
    internal static Sprite? PictureOf(TRegion region) => World.Current.Assets.Load<Sprite>("UI/Assets/Backgrounds/Art BGS/ElementalTower-" + region.InGameTag);

    [Tap("ButtonLore")] private void __throwConversation() => ConversationManager.Instance.Play(Lore);

    [Tap("EventInfo")]
    private void __onEventInfo() =>
        ManagerGameFlow.getThis().changeState(E_MAP_REQUIREMENTS_NEEDED, null, "regionSku:" + Region?.Sku, "mode:preview");
}

/// <summary>A region of a group, with the time until it opens if it is closed.</summary>
public sealed class RegionTab : Component
{
    [Part("Icon")] private ImageView icon = null!;
    [Part("Text")] private TextView text = null!;
    [Part("TimeLeft")] private SceneObject closed = null!;
    [Part("TimeLeftText")] private Countdown timeLeft = null!;
    [Part("notificationParent")] private SceneObject news = null!;

    public void setUp(TRegion region, Action press)
    {
        Owner.Name = "Button" + region.InGameTag;
        icon.Owner.SetActive(region.Icons.Length == 1);
        if (region.Icons.Length == 1) icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + region.Icons[0]);
        if (!region.IsUnlocked) icon.Colour = Theme.Current.ColourOf("night.light");
        text.Text = TranslationsManager.Instance.get(region.Name);
        closed.SetActive(!region.IsUnlocked);
        timeLeft.follow(() => region.Time);
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE,
            news, () => DungeonBadges.IsNew(region), null, GameNotificationsManager.NotificationGlobeType.RED);
        if (Get<PushButton>().Exists(out var button)) button.Clicked += press;
    }

    /// <summary>A tab that leads elsewhere.</summary>
    public void setUp(string picture, string name, Action press)
    {
        icon.Sprite = World.Current.Assets.Load<Sprite>(picture);
        text.Text = name;
        closed.SetActive(false);
        if (Get<PushButton>().Exists(out var button)) button.Clicked += press;
    }

    public void Mark(bool chosen) => UIUtils.enableButton(Owner, chosen);
}
