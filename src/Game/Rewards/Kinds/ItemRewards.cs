using static Stonewake.Game.Creatures.EvolveItemsManager.TEvolveItem.eSize;
using static Stonewake.Game.Creatures.EvolveItemsManager.TEvolveItem.eType;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using Track = Stonewake.Game.Tracking.TrackingStatesManager.eCurrency;

namespace Stonewake.Game.Rewards;

/// <summary>A good that is named by a sku.</summary>
public abstract class TSingleReward_Sku(int amount, string sku) : TSingleReward(amount)
{
    protected string mSku = sku;

    public string Sku => mSku;

    /// <summary>One reward for each thing that has an id of its own. What is only counted stays as it is.</summary>
    public IEnumerable<TSingleReward> Separate()
    {
        if (mAmount < 2 || Another() is null) return [this];
        var others = Enumerable.Range(1, mAmount - 1).Select(_ => Another()!).ToArray();
        mAmount = 1;
        return others.Prepend(this);
    }

    /// <summary>One more of the kind, or none if nobody tells them apart.</summary>
    protected virtual TSingleReward_Sku? Another() => null;

    protected override bool __joinReward(TSingleReward other) => ((TSingleReward_Sku)other).mSku == mSku && base.__joinReward(other);
}

/// <summary>Books with which creatures learn.</summary>
public abstract class BookReward(int amount, string name, string icon, Track tracked) : TSingleReward(amount)
{
    public override string TID => $"TID_{name}_{(mAmount == 1 ? "SINGULAR" : "PLURAL")}";
    public override string Icon => "UI/Assets/Evolution Items/" + icon;
    public override Track TrackCurrency => tracked;

    protected static EvolveItemsManager Items => EvolveItemsManager.Instance;
    protected abstract void Add(int amount);
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) => Add(mAmount);
    protected override void __spend() => Add(-mAmount);
}

[Reward(book, "ffc791", "ffc791")]
public sealed class TSingleReward_Book(int amount) : BookReward(amount, "BOOK", "book", Track.Book)
{
    protected override double Held => Items.ObtainedBook;
    protected override void Add(int amount) => Items.addBook(amount);
}

[Reward(lightBook, "ffc791", "ffc791")]
public sealed class TSingleReward_LightBook(int amount) : BookReward(amount, "LIGHT_BOOK", "bookLight", Track.LightBook)
{
    protected override double Held => Items.ObtainedLightBook;
    protected override void Add(int amount) => Items.addLightBook(amount);
}

[Reward(darkBook, "ffc791", "ffc791")]
public sealed class TSingleReward_DarkBook(int amount) : BookReward(amount, "DARK_BOOK", "bookDark", Track.DarkBook)
{
    protected override double Held => Items.ObtainedDarkBook;
    protected override void Add(int amount) => Items.addDarkBook(amount);
}

/// <summary>What a creature needs to evolve, of an element and a size.</summary>
[Reward(evolutionItem)]
public class TSingleReward_EvolutionItem(int amount, string sku) : TSingleReward_Sku(amount, sku)
{
    protected TSingleReward_EvolutionItem(int amount, EvolveItemsManager.TEvolveItem.eType element, EvolveItemsManager.TEvolveItem.eSize size) : this(amount,
        EvolveItemsManager.Instance.getSkuByTypeAndSize(element, size))
    { }

    private static EvolveItemsManager Items => EvolveItemsManager.Instance;
    private bool IsBig => Items.getSizeBySku(mSku) == E_BIG;
    private string Element => Items.getTypeBySku(mSku).ToString()[2..];

    public sealed override eRewardType Type => evolutionItem;
    public override string TID => $"TID_EVOLVE_ITEM_{Element}_{(IsBig ? "BIG" : "SMALL")}";
    public override string Icon => Items.getItem(mSku) is { } item ? $"UI/Assets/Evolution Items/{item.TypeStr}-{(IsBig ? "large" : "small")}" : "";
    public override Track TrackCurrency => TrackingStatesManager.getEvolutionItemCurrencyType(mSku);
    public override JsonObject Node => new() { ["type"] = "evolutionItem", ["sku"] = mSku, ["quantity"] = mAmount };

    /// <summary>"smallFireEvolutionItem".</summary>
    public override string CurrencyName => $"{(IsBig ? "big" : "small")}{Element[0]}{Element[1..].ToLowerInvariant()}EvolutionItem";

