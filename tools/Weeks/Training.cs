/*
 * Spends what the player has on his creatures and on his own spells. Raise repeats four steps,
 * star, badge, tea and buying tea, until none of them changes anything, and then turns to shapes
 * and lessons. The steps talk to one another through fields: GiveStar names the Helper, GiveBadge
 * names the Pupil and the sum in Saved, and the tea steps and ChangeShapes read these afterwards,
 * so their order matters. Helpers picks who may be used up, and leaves out the team and whoever is
 * kept for a badge. School stands apart and needs none of this state.
 */
using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Makes the team stronger: stars, tea, new shapes, lessons, and the player's own spells.</summary>
internal sealed class Training(PlayedGame game, Diary diary, Shelves shelves)
{
    /// <summary>Clinks that stay in the purse beside the price of the next star.</summary>
    private const int Spare = 3000;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    /// <summary>Somebody who grows to help others to a new star; fights along meanwhile.</summary>
    public CreatureData? Helper { get; private set; }

    /// <summary>Somebody who must know more before he can help with a badge.</summary>
    private CreatureData? Pupil { get; set; }

    /// <summary>
    /// IDs of creatures set aside to help with a badge. Helpers passes over them, so that no star
    /// or lesson uses them up first; they are released once a badge has been given with them.
    /// </summary>
    private readonly HashSet<string> kept = [];

    /// <summary>Clinks that he saves for a star or a badge, because he has everything else that it takes.</summary>
    public int Saved { get; private set; }

    /// <summary>
    /// Counts only team members who could rise at once but for the price: at home, at their highest
    /// level and with enough helpers. The dearest of them decides, and without any it is 0.
    /// </summary>
    private int PriceOfNextStar => Team.Best()
        .Where(creature => creature.IsMaxLevel && creature.Rank < 5 && !Team.IsAway(creature) && Helpers(creature.Rank).Count >= creature.Rank)
        .Select(static creature => RankManager.Instance.getRank(creature.Rank)!.RankUpPrice)
        .DefaultIfEmpty(0)
        .Max();

    /// <summary>Elements of the enemies that hold him up on the first road.</summary>
    public IReadOnlyCollection<string> Rivals { get; set; } = [];

    public void Raise()
    {
        // A step that did something returns true, and the loop begins again with the star, since
        // one cup of tea may be what a star was waiting for. The tests run from left to right, so
        // tea is served only when neither star nor badge could be given.
        while (GiveStar() || GiveBadge() || ServeTea() || BuyTea()) { }
        game.Settle();
        if (!FirstWeeks.WantsLesson) ChangeShapes();
        GiveLessons();
    }

    public void School()
    {
        // Without the school nothing happens. The house is chosen before the first spell, and only
        // if none has been chosen yet.
        var me = AvatarManager.Instance;
        if (!me.isBuildingObtained(CityBuildingManager.eBuildingType.school)) return;
        if (me.HouseSku.Length == 0) Flow.addActionAvatarSetHouse("magic_house_0000", null);
        game.Settle();
        while (true)
        {
            // One spell is bought in each round. A spell not yet applied at the highest position
            // comes first, then the first one of the next column: with nothing learnt that is
            // "1,1", and from column 3 it is "4,1". The loop ends when there is no such spell or
            // the points don't suffice.
            var here = me.getHighestPosition();
            var next = me.getFirstNotApplied(here) ?? me.getFirst($"{(here.Length == 0 ? 1 : me.getFirst(here)!.Column + 1)},1");
            if (next is null || !Purse.Pay($"spellPoint:{me.SpellPointPerNode}")) return;
            Flow.addActionAvatarBuySpell(next.Sku, null);
            game.Settle();
        }
    }

    /// <summary>
    /// Lowest level first: whoever takes from the front uses up those in whom the least tea was
    /// put, and the last one is the nearest to a star of his own.
    /// </summary>
    private List<CreatureData> Helpers(int rank) =>
        [.. Team.All.Where(creature => creature.Rank == rank && !kept.Contains(creature.ID)
            && !Team.Best().Contains(creature) && !Team.IsAway(creature) && !creature.IsFavorite)
            .OrderBy(static creature => creature.Level)];

