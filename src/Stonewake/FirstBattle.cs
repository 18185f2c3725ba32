using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

/// <summary>Goes the way of every player into the first level, where nobody is there to press the buttons.</summary>
public sealed class FirstBattle : Component
{
    private const string Region = "region_0000", Level = "level_0001", Difficulty = "difficulty_level_0000";
    private const int TeamSize = 4;

    private bool begun;

    protected override void OnCreated() => PersistenceManager.Instance.AcceptedLegal = true;

    protected override void OnFrame()
    {
        // Whoever asks for a manager makes it, and before the main scene there is no content that it could read.
        if (!GameLoop.getThis().Exists()) return;
        var flow = ManagerGameFlow.getThis();
        switch (flow.CurrentState)
        {
            case E_CITY_BUILDING when !ScreenManager.Instance.exists("Splash"): flow.changeState(E_MAP); break;
            case E_MAP: flow.changeState(E_MAP_DETAIL, Closing("Map"), Region); break;
            case E_MAP_DETAIL: flow.changeState(E_TEAM_SELECTION, null, Level, Difficulty, bool.TrueString, bool.FalseString); break;
            case E_TEAM_SELECTION when !begun:
                begun = true;
                TeamsManager.Instance.setIDsOfTeam([.. CreatureManager.Instance.SorteredObtainedSkus.Take(TeamSize)]);
                RewardsParser.getRewards(LevelManager.Instance.getDifficultyLevel(Difficulty)!.Price, new RewardsParser.Option_All())
                    .spend(TrackingStatesManager.eWhere.Dungeon, Difficulty);
                flow.playLevel(Closing("CharacterSelection"), Level, Difficulty, "", allyAvatar: true, enemyAvatar: false, retry: false);
                break;
        }
    }

    private static Action Closing(string screen) => () => ScreenManager.Instance.close(screen);
}
