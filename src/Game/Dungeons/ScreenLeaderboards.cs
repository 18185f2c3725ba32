using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Dungeons.LeaderboardsManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Dungeons;

/// <summary>The fastest in a group of dungeons. The twin towers have boards for the
/// tower, each floor and each room; elsewhere it is the last level that counts.
/// Its parameters are the group and one of the towers, with ";" between them. Other groups begin with their first region.</summary>
public sealed class ScreenLeaderboards : IScreen
{
    private enum eLeaderboardToTType { E_MAIN, E_STAGE, E_LEVEL }

    private static readonly (eLeaderboardToTType, string)[] Kinds =
        [
            (eLeaderboardToTType.E_MAIN, "TID_LEADERBOARD_TOT_MAIN"), (eLeaderboardToTType.E_STAGE, "TID_LEADERBOARD_TOT_STAGE"),
            (eLeaderboardToTType.E_LEVEL, "TID_LEADERBOARD_TOT_LEVEL")
        ];

    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;
    [Part("NotInGuild")] private SceneObject mGONotInGuildState = null!;
    [Part("MyPositionPosition")] private SceneObject mGOMyPositionPosition = null!;
    [Part("AnchorLoader")] private SceneObject mGOAnchorLoader = null!;
    [Part("TimeLeftData")] private Countdown mGOTimerValue = null!;
    [Part("ButtonGroupBottom")] private SceneObject mGOTabs = null!;
    [Part("ListTabsStage")] private SceneObject mGOListTabsStage = null!;
    [Part("btnLayout")] private SceneObject mGOLevelButtonsParent = null!;
    [Part("ButtonLeague")] private SceneObject general = null!;
    [Part("ButtonTop100")] private SceneObject guild = null!;
    [Part("PlayerInfo")] private SceneObject mGOPlayerInfo = null!;
    [Part("Username")] private TextView mGOUsername = null!;
    [Part("LeaguePositionNumber")] private TextView mGOLevel = null!;

