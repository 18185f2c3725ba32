namespace Stonewake.Game.Guilds;

/// <summary>What the player brings to his guild. The server hears of it by the action that caused it.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>A player without a guild has no bank and earns nothing for it.</summary>
    public long getGuildBattleCommands() => Guild?.m_kGameGuildData.At("bank").Long("battleCommand") ?? 0;

    public void addBattleCommandsToGuild(long amount)
    {
        if (Guild is not { } guild) return;
        guild.m_kGameGuildData.EnsureMembers("bank")["battleCommand"] = Math.Max(0, getGuildBattleCommands() + amount);
        TFeedbackChatItem.SendBankUpdated();
    }

    /// <summary>Counts for the guild and for the player in it.</summary>
    public void addXPToGuild(long amount)
    {
        if (Guild is not { } guild) return;
        var level = getGuildLevel(guild);
        guild.m_kGameGuildData["xp"] = getGuildXP(guild) + amount;
        if (getGuildLevel(guild) > level)
        {
            TFeedbackChatItem.SendGuildLevelUp();
            TrackingStatesManager.Instance.TrackGuildLevelUp();
        }
        TFeedbackChatItem.SendXpUpdated();
        if (guild.m_kMembers.GetValueOrDefault(OwnId) is { } own) own.m_kGameMemberData["xp"] = getMemberXP(own) + amount;
    }
}
