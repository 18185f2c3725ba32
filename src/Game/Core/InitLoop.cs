namespace Stonewake.Game.Core;

/// <summary>The first scene: it prepares the device and opens the main scene.</summary>
public sealed class InitLoop : Component
{
    protected override void OnCreated()
    {
        DeclareBindings();
        ManagerInitGameFlow.getThis();
    }

    private static void DeclareBindings() => Service.Bind<IChat>().ToMethod(static () => ManagerChat.getThis().Owner.Add<HalvernChat>());
}
