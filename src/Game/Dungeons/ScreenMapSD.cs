using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Dungeons;

/// <summary>The special dungeons: a picture for each group of them.</summary>
public sealed class ScreenMapSD : IScreen
{
    private SpecialDungeonManager.TSpans day;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_MAP, close);

    public override void configure(string parameters)
    {
        TrackingStatesManager.Instance.TrackStwkMapFunnel(TrackingStatesManager.eMapStep.Map, "");
        day = SpecialDungeonManager.Instance.Today;
        foreach (var place in Owner.GetAllBelow<ScreenMapSDLevel>()) place.ConfigureGroup(place.Owner.Name, Play);
        __setTitleTID("TID_SPECIAL_DUNGEONS_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
    }

    /// <summary>Another day opens other places.</summary>
    public override void update()
    {
        if (day == SpecialDungeonManager.Instance.Today) return;
        day = SpecialDungeonManager.Instance.Today;
        foreach (var place in Owner.GetAllBelow<ScreenMapSDLevel>()) place.ShowGroup(place.Owner.Name);
    }

    /// <summary>The place may have closed while the player looked at it.</summary>
    private void Play(string group)
    {
        if (SpecialDungeonManager.Instance.getGroupDetailPrefab(group) is { Length: > 0 } detail)
            ManagerGameFlow.getThis().changeState(E_SD_MAP_DETAIL, close, group, detail);
        else ScreenMapSDLevel.SayClosed(group);
    }
}

/// <summary>A place. It is called like its group, and seen only while one of its dungeons is open.</summary>
public sealed class ScreenMapSDLevel : Component
{
    [Part("Picture")] private ImageView picture = null!;
    [Part("Plate")] private SceneObject plate = null!;
    [Part("TextName")] private TextView mTextName = null!;
    [Part("TimerText")] private Countdown mTimerText = null!;
    [Part("Always")] private SceneObject always = null!;
    [Part("AllParent")] private SceneObject mAllParent = null!;
    [Part("IconsParent")] private SceneObject mIconsParent = null!;
    [Part("AnchorLock")] private SceneObject mAnchorLock = null!;
    [Part("notificationParent")] private SceneObject mAnchorNotification = null!;

    /// <summary>A group with one open dungeon is called like it.</summary>
    public static string GetTidByGroup(string group)
    {
        var dungeons = SpecialDungeonManager.Instance;
        var open = dungeons.getGroupAvailableRegions(group).ToArray();
        return open.Length == 1
            ? open[0].Name
            : Text(group, dungeons.getGroupAvailability(group) == SpecialDungeonManager.EGroupAvailability.E_ALL ? "" : "_SOMEELEMENTS");
    }

    /// <summary>Asked by whatever leads there. If the player's level is too low, it tells him when the place opens.</summary>
    /// <param name="feature">A group, or all special dungeons.</param>
    public static bool MayEnter(string feature)
    {
        if (IsUnlocked(feature)) return true;
        UIUtils.showBuildingFeedbackText(TranslationsManager.Instance.get("TID_REGION_LOCKED_FEEDBACK"), AvatarManager.Instance.unlockLevel(feature));
        return false;
    }

    public static void SayClosed(string group)
    {
        var (tid, texts) = (Text(group, "_CLOSED_INFO"), TranslationsManager.Instance);
        UIUtils.showFeedbackText(texts.get(tid) == tid ? "TID_REGION_NOT_AVAILABLE" : tid);
    }

    public void ConfigureGroup(string group, Action<string> play)
    {
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, mAnchorNotification,
            () => IsUnlocked(group) && DungeonBadges.IsNew(group), null, GameNotificationsManager.NotificationGlobeType.RED);
        if (Get<PushButton>().Exists(out var button)) button.Clicked += () =>
        {
            if (MayEnter(group)) play(group);
        };
        ShowGroup(group);
    }

    public void ShowGroup(string group)
    {
        var (dungeons, isUnlocked) = (SpecialDungeonManager.Instance, IsUnlocked(group));
        var open = dungeons.getGroupAvailableRegions(group).ToArray();
        Owner.SetActive(open.Length > 0);
        if (open.Length == 0) return;
        UIUtils.setText(mTextName, TranslationsManager.Instance.get(GetTidByGroup(group)));
        if (ScreenMapSDDetail.PictureOf(open[0]).Exists(out var ofToday)) picture.Sprite = ofToday;
        picture.Colour = Theme.Current.ColourOf(isUnlocked ? "cream.light" : "plum");
        plate.SetActive(isUnlocked);
        mIconsParent.SetActive(isUnlocked);
        mTimerText.follow(() => open[0].Time);
        always.SetActive(open[0].Time < 0);
        // What is always open says so below.
        mAllParent.SetActive(isUnlocked && open[0].Time >= 0 && open.Length > 1 && dungeons.getGroupAvailability(group) == SpecialDungeonManager.EGroupAvailability.E_ALL);
        RegionSigns.Show(mIconsParent, isUnlocked && dungeons.getGroupAvailability(group) == SpecialDungeonManager.EGroupAvailability.E_SOME ? open : []);
        mAnchorLock.Node.DestroyChildren();
        if (!isUnlocked)
            mAnchorLock.Node.Make<IslandsLockedItem>("UI/Prefabs/Lists/IslandsLockedItem").Set(GetTidByGroup(group), AvatarManager.Instance.unlockLevel(group));
    }

    private static bool IsUnlocked(string group) => AvatarManager.Instance.IsFeatureObtained(group);

    private static string Text(string group, string kind) => $"TID_MAP_NAME_SPECIAL_REGION_{group.ToUpperInvariant()}{kind}";
}