    public override eRewardType Word => strToEnum(CurrencyName);

    protected override double Held => Items.countObtainedItem(mSku);
    protected override TSingleReward __Cloned
    {
        get
        {
            var copy = new TSingleReward_EvolutionItem(mAmount, mSku);
            if (IsDaily) copy.setAsDaily(Days);
            return copy;
        }
    }

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        Items.addObtainedItem(mSku, mAmount);

    protected override void __spend() => Items.removeObtainedItem(mSku, mAmount);
}

[Reward(smallFireEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Fire(int amount) : TSingleReward_EvolutionItem(amount, E_FIRE, E_SMALL);

[Reward(smallWaterEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Water(int amount) : TSingleReward_EvolutionItem(amount, E_WATER, E_SMALL);

[Reward(smallAirEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Air(int amount) : TSingleReward_EvolutionItem(amount, E_AIR, E_SMALL);

[Reward(smallEarthEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Earth(int amount) : TSingleReward_EvolutionItem(amount, E_EARTH, E_SMALL);

[Reward(smallMateriaEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Materia(int amount) : TSingleReward_EvolutionItem(amount, E_MATERIA, E_SMALL);

[Reward(smallChimeraEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Chimera(int amount) : TSingleReward_EvolutionItem(amount, E_CHIMERA, E_SMALL);

[Reward(smallAnimaEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Anima(int amount) : TSingleReward_EvolutionItem(amount, E_ANIMA, E_SMALL);

[Reward(smallLightEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Light(int amount) : TSingleReward_EvolutionItem(amount, E_LIGHT, E_SMALL);

[Reward(smallDarkEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Small_Dark(int amount) : TSingleReward_EvolutionItem(amount, E_DARK, E_SMALL);

[Reward(bigFireEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Fire(int amount) : TSingleReward_EvolutionItem(amount, E_FIRE, E_BIG);

[Reward(bigWaterEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Water(int amount) : TSingleReward_EvolutionItem(amount, E_WATER, E_BIG);

[Reward(bigAirEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Air(int amount) : TSingleReward_EvolutionItem(amount, E_AIR, E_BIG);

[Reward(bigEarthEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Earth(int amount) : TSingleReward_EvolutionItem(amount, E_EARTH, E_BIG);

[Reward(bigMateriaEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Materia(int amount) : TSingleReward_EvolutionItem(amount, E_MATERIA, E_BIG);

[Reward(bigChimeraEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Chimera(int amount) : TSingleReward_EvolutionItem(amount, E_CHIMERA, E_BIG);

[Reward(bigAnimaEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Anima(int amount) : TSingleReward_EvolutionItem(amount, E_ANIMA, E_BIG);

[Reward(bigLightEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Light(int amount) : TSingleReward_EvolutionItem(amount, E_LIGHT, E_BIG);

[Reward(bigDarkEvolutionItem)]
public sealed class TSingleReward_EvolutionItem_Big_Dark(int amount) : TSingleReward_EvolutionItem(amount, E_DARK, E_BIG);

/// <summary>Opens chests.</summary>
public abstract class TSingleReward_Key(int amount, GatchaManager.eRewardSize size, Track tracked) : TSingleReward(amount)
{
    public GatchaManager.eRewardSize Size => size;
    public override string TID => GatchaManager.getKeysTID(size, mAmount == 1);
    public override string Icon => GatchaManager.getKeysImagePath(size);
    public override Track TrackCurrency => tracked;
    public override JsonObject Node => new() { ["quantity"] = mAmount, ["type"] = Type.ToString() };

    protected override double Held => GatchaManager.Instance.obtainedKeys(size);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        GatchaManager.Instance.addKey(size, mAmount);

    protected override void __spend() => GatchaManager.Instance.addKey(size, -mAmount);
}

[Reward(smallKey)]
public sealed class TSingleReward_Key_Small(int amount) : TSingleReward_Key(amount, GatchaManager.eRewardSize.E_SMALL, Track.Small_Key);

[Reward(mediumKey)]
public sealed class TSingleReward_Key_Medium(int amount) : TSingleReward_Key(amount, GatchaManager.eRewardSize.E_MEDIUM, Track.Medium_Key);

[Reward(bigKey)]
public sealed class TSingleReward_Key_Big(int amount) : TSingleReward_Key(amount, GatchaManager.eRewardSize.E_BIG, Track.Big_Key);

[Reward(darkKey)]
public sealed class TSingleReward_Key_Dark(int amount) : TSingleReward_Key(amount, GatchaManager.eRewardSize.E_DARK, Track.Dark_Key);

/// <summary>Gives creatures experience.</summary>
public abstract class TSingleReward_Potion(int amount, PotionsManager.eSize size, Track tracked) : TSingleReward(amount)
{
    private string Sku => PotionsManager.Instance.getSkuForSize(size);
    private string SizeName => size.ToString()[2..];

    public PotionsManager.eSize Size => size;
    public override string TID => $"TID_{SizeName}_POTION_{(mAmount == 1 ? "SINGULAR" : "PLURAL")}";
    public override string Icon => $"UI/Assets/Icons/potion-l{(int)size + 1}";
    public override Track TrackCurrency => tracked;
    public override JsonObject Node => new() { ["type"] = Type.ToString(), ["quantity"] = mAmount, ["size"] = SizeName.ToLowerInvariant() };

    protected override double Held => PotionsManager.Instance.countObtained(Sku);

    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) =>
        PotionsManager.Instance.addObtainedItem(Sku, mAmount);

    protected override void __spend() => PotionsManager.Instance.removeObtainedItem(Sku, mAmount);
}

[Reward(smallPotion, "00ce66", "d5ff62")]
public sealed class TSingleReward_Potion_Small(int amount) : TSingleReward_Potion(amount, PotionsManager.eSize.E_SMALL, Track.Small_Potion);

[Reward(mediumPotion, "ffc231", "ffe065")]
public sealed class TSingleReward_Potion_Medium(int amount) : TSingleReward_Potion(amount, PotionsManager.eSize.E_MEDIUM, Track.Medium_Potions);

[Reward(bigPotion, "f79dff", "ffe065")]
public sealed class TSingleReward_Potion_Big(int amount) : TSingleReward_Potion(amount, PotionsManager.eSize.E_BIG, Track.Big_Potion);

/// <summary>Gives the guild experience.</summary>
[Reward(guildPotion)]
public class TSingleReward_PotionGuild(int amount, string sku) : TSingleReward_Sku(amount, sku)
{
    private static GuildPotionsManager Potions => GuildPotionsManager.Instance;

    public sealed override eRewardType Type => guildPotion;
    public override eRewardType Word => strToEnum(Potions.get(mSku)?.Name ?? "");
    public override string TID => Potions.getTID(mSku, mAmount != 1);
    protected override string DescriptionTID => "TID_SHOP_ITEM_COCOA_DESC";
    public override string Icon => Potions.getIconForSku(mSku);
    public override Track TrackCurrency => Enum.TryParse<Track>(Potions.get(mSku)?.TrackingName, out var track) ? track : Track.Guild_Potion_01;
    public override JsonObject Node => new() { ["type"] = "guildPotion", ["sku"] = mSku, ["quantity"] = mAmount };

    protected override double Held => Potions.countObtainedPotions(mSku);
    protected override void __collect(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP) => Potions.add(mSku, mAmount);
    protected override void __spend() => Potions.remove(mSku, mAmount);
}

[Reward(smallGuildXpPotion)]
public sealed class TSingleReward_PotionGuild_Small(int amount)
    : TSingleReward_PotionGuild(amount, GuildPotionsManager.Instance.getSkuForGuildPotion("smallGuildXpPotion"));

[Reward(mediumGuildXpPotion)]
public sealed class TSingleReward_PotionGuild_Medium(int amount)
    : TSingleReward_PotionGuild(amount, GuildPotionsManager.Instance.getSkuForGuildPotion("mediumGuildXpPotion"));

[Reward(bigGuildXpPotion)]
public sealed class TSingleReward_PotionGuild_Big(int amount)
    : TSingleReward_PotionGuild(amount, GuildPotionsManager.Instance.getSkuForGuildPotion("bigGuildXpPotion"));

[Reward(epicGuildXpPotion)]
public sealed class TSingleReward_PotionGuild_Epic(int amount)
    : TSingleReward_PotionGuild(amount, GuildPotionsManager.Instance.getSkuForGuildPotion("epicGuildXpPotion"));

[Reward(legendaryGuildXpPotion)]
public sealed class TSingleReward_PotionGuild_Legendary(int amount)
    : TSingleReward_PotionGuild(amount, GuildPotionsManager.Instance.getSkuForGuildPotion("legendaryGuildXpPotion"));
