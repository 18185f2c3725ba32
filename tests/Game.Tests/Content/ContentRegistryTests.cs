/*
 * Checks that content is built lazily from the definition tables and built again only after its
 * table was reported as changed. The tests change rows in memory with SetValue, name the file
 * through addFilesToReload and call reloadContent, then compare the data with the counters fills,
 * after and reloads. Other tests cover reading before initializeContent, and tables that arrive
 * one at a time through Update.
 */
using Stonewake.Engine;
using Stonewake.Rules.Economy;

namespace Stonewake.Game.Tests.Content;

public sealed class ContentRegistryTests
{
    private static readonly string RetryPrice = PlayedGame.Rows<Prices>()[0].HcLevelRetry.ToString();

    private int fills, after, reloads;

    /// <summary>
    /// Serves as the builder of both holders and reads from the category it is handed, so each
    /// holder gets the value of its own rows.
    /// </summary>
    private void Count(string category, ref string content)
    {
        fills++;
        content = DefinitionsManager.SharedInstance.GetDefinition(category, "prices")!.Get("hcLevelRetry");
    }

    [Fact]
    public void Content_is_built_when_it_is_read_and_again_when_its_table_has_changed()
    {
        _ = new HeadlessHost();
        var registry = GameContentManager.Instance;
        registry.Reloaded += () => reloads++;
        var read = registry.addContentWithDependencies<string>(Count, [() => after++], "Content/pricesDefinitions");
        var unread = registry.addContent<string>(Count, "Content/pricesDefinitions", "Content/missing");
        registry.initializeContent();
        registry.initializeContent();
        Assert.Equal(0, fills);
        Assert.Equal(RetryPrice, read.Data);

        // Each holder has rows of its own.
        DefinitionsManager.SharedInstance.GetDefinition(read.Category, "prices")!.SetValue("hcLevelRetry", "7000");
        // The row has changed, but only the regions are named here, so the old value stays and
        // Reloaded is not raised.
        registry.addFilesToReload(["regionsDefinitions"]);
        registry.reloadContent();
        Assert.Equal((RetryPrice, 0), (read.Data, reloads));
        registry.addFilesToReload(["pricesDefinitions"]);
        registry.reloadContent();
        registry.reloadContent();
        // The order in the tuple matters, as reading Data is what builds it. read was built twice
        // and unread once, which makes 3 fills; the follow-up action belongs to read alone and ran
        // 2 times. The second reload had nothing left to do, so reloads is 1.
        Assert.Equal(("7000", RetryPrice, 3, 2, 1), (read.Data, unread.Data, fills, after, reloads));
        Assert.Equal((read.Category, ""), (registry.getCategoryForFile("Content/pricesDefinitions"), registry.getCategoryForFile("pricesDefinitions")));
    }

    [Fact]
    public void Who_reads_too_early_does_not_empty_the_content_for_all()
    {
        _ = new HeadlessHost();
        MagicHouseManager.Instance.addContentCategories();
        // This early read must not leave an empty result behind, or the same call after
        // initializeContent would still return null.
        Assert.Null(MagicHouseManager.Instance.getMagicHouseAt(0));
        GameContentManager.Instance.initializeContent();
        Assert.NotNull(MagicHouseManager.Instance.getMagicHouseAt(0));
    }

    [Fact]
    public void Tables_can_arrive_one_after_another_while_the_game_goes_on()
    {
        _ = new HeadlessHost();
        var tables = DefinitionsManager.SharedInstance;
        // The category "none" has no files and must not keep IsInitialised from becoming true.
        tables.Initialise_OnDemand_Internal(new() { ["prices"] = ["Content/pricesDefinitions"], ["none"] = [], ["regions"] = ["Content/regionsDefinitions"] });
        Assert.Null(tables.GetDefinitions("prices"));
        Assert.True(Patience.Await(() => Arrived("prices")));
        Assert.Equal(RetryPrice, tables.GetDefinition("prices", "prices")!.Get("hcLevelRetry"));
        // One category arrives before the next: prices can be read while regions is still null,
        // and no Update runs between these checks.
        Assert.Null(tables.GetDefinitions("regions"));
        Assert.False(tables.IsInitialised);
        Assert.True(Patience.Await(() => Arrived("regions")));
        Assert.True(tables.IsInitialised);

        bool Arrived(string category)
        {
            tables.Update();
            return tables.GetDefinitions(category) is not null;
        }
    }

    [Fact]
    public void A_record_follows_its_table()
    {
        _ = new TestGame();
        GameContentManager.Instance.Reloaded += () => reloads++;
        Assert.NotEqual("sc:1", Calendar()["login_01_01"]!.Reward);
        DefinitionsManager.SharedInstance.GetDefinition("login_01_01")!.SetValue("reward", "sc:1");
        GameContentManager.Instance.addFilesToReload(["monthlyRewardsDefinitions"]);
        GameContentManager.Instance.reloadContent();
        Assert.Equal(("sc:1", 1), (Calendar()["login_01_01"]!.Reward, reloads));

        static Table<TDailyReward> Calendar() => DefinitionsManager.SharedInstance.Table<TDailyReward>();
    }

    [Fact]
    public void A_value_that_cannot_be_read_changes_nothing_and_is_named()
    {
        var game = new TestGame();
        var price = PricesManager.Instance.hcLevelRetry;
        // The row itself now holds "ten", but the price built earlier stays in use and the message
        // names file, line, row and column.
        DefinitionsManager.SharedInstance.GetDefinition("prices")!.SetValue("hcLevelRetry", "ten");
        GameContentManager.Instance.addFilesToReload(["pricesDefinitions"]);
        GameContentManager.Instance.reloadContent();
        Assert.Equal(price, PricesManager.Instance.hcLevelRetry);
        Assert.Contains("Error: [Resources] Content/pricesDefinitions, line 3, prices: hcLevelRetry=\"ten\" is not a number.", game.Messages);
    }
}
