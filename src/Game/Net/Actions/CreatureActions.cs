using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Net.Actions;

/// <summary>Something that the player does with a creature. The screen has taken the price already.</summary>
/// <param name="id">The creature's id.</param>
public abstract class CreatureAction(string name, IManagerGameFlowAction.eActionType type, string words, string id, Action? callbackWhenDone = null) : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    private double mSoft;

    protected string Id => id;
    protected CreatureData? Creature => CreatureManager.Instance.get(id);
    protected static MissionsManager Missions => MissionsManager.Instance;
    protected override bool MayCustomise => true;

    protected abstract void Apply();

    protected sealed override void __applyAction()
    {
        Apply();
        mSoft = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "sc", mSoft);

    protected static JsonArray Texts(IEnumerable<string> ids) => [.. ids.Where(static id => id.Length > 0).Select(static id => JsonValue.Create(id))];

    protected static void Sacrifice(IEnumerable<string> ids, eNewCreature how)
    {
        foreach (var other in ids.Where(static id => id.Length > 0))
        {
            TrackingStatesManager.Instance.TrackStwkMonster(other, how, "");
            CreatureManager.Instance.removeCreature(other);
        }
    }
}

public sealed class ManagerGameFlowActionGameActionCreatureRankup(IReadOnlyList<string> sacrificed, string id, Action? callbackWhenDone) : CreatureAction("creature/rankup", E_CREATURE_RANK_UP, "rank up", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Missions.rankUpCreature(Id);
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Rank_Up, "");
        Sacrifice(sacrificed, eNewCreature.Discard);
    }

    protected override JsonObject getData() => new() { ["rankedCreature"] = Id, ["otherCreatures"] = Texts(sacrificed) };
}

/// <summary>Ranks without end take one other creature.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureBoost(string sacrificed, string id, Action? callbackWhenDone) : CreatureAction("creature/boost", E_CREATURE_BOOST, "boost", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Missions.rankUpCreature(Id);
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Rank_Up, "");
        Sacrifice([sacrificed], eNewCreature.Discard);
    }

    protected override JsonObject getData() => new() { ["rankedCreature"] = Id, ["sacrifiedCreature"] = sacrificed };
}

public sealed class ManagerGameFlowActionGameActionCreatureHeroic(string stat, IReadOnlyList<string> sacrificed, string id, Action? callbackWhenDone) : CreatureAction("creature/heroic", E_CREATURE_HEROIC, "heroic", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Sacrifice(sacrificed, eNewCreature.Discard_heroic);
        if (Creature is not { } creature) return;
        var item = HeroicStarsManager.Instance.getRewardByStat(stat);
        if (item != TSingleReward.eRewardType.none && HeroicStarsManager.Instance.getItemAmountAndSC(creature) is { } price)
            PlayerProfile.Instance.decCurrency(Currency.nameStrToEnum(item.ToString()), price.Item);
        creature.HeroicRank++;
        creature.HeroicStat = stat;
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Convert, "");
    }

    protected override JsonObject getData() => new() { ["rankedCreature"] = Id, ["otherCreatures"] = Texts(sacrificed), ["stat"] = stat };
}

/// <summary>The sacrificed creatures are taken away by the screen.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureSkillUp(IReadOnlyList<string> sacrificed, string id, string spellSku, Action? callbackWhenDone) : CreatureAction("creature/skillup", E_CREATURE_SKILL_UP, "skill up", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Missions.upgradeSpell();
        Missions.upgradeSpell(Id);
        if (Creature is { } creature)
        {
            creature.getSpell(spellSku)?.skillUp();
            if (!creature.CanSkillUp) Missions.upgradeAllSpells();
        }
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Skill_Up, "");
    }

    protected override JsonObject getData() => new() { ["skilledUpCreature"] = Id, ["spell"] = spellSku, ["otherCreatures"] = Texts(sacrificed) };
}

/// <summary>Draws what the creature becomes, with the generator that the server shares. The callback gets the sku and makes the exchange.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureEvolve(string id, Action<string>? callbackWhenDone) : CreatureAction("creature/evolve", E_CREATURE_EVOLVE, "evolve", id)
{
    private string mEvolveCreatureToSku = "";
    private HeldGoods mEvolveItems = new();

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void Apply()
    {
        RandomMD5.Instance.cleanDebugRolls();
        if (Creature is not { } creature) return;
        mEvolveCreatureToSku = creature.DiceForEvolutionSku;
        if (mEvolveCreatureToSku.Length > 0 && EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern) is { } pattern)
        {
            var items = EvolveItemsManager.Instance;
            foreach (var item in pattern.Items) items.removeObtainedItem(item.Sku, item.Amount);
            items.addBook(-pattern.Books);
            items.addLightBook(-pattern.LightBooks);
            items.addDarkBook(-pattern.DarkBooks);
            Missions.incSpendCurrency("sc", pattern.SC);
        }
        mEvolveItems = new();
        Missions.evolveCreature(Id);
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Evolve, "");
    }

    protected override bool __check(JsonObject response) => base.__check(response) & __agrees(response.Members("evolveItems"), mEvolveItems.Count);
    protected override JsonObject getData() => new() { ["oldCreature"] = Id, ["newCreature"] = mEvolveCreatureToSku, ["debug"] = RandomMD5.Instance.DebugRollsJSON };
    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(mEvolveCreatureToSku);
}

