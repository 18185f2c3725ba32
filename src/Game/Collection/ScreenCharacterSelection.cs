using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>The team for a level. Its parameters are pairs of names and values, with ";" between them.</summary>
public sealed partial class ScreenCharacterSelection : IScreen
{
    private const string EnemiesSeen = "BattleEnemiesCharacterSelection", AurasSeen = "ViewAffectationsCharacterSelection",
        RaidModesSeen = "raids_mode_info", Tower = "toe_difficulty_level_0002";

    /// <summary>In units of the interface, and in their own sizes.</summary>
    private const float RoomForTeam = 1430, HolderWidth = 400, LargestHolder = 1.15f;

    [Part("Start")] private PriceButton start = null!;
    [Part("Anchors")] private SceneObject mGOAnchors = null!;
    [Part("Place")] private ImageView picture = null!;
    [Part("WhoWaits")] private WhoWaits enemies = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject filterAnchor = null!;
    [Part("BottomCenter")] private SceneObject mGOBottomCenter = null!;
    [Part("WarningBoxFilter")] private SceneObject mGOWarningBox = null!;
    [Part("Signs")] private SceneObject signs = null!;
    [Part("ButtonViewEnemies")] private SceneObject mGOViewEnemiesButton = null!;
    [Part("ButtonViewAffectations")] private SceneObject mGOViewAffectationsButton = null!;
    [Part("RaidStartButtons")] private SceneObject raidButtons = null!;
    [Part("StartSafeMode")] private PushButton startSafeMode = null!;
    [Part("ButtonBattleModes")] private SceneObject mGOButtonBattleModes = null!;
    [Part("Tries")] private TextView tries = null!;
    [Part("TimerAttempts")] private SceneObject noTries = null!;
    [Part("TimeLeft")] private Countdown nextTries = null!;

    private readonly List<CreatureHolder> mGOHolders = [];

    /// <summary>Creatures whose cards are still to be marked. A long list takes some frames.</summary>
    private readonly HashSet<string> unmarked = [];

    private Dictionary<string, string> given = [];
    private bool isOver;

    /// <summary>The window that says why nothing begins here.</summary>
    private SceneObject? told;

    private TLevelFilter? mLevelFilter;
    private CreatureListFilter mFilter = null!;

    public int CountSelected => Team.Count();

    /// <summary>Somebody else could come along.</summary>
    public bool HasRoom => CountSelected < mGOHolders.Count && getFirstSelectableGO().Exists();

    /// <summary>Against the beast of the guild, where creatures keep their wounds.</summary>
    public bool IsForRaid => Place is RaidsManager;
    public string LevelSku => given.GetValueOrDefault("levelSku", "");
    public UIScrollList? ScrollList { get; private set; }

