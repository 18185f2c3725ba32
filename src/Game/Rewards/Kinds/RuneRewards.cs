using Stonewake.Engine.Ui;
using Stonewake.Rules.Runes;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using Track = Stonewake.Game.Tracking.TrackingStatesManager.eCurrency;

namespace Stonewake.Game.Rewards;

/// <summary>A rune. It gets stats, seed and id when it is granted, unless the server has given them already, or is sold at once.</summary>
[Reward(rune)]
public sealed class TSingleReward_Rune(int amount, string sku) : TSingleReward_Sku(amount, sku)
{
    private const int SeedBound = 10_000_000;

    private List<(string Stat, float Value)>? mStatValues;
    private long mSeed = -1;

    public TSingleReward_Rune(int amount, string sku, bool generateStats) : this(amount, sku)
    {
        if (generateStats) __generateStats();
    }

    public TSingleReward_Rune(string sku, JsonNode? stats, int id = -1) : this(1, sku)
    {
        ID = id;
        ReadStats(stats);
    }

    public IReadOnlyList<(string Stat, float Value)>? Stats => mStatValues;

    /// <summary>-1 until the player owns it.</summary>
    public int ID { get; private set; } = -1;
    public bool AutoSell { get; set; }

    private static RuneManager Runes => RuneManager.Instance;
    private TRune? Definition => Runes.getRune(mSku);

    public override string TID => Definition is { } rune && Runes.getType(rune.TypeSku) is { } type
        ? (mAmount == 1 ? "PID_TYPE_GLYPH~" : "PID_TYPE_GLYPHS~") + type.Name
        : "";

    /// <summary>Of its set.</summary>
    protected override string DescriptionTID => Runes.getType(Definition?.TypeSku ?? "")?.Name + "_DESC";

    /// <summary>The amount and everything that tells the rune from others.</summary>
    public string TIDFULL
    {
        get
        {
            if (Definition is not { } rune || Runes.getType(rune.TypeSku) is not { } type
                || Runes.getShape(rune.ShapeSku) is not { } shape || Runes.getRarity(rune.RaritySku) is not { } rarity) return "";
            var texts = TranslationsManager.Instance;
            return texts.get("TID_AMOUNT_REWARD", mAmount.ToString(System.Globalization.CultureInfo.InvariantCulture),
                $"{texts.get(shape.NameTID)} {texts.get(rarity.Name)} {texts.get(type.Name)}");
        }
    }

    public override string Icon => Definition is { } rune && Runes.getType(rune.TypeSku) is { } type ? "UI/Assets/Icons/icon-glyph-" + type.IconName : "";
    public override int CurrentAmount => mAmount;

    /// <summary>The whole rune: its shape and rarity count as much as its set.</summary>
    public override void loadIconInGO(SceneObject target)
    {
        if (Definition is not { } rune) return;
        // The template's own picture would look out behind the stone.
        if (target.Get<ImageView>().Exists(out var picture)) picture.Sprite = null;
        rune.buildIcon(target, withLevel: false);
    }

    /// <summary>Lies behind the rune's own picture.</summary>
    public void loadIconShadowInGO(SceneObject target)
    {
        TRune.destroy(target);
        if (Runes.getShape(Definition?.ShapeSku ?? "") is { } shape) UIUtils.loadRawImageKeepingHeightAR(target, RunePicture.StonePath(shape));
        Reward.tint(target, new Colour(0, 0, 0, 0.5f));
    }

    public override Track TrackCurrency => Track.Pass_pts;
    public override Colour MainTintColor => Tint(main: true);
    public override Colour SecondaryTintColor => Tint(main: false);
    public override bool isTrackable(InboxTray.Letter.eSource source) => false;
    public override void diff() { }

    /// <summary>Writing a rune that has no stats yet rolls them, so that the text says what will be granted.</summary>
    public override JsonObject Node
    {
        get
        {
            var node = new JsonObject { ["type"] = "rune", ["sku"] = mSku };
            if (AutoSell) node["sold"] = true;
            else
            {
                if (ID == -1 && mStatValues is null) __generateStats();
                node["id"] = ID;
                node["seed"] = mSeed;
            }
            var stats = new JsonObject();
            foreach (var group in (mStatValues ?? []).GroupBy(stat => stat.Stat))
                stats[group.Key] = new JsonArray([.. group.Select(stat => JsonValue.Create((double)stat.Value))]);
            node["stats"] = stats;
            node["quantity"] = mAmount;
            return node;
        }
    }

    protected override double Held => Runes.countBaseObtained(mSku);
    protected override TSingleReward_Sku? Another() => new TSingleReward_Rune(1, mSku) { AutoSell = AutoSell };

    public static TSingleReward_Rune? fromNode(JsonNode? node)
    {
        if (node.Text("type") != "rune" || !node.Has("sku")) return null;
        var made = new TSingleReward_Rune(node.Int("quantity", 1), node.Text("sku"));
        if (node.Has("sold")) made.AutoSell = node.Flag("sold");
        else made.ID = node.Int("id", -1);
        if (node.Has("stats")) made.ReadStats(node.At("stats"));
        made.mSeed = node.Long("seed", -1);
        return made;
    }

    public void setSeed(long seed) => mSeed = seed;

