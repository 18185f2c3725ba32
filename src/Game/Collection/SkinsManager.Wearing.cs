namespace Stonewake.Game.Collection;

/// <summary>Buys skins and puts them on. The server is told.</summary>
public sealed partial class SkinsManager
{
    /// <summary>The player is asked first.</summary>
    public void purchaseSkin(string skinSku, Action? callbackWhenDone, Action? callbackWhenNo)
    {
        if (getSkin(skinSku) is not { } skin) return;
        RewardsParser.getRewards(skin.Price).spendWithConfirmationPopupAndPopupWhenNotEnough(
            TrackingStatesManager.eWhere.Skin, skinSku, () => ManagerGameFlow.getThis().addActionSkinPurchase(skinSku, callbackWhenDone),
            callbackWhenNo, callbackWhenNo, callbackWhenNo);
    }

    public void dressSkin(string skinSku, string creatureId, Action? callbackWhenDone)
    {
        if (getSkin(skinSku) is { } skin && CreatureManager.Instance.get(creatureId) is { } creature && skin.CreatureSkus.Contains(creature.Sku))
            ManagerGameFlow.getThis().addActionSkinDress([creatureId], skinSku, callbackWhenDone);
    }

    public void undressSkin(string creatureId, Action? callbackWhenDone)
    {
        if (CreatureManager.Instance.get(creatureId) is { SkinSku: not "" }) ManagerGameFlow.getThis().addActionSkinUndress([creatureId], callbackWhenDone);
    }

    /// <summary>Every creature of the player that the skin fits.</summary>
    public void dressSkinAll(string skinSku, Action? callbackWhenDone)
    {
        if (getSkin(skinSku) is { } skin && Owned(creature => skin.CreatureSkus.Contains(creature.Sku)) is { Length: > 0 } ids)
            ManagerGameFlow.getThis().addActionSkinDress(ids, skinSku, callbackWhenDone);
    }

    /// <summary>Everybody who wears a skin that this creature could wear too.</summary>
    public void undressSkinAll(string creatureId, Action? callbackWhenDone)
    {
        if (CreatureManager.Instance.get(creatureId) is not { } creature) return;
        var skins = getSkinsPerCreatureSku(creature.Sku);
        if (Owned(other => skins.Contains(other.SkinSku)) is { Length: > 0 } ids) ManagerGameFlow.getThis().addActionSkinUndress(ids, callbackWhenDone);
    }

    internal static void Wear(IEnumerable<string> creatureIds, string skinSku)
    {
        foreach (var id in creatureIds)
            if (CreatureManager.Instance.get(id) is { } creature) creature.SkinSku = skinSku;
    }

    private static string[] Owned(Func<CreatureData, bool> test) =>
        [.. CreatureManager.Instance.Obtained.items().Where(test).Select(static creature => creature.ID)];
}
