namespace Stonewake.Game.Battle.Modes;

/// <summary>What a battle of the campaign or of a dungeon has brought. Making it rolls the prizes and tells the server, so there is one for each battle.</summary>
public sealed class BattleOutcome
{
    private Action? shown;
    private bool isTold;

    public BattleOutcome(Scene battle, bool isVictory)
    {
        IsVictory = isVictory;
        var report = BattleReport.OfLost(battle, battle.SelectedAllies);
        // A defeat on the endless tower pays nothing.
        if (battle.Rewards.Length == 0 || battle.Mode.IsEndless && !isVictory)
        {
            if (battle.Mode.IsEndless) battle.Mode.End(report, null);
            isTold = true;
            return;
        }
        var level = battle.Mode.Content?.getLevel(battle.LevelSku);
        var isFirst = isVictory && !LevelManager.Instance.getPlayed(battle.DifficultyLevelSku);
        RandomMD5.Instance.cleanDebugRolls();
        Rewards = RewardsParser.getRewards(battle.Rewards, isVictory ? new RewardsParser.Option_Victory() : new RewardsParser.Option_Wave(report.Wave));
        if (isVictory) Rewards.autoSellRunes();
        battle.Mode.End(report with { IsVictory = isVictory, Rewards = Rewards }, Tell);
        if (isFirst && level is { NextLevel: "" }) ManagerChat.getThis().SendChatBroadcast_ClearToT(level.Region);
    }

    public bool IsVictory { get; }
    public TRewardPack Rewards { get; } = new();

    // Where the player's avatar stood before.
    public float AvatarXP { get; } = AvatarManager.Instance.XP;
    public int AvatarLevel { get; } = AvatarManager.Instance.Level;

    /// <summary>Calls once everything that was won belongs to the player.</summary>
    public void WhenTold(Action show)
    {
        if (isTold) show();
        else shown += show;
    }

    private void Tell()
    {
        isTold = true;
        shown?.Invoke();
        shown = null;
    }
}