    private bool GiveStar()
    {
        Helper = null;
        // The fewer stars somebody has, the sooner there is another one.
        for (var rank = 1; FirstWeeks.WantsStar && Helper is null && rank < 4; rank++)
            if (RaiseHelper(rank)) return true;
        // If a team member lacks helpers, one is raised from the rank below. Somebody with 3 stars
        // needs 3 helpers of 3 stars; if there are 2, RaiseHelper(2) tries to make the third.
        foreach (var creature in Team.Best()
            .Where(static creature => creature.IsMaxLevel && creature.Rank < 5 && !Team.IsAway(creature))
            .OrderBy(static creature => creature.Rank))
        {
            if (GiveStar(creature)) return true;
            if (Helpers(creature.Rank).Count < creature.Rank && RaiseHelper(creature.Rank - 1)) return true;
        }
        return false;
    }

    /// <summary>Helpers of so many stars become helpers with one more.</summary>
    private bool RaiseHelper(int rank)
    {
        for (; rank > 0; rank--)
        {
            // It takes one more than the rank, one who rises and the others who help him: at 2
            // stars 3 creatures, at 3 stars 4. With fewer, the search goes one rank down to make
            // some there. If there are enough but nobody is fully grown, the one with the highest
            // level becomes the Helper and gets tea.
            var here = Helpers(rank);
            if (here.Count <= rank) continue;
            if (here.Find(static creature => creature.IsMaxLevel) is { } ready) return GiveStar(ready);
            Helper ??= here[^1];
            return false;
        }
        return false;
    }

    private bool GiveStar(CreatureData creature)
    {
        // A creature raised by RaiseHelper is in this list itself and must not be its own helper.
        var helpers = Helpers(creature.Rank).Where(helper => helper != creature).Take(creature.Rank).Select(static helper => helper.ID).ToArray();
        // The price comes last in the test, so nothing is paid when helpers are missing.
        if (helpers.Length < creature.Rank || !Purse.Pay($"sc:{RankManager.Instance.getRank(creature.Rank)!.RankUpPrice}")) return false;
        Flow.addActionRankup(helpers, creature.ID, null);
        creature.rankUp();
        game.Settle();
        return true;
    }

    private bool ServeTea()
    {
        // A newcomer keeps his tea until a defeat tells him what it is for.
        if (diary.IsNewcomer && Rivals.Count == 0 && !FirstWeeks.WantsTea) return false;
        // The fewest stars and then the lowest level drink first, so the team grows evenly. Helper
        // and Pupil are put before or after the team, depending on what is urgent.
        IEnumerable<CreatureData> thirsty = Team.Best().OrderBy(static creature => creature.Rank).ThenBy(static creature => creature.Level);
        // Badges can wait while a battle of the first road holds him up.
        if (Pupil is not null) thirsty = Rivals.Count > 0 ? thirsty.Append(Pupil) : thirsty.Prepend(Pupil);
        // Done after the Pupil, so a Helper put in front comes before him too.
        if (Helper is not null) thirsty = FirstWeeks.WantsStar ? thirsty.Prepend(Helper) : thirsty.Append(Helper);
        var potions = PotionsManager.Instance;
        // One cup for the first who is at home and can still grow, from the first sort that is in
        // store. The Clinks are paid only when creature and tea are both found.
        if (thirsty.FirstOrDefault(static creature => !creature.IsMaxLevel && !Team.IsAway(creature)) is not { } creature
            || potions.Skus.FirstOrDefault(sku => potions.countObtained(sku) > 0) is not { } tea
            || potions.get(tea) is not { } potion || !Purse.Pay($"sc:{potion.SC}")) return false;
        Flow.addActionCreaturePotionConsume(creature.ID, tea, 1, null);
        creature.incXP(potion.XP, static () => { });
        return true;
    }

