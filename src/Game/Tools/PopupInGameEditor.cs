using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>A popup for developers: a title, a line that says what was done, and a way out. Only its close button closes it.</summary>
public class PopupInGameEditor : IPopup
{
    private readonly VisualFXManager mActionsFX = new();

    [Part("Actions")] private SceneObject? mGOActions = null;
    [Part("ButtonClose")] private PushButton? mGOCloseButton = null;

    public override Action? BackCallback => null;

    public override void forceClose() { }

    public override void configure(string parameters)
    {
        foreach (var text in Texts(mGOActions)) UIUtils.setAlpha(text, 0);
        if (mGOCloseButton.Exists()) mGOCloseButton.Clicked += close;
    }

    public override void update() => mActionsFX.update();

    /// <summary>Fades within a second.</summary>
    public override void setAction(string text)
    {
        mActionsFX.clear();
        foreach (var line in Texts(mGOActions))
        {
            UIUtils.setText(line, text);
            mActionsFX.addAlpha(line, 1, 0, IEaseFunction.eType.E_LINEAL, false, false, 1, 0);
        }
    }

    public override void setTitle(string title) => UIUtils.setText(Owner.FindBelow("Title"), title);

    public void hideCloseButton()
    {
        if (mGOCloseButton.Exists()) mGOCloseButton.Owner.Destroy();
    }

    /// <summary>From anywhere. The login closes whatever is open.</summary>
    public void toMainScreen() => ToolActions.LogInAgain();

    /// <summary>Other tools may lie over it.</summary>
    protected override bool StepsWhen(bool covered) => true;

    private static IEnumerable<SceneObject> Texts(SceneObject? holder) =>
        holder.Exists() ? holder.GetAllBelow<TextView>().Where(static text => text.Owner.Name == "Text").Select(static text => text.Owner) : [];
}
