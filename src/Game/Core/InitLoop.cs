namespace Stonewake.Game.Core;

/// <summary>The first scene: it prepares the device and opens the main scene.</summary>
public sealed class InitLoop : Component
{
    protected override void OnCreated() => ManagerInitGameFlow.getThis();
}
