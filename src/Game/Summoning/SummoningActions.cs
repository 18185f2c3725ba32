using Stonewake.Rules.Summoning;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Summoning;

public static class SummoningActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionRNGPrevisualize(Action? callback) => flow.__postAction(new ManagerGameFlowActionGameActionRNGPrevisualize(callback));
        public void addActionGatchaChest(string gatchaSku, eOpenType openType, Action<TRewardPack?>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGatchaChest(gatchaSku, openType, callbackWhenDone));
        public void addActionGatchaStone(string gatchaSku, eOpenType openType, bool useGatchaParts, bool isTutorial, Action<string>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGatchaStone(gatchaSku, openType, useGatchaParts, isTutorial, callbackWhenDone));
        public void addActionGatchaJoker(string gatchaSku, eOpenType openType, bool useGatchaParts, Action<string>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGatchaJoker(gatchaSku, openType, useGatchaParts, callbackWhenDone));

        public void addActionGatchaExclussiveNext(Action? callbackWhenDone, string sku) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGatchaExclusiveNext(callbackWhenDone, sku));

        public void addActionGatchaExclussiveOpen(Action<string>? callbackWhenDone, string sku, bool useParts) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGatchaExclusiveOpen(callbackWhenDone, sku, useParts));
    }
}

/// <summary>How a summoning good is opened: for free, just bought, or from the player's stock.</summary>
public enum eOpenType { E_FREE, E_PAID, E_NONE }

/// <summary>Fetches what every chest, stone and joker holds. The server has rolled it already.</summary>
public sealed class ManagerGameFlowActionGameActionRNGPrevisualize(Action? callback)
    : ManagerGameFlowActionGameAction("rng/previsualize", E_RNG_PREVISUALIZE, "rng previsualize")
{
    protected override void __process(JsonObject? response)
    {
        NextRewardManager.Instance.fromPrevisualize(response);
        callback?.Invoke();
    }
}

/// <summary>A creature out of a stone or a joker: shown at once, owned when the server has confirmed it.</summary>
public abstract class SummonAction(string name, IManagerGameFlowAction.eActionType type, string words,
    string gatchaSku, bool useParts, Action<string>? callbackWhenDone)
    : ManagerGameFlowActionGameAction(name, type, words)
{
    private TRewardPack? mRewards;

    public sealed override bool SendNow => true;
    private TrackingStatesManager.eWhere Place => useParts ? TrackingStatesManager.eWhere.Fragments : TrackingStatesManager.eWhere.Soulstones;
    protected string Sku { get; private set; } = "";
    protected string GatchaSku => gatchaSku;
    protected bool UseParts => useParts;

    /// <summary>The creature that the good holds, or none.</summary>
    protected abstract string HeldCreature();

    /// <summary>Takes the good and what it held.</summary>
    protected abstract void Use();

    /// <summary>Missions count parts as the whole that they make.</summary>
    protected abstract string WholeSku { get; }

    protected sealed override void __applyAction()
    {
        Sku = HeldCreature();
        if (Sku.Length > 0) mRewards = new TRewardPack([new TSingleReward_Creature(Sku, PendingSummons.Instance.NewId())]);
        Use();
        MissionsManager.Instance.summonCreature(Sku);
        if (Sku.Length > 0) MissionsManager.Instance.summonCreatureBySku(WholeSku, Sku);
        if (WholeSku.Length > 0) MissionsManager.Instance.useGatcha(chest: false, WholeSku);
        TrackingStatesManager.Instance.TrackStwkMonster(Sku,
            useParts ? TrackingStatesManager.eNewCreature.New_Fragments : TrackingStatesManager.eNewCreature.New_Soulstone, gatchaSku);
        TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.CreaturesSummoned);
    }

    /// <summary>Call it before the good is taken.</summary>
    protected void Record(TSingleReward? used) => used?.track(Place, Sku);

    protected void RecordPrice(SummonGood good)
    {
        if (good.Price is { } price) TrackingStatesManager.Instance.TrackPaid(price.Type, Place, gatchaSku, (int)price.Amount);
    }

    protected sealed override void __replyToGameAction() => callbackWhenDone?.Invoke(Sku);

    protected override void __process(JsonObject? response)
    {
        if (mRewards is null) return;
        PendingSummons.Instance.Arrived();
        mRewards.collectRewards(Place, InboxTray.Letter.eSource.gtc, false);
    }

    protected JsonObject WithCreatureId(JsonObject data)
    {
        if (mRewards?.getRewardAt(0) is TSingleReward_Creature creature) data["creatureId"] = creature.ID;
        return data;
    }

    protected static string CreatureOf(TRewardPack? held) => held?.getRewardAt(0) is TSingleReward_Creature creature ? creature.Sku : "";
}

/// <summary>Creatures that were summoned and are not in the collection yet: nobody else must get the id of one of them.</summary>
internal sealed class PendingSummons
{
    private int waiting, last;

    public static PendingSummons Instance => SingletonManager.Get<PendingSummons>();

