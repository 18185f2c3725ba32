namespace Stonewake.Game.Flow;

/// <summary>The way into a battle, and the question that many places ask.</summary>
public sealed partial class ManagerGameFlow
{
    /// <summary>Begins a battle whose price is paid, once the server has agreed.</summary>
    /// <param name="skus">Ids of the team, with "," between them.</param>
    /// <param name="retry">The player comes from a battle in the same place. This start has its full price all the same.</param>
    public void playLevel(Action? callbackWhenDone, string levelSku, string difficultyLevelSku, string skus, bool allyAvatar, bool enemyAvatar, bool retry)
    {
        if (DungeonContent.Of(difficultyLevelSku) is not { } content || content is RaidsManager) return;
        BattleMode.Of(levelSku, difficultyLevelSku).Begin(retry: false, () =>
        {
            if (RewardsParser.getRewards(content.getDifficultyLevel(difficultyLevelSku)!.Price).getRewardAt(0) is { } price)
                MissionsManager.Instance.incSpendCurrencyDungeonPVE(difficultyLevelSku, price.Type.ToString(), price.Amount);
            Enter(callbackWhenDone, levelSku, difficultyLevelSku, skus, allyAvatar.ToString(), enemyAvatar.ToString(), retry.ToString());
        });
    }

    /// <summary>The same against the beast of the guild.</summary>
    /// <param name="error">Told why the server does not want the battle.</param>
    /// <param name="safeMode">A rehearsal, of which the server hears nothing.</param>
    public void playRaidsLevel(Action? callbackWhenDone, Action<ManagerGuilds.eError>? error,
        string levelSku, string difficultyLevelSku, string raidId, string skus, bool safeMode)
    {
        if (!RaidsManager.Instance.existsDifficultyLevel(difficultyLevelSku)) return;
        if (safeMode) Play();
        else this.addActionRaidBattleStart(raidId, skus.Split(','), Play, error);

        void Play() => Enter(callbackWhenDone, levelSku, difficultyLevelSku, raidId, skus, safeMode.ToString());
    }

    private void Enter(Action? callbackWhenDone, params ReadOnlySpan<string> parameters) => changeState(eGameState.E_PLAYING, callbackWhenDone, parameters);

    /// <param name="turnedAway">For whoever closes the question without an answer; otherwise that is a "No".</param>
    public void openConfirmPopup(Action? yes, Action? no, string bodyTID, string titleTID, Action? turnedAway = null)
    {
        var question = PopupManager.Instance.open<PopupDialogConfirm>(bodyTID + "," + titleTID);
        question.setCallbacks(yes, no);
        question.TurnedAway = turnedAway;
    }
}
