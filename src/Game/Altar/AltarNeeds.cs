using static Stonewake.Game.Altar.ScreenGodAltar;

namespace Stonewake.Game.Altar;

/// <summary>What the rites ask for, and whether the player has it.</summary>
public static class AltarNeeds
{
    /// <summary>The last rank with levels, and the last heroic star.</summary>
    public const int Highest = RankManager.INFINITE_RANK_MIN - 1;

    /// <summary>"1,250", as this language writes it.</summary>
    internal static string Write(double number) => UIUtils.formatWhole(number);

    /// <summary>What a lesson takes besides money.</summary>
    public static void PayLesson(CreatureData creature, IEnumerable<string> helpers)
    {
        foreach (var helper in helpers)
        {
            TrackingStatesManager.Instance.TrackStwkMonster(helper, TrackingStatesManager.eNewCreature.Discard, "");
            CreatureManager.Instance.removeCreature(helper);
        }
        Take(CurrenciesManager.Instance.LessonPrice(creature.Element), TrackingStatesManager.eWhere.Skill_Up, creature.Sku);
    }

    /// <summary>Things and books; the money is paid by then.</summary>
    public static void Take(TEvolveItemPattern price, TrackingStatesManager.eWhere where, string creatureSku)
    {
        foreach (var need in AltarNeed.Of(price))
        {
            need.Good!.Amount = need.Needed;
            need.Good.spend(where, creatureSku);
        }
    }

    /// <summary>Favourites stay, and so do those who are away or belong to a team of the arena.</summary>
    private static bool MayGo(CreatureData creature) => !creature.IsFavorite && !creature.IsAway && !PVPManager.IsPVPCreature(creature.ID);

    private static string WhereIs(CreatureData creature) => ManagerQuests.getThis().isOnMission(creature.ID)
        ? Whereabouts.Tell(creature.ID)
        : TranslationsManager.Instance.get("TID_LAND_EXPEDITIONS_START_FEEDBACK5");

    extension(CurrenciesManager currencies)
    {
        public int getSkillUpSC(string element) => currencies.LessonPrice(element).SC;
        public int getSkillUpBooks(string element) => currencies.LessonPrice(element).Books;
        public int getSkillUpLightBooks(string element) => currencies.LessonPrice(element).LightBooks;
        public int getSkillUpDarkBooks(string element) => currencies.LessonPrice(element).DarkBooks;

        /// <summary>For another try at a change of shape.</summary>
        public TSingleReward? RerollPrice(string element) =>
            RewardsParser.getRewards(currencies.getReRollPrice(element), new RewardsParser.Option_All()) is { Count: 1 } price ? price.getRewardAt(0) : null;

        public TEvolveItemPattern LessonPrice(string element) => new(currencies.getSkillUpPrice(element));
    }

    extension(CreatureData creature)
    {
        /// <summary>Who is away neither helps nor changes.</summary>
        public bool IsAway => Whereabouts.IsAway(creature.ID);

        /// <summary>Helpers for the next star. From the highest one on, one of its own kind does.</summary>
        public int HelpersForRankUp => creature.Rank < Highest ? creature.Rank : 1;

        /// <summary>Who can really help; numbers, badges and buttons all count them.</summary>
        public IEnumerable<CreatureData> HelpersFor(eAction action)
        {
            var creatures = CreatureManager.Instance;
            var own = creatures.Obtained.items().Where(other => other.ID != creature.ID && MayGo(other));
            switch (action)
            {
                case eAction.E_RANK_UP when creature.Rank < Highest: return own.Where(other => other.Rank == creature.Rank);
                case eAction.E_RANK_UP:
                    var line = creatures.LineOf(creature.Sku);
                    return own.Where(other => other.Rank >= Highest && line.Contains(other.Sku));
                case eAction.E_SKILL_UP: return own.Where(other => other.Element == creature.Element);
                case eAction.E_HEROIC:
                    var usable = creatures.getHeroicData(creature.ID).Usable.Union(creatures.getHeroicSpider(creature.ID).Usable).ToHashSet();
                    return own.Where(other => usable.Contains(other.ID));
                default: return [];
            }
        }

        public int CountForRankUp => creature.HelpersFor(eAction.E_RANK_UP).Count();
        public int HelpersForSkillUp => CurrenciesManager.Instance.getCreaturesForSkillUp(creature.Element);
        public int CountForSkillUp => creature.HelpersFor(eAction.E_SKILL_UP).Count();
        public bool HasSkillUpBooks => CurrenciesManager.Instance.LessonPrice(creature.Element).AreItemsHeld();

        /// <summary>Those that have come far enough for the next heroic star.</summary>
        public int CountForHeroic => creature.HelpersFor(eAction.E_HEROIC).Count();

        public double HeroicItems => HeroicStarsManager.Instance.getAvailableItemsToUse(creature)
            .Sum(static item => PlayerProfile.Instance.getCurrency(Currency.RewardTypeToCurrencyTypeEnums(item)));

        public bool HasLastHeroicStar => creature.HeroicRank >= Highest;

        /// <summary>Nothing more can come of this rite.</summary>
        public bool IsAtMost(eAction action) => action switch
        {
            eAction.E_LEVEL_UP => creature.IsMaxLevel,
            eAction.E_RANK_UP => CreatureData.IsMaxRank,
            eAction.E_SKILL_UP => !creature.CanSkillUp,
            eAction.E_EVOLVE => creature.FirstEvolutionSku.Length == 0,
            eAction.E_HEROIC => creature.HasLastHeroicStar,
            _ => false,
        };