    protected override TSingleReward __Cloned
    {
        get
        {
            var copy = (TSingleReward_Rune)base.__Cloned;
            copy.mStatValues = mStatValues is null ? null : [.. mStatValues];
            return copy;
        }
    }

    /// <summary>Runes that somebody owns stay apart.</summary>
    protected override bool __joinReward(TSingleReward other) => ID == -1 && ((TSingleReward_Rune)other).ID == -1 && base.__joinReward(other);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP)
    {
        if (AutoSell)
        {
            PlayerProfile.Instance.incCurrency(Currency.eType.E_SOFT, Runes.getSCPriceForSellingRune(mSku));
            Count(mSku, BattleOf(where, source));
            return;
        }
        if (ID == -1)
        {
            ID = IDManager.Instance.generateNewIDFromRealIDs(IDManager.eKeyType.E_RUNES);
            if (mStatValues is null) __generateStats();
        }
        var id = ID.ToString(System.Globalization.CultureInfo.InvariantCulture);
        Runes.addRune(id, mSku, mStatValues, isNew: true);
        if (Runes.Obtained.TryGetValue(id, out var owned)) owned.seed = mSeed;
        Count(id, BattleOf(where, source));
    }

    private static void Count(string key, Battle.Scenes.Scene? battle)
    {
        MissionsManager.Instance.obtainRune(key);
        if (battle is not null) MissionsManager.Instance.obtainRuneDungeon(key, battle.DifficultyLevelSku);
    }

    protected override void __spend() => Runes.removeRune(ID.ToString(System.Globalization.CultureInfo.InvariantCulture));

    protected override void __track(TrackingStatesManager.eWhere where, string sku)
    {
        var action = sku == nameof(TrackingStatesManager.eRuneAction.Destroy)
            ? TrackingStatesManager.eRuneAction.Destroy
            : TrackingStatesManager.eRuneAction.Sell;
        for (var i = 0; i < mAmount; i++)
            TrackingStatesManager.Instance.TrackStwkAction(ID.ToString(System.Globalization.CultureInfo.InvariantCulture), action);
    }

    /// <summary>One stat for each star, then the seed: the server may draw the same.</summary>
    private void __generateStats()
    {
        mStatValues = Definition is { } rune ? TRuneSecondaryStat.RollAll(Runes.SecondaryStats, rune.Stars, rune.RaritySku, RewardDice.Draw) : [];
        mSeed = RewardDice.Draw(SeedBound);
    }

    private void ReadStats(JsonNode? stats)
    {
        mStatValues = [];
        foreach (var (stat, values) in stats as JsonObject ?? [])
            foreach (var value in values as JsonArray ?? []) mStatValues.Add((stat, (float)value.AsNumber()));
    }

    private Colour Tint(bool main)
    {
        var (first, second) = Runes.getRarity(Definition?.RaritySku ?? "")?.SortingOrder switch
        {
            2 => ("ffbc65", "ffc791"),
            3 => ("ffe065", "ffc231"),
            4 => ("72f3ff", "41b5ff"),
            5 => ("f79dff", "d58fff"),
            _ => ("ffffff", "ffffff"),
        };
        Colour.TryParse(main ? first : second, out var colour);
        return colour;
    }
}

/// <summary>All runes of one rarity in a pack, for display. It grants nothing.</summary>
[Reward(multiRune, secondaryTint: "ffffff")]
public sealed class TSingleReward_MultiRune(string sku) : TSingleReward_Sku(1, sku)
{
    public override string TID =>
        RuneManager.Instance.getRarity(mSku) is { } rarity ? (mAmount == 1 ? "PID_TYPE_GLYPH~" : "PID_TYPE_GLYPHS~") + rarity.Name : "";

    public override string Icon => RuneManager.getMultiIconPath(mSku);
    public override int CurrentAmount => 0;
    public override Track TrackCurrency => Track.Pass_pts;
    public override JsonObject? Node => null;
    public override bool isTrackable(InboxTray.Letter.eSource source) => false;
    public override void diff() { }
    protected override double Held => 0;
    protected override bool __hasEnough() => true;
    protected override TSingleReward __Cloned => new TSingleReward_MultiRune(mSku) { Amount = mAmount };
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) { }
    protected override void __spend() { }
    protected override void __track(TrackingStatesManager.eWhere where, string sku) { }
}

/// <summary>Creature parts of any rank, for display. They grant nothing.</summary>
[Reward(creaturePartGeneric)]
public sealed class TSingleReward_CreaturePart_Generic(int amount) : TSingleReward(amount)
{
    public override string TID => mAmount == 1 ? "TID_CREATURE_PART_SINGULAR" : "TID_CREATURE_PART_PLURAL";
    public override string Icon => "UI/Assets/Currencies/creature-parts-generic";
    public override Track TrackCurrency => Track.Creature_Part_1;
    public override JsonObject? Node => null;
    public override void diff() { }

    protected override double Held =>
        Enumerable.Range((int)Currency.eType.E_CREATURE_PART_1_STAR, 5).Sum(part => (int)PlayerProfile.Instance.getCurrency((Currency.eType)part));

    protected override bool __hasEnough() => true;
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) { }
    protected override void __spend() { }
    protected override void __track(TrackingStatesManager.eWhere where, string sku) { }
}
