using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>Two buttons, of which one is pressed.</summary>
public sealed class CreaturesSwitch : Component
{
    private static readonly (Colour Plate, Colour Text) Pressed = (Colour.White, new Colour(0.37254903f, 0.30588236f, 0.27058825f)),
        Idle = (new Colour(0.2f, 0.2f, 0.2f), Colour.White);

    [Part("ButtonFirst")] private PushButton mGOButtonFirst = null!;
    [Part("ButtonSecond")] private PushButton mGOButtonSecond = null!;

    private Action? mCallbackFirstElement, mCallbackSecondElement;
    private string mTIDFirst = "", mTIDSecond = "";
    private bool mFirstActive = true;

    public void configure(Action? first, Action? second, string tidFirst, string tidSecond)
    {
        (mCallbackFirstElement, mCallbackSecondElement, mTIDFirst, mTIDSecond) = (first, second, tidFirst, tidSecond);
        Show();
        translate();
    }

    public void translate()
    {
        UIUtils.setText(mGOButtonFirst.Owner, TranslationsManager.Instance.get(mTIDFirst));
        UIUtils.setText(mGOButtonSecond.Owner, TranslationsManager.Instance.get(mTIDSecond));
    }

    [Tap("ButtonFirst")] private void __first() => Press(true);
    [Tap("ButtonSecond")] private void __second() => Press(false);

    private void Press(bool first)
    {
        if (first == mFirstActive) return;
        mFirstActive = first;
        Show();
        (first ? mCallbackFirstElement : mCallbackSecondElement)?.Invoke();
    }

    private void Show()
    {
        foreach (var (button, pressed) in new[] { (mGOButtonFirst, mFirstActive), (mGOButtonSecond, !mFirstActive) })
        {
            var look = pressed ? Pressed : Idle;
            if (button.Owner.Get<ImageView>().Exists(out var plate)) plate.Colour = look.Plate;
            if (button.Owner.GetBelow<TextView>().Exists(out var text)) text.Colour = look.Text;
        }
    }
}
