using static Stonewake.Game.Economy.Currency.eType;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using Track = Stonewake.Game.Tracking.TrackingStatesManager.eCurrency;

namespace Stonewake.Game.Rewards;

/// <summary>A good that is a balance of the player's profile.</summary>
public abstract class CurrencyReward(int amount, Currency.eType currency, Track tracked) : TSingleReward(amount)
{
    public Currency.eType CurrencyType => currency;
    public override string TID => Currency.fullTID(currency, mAmount != 1);
    public override string Icon => Currency.getTexture(currency);
    public override Track TrackCurrency => tracked;

    protected override double Held => PlayerProfile.Instance.getCurrency(currency);

    /// <summary>Alone, some have their name in the plural in any case.</summary>
    protected override string __getTID() => TranslationsManager.Instance.counted(Currency.fullTID(currency, mAmount != 1), mAmount);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        PlayerProfile.Instance.incCurrency(currency, mAmount);

    protected override void __spend() => PlayerProfile.Instance.decCurrency(currency, mAmount);
}

[Reward(sc, "00a1ff", "1af7ff")]
public sealed class TSingleReward_SC(int amount) : CurrencyReward(amount, E_SOFT, Track.SC)
{
    public override string TID => Currency.fullTID(E_SOFT, plural: true);
    public override bool isTrackable(InboxTray.Letter.eSource source) => !IsDaily;
}

[Reward(instantTicket, "00ce66", "d5ff62")]
public sealed class TSingleReward_InstantTicket(int amount) : CurrencyReward(amount, E_TICKETS, Track.Instant_Tickets)
{
    public override string TID => Currency.fullTID(E_TICKETS, plural: true);
    public override bool isTrackable(InboxTray.Letter.eSource source) => !IsDaily;
}

[Reward(hc, "ffb43d", "ffc000")]
public sealed class TSingleReward_HC(int amount) : CurrencyReward(amount, E_HARD, Track.HC);

[Reward(reputationPoint)]
public sealed class TSingleReward_ReputationPoint(int amount) : CurrencyReward(amount, E_REPUTATION_POINT, Track.Reputation_pts);

[Reward(guildCoin, "ffc791", "ffc791")]
public sealed class TSingleReward_CoinGuild(int amount) : CurrencyReward(amount, E_GUILD_COIN, Track.Guild_Coin);

[Reward(crimsonStone, "ff1147", "ff7b40")]
public sealed class TSingleReward_CrimsonStone(int amount) : CurrencyReward(amount, E_CRIMSON_STONE, Track.Reroll_Item);

[Reward(essence, "ffb43d", "ffc000")]
public sealed class TSingleReward_Essence(int amount) : CurrencyReward(amount, E_ESSENCE, Track.Essence);

[Reward(skinCell, "ff7632", "ffb76a")]
public sealed class TSingleReward_SkinCell(int amount) : CurrencyReward(amount, E_SKIN_CELL, Track.skinCell);

[Reward(redEnvelope, "ff7632", "ffb76a")]
public sealed class TSingleReward_RedEnvelope(int amount) : CurrencyReward(amount, E_RED_ENVELOPE, Track.redEnvelope);

[Reward(exclusiveTicket, "11cae8", "0b3d80")]
public sealed class TSingleReward_ExclusiveTicket(int amount) : CurrencyReward(amount, E_EXCLUSIVE_TICKET, Track.exclusiveTicket);

[Reward(battlePass, "e8a411", "e02500")]
public sealed class TSingleReward_BattlePass(int amount) : CurrencyReward(amount, E_BATTLE_PASS, Track.battlePass);

[Reward(amber, "e8a411", "e02500")]
public sealed class TSingleReward_Amber(int amount) : CurrencyReward(amount, E_AMBER, Track.Amber);

/// <summary>A stamp of the season. The one that reaches another step says so.</summary>
[Reward(battleToken, "e8a411", "e02500")]
public sealed class TSingleReward_BattleToken(int amount) : CurrencyReward(amount, E_BATTLE_TOKEN, Track.battleToken)
{
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP)
    {
        var season = BattlePassManager.Instance;
        if (season.IsEnabled && season.RequiredCurrencyForTier(season.CurrentTier()) is >= 0 and var next && Held + mAmount >= next)
            UIUtils.BattlePassShowPopupTierUnlocked();
        base.__collect(where, source, excludeAvatarXP);
    }
}

/// <summary>Nobody learns more from journeys than the last level asks for.</summary>
[Reward(expeditionXP, "e8a411", "e02500")]
public sealed class TSingleReward_XPExpedition(int amount) : CurrencyReward(amount, E_EXPEDITION_XP, Track.expeditionXP)
{
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP)
    {
        if (LandExpeditionsManager.Instance.CheckMaxExpeditionXP(mAmount) is > 0 and var gain) PlayerProfile.Instance.incCurrency(E_EXPEDITION_XP, gain);
    }
}

/// <summary>Points that no report names and of which nobody is shown a stock.</summary>
public abstract class PointReward(int amount, Currency.eType currency, Track tracked) : CurrencyReward(amount, currency, tracked)
{
    public override int CurrentAmount => 0;
    public override bool isTrackable(InboxTray.Letter.eSource source) => false;
}