    private readonly List<SceneObject> tabs = [], stages = [], rooms = [];
    private readonly HashSet<SceneObject> lit = [];
    private eLeaderboardType mLeaderboardType = eLeaderboardType.E_GENERAL;
    private eLeaderboardToTType mToTType;
    private DungeonContent.TRegion? region;
    private int mCurrentStage, room, asked;
    private bool isTower;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_SD_MAP_DETAIL, close);

    public override void configure(string parameters)
    {
        var given = parameters.Split(';');
        isTower = given[0] == "GroupTwinTowers";
        region = isTower ? SpecialDungeonManager.Instance.getRegion(given.ElementAtOrDefault(1) ?? "")
            : SpecialDungeonManager.Instance.getGroupRegions(given[0]).FirstOrDefault();
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        foreach (var (type, tid) in isTower ? Kinds : [])
            AddTab(tabs, mGOTabs, "Tab", TranslationsManager.Instance.get(tid), () => (mToTType, mCurrentStage, room) = (type, 0, 0));
        foreach (var other in isTower ? [] : SpecialDungeonManager.Instance.getGroupRegions(given[0]))
            AddTab(tabs, mGOTabs, "Tab", TranslationsManager.Instance.get(other.Name), () => region = other);
        for (var i = 0; isTower && i < LevelsOfAStage; i++)
        {
            var number = i;
            AddTab(stages, mGOListTabsStage, "Number", (i + 1).ToString(CultureInfo.InvariantCulture), () => (mCurrentStage, room) = (number, 0));
            AddTab(rooms, mGOLevelButtonsParent, "Number", "", () => room = number);
        }
        mGOPlayerInfo.SetActive(!isTower);
        __refreshList();
    }

    public override void translate()
    {
        UIUtils.setText(mGOUsername, AvatarManager.Instance.Name);
        UIUtils.setText(mGOLevel, TranslationsManager.Instance.get("TID_LEVEL", AvatarManager.Instance.Level.ToString(CultureInfo.InvariantCulture)));
    }

    private void AddTab(List<SceneObject> row, SceneObject parent, string template, string text, Action choose)
    {
        var tab = parent.Node.Make("UI/Screens/ScreenLeaderboards Items/" + template);
        if (tab.GetBelow<TextView>().Exists(out var label)) label.Text = text;
        UIUtils.setButtonCallback(tab, () =>
        {
            if (lit.Contains(tab)) return;
            choose();
            __refreshList();
        });
        row.Add(tab);
    }

    [Tap("ButtonLeague")] private void __generalPressed() => Show(eLeaderboardType.E_GENERAL);
    [Tap("ButtonTop100")] private void __guildPressed() => Show(eLeaderboardType.E_GUILD);

    private void Show(eLeaderboardType type)
    {
        if (type == mLeaderboardType) return;
        mLeaderboardType = type;
        __refreshList();
    }

    /// <summary>Only the newest question is answered here: whoever taps on sees what he tapped last.</summary>
    private void __refreshList()
    {
        if (region is null) return;
        Mark();
        var number = ++asked;
        mGOEmptyState.SetActive(false);
        mGONotInGuildState.SetActive(false);
        mGOTimerValue.follow(static () => -1);
        Clean(mGOMyPositionPosition);
        mGOMyPositionPosition.SetActive(false);
        if (mGOAnchorLoader.Node.Children.Count == 0) UIUtils.showNotBlockingLoader(mGOAnchorLoader);
        var boards = LeaderboardsManager.Instance;
        var levels = region.Levels.ToArray();
        if (mLeaderboardType == eLeaderboardType.E_GUILD && ManagerGuilds.getThis().UniverseGuildId.Length == 0) Failed(eErrorType.E_405_NOT_IN_A_GUILD);
        else if (!isTower) boards.getTOTByLevel(mLeaderboardType, levels[^1].Sku, Found, Failed);
        else if (mToTType == eLeaderboardToTType.E_MAIN) boards.getTOTByRegion(mLeaderboardType, region.Sku, Found, Failed);
        else if (mToTType == eLeaderboardToTType.E_STAGE) boards.getTOTByRegionStage(mLeaderboardType, region.Sku, mCurrentStage + 1, Found, Failed);
        else boards.getTOTByLevel(mLeaderboardType, levels[mCurrentStage * LevelsOfAStage + room].Sku, Found, Failed);

        void Found(TLeaderboard board)
        {
            if (this.Exists() && number == asked) __requestReceived(board);
        }

        void Failed(eErrorType error)
        {
            if (!this.Exists() || number != asked) return;
            Clean(mGOAnchorLoader);
            Fill([]);
            mGONotInGuildState.SetActive(true);
            // He has been sent away, and doesn't know it yet.
            if (ManagerGuilds.getThis().UniverseGuildId.Length > 0)
                UIUtils.showGuildConfirmationPopup("TID_LEADERBOARD_GUILD", "TID_LEADERBOARD_NOT_IN_GUILD", "UI/Assets/Icons/cross-red", null, null);
            // Another press asks again.
            lit.Clear();
        }
    }

    private void __requestReceived(TLeaderboard board)
    {
        Clean(mGOAnchorLoader);
        Fill(board.Users);
        mGOEmptyState.SetActive(board.Users.Count == 0);
        // One that was over when it came would come again and again.
        mGOTimerValue.follow(() => board.TimeLeft, board.TimeLeft > 0 ? __refreshList : null);
        if (board.Best is not { } best || board.Users.Any(IsMe)) return;
        mGOMyPositionPosition.SetActive(true);
        ScreenLeaderboardsListItem.Make(mGOMyPositionPosition, 0, isMe: true)
            .configure(board.Position, AvatarManager.Instance.Name, AvatarManager.Instance.Level, best, false);
    }

    private void Fill(IReadOnlyList<TUserInfo> users) =>
        _ = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, false, false, false, "", "Box", UIScrollListFilterClass.idLeaderboards(users));

    private void Mark()
    {
        __setTitleTID(region!.Name + "_LEADERBOARD");
        var chosen = isTower ? (int)mToTType : SpecialDungeonManager.Instance.getGroupRegions(region!.Group).ToList().IndexOf(region);
        foreach (var (number, tab) in tabs.Index()) Light(tab, number == chosen);
        foreach (var (number, tab) in stages.Index()) Light(tab, number == mCurrentStage);
        foreach (var (number, tab) in rooms.Index())
        {
            Light(tab, number == room);
            // As the tower itself numbers them.
            UIUtils.setText(tab.GetBelow<TextView>(), (mCurrentStage * LevelsOfAStage + number + 1).ToString(CultureInfo.InvariantCulture));
        }
        UIUtils.enableButton(general, mLeaderboardType == eLeaderboardType.E_GENERAL);
        UIUtils.enableButton(guild, mLeaderboardType == eLeaderboardType.E_GUILD);
        mGOListTabsStage.SetActive(isTower && mToTType != eLeaderboardToTType.E_MAIN);
        mGOLevelButtonsParent.SetActive(isTower && mToTType == eLeaderboardToTType.E_LEVEL);
    }

    private void Light(SceneObject tab, bool isLit)
    {
        UIUtils.enableButton(tab, isLit);
        if (isLit) lit.Add(tab);
        else lit.Remove(tab);
    }

    private static void Clean(SceneObject place)
    {
        place.Node.DestroyChildren();
    }
}

/// <summary>Who has climbed highest on the Endless Stair.</summary>
public sealed class ScreenLeaderboardTOE : IScreen
{
    [Part("MyPositionPosition")] private SceneObject mGOMyPositionPosition = null!;
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;

