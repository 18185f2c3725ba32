namespace Stonewake.Game.Battle.Modes;

/// <summary>Everybody stands and breathes while the machine is rated.</summary>
public sealed class SpeedTestMode(string levelSku, string difficultyLevelSku) : BattleMode(levelSku, difficultyLevelSku)
{
    public override Scene.eGameMode Kind => Scene.eGameMode.PERFORMANCE_TEST;
    public override TPlace? Home => null;
    public override bool HasTurns => false;
    public override bool IsAlwaysAuto => true;
    public override eHeader Header => eHeader.E_NONE;
    public override bool CanHideHeader => false;
}