[Reward(passPoint)]
public sealed class TSingleReward_PassPoint(int amount) : PointReward(amount, E_PASS_POINT, Track.Pass_pts);

[Reward(spellPoint)]
public sealed class TSingleReward_SpellPoint(int amount) : PointReward(amount, E_SPELL_POINTS, Track.SC)
{
    protected override void __track(TrackingStatesManager.eWhere where, string sku) { }
}

/// <summary>Paying with ranking points only asks whether they are there.</summary>
[Reward(rankingPoint)]
public sealed class TSingleReward_RankingPoint(int amount) : PointReward(amount, E_RANKING_POINT, Track.Book)
{
    protected override void __spend() { }
    protected override void __track(TrackingStatesManager.eWhere where, string sku) { }
}

/// <summary>A full refill holds as much as fills the player up; copies and the text form forget that it is one.</summary>
public abstract class EnergyReward(int amount, bool isAddMax, Currency.eType currency, Track tracked) : CurrencyReward(amount, currency, tracked)
{
    public bool IsAddMax { get; private set; } = isAddMax;
    protected override bool IsFullRefill => IsAddMax;

    protected override TSingleReward __Cloned
    {
        get
        {
            var copy = (EnergyReward)base.__Cloned;
            copy.IsAddMax = false;
            return copy;
        }
    }
}

[Reward(energy, "ffd235", "ffed25")]
public sealed class TSingleReward_Energy(int amount, bool isAddMax) : EnergyReward(amount, isAddMax, E_ENERGY, Track.PvE_NRG)
{
    public TSingleReward_Energy(int amount) : this(amount, false) { }
    public override bool isTrackable(InboxTray.Letter.eSource source) => source != InboxTray.Letter.eSource.shp;
}

[Reward(pvpEnergy)]
public sealed class TSingleReward_PVPEnergy(int amount, bool isAddMax) : EnergyReward(amount, isAddMax, E_PVP_ENERGY, Track.PvP_NRG)
{
    public TSingleReward_PVPEnergy(int amount) : this(amount, false) { }
    public override bool isTrackable(InboxTray.Letter.eSource source) => IsDaily || source != InboxTray.Letter.eSource.evs;
}

/// <summary>Parts of creatures of a rank.</summary>
public abstract class TSingleReward_CreaturePart(int amount, Currency.eType currency, Track tracked) : CurrencyReward(amount, currency, tracked);

[Reward(creaturePart1)]
public sealed class TSingleReward_CreaturePart_1(int amount) : TSingleReward_CreaturePart(amount, E_CREATURE_PART_1_STAR, Track.Creature_Part_1);

[Reward(creaturePart2)]
public sealed class TSingleReward_CreaturePart_2(int amount) : TSingleReward_CreaturePart(amount, E_CREATURE_PART_2_STAR, Track.Creature_Part_2);

[Reward(creaturePart3)]
public sealed class TSingleReward_CreaturePart_3(int amount) : TSingleReward_CreaturePart(amount, E_CREATURE_PART_3_STAR, Track.Creature_Part_3);

[Reward(creaturePart4)]
public sealed class TSingleReward_CreaturePart_4(int amount) : TSingleReward_CreaturePart(amount, E_CREATURE_PART_4_STAR, Track.Creature_Part_4);

[Reward(creaturePartX)]
public sealed class TSingleReward_CreaturePart_X(int amount) : TSingleReward_CreaturePart(amount, E_CREATURE_PART_SPECIAL, Track.Creature_Part_Special);

/// <summary>Items that carry a creature to its next heroic star.</summary>
public abstract class TSingleReward_Heroic(int amount, Currency.eType currency, Track tracked) : CurrencyReward(amount, currency, tracked)
{
    protected override string DescriptionTID => "TID_HEROIC_ITEM_DESC";
}

[Reward(heroicHP, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicHP(int amount) : TSingleReward_Heroic(amount, E_HEROIC_HP, Track.heroicHP);

[Reward(heroicATK, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicATK(int amount) : TSingleReward_Heroic(amount, E_HEROIC_ATK, Track.heroicATK);

[Reward(heroicDEF, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicDEF(int amount) : TSingleReward_Heroic(amount, E_HEROIC_DEF, Track.heroicDEF);

[Reward(heroicSPD, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicSPD(int amount) : TSingleReward_Heroic(amount, E_HEROIC_SPD, Track.heroicSPD);

[Reward(heroicACC, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicACC(int amount) : TSingleReward_Heroic(amount, E_HEROIC_ACC, Track.heroicACC);

[Reward(heroicRES, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicRES(int amount) : TSingleReward_Heroic(amount, E_HEROIC_RES, Track.heroicRES);

[Reward(heroicCRIT_CHANCE, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicCRIT_CHANCE(int amount) : TSingleReward_Heroic(amount, E_HEROIC_CRIT_CHANCE, Track.heroicCRIT_CHANCE);

[Reward(heroicCRIT_DMG, "f000ff", "f000ff")]
public sealed class TSingleReward_HeroicCRIT_DMG(int amount) : TSingleReward_Heroic(amount, E_HEROIC_CRIT_DMG, Track.heroicCRIT_DMG);
