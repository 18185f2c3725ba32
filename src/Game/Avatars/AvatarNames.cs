using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.PopupDialogSystemMessage.eType;

namespace Stonewake.Game.Avatars;

/// <summary>What a player may call himself and his teams.</summary>
internal static class AvatarNames
{
    private const int ShortestName = 2;

    /// <summary>Nothing else can be written there.</summary>
    public static void Prepare(TextField field)
    {
        field.SelectsAll = true;
        field.CharacterLimit = GlobalConstants.INPUT_FIELD_CHARACTER_LIMIT_AVATAR_NAME;
        field.Check = static (text, _, added) =>
        {
            if (added == ' ') UIUtils.showFeedbackText("TID_UNIQUE_NAME_NO_SPACES");
            return UIUtils.validateAvatarName(added, text);
        };
    }

    /// <summary>The player wants this name, and the server has the last word.</summary>
    /// <param name="done">Called once the name that he has now is certain.</param>
    /// <returns>False if nobody can be called that; the player has been told.</returns>
    public static bool Take(string name, Action done)
    {
        name = UIUtils.trimUnseen(name);
        if (name.Length < ShortestName) return Complain(E_NAME_TOO_SHORT);
        if (!ProfanityFilter.Instance.Check(name, TranslationsManager.Instance.ISO.ToString())) return Complain(E_PROFANITY_ERROR);
        if (name == AvatarManager.Instance.Name) done();
        else ManagerGameFlow.getThis().addActionProfileName(name, (unavailable, profanity, newName) =>
        {
            if (unavailable) Complain(profanity ? E_PROFANITY_ERROR : E_NAME_TAKEN);
            else
            {
                AvatarManager.Instance.Name = newName;
                MissionsManager.Instance.incRename();
            }
            UIManager.Instance.translate();
            done();
        });
        return true;
    }

    private static bool Complain(PopupDialogSystemMessage.eType message)
    {
        PopupDialogSystemMessage.OpenDialogSystemMessage(message, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        return false;
    }
}
