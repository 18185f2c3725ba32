using System.Globalization;
using Stonewake.Rules.Summoning;
using static Stonewake.Game.Summoning.GatchaManager;

namespace Stonewake.Game.Summoning;

/// <summary>One kind of thing at the Waking Ring: what the player has of it, what it costs, and how it is opened.</summary>
public abstract class SummonGood
{
    protected const string Chips = "Stones/NapChips";

    protected static GatchaManager Goods => GatchaManager.Instance;
    protected static NextRewardManager Rolled => NextRewardManager.Instance;

    public abstract ScreenGatchaListItem.eType Type { get; }
    public abstract string Sku { get; }
    public abstract int Held { get; }

    /// <summary>None for cards and guests.</summary>
    public virtual eRewardSize? GoodSize => null;

    /// <summary>Parts that make a whole one.</summary>
    public virtual int Needed => 1;

    /// <summary>Below it the path of a picture.</summary>
    public abstract string Picture { get; }
    public abstract string NameTID { get; }
    public virtual string DescriptionTID => "";

    /// <summary>Who or what may be in it, in a sentence.</summary>
    public virtual string Content => TranslationsManager.Instance.get(DescriptionTID.Replace("DESC1", "DESC2"));

    /// <summary>The player keeps what is not opened at present.</summary>
    public virtual bool IsInUse => true;

    /// <summary>What can be done with it now.</summary>
    public virtual string TitleTID => Available > 0 ? "TID_OPEN_SOULSTONE_GATCHA_TITLE" : "TID_OPEN_SOULSTONE_GATCHA_TITLE_FIND";

    /// <summary>How, or where more of it comes from.</summary>
    public virtual string HintTID => Available > 0 ? "TID_OPEN_SOULSTONE_GATCHA_DESC" : FindTID;

    /// <summary>Paths of a picture of what is in it, and of where more comes from. Trunks have room for neither.</summary>
    public virtual string ContentPicture => JokerRewardImagePath;
    public virtual string PlacesPicture => JokerPlacesImagePath;

    /// <summary>Why there is nothing to open.</summary>
    public virtual string Missing => Held < Needed && Needed > 1 ? MissingParts : "";

    protected string MissingParts => TranslationsManager.Instance.get("TID_OPEN_SOULSTONE_PARTS_NEEDED", UIUtils.formatWhole(Needed));

    public virtual string NextInTID => "TID_OPEN_SOULSTONE_NEXT_IN";

    protected virtual string FindTID => "";

    /// <summary>Battles behind the Velvet Curtain give its parts.</summary>
    public virtual bool IsFromCurtain => false;

    /// <summary>The ranks that it may hold, and how likely each is, from rank 1 on.</summary>
    public virtual IReadOnlyList<double> Chances => [];

    /// <summary>So many in a row bring at least one with so many stars. None where luck alone decides.</summary>
    public virtual (int InARow, int Stars)? Certain => null;

    /// <summary>What may be in it, where stars don't say enough: an id of some lines.</summary>
    public virtual string ContentTID => "";

    /// <summary>What lies beside that: the goods of each further place with their chances.</summary>
    public virtual IEnumerable<IEnumerable<(string Name, double Chance)>> More => [];

    /// <summary>Everybody who may be in it, if that changes with the calendar.</summary>
    public virtual IReadOnlyList<string> Guests => [];

    /// <summary>Its model, below "Scene/Objects/"; its size there.</summary>
    public virtual (string Path, float Size) Model => ("Stones/Napstone", 1);

    /// <summary>What lies there as long as it isn't opened, if that is only parts of it.</summary>
    public virtual string? Pieces => null;

    /// <summary>Stars of the creatures that nobody wonders about.</summary>
    public virtual int UsualRank => 2;

    /// <summary>How the player opens it.</summary>
    public virtual string OpenTID => "TID_OPEN_FREE";

    /// <summary>The ramp in whose colour its parts are seen.</summary>
    public virtual string Paint => "cream";

    /// <summary>The server has said what is in the next one.</summary>
    public abstract bool HasNextReward { get; }

    /// <summary>Once a day, or after some hours.</summary>
    public virtual FreebiesManager.eType? Freebie => null;
    public bool IsFree => Freebie is { } kind && FreebiesManager.Instance.isFree(kind);
    public long FreeIn => Freebie is { } kind ? FreebiesManager.Instance.getRemainingTime(kind) : 0;

