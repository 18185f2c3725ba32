using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>Who plays, and which version.</summary>
public sealed class PopupSettingsItemUserID : IPopupSettingsItem
{
    [Part("Title")] private TextView player = null!;
    [Part("Status")] private TextView version = null!;
    [Part("EngineVersion")] private TextView engine = null!;
    [Part("VexoId")] private TextView profile = null!;

    public override void configure()
    {
        var id = VEXOManager.SharedInstance.GetProfileID();
        profile.Owner.SetActive(id.Length > 0);
        UIUtils.setText(profile, "VEXO ID: " + id);
        translate();
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        UIUtils.setText(player, texts.get("TID_SETTINGS_UID", GameSessionManager.SharedInstance.GetUID()));
        UIUtils.setText(version,
            texts.get("TID_SETTINGS_VERSION",
                string.Create(CultureInfo.InvariantCulture,
                    $"{ZephraSettings.Current?.GetClientBuildVersion()}.{ServerManager.SharedInstance.GetRevisionVersion()}")));
        UIUtils.setText(engine, texts.get("TID_POPUP_SETTING_ENGINE_VERSION") + typeof(World).Assembly.GetName().Version!.ToString(3));
    }
}

/// <summary>Signs the player in to the service that can bring his game to other devices. Only there where that service is.</summary>
public sealed class PopupSettingsItemConnected : IPopupSettingsItem
{
    [Part("Label")] private TextView label = null!;
    [Part("CheckBox")] private CheckToggle checkBox = null!;
    [Part("Status")] private TextView status = null!;
    [Part("ButtonLinkAccount")] private PushButton link = null!;
    [Part("GlowHighlightedHolder")] private SceneObject mGOConnectGlow = null!;

    private bool mIsConnected;

    private static GameSessionManager Session => GameSessionManager.SharedInstance;
    private static string Platform => ServerManager.SharedInstance.GetSocialPlatform();
    private static ISocialPlatform? Service => SocialPlatformManager.SharedInstance.Find(Platform);

    public override void configure()
    {
        Owner.SetActive(Service is not null);
        checkBox.RemoveListeners();
        checkBox.Changed += _ => Change();
        Refresh();
        if (mGOConnectGlow.ActiveSelf) UIUtils.uiTrigger("LOGIN_GLOW_NOTIF", mGOConnectGlow);
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        UIUtils.setText(label, texts.get("TID_LINK_ACCOUNT_SYNC", Platform == ZephraConstants.SOCIAL_PLATFORM_WEIBO ? "Weibo" : texts.get("TID_GOOGLEPLAY")));
        UIUtils.setText(status, texts.get(mIsConnected ? "TID_CONNECTED" : "TID_DISCONNECTED"));
    }

    protected override void OnFrame()
    {
        if (Service is not { } service) return;
        checkBox.Interactable = !service.IsSigningIn;
        if (service.IsLoggedIn != mIsConnected) Refresh();
    }

    /// <summary>What comes of it shows as soon as the service says so.</summary>
    private void Change()
    {
        checkBox.SetSilently(mIsConnected);
        if (mIsConnected)
        {
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_GGP_LOGOUT, UIManager.eUILayer.E_NORMAL_UI);
            return;
        }
        Session.ResetSocialPlatformCancelState();
        Session.LogInToSocialPlatform(atStart: false);
    }

    private void Refresh()
    {
        mIsConnected = Service?.IsLoggedIn == true;
        checkBox.SetSilently(mIsConnected);
        UIUtils.setUsable(link, mIsConnected);
        mGOConnectGlow.SetActive(!mIsConnected && ManagerGameFlow.NeedsToShowPopupByGlobalPlayerTime());
        translate();
    }

    [Tap("ButtonLinkAccount")] private void __link() => ManagerGameFlow.getThis().changeState(E_LINKING_DEVICE);
}

/// <summary>Where players meet and rate the game.</summary>
public sealed class PopupSettingsItemSocialBtns : IPopupSettingsItem
{
    [Part("Pages")] private SceneObject row = null!;

