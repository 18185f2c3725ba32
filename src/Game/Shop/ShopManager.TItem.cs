using System.Globalization;
using Stonewake.Rules.Shops;
using static Stonewake.Rules.Shops.TFrequency.eType;

namespace Stonewake.Game.Shop;

public sealed partial class ShopManager
{
    /// <summary>Something that can be bought.</summary>
    public sealed class TItem
    {
        /// <summary>What kind of card it has.</summary>
        public enum eType
        {
            E_HC_PACK, E_SC_PACK, E_LIMITED_OFFER, E_LIMITED_OFFER_GUILD, E_SPECIAL_OFFER, E_SPECIAL_PACK,
            E_STARTER_PACK, E_TICKET_PACK, E_CREATURE, E_CREATURE_EVENT, E_HEROIC, E_AMOUNT_PACK,
        }

        internal static readonly string[] TypeNames =
        [
            "hcPack", "scPack", "limitedOffer", "limitedOfferGuild", "specialOffer", "specialPack",
            "starterPack", "ticketPack", "creature", "creatureEvent", "heroic", "variableAmountPack",
        ];

        private readonly ShopItem row;

        private TItem(ShopItem row, eType type, Currency.eType currency) =>
            (this.row, Type, CurrencyType, ShopType) = (row, type, currency, getShopType(row.ShopType));

        /// <summary>None for a row that nobody sells, or of which nobody knows the kind or the currency.</summary>
        public static TItem? Make(ShopItem row) =>
            row.IsSold(DefinitionsManager.SharedInstance) && Array.IndexOf(TypeNames, row.UiType) is >= 0 and var type
                && Currency.nameStrToEnum(row.PriceType) is not Currency.eType.E_NONE and var currency
                ? new(row, (eType)type, currency)
                : null;

        public string Sku => row.Sku;
        public eType Type { get; }
        public EShopType ShopType { get; }
        public int Group => row.Tab;
        public bool ShowInShop => row.ShowInShop;
        public int GuildLevel => row.GuildLevel;
        public string Rewards => row.Goodies;
        public string TIDTitle => row.TidTitle;
        public string TIDDescription => row.TidDescription;
        public string TIDDescription2 => row.TidDescription2;
        public string TIDDescription3 => row.TidDescription3;
        public bool BestOffer => row.BestOffer;
        public float Discount => row.Discount;

        public Currency.eType CurrencyType { get; }
        public float Price => (float)row.Price;
        public string ContentCurrencyCode => row.Currency;

        // What the store says. 0 before it has said anything.
        public string CurrencyCode { get; set; } = "";
        public string CurrencySymbol { get; set; } = "";
        public float LocalizedPriceNoSymbol { get; set; }

        /// <summary>How often it can be bought before its limit holds.</summary>
        public int Amount => row.Amount;

        /// <summary>None for an item without a limit.</summary>
        public TFrequency? Frequency => row.Limit;

        public int AmountLeft => Frequency is null ? Amount : Math.Max(0, Amount - FreebiesManager.Instance.getAmountPurchasedShop(Sku));
        public bool IsAvailable => AmountLeft > 0;
        /// <summary>False for runes that would find no place.</summary>
        public bool HasRoom =>
            LimitationsManager.Instance.isFreeUnderLimit(0) || !RewardsParser.getRewards(Rewards, new RewardsParser.Option_All()).hasRuneRewards();

        public bool IsGift => Price == 0 && IsAvailable;

        /// <summary>Seconds until the limit begins anew.</summary>
        public double AvailableTime => Frequency is null ? 0 : (Frequency.EndFor(TimeUtils.NowServer) - TimeUtils.NowServer).TotalSeconds;

        /// <summary>The store is none, and says so with the currency that stands for tests.</summary>
        public bool IsPlayMoney => CurrencyType == Currency.eType.E_REAL && CurrencyCode == "XTS";

        /// <summary>The picture before its price. Real money has its signs in the price.</summary>
        public string PriceIcon => IsPlayMoney ? "UI/Assets/Currencies/play-money" : CurrencyType == Currency.eType.E_REAL ? "" : Currency.getTexture(CurrencyType);

