/*
 * Reports battle starts, battle ends, instant clears and paid extra clears to the server, while
 * the device applies their effects itself. The two start actions note the hard currency and energy
 * held when they are created, and the answer is compared with those. The other actions share a
 * base that grants a reward pack in __applyAction, then notes balances, books and goods for
 * __check. Battle ends also feed the missions and unlock what follows a win, and leave the details
 * of the place to two subclasses. __applyAction has to run before getData, which reports the ids
 * that the granted goods received.
 */
using Stonewake.Game.Modes;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Net.Actions;

/// <summary>Grants the rewards of a battle or a prize at once, and compares with the server what the player holds then.</summary>
/// <param name="where">The place that tracking names.</param>
public abstract class ManagerGameFlowActionGameActionPlayableRegionHelper30(string name, IManagerGameFlowAction.eActionType type, string words, TrackingStatesManager.eWhere where, Action? callbackWhenDone = null)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    /// <summary>
    /// The full list, used when there is a reward pack. Remember takes hard currency out of it when
    /// there is none.
    /// </summary>
    private static readonly Currency.eType[] Compared =
        [Currency.eType.E_SOFT, Currency.eType.E_ENERGY, Currency.eType.E_HARD, Currency.eType.E_TICKETS, Currency.eType.E_REPUTATION_POINT];

    /// <summary>
    /// Runs parallel to balances: balances[i] is the amount held of compared[i]. Both are empty
    /// until Remember fills them together.
    /// </summary>
    private Currency.eType[] compared = [];
    private double[] balances = [];
    /// <summary>
    /// Made anew in Remember, at the same moment as the balances, so that __check asks about the
    /// state after the grant.
    /// </summary>
    private HeldGoods goods = new();
    private int mBooks;

    /// <summary>
    /// Null when there is nothing to grant. Grant then does nothing, __addRewards adds no ids, and
    /// Remember leaves hard currency out of the comparison.
    /// </summary>
    protected TRewardPack? mRewards { get; set; }

    /// <summary>
    /// The grant comes first because the noted amounts must already contain the rewards. Swapped,
    /// each reward in a compared currency would look like a difference from the server.
    /// </summary>
    protected void __calculateCurrentStats()
    {
        Grant(avatarXP: true);
        Remember();
    }

    /// <summary>
    /// Avatar experience is a step of its own, so that a caller can grant the rest without it. Each
    /// call tests for a missing pack, which makes the whole method do nothing without one.
    /// </summary>
    protected void Grant(bool avatarXP)
    {
        mRewards?.trackRewards(InboxTray.Letter.eSource.btl, where, null);
        if (avatarXP) mRewards?.getXPAvatarRewards(where);
        mRewards?.collectRewards(where, InboxTray.Letter.eSource.btl, true);
    }

    /// <summary>What the server's answer is compared with.</summary>
    protected void Remember()
    {
        // A lost attempt ends after the next one was paid for; the server takes that price when the next one starts.
        compared = mRewards is null ? Array.FindAll(Compared, static type => type != Currency.eType.E_HARD) : Compared;
        // Without a pack this gives four amounts, for soft currency, energy, tickets and
        // reputation points, in that order. With a pack hard currency is the third of five.
        balances = Array.ConvertAll(compared, PlayerProfile.Instance.getCurrency);
        mBooks = EvolveItemsManager.Instance.ObtainedBook;
        goods = new();
    }

    /// <summary>
    /// The single &amp; runs every comparison even after one has failed, where &amp;&amp; would
    /// stop at the first. Sealed, so the subclasses change what is compared only through mRewards
    /// and the moment they call Remember.
    /// </summary>
    protected sealed override bool __check(JsonObject response) => __agrees(response, "book", mBooks) & __agrees(response, compared, balances)
        & __agrees(response.Members("evolveItems"), goods.Count) & __agrees(response.Members("potions"), goods.Count);

    /// <summary>The ids that the device gave to what is new.</summary>
    protected JsonObject __addRewards(JsonObject data)
    {
        // The same object comes back with or without the ids, so a caller can return the result
        // directly.
        if (mRewards is null) return data;
        data["newCreatureIds"] = mRewards.getCreatureIDs();
        data["newRuneIds"] = mRewards.getRuneIDs();
        return data;
    }

    /// <summary>
    /// A JSON node can have only one parent, so each one is cloned before it enters the new array;
    /// adding it directly would throw if the pack still holds it. Callers must make sure that there
    /// is a pack.
    /// </summary>
    protected JsonArray Nodes() => [.. mRewards!.Nodes().Where(static node => node is not null).Select(static node => node!.DeepClone())];

    /// <summary>
    /// Empty texts are dropped, so positions are not kept: "12", "", "7" becomes "12", "7". Order
    /// and duplicates stay.
    /// </summary>
    protected static JsonArray Texts(IEnumerable<string> texts) => [.. texts.Where(static text => text.Length > 0).Select(static text => JsonValue.Create(text))];
}

