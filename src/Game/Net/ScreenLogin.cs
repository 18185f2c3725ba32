using Stonewake.Engine.Ui;

namespace Stonewake.Game.Net;

/// <summary>Lies above the other screens and catches all input while the game waits for the server.</summary>
public sealed class ScreenLogin : IScreen
{
    /// <summary>Seconds in which a server has answered, if it is there.</summary>
    private const double LongestAnswer = 3;

    [Part("Veil")] private SceneObject veil = null!;
    [Part("Spinner")] private SceneObject spinner = null!;
    [Part("Status")] private TextView status = null!;
    private double lockedAt;

    public bool Locked { get; private set; }
    public bool LockedForLong => Locked && World.Current.Clock.RealTime - lockedAt > LongestAnswer;
    public string StatusText { get; private set; } = "";

    /// <summary>What the game waits for is for those who work on it. A game that has brought its own server is in a player's hands.</summary>
    private static bool TellsWhatItWaitsFor =>
        LaunchSettings.Current.ServerPort is null
            && ServerManager.SharedInstance.GetServerConfig().m_eBuildEnvironment != ZephraConstants.eBuildEnvironments.BUILD_PRODUCTION;

    public override Action? BackCallback => null;

    public override void configure(string parameters) => setLocked(false, false, IManagerGameFlowAction.eSpinnerType.E_BIG);

    public void setText(string statusText)
    {
        StatusText = statusText;
        status.Text = TellsWhatItWaitsFor ? statusText : "";
        Show();
    }

    public void setLocked(bool locked, bool showSpinner, IManagerGameFlowAction.eSpinnerType spinnerType)
    {
        if (!Locked) lockedAt = World.Current.Clock.RealTime;
        Locked = locked;
        if (!locked) setText("");
        var big = spinnerType == IManagerGameFlowAction.eSpinnerType.E_BIG;
        veil.SetActive(locked);
        UIUtils.setAlpha(veil, showSpinner && big ? 1 : 0);
        spinner.SetActive(locked && showSpinner);
        spinner.Node.LocalScale = new Vector3(big ? 1 : 0.6f);
        Show();
    }

    /// <summary>What the game does is told also while it may be touched.</summary>
    private void Show() => Owner.SetActive(Locked || status.Text.Length > 0);
}
