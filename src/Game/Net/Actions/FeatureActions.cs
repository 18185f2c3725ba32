/*
 * Carries the smaller features to the server: skins, claims of missions and bubbles, the inbox,
 * the tutorial's progress and stored values. Each class is one request and overrides only the
 * steps it needs. What the device changes at once is in __applyAction, the request's body in
 * getData, and what waits for the answer in __process. The classes keep no results of their own
 * but pass them to managers such as MissionsManager or InboxManager. Goods are granted at
 * different moments: a bubble claim grants them with the answer, an inbox letter in
 * __replyToGameAction, and some claims leave it to their caller.
 */
using Stonewake.Game.Guilds;
using Stonewake.Game.Modes;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Net.Actions;

/// <summary>
/// Adds the skin on the device at once and tracks the purchase together with it. With an empty sku
/// both are skipped, though getData would still name that sku.
/// </summary>
public sealed class ManagerGameFlowActionGameActionSkinPurchase(string skinSku, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("skin/purchase", E_SKIN_PURCHASE, "skin purchase", callbackWhenDone)
{
    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        if (skinSku.Length == 0) return;
        SkinsManager.Instance.addSkin(skinSku);
        TrackingStatesManager.Instance.TrackSkinAction(TrackingStatesManager.eSkinAction.purchase, skinSku);
    }

    protected override JsonObject getData() => new() { ["skin"] = skinSku };
}