/// <summary>The price is paid. The battle begins when the server has answered.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonStart(string difficultyLevelSku, bool retry, bool isTutorial, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("dungeon/start", E_DUNGEON_START, "dungeon start", callbackWhenDone)
{
    /// <summary>
    /// Read while the object is being built, so the action must be created after the price was
    /// taken and before anything else changes these two amounts.
    /// </summary>
    private readonly double mHC = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD), mEnergy = PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY);

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        // The missions hear of the fight only if the campaign knows a region for this sku. The
        // funnel and the count of battles played go on either way.
        if (LevelManager.Instance.getRegionWithDifficultyLevel(difficultyLevelSku) is not null) MissionsManager.Instance.fightPVE(difficultyLevelSku);
        BattleFunnelManager.Instance.startBattle(retry);
        TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.BattlesPlayed);
    }

    /// <summary>
    /// Here &amp;&amp; stops at the first difference: energy is compared only when the hard
    /// currency agrees.
    /// </summary>
    protected override bool __check(JsonObject response) => __agrees(response, "hc", mHC) && __agrees(response, "energy", mEnergy);

    /// <summary>
    /// The cast cuts off a fraction, so 12.7 energy is sent as 12, while __check still compares the
    /// full amount. The attacking creatures are sent as an explicit null, so the key is present.
    /// </summary>
    protected override JsonObject getData() =>
        new() { ["dungeonDifficultyLevel"] = difficultyLevelSku, ["retry"] = retry, ["isTutorial"] = isTutorial, ["attackingCreatures"] = null, ["energy"] = (int)mEnergy };
}

/// <summary>The same for a dungeon beside the campaign. The server knows it by its level.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonSpecialStart(string difficultyLevelSku, bool retry, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("dungeon/special/start", E_DUNGEON_SPECIAL_START, "special dungeon start", callbackWhenDone)
{
    /// <summary>
    /// Noted at creation, as in the campaign's start: the price must be off the balance by then.
    /// </summary>
    private readonly double mHC = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD), mEnergy = PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY);

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        // Asks the special dungeons for the region, since this sku belongs to them and not to the
        // campaign.
        if (SpecialDungeonManager.Instance.getRegionWithDifficultyLevel(difficultyLevelSku) is not null) MissionsManager.Instance.fightPVE(difficultyLevelSku);
        BattleFunnelManager.Instance.startBattle(retry);
        TrackingStatesManager.Instance.incPersistedValue(TrackingStatesManager.ePersistedValue.BattlesPlayed);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "hc", mHC) && __agrees(response, "energy", mEnergy);
    /// <summary>
    /// The sku of the level is looked up from the difficulty level when the request is built. If no
    /// level is found, the key is sent with null.
    /// </summary>
    protected override JsonObject getData() => new() { ["dungeonLevel"] = SpecialDungeonManager.Instance.getLevelWithDifficultyLevel(difficultyLevelSku)?.Sku, ["retry"] = retry, ["energy"] = (int)mEnergy };
}

