using Stonewake.Rules.Economy;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Server.Tests;

/// <summary>Plays at random through the game's own actions. Whatever the client says that the player has, the server must say at the next login.</summary>
public sealed class RandomPlayTests
{
    private const int Moves = 500;

    private static readonly string[] Starters =
    [
        "creature_0000", "creature_0106", "creature_0330", "creature_0200", "creature_0003", "creature_0109", "creature_0400", "creature_0500"
    ];

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static CreatureManager Creatures => CreatureManager.Instance;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    public void What_the_player_has_is_there_after_the_next_login(int seed)
    {
        using var game = new PlayedGame(newPlayer: MakeRich);
        game.LogIn();
        var random = new Random(seed);
        var moves = new List<Func<Random, bool>>
        {
            Sell, PowerUp, Engrave, TakeOff, Replace, SellWorn, SellMany, Boost, OpenStone, OpenChest, Drink, SkillUp, RankUp, Evolve, Favourite, SellCreature,
            Shop, Fight, Lottery, Calendar, Dress, LearnSpell, ClearAtOnce, Stall, Letters,
            FightOn, TryAgain, Heroic, PowerUpOften, Bubble, Gauge, Errand, Harvest
        };
        var played = new List<string>();
        for (var move = 0; move < Moves; move++)
        {
            var chosen = moves[random.Next(moves.Count)];
            if (chosen(random)) played.Add(chosen.Method.Name);
            // The interface is locked while some of them wait for their answer.
            if (random.Next(3) == 0 || chosen == Evolve || chosen == OpenStone || chosen == TryAgain || chosen == Bubble || chosen == Gauge || chosen == Errand)
                game.Settle();
        }
        game.Settle();
        var before = Holdings.Now();
        var complaints = game.Messages.Where(message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"))
            .ToArray();
        Assert.True(complaints.Length == 0, $"{string.Join('\n', complaints)}\nafter {string.Join(", ", played)}");
        game.Restart();
        var differences = Holdings.Differences(before, Holdings.Now());
        Assert.True(differences.Length == 0, $"{differences}\nafter {string.Join(", ", played)}");
    }

    private static void MakeRich(JsonObject account)
    {
        var creatures = new JsonArray();
        foreach (var sku in Starters.Concat(Starters).Concat(Starters))
            creatures.Add((JsonNode)new JsonObject { ["sku"] = sku, ["rank"] = 1, ["level"] = 1, ["xp"] = 0 });
        for (var strong = 0; strong < 4; strong++)
            creatures.Add((JsonNode)new JsonObject { ["sku"] = Starters[0], ["rank"] = 5, ["level"] = 35, ["xp"] = 250_000 });
        account["creatures"] = creatures;
        // The town's buildings are full.
        account["buildings"] = new JsonObject { ["sc"] = 0, ["hc"] = 0 };
        var profile = account["profile"]!;
        foreach (var good in new[] { "sc", "hc", "spellPoint", "crimsonStone", "skinCell", "instantTicket", "essence", "books" }) profile[good] = 500_000;
        profile["energy"] = 400;
        profile["heroic"] =
            new JsonObject(
                new[] { "heroicHP", "heroicATK", "heroicDEF", "heroicSPD" }.Select(static item => KeyValuePair.Create<string, JsonNode?>(item, 1000)));
        profile["keys"] = new JsonObject { ["smallKey"] = 30, ["mediumKey"] = 30 };
        profile["potions"] = new JsonObject { ["potion_small"] = 300, ["potion_medium"] = 300 };
        // Nobody clears a region at once that he has not won.
        account["pve"]!["dungeonsDifficultyLevels"] = new JsonArray([.. PlayedGame.EasyLevels()]);
        profile["evolveItems"] = new JsonObject(DefinitionTables().Select(static sku => KeyValuePair.Create<string, JsonNode?>(sku, 400)));
    }

    private static IEnumerable<string> DefinitionTables() =>
        System.Xml.Linq.XDocument.Load(Path.Combine(PlayedGame.Assets.Root, "Content", "evolveItemsDefinitions.xml")).Root!.Elements()
            .Select(static row => row.Attribute("sku")!.Value);

    private static T? Any<T>(Random random, IEnumerable<T> all) where T : class =>
        all.ToArray() is { Length: > 0 } list ? list[random.Next(list.Length)] : null;

    /// <summary>As after the question that asks for it. Missions count that.</summary>
    private static bool Spend(string formula)
    {
        if (!Pay(formula)) return false;
        foreach (var price in RewardsParser.getRewards(formula).Rewards) MissionsManager.Instance.incSpendCurrency(price.Type.ToString(), price.Amount);
        return true;
    }

    private static bool Spend(Currency.eType currency, double price) => Spend(FormattableString.Invariant($"{Currency.nameEnumToStr(currency)}:{price}"));

    private static bool Pay(string formula) =>
        formula.Length == 0 || RewardsParser.getRewards(formula, new RewardsParser.Option_All()).spend(TrackingStatesManager.eWhere.Level_Up, "");

    private static IEnumerable<TRune> FreeRunes => RuneManager.Instance.Obtained.Values.Where(static rune => !Creatures.Obtained.isRuneEngraved(rune.ID));

    private static bool Sell(Random random)
    {
        if (Any(random, FreeRunes) is not { } rune) return false;
        Flow.addActionRuneSell([rune.ID], null);
        return true;
    }

    private static bool PowerUp(Random random)
    {
        if (Any(random, RuneManager.Instance.Obtained.Values.Where(static rune => rune.Level < 6)) is not { } rune
            || !Pay(RuneManager.Instance.getRuneUpgradeAtLevelAndRarity(rune.Level, rune.RaritySku)?.Price ?? "")) return false;
        Flow.addActionRuneUpgradeSingle(rune.ID, null, null);
        return true;
    }

    /// <summary>Who asks for several tries pays for those that were made.</summary>
    private static bool PowerUpOften(Random random)
    {
        if (Any(random, RuneManager.Instance.Obtained.Values.Where(static rune => rune.Level < 6)) is not { } rune) return false;
        Flow.addActionRuneUpgradeRepeat(rune.ID, null, null, step => Assert.True(Pay(step.Price)));
        return true;
    }

    private static bool Harvest(Random random)
    {
        var isSoft = random.Next(2) == 0;
        if ((isSoft ? CurrenciesManager.Instance.SCBuilding : CurrenciesManager.Instance.HCBuilding) is not { IsFull: true }) return false;
        if (isSoft) Flow.addActionCurrencySC(null);
        else Flow.addActionCurrencyHC(null);
        return true;
    }

    private static bool Bubble(Random random)
    {
        var missions = MissionsManager.Instance;
        if (missions.getBubbleTaskStatus(missions.getCurrentBubbleChapterSku(),
            missions.getCurrentBubbleTaskSku()) != MissionsManager.eBubbleStatus.E_COMPLETED) return false;
        Flow.addActionBubblesTaskClaim(missions.getCurrentBubbleChapterSku(), missions.getCurrentBubbleTaskSku(), null, null);
        return true;
    }

    private static bool Gauge(Random random)
    {
        var missions = MissionsManager.Instance;
        if (Any(random,
            missions.getBubbleChapters()
                .SelectMany(chapter => missions.getBubbleGaugesByChapterSku(chapter.Sku) ?? [])
                .Where(gauge => missions.getBubbleGaugeStatus(gauge.ChapterSku, gauge.Sku) == MissionsManager.eBubbleStatus.E_COMPLETED)) is not { } gauge)
            return false;
        Flow.addActionBubblesGaugeClaim(gauge.ChapterSku, gauge.Sku, null);
        return true;
    }

    private static bool Errand(Random random)
    {
        var missions = MissionsManager.Instance;
        if (Any(random,
            missions.Achievements.All.Concat(missions.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, "", false))
                .Where(mission => missions.getStatus(mission.Sku) == MissionStatus.eStatus.E_CAN_BE_GRANTED)) is not { } errand) return false;
        ManagerEventsHelper.collect(errand, static () => { });
        return true;
    }

