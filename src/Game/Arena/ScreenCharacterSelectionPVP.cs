using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>
/// The player's team for a contest, and opposite the other one. Its parameter is a kind and, behind ":", the team to rehearse with or the opponent's id.
/// </summary>
public sealed class ScreenCharacterSelectionPVP : IScreen
{
    public enum eType { E_TEST, E_BATTLE, E_REVENGE }

    [Part("TeamSelf")] private SceneObject mGOTeamSelf = null!;
    [Part("TeamEnemy")] private SceneObject mGOTeamEnemy = null!;
    [Part("BottomCenter")] private SceneObject mGOBottomCenter = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject filterAnchor = null!;
    [Part("ToogleTeams")] private SceneObject mGOToogleTeams = null!;
    [Part("PassOpponent")] private SceneObject mGOPassOpponent = null!;
    [Part("ButtonPassOpponent")] private SceneObject mGOButtonPassOpponent = null!;
    [Part("PassAmount")] private TextView mGOButtonPassOpponentAmount = null!;
    [Part("TimerPassOpponent")] private SceneObject mGOPassOpponentTimer = null!;
    [Part("Timer")] private TextView mGOTimer = null!;
    [Part("ButtonResetTimer")] private PriceButton mGOButtonResetTimer = null!;
    [Part("Start")] private PriceButton mGOStart = null!;
    [Part("GlowAvailable")] private SceneObject mGOGlowAvailable = null!;

    private eType kind = eType.E_BATTLE;
    private string mPlayerRevengeId = "";
    private int mTeamNumber;

    /// <summary>The team that rehearses. The home team does so against any other.</summary>
    private int? mTeamTest;