/// <summary>An even chance that the creature turns into its first sibling; otherwise the player is compensated.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureRetryEvolve(string id, Action<bool>? callbackWhenDone) : CreatureAction("creature/retryevolve", E_CREATURE_RETRY_EVOLVE, "retry evolve", id)
{
    private string mNewCreatureSku = "";
    private TRewardPack? mrpCompensation;

    public override bool SendNow => true;
    public override bool Block => true;
    private bool Success => mNewCreatureSku.Length > 0;

    protected override void Apply()
    {
        RandomMD5.Instance.cleanDebugRolls();
        if (Creature is not { } creature) return;
        var price = RewardsParser.getRewards(CurrenciesManager.Instance.getReRollPrice(creature.Element), new RewardsParser.Option_All());
        mrpCompensation = RewardsParser.getRewards(CurrenciesManager.Instance.getRerollCompensation(creature.Element), new RewardsParser.Option_All());
        if (CreatureManager.Instance.getAllBrothers(creature.Sku).FirstOrDefault() is { } brother && creature.DiceForRetryEvolutionSku)
        {
            mNewCreatureSku = brother;
            CreatureManager.Instance.swapCreature(brother, Id);
            if (Creature is { } sibling) sibling.SkinSku = creature.SkinSku;
        }
        TrackingStatesManager.Instance.TrackStwkMonster(mNewCreatureSku, eNewCreature.Reroll_Spell, "");
        Missions.incSpendCurrency("crimsonStone", price.maxAmountByRewardType(TSingleReward.eRewardType.crimsonStone));
    }

    protected override bool __check(JsonObject response) => true;
    protected override JsonObject getData() => new() { ["oldCreature"] = Id, ["newCreature"] = mNewCreatureSku, ["success"] = Success, ["debug"] = RandomMD5.Instance.DebugRollsJSON };

    protected override void __process(JsonObject? response)
    {
        if (!Success) mrpCompensation?.collectRewards(eWhere.Reroll_Spell, InboxTray.Letter.eSource.unknown, false);
    }

    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(Success);
}

/// <summary>Takes the potions; the screen lets the creature grow.</summary>
public sealed class ManagerGameFlowActionGameActionCreaturePotionConsume(string id, string potionSku, int potions, Action? callbackWhenDone) : CreatureAction("creature/potion/consume", E_CREATURE_POTION_CONSUME, "potion consume", id, callbackWhenDone)
{
    private HeldGoods mPotions = new();

    private static PotionsManager Potions => PotionsManager.Instance;

    protected override void Apply()
    {
        if (potionSku.Length > 0 && Potions.countObtained(potionSku) >= potions) Potions.removeObtainedItem(potionSku, potions);
        mPotions = new();
    }

    protected override bool __check(JsonObject response) => base.__check(response) & __agrees(response.Members("potions"), mPotions.Count);
    protected override JsonObject getData() => new() { ["sku"] = potionSku, ["quantity"] = potions, ["creatureId"] = Id };
    protected override void __process(JsonObject? response) => Missions.usePotionsInSameCreature(Id, potionSku, potions);
}

public sealed class ManagerGameFlowActionGameActionCreatureFavorite(string id, Action? callbackWhenDone) : CreatureAction("creature/favourite", E_CREATURE_FAVORITE, "make favorite", id, callbackWhenDone)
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
public sealed class ManagerGameFlowActionGameActionCreatureSell(IReadOnlyList<string> ids, Action? callbackWhenDone) : CreatureAction("creature/sell", E_CREATURE_SELL, "sell", "", callbackWhenDone)
{
    protected override void Apply() { }
    protected override bool __check(JsonObject response) => true;
    protected override JsonObject getData() => new() { ["creatureIds"] = Texts(ids) };
}

/// <summary>The screen has put the rune into its place.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureRuneCouple(string runeId, string id) : CreatureAction("creature/rune/couple", E_CREATURE_ADD_RUNE, "attach rune", id)
{
    protected override void Apply()
    {
        if (Creature is { } creature && RuneManager.Instance.getRune(runeId) is { } rune && creature.countRunesByType(rune.TypeSku) % 3 == 0) Missions.incBonus(rune.TypeSku, creature.Class);
        Missions.equipRune(Id, runeId);
    }

    protected override bool __check(JsonObject response) => true;
    protected override JsonObject getData() => new() { ["runeId"] = runeId, ["creatureId"] = Id };
    protected override void __process(JsonObject? response) => Missions.runeCoupleDecouple(Id, runeId);
}

/// <summary>The screen empties the place.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureRuneDecouple(string runeId, string id) : CreatureAction("creature/rune/decouple", E_CREATURE_REMOVE_RUNE, "remove rune from creature", id)
{
    protected override void Apply() { }
    protected override JsonObject getData() => new() { ["runeId"] = runeId, ["creatureId"] = Id };
    protected override void __process(JsonObject? response) => Missions.runeCoupleDecouple(Id, runeId);
}

public sealed class ManagerGameFlowActionGameActionCreatureRuneDestroy(string runeId) : CreatureAction("creature/rune/destroy", E_RUNE_DESTROY, "destroy", CreatureManager.Instance.Obtained.getCreatureSkuWithRune(runeId))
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
