namespace Stonewake.Game.Flow;

/// <summary>The way into a battle, and the question that many places ask.</summary>
public sealed partial class ManagerGameFlow
{
    /// <summary>Begins a battle once the server has taken its price.</summary>
    /// <param name="skus">Ids of the team, with "," between them.</param>
    /// <param name="retry">The player comes from a battle in the same place. This start has its full price all the same.</param>
    public void playLevel(Action? callbackWhenDone, string levelSku, string difficultyLevelSku, string skus, bool allyAvatar, bool enemyAvatar, bool retry)
    {
        if (LevelManager.Instance.existsDifficultyLevel(difficultyLevelSku)) this.addActionDungeonStart(difficultyLevelSku, false, false, Play);
        else if (SpecialDungeonManager.Instance.existsDifficultyLevel(difficultyLevelSku)) this.addActionDungeonSpecialStart(difficultyLevelSku, false, Play);

        void Play()
        {
            if (CurrentState != eGameState.E_PLAYING)
                changeState(eGameState.E_PLAYING, callbackWhenDone, levelSku, difficultyLevelSku, skus, allyAvatar.ToString(), enemyAvatar.ToString(), retry.ToString());
        }
    }

    public void openConfirmPopup(Action? yes, Action? no, string bodyTID, string titleTID)
    {
        PopupManager.Instance.open<PopupDialogConfirm>(bodyTID + "," + titleTID).setCallbacks(yes, no);
    }
}
