using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Avatars;

public static class AvatarActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionProfileLocation(string country, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionProfileLocation(country, callbackWhenDone));

        public void addActionProfileLanguage(string newLanguage) => flow.__postAction(new ManagerGameFlowActionGameActionProfileLanguage(newLanguage));

        public void addActionProfileName(string newName, Action<bool, bool, string>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionProfileName(newName, callbackWhenDone));

        public void addActionAvatarLevelUp() => flow.__postAction(new ManagerGameFlowActionGameActionAvatarLevelUp());

        public void addActionAvatarBuySpell(string spellSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionAvatarBuySpell(spellSku, callbackWhenDone));

        public void addActionAvatarRemoveLastSpell(Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionAvatarRemoveLastSpell(callbackWhenDone));

        public void addActionAvatarSetHouse(string houseSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionAvatarSetHouse(houseSku, callbackWhenDone));

        public void addActionProfileAvatar() => flow.__postAction(new ManagerGameFlowActionGameActionProfileAvatar());
    }
}

/// <summary>The avatar has reached a level: its rewards, and full energy.</summary>
public sealed class ManagerGameFlowActionGameActionAvatarLevelUp : ManagerGameFlowActionGameActionPlayableRegionHelper30
{
    public ManagerGameFlowActionGameActionAvatarLevelUp() : base("avatar/levelup", E_AVATAR_LEVEL_UP, "avatar/level up", TrackingStatesManager.eWhere.Level_Up)
    {
        mRewards = RewardsParser.getRewards(AvatarManager.Instance.Rewards);
        mRewards.joinRewards();
    }

    protected override bool MayCustomise => true;

    protected override void __applyAction()
    {
        Grant(avatarXP: false);
        var full = AvatarManager.Instance.MaxRefillEnergy;
        if (PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY) < full) PlayerProfile.Instance.setCurrency(Currency.eType.E_ENERGY, full);
        // After the energy, which the server's answer counts too.
        Remember();
    }

    protected override JsonObject getData() => new() { ["level"] = AvatarManager.Instance.Level, ["xp"] = AvatarManager.Instance.XP };

    protected override void __replyToGameAction() => mRewards!.noteOutcome(ActionName, InboxTray.Letter.eSource.btl);
}

public sealed class ManagerGameFlowActionGameActionAvatarBuySpell(string spellSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("avatar/buyspell", E_AVATAR_BUY_SPELL, "avatar/buy spell", callbackWhenDone)
{
    private double mSpellPoints;

    protected override void __applyAction()
    {
        mSpellPoints = PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);
        AvatarManager.Instance.addNode(spellSku);
        TrackingStatesManager.Instance.TrackAvatarSkill(TrackingStatesManager.eSkillAction.add);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "spellPoint", mSpellPoints);
    protected override JsonObject getData() => new() { ["sku"] = spellSku };
}

/// <summary>Takes back the spells of the last position. Their points come back.</summary>
public sealed class ManagerGameFlowActionGameActionAvatarRemoveLastSpell(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("avatar/removelastspell", E_AVATAR_REMOVE_LAST_SPELL, "avatar/remove last spell", callbackWhenDone)
{
    private double mSpellPoints, mSC;

    protected override void __applyAction()
    {
        PlayerProfile.Instance.incCurrency(Currency.eType.E_SPELL_POINTS, AvatarManager.Instance.SpellPointPerNode * AvatarManager.Instance.removeLastNode());
        mSpellPoints = PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);
        mSC = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        TrackingStatesManager.Instance.TrackAvatarSkill(TrackingStatesManager.eSkillAction.remove);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "spellPoint", mSpellPoints) & __agrees(response, "sc", mSC);
}

/// <summary>The first choice is free. The points of the old house come back.</summary>
public sealed class ManagerGameFlowActionGameActionAvatarSetHouse(string houseSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("avatar/sethouse", E_AVATAR_SET_HOUSE, "avatar/set house", callbackWhenDone)
{
    private readonly bool mIsFree = AvatarManager.Instance.HouseSku.Length == 0;
    private double mSpellPoints, mHC;

    protected override void __applyAction()
    {
        mHC = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        PlayerProfile.Instance.incCurrency(Currency.eType.E_SPELL_POINTS, AvatarManager.Instance.getUsedSpellPointsAndReset());
        mSpellPoints = PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);
        AvatarManager.Instance.HouseSku = houseSku;
        TrackingStatesManager.Instance.TrackAvatarSetHouse(mIsFree);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "spellPoint", mSpellPoints) & __agrees(response, "hc", mHC);
    protected override JsonObject getData() => new() { ["initHouse"] = mIsFree, ["magicHouse"] = houseSku };
    protected override void __process(JsonObject? response) => MissionsManager.Instance.incSelectHouse();
}

public sealed class ManagerGameFlowActionGameActionProfileAvatar() : ManagerGameFlowActionGameAction("profile/avatar", E_AVATAR_SET, "set avatar")
{
    protected override JsonObject getData() => new() { ["avatar"] = AvatarManager.Instance.AvatarData?.Write() };
}

/// <summary>The callback hears whether the name is taken, whether it is rude, and the name.</summary>
public sealed class ManagerGameFlowActionGameActionProfileName(string newName, Action<bool, bool, string>? callbackWhenDone)
    : ManagerGameFlowActionGameAction("profile/name", E_AVATAR_CHANGE_NAME, "change name")
{
    protected override JsonObject getData() => new() { ["name"] = newName };
    protected override void __process(JsonObject? response) => callbackWhenDone?.Invoke(response.Flag("unavailable"), response.Flag("profanity"), newName);
}

public sealed class ManagerGameFlowActionGameActionProfileLocation(string country, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("profile/location", E_LOCATION, "location", callbackWhenDone)
{
    protected override JsonObject getData() => new() { ["country"] = country };
}

public sealed class ManagerGameFlowActionGameActionProfileLanguage(string newLanguage)
    : ManagerGameFlowActionGameAction("profile/language", E_CHANGE_LANGUAGE, "set language")
{
    protected override JsonObject getData() => new() { ["language"] = newLanguage };

    /// <summary>Before that the server would name the old rooms again, and the guild in the old language.</summary>
    protected override void __process(JsonObject? response)
    {
        ManagerChat.getThis().OnLanguageChanged();
        ManagerGuilds.getThis().OnLanguageChanged();
    }
}
