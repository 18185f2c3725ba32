using static Stonewake.Game.Economy.InboxTray.Letter;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Rewards;

/// <summary>Granting and paying.</summary>
public sealed partial class TRewardPack
{
    public bool hasEnough() => mRewards.TrueForAll(reward => reward.hasEnough());

    /// <summary>False, and nothing is taken, when the player lacks something.</summary>
    public bool spend(eWhere where, string sku)
    {
        if (!hasEnough()) return false;
        foreach (var reward in mRewards) reward.spend(where, sku);
        return true;
    }

    /// <summary>Grants every reward; the pack keeps them. What comes by letter is fetched from the inbox.</summary>
    public void collectRewards(eWhere where, eSource source, bool excludeAvatarXP)
    {
        var waits = false;
        separateRewards();
        foreach (var reward in mRewards.ToArray())
            if (reward.Amount > 0) waits |= reward.collect(where, source, excludeAvatarXP);
        if (waits) InboxManager.Instance.Timer.needCallInbox();
    }

    /// <summary>Grants the runes alone and takes them out of the pack.</summary>
    public void collectRunes(eWhere where, eSource source, bool excludeAvatarXP)
    {
        var runes = OnlyRunes();
        runes.collectRewards(where, source, excludeAvatarXP);
        mRewards.RemoveAll(runes.mRewards.Contains);
    }

    /// <summary>Tells a local server what an action has granted whose request does not say it.</summary>
    public void noteOutcome(string action, eSource source)
    {
        if (!ServerManager.SharedInstance.IsOwnServer) return;
        var (granted, letters) = (new JsonArray(), new JsonArray());
        foreach (var reward in mRewards.Where(static reward => reward.Amount > 0))
        {
            if (reward.ComesByLetter(source))
                letters.Add((JsonNode)new JsonObject { ["type"] = reward.Word.ToString(), ["quantity"] = reward.Amount, ["days"] = reward.Days });
            else granted.Add(reward.Type == xpAvatar ? new JsonObject { ["type"] = "xpAvatar", ["quantity"] = reward.Amount } : reward.Node);
        }
        GameSessionManager.SharedInstance.SendGamePlayActionInJSON("local/outcome",
            new() { ["for"] = action, ["rewards"] = granted, ["letters"] = letters }, true, false);
    }

    public void getAndTrackRewardsFromInbox(eSource source)
    {
        eWhere? place = source switch
        {
            eSource.dmi => eWhere.Mission,
            eSource.ach => eWhere.Achievements,
            eSource.dlo => eWhere.Lottery,
            eSource.mre => eWhere.Daily_Reward,
            eSource.shp => eWhere.Currencies_Shop,
            eSource.dshp => eWhere.Packs,
            eSource.mshp => eWhere.Magical_Shop,
            eSource.sct => eWhere.Selling_Creatures,
            eSource.qst => eWhere.Quest_Refund,
            eSource.inb => eWhere.Gift_Box,
            eSource.btl => eWhere.Dungeon,
            _ => null,
        };
        if (place is not null) trackRewards(source, eWhere.Gift_Box, place);
        collectRewards(eWhere.Gift_Box, eSource.inb, false);
    }

    public void getXPAvatarRewards(eWhere where)
    {
        foreach (var reward in mRewards.Where(reward => reward.Type == xpAvatar)) AvatarManager.Instance.incXP(where, reward.Amount, static () => { });
    }

    /// <summary>Every amount becomes what the player still lacks of it.</summary>
    public void diffRewards()
    {
        foreach (var reward in Merged()) reward.diff();
    }

    /// <summary>Call it before the grant, while the balances are the old ones.</summary>
    public void trackRewards(eSource letterSource, eWhere where, eWhere? source)
    {
        foreach (var reward in mRewards)
        {
            var before = reward.CurrentAmount;
            if (!reward.isTrackable(letterSource)) { }
            else if (source is { } place) Instance.TrackStwkEcoEarnInbox(reward.TrackCurrency, place, before, before + reward.Amount);
            else Instance.TrackStwkEcoEarn(reward.TrackCurrency, where, before, before + reward.Amount);
            if (reward is TSingleReward_Rune rune) Instance.TrackStwkAction(rune.Sku, eRuneAction.Acquire);
        }
    }

    public void trackSpendRewards(eWhere where, string sku, bool preSpent)
    {
        foreach (var reward in mRewards)
        {
            var before = reward.CurrentAmount + (preSpent ? reward.Amount : 0);
            Instance.TrackStwkEcoSpent(reward.TrackCurrency, where, sku, before, before - reward.Amount);
        }
    }

    /// <summary>Pays, or shows what is missing and the way to the shop.</summary>
    public void spendWithPopupWhenNotEnough(eWhere where, string sku, Action? callbackEnough,
        Action? callbackGoToShopConfirmationYes, Action? callbackGoToShopConfirmationNo)
    {
        if (spend(where, sku)) callbackEnough?.Invoke();
        else SpendDialogs.OpenGoToShop(mRewards, sku, callbackGoToShopConfirmationYes, callbackGoToShopConfirmationNo, track: true);
    }

    /// <summary>As above, but pays nothing.</summary>
    public void checkWithPopupWhenNotEnough(string sku, Action? callbackGoToShopConfirmationYes, Action? callbackEnough, Action? callbackGoToShopConfirmationNo)
    {
        if (hasEnough()) callbackEnough?.Invoke();
        else SpendDialogs.OpenGoToShop(mRewards, sku, callbackGoToShopConfirmationYes, callbackGoToShopConfirmationNo, track: false);
    }

    /// <summary>Asks before it pays. Does nothing when the player lacks something.</summary>
    public void spendWithConfirmationPopup(eWhere where, string sku, Action callbackConfirmYes, Action? callbackConfirmNo)
    {
        if (!hasEnough() || mRewards.Count == 0) return;
        SpendDialogs.OpenConfirmation(mRewards[0], () =>
        {
            // A balance may have fallen while the question stood open.
            if (spend(where, sku)) callbackConfirmYes();
            else callbackConfirmNo?.Invoke();
        }, callbackConfirmNo);
    }

    public void spendWithConfirmationPopupAndPopupWhenNotEnough(eWhere where, string sku, Action callbackConfirmYes,
        Action? callbackConfirmNo, Action? callbackGoToShopConfirmationYes, Action? callbackGoToShopConfirmationNo)
    {
        if (hasEnough()) spendWithConfirmationPopup(where, sku, callbackConfirmYes, callbackConfirmNo);
        else SpendDialogs.OpenGoToShop(mRewards, sku, callbackGoToShopConfirmationYes, callbackGoToShopConfirmationNo, track: true);
    }
}