    private UIScrollList? list;
    private ScreenLeaderboardsListItem? mine;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_SD_MAP_DETAIL, close);

    public override void configure(string parameters)
    {
        var tower = TowerOfEternityManager.Instance;
        __setTitleTID("TID_MAP_NAME_SPECIAL_REGION_21_LEADERBOARD");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        mGOEmptyState.SetActive(tower.Leaderboard.Count == 0);
        list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, false, false, false, "", "Box", UIScrollListFilterClass.idLeaderboardTOE());
        if (tower.Me is not { } me) return;
        mGOMyPositionPosition.SetActive(true);
        mine = ScreenLeaderboardsListItem.Make(mGOMyPositionPosition, me.Position, isMe: true);
        mine.configure(me.Position, AvatarManager.Instance.Name, me.Level, 0, true);
        mine.Owner.SetActive(false);
        list.setCallbackLoaded(() => ShowInTheMiddle(me.Position));
    }

    /// <summary>The player's own row stands below the list for as long as it isn't seen there.</summary>
    public override void update()
    {
        if (mine.Exists() && list!.Loaded) mine.Owner.SetActive(!(list.getHolderElement("me").Exists(out var row) && row.ActiveSelf));
    }

    private void ShowInTheMiddle(int position)
    {
        var seen = list!.Box!.getVisibleElementsInVerticalList();
        var place = (position - 0.75f - 0.5f * seen) / (list.Count - seen);
        if (list.existsElement("me") && place is >= 0 and <= 1) list.centerList(place);
    }
}

public static class LeaderboardLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idLeaderboards(IReadOnlyList<TUserInfo> users) => new(new UIScrollListFilterTypeLeaderboards(users));
        public static UIScrollListFilterClass idLeaderboardTOE() => new(new UIScrollListFilterTypeLeaderboardTOE());
    }
}

/// <summary>The fastest first.</summary>
public sealed class UIScrollListFilterTypeLeaderboards(IReadOnlyList<TUserInfo> users) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var (index, user) in users.Index())
        {
            var (isMe, avatar) = (IsMe(user), AvatarManager.Instance);
            var row = ScreenLeaderboardsListItem.Make(box.Content.Owner, index + 1, isMe);
            row.configure(index + 1, isMe ? avatar.Name : user.Name, isMe ? avatar.Level : user.Level, user.Score, false);
            box.add(row.Owner);
            yield return null;
        }
    }
}

/// <summary>The highest first.</summary>
public sealed class UIScrollListFilterTypeLeaderboardTOE : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var tower = TowerOfEternityManager.Instance;
        foreach (var (index, player) in tower.Leaderboard.Index())
        {
            var isMe = player.Position == tower.Me?.Position;
            var row = ScreenLeaderboardsListItem.Make(box.Content.Owner, index + 1, isMe);
            row.configure(index + 1, isMe ? AvatarManager.Instance.Name : player.Name, player.Level, 0, true);
            if (isMe) row.Owner.Name = "me";
            box.add(row.Owner);
            yield return null;
        }
    }
}

/// <summary>Somebody on a board.</summary>
public sealed class ScreenLeaderboardsListItem : IScrollBoxItem
{
    private static readonly string[] First = ["1st", "2nd", "3rd"];

    [Part("Position")] private TextView mGOPositionValue = null!;
    [Part("Level")] private TextView mGOLevelValue = null!;
    [Part("Username")] private TextView mGOUsername = null!;
    [Part("Time")] private TextView mGOTimeValue = null!;
    [Part("Hourglass")] private SceneObject mGOHourglass = null!;

    /// <param name="place">The first three look like it.</param>
    public static ScreenLeaderboardsListItem Make(SceneObject parent, int place, bool isMe) =>
        parent.Node.Make<ScreenLeaderboardsListItem>("UI/Screens/ScreenLeaderboards Items/ScreenLeaderboard"
            + (First.ElementAtOrDefault(place - 1) ?? (isMe ? "YourPosition" : "Player")));

    /// <param name="time">Seconds.</param>
    /// <param name="toe">On the Endless Stair it is the level that counts.</param>
    public void configure(int position, string username, int level, int time, bool toe)
    {
        var levelText = level == 0 ? "N/A" : TranslationsManager.Instance.get(toe ? "TID_STAIR_STEP_NUMBER" : "TID_LEVEL", level.ToString(CultureInfo.InvariantCulture));
        mGOPositionValue.Text = position < (toe ? 1 : 0) ? toe ? "--" : "-" : UIUtils.formatWhole(position);
        mGOUsername.Text = username;
        mGOLevelValue.Text = toe ? "" : levelText;
        mGOTimeValue.Text = toe ? levelText : TimeUtils.getShortTime(time);
        mGOHourglass.SetActive(!toe);
    }
}
