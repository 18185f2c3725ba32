using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>The first screen: it shows how far the login is, and makes room for the town.</summary>
public sealed class ScreenSplash : IScreen
{
    [Part("Version")] private TextView? version = null;
    [Part("UserID")] private TextView? userID = null;
    [Part("Progress")] private TextView? progress = null;
    [Part("ProgressBarForeground")] private ImageView? bar = null;

    public override bool IsFullyLoaded => ManagerLogin.getThis().Finished;
    public override ManagerBack.eBackSecondaryAction BackSecondaryAction => ManagerBack.eBackSecondaryAction.E_EXIT_GAME;

    public override void configure(string parameters) => UIManager.Instance.ensureTutorialAndBackgroundLayersExist();

    public override void update()
    {
        var login = ManagerLogin.getThis();
        if (version.Exists() && ZephraSettings.Current is { } settings)
            version.Text = string.Create(CultureInfo.InvariantCulture, $"{settings.GetClientBuildVersion()}.{ServerManager.SharedInstance.GetRevisionVersion()}");
        if (userID.Exists()) userID.Text = GameSessionManager.SharedInstance.GetUID();
        if (bar.Exists()) bar.FillAmount = login.Progress;
        if (progress.Exists()) progress.Text = (login.Progress * 100).ToString("0", CultureInfo.InvariantCulture) + "%";
        if (login.Finished && !PopupManager.Instance.exists("DialogSystemMessage")) Leave();
    }

    private void Leave()
    {
        const string town = "CityBuilding";
        if (!ScreenManager.Instance.exists(town))
        {
            if (PersistenceManager.Instance.AcceptedLegal) ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CITY_BUILDING);
        }
        else if (ScreenManager.Instance.enqueue(town, "", UIManager.eUILayer.E_NORMAL_UI).Exists(out var screen) && screen.Get<IScreen>().Exists(out var hub) && hub.IsFullyLoaded) close();
    }
}
