namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lies over everything while the place of a battle is given up.</summary>
public sealed class ScreenScenarioUnloader : IScreen
{
    public override Action? BackCallback => null;
}