    public int Available => Held / Math.Max(1, Needed) + (IsFree ? 1 : 0);
    public virtual Currency.TCurrency? Price => null;

    /// <summary>What opens a trunk that the player doesn't own.</summary>
    public virtual IReadOnlyDictionary<eRewardSize, int> Keys => new Dictionary<eRewardSize, int>();
    public bool HasKeys => Keys.Count > 0 && Keys.All(static key => Goods.obtainedKeys(key.Key) >= key.Value);

    /// <summary>What the player has is opened before the free one, and that before keys are used up.</summary>
    public eOpenType NextOpening => Held >= Needed ? eOpenType.E_NONE : IsFree ? eOpenType.E_FREE : eOpenType.E_PAID;

    /// <param name="done">Gets the creature's sku, or a pack as text.</param>
    public abstract void Open(eOpenType open, Action<string> done);

    /// <summary>Who sleeps in the first stone of all is no surprise.</summary>
    protected static bool IsFirst(eRewardSize size) => !TutorialManager.Instance.IsMainTutorialComplete() && Rolled.existsRewardForTutorialStone(size);

    protected static IReadOnlyList<double> ReadChances(string sku) =>
        DefinitionsManager.SharedInstance.GetDefinition(sku) is { } row
            ? [.. Enumerable.Range(1, 4).Select(rank => row.GetAsDouble("chanceRank" + rank.ToString(CultureInfo.InvariantCulture)))]
            : [];
}

public class StoneGood(eRewardSize size) : SummonGood
{
    protected eRewardSize Size => size;
    public override eRewardSize? GoodSize => size;
    public override ScreenGatchaListItem.eType Type => ScreenGatchaListItem.eType.E_STONE;
    public override string Sku => Goods.getStoneSku(size);
    public override int Held => Goods.countObtainedStone(Sku, false);
    public override string Picture => getGatchaStoneTextureForSku(Sku);
    public override string NameTID => getGatchaStoneTIDForSize(size, plural: false);
    public override string DescriptionTID => $"TID_{IdOf(size)}_STONE_DESC1";
    public override string ContentPicture => getStoneRewardImagePath(size);
    public override string PlacesPicture => getStonePlacesImagePath(size);
    protected override string FindTID => "TID_OPEN_SOULSTONE_GATCHA_FIND_" + size.ToString()[2..];

    public override string Missing => Available > 0 || Freebie is not null || Price is not null ? ""
        : Needed > 1 ? MissingParts
        : TranslationsManager.Instance.get(size switch
        {
            eRewardSize.E_DARKLIGHT => "TID_OPEN_SOULSTONE_NEEDED_DARKLIGHT",
            eRewardSize.E_MINORDARKLIGHT => "TID_OPEN_SOULSTONE_NEEDED_MINORDARKLIGHT",
            >= eRewardSize.E_FIRE and <= eRewardSize.E_AIR => "TID_OPEN_ELEMENTAL_SOULSTONE_NEEDED",
            _ => "TID_OPEN_SOULSTONE_NEEDED",
        });

    public override IReadOnlyList<double> Chances => ReadChances(Goods.getStoneSku(size));

    public override (int InARow, int Stars)? Certain =>
        TProbabilityModifier.Certain(DefinitionsManager.SharedInstance.Table<TProbabilityModifier>(), size.ToString()[2..].ToLowerInvariant(), Chances);

    public override (string Path, float Size) Model => (Goods.getStone(Goods.getStoneSku(size))?.Prefab ?? base.Model.Path, size switch
    {
        eRewardSize.E_SMALL => 0.85f,
        eRewardSize.E_BIG or eRewardSize.E_DARKLIGHT or eRewardSize.E_MINORDARKLIGHT => 1.08f,
        _ => 1.05f
    });

    public override int UsualRank => size switch { eRewardSize.E_SMALL or eRewardSize.E_MINORDARKLIGHT => 1, eRewardSize.E_BIG or eRewardSize.E_DARK => 0, _ => 2 };

