using Stonewake.Rules.Campaign;
using Stonewake.Rules.Wire;

namespace Stonewake.Server.Tests;

public sealed class ClockTests : ServerTest
{
    private const string Velvet = "exclusive_stone_velvet";

    public ClockTests() : base(static settings => settings with { NewPlayer = WinFirstRegion }) => Client.Do("universe");

    /// <summary>Where a level may be cleared at once.</summary>
    private static void WinFirstRegion(JsonObject account)
    {
        account["pve"]!["dungeonsDifficultyLevels"] = new JsonArray([.. PlayedGame.EasyLevels()]);
        account["profile"]!["instantTicket"] = 20;
        account["profile"]!["exclusiveStoneParts"] = new JsonObject { [Velvet] = 1000 };
    }

    [Fact]
    public void A_new_day_is_told_once_also_when_the_player_was_there_at_midnight()
    {
        Client.Do("avatar/levelup", new() { ["level"] = 2 });
        Assert.Equal(1, Client.Do("universe").Int("levelWhenStartedDailyMissions"));
        Clock.Now += TimeSpan.FromHours(5);
        Client.Do("daily/reload");
        var whole = Client.Do("universe");
        Assert.Equal((true, true, true, 2),
            (whole.Flag("dailyReset"), whole.Flag("weeklyReset"), whole.Flag("monthlyReset"), whole.Int("levelWhenStartedDailyMissions")));
        Assert.False(Client.Do("universe").Has("dailyReset"));
    }

    [Fact]
    public void A_place_that_is_won_once_a_day_is_open_again_the_next_day()
    {
        Client.Do("dungeon/special/start", new() { ["dungeonLevel"] = "sd_level_0262" });
        Client.Do("dungeon/special/end", new() { ["dungeonLevel"] = "sd_difficulty_0262", ["success"] = true });
        Assert.Equal((1, 1, 1), Won());
        Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal((0, 0, 0), Won());

        (int, int, int) Won()
        {
            var whole = Client.Do("universe");
            int In(string period) =>
                whole.At(period).At("progress").At("completeDungeon").At("pve").At("specialDungeon")
                    .At("special_dungeon_region_0015").Int("sd_difficulty_0262");
            return (In("dailyMissions"), In("weeklyMissions"), In("monthlyMissions"));
        }
    }

    /// <summary>He has set out in time, but the line is slow.</summary>
    [Fact]
    public void Who_is_heard_after_midnight_learns_that_a_place_has_closed()
    {
        JsonObject kettle = new() { ["dungeonLevel"] = "sd_level_0016" };
        Assert.False(Client.Do("dungeon/special/start", kettle).Flag("refused"));
        Clock.Now += TimeSpan.FromHours(5);
        Assert.True(Client.Do("dungeon/special/start", kettle).Flag("refused"));
    }

    [Fact]
    public void A_month_that_ends_during_a_battle_takes_nothing_that_the_twin_towers_hold()
    {
        var prize = PlayedGame.Rows<TSpecialReward>().First(static prize => prize.Sku == "trial_repeat_01");
        foreach (var level in PlayedGame.Rows<SpecialLevel>().Where(static level => level.Region == "special_dungeon_region_0007"))
        {
            Client.Do("dungeon/special/start", new() { ["dungeonLevel"] = level.Sku });
            if (level.DifficultyLevel == prize.DifficultyLevel) Clock.Now += TimeSpan.FromHours(5);
            Client.Do("dungeon/special/end", new() { ["dungeonLevel"] = level.DifficultyLevel, ["success"] = true });
            if (level.DifficultyLevel == prize.DifficultyLevel) break;
        }
        var before = Client.Money();
        JsonObject found = new() { ["rewardsSku"] = prize.Sku, ["rewards"] = new JsonArray(new JsonObject { ["type"] = "sc", ["quantity"] = 5 }) };
        for (var times = 0; times <= prize.TimeGiven; times++) Client.Do("dungeon/special/rewards", found);
        Assert.Equal(before + 5 * prize.TimeGiven, Client.Money());
    }

    [Fact]
    public void The_time_of_an_offer_begins_with_the_level_that_shows_it()
    {
        Assert.Empty(Client.Do("specialoffers/get")!.AsObject());
        Clock.Now += TimeSpan.FromDays(20);
        Client.Do("avatar/levelup", new() { ["level"] = 7 });
        var offer = Client.Do("specialoffers/get").At("starter").Items("specialOffers")![0];
        Assert.Equal(14, (offer.Long("expiresIn") - offer.Long("firstShow")) / TimeSpan.MillisecondsPerDay);
        Assert.Equal(Clock.Now.ToUnixTimeMilliseconds(), offer.Long("firstShow"));
    }

