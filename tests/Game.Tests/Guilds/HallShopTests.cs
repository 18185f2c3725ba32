using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>What is bought in the hall is shown there.</summary>
public sealed class HallShopTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_glyph_is_shown_with_its_values_to_keep_or_to_sell()
    {
        var before = Buy("guild_shop_0005", E_NEW_RUNE);
        var found = Assert.Single(RuneManager.Instance.Obtained.Values, rune => !before.Contains(rune.ID));
        Assert.Equal(UIUtils.formatWhole(RuneManager.Instance.getSCPriceForSellingRune(found.ID)), game.Text("AmountSell"));
        game.Tap("ButtonSell");
        AssertBackInHall();
        Assert.False(RuneManager.Instance.Obtained.ContainsKey(found.ID));
    }

    [Fact]
    public void Anything_else_is_shown_alone()
    {
        Buy("guild_shop_0001", E_GUILD_SHOP_PURCHASE_REWARD);
        game.Tap("ButtonCollect");
        AssertBackInHall();
    }

    private HashSet<string> Buy(string sku, ManagerGameFlow.eGameState shown)
    {
        game.LogIn();
        var guilds = ManagerGuilds.getThis();
        game.RunUntil(() => guilds.IsInitialized);
        // Only a bright hall sells everything.
        guilds.createOrEditGuild(create: true, new("Shoppers", "We only look.", true, true, "", EmblemParts.Random().AddTo([])), static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(() => guilds.IsIdle && guilds.UserGuildId.Length > 0);
        ManagerGameFlow.getThis().addActionGuildPotionConsume("guild_potion_1", 1000);
        game.Settle();
        var runes = RuneManager.Instance.Obtained.Keys.ToHashSet();
        var groats = PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN);
        game.Go(E_GUILDS_MAIN);
        game.Go(E_GUILD_SHOP_PURCHASE, sku);
        game.Run(1);
        game.Tap("ButtonBuyGuildCurrency");
        game.RunUntil(() => ManagerGameFlow.getThis().CurrentState == shown);
        game.Run(1);
        Assert.Equal(groats - ShopManager.Instance.get(sku)!.Price, PlayerProfile.Instance.getCurrency(Currency.eType.E_GUILD_COIN));
        return runes;
    }

    private void AssertBackInHall()
    {
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_GUILDS_MAIN && !PopupManager.Instance.PopupsOpen);
        Assert.True(game.Find("ButtonShop").Exists());
    }
}
