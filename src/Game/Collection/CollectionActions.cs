using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Collection;

public static class CollectionActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionCreatureFavorite(string creatureId, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureFavorite(creatureId, callbackWhenDone));

        public void addActionCreatureSell(IReadOnlyList<string> creatureIds, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureSell(creatureIds, callbackWhenDone));

        public void addActionSkinDress(string[] creatureIds, string skinSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionSkinDress(creatureIds, skinSku, callbackWhenDone));

        public void addActionSkinUndress(string[] creatureIds, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionSkinUndress(creatureIds, callbackWhenDone));

        public void addActionSkinPurchase(string skinSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionSkinPurchase(skinSku, callbackWhenDone));
    }
}

public sealed class ManagerGameFlowActionGameActionCreatureFavorite(string id, Action? callbackWhenDone)
    : CreatureAction("creature/favourite", E_CREATURE_FAVORITE, "make favorite", id, callbackWhenDone)
{
    private bool? mIsFavorite;

    protected override void Apply()
    {
        if (Creature is { } creature) mIsFavorite = creature.IsFavorite = !creature.IsFavorite;
    }


    protected override bool __check(JsonObject response)
    {
        if (!response.Has("favourite") || mIsFavorite is not { } isFavorite || response.Flag("favourite") == isFavorite) return true;
        LogManager.logOoS(ActionName, "favourite", isFavorite, response.Flag("favourite"));
        return false;
    }

    protected override JsonObject getData() => new() { ["id"] = JsonValue.Create(Id).AsInt() };
}

/// <summary>The screen has granted the price and taken the creatures away.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureSell(IReadOnlyList<string> ids, Action? callbackWhenDone)
    : CreatureAction("creature/sell", E_CREATURE_SELL, "sell", "", callbackWhenDone)
{
    protected override void Apply() { }
    protected override bool __check(JsonObject response) => true;
    protected override JsonObject getData() => new() { ["creatureIds"] = Texts(ids) };
}

public sealed class ManagerGameFlowActionGameActionSkinPurchase(string skinSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("skin/purchase", E_SKIN_PURCHASE, "skin purchase", callbackWhenDone)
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

public sealed class ManagerGameFlowActionGameActionSkinDress(string[] creatureIds, string skinSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("skin/dress", E_SKIN_DRESS, "skin dress", callbackWhenDone)
{
    protected override void __applyAction()
    {
        if (skinSku.Length > 0) SkinsManager.Wear(creatureIds, skinSku);
    }

    protected override void __process(JsonObject? response)
    {
        if (skinSku.Length > 0) TrackingStatesManager.Instance.TrackSkinAction(TrackingStatesManager.eSkinAction.worn, skinSku);
    }

    protected override JsonObject getData() => new() { ["creatureIds"] = new JsonArray([.. creatureIds]), ["skin"] = skinSku };
}

public sealed class ManagerGameFlowActionGameActionSkinUndress(string[] creatureIds, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("skin/undress", E_SKIN_UNDRESS, "skin undress", callbackWhenDone)
{
    protected override void __applyAction() => SkinsManager.Wear(creatureIds, "");
    protected override JsonObject getData() => new() { ["creatureIds"] = new JsonArray([.. creatureIds]) };
}
