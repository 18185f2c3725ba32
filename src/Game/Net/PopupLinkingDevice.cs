using Stonewake.Engine.Ui;

namespace Stonewake.Game.Net;

/// <summary>Brings a game to another device: the old one shows a code, the new one takes it.</summary>
public sealed class PopupLinkingDevice : IPopup
{
    public enum Step { E_SELECT_DEVICE, E_SYNCING, E_SYNCED, E_SYNC_ERROR, E_SHOW_CODE, E_CODE_EXPIRED, E_INSERT_CODE }
    public enum eLinkStatus { E_205_SUCCESS, E_400_UNKNOWN, E_401_NOT_VALID, E_404_EXPIRED }

    [Part("Step01")] private SceneObject choice = null!;
    [Part("Step02")] private SceneObject syncing = null!;
    [Part("Step03A")] private SceneObject showing = null!;
    [Part("Step03B")] private SceneObject inserting = null!;
    [Part("StateConnecting")] private SceneObject connecting = null!;
    [Part("StateSuccess")] private SceneObject success = null!;
    [Part("StateFail")] private SceneObject fail = null!;
    [Part("CodeDisplay")] private SceneObject codeDisplay = null!;
    [Part("CodeExpired")] private SceneObject codeExpired = null!;
    [Part("ItemNew")] private CheckToggle isNewDevice = null!;
    [Part("TitleConnectWith")] private TextView connectWith = null!;
    [Part("TextCode")] private TextView code = null!;
    [Part("Valid")] private Countdown valid = null!;
    [Part("InputFieldCode")] private TextField input = null!;
    [Part("ButtonSubmit")] private PushButton submit = null!;

    private string mReceivedToken = "";

    public Step CurrentStep { get; private set; }

    public override void forceClose() => Done();

    public override void configure(string parameters)
    {
        foreach (var (name, action) in new (string, Action)[]
        {
            ("ButtonNextStep01", SelectDevice), ("ButtonBackShowCode", () => Show(Step.E_SELECT_DEVICE)),
            ("ButtonGenerateCode", SelectDevice), ("ButtonSubmit", Ask), ("ButtonSynced", () => Show(Step.E_SHOW_CODE)),
            ("ButtonRetry", () => Show(Step.E_SELECT_DEVICE)), ("ButtonBackSyncing", () => Show(Step.E_SELECT_DEVICE)), ("ButtonDone", Done),
        })
            if (Owner.FindBelow(name).Exists(out var found) && found.Get<PushButton>().Exists(out var button)) button.Clicked += action;
        input.Changed += typed => UIUtils.setUsable(submit, typed.Length > 0);
        UIUtils.setUsable(submit, false);
        Show(Step.E_SELECT_DEVICE);
    }

    public override void translate() => UIUtils.setText(connectWith, Texts.get("TID_LINK_ACCOUNT_SYNC", Texts.get("TID_GOOGLEPLAY")));

    /// <summary>The code for the other device; empty if there is none.</summary>
    public void linkTokenAsked(string token, long remainingSeconds)
    {
        if (token.Length == 0)
        {
            Show(Step.E_SYNC_ERROR);
            return;
        }
        mReceivedToken = token;
        valid.start(remainingSeconds, () => Show(Step.E_CODE_EXPIRED));
        UIUtils.setText(code, string.Join('-', mReceivedToken.Chunk(4).Select(static group => new string(group))));
        Show(Step.E_SYNCED);
    }

    /// <summary>With a good code the game starts again, as the other device's.</summary>
    public void deviceLinked(eLinkStatus linkStatus, string platformId)
    {
        if (linkStatus != eLinkStatus.E_205_SUCCESS)
        {
            var reason = linkStatus == eLinkStatus.E_404_EXPIRED ? "TID_LINK_ACCOUNT_CODE_EXPIRED" : "TID_LINK_ACCOUNT_CODE_INCORRECT";
            PopupManager.Instance.open<PopupDialogInformative>(PopupDialogInformative.Parameters(Texts.get(reason + "_TITLE"), Texts.get(reason + "_DESC")),
                UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            return;
        }
        GameSessionManager.SharedInstance.SetAnonymousPlatformUserID(platformId);
        NetworkManager.SharedInstance.CancelRequests();
        ServerManager.SharedInstance.CancelPendingCommands();
        PersistenceManager.Instance.ShowOOS = false;
        GameSessionManager.SharedInstance.LogOutFromServer(false, false);
    }

    private static TranslationsManager Texts => TranslationsManager.Instance;

    private void SelectDevice()
    {
        if (isNewDevice.IsOn)
        {
            Show(Step.E_INSERT_CODE);
            return;
        }
        Show(Step.E_SYNCING);
        GameSessionManager.SharedInstance.MergeXPlatformRequestPass();
    }

    private void Ask()
    {
        if (input.Text.Length == 0) return;
        var typed = input.Text.Replace("-", "");
        PopupManager.Instance.open<PopupDialogConfirm>("TID_LINK_ACCOUNT_MERGE_DESC1,TID_LINK_ACCOUNT_MERGE_TITLE", UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)
            .setCallbacks(() => GameSessionManager.SharedInstance.MergeXPlatformSendPass(typed), null);
    }

    private void Done()
    {
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CITY_BUILDING_SETTINGS);
        close();
    }

    private void Show(Step step)
    {
        CurrentStep = step;
        Set(choice, step == Step.E_SELECT_DEVICE);
        Set(syncing, step is Step.E_SYNCING or Step.E_SYNCED or Step.E_SYNC_ERROR);
        Set(showing, step is Step.E_SHOW_CODE or Step.E_CODE_EXPIRED);
        Set(inserting, step == Step.E_INSERT_CODE);
        Set(connecting, step == Step.E_SYNCING);
        Set(success, step == Step.E_SYNCED);
        Set(fail, step == Step.E_SYNC_ERROR);
        Set(codeDisplay, step == Step.E_SHOW_CODE);
        Set(codeExpired, step == Step.E_CODE_EXPIRED);

        static void Set(SceneObject? part, bool visible) => UIUtils.setGOVisible(part, visible);
    }
}