    public override string Paint => size switch
    {
        eRewardSize.E_SMALL => "common",
        eRewardSize.E_MEDIUM => "rare",
        eRewardSize.E_BIG => "epic",
        eRewardSize.E_MINORDARKLIGHT => "dark",
        eRewardSize.E_DARKLIGHT => "light",
        _ => size.ToString()[2..].ToLowerInvariant(),
    };
    public override bool HasNextReward => Rolled.existsRewardForStone(size);
    public override FreebiesManager.eType? Freebie => size == eRewardSize.E_SMALL ? FreebiesManager.eType.E_GATCHA_STONE : null;

    public override Currency.TCurrency? Price
    {
        get
        {
            double price = 0;
            var currency = Currency.eType.E_HARD;
            Goods.getStonePrice(size, ref price, ref currency);
            // The free one is had by waiting, and bought in the shop.
            return price > 0 && Freebie is null ? new Currency.TCurrency(currency, price) : null;
        }
    }

    public override void Open(eOpenType open, Action<string> done) => ManagerGameFlow.getThis().addActionGatchaStone(Sku, open, false, IsFirst(size), done);
}

public sealed class StonePartGood(eRewardSize size) : StoneGood(size)
{
    public override ScreenGatchaListItem.eType Type => ScreenGatchaListItem.eType.E_STONE_PART;
    public override string Sku => Goods.getStonePartSku(Size);

    /// <summary>Chips of a stone that is out of use make nothing.</summary>
    public override bool IsInUse => Goods.getStoneSku(Size).Length > 0;
    public override string TitleTID => IsInUse ? base.TitleTID : "TID_OPEN_JOKER_PART_GATCHA_DISABLED_TITLE";
    public override string HintTID => IsInUse ? base.HintTID : FindTID;
    public override (int InARow, int Stars)? Certain => IsInUse ? base.Certain : null;
    public override int Held => Goods.countObtainedStonePart(Sku);
    public override int Needed => Goods.getStonePartPrice(Size);
    public override string Pieces => Chips;
    public override string Picture => getGatchaStonePartTextureForSku(Sku);
    public override string NameTID => getGatchaStonePartTIDForSize(Size);
    public override FreebiesManager.eType? Freebie => null;
    public override Currency.TCurrency? Price => null;
    public override void Open(eOpenType open, Action<string> done) => ManagerGameFlow.getThis().addActionGatchaStone(Sku, open, true, IsFirst(Size), done);
}

public sealed class ChestGood(eRewardSize size) : SummonGood
{
    public override eRewardSize? GoodSize => size;
    public override ScreenGatchaListItem.eType Type => ScreenGatchaListItem.eType.E_CHEST;
    public override string Sku => Goods.getChestSku(size);
    public override int Held => Goods.countObtainedChest(Sku);
    public override string Picture => getGatchaChestTextureForSku(Sku);
    public override string NameTID => getGatchaChestTIDForSize(size, plural: false);
    public override string DescriptionTID => $"TID_{IdOf(size)}_CHEST_DESC1";
    public override string TitleTID => Available > 0 ? "TID_OPEN_CHEST_GATCHA_TITLE" : HasKeys ? "TID_OPEN_CHEST_GATCHA_REWARDS" : "TID_OPEN_CHEST_GATCHA_TITLE_FIND";
    public override string HintTID => Available > 0 || HasKeys && !More.Any() ? "TID_OPEN_CHEST_GATCHA_DESC" : HasKeys ? "TID_OPEN_CHEST_GATCHA_TITLE_REWARDS" : FindTID;
    public override string Missing => Available > 0 || HasKeys ? "" : TranslationsManager.Instance.get("TID_OPEN_CHEST_GATCHA_TITLE_FIND");
    public override string NextInTID => "TID_OPEN_CHEST_NEXT_IN";
    public override string ContentPicture => "";
    public override string PlacesPicture => "";
    protected override string FindTID => size == eRewardSize.E_DARK ? "TID_OPEN_CHEST_GATCHA_FIND_DARK" : "TID_OPEN_CHEST_GATCHA_FIND";

    public override (string Path, float Size) Model => (Goods.getChest(Sku)?.Prefab ?? base.Model.Path, 0.85f);

    public override string OpenTID => "TID_OPEN";
    public override string ContentTID => $"TID_OPEN_RATES_{IdOf(size)}_CHEST";

