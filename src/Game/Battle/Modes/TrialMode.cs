using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Battle.Modes;

/// <summary>A battle of the simulator, in a place of the campaign. Nothing of it counts.</summary>
public sealed class TrialMode(string levelSku, string difficultyLevelSku) : BattleMode(levelSku, difficultyLevelSku)
{
    public override Scene.eGameMode Kind => Scene.eGameMode.PVE_SHATTERED_ISLANDS;
    public override DungeonContent Content => LevelManager.Instance;
    public override int AuraLocation => SceneAurasManager.LOCATION_PVE;
    public override bool IsRehearsal => true;
    public override TPlace? Home => new(E_CITY_BUILDING, "");

    public override Scene.TEnd AfterDefeat(Scene battle, bool isError) => new(false, E_FAILURE, "");

    public override TPlace Result(Scene battle, bool isVictory, string parameter) =>
        new(isVictory ? E_VICTORY : E_FAILURE, "GameplaySimResult", isVictory ? "won" : "lost");
}
