namespace Stonewake.Game.Ui;

/// <summary>The layers of the interface, from the background to the debug tools.</summary>
public sealed class UIManager
{
    public enum eUILayer
    {
        E_BACKGROUND,
        E_NORMAL_UI,
        E_FRONT_UI,
        E_BLOCKER_UI,
        E_TOOLTIP_UI,
        E_TUTORIAL_UI,
        E_TRANSITION_UI,
        E_SYSTEM_MESSAGES_UI,
        E_DEBUG_UI,
    }

    public static UIManager Instance => SingletonManager.Get<UIManager>();

    /// <summary>Every screen and popup shows all that it has.</summary>
    public bool UIIsLoaded => true;

    /// <summary>What the back key means where the player is.</summary>
    public ManagerBack.eBackSecondaryAction backAction() => ManagerBack.eBackSecondaryAction.E_NONE;

    public void UINotDirty() { }
    public void recreateRenderTextures() { }
}