        /// <summary>Everything is there but the money.</summary>
        public bool IsReadyFor(eAction action) => action switch
        {
            eAction.E_LEVEL_UP => creature.CanLevelUp && PotionsManager.Instance.CountObtained > 0,
            eAction.E_RANK_UP => creature.IsMaxLevel && !CreatureData.IsMaxRank && (creature.Rank >= Highest || !creature.IsAway)
                && creature.CountForRankUp >= creature.HelpersForRankUp,
            eAction.E_SKILL_UP => creature.CanSkillUp && creature.HasSkillUpBooks && creature.CountForSkillUp >= creature.HelpersForSkillUp,
            eAction.E_EVOLVE => creature.CanEvolve,
            eAction.E_HEROIC => CreatureManager.Instance.canHeroic(creature.ID) && creature.CountForHeroic > creature.HeroicRank,
            _ => false,
        };

        /// <summary>For the badges. Tea is always at hand.</summary>
        public bool IsWorthABadge(eAction action) => action != eAction.E_LEVEL_UP && creature.IsReadyFor(action);

        /// <summary>What is still missing, as a text; empty if nothing is, or if nothing more can come of it.</summary>
        public string MissingFor(eAction action)
        {
            var texts = TranslationsManager.Instance;
            if (creature.IsAtMost(action) || creature.IsReadyFor(action)) return "";
            return action switch
            {
                eAction.E_LEVEL_UP => texts.get("TID_ALTAR_NO_POTIONS"),
                eAction.E_RANK_UP when creature.IsAway => WhereIs(creature),
                eAction.E_RANK_UP when !creature.IsMaxLevel => texts.get("TID_ALTAR_NOT_MAX_LEVEL"),
                eAction.E_HEROIC when creature.HeroicRank >= creature.Rank => texts.get("TID_ALTAR_NO_STAR"),
                eAction.E_HEROIC when RankManager.Instance.getRank(creature.HeroicRank + 1) is { } rank && creature.Level < rank.MaxLevelByRank =>
                    texts.get("TID_RESTRICTION_CREATURE_MINIMUM_LEVEL", rank.MaxLevelByRank.ToString(System.Globalization.CultureInfo.InvariantCulture)),
                _ => texts.get("TID_ALTAR_NO_MATERIALS",
                    string.Join(", ",
                        creature.Needs(action)
                            .Where(static need => need.Held < need.Needed)
                            .Select(need => $"{texts.get(need.TID)} {Write(need.Held)}/{Write(need.Needed)}"))),
            };
        }

        /// <summary>The things and helpers that the rite takes. Money can be bought.</summary>
        internal IEnumerable<AltarNeed> Needs(eAction action) => action switch
        {
            eAction.E_RANK_UP => [new(creature.CountForRankUp, creature.HelpersForRankUp, "",
                creature.Rank < Highest ? $"TID_EVOLVE_RANK_{creature.Rank}_CREATURE" : "TID_EVOLVE_RANK_INFINITE_CREATURE")],
            eAction.E_SKILL_UP => AltarNeed.Of(CurrenciesManager.Instance.LessonPrice(creature.Element))
                .Append(new(creature.CountForSkillUp, creature.HelpersForSkillUp, "", CreatureData.getTIDElementName(creature.Element) + "_CREATURE")),
            eAction.E_EVOLVE when EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern) is { } price => AltarNeed.Of(price),
            eAction.E_HEROIC =>
            [
                new(creature.CountForHeroic, creature.HeroicRank + 1, "", "TID_EVOLVE_RANK_INFINITE_CREATURE"),
                .. HeroicStarsManager.Instance.getAvailableItemsToUse(creature).Take(creature.HeroicItems > 0 ? 0 : 1)
                    .Select(item => new AltarNeed(0, HeroicStarsManager.Instance.getItemAmountAndSC(creature)?.Item ?? 1,
                        "", Currency.fullTID(Currency.RewardTypeToCurrencyTypeEnums(item), plural: true))),
            ],
            _ => [],
        };
    }
}

/// <summary>One kind of things or helpers: how many there are, and how many a rite takes.</summary>
internal readonly record struct AltarNeed(int Held, int Needed, string Icon, string TID, TSingleReward? Good = null)
{
    /// <summary>What a price names beside money, books last.</summary>
    public static IEnumerable<AltarNeed> Of(TEvolveItemPattern price)
    {
        var items = EvolveItemsManager.Instance;
        foreach (var item in price.Items)
            yield return new(items.countObtainedItem(item.Sku), item.Amount, items.getIconForSku(item.Sku),
                items.getTIDByTypeAndSize(items.getTypeBySku(item.Sku), items.getSizeBySku(item.Sku)),
                TSingleReward.createReward(TSingleReward.eRewardType.evolutionItem, 1, item.Sku));
        if (price.Books > 0) yield return new(items.ObtainedBook, price.Books, items.getIconForBook(), items.getBookTID(price.Books > 1), Book("book"));
        if (price.LightBooks > 0)
            yield return new(items.ObtainedLightBook, price.LightBooks, items.getIconForLightBook(), items.getLightBookTID(price.LightBooks > 1),
                Book("lightBook"));
        if (price.DarkBooks > 0)
            yield return new(items.ObtainedDarkBook, price.DarkBooks, items.getIconForDarkBook(), items.getDarkBookTID(price.DarkBooks > 1), Book("darkBook"));

        static TSingleReward? Book(string name) => TSingleReward.createReward(name, 1);
    }
}
