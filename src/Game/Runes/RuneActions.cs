using System.Globalization;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Runes;

public static class RuneActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionCreatureRuneCouple(string runeId, string creatureId) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureRuneCouple(runeId, creatureId));

        public void addActionCreatureRuneDecouple(string runeId, string creatureId) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureRuneDecouple(runeId, creatureId));

        public void addActionCreatureRuneDestroy(string runeId) => flow.__postAction(new ManagerGameFlowActionGameActionCreatureRuneDestroy(runeId));
        public void addActionRuneSell(string runeIDs, Action? callbackWhenDone) => flow.addActionRuneSell(runeIDs.Split(';'), callbackWhenDone);

        public void addActionRuneSell(IReadOnlyList<string> runeIDs, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRuneSell([.. runeIDs], callbackWhenDone));

        public void addActionRuneUpgradeSingle(string runeID, Action<bool, string, float>? callbackWhenDone, Action? serverResponseReceived) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRuneUpgradeSingle(runeID, callbackWhenDone, serverResponseReceived));

        public void addActionRuneUpgradeRepeat(string runeID, Action? callbackWhenDone,
            Action? callbackForInitIterations, Action<RunePowerupData>? callbackForIterations) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRuneUpgradeRepeat(runeID, callbackWhenDone, callbackForInitIterations, callbackForIterations));

        public void addActionRuneUpgradeFinish(string runeID, Action? callbackWhenDone, IReadOnlyList<RunePowerupData> powerups, bool finish) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRuneUpgradeFinish(runeID, callbackWhenDone, powerups, finish));
    }
}

/// <summary>The screen has put the rune into its place.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureRuneCouple(string runeId, string id)
    : CreatureAction("creature/rune/couple", E_CREATURE_ADD_RUNE, "attach rune", id)
{
    protected override void Apply()
    {
        if (Creature is { } creature && RuneManager.Instance.getRune(runeId) is { } rune && creature.countRunesByType(rune.TypeSku) % 3 == 0)
            Missions.incBonus(rune.TypeSku, creature.Class);
        Missions.equipRune(Id, runeId);
    }

    protected override bool __check(JsonObject response) => true;
    protected override JsonObject getData() => new() { ["runeId"] = runeId, ["creatureId"] = Id };
    protected override void __process(JsonObject? response) => Missions.runeCoupleDecouple(Id, runeId);
}

/// <summary>The screen empties the place.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureRuneDecouple(string runeId, string id)
    : CreatureAction("creature/rune/decouple", E_CREATURE_REMOVE_RUNE, "remove rune from creature", id)
{
    protected override void Apply() { }
    protected override JsonObject getData() => new() { ["runeId"] = runeId, ["creatureId"] = Id };
    protected override void __process(JsonObject? response) => Missions.runeCoupleDecouple(Id, runeId);
}

public sealed class ManagerGameFlowActionGameActionCreatureRuneDestroy(string runeId)
    : CreatureAction("creature/rune/destroy", E_RUNE_DESTROY, "destroy", CreatureManager.Instance.Obtained.getCreatureSkuWithRune(runeId))
{
    protected override void Apply()
    {
        if (Id.Length == 0) return;
        TrackingStatesManager.Instance.TrackStwkAction(runeId, eRuneAction.Destroy);
        Creature?.removeRuneSku(runeId);
        RuneManager.Instance.removeRune(runeId);
    }

    protected override bool __check(JsonObject response) => true;
    protected override JsonObject getData() => new() { ["runeId"] = JsonValue.Create(runeId).AsInt(), ["creatureId"] = JsonValue.Create(Id).AsInt() };
}

public sealed class ManagerGameFlowActionGameActionRuneSell(IReadOnlyList<string> runeIDs, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("rune/sell", E_RUNE_SELL, "sell", callbackWhenDone)
{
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
            RuneManager.Instance.removeRune(id);
        }
        price.joinRewards();
        price.trackRewards(InboxTray.Letter.eSource.unknown, TrackingStatesManager.eWhere.Rune_Sell, null);
        price.collectRewards(TrackingStatesManager.eWhere.Rune_Sell, InboxTray.Letter.eSource.unknown, false);
        mSoft = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        RuneManager.Instance.runesViewed(runeIDs);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "sc", mSoft);

    protected override JsonObject getData() => new()
    {
        ["id"] = new JsonArray([.. runeIDs.Select(id => JsonValue.Create(id))]), ["sku"] = new JsonArray([.. mRuneSkus.Select(sku => JsonValue.Create(sku))])
    };
}

