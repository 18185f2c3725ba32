using Stonewake.Engine.Input;

namespace Stonewake.Game.Tools;

/// <summary>Shows nothing, and opens the debug menu when a press is held in the lower left corner.</summary>
public sealed class ScreenCheatsEnabler : IScreen
{
    private const float Corner = 300, HoldTime = 3;

    private Crono? mCrono;

    public override Action? BackCallback => null;

    public override void update()
    {
        if (mCrono is { Finished: true })
        {
            ManagerGameFlow.getThis().openCheats();
            mCrono = null;
        }
        if (UIUtils.hasReleased()) mCrono = null;
        if (UIUtils.hasPressed() && InputState.Current.Position is { X: < Corner, Y: < Corner }) mCrono = new Crono(HoldTime);
    }

    protected override bool StepsWhen(bool covered) => true;
}

/// <summary>Keeps the corner open wherever the developer goes, and a key that does the same.</summary>
public sealed class ToolsKeeper : Component
{
    protected override void OnFrame()
    {
        if (!ScreenManager.Instance.exists("CheatsEnabler")) ScreenManager.Instance.open<ScreenCheatsEnabler>(layer: UIManager.eUILayer.E_DEBUG_UI);
        if (!InputState.Current.WasKeyPressed(Key.F1)) return;
        if (PopupManager.Instance.get<IPopup>("Cheats").Exists(out var menu)) menu.close();
        else ManagerGameFlow.getThis().openCheats();
    }
}
