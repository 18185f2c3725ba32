using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using static Stonewake.Game.Summoning.GatchaManager.eJokerType;
using static Stonewake.Game.Summoning.GatchaManager.eRewardSize;
using Size = Stonewake.Game.Summoning.GatchaManager.eRewardSize;
using Track = Stonewake.Game.Tracking.TrackingStatesManager.eCurrency;

namespace Stonewake.Game.Rewards;

/// <summary>A summoning good. Its sku is that of the first good of its size in content.</summary>
public abstract class SingleReward_Gatcha(int amount, string sku, Track tracked) : TSingleReward(amount)
{
    public string Sku => sku;
    public override Track TrackCurrency => tracked;
    public override JsonObject Node => new() { ["type"] = Type.ToString(), ["quantity"] = mAmount, ["sku"] = sku };

    protected static GatchaManager Goods => GatchaManager.Instance;
}

/// <summary>Chests, stones and stone parts are held together.</summary>
public abstract class HeldGatchaReward(int amount, string sku, Track tracked) : SingleReward_Gatcha(amount, sku, tracked)
{
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        Goods.addGatcha(Sku, mAmount);

    protected override void __spend() => Goods.removeGatcha(Sku, mAmount);
}

public abstract class ChestReward(int amount, Size size, Track tracked) : HeldGatchaReward(amount, GatchaManager.Instance.getChestSku(size), tracked)
{
    public override string TID => GatchaManager.getGatchaChestTIDForSize(size, mAmount > (size == E_SMALL ? 1 : 0));
    protected override string DescriptionTID => $"TID_{GatchaManager.IdOf(size)}_CHEST_DESC2";
    public override string Icon => GatchaManager.getGatchaChestTextureForSku(Sku);
    protected override double Held => Goods.countObtainedChest(Sku);
}

public abstract class StoneReward(int amount, Size size, Track tracked) : HeldGatchaReward(amount, GatchaManager.Instance.getStoneSku(size), tracked)
{
    public override string TID => GatchaManager.getGatchaStoneTIDForSize(size, mAmount > 1);
    protected override string DescriptionTID => $"TID_{GatchaManager.IdOf(size)}_STONE_TITLE_DESC";
    public override string Icon => GatchaManager.getGatchaStoneTextureForSku(Sku);
    protected override double Held => Goods.countObtainedStone(Sku, checkNotElemental: false);
}

public abstract class StonePartReward(int amount, Size size, Track tracked) : HeldGatchaReward(amount, GatchaManager.Instance.getStonePartSku(size), tracked)
{
    public override string TID => GatchaManager.getGatchaStonePartTIDForSize(size);
    public override string Icon => GatchaManager.getGatchaStonePartTextureForSku(Sku);
    protected override double Held => Goods.countObtainedStonePart(Sku);
}

/// <summary>A stone that gives a creature of a fixed rank.</summary>
public abstract class JokerReward(int amount, GatchaManager.eJokerType type)
    : SingleReward_Gatcha(amount, GatchaManager.Instance.getJokerSku(type), Track.Jok01_Soulstone + (int)type)
{
    public override string TID => GatchaManager.getGatchaJokerTIDForType(type);
    public override string Description => new JokerGood(type).Content;
    public override string Icon => GatchaManager.getGatchaJokerTextureForSku(Sku);
    protected override double Held => Goods.getNumObtainedJoker(Sku);

    protected override void __collect(TrackingStatesManager.eWhere where,
        InboxTray.Letter.eSource source, bool excludeAvatarXP) => Goods.addJoker(Sku, mAmount);

    protected override void __spend() => Goods.removeJoker(Sku, mAmount);
}

public abstract class JokerPartReward(int amount, GatchaManager.eJokerType type)
    : SingleReward_Gatcha(amount, GatchaManager.Instance.getJokerPartSku(type), Track.Jok01_Soulstone_Part + (int)type)
{
    public override string TID => GatchaManager.getGatchaJokerPartTIDForType(type);
    protected override string DescriptionTID => "TID_JOKER_PART_GATCHA_FIND";
    public override string Icon => GatchaManager.getGatchaJokerPartTextureForSku(Sku);
    protected override double Held => Goods.getNumObtainedJokerPart(Sku);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        Goods.addJokerPart(Sku, mAmount);

    protected override void __spend() => Goods.removeJokerPart(Sku, mAmount);
}