/// <summary>A battle was won, lost or left.</summary>
/// <param name="rewards">None after a battle that was left or is fought again.</param>
/// <param name="creatures">Ids of the player's team.</param>
/// <param name="killed">Skus of the enemies.</param>
public abstract class ManagerGameFlowActionGameActionBattleEnd : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    /// <summary>
    /// The JSON key under which the difficulty level's sku is sent. It differs between the campaign
    /// and the special dungeons, so the subclass passes it in.
    /// </summary>
    private readonly string mLevelKey, mDifficultyLevelSku;
    private readonly int mCurrentWave;
    private readonly bool mSuccess;
    private readonly IReadOnlyList<string> mCreatures, mKilledCreatures;

    private protected ManagerGameFlowActionGameActionBattleEnd(string name, IManagerGameFlowAction.eActionType type, string words, TrackingStatesManager.eWhere where, string levelKey,
        string difficultyLevelSku, int wave, bool success, TRewardPack? rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed)
        : base(name, type, words, where, callbackWhenDone)
    {
        (mLevelKey, mDifficultyLevelSku, mCurrentWave, mSuccess, mCreatures, mKilledCreatures) = (levelKey, difficultyLevelSku, wave, success, creatures, killed);
        // mRewards stays null from here on: nothing is granted, the report has no "rewards", and
        // hard currency is not compared.
        if (rewards is null) return;
        // Joined in the caller's pack too: it holds the same rewards, and would show twice what went into another one.
        rewards.joinRewards();
        // The action's own pack is built only after both steps, so that it starts from the same
        // arrangement of rewards that the caller will show.
        rewards.separateRewards();
        mRewards = new TRewardPack(rewards);
    }

    protected override bool IsPrecious => true;

    /// <summary>Opens what comes after the difficulty level.</summary>
    protected abstract void Unlock(string difficultyLevelSku);

    /// <summary>What only this kind of place tells.</summary>
    protected virtual void AddDetails(JsonObject data) { }

    /// <summary>
    /// The balances are noted before the missions and the unlocking run, so a change of currency
    /// made by those would not be in what __check compares. A battle without success only ends the
    /// streak and opens nothing.
    /// </summary>
    protected override void __applyAction()
    {
        __calculateCurrentStats();
        if (mSuccess)
        {
            MissionsManager.Instance.winPVE(mDifficultyLevelSku, mCreatures.Count);
            Unlock(mDifficultyLevelSku);
        }
        else MissionsManager.Instance.looseStreakPVE(mDifficultyLevelSku);
    }

    /// <summary>
    /// Not a pure read: it ends the battle in the funnel. A second call would end it again and
    /// could report other times.
    /// </summary>
    protected override JsonObject getData()
    {
        var data = new JsonObject { [mLevelKey] = mDifficultyLevelSku, ["success"] = mSuccess };
        if (mRewards is not null) data["rewards"] = Nodes();
        data["creatures"] = Texts(mCreatures);
        data["debug"] = RandomMD5.Instance.DebugRollsJSON;
        AddDetails(data);
        data["killed"] = Texts(mKilledCreatures);
        var funnel = BattleFunnelManager.Instance;
        // Has to come before the duration, its checksum and the battle's checksum are read,
        // because they describe the finished battle.
        funnel.endBattle();
        data["duration"] = funnel.Time;
        data["time"] = ScreenManager.getBattleTimerInMillis();
        data["durationChecksum"] = funnel.Encrypt;
        data["wave"] = mCurrentWave;
        // There are only two results here, so a battle that was left without success counts as
        // LOSE. The checksum gets the team as it was passed in, while "creatures" above leaves out
        // empty ids.
        data["battleChecksum"] = funnel.getBattleChecksum(mCreatures, mSuccess ? BattleFunnelManager.eBattleResult.WIN : BattleFunnelManager.eBattleResult.LOSE);
        data["battleStats"] = funnel.getBattleStats();
        return __addRewards(data);
    }
}

/// <summary>In the campaign.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonEnd(string difficultyLevelSku, int wave, bool success, TRewardPack? rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed)
    : ManagerGameFlowActionGameActionBattleEnd("dungeon/end", E_DUNGEON_END, "dungeon end", TrackingStatesManager.eWhere.Dungeon, "dungeonDifficultyLevel", difficultyLevelSku, wave, success, rewards, creatures, callbackWhenDone, killed)
{
    protected override void Unlock(string difficultyLevelSku) => LevelManager.Instance.unlock(difficultyLevelSku);

    /// <summary>No level has an easier version for the tutorial.</summary>
    protected override void AddDetails(JsonObject data) => data["isTutorial"] = false;
}

