/*
 * Sells runes and powers them up. Both actions work on the device first and report what happened.
 * A sale removes the runes and has the new soft currency compared with the answer. A power-up is
 * decided by the rune's seed, and the request carries the rolls and both seeds. Values needed
 * after a rune has changed or gone are saved beforehand.
 */
using System.Globalization;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Net.Actions;

public sealed class ManagerGameFlowActionGameActionRuneSell(IReadOnlyList<string> runeIDs, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("rune/sell", E_RUNE_SELL, "sell", callbackWhenDone)
{
    /// <summary>
    /// Read at creation, because the sale removes the runes before the request is built. Runes that
    /// are not found are skipped: three ids with one unknown give two skus, so the two lists need
    /// not match by position.
    /// </summary>
    private readonly string[] mRuneSkus = [.. runeIDs.Select(RuneManager.Instance.getRune).Where(rune => rune is not null).Select(rune => rune!.Sku)];
    private double mSoft;

    protected override bool MayCustomise => true;

    protected override void __applyAction()
    {
        var price = new TRewardPack();
        foreach (var id in runeIDs)
        {
            price.addReward(new TSingleReward_SC(RuneManager.Instance.getSCPriceForSellingRune(id)));
            TrackingStatesManager.Instance.TrackStwkAction(id, TrackingStatesManager.eRuneAction.Sell);
            MissionsManager.Instance.incSellRune(id);
            // Must come last in the loop, since the price, the tracking and the missions are all
            // given only the id and need the rune still there. The ids are read again for the
            // request, so the list must not be a live view of the held runes.
            RuneManager.Instance.removeRune(id);
        }
        price.joinRewards();
        price.trackRewards(InboxTray.Letter.eSource.unknown, TrackingStatesManager.eWhere.Rune_Sell, null);
        price.collectRewards(TrackingStatesManager.eWhere.Rune_Sell, InboxTray.Letter.eSource.unknown, false);
        // Noted after the collecting, so that it contains the price of the sold runes.
        mSoft = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "sc", mSoft);
    protected override JsonObject getData() => new() { ["id"] = new JsonArray([.. runeIDs.Select(id => JsonValue.Create(id))]), ["sku"] = new JsonArray([.. mRuneSkus.Select(sku => JsonValue.Create(sku))]) };
}

/// <summary>One try to power a rune up. The rune's own seed decides; the server is told the result and can repeat it.</summary>
public sealed class ManagerGameFlowActionGameActionRuneUpgradeSingle(string runeID, Action<bool, string, float>? callbackWhenDone, Action? serverResponseReceived) : ManagerGameFlowActionGameAction("rune/upgrade/single", E_RUNE_POWER_UP, "power up single")
{
    /// <summary>
    /// The rune's seed before and after the try, or 0 if the rune is not found.
    /// </summary>
    private long mInitialSeed, mFinalSeed;
    private RuneManager.PowerUp mResult;

    protected override bool MayCustomise => true;

    protected override void __applyAction()
    {
        // Clears older rolls first, so that the request lists only those made by this try.
        RandomMD5.Instance.cleanDebugRolls();
        mInitialSeed = RuneManager.Instance.getRune(runeID)?.seed ?? 0;
        mResult = RuneManager.Instance.upgradeRune(runeID);
        mFinalSeed = RuneManager.Instance.getRune(runeID)?.seed ?? 0;
    }

    protected override JsonObject getData()
    {
        // The id is sent as a number, and a text that is not a whole number makes Parse throw.
        var data = new JsonObject { ["id"] = int.Parse(runeID, CultureInfo.InvariantCulture), ["success"] = mResult.Success };
        // Without a stat name, both stat keys are left out of the request.
        if (mResult.StatName.Length > 0)
        {
            data["statName"] = mResult.StatName;
            data["statValue"] = mResult.StatValue;
        }
        data["debug"] = RandomMD5.Instance.RollsAsJson();
        data["debug2"] = new JsonArray(mInitialSeed, mFinalSeed);
        return data;
    }

    /// <summary>
    /// The player sees the result at once, from the device's own calculation. The second callback
    /// follows with the server's answer, whose content is not read.
    /// </summary>
    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(mResult.Success, mResult.StatName, mResult.StatValue);
    protected override void __process(JsonObject? response) => serverResponseReceived?.Invoke();
}