        /// <summary>How often it can be bought, or that nothing real is paid for it.</summary>
        public string LimitText => Frequency switch
        {
            null => IsPlayMoney ? TranslationsManager.Instance.get("TID_STORE_TITLE") : "",
            { Type: E_WEEK, Amount: 1 } when Amount > 1 =>
                TranslationsManager.Instance.get("TID_SHOP_LIMITED_TIMES_A_WEEK", Amount.ToString(CultureInfo.InvariantCulture)),
            var limit => limit.AvailabilityToTextShop(),
        };

        public string Image => Layout("image") is { Length: > 0 } image ? "UI/Assets/Shop Art Resources/" + image : "";

        /// <summary>A detail of its card; empty if nothing is said about it.</summary>
        public string Layout(string name) =>
            row.LayoutConfig.Split(';').Select(static part => part.Split(':')).FirstOrDefault(part => part.Length == 2 && part[0] == name)?[1] ?? "";

        /// <summary>The creature that it brings, if that is what it is for.</summary>
        public CreatureData? Creature => RewardsParser.getRewards(Rewards, new RewardsParser.Option_All()).getRewardAt(0) is TSingleReward_Creature creature
            ? CreatureManager.Instance.getCloned(creature.Sku)
            : null;

        /// <summary>One of several creatures comes, and nobody can say which.</summary>
        public bool IsSurprise =>
            RewardsParser.getRewards(Rewards, new RewardsParser.Option_All()).Rewards.OfType<TSingleReward_Creature>().Skip(1).Any();

        /// <summary>What a button says that buys it.</summary>
        public string PriceText
        {
            get
            {
                var texts = TranslationsManager.Instance;
                if (CurrencyType != Currency.eType.E_REAL || !isShopReady()) return Price == 0 ? texts.get("TID_FREE") : UIUtils.formatMoney(Price);
                return LocalizedPriceNoSymbol == 0 ? texts.get("TID_FREE")
                    : IsPlayMoney ? UIUtils.formatMoney(LocalizedPriceNoSymbol)
                    : texts.translatePriceAndCurrency(UIUtils.formatMoney(LocalizedPriceNoSymbol), CurrencySymbol);
            }
        }

        /// <summary>The limit begins to count.</summary>
        public void setTimer()
        {
            if (Frequency is not null) FreebiesManager.Instance.setRemainingTimeShop(Sku, AvailableTime);
        }
    }
}

/// <summary>How a limit is told.</summary>
public static class FrequencyTexts
{
    /// <summary>In months.</summary>
    private const int LongerThanAnybodyWaits = 60;

    extension(TFrequency limit)
    {
        private int Days => limit.Type switch { E_DAY => limit.Amount, E_WEEK => 7 * limit.Amount, _ => 30 * limit.Amount };

        public long TimeStamp() => limit.Days * 86400L;

        public string ToText() => limit.Days == 1 ? Get("TID_SHOP_LIMITED_EVERY_DAY") : Get("TID_SHOP_LIMITED_EVERY_DAYS", limit.Days);

        public string AvailabilityToText()
        {
            var count = limit.Type == E_MONTH ? limit.Amount : limit.Days;
            var unit = Get((limit.Type == E_MONTH ? "TID_MONTH_" : "TID_DAY_") + (count == 1 ? "SINGULAR" : "PLURAL"));
            return count == 1
                ? TranslationsManager.Instance.get("TID_PVP_SHOP_LIMITED_SINGULAR", unit)
                : TranslationsManager.Instance.get("TID_PVP_SHOP_LIMITED_PLURAL", count.ToString(CultureInfo.InvariantCulture), unit);
        }

        public string AvailabilityToTextShop() => limit switch
        {
            { Type: E_MONTH, Amount: 1 } => Get("TID_SHOP_LIMITED_MONTH"),
            { Type: E_MONTH, Amount: >= LongerThanAnybodyWaits } => Get("TID_SHOP_LIMITED_ONCE"),
            { Type: E_MONTH } => limit.AvailabilityToText(),
            { Days: 1 } => Get("TID_SHOP_LIMITED_DAY"),
            // Seven days are a week, which ends on Sunday.
            { Days: 7 } => Get("TID_SHOP_LIMITED_DAYS_7"),
            _ => Get("TID_SHOP_LIMITED_DAYS", limit.Days),
        };
    }

    private static string Get(string tid) => TranslationsManager.Instance.get(tid);
    private static string Get(string tid, int number) => TranslationsManager.Instance.get(tid, number.ToString(CultureInfo.InvariantCulture));
}
