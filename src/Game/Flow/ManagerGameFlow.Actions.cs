/*
 * Wraps each request to the server in an action object and hands it to __postAction, which sends
 * it at once. While the session is logged in, an action meant for the server then waits in
 * mAwaitingActions, and locks the screen if its Block is set. The reply comes back through
 * onGameActionSuccess, which finds the oldest waiting action of the same name, lets it process the
 * response, removes it and calls onFinish. Callbacks travel inside the action and are not run by
 * these methods. Without a login nothing is kept, so no later reply finds the action.
 */
using Stonewake.Game.Net.Actions;

namespace Stonewake.Game.Flow;

/// <summary>One entry point for each thing that the game tells or asks the server.</summary>
public sealed partial class ManagerGameFlow
{
    public void addActionUniverse(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionUniverse(callbackWhenDone));
    /// <summary>
    /// The flag goes into the action and does not change __postAction, which calls __sendAction
    /// either way. Once logged in, an action that does not report Sent after that call makes
    /// __postAction log the session out, so an action that delays its sending must still report
    /// Sent.
    /// </summary>
    public void addActionTimeSync(bool sendNow) => __postAction(new ManagerGameFlowActionGameActionTimeSync(sendNow));
    public void addActionNoop() => __postAction(new ManagerGameFlowActionGameActionNoop());
    /// <summary>
    /// Both overloads build the same kind of action. This one tells the caller when it is done but
    /// takes no purchase details; the next takes the sku and the transaction id but offers no
    /// callback.
    /// </summary>
    public void addActionTransaction(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionTransaction("", "", callbackWhenDone));
    public void addActionTransaction(string shopSku, string transactionId) => __postAction(new ManagerGameFlowActionGameActionTransaction(shopSku, transactionId, null));

    public void addActionProfileLocation(string country, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionProfileLocation(country, callbackWhenDone));
    public void addActionProfileLanguage(string newLanguage) => __postAction(new ManagerGameFlowActionGameActionProfileLanguage(newLanguage));
    public void addActionProfileName(string newName, Action<bool, bool, string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionProfileName(newName, callbackWhenDone));
    public void addActionPromoCode(string code, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionPromoCode(code, callbackWhenDone));
    public void addActionAvatarLevelUp() => __postAction(new ManagerGameFlowActionGameActionAvatarLevelUp());
    public void addActionAvatarBuySpell(string spellSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionAvatarBuySpell(spellSku, callbackWhenDone));
    public void addActionAvatarRemoveLastSpell(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionAvatarRemoveLastSpell(callbackWhenDone));
    public void addActionAvatarSetHouse(string houseSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionAvatarSetHouse(houseSku, callbackWhenDone));
    public void addActionProfileAvatar() => __postAction(new ManagerGameFlowActionGameActionProfileAvatar());

