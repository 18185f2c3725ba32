using Stonewake.Rules.Economy;
using static Stonewake.Game.Rewards.TSingleReward;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;

namespace Stonewake.Game.Tests.Rewards;

[Trait("Checks", "Content")]
public sealed class RewardTests
{
    private const TrackingStatesManager.eWhere Where = TrackingStatesManager.eWhere.Dungeon;
    private const InboxTray.Letter.eSource Battle = InboxTray.Letter.eSource.btl;

    private readonly TestGame game = new();

    /// <summary>Kinds that only show something, grow somebody, or belong to features that keep no count yet.</summary>
    private static readonly eRewardType[] Uncounted = [none, multiRune, creaturePartGeneric, xp, xpAvatar, xpGuild, battleCommand];

    [Fact]
    public void What_is_granted_is_there_and_can_be_paid()
    {
        foreach (var type in Enum.GetValues<eRewardType>().Except(Uncounted))
        {
            var sku = type switch
            {
                rune => "rune_01_1_3",
                evolutionItem => "evolve_item_0005",
                creature => "creature_0000",
                guildPotion => "guild_potion_1",
                _ => ""
            };
            // Ten cards are known by name; content has three.
            if (createReward(type, type is rune or creature ? 1 : 3, sku) is not { } reward || reward is SingleReward_Gatcha { Sku: "" }) continue;
            var pack = new TRewardPack([reward]);
            var had = pack.hasEnough();
            pack.collectRewards(Where, Battle, false);
            var (has, paid) = (pack.hasEnough(), pack.spend(Where, ""));
            Assert.Equal((type, false, true, true, type == rankingPoint), (type, had, has, paid, pack.hasEnough()));
        }
        Assert.DoesNotContain(game.Messages, message => message.StartsWith("Exception", StringComparison.Ordinal));
    }

    [Fact]
    public void Every_good_is_in_the_table_with_a_name_and_a_picture()
    {
        var rows = GoodNames.Rows;
        Assert.Empty(Enum.GetNames<eRewardType>().Except(rows.Select(static row => row.Name)).Except([nameof(none)]));
        Assert.Empty(Enum.GetNames<Currency.eType>().Except(rows.Select(static row => row.Currency)).Except(["E_COUNT", "E_NONE"]));
        var faults = new List<string>();
        // The bought half of the season has no name of its own.
        foreach (var row in rows.Where(static row => row.Currency != "" && row.IsWord && row.Name != "battlePass"))
        {
            if (!Enum.IsDefined(typeof(Currency.eType), row.Currency)) faults.Add($"{row.Name}: Currency.eType has no {row.Currency}.");
            if (!Enum.TryParse<eRewardType>(row.Name, out var type)) faults.Add($"{row.Name}: eRewardType has no such word.");
            else if (createReward(type, 3) is null) faults.Add($"{row.Name} has no line in CurrencyRewards.cs.");
            if (World.Current.Assets.Load<Texture>(row.Icon) == null) faults.Add($"{row.Name}: there is no picture {row.Icon}.");
            faults.AddRange(new[] { "_SINGULAR", "_PLURAL" }.Where(form => !TranslationsManager.Instance.Has(row.TextId + form))
                .Select(form => $"{row.Name}: there is no text {row.TextId}{form}."));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Theory]
    [InlineData("sc:100;hc:5;sc:50", "sc:150 hc:5")]
    [InlineData("smallPotion:1;sc:1;smallPotion:2", "smallPotion:3 sc:1")]
    [InlineData("rune:rune_01_1_3;rune:rune_01_1_3", "rune:2")]
    [InlineData("daily:3[sc:10];daily:5[sc:10];sc:10", "sc:10 sc:10 sc:10")]
    public void Like_rewards_become_one(string formula, string joined)
    {
        var pack = RewardsParser.getRewards(formula, new RewardsParser.Option_All());
        pack.joinRewards();
        Assert.Equal(joined, Describe(pack));
    }

    [Fact]
    public void Things_that_were_joined_are_granted_one_by_one()
    {
        var pack = RewardsParser.getRewards("rune:rune_01_1_3;rune:rune_01_1_3;creature:creature_0000;creature:creature_0000;creature:creature_0000");
        pack.joinRewards();
        pack.collectRewards(Where, Battle, false);
        Assert.Equal((2, 3), (RuneManager.Instance.Obtained.Count, CreatureManager.Instance.Obtained.items().Count()));
        Assert.Equal((2, 3), (pack.getRuneIDs().Count, pack.getCreatureIDs().Count));
    }

    [Fact]
    public void Journeys_teach_no_more_than_the_last_level_asks_for()
    {
        for (var i = 0; i < 3; i++) new TRewardPack([new TSingleReward_XPExpedition(900)]).collectRewards(Where, Battle, false);
        Assert.Equal(1950, PlayerProfile.Instance.getCurrency(Currency.eType.E_EXPEDITION_XP));
    }

    [Fact]
    public void A_pack_survives_its_text()
    {
        var pack =
            RewardsParser.getRewards("sc:5;smallPotion:3;mediumGatchaStone:1;smallFireEvolutionItem:4;creature:creature_0000;rune:rune_01_1_3;smallKey:2",
                new RewardsParser.Option_Victory());
        var text = pack.ToText();
        Assert.Equal(text, TRewardPack.FromString(text).ToText());
        Assert.Equal(Describe(pack), Describe(TRewardPack.FromString(text)));
        Assert.Equal(0, TRewardPack.FromString("[{\"type\":\"creature\"},null,3,{\"type\":\"nothing\",\"quantity\":1}").Count);
    }

    /// <summary>Letters of the coming days are written with these words.</summary>
    [Theory]
    [InlineData("smallFireEvolutionItem")]
    [InlineData("bigAnimaEvolutionItem")]
    [InlineData("epicGuildXpPotion")]
    [InlineData("smallPotion")]
    public void A_good_knows_its_word(string word) => Assert.Equal(word, RewardsParser.getRewards($"daily:7[{word}:2]").getRewardAt(0)!.Word.ToString());

    [Theory]
    [InlineData(1000, 5, 250, 75)]
    [InlineData(1000, 1, 0, 0)]
    [InlineData(7, 4, 2, 0)]
    public void The_team_shares_its_experience(int sum, int fighters, int perCreature, int perAvatar)
    {
        RewardsParser.getRewards($"victory[xp:{sum}]", new RewardsParser.Option_Victory()).getXPReward(out var creature, out var avatar, fighters);
        Assert.Equal((perCreature, perAvatar), (creature, avatar));
    }

    [Fact]
    public void Daily_goods_and_saved_energy_wait_in_the_inbox()
    {
        var pack = RewardsParser.getRewards("energy:10;daily:3[sc:5];sc:7", new RewardsParser.Option_All());
        pack.collectRewards(Where, InboxTray.Letter.eSource.ach, false);
        Assert.Equal((0, 7), (PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY), PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT)));
    }

    private static string Describe(TRewardPack pack) =>
        string.Join(' ', Enumerable.Range(0, pack.Count).Select(index => $"{pack.getRewardAt(index)!.Type}:{pack.getRewardAt(index)!.Amount}"));
}
