using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>The first screen: it stays until the player is there, and makes room for the town.</summary>
public sealed class ScreenSplash : IScreen
{
    [Part("Version")] private TextView version = null!;
    [Part("UserID")] private TextView userID = null!;
    [Part("Asleep")] private SceneObject asleep = null!;
    [Part("Awake")] private SceneObject awake = null!;
    [Part("LocalLogo")] private SceneObject logo = null!;
    private (int Revision, string User, bool IsDone) shown = (-1, "", false);

    public override bool IsFullyLoaded => ManagerLogin.getThis().Finished;
    public override Action? BackCallback => null;
    public override ManagerBack.eBackSecondaryAction BackSecondaryAction => ManagerBack.eBackSecondaryAction.E_EXIT_GAME;

    public override void configure(string parameters)
    {
        TranslationsManager.localizeGameLogo(logo);
        UIManager.Instance.ensureTutorialAndBackgroundLayersExist();
        ManagerEvents.getThis().forgetShown();
        World.Current.Assets.IsAwaited = true;
        // The login mostly waits, so the town is built meanwhile.
        ScreenCityBuilding.Prepare();
    }

    public override void update()
    {
        var login = ManagerLogin.getThis();
        var now = (ServerManager.SharedInstance.GetRevisionVersion(), GameSessionManager.SharedInstance.GetUID(), login.Finished);
        if (now != shown) Show(now.Item1, now.Item2, now.Finished);
        shown = now;
        if (login.Finished && !PopupManager.Instance.exists("DialogSystemMessage")) Leave();
    }

    protected override void OnDestroyed()
    {
        World.Current.Assets.IsAwaited = false;
        base.OnDestroyed();
    }

    private void Show(int revision, string user, bool done)
    {
        if (ZephraSettings.Current is { } settings)
            version.Text = string.Create(CultureInfo.InvariantCulture, $"{settings.GetClientBuildVersion()}.{revision}");
        userID.Text = user.Trim('0').Length > 0 ? user : "";
        // The stone in the game's name wakes up as well.
        asleep.SetActive(!done);
        awake.SetActive(done);
    }

    private void Leave()
    {
        const string town = "CityBuilding";
        if (!ScreenManager.Instance.exists(town))
        {
            if (PersistenceManager.Instance.AcceptedLegal) ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CITY_BUILDING);
        }
        else if (ScreenManager.Instance.enqueue(town, "", UIManager.eUILayer.E_NORMAL_UI).Exists(out var screen)
            && screen.Get<IScreen>().Exists(out var hub) && hub.IsFullyLoaded) close();
    }
}
