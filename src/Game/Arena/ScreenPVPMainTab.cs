using Stonewake.Engine.Ui;
using Stonewake.Rules.Arena;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>Where the player stands, whom he leaves at home, and the way into a contest.</summary>
public sealed class ScreenPVPMainTab : Component
{
    /// <summary>From here on the bar of the run stays full.</summary>
    private const int LongRun = 26;

    [Part("LevelValue")] private TextView level = null!;
    [Part("Username")] private TextView username = null!;
    [Part("AmountRepPoints")] private TextView mGOReputationPoints = null!;
    [Part("InALeague")] private SceneObject mGOInALeague = null!;
    [Part("NoLeague")] private SceneObject mGONoLeague = null!;
    [Part("LeagueIcon")] private ImageView leagueIcon = null!;
    [Part("LeagueName")] private TextView mGOLeagueName = null!;
    [Part("AmountPosition")] private TextView position = null!;
    [Part("AmountPoints")] private TextView points = null!;
    [Part("VictoryRate")] private TextView victoryRate = null!;
    [Part("DefeatRate")] private TextView defeatRate = null!;
    [Part("Battles")] private TextView battles = null!;
    [Part("GraphBG")] private SceneObject graph = null!;
    [Part("GreenColor")] private ImageView victories = null!;

    [Part("RewardBackgroundColored")] private ImageView mGORewardsBG = null!;
    [Part("Run")] private SceneObject run = null!;
    [Part("VictoriesAmount")] private TextView mGOVictoriesAmount = null!;
    [Part("NoRun")] private SceneObject noRun = null!;
    [Part("InfoTitle")] private TextView mGOInfoTitle = null!;
    [Part("InfoText")] private TextView mGOInfoText = null!;
    [Part("AmountNextMilestone")] private TextView mGOAmountNextMilestone = null!;
    [Part("AmountNextBonus")] private TextView mGOAmountNextBonus = null!;
    [Part("BonusIcon")] private SceneObject bonusIcon = null!;
    [Part("NextWin")] private SceneObject nextWin = null!;
    [Part("RewardsPanel")] private SceneObject mGORewardsPanel = null!;
    [Part("RewardsParent")] private SceneObject mGORewardsParent = null!;
    [Part("RewardsEmptyState")] private SceneObject mGORewardsEmptyState = null!;
    [Part("Base")] private ImageView mGOBase = null!;
    [Part("FilledImage")] private ImageView mGOFilledImage = null!;
    [Part("ButtonViewRewardsVictoryStreaks")] private SceneObject mGOViewStreakButton = null!;

    [Part("Defense")] private SceneObject mGODefense = null!;
    [Part("EmptyStateMessage")] private SceneObject mGONoDefense = null!;
    [Part("ButtonTestDefense")] private PushButton mGOTestDefense = null!;
    [Part("GlowHighlightedDefense")] private SceneObject mGOGlow = null!;
    [Part("GlowAvailable")] private SceneObject mGOGlowStart = null!;
    [Part("Start")] private PriceButton start = null!;

    private static PVPManager Arena => PVPManager.Instance;

    public void configure()
    {
        start.setUp($"pvpEnergy:{PVPManager.PVPBattleEnergyPrice}", __onPlay);
        refresh();
    }

    public void refresh()
    {
        UIUtils.setText(username, AvatarManager.Instance.Name);
        UIUtils.setText(level, Text(AvatarManager.Instance.Level));
        UIUtils.setText(mGOReputationPoints, Text((long)PlayerProfile.Instance.getCurrency(Currency.eType.E_REPUTATION_POINT)));
        refreshDefense();
        __refreshLeagueInfo();
        __refreshWinStreakInfo();
    }

    private void refreshDefense()
    {
        var team = Arena.getTeam(PVPManager.DefenceTeam);
        ArenaCards.Show(mGODefense, team);
        mGODefense.SetActive(team.Count > 0);
        mGONoDefense.SetActive(team.Count == 0);
        Glow(mGOGlow, team.Count == 0);
        Glow(mGOGlowStart, team.Count > 0);
        UIUtils.setUsable(mGOTestDefense, team.Count > 0);
    }

    /// <summary>Invites to what comes next.</summary>
    private static void Glow(SceneObject glow, bool shown)
    {
        glow.SetActive(shown);
        foreach (var pulse in glow.GetAll<IUIFXTrigger>())
        {
            pulse.stop();
            if (shown) pulse.execute("show");
        }
    }