    public override IEnumerable<IEnumerable<(string Name, double Chance)>> More => Rows is not { Length: > 0 } rows ? [] :
        from place in Enumerable.Range(0, rows.Max(static row => row.Reward.Count))
        let goods = rows.Where(row => row.Reward.ElementAtOrDefault(place) is { Length: > 0 })
            .Select(row => (Formula: row.Reward[place], Chance: row.Proba[place]))
            .ToArray()
        where Array.TrueForAll(goods, static good => !good.Formula.StartsWith("rune", StringComparison.Ordinal))
        select goods.Select(static good => (NameOf(good.Formula), good.Chance));

    private TChestReward[] Rows => size switch
    {
        eRewardSize.E_SMALL => [.. DefinitionsManager.SharedInstance.Table<SmallTrunk>()],
        eRewardSize.E_MEDIUM => [.. DefinitionsManager.SharedInstance.Table<MediumTrunk>()],
        eRewardSize.E_BIG => [.. DefinitionsManager.SharedInstance.Table<BigTrunk>()],
        _ => [],
    };

    /// <summary>Of which element things for new shapes are is a surprise.</summary>
    private static string NameOf(string formula) => formula.StartsWith("evolutionItemPattern", StringComparison.Ordinal)
        ? TranslationsManager.Instance.get(EvolveItemsManager.Instance.getTIDBySize(EvolveItemsManager.TEvolveItem.eSize.E_SMALL, plural: true))
        : RewardsParser.getRewards(formula, new RewardsParser.Option_All()).getRewardAt(0)?.AmountTID ?? "";

    public override bool HasNextReward => Rolled.existsRewardForChest(size);
    public override FreebiesManager.eType? Freebie => size == eRewardSize.E_SMALL ? FreebiesManager.eType.E_GATCHA_CHEST : null;
    public override IReadOnlyDictionary<eRewardSize, int> Keys => Goods.getChestPrice(size);

    public override void Open(eOpenType open, Action<string> done) =>
        ManagerGameFlow.getThis().addActionGatchaChest(Sku, open, pack => done(pack?.ToText() ?? ""));
}

public class JokerGood(eJokerType rank) : SummonGood
{
    protected eJokerType Rank => rank;
    public override bool IsInUse => Goods.getJoker(Sku) is { Enabled: true };
    public override ScreenGatchaListItem.eType Type => ScreenGatchaListItem.eType.E_JOKER;
    public override string Sku => Goods.getJokerSku(rank);
    public override int Held => Goods.getNumObtainedJoker(Sku);
    public override string Picture => getGatchaJokerTextureForSku(Sku);
    public override string NameTID => getGatchaJokerTIDForType(rank);
    public override string DescriptionTID => $"TID_JOKER_{(int)rank + 1}_DESC1";

    public override string TitleTID => !IsInUse ? "TID_OPEN_JOKER_PART_GATCHA_DISABLED_TITLE"
        : Available > 0 ? "TID_OPEN_JOKER_GATCHA_TITLE"
        : "TID_JOKER_GATCHA_TITLE_FIND";

    public override string HintTID => IsInUse ? base.HintTID : "TID_OPEN_JOKER_GATCHA_DISABLED";
    protected override string FindTID => "TID_JOKER_GATCHA_FIND";
    public override (string Path, float Size) Model => (Goods.getJoker(Sku)?.Prefab ?? base.Model.Path, 0.8f);
    public override IReadOnlyList<double> Chances => ReadChances(Sku);
    public override bool HasNextReward => Rolled.existsRewardForJoker(rank);

    public override Currency.TCurrency? Price => Goods.getJokerPrice(rank) is { Amount: > 0 } price
        ? new Currency.TCurrency(Currency.RewardTypeToCurrencyTypeEnums(price.Type), price.Amount)
        : null;

    public override string Content
    {
        get
        {
            int[] stars = [.. Chances.Index().Where(static rank => rank.Item > 0).Select(static rank => rank.Index + 1)];
            if (stars.Length == 0) return "";
            var (low, high) = (stars[0], stars[^1]);
            var form = low == 1 ? "SINGULAR" : "PLURAL";
            var tid = low == high ? "TID_JOKER_DESC2_1_PARAM_" + form
                : high - low + 1 == stars.Length ? "TID_JOKER_PART_DESC2_2_PARAM_" + form
                : "TID_JOKER_DESC2_GENERAL";
            return TranslationsManager.Instance.get(tid, low.ToString(CultureInfo.InvariantCulture), high.ToString(CultureInfo.InvariantCulture));
        }
    }