    /// <summary>
    /// The caller's own list is handed on here, not a copy. Don't change it after the call unless
    /// the constructor of the action is known to copy it. The same holds for the other creature
    /// methods that take a list.
    /// </summary>
    public void addActionRankup(IReadOnlyList<string> sacrificedIds, string rankedId, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureRankup(sacrificedIds, rankedId, callbackWhenDone));
    /// <summary>
    /// Takes a single sacrificed creature where its neighbours take a list. Both ids are strings,
    /// so swapped arguments still compile: the sacrificed one comes first, the ranked one second.
    /// </summary>
    public void addActionBoost(string sacrificedId, string rankedId, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureBoost(sacrificedId, rankedId, callbackWhenDone));
    public void addActionHeroic(string stat, IReadOnlyList<string> sacrificedIds, string rankedId, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureHeroic(stat, sacrificedIds, rankedId, callbackWhenDone));
    public void addActionSkillup(IReadOnlyList<string> sacrificedIds, string creatureId, string spellSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureSkillUp(sacrificedIds, creatureId, spellSku, callbackWhenDone));
    public void addActionCreatureEvolve(string creatureId, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureEvolve(creatureId, callbackWhenDone));
    /// <summary>
    /// The action class is named RetryEvolve, not ReRoll. Use the class name when asking
    /// isAwaiting&lt;T&gt;, since that checks the type of the action and not the name of the method
    /// that posted it.
    /// </summary>
    public void addActionCreatureReRoll(string creatureId, Action<bool>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureRetryEvolve(creatureId, callbackWhenDone));
    public void addActionCreaturePotionConsume(string creatureId, string potionSku, int potions, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreaturePotionConsume(creatureId, potionSku, potions, callbackWhenDone));
    public void addActionCreatureFavorite(string creatureId, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureFavorite(creatureId, callbackWhenDone));
    public void addActionCreatureSell(IReadOnlyList<string> creatureIds, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCreatureSell(creatureIds, callbackWhenDone));
    /// <summary>
    /// The rune comes first and the creature second, here and in the decouple call. Neither has a
    /// callback, so the caller can only watch the waiting list, through isAwaiting&lt;T&gt; or
    /// finishedPendingActions.
    /// </summary>
    public void addActionCreatureRuneCouple(string runeId, string creatureId) => __postAction(new ManagerGameFlowActionGameActionCreatureRuneCouple(runeId, creatureId));
    public void addActionCreatureRuneDecouple(string runeId, string creatureId) => __postAction(new ManagerGameFlowActionGameActionCreatureRuneDecouple(runeId, creatureId));
    public void addActionCreatureRuneDestroy(string runeId) => __postAction(new ManagerGameFlowActionGameActionCreatureRuneDestroy(runeId));

    /// <summary>
    /// The two flags are neighbours of the same type, so name them at the call: retry first, then
    /// isTutorial. The special dungeon has no tutorial flag.
    /// </summary>
    public void addActionDungeonStart(string difficultyLevelSku, bool retry, bool isTutorial, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDungeonStart(difficultyLevelSku, retry, isTutorial, callbackWhenDone));
    /// <summary>
    /// The lists creatures and killed have the same type and stand on either side of the callback,
    /// so the compiler won't notice if they are exchanged.
    /// </summary>
    public void addActionDungeonEnd(string difficultyLevelSku, int wave, bool success, TRewardPack? rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed) => __postAction(new ManagerGameFlowActionGameActionDungeonEnd(difficultyLevelSku, wave, success, rewards, creatures, callbackWhenDone, killed));
    /// <summary>
    /// For a battle without a reward pack: fills in null and goes through the full overload, so
    /// both build the same action. The special dungeon has no such short form, and its callers pass
    /// the null themselves.
    /// </summary>
    public void addActionDungeonEnd(string difficultyLevelSku, int wave, bool success, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed) => addActionDungeonEnd(difficultyLevelSku, wave, success, null, creatures, callbackWhenDone, killed);
    public void addActionDungeonSpecialStart(string difficultyLevelSku, bool retry, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDungeonSpecialStart(difficultyLevelSku, retry, callbackWhenDone));
    public void addActionDungeonSpecialEnd(string difficultyLevelSku, int wave, bool success, TRewardPack? rewards, IReadOnlyList<string> creatures, Action? callbackWhenDone, IReadOnlyList<string> killed) => __postAction(new ManagerGameFlowActionGameActionDungeonSpecialEnd(difficultyLevelSku, wave, success, rewards, creatures, callbackWhenDone, killed));
    /// <summary>
    /// The pack is passed by reference into the constructor, which may therefore replace the
    /// caller's variable. That can happen only while the action is being built, before __postAction
    /// sends it, because an object can't hold on to a ref parameter. The caller must have assigned
    /// the variable beforehand.
    /// </summary>
    public void addActionDungeonInstant(string difficultyLevelSku, int ticketsUsed, ref TRewardPack rewards, IReadOnlyList<string>? creatures, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDungeonInstant(difficultyLevelSku, ticketsUsed, ref rewards, creatures, callbackWhenDone));
    public void addActionDungeonUnlockTickets(string difficulty, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDungeonUnlockTickets(difficulty, callbackWhenDone));