    [Fact]
    public void Offers_ask_to_be_seen_while_they_are_new_and_in_their_last_days_and_never_two_in_a_day()
    {
        Client.Do("avatar/levelup", new() { ["level"] = 7 });
        Assert.Equal(["offer_starter"], Asking());
        Assert.Empty(Asking());
        Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(["offer_normal_moving"], Asking());
        Clock.Now += TimeSpan.FromDays(1);
        Assert.Empty(Asking());
        Clock.Now += TimeSpan.FromDays(11);
        Assert.Equal(["offer_starter"], Asking());

        string[] Asking() => [.. Client.Do("specialoffers/get", new() { ["trigger"] = "GAME_ENTER" })!.AsObject()
            .SelectMany(static offers => offers.Value.Items("specialOffers")!)
            .Where(static offer => offer.Flag("showPopUp"))
            .Select(static offer => offer.Text("sku"))];
    }

    [Fact]
    public void A_clock_that_was_wrong_for_a_while_opens_nothing_and_takes_nothing_away()
    {
        Clock.Now += TimeSpan.FromDays(3650);
        Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = "difficulty_level_0000" });
        Client.Do("gatcha/stone", new() { ["gatchaSKU"] = "gatcha_stone_small", ["isFree"] = true });
        Client.Do("monthly/collect", new() { ["sku"] = "login_01_01" });
        Client.Do("shop/purchase", new() { ["itemSku"] = "shop_free_daily" });
        Client.Do("vouchers/apply", new() { ["token"] = "GOODNAP" });
        Client.Do("dungeon/instant", new() { ["dungeonDifficultyLevel"] = "difficulty_level_0000", ["difficulty"] = "easy", ["tickets"] = 20 });
        Assert.True(Client.Do("universe").At("limitedPurchasesGrantedAt").Has("shop_free_daily"));
        Clock.Now -= TimeSpan.FromDays(3650);
        var whole = Client.Do("universe");
        var energy = whole.At("profile").Int("energy");
        Assert.True(whole.At("limitedPurchasesGrantedAt").Has("shop_free_daily"));
        Assert.All([whole.At("profile").At("freebies").Long("gatchaCreature"), whole.At("profile").At("monthlies").Long("remaining")],
            static left => Assert.InRange(left, 1, TimeSpan.MillisecondsPerDay));
        Clock.Now += TimeSpan.FromHours(2);
        Assert.True(Client.Do("time/sync").Int("energy") > energy);
        Clock.Now += TimeSpan.FromDays(1);
        whole = Client.Do("universe");
        var profile = whole.At("profile");
        Assert.False(whole.At("limitedPurchasesGrantedAt").Has("shop_free_daily"));
        Assert.Equal(0, profile.At("ticketsStatus").At("easy").Int("spentTickets"));
        Assert.NotEmpty(Client.Do("inbox/getall").Items("inbox")!);
        Assert.Equal((0, 0), (profile.At("freebies").Long("gatchaCreature"), profile.At("monthlies").Long("remaining")));
    }

    [Fact]
    public void Whoever_takes_todays_free_things_a_moment_too_soon_has_them_once_and_pays_nothing()
    {
        Take();
        var before = Client.Do("universe");
        var midnight = new DateTimeOffset(Clock.Now.UtcDateTime.Date.AddDays(1), TimeSpan.Zero);
        Clock.Now = midnight.AddMilliseconds(-600);
        Take();
        Clock.Now = midnight.AddSeconds(1);
        var after = Client.Do("universe");
        Assert.Equal(before.Items("creatures")!.Count + 1, after.Items("creatures")!.Count);
        Assert.Equal((before.At("profile").Int("sc"), before.At("profile").Int("hc")), (after.At("profile").Int("sc"), after.At("profile").Int("hc")));
        Assert.All(["gatchaCreature", "lottery"],
            free => Assert.InRange(after.At("profile").At("freebies").Long(free), TimeSpan.MillisecondsPerHour, TimeSpan.MillisecondsPerDay));

        void Take()
        {
            Client.Do("gatcha/stone", new() { ["gatchaSKU"] = "gatcha_stone_small", ["isFree"] = true });
            Client.Do("lottery/start", new() { ["lotterySku"] = "lottery_0001", ["isFree"] = true });
            Client.Do("lottery/end", new() { ["reward"] = "smallPotion", ["amount"] = 2 });
        }
    }

    [Fact]
    public void A_scratch_card_of_yesterday_leaves_todays_free_one()
    {
        Client.Do("lottery/start", new() { ["lotterySku"] = "lottery_0001", ["isFree"] = true });
        Clock.Now = new(Clock.Now.UtcDateTime.Date.AddDays(1).AddSeconds(10), TimeSpan.Zero);
        Assert.Equal(0, Client.Do("lottery/end", new() { ["reward"] = "smallPotion", ["amount"] = 2 }).At("freebies").Long("lottery"));
    }

    /// <summary>Also if he had all the Pep that he can have, and some came back meanwhile.</summary>
    [Fact]
    public void A_battle_that_ended_with_the_program_costs_nothing_and_counts_for_nothing()
    {
        var before = Client.Do("universe");
        Fight("start");
        Clock.Now += TimeSpan.FromHours(1);
        var after = Client.Do("universe");
        Assert.Equal((before.At("profile").Int("energy"), 0), (after.At("profile").Int("energy"), Spent(after)));
        Fight("start");
        Fight("end");
        Assert.True(Spent(Client.Do("universe")) > 0);

        void Fight(string what) => Client.Do("dungeon/" + what, new() { ["dungeonDifficultyLevel"] = "difficulty_level_0000" });
        static int Spent(JsonNode? whole) => whole.At("dailyMissions").At("progress").At("BY_DUNGEON").At("pve").At("dungeon").At("region_0000")
            .At("difficulty_level_0000").At("spendCurrencyDungeon").Int("energy");
    }

    [Fact]
    public void Who_was_seen_in_a_velvet_stone_comes_out_of_it_also_when_its_week_ends_meanwhile()
    {
        var seen = Client.Do("gatcha/exclusive/next", new() { ["exclusiveSKU"] = Velvet }).Text("nextCreature");
        Clock.Now += TimeSpan.FromDays(7);
        Client.Do("gatcha/exclusive/open", new() { ["exclusiveSKU"] = Velvet, ["useParts"] = true, ["creatureId"] = 900 });
        Assert.Equal(seen, Client.Do("universe").Items("creatures")!.Single(static creature => creature.Long("id") == 900).Text("sku"));
    }

    [Fact]
    public void Time_in_which_a_good_was_full_brings_nothing_after_it_is_used()
    {
        void Fight() => Client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = "difficulty_level_0000" });
        var full = Client.Do("time/sync").Int("energy");
        Fight();
        var left = Client.Do("time/sync").Int("energy");
        Assert.True(left < full);
        Clock.Now += TimeSpan.FromDays(1);
        // Counting what is held fills it up.
        Client.Do("avatar/sethouse", new() { ["magicHouse"] = "magic_house_0000" });
        Client.Do("shop/purchase", new() { ["itemSku"] = "shop_free_daily" });
        Clock.Now += TimeSpan.FromDays(1);
        Fight();
        Clock.Now += TimeSpan.FromMinutes(4);
        Assert.Equal(left, Client.Do("time/sync").Int("energy"));
        Clock.Now += TimeSpan.FromMinutes(2);
        Assert.Equal(left + 1, Client.Do("time/sync").Int("energy"));
    }

    [Fact]
    public void A_clock_that_is_set_back_brings_neither_play_money_nor_another_season()
    {
        var (uid, token) = Client.Identity;
        var vault = new AESEncryptionVault(ServerProcess.Secret);
        string Ask(string path, string body) => Client.Post(path, $"?uid={uid}&token={token}", body).Body;
        double Money() => JsonNode.Parse(Ask("/api/store/products", "{}")).Number("money");
        string Season() => JsonNode.Parse(vault.Decrypt(Ask("/api/season/getUserData", vault.Encrypt("{}")))).Text("season");
        var money = Money();
        Assert.Equal("season_01", Season());
        foreach (var (days, months, season) in new[] { (20, 1, "02"), (-20, 1, "02"), (-62, 1, "11"), (31, 2, "12") })
        {
            Clock.Now += TimeSpan.FromDays(days);
            Assert.Equal((money + 5 * months, "season_" + season), (Money(), Season()));
        }
    }

    [Fact]
    public void Parts_of_a_millisecond_do_not_end_a_limit()
    {
        Client.Do("shop/purchase", new() { ["itemSku"] = "shop_free_daily" });
        Clock.Now += TimeSpan.FromMicroseconds(500);
        Assert.True(Client.Do("universe").At("limitedPurchasesGrantedAt").Has("shop_free_daily"));
    }
}
