using System.Globalization;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using Track = Stonewake.Game.Tracking.TrackingStatesManager.eCurrency;

namespace Stonewake.Game.Rewards;

/// <summary>Creatures of one kind. One that has an id is a single creature.</summary>
[Reward(creature)]
public sealed class TSingleReward_Creature(int amount, string sku) : TSingleReward_Sku(amount, sku)
{
    public TSingleReward_Creature(string sku, int id) : this(1, sku) => ID = id;

    /// <summary>-1 until one is assigned.</summary>
    public int ID { get; private set; } = -1;

    private string IdText => ID.ToString(CultureInfo.InvariantCulture);

    public override string TID => CreatureManager.Instance.get(mSku)?.NameTID ?? "TID_CREATURE_PLURAL";
    public override string Icon => CreatureManager.Instance.get(mSku) is { } creature ? creature.PortraitPath : "";
    public override int CurrentAmount => 0;
    public override Track TrackCurrency => Track.Book;
    public override bool isTrackable(InboxTray.Letter.eSource source) => false;
    public override void diff() { }

    public override JsonObject Node
    {
        get
        {
            TakeId();
            return new() { ["type"] = "creature", ["sku"] = mSku, ["id"] = ID };
        }
    }

    protected override TSingleReward_Sku? Another() => new TSingleReward_Creature(1, mSku);

    protected override double Held => CreatureManager.Instance.countBaseObtained(mSku);

    protected override bool __joinReward(TSingleReward other) => ID == -1 && ((TSingleReward_Creature)other).ID == -1 && base.__joinReward(other);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP)
    {
        TakeId();
        CreatureManager.Instance.addCreature(IdText, mSku, true);
        MissionsManager.Instance.obtainCreature(IdText);
        if (BattleOf(where, source) is { } battle) MissionsManager.Instance.obtainCreatureDungeon(IdText, battle.DifficultyLevelSku);
    }

    protected override void __spend() => CreatureManager.Instance.removeCreature(IdText);

    protected override void __track(TrackingStatesManager.eWhere where, string sku)
    {
        for (var i = 0; i < mAmount; i++) TrackingStatesManager.Instance.TrackStwkMonsterSold(mSku, TrackingStatesManager.eNewCreature.Sold);
    }

    private void TakeId()
    {
        if (ID == -1) ID = PendingSummons.Instance.FreeId;
    }
}