    /// <summary>
    /// Expects ids with ";" between them, unlike the team ids of playLevel, which use ",". "r1;r2"
    /// becomes two ids, while "r1;" becomes "r1" and an empty id, so leave no separator at the end.
    /// </summary>
    public void addActionRuneSell(string runeIDs, Action? callbackWhenDone) => addActionRuneSell(runeIDs.Split(';'), callbackWhenDone);
    /// <summary>
    /// Copies the ids, so the caller may clear or reuse its list, such as the current selection,
    /// right after the call. A null list throws here, before anything is sent.
    /// </summary>
    public void addActionRuneSell(IReadOnlyList<string> runeIDs, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionRuneSell([.. runeIDs], callbackWhenDone));
    /// <summary>
    /// Two calls in a row wait as two actions of one name, and replies are matched by name alone:
    /// the first reply goes to the older action, the second to the newer. This works only while
    /// replies arrive in the order of sending.
    /// </summary>
    public void addActionRuneUpgradeSingle(string runeID, Action<bool, string, float>? callbackWhenDone, Action? serverResponseReceived) => __postAction(new ManagerGameFlowActionGameActionRuneUpgradeSingle(runeID, callbackWhenDone, serverResponseReceived));
    public void addActionRuneUpgradeRepeat(string runeID, Action? callbackWhenDone, Action? callbackForInitIterations, Action<RunePowerupData>? callbackForIterations) => __postAction(new ManagerGameFlowActionGameActionRuneUpgradeRepeat(runeID, callbackWhenDone, callbackForInitIterations, callbackForIterations));
    /// <summary>
    /// Takes a list of the same RunePowerupData that the repeat call hands to its
    /// callbackForIterations, one at a time.
    /// </summary>
    public void addActionRuneUpgradeFinish(string runeID, Action? callbackWhenDone, IReadOnlyList<RunePowerupData> powerups, bool finish) => __postAction(new ManagerGameFlowActionGameActionRuneUpgradeFinish(runeID, callbackWhenDone, powerups, finish));

    public void addActionRNGPrevisualize(Action? callback) => __postAction(new ManagerGameFlowActionGameActionRNGPrevisualize(callback));
    /// <summary>
    /// The callback must cope with a null pack. The stone and joker calls hand back a string
    /// instead.
    /// </summary>
    public void addActionGatchaChest(string gatchaSku, eOpenType openType, Action<TRewardPack?>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionGatchaChest(gatchaSku, openType, callbackWhenDone));
    public void addActionGatchaStone(string gatchaSku, eOpenType openType, bool useGatchaParts, bool isTutorial, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionGatchaStone(gatchaSku, openType, useGatchaParts, isTutorial, callbackWhenDone));
    public void addActionGatchaJoker(string gatchaSku, eOpenType openType, bool useGatchaParts, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionGatchaJoker(gatchaSku, openType, useGatchaParts, callbackWhenDone));
    /// <summary>
    /// The callback comes first in the two exclusive calls, unlike in the other gatcha calls. The
    /// method names are spelled "Exclussive" and the action classes "Exclusive", so a text search
    /// needs both.
    /// </summary>
    public void addActionGatchaExclussiveNext(Action? callbackWhenDone, string sku) => __postAction(new ManagerGameFlowActionGameActionGatchaExclusiveNext(callbackWhenDone, sku));
    public void addActionGatchaExclussiveOpen(Action<string>? callbackWhenDone, string sku, bool useParts) => __postAction(new ManagerGameFlowActionGameActionGatchaExclusiveOpen(callbackWhenDone, sku, useParts));