    /// <summary>None where nothing is paid.</summary>
    public TRewardPack? PricePerLevel => Place is LevelManager or SpecialDungeonManager && Place.getDifficultyLevel(DifficultyLevelSku) is { } level
        ? RewardsParser.getRewards(level.Price)
        : null;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_MAP_DETAIL];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => mFilter.Shown ? mFilter.Hide : __back;
    public override bool IsFullyLoaded => mGOHolders.TrueForAll(static holder => holder.IsFullyLoaded);

    public string DifficultyLevelSku => given.GetValueOrDefault("difficultyLevelSku", "");
    private string RaidId => given.GetValueOrDefault("raidId", "");
    private RaidInstance? Raid => IsForRaid ? RaidsManager.Instance.getRaidInstanceByRaidId(RaidId) : null;
    private DungeonContent? Place => DungeonContent.Of(DifficultyLevelSku);
    private DungeonContent.TRegion? Region => Place?.getRegionWithLevel(LevelSku);
    private IEnumerable<string> Team => mGOHolders.Where(static holder => holder.HasCreature).Select(static holder => holder.ID);

    public override void configure(string parameters)
    {
        given = parameters.Split(';')
            .Select(static pair => pair.Split(':'))
            .Where(static pair => pair.Length == 2)
            .ToDictionary(static pair => pair[0], static pair => pair[1]);
        __setTitleTID("TID_CREATURE_SELECTION_TITLE");
        mLevelFilter = Region?.Filter;
        RegionSigns.Show(signs, mLevelFilter?.Signs ?? []);
        if (PlacePictures.Of(Place?.getLevel(LevelSku)).Exists(out var place)) picture.Sprite = place;
        enemies.show(DifficultyLevelSku, Raid?.CurrentWave ?? 0);
        for (var i = 0; i < (Place?.getDifficultyLevel(DifficultyLevelSku)?.Allies ?? 1); i++)
        {
            var holder = mGOAnchors.Node.Make<CreatureHolder>(CreatureHolder.Template);
            holder.unSetUp(forceShowSelectText: true);
            mGOHolders.Add(holder);
        }
        // Few stand larger, and four have room beside their enemies.
        mGOAnchors.Node.LocalScale = new Vector3(MathF.Min(LargestHolder, RoomForTeam / (mGOHolders.Count * (HolderWidth + 7))));
        mFilter = filterAnchor.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        mFilter.List = mGOBottomCenter;
        mFilter.configure(reorder, IsForRaid ? "guilds" : "pve", __filterClicked, levelFilter: mLevelFilter);
        foreach (var (button, key) in new[] { (mGOViewEnemiesButton, EnemiesSeen), (mGOViewAffectationsButton, AurasSeen) })
            ShowGlow(button, PersistenceManager.Instance.InfoButtons?.Contains(key) != true);
        start.setUp(PricePerLevel ?? new TRewardPack(), __play);
        start.Owner.Add<GreyPress>().Heard += () =>
        {
            if (CountSelected == 0) UIUtils.showFeedbackText("TID_PVP_ARENA_TEAM_EMPTY_STATE");
        };
        raidButtons.SetActive(IsForRaid);
        mGOButtonBattleModes.SetActive(IsForRaid);
        __selectTeam();
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
    }

    public override void translate() => mGOWarningBox.SetActive(mLevelFilter?.hasCreatureFilters() == true);

    public override void update()
    {
        if (isOver && ManagerGameFlow.getThis().CurrentState == E_TEAM_SELECTION) __back();
        if (IsForRaid) __explainOnce();
        if (ScrollList is not { } list) return;
        foreach (var id in unmarked.Where(list.existsElement).ToArray())
        {
            unmarked.Remove(id);
            list.Mark(id, hasSku(id));
        }
    }

    public bool hasSku(string id) => Team.Contains(id);

    /// <summary>The first creature that can be chosen; for whoever points at it.</summary>
    public SceneObject? getFirstSelectableGO() => ScrollList?.Box.Exists(out var box) == true
        ? box.Objects.FirstOrDefault(static element => element.Get<IScrollBoxItem>().Exists(out var item) && item.State == EScrollListElementState.E_NORMAL)
        : null;

    public void refreshCreatures()
    {
        ScrollList?.clean();
        ScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, mGOBottomCenter, false, true, false,
            IsForRaid ? UIScrollListFilterClass.idObtainedAll(CreatureStats.eMode.E_CLASS_LEVEL, mFilter, RaidId)
                : UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL,
                    UIScrollListFilterTypeCreature.eScreenFilter.TEAM_SELECTION, null, mFilter));
        ScrollList.setCallbackTapElement(onTappedElement);
        ScrollList.setCallbackTapDisabledElement(onTappedDisabledElement);
        ScrollList.setCallbackHoldElement(__creatureHold);
        ScrollList.setCallbackHoldElementDisabled(__creatureHold);
        ScrollList.setCallbackLoaded(() => mFilter.Empty = !mFilter.HasElements(ScrollList));
        unmarked.UnionWith(Team);
        if (IsForRaid) __updateRaidButtons();
    }

    /// <summary>Who was here last, as far as he may come and is still there.</summary>
    private void __selectTeam()
    {
        var teams = TeamsManager.Instance;
        var wanted = Enum.TryParse<TeamsManager.eTeam>(given.GetValueOrDefault("teamType"), out var named) && Enum.IsDefined(named)
            ? named
            : TeamsManager.eTeam.E_DEFAULT_TEAM;
        if (!Tutorial.TutorialManager.Instance.IsMainTutorialComplete()) wanted = TeamsManager.eTeam.E_SAVE_PREVIOUS_TEAM;
        teams.loadTeamByDifficultyLevelSku(DifficultyLevelSku, DifficultyLevelSku == Tower ? TeamsManager.eTeam.E_DEFAULT_TEAM : wanted);
        var ids = teams.getValidIDs(mGOHolders.Count);
        if (Raid is { } raid && ids.RemoveAll(raid.hasFallen) > 0) teams.setIDsOfTeam(ids);
        foreach (var id in ids)
            if (mLevelFilter?.isValid(CreatureManager.Instance.get(id)) != false) Add(id);
        __updateButtons();
    }

    private bool Add(string id)
    {
        if (hasSku(id) || CreatureManager.Instance.get(id) is not { IsPlayable: true }
            || !mGOHolders.Find(static holder => !holder.HasCreature).Exists(out var place)) return false;
        place.setUp(CreatureHolder.eMode.E_CHARACTER_SELECTION_POPUP, id, onCancelCreature, false, "CharacterSelection");
        unmarked.Add(id);
        __updateButtons();
        return true;
    }

    private void onTappedElement(SceneObject element)
    {
        if (IdOf(element) is { } id && !Add(id)) UIUtils.showFeedbackText("TID_TEAM_COMPLETE");
    }

    private void onTappedDisabledElement(SceneObject element)
    {
        if (mGOHolders.Find(holder => holder.HasCreature && holder.ID == IdOf(element)).Exists(out var place)) place.cancel();
        else if (IdOf(element) is { } id && Raid?.hasFallen(id) == true) UIUtils.showFeedbackText("TID_GUILDS_RAID_CREATURES_DEAD_LIST");
        else if (IdOf(element) is { } away && Whereabouts.Tell(away) is { Length: > 0 } where) UIUtils.showFeedbackText(where);
    }

    private void onCancelCreature(string id, bool holdingMouse)
    {
        unmarked.Remove(id);
        ScrollList?.Mark(id, false);
        __updateButtons();
    }

    private void __creatureHold(SceneObject element)
    {
        if (Tutorial.TutorialManager.Instance.IsMainTutorialComplete() && IdOf(element) is { } id)
            ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, id, "OWN");
    }

    private void reorder(ICreatureFilter filter) => refreshCreatures();

    private void __filterClicked()
    {
        if (ScrollList is not null) mFilter.filterPressed();
        else UIUtils.showFeedbackText("TID_LIST_NOT_LOADED");
    }

    private void __updateButtons()
    {
        Enable(CountSelected > 0);
        enemies.compare([.. Team.Select(static id => CreatureManager.Instance.get(id)).OfType<CreatureData>()]);
    }

    private void __explainOnce()
    {
        if (!ManagerGameFlow.getThis().CanChangeState || ManagerGameFlow.getThis().CurrentState != E_TEAM_SELECTION
            || PersistenceManager.Instance.InfoButtons?.Contains(RaidModesSeen) == true) return;
        PersistenceManager.Instance.addInfoButton(RaidModesSeen);
        PopupManager.Instance.surprise(__battleModePressed);
    }

    private void __updateRaidButtons()
    {
        var left = Raid?.AttemptsLeft ?? 0;
        start.Owner.SetActive(left > 0);
        noTries.SetActive(left == 0);
        UIUtils.setText(tries, left > 0 ? RaidTexts.TriesLeft(Raid!) : "");
        if (left == 0 && Raid is { } raid) nextTries.follow(() => raid.TimeRefresh);
    }

    private void Enable(bool usable)
    {
        if (start.Get<PushButton>().Exists(out var button)) button.Interactable = usable;
        startSafeMode.Interactable = usable;
        if (start.Get<BaseUISound>().Exists(out var sound)) sound.setSFXByName(usable ? "/click_in" : "/click_disabled", null);
    }

    /// <summary>Nobody goes into a dungeon with too few by accident.</summary>
    private void __play()
    {
        TeamsManager.Instance.setIDsOfTeam([.. Team]);
        if (IsForRaid) __askForRaid(safeMode: false);
        else if (!LevelEntrance.IsStillOpen(DifficultyLevelSku)) return;
        else if (Place is SpecialDungeonManager && CountSelected < mGOHolders.Count)
            ManagerGameFlow.getThis().openConfirmPopup(__spend, null, "TID_CONFIRM_MISSING_CREATURES", "TID_CONFIRM_MISSING_CREATURES_TITLE");
        else __spend();
    }

    /// <summary>Whoever taps twice pays once.</summary>
    private void __spend() =>
        LevelEntrance.Fight(LevelSku, DifficultyLevelSku, Team, Steps.IsSet(given.GetValueOrDefault("allyAvatar", "")),
            Steps.IsSet(given.GetValueOrDefault("enemyAvatar", "")), again: false, close, paid: () => Enable(false));

    [Tap("StartSafeMode")]
    private void __playRaidSafeMode()
    {
        if (CountSelected == 0) return;
        if (PersistenceManager.Instance.getTeamByLevelSku(DifficultyLevelSku).Length == 0) TeamsManager.Instance.setIDsOfTeam([.. Team]);
        __askForRaid(safeMode: true);
    }

    [Tap("ButtonBattleModes")] private void __battleModePressed() => ManagerGameFlow.getThis().changeState(E_GUILD_RAID_INFO_BATTLE_MODES);

    private void __askForRaid(bool safeMode)
    {
        if (CountSelected < mGOHolders.Count)
            ManagerGameFlow.getThis().openConfirmPopup(() => __fightRaid(safeMode), null,
                "TID_CONFIRM_MISSING_CREATURES", "TID_CONFIRM_MISSING_CREATURES_TITLE");
        else __fightRaid(safeMode);
    }

    /// <summary>The raid is over while the player still chooses.</summary>
    public void expired()
    {
        // Whoever was asked whether so few shall go need not answer any more.
        PopupManager.Instance.close("DialogConfirm");
        __error(ManagerGuilds.eError.E_410_GONE);
    }

    /// <summary>Says why nothing begins here, and leads back. Whoever looks at one of his creatures goes after that.</summary>
    private void __error(ManagerGuilds.eError error)
    {
        const string NotNow = "TID_GUILDS_ERROR_CAN_NOT_BE_ACTIVATED";
        // The clock and the server may both say so.
        if (told.Exists()) return;
        var (title, body) = error switch
        {
            ManagerGuilds.eError.E_406_NOT_ACCEPTABLE or ManagerGuilds.eError.E_410_GONE => ("TID_TAB_EXPIRED", "TID_GUILDS_RAID_EXPIRED_USER_KICK"),
            ManagerGuilds.eError.E_405_METHOD_NOT_ALLOWED => (NotNow, "TID_GUILDS_EMPTY_STATE_KICKED_FEEDBACK"),
            ManagerGuilds.eError.E_429_TOO_MANY_REQUESTS => (NotNow, NotNow + "_DESC"),
            ManagerGuilds.eError.E_417_EXPECTATION_FAILED => (NotNow, "TID_GUILDS_RAID_CREATURES_DEAD_LIST"),
            ManagerGuilds.eError.E_425_NOT_IN_GUILD => (NotNow, "TID_GUILDS_RAID_NO_AVAILABLE_TIME"),
            ManagerGuilds.eError.E_SERVICE_UNAVAILABLE => ("TID_POPUP_GUILD_MAINTENANCE_MODE", "TID_POPUP_GUILD_MAINTENANCE_MODE_DESC"),
            _ => (NotNow, QuestFailure.General),
        };
        told = UIUtils.showGuildConfirmationPopup(title, body, "UI/Assets/Icons/cross-red", () => isOver = true, null);
    }

    /// <summary>The guild paid when it began.</summary>
    private void __fightRaid(bool safeMode)
    {
        Enable(false);
        ManagerGameFlow.getThis().playRaidsLevel(close, error =>
        {
            __error(error);
            ManagerGuilds.getThis().raidStatus();
        }, LevelSku, DifficultyLevelSku, RaidId, string.Join(',', Team), safeMode);
    }

    private void __back()
    {
        var flow = ManagerGameFlow.getThis();
        if (IsForRaid) flow.changeState(E_GUILDS_MAIN, close, nameof(ScreenGuildsMain.eInitialTab.E_RAIDS));
        else if (Region is not { } region) flow.changeState(E_CITY_BUILDING, close);
        else if (Place is LevelManager) flow.changeState(E_MAP_DETAIL, close, region.Sku, DifficultyLevelSku);
        else flow.changeState(E_SD_MAP_DETAIL, close, region.Group.Length > 0 ? region.Group : region.Sku, region.PrefabDetail, DifficultyLevelSku);
    }

    [Tap("ButtonViewEnemies")]
    private void __viewEnemiesPressed()
    {
        See(mGOViewEnemiesButton, EnemiesSeen);
        ManagerGameFlow.getThis().changeState(E_BATTLE_ENEMIES_WAVE_INFO, null, Region?.Sku ?? "",
            LevelSku, DifficultyLevelSku, Place is LevelManager ? "BattleEnemies" : "BattleEnemiesSD");
    }

    [Tap("ButtonViewAffectations")]
    private void __viewAffectationsPressed()
    {
        See(mGOViewAffectationsButton, AurasSeen);
        if (Team.Any(static id => CreatureManager.Instance.get(id) is { HeroicRank: > 0 }))
            ManagerGameFlow.getThis().changeState(E_HEROIC_AFFECTATIONS, null, string.Join(',', Team));
        else UIUtils.showFeedbackText("TID_NO_AURAS");
    }

    private static void See(SceneObject button, string key)
    {
        PersistenceManager.Instance.addInfoButton(key);
        ShowGlow(button, false);
    }

    private static void ShowGlow(SceneObject button, bool shown) => UIUtils.setActive(button.FindBelow("GlowHighlightedHolder"), shown);
    private static string? IdOf(SceneObject element) => element.Get<ListCreatureCircularCard>().Exists(out var card) ? card.Sku : null;
}