/// <summary>A stone whose creature changes with the week or the month. Its parts are held under the stone's sku.</summary>
public abstract class ExclusiveReward(int amount, string currency, Track tracked)
    : SingleReward_Gatcha(amount, ExclusiveStonesManager.Instance.getSku(currency), tracked)
{
    public override string TID => ExclusiveStonesManager.Instance.getTID(currency, mAmount > 1);
    public override string Description => new ExclusiveGood(Sku, isPart: false).Content;
    public override string Icon => ExclusiveStonesManager.Instance.getExclusiveTextureForSku(Sku);
    protected override double Held => ExclusiveStonesManager.Instance.getObtainedExclusive(Sku);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        ExclusiveStonesManager.Instance.addObtainedExclusive(Sku, mAmount);

    protected override void __spend() => ExclusiveStonesManager.Instance.removeObtainedExclusive(Sku, mAmount);
}

public abstract class ExclusivePartReward(int amount, string currency, Track tracked)
    : SingleReward_Gatcha(amount, ExclusiveStonesManager.Instance.getSku(currency), tracked)
{
    public override string TID => ExclusiveStonesManager.Instance.getTIDPart(currency + "Part", mAmount > 1);
    protected override string DescriptionTID => "TID_EXCLUSIVE_STONE_PART_DESC";
    public override string Icon => ExclusiveStonesManager.Instance.getExclusivePartTextureForSku(Sku);
    protected override double Held => ExclusiveStonesManager.Instance.getObtainedExclusivePart(Sku);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        ExclusiveStonesManager.Instance.addObtainedExclusivePart(Sku, mAmount);

    protected override void __spend() => ExclusiveStonesManager.Instance.removeObtainedExclusivePart(Sku, mAmount);
}

[Reward(exclusiveStone, "ffc231", "ffc231")]
public sealed class TSingleReward_ExclusiveStone(int amount) : ExclusiveReward(amount, "exclusiveStone", Track.exclusiveStone);

[Reward(exclusiveStonePart, "ffc231", "ffc231")]
public sealed class TSingleReward_ExclusiveStonePart(int amount) : ExclusivePartReward(amount, "exclusiveStone", Track.exclusiveStonePart);

[Reward(heroOfTheMonthStone, "823bb9", "d74fdd")]
public sealed class TSingleReward_HeroOfTheMonthStone(int amount) : ExclusiveReward(amount, "heroOfTheMonthStone", Track.heroOfTheMonthStone);

[Reward(heroOfTheMonthStonePart, "ffc231", "ffc231")]
public sealed class TSingleReward_HeroOfTheMonthStonePart(int amount) : ExclusivePartReward(amount, "heroOfTheMonthStone", Track.heroOfTheMonthStonePart);

[Reward(allStarStone, "823bb9", "d74fdd")]
public sealed class TSingleReward_AllStarStone(int amount) : ExclusiveReward(amount, "allStarStone", Track.allStarStone);

[Reward(allStarStonePart, "ffc231", "ffc231")]
public sealed class TSingleReward_AllStarStonePart(int amount) : ExclusivePartReward(amount, "allStarStone", Track.allStarStonePart);

[Reward(smallGatchaChest, "ffc231", "ffc231")]
public sealed class TSingleReward_GatchaChest_Small(int amount) : ChestReward(amount, E_SMALL, Track.Small_Chest);

[Reward(mediumGatchaChest, "ffc231", "ffc231")]
public sealed class TSingleReward_GatchaChest_Medium(int amount) : ChestReward(amount, E_MEDIUM, Track.Medium_Chest);

[Reward(bigGatchaChest, "ffc231", "ffc231")]
public sealed class TSingleReward_GatchaChest_Big(int amount) : ChestReward(amount, E_BIG, Track.Large_Chest);

[Reward(darkGatchaChest, "ffc231", "ffc231")]
public sealed class TSingleReward_GatchaChest_Dark(int amount) : ChestReward(amount, E_DARK, Track.Dark_Chest);

[Reward(smallGatchaStone, "00ce66", "d5ff62")]
public sealed class TSingleReward_GatchaStone_Small(int amount) : StoneReward(amount, E_SMALL, Track.Small_Soulstone);

[Reward(mediumGatchaStone, "ffc231", "ffe065")]
public sealed class TSingleReward_GatchaStone_Medium(int amount) : StoneReward(amount, E_MEDIUM, Track.Medium_Soulstone);

[Reward(bigGatchaStone, "d58fff", "f79dff")]
public sealed class TSingleReward_GatchaStone_Big(int amount) : StoneReward(amount, E_BIG, Track.Large_Soulstone);

[Reward(airGatchaStone)]
public sealed class TSingleReward_GatchaStone_Air(int amount) : StoneReward(amount, E_AIR, Track.Air_Soulstone);

[Reward(fireGatchaStone)]
public sealed class TSingleReward_GatchaStone_Fire(int amount) : StoneReward(amount, E_FIRE, Track.Fire_Soulstone);

[Reward(waterGatchaStone)]
public sealed class TSingleReward_GatchaStone_Water(int amount) : StoneReward(amount, E_WATER, Track.Water_Soulstone);