    public void addActionCurrencyHC(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCurrencyHC(callbackWhenDone));
    public void addActionCurrencySC(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionCurrencySC(callbackWhenDone));
    /// <summary>
    /// There is no callback to report a refusal. While logged in, a reply flagged "refused" skips
    /// process and logs the session out, as it does for the other game actions.
    /// </summary>
    public void addActionShopPurchase(string purchaseSku) => __postAction(new ManagerGameFlowActionGameActionShopPurchase(purchaseSku));
    public void addActionSkinDress(string[] creatureIds, string skinSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionSkinDress(creatureIds, skinSku, callbackWhenDone));
    public void addActionSkinUndress(string[] creatureIds, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionSkinUndress(creatureIds, callbackWhenDone));
    public void addActionSpecialoffersGet(Action? callbackWhenDone, bool comesFromLogin)
    {
        // With triggered offers switched off nothing is posted, and the callback is not run
        // either. A caller that continues its own flow in the callback has to check the same
        // switch first.
        if (ShopManager.Instance.TriggeredOffersEnabled) __postAction(new ManagerGameFlowActionGameActionSpecialoffersGet(callbackWhenDone, comesFromLogin));
    }

    /// <summary>
    /// The blocking flag is only handed to the action; __postAction decides on the lock from the
    /// Block property of the action.
    /// </summary>
    public void addActionMagicalShopGet(Action? callbackWhenDone, bool blocking) => __postAction(new ManagerGameFlowActionGameActionMagicalShopGet(callbackWhenDone, blocking));
    public void addActionMagicalShopRefresh(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionMagicalShopRefresh(callbackWhenDone));
    /// <summary>
    /// Spelled with a small "a" in "action", unlike its neighbours, so a case-sensitive search for
    /// addAction misses it.
    /// </summary>
    public void addactionMagicalShopPurchaseItem(int slot, TRewardPack rewards, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionMagicalShopPurchaseItem(slot, rewards, callbackWhenDone));
    public void addActionMagicalShopPurchaseSlot(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionMagicalShopPurchaseSlot(callbackWhenDone));
    /// <summary>
    /// Claims one track of one tier. With premium true the array is [false, true], with premium
    /// false it is [true, false], so index 0 stands for the ordinary track and index 1 for the
    /// premium one. To claim both at once, pass [true, true] to the next method.
    /// </summary>
    public void addActionBattlePassTierClaim(string tierSku, bool premium, Action? callbackWhenDone) => addActionBattlePassTierClaimAll(new Dictionary<string, bool[]> { [tierSku] = [!premium, premium] }, callbackWhenDone);
    /// <summary>
    /// Keys are tier skus, and each value needs both flags in the order above. All tiers go out in
    /// one action, so there is one reply and one callback for the whole claim.
    /// </summary>
    public void addActionBattlePassTierClaimAll(IReadOnlyDictionary<string, bool[]> tiers, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionBattlePassClaim(tiers, callbackWhenDone));
    public void addActionLotteryStart(bool isFree, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionLotteryStart(isFree, callbackWhenDone));
    /// <summary>
    /// The type and amount of the reward come from the caller; the callback of the start call hands
    /// over just a string.
    /// </summary>
    public void addActionLotteryEnd(TSingleReward.eRewardType reward, int amount, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionLotteryEnd(reward, amount, callbackWhenDone));
    public void addActionSkinPurchase(string skinSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionSkinPurchase(skinSku, callbackWhenDone));