    /// <summary>None until the opponent is there.</summary>
    private TeamPicker? picker;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_PVP_ENERGY];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => picker is { IsFilterShown: true } ? picker.HideFilter : __back;

    private static PVPManager Arena => PVPManager.Instance;
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private bool mIsTest => kind == eType.E_TEST;
    private bool mIsRevenge => kind == eType.E_REVENGE;

    public override void configure(string parameters)
    {
        __setTitleTID("TID_CREATURE_SELECTION_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        foreach (var part in new[] { mGOTeamSelf, mGOTeamEnemy, mGOPassOpponent, mGOToogleTeams, mGOStart.Owner, mGOGlowAvailable }) part.SetActive(false);
        var parts = parameters.Split(':');
        if (!Enum.TryParse(parts[0], out kind) || mIsRevenge && parts.Length < 2) kind = eType.E_BATTLE;
        if (mIsTest)
        {
            mTeamTest = parts.Length > 1 && int.TryParse(parts[1], out var team) && team < PVPManager.DefenceTeam ? team : PVPManager.DefenceTeam;
            if (mTeamTest != PVPManager.DefenceTeam) mTeamNumber = mTeamTest.Value;
            __configure();
        }
        else if (mIsRevenge) Flow.addActionPVPRevenge(mPlayerRevengeId = parts[1], __configure);
        else Flow.addActionPVPMatchmakingNext(false, __configure);
    }

    public override void translate()
    {
        if (picker is not null) ShowTeams();
    }

    public override void update()
    {
        picker?.update();
        if (!mGOPassOpponent.ActiveSelf) return;
        var passes = (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_PASS_POINT);
        mGOButtonPassOpponent.SetActive(passes > 0);
        mGOButtonResetTimer.Owner.SetActive(passes == 0);
        mGOPassOpponentTimer.SetActive(passes < PVPManager.MaxPassPoint);
        UIUtils.setText(mGOButtonPassOpponentAmount, $"{ArenaTexts.Number(passes)}/{ArenaTexts.Number(PVPManager.MaxPassPoint)}");
        UIUtils.setText(mGOTimer, PassPointsTimer.Instance.getReloadTime());
    }

    /// <summary>The opponent is there, if there is one; the player may have gone meanwhile.</summary>
    private void __configure()
    {
        if (!this.Exists()) return;
        if (!mIsTest && (Arena.EnemyInfo is not { } opponent || mIsRevenge && opponent.ID != mPlayerRevengeId))
        {
            UIUtils.showFeedbackText("TID_PVP_NO_OPPONENT");
            __back();
            return;
        }
        foreach (var part in new[] { mGOTeamSelf, mGOTeamEnemy, mGOStart.Owner }) part.SetActive(true);
        mGOToogleTeams.SetActive(mTeamTest is null or PVPManager.DefenceTeam);
        mGOPassOpponent.SetActive(kind == eType.E_BATTLE);
        picker =
            new TeamPicker(mGOTeamSelf, mGOBottomCenter, filterAnchor,
                UIScrollListFilterTypeCreature.eScreenFilter.TEAM_SELECTION_PVP, "pvp")
            { Changed = __updateButtons };
        mGOStart.setUp(mIsTest ? "" : $"pvpEnergy:{PVPManager.PVPBattleEnergyPrice}", __play);
        mGOButtonResetTimer.setUp($"hc:{PVPManager.HCRefillPassPoint}", __nextOpponent);
        foreach (var (team, toggle) in mGOToogleTeams.GetAllBelow<CheckToggle>().Index())
        {
            toggle.Group = mGOToogleTeams.GetOrAdd<ToggleGroup>();
            toggle.SetSilently(team == mTeamNumber);
            toggle.Changed += on => { if (on) __selectTeam(team); };
        }
        ShowTeams();
        __selectTeam(mTeamNumber);
        TrackingStatesManager.Instance.TrackPVPMatchMaking(TrackingStatesManager.PvP_Step.Start_Teams, picker.Team);
    }

    private void __selectTeam(int team)
    {
        mTeamNumber = team;
        // Before the first contest the team of the defence stands in the place of the first one.
        picker!.Show(Arena.getTeam(team == 0 && Arena.getTeam(team).Count == 0 ? PVPManager.DefenceTeam : team));
    }

    private void ShowTeams()
    {
        var own = AvatarManager.Instance;
        Describe(mGOTeamSelf, own.Name, own.Level, own.HouseSku, mIsTest ? null : Arena.MeInCurrentLeaderboard?.RankingPoints);
        if (mIsTest)
        {
            Describe(mGOTeamEnemy, TranslationsManager.Instance.get("TID_TEST_DEFENSE"), own.Level, own.HouseSku, null);
            ArenaCards.Show(mGOTeamEnemy, Arena.getTeam(PVPManager.DefenceTeam),
                static creature => Flow.changeState(E_CHARACTER_DETAIL, null, creature.ID, "OWN"));
            return;
        }
        if (Arena.EnemyInfo is not { } opponent) return;
        Describe(mGOTeamEnemy, opponent.Avatar.Name, opponent.Avatar.Level, opponent.Avatar.HouseSku, opponent.RankingPoints);
        var places = ArenaCards.PlacesOf(mGOTeamEnemy);
        foreach (var place in places) ArenaCards.Put(place, "");
        foreach (var (place, creature) in places.Zip(opponent.Enemies.Values))
            if (ArenaCards.Put(place, creature.ID, creature).Exists(out var card))
                card.setPressedCallback(static creature => Flow.changeState(E_CHARACTER_DETAIL, null, creature.ID, "ENEMY_PVP"));
    }

    /// <param name="points">None for somebody without a place in the season.</param>
    private static void Describe(SceneObject side, string name, int level, string house, long? points)
    {
        UIUtils.setText(side.FindBelow("Username"), name);
        UIUtils.setText(side.FindBelow("LevelValue"), ArenaTexts.Number(level));
        UIUtils.setActive(side.FindBelow("RankingPoints"), points is not null);
        UIUtils.setText(side.FindBelow("PointsValue"), ArenaTexts.Number(points ?? 0));
        ArenaTexts.ShowHouse(side.FindBelow("HouseIcon"), house);
    }

    private void __updateButtons()
    {
        var any = picker!.Team.Count > 0;
        UIUtils.setButtonEnabled(mGOStart.Owner, any);
        mGOGlowAvailable.SetActive(any);
    }

    [Tap("ButtonPassOpponent")]
    private void __nextOpponent()
    {
        if (PlayerProfile.Instance.getCurrency(Currency.eType.E_PASS_POINT) > 0)
        {
            TrackingStatesManager.Instance.TrackPVPMatchMaking(TrackingStatesManager.PvP_Step.View_Next, picker!.Team);
            Flow.addActionPVPMatchmakingNext(true, () => { if (this.Exists()) ShowTeams(); });
        }
        else
            Flow.spend("E_PASS_POINT", () =>
            {
                // Behind the question they may have come back.
                if (PlayerProfile.Instance.getCurrency(Currency.eType.E_PASS_POINT) > 0)
                {
                    ManagerGameFlow.giveBack(Currency.eType.E_HARD, PVPManager.HCRefillPassPoint);
                    __nextOpponent();
                    return;
                }
                TrackingStatesManager.Instance.TrackPaid(Currency.eType.E_HARD,
                    TrackingStatesManager.eWhere.PvP_Battle, "E_PASS_POINT", PVPManager.HCRefillPassPoint);
                Flow.addActionPVPRefill(() => { if (this.Exists()) __nextOpponent(); });
            }, null, [new Currency.TCurrency(Currency.eType.E_HARD, PVPManager.HCRefillPassPoint)]);
    }

    private void __play()
    {
        if (mIsTest)
        {
            TrackingStatesManager.Instance.TrackPVPMatchMaking(TrackingStatesManager.PvP_Step.Start_Battle, picker!.Team);
            __playDoneDone();
        }
        else if (picker!.IsFull) __spend();
        else Flow.openConfirmPopup(__spend, null, "TID_CONFIRM_MISSING_CREATURES", "TID_CONFIRM_MISSING_CREATURES_TITLE");
    }

    /// <summary>Whoever taps twice pays once.</summary>
    private void __spend() => Flow.spend("PVP_Battle", () =>
    {
        UIUtils.setButtonEnabled(mGOStart.Owner, false);
        var (energy, team) = ((int)PlayerProfile.Instance.getCurrency(Currency.eType.E_PVP_ENERGY), picker!.Team);
        TrackingStatesManager.Instance.TrackPVPMatchMaking(TrackingStatesManager.PvP_Step.Start_Battle, team);
        TrackingStatesManager.Instance.TrackStwkEcoSpent(TrackingStatesManager.eCurrency.PvP_NRG,
            TrackingStatesManager.eWhere.PvP_Battle, "", energy + PVPManager.PVPBattleEnergyPrice, energy);
        MissionsManager.Instance.incSpendCurrencyDungeonPVP("pvpEnergy", PVPManager.PVPBattleEnergyPrice);
        Flow.addActionPVPBattleStart(__playDoneDone, team);
    }, null, [new Currency.TCurrency(Currency.eType.E_PVP_ENERGY, PVPManager.PVPBattleEnergyPrice)]);

    private void __playDoneDone()
    {
        var team = string.Join(',', picker!.Team);
        Arena.setAttackTeamData(string.Join(',', picker.Remembered), mTeamTest ?? mTeamNumber, "");
        if (mIsRevenge) Arena.revenged(mPlayerRevengeId);
        Flow.changeState(E_PLAYING, close, team, mIsTest.ToString(), mIsRevenge.ToString());
    }

    private void __back() => Flow.changeState(mIsTest ? E_ARENA_MANAGE_TEAMS : E_ARENA, () =>
    {
        TrackingStatesManager.Instance.TrackPVPMatchMaking(TrackingStatesManager.PvP_Step.Abandon, picker?.Team);
        close();
    }, mIsRevenge.ToString());
}
