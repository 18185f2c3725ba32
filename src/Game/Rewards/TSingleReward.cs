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

    /// <summary>So much comes at least, where the amount says what may come. 0 if none of it has to.</summary>
    public int Least { get; set; }

    /// <summary>Spread over <see cref="Days"/> days; the server brings it through the inbox.</summary>
    public bool IsDaily => mIsDaily;
    public int Days => mDays;
    public bool ShowAsGolden { get; set; }

    public virtual eRewardType Type => RewardKinds.Of(GetType()).Type;

    /// <summary>The text id of the good's name.</summary>
    public abstract string TID { get; }

    /// <summary>What the good is for; empty where nobody says it.</summary>
    public virtual string Description => TranslationsManager.Instance.Has(DescriptionTID) ? TranslationsManager.Instance.get(DescriptionTID) : "";
    protected virtual string DescriptionTID => TID + "_DESC";

    /// <summary>How much of the good the player holds now.</summary>
    public virtual int CurrentAmount => (int)Held;
    public abstract TrackingStatesManager.eCurrency TrackCurrency { get; }
    public virtual Colour MainTintColor => RewardKinds.Of(GetType()).MainTint;
    public virtual Colour SecondaryTintColor => RewardKinds.Of(GetType()).SecondaryTint;

    /// <summary>The resource path of the icon; empty for goods that are drawn otherwise.</summary>
    public virtual string Icon => "";

    /// <summary>This reward in the text form of a pack; null for the kinds that it leaves out.</summary>
    public virtual JsonObject? Node => new() { ["type"] = Type.ToString(), ["quantity"] = mAmount };

    /// <summary>The word that formulas have for the good, without a sku behind it.</summary>
    public virtual eRewardType Word => Type;

    /// <summary>The name under which missions count the good.</summary>
    public virtual string CurrencyName => Type.ToString();

    public bool IsHeroic => Type is >= eRewardType.heroicHP and <= eRewardType.heroicCRIT_DMG;

    /// <summary>The good's name as it stands beside its amount.</summary>
    public string CountedName => __getTID();

    public string AmountTID => TranslationsManager.Instance.get("TID_AMOUNT_REWARD", Text(mAmount), __getTID());

    public TSingleReward Cloned
    {
        get
        {
            var copy = __Cloned;
            copy.ShowAsGolden = false;
            return copy;
        }
    }

    protected virtual TSingleReward __Cloned => (TSingleReward)MemberwiseClone();

    /// <summary>What the player has of the good.</summary>
    protected abstract double Held { get; }

    /// <summary>A full refill is granted at once even where others wait in the inbox.</summary>
    protected virtual bool IsFullRefill => false;

    public void setAsDaily(int days) => (mIsDaily, mDays) = (true, days);

    /// <summary>Takes over the other's amount if both are the same good; false leaves both as they are.</summary>
    public bool joinReward(TSingleReward? other) =>
        other is not null && other.Type == Type && other.mIsDaily == mIsDaily && (!mIsDaily || other.mDays == mDays) && __joinReward(other);

    /// <summary>Makes the amount what is still missing.</summary>
    public virtual void diff() => mAmount -= (int)Held;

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
        if (BattleOf(where, source) is { } battle)
            MissionsManager.Instance.obtainCurrencyDungeon(battle.DifficultyLevelSku, CurrencyName, mAmount);
        if (ComesByLetter(source)) return true;
        MissionsManager.Instance.obtainCurrency(CurrencyName, mAmount);
        __collect(where, source, excludeAvatarXP);
        return false;
    }

    /// <summary>The battle in which the good was won. What is sold, bought or opened beside its result was not.</summary>
    protected static Battle.Scenes.Scene? BattleOf(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source) =>
        source == InboxTray.Letter.eSource.btl && where != TrackingStatesManager.eWhere.Level_Up ? ScreenManager.getGameScene() : null;

    /// <summary>Daily goods, and energy that was not earned in a battle, wait in the inbox until the player wants them.</summary>
    public bool ComesByLetter(InboxTray.Letter.eSource source) =>
        mIsDaily || (Type is eRewardType.energy or eRewardType.pvpEnergy) && !IsFullRefill && SavesEnergy(source);

    /// <summary>The amount of a golden chance. The reward keeps its own.</summary>
    public int AmountWithGoldenMultiplier(float multiplier) => (int)MathF.Round(mAmount * multiplier, MidpointRounding.ToEven);

    public string translatedText() => mIsDaily ? __getDailyTID() : __getTID();

    public virtual bool isTrackable(InboxTray.Letter.eSource source) => true;

    protected virtual bool __joinReward(TSingleReward other)
    {
        mAmount += other.mAmount;
        return true;
    }

    protected virtual bool __hasEnough() => Held >= mAmount;
    protected abstract void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP);
    protected abstract void __spend();

    protected virtual void __track(TrackingStatesManager.eWhere where, string sku) =>
        TrackingStatesManager.Instance.TrackStwkEcoSpent(TrackCurrency, where, sku, (int)Held, (int)Held - mAmount);

    /// <summary>The good's name behind its amount.</summary>
    protected virtual string __getTID()
    {
        var texts = TranslationsManager.Instance;
        return texts.counted(mAmount != 1 && texts.Has(TID + "_PLURAL") ? TID + "_PLURAL" : TID, mAmount);
    }

    private string __getDailyTID() => mDays == 1
        ? TranslationsManager.Instance.get("TID_TRIGGERED_OFFER_ITEM_PER_DAY_ONE_DAY", Text(mAmount), __getTID())
        : TranslationsManager.Instance.get("TID_TRIGGERED_OFFER_ITEM_PER_DAY", Text(mAmount), __getTID(), Text(mDays));

    private static bool SavesEnergy(InboxTray.Letter.eSource source) => source
        is InboxTray.Letter.eSource.dmi or InboxTray.Letter.eSource.ach or InboxTray.Letter.eSource.evs
        or InboxTray.Letter.eSource.shp or InboxTray.Letter.eSource.qst or InboxTray.Letter.eSource.wst;

    private static string Text(int number) => UIUtils.formatWhole(number);
}