    /// <summary>For somebody who comes at once.</summary>
    public int FreeId => Math.Max(IDManager.Instance.generateNewIDFromRealIDs(IDManager.eKeyType.E_CREATURES), waiting > 0 ? last + 1 : 0);

    public int NewId()
    {
        last = FreeId;
        waiting++;
        return last;
    }

    public void Arrived() => waiting = Math.Max(0, waiting - 1);
}

public sealed class ManagerGameFlowActionGameActionGatchaStone(string gatchaSku,
    eOpenType openType, bool useParts, bool isTutorial, Action<string>? callbackWhenDone)
    : SummonAction("gatcha/stone", E_GATCHA_STONE, "gatcha stone", gatchaSku, useParts, callbackWhenDone)
{
    private static GatchaManager Goods => GatchaManager.Instance;
    protected override string WholeSku => !UseParts ? GatchaSku : Size is { } size ? Goods.getStoneSku(size) : "";
    private GatchaManager.eRewardSize? Size => UseParts ? Goods.getStonePart(GatchaSku)?.StonePartType : Goods.getStone(GatchaSku)?.StoneType;

    protected override string HeldCreature()
    {
        if (Size is not { } size) return "";
        var creature = CreatureOf(isTutorial ? NextRewardManager.Instance.getRewardForTutorialStone(size) : NextRewardManager.Instance.getRewardForStone(size));
        Goods.addBufferedCreature(creature);
        return creature;
    }

    protected override void Use()
    {
        if (Size is { } size)
        {
            if (openType == eOpenType.E_PAID) RecordPrice(new StoneGood(size));
            Record(TSingleReward.createRewards(UseParts ? "gatchaStonePart" : "gatchaStone",
                UseParts ? Goods.getStonePartPrice(size) : 1, GatchaSku, null, "").getRewardAt(0));
            if (UseParts) Goods.removeGatcha(Goods.getStonePartSku(size), Goods.getStonePartPrice(size));
            else if (openType != eOpenType.E_FREE) Goods.removeGatcha(GatchaSku);
            if (isTutorial && !UseParts) NextRewardManager.Instance.cleanRewardForTutorialStone(size);
            else NextRewardManager.Instance.cleanRewardForStone(size);
        }
        if (openType == eOpenType.E_FREE)
            FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_GATCHA_STONE, TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1));
    }

    protected override JsonObject getData()
    {
        var data = WithCreatureId(new() { ["isFree"] = openType == eOpenType.E_FREE });
        data["creatureSKU"] = Sku;
        if (WholeSku.Length > 0) data["gatchaSKU"] = WholeSku;
        data["isTutorial"] = isTutorial;
        data["useParts"] = UseParts;
        data["debug"] = RandomMD5.Instance.DebugRollsJSON;
        return data;
    }

    protected override void __process(JsonObject? response)
    {
        base.__process(response);
        NextRewardManager.Instance.setStones(response.Members("stones"));
    }
}

public sealed class ManagerGameFlowActionGameActionGatchaJoker(string gatchaSku, eOpenType openType, bool useParts, Action<string>? callbackWhenDone)
    : SummonAction("gatcha/joker", E_GATCHA_JOKER, "gatcha joker", gatchaSku, useParts, callbackWhenDone)
{
    private static GatchaManager Goods => GatchaManager.Instance;

    protected override string WholeSku => GatchaSku;

    protected override string HeldCreature() =>
        Goods.getJoker(GatchaSku) is { } joker ? CreatureOf(NextRewardManager.Instance.getRewardForJoker(joker.JokerType)) : "";

    protected override void Use()
    {
        if (Goods.getJoker(GatchaSku) is not { } joker) return;
        if (openType == eOpenType.E_PAID) RecordPrice(new JokerGood(joker.JokerType));
        Record(TSingleReward.createReward(TSingleReward.getRewardTypeFromJoker(joker.JokerType, !UseParts),
            UseParts ? Goods.getJokerPartPrice(joker.JokerType) : 1));
        if (UseParts) Goods.removeJokerPart(GatchaSku, Goods.getJokerPartPrice(joker.JokerType));
        else Goods.removeJoker(GatchaSku);
        NextRewardManager.Instance.cleanRewardForJoker(joker.JokerType);
    }

    protected override JsonObject getData()
    {
        var data = WithCreatureId([]);
        data["jokerSKU"] = GatchaSku;
        data["useParts"] = UseParts;
        return data;
    }

    protected override void __process(JsonObject? response)
    {
        base.__process(response);
        if (response.Has("next") && Goods.getJoker(GatchaSku) is { } joker) NextRewardManager.Instance.setNextJokerReward(joker.JokerType, response.At("next"));
    }
}