/// <summary>Tries to power a rune up. The rune's own seed decides; the server is told the result and can repeat it.</summary>
public abstract class ManagerGameFlowActionGameActionRuneUpgrade(string name,
    IManagerGameFlowAction.eActionType type, string words, string runeID, Action? callbackWhenDone = null)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    private long mInitialSeed, mFinalSeed;

    protected string mRuneID => runeID;
    protected RuneManager.PowerUp mResult { get; private set; }
    protected override bool MayCustomise => true;

    private static long SeedOf(string id) => RuneManager.Instance.getRune(id)?.seed ?? 0;

    protected abstract RuneManager.PowerUp Try();

    /// <summary>A creature that carries the rune has become another one for the missions.</summary>
    internal static void TellMissions(string runeID)
    {
        if (CreatureManager.Instance.Obtained.getCreatureSkuWithRune(runeID) is { Length: > 0 } creature)
            MissionsManager.Instance.runeCoupleDecouple(creature, runeID);
    }

    protected override void __process(JsonObject? response) => TellMissions(runeID);

    protected sealed override void __applyAction()
    {
        RandomMD5.Instance.cleanDebugRolls();
        mInitialSeed = SeedOf(runeID);
        mResult = Try();
        mFinalSeed = SeedOf(runeID);
        if (!mResult.Success || RuneManager.Instance.getRune(runeID) is not { } raised) return;
        MissionsManager.Instance.setRuneLevel(raised.Level);
        MissionsManager.Instance.upgradeRune();
        MissionsManager.Instance.upgradeRune(runeID);
    }

    protected override JsonObject getData()
    {
        var data = new JsonObject { ["id"] = int.Parse(runeID, CultureInfo.InvariantCulture), ["success"] = mResult.Success };
        if (mResult.StatName.Length > 0)
        {
            data["statName"] = mResult.StatName;
            data["statValue"] = mResult.StatValue;
        }
        data["debug"] = RandomMD5.Instance.DebugRollsJSON;
        data["debug2"] = new JsonArray(mInitialSeed, mFinalSeed);
        return data;
    }
}

/// <summary>Once.</summary>
public sealed class ManagerGameFlowActionGameActionRuneUpgradeSingle(string runeID,
    Action<bool, string, float>? callbackWhenDone, Action? serverResponseReceived)
    : ManagerGameFlowActionGameActionRuneUpgrade("rune/upgrade/single", E_RUNE_POWER_UP, "power up single", runeID)
{
    protected override bool IsPrecious => true;
    protected override RuneManager.PowerUp Try() => RuneManager.Instance.upgradeRune(mRuneID);
    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(mResult.Success, mResult.StatName, mResult.StatValue);

    protected override void __process(JsonObject? response)
    {
        base.__process(response);
        serverResponseReceived?.Invoke();
    }
}

/// <summary>Until it works, ten times at most and only as long as the player could pay. The caller charges the tries.</summary>
/// <param name="callbackForIterations">Hears of every try.</param>
public sealed class ManagerGameFlowActionGameActionRuneUpgradeRepeat(string runeID, Action? callbackWhenDone,
    Action? callbackForInitIterations, Action<RunePowerupData>? callbackForIterations)
    : ManagerGameFlowActionGameActionRuneUpgrade("rune/upgrade/repeat", E_RUNE_POWER_UP_REPEAT, "power up repeat", runeID, callbackWhenDone)
{
    private const int MostTries = 10;
    private int mTimes;

    protected override RuneManager.PowerUp Try()
    {
        callbackForInitIterations?.Invoke();
        var steps = RuneManager.Instance.upgradeRune(mRuneID, MostTries);
        foreach (var step in steps) callbackForIterations?.Invoke(step);
        mTimes = steps.Count;
        return steps.Count > 0 ? steps[^1].Result : new(false, "", 0);
    }

    protected override JsonObject getData()
    {
        var data = base.getData();
        data["times"] = mTimes;
        return data;
    }
}

/// <summary>Keeps what the tries have made of a rune, or takes them all back.</summary>
public sealed class ManagerGameFlowActionGameActionRuneUpgradeFinish(string runeID,
    Action? callbackWhenDone, IReadOnlyList<RunePowerupData> powerups, bool finish)
    : ManagerGameFlowActionGameAction("rune/upgrade/finish", E_RUNE_POWER_UP_FINISH, "power up finish", callbackWhenDone)
{
    private readonly RunePowerupData? mFirst = powerups.Count > 0 ? powerups[0] : null;

    protected override void __applyAction()
    {
        if (!finish && mFirst is not null) RuneManager.Instance.replaceRune(runeID, mFirst.PreviousRune);
    }

    protected override void __process(JsonObject? response) => ManagerGameFlowActionGameActionRuneUpgrade.TellMissions(runeID);

    protected override JsonObject getData() =>
        new() { ["id"] = int.Parse(runeID, CultureInfo.InvariantCulture), ["step"] = (mFirst?.Attempts ?? 0) - (finish || mFirst is null ? 0 : 1) };
}
