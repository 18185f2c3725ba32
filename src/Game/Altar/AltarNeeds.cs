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
        var (items, price) = (EvolveItemsManager.Instance, CurrenciesManager.Instance.LessonPrice(creature.Element));
        items.addBook(-price.Books);
        items.addLightBook(-price.LightBooks);
        items.addDarkBook(-price.DarkBooks);
    }

    extension(CurrenciesManager currencies)
    {
        public int getSkillUpSC(string element) => currencies.LessonPrice(element).SC;
        public int getSkillUpBooks(string element) => currencies.LessonPrice(element).Books;
        public int getSkillUpLightBooks(string element) => currencies.LessonPrice(element).LightBooks;
        public int getSkillUpDarkBooks(string element) => currencies.LessonPrice(element).DarkBooks;

        /// <summary>For another try at a change of shape.</summary>
        public TSingleReward? RerollPrice(string element) => RewardsParser.getRewards(currencies.getReRollPrice(element), new RewardsParser.Option_All()) is { Count: 1 } price ? price.getRewardAt(0) : null;

        public TEvolveItemPattern LessonPrice(string element) => new(currencies.getSkillUpPrice(element));
    }

    extension(CreatureData creature)
    {
        /// <summary>Who is away neither helps nor changes.</summary>
        public bool IsAway => Whereabouts.IsAway(creature.ID);

        /// <summary>Helpers for the next star. From the highest one on, one of its own kind does.</summary>
        public int HelpersForRankUp => creature.Rank < Highest ? creature.Rank : 1;

        /// <summary>Owned creatures of the same rank, or of the same kind, without itself.</summary>
        public int CountForRankUp => creature.Rank < Highest ? CreatureManager.Instance.numCreaturesByRank(creature.Rank) - 1 : CreatureManager.Instance.getDuplicatesForInfiniteRankUp(creature.ID);

        public int HelpersForSkillUp => CurrenciesManager.Instance.getCreaturesForSkillUp(creature.Element);
        public int CountForSkillUp => CreatureManager.Instance.numCreaturesByElement(creature.Element) - 1;
        public bool HasSkillUpBooks => CurrenciesManager.Instance.LessonPrice(creature.Element).AreItemsHeld();

        /// <summary>Those that have come far enough for the next heroic star.</summary>
        public int CountForHeroic => CreatureManager.Instance.getHeroicData(creature.ID).Usable.Union(CreatureManager.Instance.getHeroicSpider(creature.ID).Usable).Count();
        public double HeroicItems => HeroicStarsManager.Instance.getAvailableItemsToUse(creature).Sum(static item => PlayerProfile.Instance.getCurrency(Currency.nameStrToEnum(item.ToString())));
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
            eAction.E_RANK_UP => creature.IsMaxLevel && !CreatureData.IsMaxRank && creature.HasRankUpHelpers,
            eAction.E_SKILL_UP => creature.CanSkillUp && creature.HasSkillUpBooks && creature.CountForSkillUp >= creature.HelpersForSkillUp,
            eAction.E_EVOLVE => creature.CanEvolve,
            eAction.E_HEROIC => CreatureManager.Instance.canHeroic(creature.ID),
            _ => false,
        };

        /// <summary>What is still missing, as a text; empty if nothing is, or if nothing more can come of it.</summary>
        public string MissingFor(eAction action)
        {
            var texts = TranslationsManager.Instance;
            if (creature.IsAtMost(action) || creature.IsReadyFor(action)) return "";
            return action switch
            {
                eAction.E_LEVEL_UP => texts.get("TID_ALTAR_NO_POTIONS"),
                eAction.E_RANK_UP when creature.IsAway => texts.get("TID_LAND_EXPEDITIONS_START_FEEDBACK5"),
                eAction.E_RANK_UP when !creature.IsMaxLevel => texts.get("TID_ALTAR_NOT_MAX_LEVEL"),
                eAction.E_HEROIC when creature.HeroicRank >= creature.Rank => texts.get("TID_ALTAR_NO_STAR"),
                eAction.E_HEROIC when RankManager.Instance.getRank(creature.HeroicRank + 1) is { } rank && creature.Level < rank.MaxLevelByRank =>
                    texts.get("TID_RESTRICTION_CREATURE_MINIMUM_LEVEL", rank.MaxLevelByRank.ToString(System.Globalization.CultureInfo.InvariantCulture)),
                _ => texts.get("TID_ALTAR_NO_MATERIALS"),
            };
        }

        private bool HasRankUpHelpers => creature.Rank >= Highest
            ? creature.CountForRankUp > 0
            : !creature.IsAway && CreatureManager.Instance.numCreaturesByRankAvailable(creature.ID, creature.Rank) >= creature.Rank;
    }
}