public sealed class ManagerGameFlowActionGameActionGatchaExclusiveOpen(Action<string>? callbackWhenDone, string gatchaSku, bool useParts)
    : SummonAction("gatcha/exclusive/open", E_GATCHA_EXCLUSIVE_OPEN, "gatcha exclusive open", gatchaSku, useParts, callbackWhenDone)
{
    private static ExclusiveStonesManager Stones => ExclusiveStonesManager.Instance;
    protected override string WholeSku => GatchaSku;

    protected override string HeldCreature() => Stones.getNextCreatureSkuAsReward(GatchaSku);

    protected override void Use()
    {
        if (Stones.get(GatchaSku) is not { } stone) return;
        Record(UseParts ? TSingleReward.createReward(stone.CurrencyPart, stone.PricePart) : TSingleReward.createReward(stone.Currency, 1));
        if (UseParts) Stones.removeObtainedExclusivePart(GatchaSku, stone.PricePart);
        else Stones.removeObtainedExclusive(GatchaSku, 1);
        Stones.cleanReward(GatchaSku);
    }

    protected override JsonObject getData()
    {
        var data = WithCreatureId([]);
        data["exclusiveSKU"] = GatchaSku;
        data["useParts"] = UseParts;
        return data;
    }

    protected override void __process(JsonObject? response)
    {
        base.__process(response);
        if (response.Has("next")) Stones.setNextCreatureSkuAsReward(GatchaSku, response.Text("next"));
    }
}

public sealed class ManagerGameFlowActionGameActionGatchaExclusiveNext(Action? callbackWhenDone, string gatchaSku)
    : ManagerGameFlowActionGameAction("gatcha/exclusive/next", E_GATCHA_EXCLUSIVE_NEXT, "gatcha exclusive next", callbackWhenDone)
{
    public override bool SendNow => true;

    /// <summary>Whoever asked wants to show the new guests.</summary>
    public override bool NeedToWaitProcessToReplayToGame => true;

    protected override JsonObject getData() => new() { ["exclusiveSKU"] = gatchaSku };

    protected override void __process(JsonObject? response)
    {
        if (!response.Has("nextCreature")) return;
        var stones = ExclusiveStonesManager.Instance;
        stones.setNextCreatureSkuAsReward(gatchaSku, response.Text("nextCreature"));
        if (stones.getDropTypeForStone(gatchaSku) == IDrop.eDropType.E_WEEKLY) stones.setWeekInYear(response.Int("weekInYear"));
        else stones.setMonthInYear(response.Int("monthInYear"));
    }
}

/// <summary>A chest with runes and other things in it.</summary>
public sealed class ManagerGameFlowActionGameActionGatchaChest(string gatchaSku, eOpenType openType, Action<TRewardPack?>? callbackWhenDone)
    : ManagerGameFlowActionGameAction("gatcha/chest", E_GATCHA_CHEST, "gatcha chest")
{
    private TRewardPack? mRewards;

    public override bool SendNow => true;
    private static GatchaManager Goods => GatchaManager.Instance;

    protected override void __applyAction()
    {
        var where = Goods.getChest(gatchaSku)?.ChestType == GatchaManager.eRewardSize.E_DARK
            ? TrackingStatesManager.eWhere.Raids
            : TrackingStatesManager.eWhere.Chests;
        if (Goods.getChest(gatchaSku) is { } chest)
        {
            if (openType == eOpenType.E_PAID)
                foreach (var (size, count) in Goods.getChestPrice(chest.ChestType))
                {
                    TSingleReward.createReward(GatchaManager.keyEnumToStr(size), count)?.track(where, gatchaSku);
                    Goods.addKey(size, -count);
                    MissionsManager.Instance.incSpendCurrency(GatchaManager.keyEnumToStr(size), count);
                }
            mRewards = NextRewardManager.Instance.getRewardForChest(chest.ChestType);
            NextRewardManager.Instance.cleanRewardForChest(chest.ChestType);
            mRewards?.trackRewards(InboxTray.Letter.eSource.gtc, where, null);
            mRewards?.collectRewards(TrackingStatesManager.eWhere.Chests, InboxTray.Letter.eSource.gtc, false);
        }
        if (openType != eOpenType.E_FREE) Goods.removeGatcha(gatchaSku);
        MissionsManager.Instance.useGatcha(chest: true, gatchaSku);
        // It was there, also if it was only opened and never lay among the player's things.
        var left = Goods.countObtainedChest(gatchaSku) + (openType == eOpenType.E_PAID ? 1 : 0);
        if (TSingleReward.createRewards("gatchaChest", 1, gatchaSku, null, "").getRewardAt(0) is { } used)
            TrackingStatesManager.Instance.TrackStwkEcoSpent(used.TrackCurrency, where, gatchaSku, left + 1, left);
        if (openType == eOpenType.E_FREE) FreebiesManager.Instance.setRemainingTime(FreebiesManager.eType.E_GATCHA_CHEST, 8 * TimeUtils.HOUR_TO_SECONDS);
    }

    protected override JsonObject getData()
    {
        var data = new JsonObject { ["isFree"] = openType == eOpenType.E_FREE };
        if (Goods.getChest(gatchaSku) is { } chest) data["size"] = chest.ChestType.ToString()[2..].ToLowerInvariant();
        if (mRewards is not null) data["runeIds"] = mRewards.getRuneIDs();
        return data;
    }

    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(mRewards);

    protected override void __process(JsonObject? response)
    {
        if (response.Has("next") && Goods.getChest(gatchaSku) is { } chest) NextRewardManager.Instance.setNextChestReward(chest.ChestType, response.At("next"));
    }
}
