using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>Lets the player change his name where a bar shows it as the title.</summary>
public sealed class AvatarNameField : Component
{
    [Part("Title")] private TextView title = null!;
    [Part("InputField")] private TextField field = null!;
    [Part("Pencil")] private ImageView pencil = null!;
    private bool isEditing;

    public bool IsWaiting { get; private set; }

    /// <summary>What stands furthest to the right.</summary>
    public RectNode Last => isEditing ? this.field.RectNode : pencil.RectNode;

    protected override void OnCreated()
    {
        AvatarNames.Prepare(field);
        field.Ended += End;
        title.Text = AvatarManager.Instance.Name;
        Show(editing: false);
    }

    [Tap("AvatarNameEditButton")]
    private void Edit()
    {
        field.Text = AvatarManager.Instance.Name;
        Show(editing: true);
        field.Focus();
    }

    private void End(string text)
    {
        (IsWaiting, var before) = (true, title.Text);
        title.Text = text;
        if (!AvatarNames.Take(text, Done)) (IsWaiting, title.Text) = (false, before);
        Show(editing: false);
    }

    private void Done()
    {
        IsWaiting = false;
        title.Text = AvatarManager.Instance.Name;
    }

    private void Show(bool editing)
    {
        isEditing = editing;
        UIUtils.setGOVisible(field.Owner, editing);
        UIUtils.setGOVisible(title.Owner, !editing);
    }
}