    public void addActionAchievementGrant(string sku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionAchievementGrant(sku, callbackWhenDone));
    public void addActionDailyGrant(string sku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDailyGrant(sku, callbackWhenDone));
    public void addActionEventMissionGrant(string eventId, string missionId, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionEventMissionGrant(eventId, missionId, callbackWhenDone));
    public void addActionQuestMissionGrant(string questId, string missionId, long amount, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionQuestMissionGrant(questId, missionId, amount, callbackWhenDone));
    /// <summary>
    /// Copies the ids, so later changes to the caller's list don't reach the waiting action.
    /// </summary>
    public void addActionQuestMissionGrantRemaining(IReadOnlyList<string> questIds, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionQuestMissionGrantRemaining([.. questIds], callbackWhenDone));
    public void addActionDailyReload(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDailyReload(callbackWhenDone));
    public void addActionBubblesTaskClaim(string chapterSku, string taskSku, Action? callbackWhenDone, Action? checkAvatarLevel) => __postAction(new ManagerGameFlowActionGameActionBubblesTaskClaim(chapterSku, taskSku, callbackWhenDone, checkAvatarLevel));
    public void addActionBubblesGaugeClaim(string chapterSku, string gaugeSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionBubblesGaugeClaim(chapterSku, gaugeSku, callbackWhenDone));
    public void addActionBubblesStatus() => __postAction(new ManagerGameFlowActionGameActionBubblesStatus());

    /// <summary>
    /// Without a callback, the caller can ask isAwaiting&lt;T&gt; with this action type. It turns
    /// false after the response has been processed and just before onFinish runs.
    /// </summary>
    public void addActionInboxGetAll() => __postAction(new ManagerGameFlowActionGameActionInboxGetAll());
    /// <summary>
    /// A null letter is accepted and passed on as it is, so its handling is left to the action.
    /// </summary>
    public void addActionInboxCollect(InboxTray.Letter? letter, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionInboxCollect(letter, callbackWhenDone));
    public void addActionMonthlyReward(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionMonthlyCollect(callbackWhenDone));

    public void addActionTutorialModuleCompleted(string moduleSku, bool mainTutoCompleted) => __postAction(new ManagerGameFlowActionGameActionTutorialModuleCompleted(moduleSku, mainTutoCompleted));
    /// <summary>
    /// Wraps the sku in a list of one, so that single and multiple deletions share one action.
    /// </summary>
    public void addActionTutorialModuleDelete(string moduleSku) => addActionTutorialModuleDelete([moduleSku]);
    public void addActionTutorialModuleDelete(IReadOnlyList<string> moduleSkus) => __postAction(new ManagerGameFlowActionGameActionTutorialModuleDelete([.. moduleSkus]));
    public void addActionTutorialSkip(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionTutorialSkip(callbackWhenDone));
    public void addActionValuesTrackingGet(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionValuesGetTracking(callbackWhenDone));
    /// <summary>
    /// Takes the same arguments as addActionValuesSetShared but posts a different action, so
    /// picking the wrong one of the two still compiles.
    /// </summary>
    public void addActionValuesTrackingSet(string key, string value) => __postAction(new ManagerGameFlowActionGameActionValuesSetTracking(key, value));
    public void addActionValuesSetShared(string key, string value) => __postAction(new ManagerGameFlowActionGameActionValuesSetShared(key, value));

    public void addActionWikiGetAll(Action? callbackWhenDone, bool sendNow) => __postAction(new ManagerGameFlowActionGameActionWikiGetAll(callbackWhenDone, sendNow));
    public void addActionWikiVoteGet(string creatureSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionWikiVoteGet(creatureSku, callbackWhenDone));
    public void addActionWikiVoteGetAll(Action? callbackWhenDone, bool sendNow) => __postAction(new ManagerGameFlowActionGameActionWikiVoteGetAll(callbackWhenDone, sendNow));
    /// <summary>
    /// Likes and stars are separate actions: a vote with both needs two calls, and each has its own
    /// reply and callback.
    /// </summary>
    public void addActionWikiVoteChoice(string creatureSku, IReadOnlyList<string> likes, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionWikiVoteChoice(creatureSku, likes, callbackWhenDone));
    public void addActionWikiVoteStar(string creatureSku, int score, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionWikiVoteStar(creatureSku, score, callbackWhenDone));
}