    private void __refreshLeagueInfo()
    {
        var me = Arena.MeInCurrentLeaderboard;
        var plays = me is { TotalBattles: > 0 };
        mGOInALeague.SetActive(plays);
        mGONoLeague.SetActive(!plays);
        graph.SetActive(plays);
        victories.FillAmount = (me?.WinRatio ?? 0) / 100;
        UIUtils.setText(victoryRate, ArenaTexts.Percent(me?.WinRatio ?? 0));
        UIUtils.setText(defeatRate, ArenaTexts.Percent(me?.LooseRatio ?? 0));
        UIUtils.setText(battles, ArenaTexts.Battles(me?.TotalBattles ?? 0));
        if (!plays) return;
        UIUtils.setText(mGOLeagueName, Arena.CurrentLeagueName);
        UIUtils.setText(position, Text(Arena.MyPositionInCurrentLeaderboard));
        UIUtils.setText(points, Text(me!.RankingPoints));
        leagueIcon.Sprite = World.Current.Assets.Load<Sprite>(Arena.CurrentLeagueIcon);
    }

    private void __refreshWinStreakInfo()
    {
        var (streak, me) = (Arena.SeasonWinStreak, Arena.MeInCurrentLeaderboard);
        mGOFilledImage.FillAmount = streak >= LongRun ? 1 : streak < 1 ? 0 : ((streak - 1) % TPVPLeague.MULTIPLE_OF + 1f) / TPVPLeague.MULTIPLE_OF;
        UIUtils.setText(mGOAmountNextMilestone, Text(Arena.getNextWinStreak()));
        var bonus = Arena.getVisualNextBonusRewardByWinStreak();
        nextWin.SetActive(bonus.Count == 1);
        bonus.getRewardAt(0)?.loadIconInGO(bonusIcon);
        UIUtils.setText(mGOAmountNextBonus, "+" + Text(bonus.getRewardAt(0)?.Amount ?? 0));

        mGORewardsPanel.SetActive(me is not null);
        mGORewardsEmptyState.SetActive(me is null);
        if (me is not null) Arena.getVisualRewardByWinStreakAndCurrentLeague(Arena.getNextWinStreak()).addLoot(mGORewardsParent, RewardsParser.eUIType.E_GRID);
        mGOViewStreakButton.SetActive(Arena.CurrentLeague.Length > 0);

        var runs = streak > 0 && me is not null;
        run.SetActive(runs);
        noRun.SetActive(!runs);
        UIUtils.setText(mGOVictoriesAmount, Text(streak));
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGOInfoTitle, texts.get(me is { Wins: > 0 } ? "TID_PVP_WIN_STREAK_BROKEN" : "TID_PVP_SEASON_STARTED"));
        UIUtils.setText(mGOInfoText,
            texts.get(me switch
            {
                null => "TID_PVP_SEASON_STARTED_DESC",
                { Wins: > 0 } => "TID_PVP_WIN_STREAK_BROKEN_DESC",
                _ => "TID_PVP_WIN_STREAK_NO_VICTORIES"
            }));

        if (PVPManager.getWinStreakColor(streak) is not { } colours) return;
        mGOBase.Colour = UIUtils.hexStrtoColor(colours.BaseColor, false);
        mGOFilledImage.Colour = UIUtils.hexStrtoColor(colours.BarImageColor, false);
        mGORewardsBG.Colour = UIUtils.hexStrtoColor(colours.RewardsBGColor, false);
        ArenaTexts.Paint(mGOVictoriesAmount, colours);
    }

    /// <summary>Whoever plays others must let them play, too.</summary>
    private void __onPlay()
    {
        if (Arena.getTeam(PVPManager.DefenceTeam).Count == 0) UIUtils.showFeedbackText("TID_PVP_DEFENSE_EMPTY_STATE");
        else
            ManagerGameFlow.getThis().check("", () => ArenaWays.ToSelection(ScreenCharacterSelectionPVP.eType.E_BATTLE),
                null, new Currency.TCurrency(Currency.eType.E_PVP_ENERGY, PVPManager.PVPBattleEnergyPrice));
    }

    [Tap("ButtonTestDefense")]
    private void __onTest()
    {
        TrackingStatesManager.Instance.TrackPVPDefense(TrackingStatesManager.PvP_Action.Test, false);
        ArenaWays.ToSelection(ScreenCharacterSelectionPVP.eType.E_TEST, $"{PVPManager.DefenceTeam}");
    }

    /// <summary>The teams lie below, so that the way back leads over them.</summary>
    [Tap("ButtonChooseDefense"), Tap("EmptySeats")]
    private void __onOpenSetDefense() => ManagerGameFlow.getThis()
        .changeState(E_ARENA_MANAGE_TEAMS, static () => ManagerGameFlow.getThis().changeState(E_ARENA_SET_DEFENSE, null, $"{PVPManager.DefenceTeam}"));

    [Tap("ButtonManageTeams")] private void __onOpenManageTeams() => ManagerGameFlow.getThis().changeState(E_ARENA_MANAGE_TEAMS);
    [Tap("ButtonInfo")] private void __showInfo() => ManagerGameFlow.getThis().changeState(E_ARENA_LEAGUES_INFO, null, "E_ARENA");
    [Tap("ButtonViewRewardsVictoryStreaks")] private void __victoryStreaksPressed() => ManagerGameFlow.getThis().changeState(E_ARENA_MILESTONES);

    private static string Text(long number) => ArenaTexts.Number(number);
}