/// <summary>In a dungeon beside the campaign.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonSpecialEnd(string difficultyLevelSku, int wave, bool success, TRewardPack? rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed)
    : ManagerGameFlowActionGameActionBattleEnd("dungeon/special/end", E_DUNGEON_SPECIAL_END, "special dungeon end", Where(difficultyLevelSku), "dungeonLevel", difficultyLevelSku, wave, success, rewards, creatures, callbackWhenDone, killed)
{
    protected override void Unlock(string difficultyLevelSku) => SpecialDungeonManager.Instance.unlock(difficultyLevelSku);

    /// <summary>
    /// Static because it runs for the base constructor's arguments, before the object exists. isToT
    /// is asked first and wins if both tests hold; a sku that passes neither is tracked as a plain
    /// dungeon.
    /// </summary>
    private static TrackingStatesManager.eWhere Where(string difficultyLevelSku) =>
        SpecialDungeonManager.Instance.isToT(difficultyLevelSku) ? TrackingStatesManager.eWhere.Dungeon_ToT
        : SpecialDungeonManager.Instance.isToE(difficultyLevelSku) ? TrackingStatesManager.eWhere.Eternity_tower : TrackingStatesManager.eWhere.Dungeon;
}

/// <summary>A level cleared without a fight. The caller's pack becomes the one that was granted.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonInstant : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    private readonly string mDifficultyLevelSku;
    private readonly int mTicketsUsed;
    private readonly IReadOnlyList<string>? mCreatures;

    /// <summary>
    /// The pack comes by reference because the caller's variable is replaced. Other references to
    /// the old pack keep the old one.
    /// </summary>
    public ManagerGameFlowActionGameActionDungeonInstant(string difficultyLevelSku, int ticketsUsed, ref TRewardPack rewards, IReadOnlyList<string>? creatures, Action? callbackWhenDone)
        : base("dungeon/instant", E_DUNGEON_INSTANT, "dungeon instant", TrackingStatesManager.eWhere.Dungeon, callbackWhenDone)
    {
        (mDifficultyLevelSku, mTicketsUsed, mCreatures) = (difficultyLevelSku, ticketsUsed, creatures);
        // Cloned first, so that joining works on the action's own pack and not on the object that
        // was handed in.
        mRewards = rewards.getCloned();
        mRewards.joinRewards();
        // Built after the joining, so the caller sees the joined rewards in an object separate
        // from the one that __applyAction grants.
        rewards = new TRewardPack(mRewards);
    }

    protected override bool IsPrecious => true;
    public override bool Block => true;

    /// <summary>
    /// Looked up from the sku at each use, so that the ticket count and the request go by the same
    /// difficulty.
    /// </summary>
    private string Difficulty => LevelManager.Instance.getDifficultyStrForDifficultyLevelSku(mDifficultyLevelSku);

    protected override void __applyAction()
    {
        __calculateCurrentStats();
        // Counts the used tickets against the limit of this difficulty. The text form goes to the
        // server, and the enum made from it is what the limits take.
        LimitationsManager.Instance.addTickets(LevelManager.getDifficultyEnumForDifficultyLevelStr(Difficulty), mTicketsUsed);
    }

    /// <summary>
    /// Nodes needs no test here, since the constructor always sets a pack. A missing team is sent
    /// as an empty array.
    /// </summary>
    protected override JsonObject getData() => __addRewards(new()
    {
        ["dungeonDifficultyLevel"] = mDifficultyLevelSku,
        ["difficulty"] = Difficulty,
        ["tickets"] = mTicketsUsed,
        ["rewards"] = Nodes(),
        ["creatures"] = Texts(mCreatures ?? []),
        ["debug"] = RandomMD5.Instance.DebugRollsJSON,
    });
}

/// <summary>The player has paid for more instant clears of a difficulty: "easy", "medium" or "hard".</summary>
public sealed class ManagerGameFlowActionGameActionDungeonUnlockTickets(string difficulty, Action? callbackWhenDone)
    : ManagerGameFlowActionGameActionPlayableRegionHelper30("dungeon/unlocktickets", E_DUNGEON_UNLOCK_TICKETS, "dungeon unlock tickets", TrackingStatesManager.eWhere.Dungeon, callbackWhenDone)
{
    /// <summary>
    /// No pack is ever set in this class, so nothing is granted and only the amounts are noted,
    /// without hard currency. The unlocked clears themselves are not counted here.
    /// </summary>
    protected override void __applyAction() => __calculateCurrentStats();
    protected override JsonObject getData() => new() { ["difficulty"] = difficulty };
}