    /// <summary>
    /// One more star of another colour, for whoever has grown enough. Its badge comes
    /// from the shelf of the dreams, and so does who helps if there is no relative.
    /// </summary>
    private bool GiveBadge()
    {
        var (stars, shop, creatures) = (HeroicStarsManager.Instance, ShopManager.Instance, CreatureManager.Instance);
        (Pupil, Saved) = (null, PriceOfNextStar);
        // Pupil and Saved have been set anew by now, so nothing stale stays behind when this
        // returns early.
        if (!AvatarManager.Instance.IsFeatureObtained("GroupHeroicDungeon")) return false;
        foreach (var creature in Team.Best())
        {
            // Badges never overtake stars, and the level must reach the limit of the rank that the
            // next badge stands for: with 1 badge, that of rank 2. If there is no such rank, the
            // comparison with null is false and the level doesn't hold him back.
            if (Team.IsAway(creature) || creature.HeroicRank >= creature.Rank
                || creature.Level < RankManager.Instance.getRank(creature.HeroicRank + 1)?.MaxLevelByRank
                || stars.getItemAmountAndSC(creature) is not { } price) continue;
            // A stat once chosen stays. For a first badge it is the one of whose badges the player
            // holds the most.
            var stat = creature.HeroicStat.Length > 0
                ? creature.HeroicStat
                : stars.getStatIncrements(creature)?.Keys.MaxBy(stat => Held(stars.getRewardByStat(stat))) ?? "";
            var badge = stars.getRewardByStat(stat);
            if (badge == TSingleReward.eRewardType.none) continue;
            // The next badge takes one helper more than there are badges already: 1 for the first,
            // 3 for the third.
            string[] ready = [.. creatures.getHeroicData(creature.ID).Usable.Union(creatures.getHeroicSpider(creature.ID).Usable)
                .Where(id => !Team.IsAway(creatures.get(id)!) && Team.Best().All(best => best.ID != id)).Take(creature.HeroicRank + 1)];
            if (ready.Length <= creature.HeroicRank)
            {
                // Relatives and spiders with enough stars, ready or not, are reserved here. If
                // even these are too few, one is bought; otherwise the first at home who isn't
                // ready yet becomes the Pupil.
                var pupils = Team.All.Where(other => other.Rank > creature.HeroicRank && (other.IsSpider || other.Family == creature.Family)
                    && !Team.Best().Contains(other)).Take(creature.HeroicRank + 1).ToArray();
                kept.UnionWith(pupils.Select(static pupil => pupil.ID));
                if (pupils.Length <= creature.HeroicRank && shop.get("shop_dream_lint") is { } lint && shelves.Buy(lint)) return true;
                Pupil ??= Array.Find(pupils, pupil => !ready.Contains(pupil.ID) && !Team.IsAway(pupil));
                continue;
            }
            if (Held(badge) < price.Item)
            {
                // The colon makes the whole name of the badge match, not just the beginning of a
                // longer one.
                if (shop.getItemsForGroup(1, ShopManager.EShopType.E_HEROIC)
                    .Find(item => item.Rewards.StartsWith(badge + ":", StringComparison.Ordinal)) is { } sold
                    && shelves.Buy(sold)) return true;
                continue;
            }
            if (Purse.Clinks < price.RankUpSC + Spare)
            {
                // Returning here ends the search, so nobody later in the team spends what is being
                // saved. BuyTea and ChangeShapes leave this sum alone.
                Saved = Math.Max(Saved, price.RankUpSC);
                return false;
            }
            if (!creatures.canHeroic(creature.ID) || !Purse.Pay($"sc:{price.RankUpSC}")) continue;
            Flow.addActionHeroic(stat, ready, creature.ID, null);
            kept.ExceptWith(ready);
            game.Settle();
            diary.Note("a badge");
            return true;
        }
        return false;
    }

    /// <summary>
    /// A reward of 1 is made only to read from it how many are held; it isn't given to anybody.
    /// </summary>
    private static double Held(TSingleReward.eRewardType badge) => TSingleReward.createReward(badge, 1)?.CurrentAmount ?? 0;

    /// <summary>Clinks that no star needs become tea.</summary>
    private bool BuyTea()
    {
        var barrel = ShopManager.Instance.get("shop_barrel")!;
        // Unlike PriceOfNextStar this counts team members who aren't fully grown or lack helpers,
        // so tea never eats up the price of a star still to come.
        var nextStar = Team.Best()
            .Where(static creature => creature.Rank < 5)
            .Select(static creature => RankManager.Instance.getRank(creature.Rank)!.RankUpPrice)
            .DefaultIfEmpty(0)
            .Max();
        // With 10000 for the star, 4000 saved and a barrel at 2000, he needs 15000 Clinks. Nothing
        // is bought if nobody is left who could drink it.
        if (Purse.Clinks < Math.Max(nextStar, Saved) + barrel.Price + Spare
            || Team.Best().Append(Helper).Append(Pupil).All(static creature => creature is null or { IsMaxLevel: true })
            || !Purse.Buy($"sc:{barrel.Price}")) return false;
        Flow.addActionShopPurchase(barrel.Sku);
        game.Settle();
        return true;
    }

