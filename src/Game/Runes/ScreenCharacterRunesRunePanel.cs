using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Runes;

/// <summary>A rune with buttons for what can be done with it.</summary>
public abstract class ScreenCharacterRunesRunePanel : RuneInfo
{
    private Action? mCallbackWhenClose;

    public void configure(Action callbackWhenClose)
    {
        mCallbackWhenClose = callbackWhenClose;
        Visible = false;
    }

    public void refresh()
    {
        if (Visible) setRuneSku(mRuneSku);
    }

    protected void PowerUp() => Go(E_CHARACTER_MANAGEMENT_RUNES_POWER_UP);
    protected void Go(ManagerGameFlow.eGameState state) => ManagerGameFlow.getThis().changeState(state, null, mRuneSku);

    [Tap("ButtonSell")] private void __sell() => Go(E_CHARACTER_MANAGEMENT_RUNES_SELL);

    [Tap("ButtonClose")]
    private void __hide()
    {
        Visible = false;
        mCallbackWhenClose?.Invoke();
    }
}

/// <summary>A rune from the drawer.</summary>
public sealed class ScreenCharacterRunesUngravedRune : ScreenCharacterRunesRunePanel
{
    private Action<string>? mCallbackWhenEngrave;

    public void configure(Action<string> callbackWhenEngrave, Action callbackWhenClose)
    {
        mCallbackWhenEngrave = callbackWhenEngrave;
        configure(callbackWhenClose);
    }

    [Tap("ButtonEngrave")]
    private void __engrave()
    {
        if (LimitationsManager.Instance.isAttachedUnderLimit(0)) mCallbackWhenEngrave?.Invoke(mRuneSku);
        else ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES_ENGRAVE_ERROR);
    }

    [Tap("ButtonPowerupLeft")] private void __powerup() => PowerUp();
}

/// <summary>A rune that the creature wears.</summary>
public sealed class ScreenCharacterRunesEngravedRune : ScreenCharacterRunesRunePanel
{
    [Tap("ButtonUngrave")] private void __ungrave() => Go(E_CHARACTER_MANAGEMENT_RUNES_UNGRAVE);
    [Tap("ButtonPowerupRight")] private void __powerup() => PowerUp();
}
