using Stonewake.Game.Net.Actions;

namespace Stonewake.Game.Flow;

/// <summary>One entry point for each thing that the game tells or asks the server.</summary>
public sealed partial class ManagerGameFlow
{
    public void addActionUniverse(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionUniverse(callbackWhenDone));
    public void addActionTimeSync(bool sendNow) => __postAction(new ManagerGameFlowActionGameActionTimeSync(sendNow));
    public void addActionNoop() => __postAction(new ManagerGameFlowActionGameActionNoop());
    public void addActionTransaction(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionTransaction("", "", callbackWhenDone));
    public void addActionTransaction(string shopSku, string transactionId) => __postAction(new ManagerGameFlowActionGameActionTransaction(shopSku, transactionId, null));

    public void addActionProfileLocation(string country, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionProfileLocation(country, callbackWhenDone));
    public void addActionProfileLanguage(string newLanguage) => __postAction(new ManagerGameFlowActionGameActionProfileLanguage(newLanguage));
    public void addActionProfileName(string newName, Action<bool, bool, string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionProfileName(newName, callbackWhenDone));
    public void addActionPromoCode(string code, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionPromoCode(code, callbackWhenDone));
    public void addActionAvatarLevelUp() => __postAction(new ManagerGameFlowActionGameActionAvatarLevelUp());

    public void addActionRuneSell(string runeIDs, Action? callbackWhenDone) => addActionRuneSell(runeIDs.Split(';'), callbackWhenDone);
    public void addActionRuneSell(IReadOnlyList<string> runeIDs, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionRuneSell([.. runeIDs], callbackWhenDone));
    public void addActionRuneUpgradeSingle(string runeID, Action<bool, string, float>? callbackWhenDone, Action? serverResponseReceived) => __postAction(new ManagerGameFlowActionGameActionRuneUpgradeSingle(runeID, callbackWhenDone, serverResponseReceived));

    public void addActionRNGPrevisualize(Action? callback) => __postAction(new ManagerGameFlowActionGameActionRNGPrevisualize(callback));
    public void addActionGatchaChest(string gatchaSku, eOpenType openType, Action<TRewardPack?>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionGatchaChest(gatchaSku, openType, callbackWhenDone));
    public void addActionGatchaStone(string gatchaSku, eOpenType openType, bool useGatchaParts, bool isTutorial, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionGatchaStone(gatchaSku, openType, useGatchaParts, isTutorial, callbackWhenDone));
    public void addActionGatchaJoker(string gatchaSku, eOpenType openType, bool useGatchaParts, Action<string>? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionGatchaJoker(gatchaSku, openType, useGatchaParts, callbackWhenDone));
    public void addActionGatchaExclussiveNext(Action? callbackWhenDone, string sku) => __postAction(new ManagerGameFlowActionGameActionGatchaExclusiveNext(callbackWhenDone, sku));
    public void addActionGatchaExclussiveOpen(Action<string>? callbackWhenDone, string sku, bool useParts) => __postAction(new ManagerGameFlowActionGameActionGatchaExclusiveOpen(callbackWhenDone, sku, useParts));

    public void addActionShopPurchase(string purchaseSku) => __postAction(new ManagerGameFlowActionGameActionShopPurchase(purchaseSku));
    public void addActionSkinDress(string[] creatureIds, string skinSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionSkinDress(creatureIds, skinSku, callbackWhenDone));
    public void addActionSkinUndress(string[] creatureIds, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionSkinUndress(creatureIds, callbackWhenDone));
    public void addActionSkinPurchase(string skinSku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionSkinPurchase(skinSku, callbackWhenDone));

    public void addActionAchievementGrant(string sku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionAchievementGrant(sku, callbackWhenDone));
    public void addActionDailyGrant(string sku, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDailyGrant(sku, callbackWhenDone));
    public void addActionEventMissionGrant(string eventId, string missionId, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionEventMissionGrant(eventId, missionId, callbackWhenDone));
    public void addActionDailyReload(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionDailyReload(callbackWhenDone));
    public void addActionBubblesStatus() => __postAction(new ManagerGameFlowActionGameActionBubblesStatus());

    public void addActionInboxGetAll() => __postAction(new ManagerGameFlowActionGameActionInboxGetAll());
    public void addActionInboxCollect(InboxTray.Letter? letter, Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionInboxCollect(letter, callbackWhenDone));
    public void addActionMonthlyReward(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionMonthlyCollect(callbackWhenDone));

    public void addActionTutorialModuleCompleted(string moduleSku, bool mainTutoCompleted) => __postAction(new ManagerGameFlowActionGameActionTutorialModuleCompleted(moduleSku, mainTutoCompleted));
    public void addActionTutorialModuleDelete(string moduleSku) => addActionTutorialModuleDelete([moduleSku]);
    public void addActionTutorialModuleDelete(IReadOnlyList<string> moduleSkus) => __postAction(new ManagerGameFlowActionGameActionTutorialModuleDelete([.. moduleSkus]));
    public void addActionTutorialSkip(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionTutorialSkip(callbackWhenDone));
    public void addActionValuesTrackingGet(Action? callbackWhenDone) => __postAction(new ManagerGameFlowActionGameActionValuesGetTracking(callbackWhenDone));
    public void addActionValuesTrackingSet(string key, string value) => __postAction(new ManagerGameFlowActionGameActionValuesSetTracking(key, value));
    public void addActionValuesSetShared(string key, string value) => __postAction(new ManagerGameFlowActionGameActionValuesSetShared(key, value));
}
