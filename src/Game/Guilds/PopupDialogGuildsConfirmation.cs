using Stonewake.Engine.Ui;

namespace Stonewake.Game.Guilds;

/// <summary>A message of the guild. Its parameters are its title, text and picture, with ";" between them; who opens it chooses its buttons.</summary>
public sealed class PopupDialogGuildsConfirmation : IPopup
{
    /// <summary>With its text alone, and what a row of goods and the buttons add.</summary>
    private const float Height = 344, RowHeight = 76, ButtonsHeight = 130;

    [Part("Title")] private TextView title = null!;
    [Part("Body")] private TextView body = null!;
    [Part("Icon")] private ImageView icon = null!;
    [Part("ButtonYes")] private PushButton yes = null!;
    [Part("ButtonNo")] private PushButton no = null!;
    [Part("CurrencyAmount")] private SceneObject price = null!;
    [Part("IconCurrency")] private SceneObject priceIcon = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("TimerRoster")] private SceneObject timer = null!;
    [Part("TimeText")] private Countdown timeText = null!;

    private Action? mCallbackOK, mCallbackNO, mCallbackClose;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is [var first, var second, .. var picture])
        {
            UIUtils.setText(title, Uri.UnescapeDataString(first));
            UIUtils.setText(body, Uri.UnescapeDataString(second));
            if (picture is [{ Length: > 0 } path] && World.Current.Assets.Load<Sprite>(path).Exists(out var sprite)) icon.Sprite = sprite;
        }
        yes.Clicked += () => Answer(mCallbackOK);
        no.Clicked += () => Answer(mCallbackNO);
        ShowButtons("", "");
        foreach (var row in new[] { price, timer })
            if (row.Exists()) row.SetActive(false);
        Fit();
    }

    public void setButtonCallback(Action? callbackOK, Action? callbackClose, string buttonTID)
    {
        (mCallbackOK, mCallbackClose) = (callbackOK, callbackClose);
        ShowButtons(buttonTID, "");
    }

    public void setYesNoCallbacks(Action? callbackOK, Action? callbackNO)
    {
        (mCallbackOK, mCallbackNO) = (callbackOK, callbackNO);
        ShowButtons("TID_YES", "TID_NO");
    }

    public void setTwoButtons(Action? first, Action? second, Action? callbackClose, string tidButton1, string tidButton2, string bodyText)
    {
        (mCallbackOK, mCallbackNO, mCallbackClose) = (first, second, callbackClose);
        UIUtils.setText(body, bodyText);
        ShowButtons(tidButton1, tidButton2);
    }

    /// <summary>Without buttons it is only closed.</summary>
    public void setCloseCallback(Action? callbackClose)
    {
        mCallbackClose = callbackClose;
        ShowButtons("", "");
    }

    public void setReward(TSingleReward reward)
    {
        price.SetActive(true);
        reward.loadIconInGO(priceIcon);
        UIUtils.setText(amount, UIUtils.formatWhole(reward.Amount));
        Fit();
    }

    /// <summary>Shows how long it still waits for an answer; then it closes.</summary>
    public void setTimer(Func<long> secondsLeft)
    {
        timer.SetActive(true);
        timeText.follow(() => secondsLeft(), forceClose);
        Fit();
    }

    public override void forceClose() => Answer(null);

    private void Answer(Action? chosen)
    {
        if (State == eState.E_DISAPPEARING) return;
        chosen?.Invoke();
        close();
        mCallbackClose?.Invoke();
    }

    /// <summary>A button without words is not there.</summary>
    private void ShowButtons(string yesTID, string noTID)
    {
        foreach (var (button, tid) in new[] { (yes, yesTID), (no, noTID) })
        {
            if (button == null) continue;
            button.Owner.SetActive(tid.Length > 0);
            UIUtils.setText(button.Owner.FindBelow("Text"), TranslationsManager.Instance.get(tid));
        }
        Fit();
    }

    private void Fit()
    {
        if (icon.Exists() && icon.Owner.Node.Parent is RectNode panel)
            panel.SetSize(panel.Rect.Size with
            {
                Y = Height + (price.ActiveSelf || timer.ActiveSelf ? RowHeight : 0) + (yes.Owner.ActiveSelf || no.Owner.ActiveSelf ? ButtonsHeight : 0)
            });
    }
}
