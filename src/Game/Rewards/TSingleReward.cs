using Stonewake.Engine.Graphics;

namespace Stonewake.Game.Rewards;

/// <summary>An amount of one good: it can be granted, paid, tested and shown.</summary>
public abstract partial class TSingleReward(int amount)
{
    protected int mAmount = amount;
    private bool mIsDaily;
    private int mDays;

    public int Amount
    {
        get => mAmount;
        set => mAmount = value;
    }

    /// <summary>Spread over <see cref="Days"/> days; the server brings it through the inbox.</summary>
    public bool IsDaily => mIsDaily;
    public int Days => mDays;
    public bool ShowAsGolden { get; set; }

    public abstract eRewardType Type { get; }

    /// <summary>The text id of the good's name.</summary>
    public abstract string TID { get; }

    /// <summary>How much of the good the player holds now.</summary>
    public abstract int CurrentAmount { get; }
    public abstract TrackingStatesManager.eCurrency TrackCurrency { get; }
    public virtual Colour MainTintColor => Colour.White;
    public virtual Colour SecondaryTintColor => Colour.White;

    /// <summary>This reward in the text form of a pack; null for the kinds that it leaves out.</summary>
    public virtual JsonObject? Node => new() { ["type"] = Type.ToString(), ["quantity"] = mAmount };

    /// <summary>The name under which missions count the good.</summary>
    protected virtual string MissionName => Type.ToString();

    public TSingleReward Cloned
    {
        get
        {
            var copy = __Cloned;
            if (mIsDaily) copy.setAsDaily(mDays);
            return copy;
        }
    }

    protected virtual TSingleReward __Cloned => (TSingleReward)MemberwiseClone();

    public void setAsDaily(int days) => (mIsDaily, mDays) = (true, days);

    /// <summary>Takes over the other's amount if both are the same good; false leaves both as they are.</summary>
    public bool joinReward(TSingleReward? other)
    {
        if (other is null || other.Type != Type || other.mIsDaily != mIsDaily || mIsDaily && other.mDays != mDays) return false;
        return __joinReward(other);
    }

    /// <summary>Makes the amount what is still missing.</summary>
    public virtual void diff() => mAmount -= CurrentAmount;

    public bool hasEnough() => __hasEnough();

    public void spend(TrackingStatesManager.eWhere where, string sku)
    {
        if (!__hasEnough()) return;
        __track(where, sku);
        __spend();
    }

    public void track(TrackingStatesManager.eWhere where, string sku) => __track(where, sku);

    /// <summary>Grants the good. True if the server will bring it instead.</summary>
    public bool collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP)
    {
        if (mIsDaily) return true;
        __collect(where, source, excludeAvatarXP);
        return false;
    }

    /// <summary>The amount of a golden chance. The reward keeps its own.</summary>
    public int AmountWithGoldenMultiplier(float multiplier) => (int)MathF.Round(mAmount * multiplier, MidpointRounding.ToEven);

    public bool IsHeroic => Type is >= eRewardType.heroicHP and <= eRewardType.heroicCRIT_DMG;

    public virtual bool isTrackable(InboxTray.Letter.eSource source) => true;

    protected virtual bool __joinReward(TSingleReward other)
    {
        mAmount += other.mAmount;
        return true;
    }

    protected virtual bool __hasEnough() => CurrentAmount >= mAmount;
    protected abstract void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP);
    protected abstract void __spend();

    protected virtual void __track(TrackingStatesManager.eWhere where, string sku) =>
        TrackingStatesManager.Instance.TrackStwkEcoSpent(TrackCurrency, where, sku, CurrentAmount, CurrentAmount - mAmount);
}
