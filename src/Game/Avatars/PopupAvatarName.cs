using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>Asks a newcomer what he wants to be called, and says where that can be changed.</summary>
public sealed class PopupAvatarName : IPopup
{
    [Part("Name")] private TextField field = null!;

    /// <summary>A tap beside it is no answer.</summary>
    public override Action? BackCallback => Done;

    public override void configure(string parameters)
    {
        AvatarNames.Prepare(field);
        field.Text = AvatarManager.Instance.Name;
        field.Sent += _ => Done();
        field.Focus();
    }

    public override void forceClose() { }

    [Tap("ButtonContinue")]
    private void Done()
    {
        if (AvatarNames.Take(field.Text, static () => { })) close();
    }
}
