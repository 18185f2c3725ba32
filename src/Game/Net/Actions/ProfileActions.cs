/*
 * Sends changes of the player's profile: country, language, name, voucher codes and a new avatar
 * level. The first four only send a value, and the name and voucher actions hand the answer to
 * their callback in __process. The level-up is different, as it builds on the reward base shared
 * with the dungeon actions: it grants its pack and refills the energy on the device, and __check
 * then compares the result with the server's answer.
 */
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Net.Actions;

public sealed class ManagerGameFlowActionGameActionProfileLocation(string country, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("profile/location", E_LOCATION, "location", callbackWhenDone)
{
    protected override JsonObject getData() => new() { ["country"] = country };
}

public sealed class ManagerGameFlowActionGameActionProfileLanguage(string newLanguage) : ManagerGameFlowActionGameAction("profile/language", E_CHANGE_LANGUAGE, "set language")
{
    protected override JsonObject getData() => new() { ["language"] = newLanguage };
}

/// <summary>The callback hears whether the name is taken, whether it is rude, and the name.</summary>
public sealed class ManagerGameFlowActionGameActionProfileName(string newName, Action<bool, bool, string>? callbackWhenDone) : ManagerGameFlowActionGameAction("profile/name", E_AVATAR_CHANGE_NAME, "change name")
{
    protected override JsonObject getData() => new() { ["name"] = newName };
    /// <summary>
    /// The base gets no callback, so the caller hears only from here, once an answer is handled.
    /// The name is the one that was asked for, even when it was refused, and storing it is left to
    /// the caller.
    /// </summary>
    protected override void __process(JsonObject? response) => callbackWhenDone?.Invoke(response.Flag("unavailable"), response.Flag("profanity"), newName);
}

/// <summary>The callback hears "SUCCESS", "INVALID" or "UNAVAILABLE".</summary>
public sealed class ManagerGameFlowActionGameActionPromoCode(string code, Action<string>? callbackWhenDone) : ManagerGameFlowActionGameAction("vouchers/apply", E_PROMO_CODE, "Promo Code")
{
    /// <summary>
    /// Spelled like the words in the answer. The callback gets the server's text itself and not a
    /// value of this enum, so a caller compares by name.
    /// </summary>
    public enum Result { SUCCESS, INVALID, UNAVAILABLE }

    protected override JsonObject getData() => new() { ["token"] = code };
    protected override void __process(JsonObject? response) => callbackWhenDone?.Invoke(response.Text("status"));
}

/// <summary>The avatar has reached a level: its rewards, and full energy.</summary>
public sealed class ManagerGameFlowActionGameActionAvatarLevelUp : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    public ManagerGameFlowActionGameActionAvatarLevelUp() : base("avatar/levelup", E_AVATAR_LEVEL_UP, "avatar/level up", TrackingStatesManager.eWhere.Level_Up)
    {
        // The rewards are read at creation, so the action must be made while AvatarManager still
        // holds those of the level just reached.
        mRewards = RewardsParser.getRewards(AvatarManager.Instance.Rewards);
        mRewards.joinRewards();
    }

    protected override bool MayCustomise => true;

    protected override void __applyAction()
    {
        // Called in place of __calculateCurrentStats, because the energy has to be filled between
        // the grant and Remember. No avatar experience is taken from this pack.
        Grant(avatarXP: false);
        var full = AvatarManager.Instance.MaxRefillEnergy;
        // Only ever raises the energy. With a full mark of 50, a player with 30 gets 50, and one
        // with 65 keeps 65.
        if (PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY) < full) PlayerProfile.Instance.setCurrency(Currency.eType.E_ENERGY, full);
        // After the energy, which the server's answer counts too.
        Remember();
    }

    protected override JsonObject getData() => new() { ["level"] = AvatarManager.Instance.Level, ["xp"] = AvatarManager.Instance.XP };

    /// <summary>
    /// The pack is set in the constructor and so is never null here.
    /// </summary>
    protected override void __replyToGameAction() => mRewards!.noteOutcome(ActionName, InboxTray.Letter.eSource.btl);
}