    private static bool Engrave(Random random)
    {
        if (Any(random, FreeRunes) is not { } rune || Any(random, Creatures.Obtained.items()) is not { } creature) return false;
        creature.addRuneSku(rune.ID);
        if (!creature.hasRune(rune.ID)) return false;
        Flow.addActionCreatureRuneCouple(rune.ID, creature.ID);
        return true;
    }

    private static bool TakeOff(Random random)
    {
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.CountEquippedRunes > 0)) is not { } creature) return false;
        var rune = creature.getNonEmptyRunes()[0];
        if (!Pay($"sc:{RuneManager.Instance.getRarity(RuneManager.Instance.getRune(rune)!.RaritySku)!.UngraveSC}")) return false;
        Flow.addActionCreatureRuneDecouple(rune, creature.ID);
        creature.removeRuneSku(rune);
        return true;
    }

    /// <summary>The worn rune breaks for the new one.</summary>
    private static bool Replace(Random random)
    {
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.CountEquippedRunes > 0)) is not { } creature) return false;
        var worn = creature.getNonEmptyRunes()[0];
        if (Any(random, FreeRunes.Where(rune => rune.ShapeSku == RuneManager.Instance.getRune(worn)!.ShapeSku)) is not { } rune) return false;
        Flow.addActionCreatureRuneDestroy(worn);
        creature.addRuneSku(rune.ID);
        Flow.addActionCreatureRuneCouple(rune.ID, creature.ID);
        return true;
    }

    private static bool SellWorn(Random random)
    {
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.CountEquippedRunes > 0)) is not { } creature) return false;
        var rune = creature.getNonEmptyRunes()[0];
        creature.removeRuneSku(rune);
        Flow.addActionRuneSell([rune], null);
        return true;
    }

    private static bool SellMany(Random random)
    {
        string[] runes = [.. FreeRunes.Take(10).Select(static rune => rune.ID)];
        if (runes.Length < 10) return false;
        Flow.addActionRuneSell(runes, null);
        return true;
    }

    /// <summary>Past the last star one of its own kind helps.</summary>
    private static bool Boost(Random random)
    {
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.IsMaxLevel && creature.Rank >= 5)) is not { } creature) return false;
        if (Creatures.Obtained.items().FirstOrDefault(other => other != creature && other.Rank >= 5 && other.Family == creature.Family) is not { } helper)
            return false;
        if (RankManager.Instance.getPriceForInfinite(creature.RankBase) is not { } price || !price.getCloned().spend(TrackingStatesManager.eWhere.Rank_Up, ""))
            return false;
        Flow.addActionBoost(helper.ID, creature.ID, null);
        creature.rankUp();
        return true;
    }

    private static bool OpenStone(Random random)
    {
        var size = random.Next(2) == 0 ? GatchaManager.eRewardSize.E_SMALL : GatchaManager.eRewardSize.E_MEDIUM;
        var sku = GatchaManager.Instance.getStoneSku(size);
        if (!NextRewardManager.Instance.existsRewardForStone(size)) return false;
        if (GatchaManager.Instance.countObtainedStone(sku, false) > 0) Flow.addActionGatchaStone(sku, eOpenType.E_NONE, false, false, null);
        else
        {
            var (price, currency) = (0.0, Currency.eType.E_NONE);
            GatchaManager.Instance.getStonePrice(size, ref price, ref currency);
            if (!Spend(currency, price)) return false;
            Flow.addActionGatchaStone(sku, eOpenType.E_PAID, false, false, null);
        }
        return true;
    }

    private static bool OpenChest(Random random)
    {
        var size = random.Next(2) == 0 ? GatchaManager.eRewardSize.E_SMALL : GatchaManager.eRewardSize.E_MEDIUM;
        if (!NextRewardManager.Instance.existsRewardForChest(size) || !GatchaManager.Instance.hasEnoughKeys(size)) return false;
        var sku = GatchaManager.Instance.getChestSku(size);
        Flow.addActionGatchaChest(sku, GatchaManager.Instance.countObtainedChest(sku) > 0 ? eOpenType.E_NONE : eOpenType.E_PAID, null);
        return true;
    }

    private static bool Drink(Random random)
    {
        var (sku, amount) = (random.Next(2) == 0 ? "potion_small" : "potion_medium", random.Next(1, 6));
        if (Any(random, Creatures.Obtained.items()) is not { } creature || PotionsManager.Instance.get(sku) is not { } potion
            || PotionsManager.Instance.countObtained(sku) < amount || !Pay($"sc:{potion.SC * amount}")) return false;
        Flow.addActionCreaturePotionConsume(creature.ID, sku, amount, null);
        creature.incXP(potion.XP * amount, static () => { });
        return true;
    }

    private static bool SkillUp(Random random)
    {
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.CanSkillUp)) is not { } creature) return false;
        if (Any(random, Creatures.Obtained.items().Where(other => other.Element == creature.Element && other != creature)) is not { } food) return false;
        if (!Pay(CurrenciesManager.Instance.getSkillUpPrice(creature.Element))) return false;
        Flow.addActionSkillup([food.ID], creature.ID, Any(random, creature.AllSpells().Where(static spell => spell.CanSkillUp))!.Sku, null);
        Creatures.removeCreature(food.ID);
        return true;
    }

    private static bool RankUp(Random random)
    {
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.IsMaxLevel && creature.Rank < 5)) is not { } creature) return false;
        var food = Creatures.Obtained.items()
            .Where(other => other != creature && other.Rank == creature.Rank)
            .Take(creature.Rank)
            .Select(static other => other.ID)
            .ToArray();
        if (food.Length < creature.Rank || !Pay($"sc:{RankManager.Instance.getRank(creature.Rank)!.RankUpPrice}")) return false;
        Flow.addActionRankup(food, creature.ID, null);
        creature.rankUp();
        return true;
    }

    private static bool Evolve(Random random)
    {
        if (Any(random,
            Creatures.Obtained.items().Where(static creature => creature.EvolutionSku.Length > 0 && creature.EvolutionPattern.Length > 0)) is not { } creature)
            return false;
        var price = EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern)!;
        if (!price.AreItemsHeld() || !Pay($"sc:{price.SC}")) return false;
        Flow.addActionCreatureEvolve(creature.ID, sku => Creatures.swapCreature(sku, creature.ID));
        return true;
    }

    private static bool Favourite(Random random)
    {
        Flow.addActionCreatureFavorite(Any(random, Creatures.Obtained.items())!.ID, null);
        return true;
    }

    private static bool SellCreature(Random random)
    {
        if (Creatures.CountObtained < 6) return false;
        var creature = Any(random, Creatures.Obtained.items())!;
        var rewards = RewardsParser.getRewards(Creatures.getRewardsForSellingCreature(creature.ID));
        rewards.collectRewards(TrackingStatesManager.eWhere.Selling_Creatures, InboxTray.Letter.eSource.sct, false);
        Creatures.removeCreature(creature.ID);
        Flow.addActionCreatureSell([creature.ID], null);
        rewards.noteOutcome("creature/sell", InboxTray.Letter.eSource.sct);
        return true;
    }

    private static bool Shop(Random random)
    {
        var sku = Any(random, ["shop_basket_tea", "shop_basket_keys", "shop_basket_garden", "shop_pep", "shop_glyphs_03"])!;
        var item = ShopManager.Instance.get(sku)!;
        if (!Spend(item.CurrencyType, item.Price)) return false;
        Flow.addActionShopPurchase(sku);
        return true;
    }

    /// <summary>A lost battle goes on in the same wave. It is paid for before the lost one ends.</summary>
    private static bool FightOn(Random random)
    {
        var (sku, team) = (random.Next(2) == 0 ? "difficulty_level_0003" : "sd_difficulty_0032",
            Creatures.Obtained.items().Take(3).Select(static creature => creature.ID).ToArray());
        if (!Pay(FormattableString.Invariant($"hc:{PricesManager.Instance.hcLevelRetry}"))) return false;
        if (LevelManager.Instance.existsDifficultyLevel(sku))
        {
            Flow.addActionDungeonEnd(sku, 2, false, team, null, []);
            Flow.addActionDungeonStart(sku, true, false, null);
            Flow.addActionDungeonEnd(sku, 2, false, team, null, []);
        }
        else
        {
            Flow.addActionDungeonSpecialEnd(sku, 2, false, null, team, null, []);
            Flow.addActionDungeonSpecialStart(sku, true, null);
            Flow.addActionDungeonSpecialEnd(sku, 2, false, null, team, null, []);
        }
        return true;
    }

    private static bool Fight(Random random)
    {
        var sku = Any(random, ["difficulty_level_0000", "difficulty_level_0001", "difficulty_level_0003", "sd_difficulty_0032"])!;
        return Fight(sku, random.Next(3) > 0, random.Next(4) == 0, Starters[..random.Next(4)]);
    }

    /// <summary>A battle without a picture.</summary>
    internal static bool Fight(string sku, bool won, bool sellsRunes = false, params string[] enemies)
    {
        var (place, campaign) = (DungeonContent.Of(sku)!, LevelManager.Instance.existsDifficultyLevel(sku));
        var level = place.getDifficultyLevel(sku)!;
        if (!Pay(level.Price)) return false;
        var stair = SpecialDungeonManager.Instance.isToE(sku);
        if (campaign) Flow.addActionDungeonStart(sku, false, LevelManager.HasValidTutorial(sku), null);
        else if (stair) Flow.addActionTheLastOneStart(sku, null);
        else Flow.addActionDungeonSpecialStart(sku, false, null);
        var team = Creatures.Obtained.items().Take(3).ToList();
        var rewards = won ? RewardsParser.getRewards(level.Rewards, new RewardsParser.Option_Victory()) : new TRewardPack();
        if (sellsRunes) foreach (var rune in rewards.Rewards.OfType<TSingleReward_Rune>()) rune.AutoSell = true;
        foreach (var enemy in enemies)
        {
            MissionsManager.Instance.killCreaturesPVE(enemy, place.getRegionWithDifficultyLevel(sku)!.Sku);
            MissionsManager.Instance.killCreatureDungeon(enemy, level.Sku);
        }
        if (campaign) Flow.addActionDungeonEnd(sku, 3, won, rewards, team.ConvertAll(static creature => creature.ID), null, enemies);
        else if (stair) Flow.addActionDungeonTheLastOneEnd(sku, rewards, team.ConvertAll(static creature => creature.ID), null);
        else Flow.addActionDungeonSpecialEnd(sku, 3, won, rewards, team.ConvertAll(static creature => creature.ID), null, enemies);
        // What a battle with a picture counts by itself.
        foreach (var price in RewardsParser.getRewards(level.Price).Rewards)
            MissionsManager.Instance.incSpendCurrencyDungeonPVE(level.Sku, price.Type.ToString(), price.Amount);
        foreach (var reward in rewards.Rewards)
        {
            MissionsManager.Instance.obtainCurrencyDungeon(level.Sku, reward.CurrencyName, reward.Amount);
            if (reward is TSingleReward_Rune rune) MissionsManager.Instance.obtainRuneDungeon(rune.Sku, level.Sku);
        }
        rewards.getXPReward(out var perCreature, out var perAvatar, team.Count + 1);
        foreach (var creature in team) creature.incXP(perCreature, static () => { });
        AvatarManager.Instance.incXP(TrackingStatesManager.eWhere.Dungeon,
            (int)perAvatar - rewards.maxAmountByRewardType(TSingleReward.eRewardType.xpAvatar), static () => { });
        return true;
    }

    private static bool Lottery(Random random)
    {
        var isFree = FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY);
        if (!isFree && !Spend(Currency.eType.E_HARD, DefinitionsManager.SharedInstance.Table<TLotteryReward>()[0].HcToRetry)) return false;
        Flow.addActionLotteryStart(isFree, sku =>
        {
            var cells = DefinitionsManager.SharedInstance.Table<TLotteryReward>()[sku]!.Cells;
            var (good, amount) = cells[random.Next(cells.Count)];
            Flow.addActionLotteryEnd(TSingleReward.strToEnum(good), amount, null);
        });
        return true;
    }

    private static bool Calendar(Random random)
    {
        if (!DailyRewardsManager.Instance.CanPurchase) return false;
        DailyRewardsManager.Instance.purchase(null);
        return true;
    }

    private static bool Dress(Random random)
    {
        const string Skin = "skin_0000_festival";
        if (!SkinsManager.Instance.ObtainedSkins.Contains(Skin))
        {
            if (!Pay(SkinsManager.Instance.getSkin(Skin)!.Price)) return false;
            Flow.addActionSkinPurchase(Skin, null);
        }
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.Sku == "creature_0000")) is not { } creature) return false;
        if (creature.SkinSku.Length > 0) Flow.addActionSkinUndress([creature.ID], null);
        else Flow.addActionSkinDress([creature.ID], Skin, null);
        return true;
    }

    private static bool LearnSpell(Random random)
    {
        var avatar = AvatarManager.Instance;
        if (avatar.HouseSku.Length == 0) Flow.addActionAvatarSetHouse("magic_house_0000", null);
        else if (avatar.countLastNode() > 0 && random.Next(3) == 0)
        {
            if (!Spend($"sc:{avatar.SCPerNodeRemove * avatar.countLastNode()}")) return false;
            Flow.addActionAvatarRemoveLastSpell(null);
        }
        else if (NextSpell(avatar, random.Next(1, 3)) is { } next && Pay($"spellPoint:{avatar.SpellPointPerNode}"))
            Flow.addActionAvatarBuySpell(next.Sku, null);
        return true;
    }

    /// <param name="way">Which of the two ways is taken where one can be chosen.</param>
    private static ISpellNode? NextSpell(AvatarManager avatar, int way)
    {
        var here = avatar.getHighestPosition();
        return avatar.getFirstNotApplied(here) ?? avatar.getFirst($"{(here == "" ? 1 : avatar.getFirst(here)!.Column + 1)},{way}");
    }

    private static bool ClearAtOnce(Random random)
    {
        var (level, times) = (LevelManager.Instance.getDifficultyLevel("difficulty_level_0003")!, random.Next(1, 3));
        if (LimitationsManager.Instance.getTickets(eDifficultyLevel.E_EASY) < times) return false;
        for (var time = 0; time < times; time++)
            if (!Pay(level.Price + ";instantTicket:1")) return false;
        var rewards = new TRewardPack();
        for (var time = 0; time < times; time++) rewards.addReward(RewardsParser.getRewards(level.RewardsInstant));
        Flow.addActionDungeonInstant(level.Sku, times, ref rewards, null, null);
        return true;
    }

    private static bool Stall(Random random)
    {
        var stall = MagicalShopManager.Instance;
        var slot = random.Next(Math.Max(1, stall.CurrentSlots));
        if (slot >= stall.Slots.Count || !stall.Slots[slot].Available) return false;
        if (!Spend(stall.Slots[slot].CurrencyType, stall.Slots[slot].Price)) return false;
        Flow.addactionMagicalShopPurchaseItem(slot, stall.Slots[slot].Rewards, null);
        return true;
    }

    private static bool Letters(Random random)
    {
        if (InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT) is { Count: > 0 } gifts) Flow.addActionInboxCollect(gifts.getAt(0), null);
        else
        {
            Flow.addActionPromoCode("GOODNAP", null);
            Flow.addActionInboxGetAll();
        }
        return true;
    }

    private static bool TryAgain(Random random)
    {
        if (Any(random, Creatures.Obtained.items()) is not { } creature || !Pay(CurrenciesManager.Instance.getReRollPrice(creature.Element))) return false;
        Flow.addActionCreatureReRoll(creature.ID, null);
        return true;
    }

    private static bool Heroic(Random random)
    {
        if (Any(random, Creatures.Obtained.items().Where(static creature => creature.HeroicRank < 3)) is not { } creature) return false;
        var food = Creatures.Obtained.items()
            .Where(other => other != creature && other.Family == creature.Family)
            .Take(creature.HeroicRank + 1)
            .Select(static other => other.ID)
            .ToArray();
        if (food.Length <= creature.HeroicRank) return false;
        if (HeroicStarsManager.Instance.getItemAmountAndSC(creature) is not { } price || !Pay($"sc:{price.RankUpSC}")) return false;
        Flow.addActionHeroic(creature.HeroicRank == 0 ? "attack" : creature.HeroicStat, food, creature.ID, null);
        return true;
    }
}