    private void ChangeShapes()
    {
        // When a change of shape is asked for, the lowest base rank comes first; otherwise the
        // team, then the others from the highest down. Both are finished lists, because creatures
        // are swapped while they are walked through.
        var wanted = FirstWeeks.Asked?.Goal.Type == "evolveCreature"
            ? Team.All.Where(static creature => !Team.IsAway(creature)).OrderBy(static creature => creature.RankBase).ToList()
            :
            [
                .. Team.Best(),
                .. Team.All.Except(Team.Best())
                    .Where(static creature => creature.IsPlayable && !Team.IsAway(creature))
                    .OrderByDescending(static creature => creature.RankBase)
            ];
        // Team members need only the price itself. Others must leave the saved sum and 1000 Clinks
        // untouched, and wait while somebody in the team lacks books.
        foreach (var creature in wanted)
            if (creature.EvolutionSku.Length > 0 && creature.EvolutionPattern.Length > 0
                && EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern) is { } price
                && price.AreItemsHeld() && (Team.Best().Contains(creature) || Purse.Clinks > price.SC + Saved + Spare / 3 && !Team.Best().Exists(WaitsForBooks))
                && Purse.Pay($"sc:{price.SC}"))
            {
                var id = creature.ID;
                Flow.addActionCreatureEvolve(id, sku => CreatureManager.Instance.swapCreature(sku, id));
                game.Settle();
                diary.Note("a new shape");
            }
    }

    /// <summary>
    /// Only from creatures that nobody needs for a new star, and with books that no change of shape is waiting for, unless "First weeks" asks for a lesson.
    /// </summary>
    private void GiveLessons()
    {
        // A copy, since lessons remove creatures. Whoever was used up by an earlier lesson is
        // still in it, and is skipped because Team.All no longer contains him.
        foreach (var creature in Team.Best().Concat(FirstWeeks.WantsLesson ? Team.All : []).ToArray())
        {
            var (isAsked, isBest) = (FirstWeeks.WantsLesson, Team.Best().Contains(creature));
            // For "First weeks" any friend will do, and nobody need be spared.
            var spared = isAsked ? 0 : 2;
            if (!isAsked && (!isBest || Team.Best().Exists(WaitsForBooks))
                || !Team.All.Contains(creature) || !creature.CanSkillUp || Team.IsAway(creature) || !creature.HasSkillUpBooks) continue;
            // Two more than needed must be there, and they stay: a lesson that takes 3 is given
            // only if 5 are found, and uses the 3 with the lowest levels.
            string[] helpers = [.. Helpers(1)
                .Where(other => other.Element == creature.Element && other != creature)
                .Take(creature.HelpersForSkillUp + spared)
                .Select(static other => other.ID)];
            if (helpers.Length < creature.HelpersForSkillUp + spared || !Purse.Pay(CurrenciesManager.Instance.getSkillUpPrice(creature.Element))) continue;
            Flow.addActionSkillup(helpers[..creature.HelpersForSkillUp], creature.ID, creature.AllSpells().First(static spell => spell.CanSkillUp).Sku, null);
            foreach (var id in helpers[..creature.HelpersForSkillUp]) CreatureManager.Instance.removeCreature(id);
            game.Settle();
            diary.Note("a lesson");
        }
    }

    /// <summary>
    /// True when the listed items are all there and AreItemsHeld still says no, so that only what
    /// it asks for beyond that list is missing.
    /// </summary>
    public static bool WaitsForBooks(CreatureData creature) => creature.EvolutionSku.Length > 0
        && EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern) is { } price
        && price.Items.All(static item => EvolveItemsManager.Instance.countObtainedItem(item.Sku) >= item.Amount) && !price.AreItemsHeld();
}
