using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.PopupDialogSystemMessage.eType;

namespace Stonewake.Game.Avatars;

/// <summary>Lets the player change his name where a bar shows it as the title.</summary>
public sealed class AvatarNameField : Component
{
    private const int ShortestName = 2;

    [Part("Title")] private TextView title = null!;
    [Part("InputField")] private TextField field = null!;

    public bool IsWaiting { get; private set; }

    protected override void OnCreated()
    {
        field.CharacterLimit = GlobalConstants.INPUT_FIELD_CHARACTER_LIMIT_AVATAR_NAME;
        field.Check = static (text, _, added) => UIUtils.validateAvatarName(added, text);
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
        if (text.Length < ShortestName) Complain(E_NAME_TOO_SHORT);
        else if (!ProfanityFilter.Instance.Check(text)) Complain(E_PROFANITY_ERROR);
        else if (text != AvatarManager.Instance.Name)
        {
            IsWaiting = true;
            title.Text = text;
            ManagerGameFlow.getThis().addActionProfileName(text, Done);
        }
        Show(editing: false);
    }

    private void Done(bool unavailable, bool profanity, string newName)
    {
        IsWaiting = false;
        if (unavailable) Complain(profanity ? E_PROFANITY_ERROR : E_NAME_TAKEN);
        else
        {
            AvatarManager.Instance.Name = newName;
            MissionsManager.Instance.incRename();
        }
        UIManager.Instance.translate();
        title.Text = AvatarManager.Instance.Name;
    }

    private void Show(bool editing)
    {
        UIUtils.setGOVisible(field.Owner, editing);
        UIUtils.setGOVisible(title.Owner, !editing);
    }

    private static void Complain(PopupDialogSystemMessage.eType message) => PopupDialogSystemMessage.OpenDialogSystemMessage(message, UIManager.eUILayer.E_NORMAL_UI);
}
