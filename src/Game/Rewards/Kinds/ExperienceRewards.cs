using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using Track = Stonewake.Game.Tracking.TrackingStatesManager.eCurrency;

namespace Stonewake.Game.Rewards;

/// <summary>A good that is no stock of the player: there is always enough of it, and no report names it.</summary>
public abstract class GrowthReward(int amount, string textId, string icon) : TSingleReward(amount)
{
    public override string TID => textId;
    public override string Icon => icon;
    public override int CurrentAmount => 0;
    public override Track TrackCurrency => Track.SC;
    public override bool isTrackable(InboxTray.Letter.eSource source) => false;

    protected override double Held => 0;
    protected override bool __hasEnough() => true;
    protected override void __spend() { }
    protected override void __track(TrackingStatesManager.eWhere where, string sku) { }
}

/// <summary>Experience of a battle. The battle's result shares it out among the creatures.</summary>
[Reward(xp)]
public sealed class TSingleReward_XP(int amount) : GrowthReward(amount, "TID_XP", "UI/Assets/Icons/xp")
{
    public override void diff() => mAmount -= (int)AvatarManager.Instance.XP;
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) { }
}

[Reward(xpAvatar)]
public sealed class TSingleReward_XPAvatar(int amount) : GrowthReward(amount, "TID_XP", "UI/Assets/Icons/xp")
{
    public override JsonObject? Node => null;
    public override void diff() => mAmount -= (int)AvatarManager.Instance.XP;

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP)
    {
        // The callback does nothing, but without one the new level would not reach the server.
        if (!excludeAvatarXP) AvatarManager.Instance.incXP(where, mAmount, static () => { });
    }
}

[Reward(xpGuild)]
public sealed class TSingleReward_XPGuild(int amount) : GrowthReward(amount, "", "UI/Assets/Icons/xp-guild")
{
    public override string TID => mAmount == 1 ? "TID_GUILDS_XP_SINGULAR" : "TID_GUILDS_XP_PLURAL";
    public override void diff() { }

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        ManagerGuilds.getThis().addXPToGuild(mAmount);
}

/// <summary>Lies in the bank of the player's guild, and is paid from there.</summary>
[Reward(battleCommand)]
public sealed class TSingleReward_BattleCommand(int amount) : GrowthReward(amount, "", "UI/Assets/Currencies/guild-raid-currency")
{
    public override string TID => mAmount == 1 ? "TID_BATTLE_COMMANDS_SINGULAR" : "TID_BATTLE_COMMANDS_PLURAL";
    public override void diff() { }
    protected override bool __hasEnough() => ManagerGuilds.getThis().getGuildBattleCommands() >= mAmount;

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        ManagerGuilds.getThis().addBattleCommandsToGuild(mAmount);

    protected override void __spend() => ManagerGuilds.getThis().addBattleCommandsToGuild(-mAmount);
}
