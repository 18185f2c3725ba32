using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Altar;

public static class AltarActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionRankup(IReadOnlyList<string> sacrificedIds, string rankedId, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureRankup(sacrificedIds, rankedId, callbackWhenDone));

        public void addActionBoost(string sacrificedId, string rankedId, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureBoost(sacrificedId, rankedId, callbackWhenDone));

        public void addActionHeroic(string stat, IReadOnlyList<string> sacrificedIds, string rankedId, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureHeroic(stat, sacrificedIds, rankedId, callbackWhenDone));
        public void addActionSkillup(IReadOnlyList<string> sacrificedIds, string creatureId, string spellSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureSkillUp(sacrificedIds, creatureId, spellSku, callbackWhenDone));

        public void addActionCreatureEvolve(string creatureId, Action<string>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureEvolve(creatureId, callbackWhenDone));

        public void addActionCreatureReRoll(string creatureId, Action<bool>? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreatureRetryEvolve(creatureId, callbackWhenDone));

        public void addActionCreaturePotionConsume(string creatureId, string potionSku, int potions, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionCreaturePotionConsume(creatureId, potionSku, potions, callbackWhenDone));
    }
}

public sealed class ManagerGameFlowActionGameActionCreatureRankup(IReadOnlyList<string> sacrificed, string id, Action? callbackWhenDone)
    : CreatureAction("creature/rankup", E_CREATURE_RANK_UP, "rank up", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Missions.incSpendCurrency("sc", RankManager.Instance.getRank(Creature?.Rank ?? 0)?.RankUpPrice ?? 0);
        Missions.rankUpCreature(Id);
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Rank_Up, "");
        Sacrifice(sacrificed, eNewCreature.Discard);
    }

    protected override JsonObject getData() => new() { ["rankedCreature"] = Id, ["otherCreatures"] = Texts(sacrificed) };
}

/// <summary>Ranks without end take one other creature.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureBoost(string sacrificed, string id, Action? callbackWhenDone)
    : CreatureAction("creature/boost", E_CREATURE_BOOST, "boost", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Missions.rankUpCreature(Id);
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Rank_Up, "");
        Sacrifice([sacrificed], eNewCreature.Discard);
    }

    protected override JsonObject getData() => new() { ["rankedCreature"] = Id, ["sacrifiedCreature"] = sacrificed };
}

public sealed class ManagerGameFlowActionGameActionCreatureHeroic(string stat, IReadOnlyList<string> sacrificed, string id, Action? callbackWhenDone)
    : CreatureAction("creature/heroic", E_CREATURE_HEROIC, "heroic", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Sacrifice(sacrificed, eNewCreature.Discard_heroic);
        if (Creature is not { } creature) return;
        var item = HeroicStarsManager.Instance.getRewardByStat(stat);
        if (item != TSingleReward.eRewardType.none && HeroicStarsManager.Instance.getItemAmountAndSC(creature) is { } price)
        {
            TSingleReward.createReward(item, price.Item)?.spend(eWhere.Heroic, Id);
            Missions.incSpendCurrency("sc", price.RankUpSC);
        }
        creature.HeroicRank++;
        creature.HeroicStat = stat;
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Convert, "");
    }

    protected override JsonObject getData() => new() { ["rankedCreature"] = Id, ["otherCreatures"] = Texts(sacrificed), ["stat"] = stat };
}

/// <summary>The sacrificed creatures are taken away by the screen.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureSkillUp(IReadOnlyList<string> sacrificed, string id, string spellSku, Action? callbackWhenDone)
    : CreatureAction("creature/skillup", E_CREATURE_SKILL_UP, "skill up", id, callbackWhenDone)
{
    protected override void Apply()
    {
        Missions.upgradeSpell();
        Missions.upgradeSpell(Id);
        if (Creature is { } creature)
        {
            Missions.incSpendCurrency("sc", CurrenciesManager.Instance.getSkillUpSC(creature.Element));
            creature.getSpell(spellSku)?.skillUp();
            if (!creature.CanSkillUp) Missions.upgradeAllSpells();
        }
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Skill_Up, "");
    }

    protected override JsonObject getData() => new() { ["skilledUpCreature"] = Id, ["spell"] = spellSku, ["otherCreatures"] = Texts(sacrificed) };
}

/// <summary>Draws what the creature becomes, with the generator that the server shares. The callback gets the sku and makes the exchange.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureEvolve(string id, Action<string>? callbackWhenDone)
    : CreatureAction("creature/evolve", E_CREATURE_EVOLVE, "evolve", id)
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
            AltarNeeds.Take(pattern, eWhere.Evolve, creature.Sku);
            Missions.incSpendCurrency("sc", pattern.SC);
        }
        mEvolveItems = new();
        Missions.evolveCreature(Id);
        TrackingStatesManager.Instance.TrackStwkMonster(Id, eNewCreature.Evolve, "");
    }

    protected override bool __check(JsonObject response) => base.__check(response) & __agrees(response.Members("evolveItems"), mEvolveItems.Count);

    protected override JsonObject getData() =>
        new() { ["oldCreature"] = Id, ["newCreature"] = mEvolveCreatureToSku, ["debug"] = RandomMD5.Instance.DebugRollsJSON };

    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(mEvolveCreatureToSku);
}

/// <summary>An even chance that the creature turns into its first sibling; otherwise the player is compensated.</summary>
public sealed class ManagerGameFlowActionGameActionCreatureRetryEvolve(string id, Action<bool>? callbackWhenDone)
    : CreatureAction("creature/retryevolve", E_CREATURE_RETRY_EVOLVE, "retry evolve", id)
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

    protected override JsonObject getData() =>
        new() { ["oldCreature"] = Id, ["newCreature"] = mNewCreatureSku, ["success"] = Success, ["debug"] = RandomMD5.Instance.DebugRollsJSON };

    protected override void __process(JsonObject? response)
    {
        if (Success || mrpCompensation is null) return;
        mrpCompensation.trackRewards(InboxTray.Letter.eSource.unknown, eWhere.Reroll_Spell, null);
        mrpCompensation.collectRewards(eWhere.Reroll_Spell, InboxTray.Letter.eSource.unknown, false);
    }

    protected override void __replyToGameAction() => callbackWhenDone?.Invoke(Success);
}

/// <summary>Takes the potions; the screen lets the creature grow.</summary>
public sealed class ManagerGameFlowActionGameActionCreaturePotionConsume(string id, string potionSku, int potions, Action? callbackWhenDone)
    : CreatureAction("creature/potion/consume", E_CREATURE_POTION_CONSUME, "potion consume", id, callbackWhenDone)
{
    private HeldGoods mPotions = new();

    private static PotionsManager Potions => PotionsManager.Instance;

    protected override void Apply()
    {
        if (potionSku.Length > 0) TSingleReward.createRewards("potion", potions, potionSku, null, "").getRewardAt(0)?.spend(eWhere.Level_Up, potionSku);
        mPotions = new();
    }

    protected override bool __check(JsonObject response) => base.__check(response) & __agrees(response.Members("potions"), mPotions.Count);
    protected override JsonObject getData() => new() { ["sku"] = potionSku, ["quantity"] = potions, ["creatureId"] = Id };
    protected override void __process(JsonObject? response) => Missions.usePotionsInSameCreature(Id, potionSku, potions);
}