/// <summary>
/// The creatures wear the skin at once, but the tracking waits for the server's answer. The array
/// of ids is kept by reference and read again for the request, so the caller must not change it
/// after handing it over.
/// </summary>
public sealed class ManagerGameFlowActionGameActionSkinDress(string[] creatureIds, string skinSku, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("skin/dress", E_SKIN_DRESS, "skin dress", callbackWhenDone)
{
    protected override void __applyAction()
    {
        if (skinSku.Length > 0) SkinsManager.Wear(creatureIds, skinSku);
    }

    /// <summary>
    /// The answer itself is not read; its arrival is the signal. The sku is tested as in
    /// __applyAction, so only a skin that was put on is tracked as worn.
    /// </summary>
    protected override void __process(JsonObject? response)
    {
        if (skinSku.Length > 0) TrackingStatesManager.Instance.TrackSkinAction(TrackingStatesManager.eSkinAction.worn, skinSku);
    }

    protected override JsonObject getData() => new() { ["creatureIds"] = new JsonArray([.. creatureIds]), ["skin"] = skinSku };
}

/// <summary>
/// Goes through the same SkinsManager.Wear as dressing does. The request lists only the creatures
/// and no sku, and nothing is tracked.
/// </summary>
public sealed class ManagerGameFlowActionGameActionSkinUndress(string[] creatureIds, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("skin/undress", E_SKIN_UNDRESS, "skin undress", callbackWhenDone)
{
    protected override void __applyAction() => SkinsManager.Wear(creatureIds, "");
    protected override JsonObject getData() => new() { ["creatureIds"] = new JsonArray([.. creatureIds]) };
}

/// <summary>A claim whose rewards the one who asks for it grants.</summary>
public sealed class ManagerGameFlowActionGameActionAchievementGrant(string sku, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("achievement/grant", E_ACHIEVEMENT_GRANT, "grant achievement", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    protected override JsonObject getData() => new() { ["sku"] = sku };
}

/// <summary>
/// Reports the claim and nothing more: like the achievement claim it grants no reward, neither when
/// applied nor with the answer.
/// </summary>
public sealed class ManagerGameFlowActionGameActionDailyGrant(string sku, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("daily/grant", E_DAILY_GRANT, "grant daily", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    protected override JsonObject getData() => new() { ["sku"] = sku };
}

/// <summary>
/// Has the same action type as the achievement claim, so code that must tell the two apart has to
/// go by the action's name.
/// </summary>
public sealed class ManagerGameFlowActionGameActionEventMissionGrant(string eventId, string missionId, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("event/mission/grant", E_ACHIEVEMENT_GRANT, "grant event mission", callbackWhenDone)
{
    /// <summary>
    /// The mission's id is turned from text into a number for this request, while the event's id
    /// stays text. The quest claim below sends its mission id as text.
    /// </summary>
    protected override JsonObject getData() => new() { ["missionId"] = JsonValue.Create(missionId).AsInt(), ["eventId"] = eventId };
}

/// <summary>A claim of what the guild has achieved together.</summary>
public sealed class ManagerGameFlowActionGameActionQuestMissionGrant(string questId, string missionId, long amount, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("quest/mission/grant", E_GUILD_QUEST_MISSION_GRANT, "grant quest mission", callbackWhenDone)
{
    protected override JsonObject getData() => new() { ["missionId"] = missionId, ["questId"] = questId, ["amount"] = amount };
    /// <summary>
    /// The guild manager takes the whole answer, so the guild's state follows what the server says
    /// and not a guess made on the device.
    /// </summary>
    protected override void __process(JsonObject? response) => ManagerGuilds.getThis().ReadAnswer(response);
}

/// <summary>
/// Claims what is left of several quests in one request. The list is read when the request is
/// built, so it must still hold the same quests then.
/// </summary>
public sealed class ManagerGameFlowActionGameActionQuestMissionGrantRemaining(IReadOnlyList<string> questIds, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("quest/mission/grantremaining", E_GUILD_QUEST_MISSION_GRANT_REMAINING, "grant quest remaining mission", callbackWhenDone)
{
    protected override JsonObject getData() => new() { ["questIds"] = new JsonArray([.. questIds.Select(static id => JsonValue.Create(id))]) };
    protected override void __process(JsonObject? response) => ManagerGuilds.getThis().ReadAnswer(response);
}

/// <summary>
/// Overrides nothing: the name and the callback are all that it adds, and the reply's content is
/// not read here.
/// </summary>
public sealed class ManagerGameFlowActionGameActionDailyReload(Action? callbackWhenDone) : ManagerGameFlowActionGameAction("daily/reload", E_DAILY_RELOAD, "reload daily", callbackWhenDone);

/// <summary>
/// Takes no callback. The answer goes to the missions as it comes, null included, and they hold the
/// state that the bubble claims below look up.
/// </summary>
public sealed class ManagerGameFlowActionGameActionBubblesStatus() : ManagerGameFlowActionGameAction("bubbles/status", E_BUBBLES_STATUS, "bubbles/status")
{
    protected override void __process(JsonObject? response) => MissionsManager.Instance.loadPersistenceBubbles(response);
}

/// <summary>The task counts as claimed at once; its goods come with the reply.</summary>
/// <param name="callbackWhenCollect">Hears when they have come.</param>
public sealed class ManagerGameFlowActionGameActionBubblesTaskClaim(string chapterSku, string taskSku, Action? callbackWhenDone, Action? callbackWhenCollect)
    : ManagerGameFlowActionGameAction("bubbles/task/claim", E_BUBBLES_TASK_CLAIM, "bubbles/task/claim", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    /// <summary>
    /// Marked before the server answers, so that the task already shows as claimed while the
    /// request is under way.
    /// </summary>
    protected override void __applyAction() => MissionsManager.Instance.setBubbleTaskClaimed(taskSku, true);
    protected override JsonObject getData() => new() { ["task"] = taskSku };

    protected override void __process(JsonObject? response)
    {
        // The task is looked up when the answer comes, not when the action is created, so the
        // rewards are those the missions hold at that moment. An unknown task gives null, and
        // Collect then does nothing.
        Collect(ActionName, MissionsManager.Instance.getBubbleTask(chapterSku, taskSku)?.RewardsToCollect);
        // Runs even if there was nothing to collect, so it tells that the answer was handled and
        // does not prove that goods were granted.
        callbackWhenCollect?.Invoke();
    }

    /// <summary>
    /// Shared with the gauge claim. The action's name is passed in because a static method has none
    /// of its own, and the outcome noted at the end must carry the name of the claim that brought
    /// the goods.
    /// </summary>
    internal static void Collect(string action, TRewardPack? rewards)
    {
        if (rewards is null) return;
        rewards.trackRewards(InboxTray.Letter.eSource.ach, TrackingStatesManager.eWhere.Bubble, null);
        rewards.collectRewards(TrackingStatesManager.eWhere.Bubble, InboxTray.Letter.eSource.ach, false);
        rewards.noteOutcome(action, InboxTray.Letter.eSource.ach);
    }
}

/// <summary>
/// Works like the task claim, but without a callback for the collected goods. The chapter is needed
/// only to find the gauge on the device; the server gets the gauge alone.
/// </summary>
public sealed class ManagerGameFlowActionGameActionBubblesGaugeClaim(string chapterSku, string gaugeSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("bubbles/gauge/claim", E_BUBBLES_GAUGE_CLAIM, "bubbles/gauge/claim", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    protected override void __applyAction() => MissionsManager.Instance.setBubbleGaugeClaimed(gaugeSku);
    protected override JsonObject getData() => new() { ["gauge"] = gaugeSku };
    protected override void __process(JsonObject? response) =>
        ManagerGameFlowActionGameActionBubblesTaskClaim.Collect(ActionName, MissionsManager.Instance.getBubbleGauge(chapterSku, gaugeSku)?.RewardsToCollect);
}

public sealed class ManagerGameFlowActionGameActionInboxGetAll() : ManagerGameFlowActionGameAction("inbox/getall", E_INBOX_GET_ALL, "inbox get all")
{
    public override bool SendNow => true;
    /// <summary>
    /// The inbox is loaded from this answer. A null answer is passed on too, not filtered here.
    /// </summary>
    protected override void __process(JsonObject? response) => InboxManager.Instance.loadPersistence(response);
}

public sealed class ManagerGameFlowActionGameActionInboxCollect(InboxTray.Letter? letter, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("inbox/collect", E_INBOX_COLLECT, "inbox collect", callbackWhenDone)
{
    protected override bool IsPrecious => true;
    /// <summary>
    /// The other overrides use the letter without testing it, so they depend on this refusal when
    /// there is none.
    /// </summary>
    protected override bool __canSend() => letter is not null;

    /// <summary>
    /// The letter leaves the inbox at once, but the action still holds the object, so its id and
    /// its goods remain within reach for the later steps.
    /// </summary>
    protected override void __applyAction() => InboxManager.Instance.deleteLetter(letter!.ID);

    /// <summary>The letter's creature or rune will get the next id.</summary>
    protected override JsonObject getData()
    {
        var data = new JsonObject { ["id"] = letter!.ID };
        // The id is named here, but the goods are collected only in __replyToGameAction. The two
        // match as long as nothing else takes an id of the same kind in between. A letter with
        // neither a creature nor a rune sends no "entityId".
        if (letter.IsRewardCreature) data["entityId"] = IDManager.Instance.generateNewIDFromRealIDs(IDManager.eKeyType.E_CREATURES);
        if (letter.IsRuneCreature) data["entityId"] = IDManager.Instance.generateNewIDFromRealIDs(IDManager.eKeyType.E_RUNES);
        // The ids of the letters in the gift tray when the request is built. Without such a tray
        // the array is empty.
        data["debug"] = new JsonArray([.. InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Letters.Select(static other => JsonValue.Create(other.ID)) ?? []]);
        return data;
    }

    /// <summary>The goods come behind the action, so that the server has a claim for the note that names them.</summary>
    protected override void __replyToGameAction()
    {
        // Comes before the base method, so that whatever the base sets off already finds the goods
        // with the player.
        letter!.collect();
        base.__replyToGameAction();
    }
}

public sealed class ManagerGameFlowActionGameActionMonthlyCollect(Action? callbackWhenDone) : ManagerGameFlowActionGameAction("monthly/collect", E_MONTHLY_COLLECT, "get monthly collect", callbackWhenDone)
{
    public override bool SendNow => true;
    /// <summary>
    /// Read when the request is built, so the current reward must not move on between creating the
    /// action and that moment. Nothing is granted here.
    /// </summary>
    protected override JsonObject getData() => new() { ["sku"] = DailyRewardsManager.Instance.CurrentReward };
}

public sealed class ManagerGameFlowActionGameActionTutorialModuleCompleted(string moduleSku, bool mainTutorialCompleted) : ManagerGameFlowActionGameAction("tutorial/module/completed", E_TUTORIAL_MODULE, "tutorial")
{
    /// <summary>
    /// The flag is sent only when it is true. For a module that does not finish the main tutorial
    /// the key is missing and not false.
    /// </summary>
    protected override JsonObject getData() => mainTutorialCompleted ? new() { ["module"] = moduleSku, ["mainTutorialCompleted"] = true } : new() { ["module"] = moduleSku };
}

public sealed class ManagerGameFlowActionGameActionTutorialModuleDelete(IEnumerable<string> moduleSkus) : ManagerGameFlowActionGameAction("tutorial/module/delete", E_TUTORIAL_MODULE_DELETE, "tutorial delete")
{
    /// <summary>
    /// The sequence is run through when the request is built. A lazy query would give the modules
    /// that match then, not those at creation.
    /// </summary>
    protected override JsonObject getData() => new() { ["modules"] = new JsonArray([.. moduleSkus.Select(sku => JsonValue.Create(sku))]) };
}

/// <summary>
/// Sends no data of its own and marks nothing as done on the device.
/// </summary>
public sealed class ManagerGameFlowActionGameActionTutorialSkip(Action? callbackWhenDone) : ManagerGameFlowActionGameAction("tutorial/skip", E_TUTORIAL_SKIP, "tutorial skip", callbackWhenDone)
{
    public override bool Block => true;
}

public sealed class ManagerGameFlowActionGameActionValuesGetTracking(Action? callbackWhenDone) : ManagerGameFlowActionGameAction("values/get/tracking", E_VALUES_GET_TRACKING, "values/get/tracking", callbackWhenDone)
{
    protected override void __process(JsonObject? response) => TrackingStatesManager.Instance.setTrackingValues(response);
}

/// <summary>
/// The parameter called name is the key of the stored value. The action's own name is the fixed
/// text given to the base.
/// </summary>
public sealed class ManagerGameFlowActionGameActionValuesSetTracking(string name, string value) : ManagerGameFlowActionGameAction("values/set/tracking", E_VALUES_SET_TRACKING, "values/set/tracking")
{
    protected override JsonObject getData() => new() { ["key"] = name, ["value"] = value };
}

/// <summary>
/// Has the same body as the tracking value above. Only the action's name and type tell the server
/// which store is meant.
/// </summary>
public sealed class ManagerGameFlowActionGameActionValuesSetShared(string name, string value) : ManagerGameFlowActionGameAction("values/set/shared", E_VALUES_SET_SHARED, "values/set/shared")
{
    protected override JsonObject getData() => new() { ["key"] = name, ["value"] = value };
}
