using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>Puts a team together and gives it a name. Its parameter is the number of the team; without one it is the home team.</summary>
public sealed class PopupPVPSetDefense : IPopup
{
    private const int ShortestName = 2;

    [Part("Places")] private SceneObject places = null!;
    [Part("BottomList")] private SceneObject mGOBottomCenter = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject filterAnchor = null!;
    [Part("ButtonSetDefense")] private PushButton mGOButtonSetDefense = null!;
    [Part("TeamName")] private TextField mGOInputField = null!;
    [Part("TeamIcon")] private SceneObject mIconTeam = null!;

    private int mTeamNumber = PVPManager.DefenceTeam;
    private string[] mDefendersOnStart = [];

    /// <summary>Empty until the player has given one.</summary>
    private string newName = "";
    private TeamPicker picker = null!;

    public override Action? BackCallback => picker.IsFilterShown ? picker.HideFilter : __closePopup;

    private static PVPManager Arena => PVPManager.Instance;
    private bool IsDefence => mTeamNumber == PVPManager.DefenceTeam;
    private bool CanBeEmpty => mTeamNumber < PVPManager.MaxTeams - 2;

    public override void configure(string parameters)
    {
        if (int.TryParse(parameters, out var number) && (uint)number < PVPManager.MaxTeams) mTeamNumber = number;
        mIconTeam.SetActive(IsDefence);
        AvatarNames.Prepare(mGOInputField);
        mGOInputField.Text = PVPManager.getNameTeamData(mTeamNumber);
        mGOInputField.Ended += __endEditing;
        mDefendersOnStart = [.. Arena.getTeam(mTeamNumber)];
        picker =
            new TeamPicker(places, mGOBottomCenter, filterAnchor, UIScrollListFilterTypeCreature.eScreenFilter.SET_DEFENSE,
                "SetDefense")
            { Changed = __updateButtons, CanLeave = CanLeave };
        picker.Show(mDefendersOnStart);
    }

    public override void update() => picker.update();

    public override void forceClose() => __closePopup();

    private bool CanLeave()
    {
        if (CanBeEmpty || picker.Team.Count > 1) return true;
        UIUtils.showFeedbackText("TID_PVP_DEFENSE_LAST");
        return false;
    }

    private void __updateButtons() => mGOButtonSetDefense.Interactable = picker.Team.Count > 0 || CanBeEmpty;

    private void __endEditing(string text)
    {
        text = UIUtils.trimUnseen(text);
        var shown = newName.Length > 0 ? newName : PVPManager.getNameTeamData(mTeamNumber);
        if (text.Length < ShortestName)
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_NAME_TOO_SHORT, UIManager.eUILayer.E_NORMAL_UI);
        else if (!ProfanityFilter.Instance.Check(text, TranslationsManager.Instance.ISO.ToString()))
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_PROFANITY_ERROR, UIManager.eUILayer.E_NORMAL_UI);
        else if (text != shown) shown = newName = text;
        mGOInputField.Text = shown;
    }

    [Tap("ButtonSetDefense")]
    private void __onSetDefense()
    {
        Arena.setAttackTeamData(string.Join(',', picker.Team), mTeamNumber, newName);
        if (IsDefence) ManagerGameFlow.getThis().addActionPVPDefenders(picker.Team, null);
        __closePopup();
    }

    private void __closePopup()
    {
        picker.ForgetEmptyFilter();
        if (!ManagerGameFlow.getThis().changeState(E_ARENA_MANAGE_TEAMS, close) || !IsDefence) return;
        TrackingStatesManager.Instance.TrackPVPDefense(TrackingStatesManager.PvP_Action.Set,
            !mDefendersOnStart.Order().SequenceEqual(Arena.DefenseCreatures.Order()));
    }
}
