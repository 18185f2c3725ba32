using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Net.Actions;

public sealed class ManagerGameFlowActionGameActionAvatarBuySpell(string spellSku, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("avatar/buyspell", E_AVATAR_BUY_SPELL, "avatar/buy spell", callbackWhenDone)
{
    private double mSpellPoints;

    protected override void __applyAction()
    {
        mSpellPoints = PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);
        AvatarManager.Instance.addNode(spellSku);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "spellPoint", mSpellPoints);
    protected override JsonObject getData() => new() { ["sku"] = spellSku };
}

/// <summary>Takes back the spells of the last position. Their points come back.</summary>
public sealed class ManagerGameFlowActionGameActionAvatarRemoveLastSpell(Action? callbackWhenDone) : ManagerGameFlowActionGameAction("avatar/removelastspell", E_AVATAR_REMOVE_LAST_SPELL, "avatar/remove last spell", callbackWhenDone)
{
    private double mSpellPoints, mSC;

    protected override void __applyAction()
    {
        PlayerProfile.Instance.incCurrency(Currency.eType.E_SPELL_POINTS, AvatarManager.Instance.SpellPointPerNode * AvatarManager.Instance.removeLastNode());
        mSpellPoints = PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);
        mSC = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "spellPoint", mSpellPoints) & __agrees(response, "sc", mSC);
}

/// <summary>The first choice is free. The points of the old house come back.</summary>
public sealed class ManagerGameFlowActionGameActionAvatarSetHouse(string houseSku, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("avatar/sethouse", E_AVATAR_SET_HOUSE, "avatar/set house", callbackWhenDone)
{
    private readonly bool mIsFree = AvatarManager.Instance.HouseSku.Length == 0;
    private double mSpellPoints, mHC;

    protected override void __applyAction()
    {
        mHC = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        PlayerProfile.Instance.incCurrency(Currency.eType.E_SPELL_POINTS, AvatarManager.Instance.getUsedSpellPointsAndReset());
        mSpellPoints = PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);
        AvatarManager.Instance.HouseSku = houseSku;
    }

    protected override bool __check(JsonObject response) => __agrees(response, "spellPoint", mSpellPoints) & __agrees(response, "hc", mHC);
    protected override JsonObject getData() => new() { ["initHouse"] = mIsFree, ["magicHouse"] = houseSku };
    protected override void __process(JsonObject? response) => MissionsManager.Instance.incSelectHouse();
}

public sealed class ManagerGameFlowActionGameActionProfileAvatar() : ManagerGameFlowActionGameAction("profile/avatar", E_AVATAR_SET, "set avatar")
{
    private static readonly string[] Keys = ["hairColor", "eyesColor", "skinColor", "secondaryColor", "genre", "head", "overHead"];

    protected override JsonObject getData() => new() { ["avatar"] = new JsonObject(Keys.Select(static key => KeyValuePair.Create<string, JsonNode?>(key, AvatarManager.Instance.Looks.Text(key)))) };
}