    public override void Open(eOpenType open, Action<string> done) => ManagerGameFlow.getThis().addActionGatchaJoker(Sku, open, false, done);
}

public sealed class JokerPartGood(eJokerType rank) : JokerGood(rank)
{
    public override ScreenGatchaListItem.eType Type => ScreenGatchaListItem.eType.E_JOKER_PART;
    public override int Held => Goods.getNumObtainedJokerPart(Sku);
    public override int Needed => Goods.getJokerPartPrice(Rank);
    public override string Pieces => "Cards/CardCorners";
    public override Currency.TCurrency? Price => null;
    public override string Picture => getGatchaJokerPartTextureForSku(Sku);
    public override string NameTID => getGatchaJokerPartTIDForType(Rank);

    public override string TitleTID => !IsInUse ? base.TitleTID
        : Available > 0 ? "TID_OPEN_JOKER_PART_GATCHA_TITLE"
        : "TID_JOKER_PART_GATCHA_TITLE_FIND";

    public override string HintTID => IsInUse ? base.HintTID : "TID_OPEN_JOKER_PART_GATCHA_DISABLED";
    protected override string FindTID => "TID_JOKER_PART_GATCHA_FIND";
    public override void Open(eOpenType open, Action<string> done) => ManagerGameFlow.getThis().addActionGatchaJoker(Sku, open, true, done);
}

public sealed class ExclusiveGood(string sku, bool isPart) : SummonGood
{
    private static ExclusiveStonesManager Stones => ExclusiveStonesManager.Instance;

    public override ScreenGatchaListItem.eType Type =>
        isPart ? ScreenGatchaListItem.eType.E_EXCLUSIVE_STONE_PART : ScreenGatchaListItem.eType.E_EXCLUSIVE_STONE;

    public override string Sku => sku;
    public override int Held => isPart ? Stones.getObtainedExclusivePart(sku) : Stones.getObtainedExclusive(sku);
    public override int Needed => isPart ? Stones.get(sku)?.PricePart ?? 1 : 1;
    public override string? Pieces => isPart ? Chips : null;
    public override string Picture => isPart ? Stones.getExclusivePartTextureForSku(sku) : Stones.getExclusiveTextureForSku(sku);
    public override (string Path, float Size) Model => (Stones.get(sku)?.Prefab ?? base.Model.Path, 1);
    public override string NameTID => (isPart ? Stones.get(sku)?.TidPluralFragment : Stones.get(sku)?.TidSingularStone) ?? "";

    /// <summary>The guests themselves stand in place of the first sentence.</summary>
    public override string Content => TranslationsManager.Instance.get(!IsFromCurtain ? "TID_ALLSTAR_UI_DESC1"
        : Stones.getDropTypeForStone(sku) == IDrop.eDropType.E_WEEKLY ? "TID_EXCLUSIVE_UI_DESC1"
        : "TID_HEROMONTH_UI_DESC1");

    public override string ContentTID => "TID_EXCLUSIVE_UI_DESC2";

    protected override string FindTID => IsFromCurtain ? "TID_EXCLUSIVE_GATCHA_FIND" : "TID_OLD_FRIENDS_FIND";
    public override string Paint => Stones.getDropTypeForStone(sku) == IDrop.eDropType.E_WEEKLY ? "ember" : IsFromCurtain ? "gold" : "plum";
    public override bool IsFromCurtain => Stones.get(sku) is { Currency: not "allStarStone" };
    public override IReadOnlyList<double> Chances => ReadChances(sku);
    public override IReadOnlyList<string> Guests => Stones.getDrop(sku, 0)?.Content ?? [];
    public override bool HasNextReward => Stones.getNextCreatureSkuAsReward(sku).Length > 0;
    public override void Open(eOpenType open, Action<string> done) => ManagerGameFlow.getThis().addActionGatchaExclussiveOpen(done, sku, isPart);
}
