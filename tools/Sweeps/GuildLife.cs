using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>A guild of the player's own, or a raid with others.</summary>
internal static class GuildLife
{
    public static void Found(Player player)
    {
        var done = false;
        player.Until(static () => ManagerGuilds.getThis() is { MinGuildName: > 0, IsIdle: true }, 20000);
        ManagerGuilds.getThis().createOrEditGuild(true,
            new GuildsManager.GuildConfig("Kettle Friends", "We like soup and long walks.", true, true, "",
                EmblemParts.Random().AddTo(new() { ["minLevel"] = 1, ["minLeague"] = 0 })),
            () => done = true, static error => Console.Error.WriteLine(error));
        player.Until(() => done, 20000);
        // The question that asks for it takes the price.
        RewardsParser.getRewards(PricesManager.Instance.GuildCreation, new RewardsParser.Option_All()).spend(TrackingStatesManager.eWhere.Level_Up, "");
        if (!done) Console.Error.WriteLine("There is no guild.");
    }

    public static bool Ask(Player player, Action<Action, Action<ManagerGuilds.eError>> question)
    {
        bool? answer = null;
        question(() => answer = true, error => { Console.Error.WriteLine($"   {error}"); answer = false; });
        // What costs something asks first.
        if (player.Until(() => answer is not null || PopupManager.Instance.exists("DialogConfirmSpendCurrency"), 20000) && answer is null)
        {
            // It lies where the last one lay, and nobody has read it before.
            player.Wait(1);
            player.TryTap("ButtonContinue");
        }
        player.Until(() => answer is not null, 20000);
        return answer == true;
    }

    /// <summary>Joins others, waits for their next raid and does so much damage there that they can do the rest.</summary>
    public static RaidInstance? FightInRaid(Player player)
    {
        player.Until(static () => Guilds is { MinGuildName: > 0, IsIdle: true }, 20000);
        Ask(player, static (ok, ko) => Guilds.getGuildSuggestions(ok, ko));
        var open = Guilds.LastSuggestedGuildIds.First(static id => GuildsManager.SharedInstance.GetGuildByID(id) is { m_bPublic: true });
        if (!Ask(player, (ok, ko) => Guilds.joinToGuild(open, ok, ko))) return null;
        for (var day = 0; day < 8 && Running is null; day++)
        {
            if (day > 0) player.Game.Pass(TimeSpan.FromHours(12));
            Guilds.raidStatus();
            player.Until(static () => Guilds.IsIdle, 5000);
            player.Wait(1);
        }
        if (Running is not { } raid) return null;
        var began = false;
        Player.Flow.addActionRaidBattleStart(raid.RaidId, [.. CreatureManager.Instance.Obtained.Keys.Take(4)],
            () => began = true, static error => Console.Error.WriteLine($"   {error}"));
        player.Until(() => began, 5000);
        // No battle is seen: the server hears of one.
        GameSessionManager.SharedInstance.SendGamePlayActionInJSON("raid/battle/sync",
            new() { ["raidId"] = raid.RaidId, ["damageDealt"] = raid.TotalDamage / 3, ["effectiveDamageDealt"] = raid.TotalDamage / 3 }, true, false);
        var isOver = false;
        Player.Flow.addActionRaidBattleEnd(true, () => isOver = true);
        player.Until(() => isOver, 5000);
        player.Game.Settle();
        // Without a battle nobody has taken what it pays. The server gives it at the next login.
        player.Game.Restart();
        player.Until(static () => Guilds is { IsInitialized: true, IsIdle: true }, 20000);
        return RaidsManager.Instance.getRaidInstanceByRaidId(raid.RaidId);
    }

    /// <summary>A quest of his own guild, in which he has reached a goal and not collected for it.</summary>
    public static GuildQuestInstance? HelpInQuest(Player player)
    {
        Found(player);
        player.Until(static () => Guilds.IsIdle && GuildsManager.SharedInstance.GetGuildQuestByID(101) is not null, 20000);
        if (!Ask(player, static (ok, ko) => Guilds.questPurchase(101, ok, ko))) return null;
        player.Until(static () => Guilds.IsIdle && Guilds.QuestInstances.Count > 0, 20000);
        if (!Ask(player, static (ok, ko) => Guilds.questContribute(Guilds.QuestInstances.First().m_strUniqueID, TSingleReward.createReward("sc", 3000)!, ok, ko))) return null;
        for (var card = 0; card < 3; card++)
        {
            PlayedGame.WinClinks();
            player.Game.Settle();
        }
        // Only the server has counted what was bought without a question.
        player.Game.Restart();
        return player.Until(static () => Guilds is { IsInitialized: true, IsIdle: true, QuestInstances.Count: > 0 }, 20000) ? Guilds.QuestInstances.First() : null;
    }

    private static RaidInstance? Running => RaidsManager.Instance.Only is { IsOver: false } raid ? raid : null;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
}