    public override void configure()
    {
        row.Node.DestroyChildren();
        if (ZephraSettings.Current is { } settings)
        {
            var isInChina = ServerManager.SharedInstance.GetServerAuthBConfig().Text("country").Equals("cn", StringComparison.OrdinalIgnoreCase);
            foreach (var (name, address) in isInChina ? settings.m_kSocialPagesChina : settings.m_kSocialPages)
                Add(name, () => HyperLinksManager.Instance.OpenUrl(address));
            if (settings.m_strRatingURL.Length > 0) Add(TranslationsManager.Instance.get("TID_WIKI_RATE"), ManagerGameFlow.getThis().openRateUs);
        }
        Owner.SetActive(row.Node.Children.Any());
    }

    private void Add(string name, Action open)
    {
        var button = row.Node.Make("UI/Popups/PopupSettings Items/Page");
        UIUtils.setText(button.GetBelow<TextView>(), name);
        button.Get<PushButton>()!.Clicked += open;
    }
}

/// <summary>What the device's game service keeps of the player's long errands. Only for who is signed in there.</summary>
public sealed class PopupSettingsItemSocial : IPopupSettingsItem
{
    [Part("Status")] private TextView status = null!;

    public override void configure()
    {
        Owner.SetActive(GameCenterManager.SharedInstance.CheckIfAuthenticated
            && ZephraSettings.Current?.m_iSocialPlatformSelected != ZephraConstants.eSocialPlatforms.WEIBO);
        translate();
    }

    public override void translate() => UIUtils.setText(status, TranslationsManager.Instance.get("TID_CONNECTED"));

    [Tap("ButtonOpen")]
    private void __open()
    {
        if (GameCenterManager.SharedInstance.CheckIfAuthenticated) GameCenterManager.SharedInstance.ShowAchievements(isPendingRequest: false);
    }
}

public sealed class PopupSettingsItemSupport : IPopupSettingsItem
{
    private const string ExportCode = "/api/export/code", ExportUserData = "/api/export/userdata?";

    public override void configure() { }

    [Tap("ButtonFAQ")] private void __questions() => HyperLinksManager.Instance.OpenUrl(GlobalConstants.INBOX_FAQ);
    [Tap("ButtonSupport")] private void __support() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING_SETTINGS_HLPX);

    /// <summary>In the browser. The address holds for one opening and says nothing about the session, unless the server knows no such codes.</summary>
    [Tap("ButtonExportUserData")]
    private void __export() => ServerManager.SharedInstance.Ask(ExportCode, null, [200, 404, 405], static (status, reply) =>
    {
        if (status is not (200 or 404 or 405))
        {
            UIUtils.showFeedbackText("TID_SERVER_FEEDBACK_STILL_LOST");
            return;
        }
        var (server, session) = (ServerManager.SharedInstance.GetServerConfig().GetServerURLComplete(false).TrimEnd('/'), GameSessionManager.SharedInstance);
        DeviceUtilsManager.SharedInstance.OpenExternalURL(server + ExportUserData + (status == 200
            ? $"code={reply.Text("code")}&language={TranslationsManager.Instance.ISO}"
            : $"uid={session.GetUID()}&token={session.GetUserToken()}"));
    });
}

public sealed class PopupSettingsItemLegal : IPopupSettingsItem
{
    public override void configure() { }

    [Tap("ButtonToS")] private void __terms() => HyperLinksManager.Instance.OpenUrl(GlobalConstants.TERMS_OF_USE_URL);
    [Tap("ButtonPP")] private void __privacy() => HyperLinksManager.Instance.OpenUrl(GlobalConstants.PRIVACY_POLICY_URL);
    [Tap("ButtonEULA")] private void __licence() => HyperLinksManager.Instance.OpenUrl(GlobalConstants.EULA_URL);
}

