namespace Stonewake.Game.Net;

/// <summary>Lies above the other screens and catches all input while the game waits for the server.</summary>
public sealed class ScreenLogin : Component
{
    public bool Locked { get; private set; }
    public string StatusText { get; private set; } = "";

    public void setText(string statusText) => StatusText = statusText;

    public void setLocked(bool locked, bool showSpinner, IManagerGameFlowAction.eSpinnerType spinnerType)
    {
        Locked = locked;
        if (!locked) StatusText = "";
    }
}