[Reward(earthGatchaStone)]
public sealed class TSingleReward_GatchaStone_Earth(int amount) : StoneReward(amount, E_EARTH, Track.Earth_Soulstone);

[Reward(darkLightGatchaStone, "b508d2", "4b028c")]
public sealed class TSingleReward_GatchaStone_DarkLight(int amount) : StoneReward(amount, E_DARKLIGHT, Track.DarkLight_Soulstone);

[Reward(minorDarkLightGatchaStone, "b508d2", "4b028c")]
public sealed class TSingleReward_GatchaStone_MinorDarkLight(int amount) : StoneReward(amount, E_MINORDARKLIGHT, Track.MinorDarkLight_Soulstone);

[Reward(smallGatchaStonePart)]
public sealed class TSingleReward_GatchaStonePart_Small(int amount) : StonePartReward(amount, E_SMALL, Track.Small_Soulstone_Part);

[Reward(mediumGatchaStonePart)]
public sealed class TSingleReward_GatchaStonePart_Medium(int amount) : StonePartReward(amount, E_MEDIUM, Track.Medium_Soulstone_Part);

[Reward(bigGatchaStonePart)]
public sealed class TSingleReward_GatchaStonePart_Big(int amount) : StonePartReward(amount, E_BIG, Track.Large_Soulstone_Part);

[Reward(airGatchaStonePart)]
public sealed class TSingleReward_GatchaStonePart_Air(int amount) : StonePartReward(amount, E_AIR, Track.Air_Soulstone_Part);

[Reward(fireGatchaStonePart)]
public sealed class TSingleReward_GatchaStonePart_Fire(int amount) : StonePartReward(amount, E_FIRE, Track.Fire_Soulstone_Part);

[Reward(waterGatchaStonePart)]
public sealed class TSingleReward_GatchaStonePart_Water(int amount) : StonePartReward(amount, E_WATER, Track.Water_Soulstone_Part);

[Reward(earthGatchaStonePart)]
public sealed class TSingleReward_GatchaStonePart_Earth(int amount) : StonePartReward(amount, E_EARTH, Track.Earth_Soulstone_Part);

[Reward(darkLightGatchaStonePart, "ffdc71", "d4a848")]
public sealed class TSingleReward_GatchaStonePart_DarkLight(int amount) : StonePartReward(amount, E_DARKLIGHT, Track.DarkLight_Soulstone_Part);

[Reward(minorDarkLightGatchaStonePart, "ffdc71", "d4a848")]
public sealed class TSingleReward_GatchaStonePart_MinorDarkLight(int amount) : StonePartReward(amount, E_MINORDARKLIGHT, Track.MinorDarkLight_Soulstone_Part);

[Reward(firstJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_1st(int amount) : JokerReward(amount, E_1ST);

[Reward(secondJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_2nd(int amount) : JokerReward(amount, E_2ND);

[Reward(thirdJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_3rd(int amount) : JokerReward(amount, E_3RD);

[Reward(fourthJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_4th(int amount) : JokerReward(amount, E_4TH);

[Reward(fifthJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_5th(int amount) : JokerReward(amount, E_5TH);

[Reward(sixthJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_6th(int amount) : JokerReward(amount, E_6TH);

[Reward(seventhJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_7th(int amount) : JokerReward(amount, E_7TH);

[Reward(eighthJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_8th(int amount) : JokerReward(amount, E_8TH);

[Reward(ninthJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_9th(int amount) : JokerReward(amount, E_9TH);

[Reward(tenthJokerGatcha, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJoker_10th(int amount) : JokerReward(amount, E_10TH);

[Reward(firstJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_1st(int amount) : JokerPartReward(amount, E_1ST);

[Reward(secondJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_2nd(int amount) : JokerPartReward(amount, E_2ND);

[Reward(thirdJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_3rd(int amount) : JokerPartReward(amount, E_3RD);

[Reward(fourthJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_4th(int amount) : JokerPartReward(amount, E_4TH);

[Reward(fifthJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_5th(int amount) : JokerPartReward(amount, E_5TH);

[Reward(sixthJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_6th(int amount) : JokerPartReward(amount, E_6TH);

[Reward(seventhJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_7th(int amount) : JokerPartReward(amount, E_7TH);

[Reward(eighthJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_8th(int amount) : JokerPartReward(amount, E_8TH);

[Reward(ninthJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_9th(int amount) : JokerPartReward(amount, E_9TH);

[Reward(tenthJokerGatchaPart, "823bb9", "d74fdd")]
public sealed class TSingleReward_GatchaJokerPart_10th(int amount) : JokerPartReward(amount, E_10TH);
