using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Net;

/// <summary>An identity already has a game: the player goes on with it, or chooses between it and the one of this device.</summary>
public sealed partial class PopupMerge : IPopup
{
    public enum eTab { E_MERGE_1_ACCOUNT, E_MERGE_2_ACCOUNTS }

    [Part("1Account")] private SceneObject one = null!;
    [Part("2Accounts")] private SceneObject two = null!;
    [Part("PartyInfo")] private SceneObject info = null!;
    [Part("PartyOnline")] private SceneObject online = null!;
    [Part("PartyLocal")] private SceneObject local = null!;
    [Part("RadioOnline")] private RadioButton chooseOnline = null!;
    [Part("RadioLocal")] private RadioButton chooseLocal = null!;
    [Part("Button2AccountsPlay")] private PushButton playChosen = null!;
    [Part("ButtonClose")] private SceneObject cross = null!;

    private eTab mMergeType;
    private RadioButton? chosen;

    /// <summary>The question stays until it is answered.</summary>
    public override Action? BackCallback => null;

    public override void configure(string parameters)
    {
        cross.SetActive(false);
        playChosen.Clicked += PlayChosen;
        UIUtils.setUsable(playChosen, false);
        chooseOnline.linkWith(chooseLocal, bothWays: true);
        foreach (var (choice, title, icon) in new[] { (chooseOnline, "ONLINE", "Cloud"), (chooseLocal, "LOCAL", "Phone") })
        {
            choice.setTitle("TID_POPUP_MERGE_RADIOBUTTON_" + title);
            choice.setIcon("UI/Art/Icons/" + icon);
            choice.setSelectedDelegate(selected =>
            {
                chosen = selected;
                UIUtils.setUsable(playChosen, true);
            });
        }
    }

    public void setTab(eTab tab)
    {
        mMergeType = tab;
        UIUtils.setGOVisible(one, tab == eTab.E_MERGE_1_ACCOUNT);
        UIUtils.setGOVisible(two, tab == eTab.E_MERGE_2_ACCOUNTS);
    }

    public void setAccounts(JsonNode? localAccount, JsonNode? onlineAccount)
    {
        Fill(mMergeType == eTab.E_MERGE_2_ACCOUNTS ? online : info, onlineAccount);
        if (mMergeType == eTab.E_MERGE_2_ACCOUNTS) Fill(local, localAccount);
    }

    public override void forceClose() { }

    private static void Fill(SceneObject? card, JsonNode? account)
    {
        if (card == null) return;
        Write("FieldDate", TimeUtils.GetDateFromUnixTime(account.Long("lastSession")).ToString("dd-MM-yyyy", CultureInfo.InvariantCulture));
        Write("FieldUsername",
            EscapedLetter().Replace(account.Text("name"),
                static letter => ((char)int.Parse(letter.Groups[1].ValueSpan, NumberStyles.HexNumber, CultureInfo.InvariantCulture)).ToString()));
        Write("FieldLevel", account.Text("level"));
        Write("FieldSC", UIUtils.formatWhole(account.Long("sc")));
        Write("FieldHC", UIUtils.formatWhole(account.Long("hc")));

        void Write(string field, string text)
        {
            if (card.FindBelow(field).Exists(out var found)) UIUtils.setText(found.FindBelow("Data"), text);
        }
    }

    [Tap("Button1AccountPlay")]
    private void PlayOnline()
    {
        GameSessionManager.SharedInstance.SetAnonymousPlatformUserIDFromMergeOnlineAccount();
        close();
        PersistenceManager.Instance.ShowOOS = false;
        GameSessionManager.SharedInstance.LogOutFromServer(false, false);
    }

    private void PlayChosen() =>
        ManagerGameFlow.getThis().SystemPopupToOpen = chosen == chooseOnline
            ? PopupDialogSystemMessage.eType.E_MERGE_CONFIRM
            : PopupDialogSystemMessage.eType.E_MERGE_LOCAL_CONFIRM;

    [GeneratedRegex(@"\\u([0-9a-fA-F]{4})")]
    private static partial Regex EscapedLetter();
}