/// <summary>What may be recorded. Only there where the player is asked.</summary>
public sealed class PopupSettingsItemLegalInfo : IPopupSettingsItem
{
    public override void configure() => Owner.SetActive(GDPRManager.SharedInstance.IsConsentRequired);

    [Tap("ButtonMoreInfo")]
    private void __choose()
    {
        ManagerGameFlow.getThis().changeState(E_LEGAL_TERMS_MORE_INFO);
        TrackingStatesManager.Instance.TrackConsentPopupDisplay(TrackingStatesManager.eConsentPopupDisplayFrom.Settings_Page);
    }
}

/// <summary>Words that open a parcel.</summary>
public sealed class PopupSettingsItemPromocodes : IPopupSettingsItem
{
    [Part("InputField")] private TextField field = null!;
    [Part("ButtonUse")] private SceneObject use = null!;

    private bool isAsking;

    public override void configure()
    {
        Enable();
        field.Changed += _ => Enable();
    }

    [Tap("ButtonUse")]
    private void UsePressed()
    {
        var code = field.Text;
        // The same word said twice is refused the second time, which would look like the answer to the first.
        if (code.Length == 0 || isAsking) return;
        isAsking = true;
        Enable();
        ManagerGameFlow.getThis().addActionPromoCode(code, status => OnPromoCodeResponse(code, status));
    }

    private void Enable()
    {
        if (use.Exists()) UIUtils.setButtonEnabled(use, field.Text.Length > 0 && !isAsking);
    }

    private void OnPromoCodeResponse(string code, string status)
    {
        isAsking = false;
        Enable();
        if (!Enum.TryParse<ManagerGameFlowActionGameActionPromoCode.Result>(status, ignoreCase: true, out var result) || !Enum.IsDefined(result)) return;
        // Somebody may have gone on meanwhile, and the next screen would lie over it for good.
        PopupManager.Instance.open<PopupPromocodesStates>(result switch
        {
            ManagerGameFlowActionGameActionPromoCode.Result.SUCCESS => $"TID_PROMOCODES_VALID_TITLE;TID_PROMOCODES_VALID_BODY;{code};2",
            ManagerGameFlowActionGameActionPromoCode.Result.INVALID => $"TID_PROMOCODES_INVALID_TITLE;TID_PROMOCODES_INVALID_BODY;{code};0",
            _ => $"TID_PROMOCODES_UNAVAILABLE_TITLE;TID_PROMOCODES_UNAVAILABLE_BODY1;{code};1",
        }, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        if (result != ManagerGameFlowActionGameActionPromoCode.Result.SUCCESS) return;
        if (field.Exists()) field.Text = "";
        InboxManager.Instance.Timer.needCallInbox();
        InboxManager.Instance.Timer.callInbox();
        ManagerGameFlow.getThis().reloadContent();
        ScreenCityBuilding.needsToShowPendingPopup = true;
    }
}

/// <summary>What has become of a word. Parameters, with ";" between them: the text ids of title and answer, the word, and the place of its picture.</summary>
public sealed class PopupPromocodesStates : IPopup
{
    [Part("Body")] private TextView mBodyText = null!;
    [Part("Icons")] private SceneObject mIcon = null!;

    private string parameters = "";

    /// <summary>Each word gets its answer.</summary>
    public override bool standsFor(string parameters) => parameters == this.parameters;

    public override void configure(string parameters)
    {
        this.parameters = parameters;
        // The word may have a ";" of its own.
        if (parameters.Split(';', 3) is not [var title, var body, var rest] || rest.LastIndexOf(';') is not (>= 0 and var end)) return;
        __setTitleTID(title);
        mBodyText.ReadsTags = false;
        UIUtils.setText(mBodyText, TranslationsManager.Instance.get(body, rest[..end]));
        var icons = mIcon.Node.Children;
        if (uint.TryParse(rest.AsSpan(end + 1), out var icon) && icon < icons.Count) icons[(int)icon].Owner.SetActive(true);
    }

    [Tap("ButtonOk")] private void __ok() => close();
}
