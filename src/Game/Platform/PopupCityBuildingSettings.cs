using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>The settings of the town: options, what belongs to this player's game, and who made it.</summary>
public sealed class PopupCityBuildingSettings : IPopup
{
    public const string NAME = "SettingsCityBuilding";

    private readonly double mStart = TimeUtils.NowUTCDouble;

    [Part("Tabs")] private SceneObject tabs = null!;
    [Part("TabOptions")] private SceneObject options = null!;
    [Part("TabConnect")] private SceneObject connect = null!;
    [Part("TabAbout")] private PopupSettingsTabAbout about = null!;

    [Part("InfoTextLogin")] private TextView mGOInfoTextLogin = null!;

    private ButtonGroup group = null!;
    private bool mIsConnected;

    public override void configure(string parameters)
    {
        mIsConnected = GameCenterManager.SharedInstance.CheckIfAuthenticated;
        foreach (var item in Owner.GetAllBelow<IPopupSettingsItem>()) item.configure();
        about.configure();
        if (ManagerGameFlow.NeedsToShowPopupByGlobalPlayerTime())
            GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, tabs.FindBelow("ButtonTabConnect"),
                SocialPlatformManager.SharedInstance.IsSignInMissing, null, GameNotificationsManager.NotificationGlobeType.RED);
        group = new ButtonGroup((tab, _) => Show(tab), tabs, "", autoClickFirst: true);
    }

    public override void translate()
    {
        foreach (var item in Owner.GetAllBelow<IPopupSettingsItem>()) item.translate();
        about.translate();
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGOInfoTextLogin, texts.get("TID_LOGIN_NOT_CONNECTED_SETTINGS", texts.get("TID_GOOGLEPLAY")));
    }

    /// <summary>Whoever signs in or out meanwhile gets other lines.</summary>
    public override void update()
    {
        mGOInfoTextLogin.Owner.SetActive(SocialPlatformManager.SharedInstance.IsSignInMissing());
        if (mIsConnected == GameCenterManager.SharedInstance.CheckIfAuthenticated) return;
        mIsConnected = !mIsConnected;
        foreach (var item in connect.GetAllBelow<IPopupSettingsItem>()) item.configure();
    }

    public void setTab(int tab) => group.forceClick(tab);

    /// <summary>Something has changed more than its own value. The others show theirs anew.</summary>
    public void reconfigureOptions(IPopupSettingsItem changer)
    {
        foreach (var item in options.GetAllBelow<IPopupSettingsItem>()) if (item != changer) item.configure();
    }

    public override void forceClose()
    {
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);
        UIUtils.uiTrigger("OnCloseSettings");
        TrackingStatesManager.Instance.TrackCustomPlayerMode_Settings((int)(TimeUtils.NowUTCDouble - mStart));
    }

    [Tap("ButtonExit")]
    private void __exit() => PopupManager.Instance.enqueue("DialogExit", "DialogExit", "", UIManager.eUILayer.E_NORMAL_UI);

    private void Show(int tab)
    {
        options.SetActive(tab == 0);
        connect.SetActive(tab == 1);
        if (tab == 2 && !about.Owner.ActiveSelf) about.reset();
        about.Owner.SetActive(tab == 2);
    }
}
