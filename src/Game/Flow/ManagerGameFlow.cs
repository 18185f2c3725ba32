namespace Stonewake.Game.Flow;

/// <summary>Leads the player through the game and speaks for it to the server.</summary>
public sealed partial class ManagerGameFlow : Component
{
    public static ManagerGameFlow getThis() => GameContext.SharedInstance.AddMainComponent<ManagerGameFlow>();

    protected override void OnFrame() => __updateActions();
}
