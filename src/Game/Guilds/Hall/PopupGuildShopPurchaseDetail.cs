using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds;

/// <summary>Something from the hall's shop. Parameters: its sku, and whatever else the shop says about it.</summary>
public sealed class PopupGuildShopPurchaseDetail : IPopup
{
    [Part("PackImage")] private SceneObject packImage = null!;
    [Part("Title")] private TextView title = null!;
    [Part("Detail")] private TextView description = null!;
    [Part("Rewards")] private SceneObject rewards = null!;
    [Part("TimeLimitation")] private TextView limitation = null!;
    [Part("ButtonBuyGuildCurrency")] private PriceButton buy = null!;

    private ShopManager.TItem? mItem;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_GUILD_COINS];

    public override void configure(string parameters)
    {
        mItem = ShopManager.Instance.get(parameters.Split(',')[0]);
        if (mItem is not { } item) return;
        UIUtils.loadRawImageKeepingHeightAR(packImage, item.Image);
        RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_Expanded()).addLoot(rewards, RewardsParser.eUIType.E_GRID_AMOUNT);
        buy.setUp(new TRewardPack([TSingleReward.createReward("guildCoin", (int)item.Price)!]), __buy);
    }

    public override void translate()
    {
        if (mItem is not { } item) return;
        UIUtils.setText(title, TranslationsManager.Instance.get(item.TIDTitle));
        UIUtils.setText(description, TranslationsManager.Instance.get(item.TIDDescription));
        UIUtils.setText(limitation, item.Frequency?.AvailabilityToTextShop() ?? "");
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close);

    /// <summary>A glyph needs a place on the shelf.</summary>
    private void __buy()
    {
        if (mItem is not { IsAvailable: true } item) return;
        if (RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_All()).hasRuneRewards() && !LimitationsManager.Instance.isFreeUnderLimit(0))
        {
            ManagerGameFlow.getThis().changeState(E_GUILD_SHOP_PURCHASE_LIMIT, null, item.Sku + ",");
            return;
        }
        ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, () =>
        {
            close();
            ShopManager.Instance.buy(item);
        });
    }
}

/// <summary>An offer of the hall's shop, and the level that the guild needs for it.</summary>
public sealed class ScreenShopItemGuildLimitedOffer : TimedShopItem
{
    [Part("ImageLevel")] private SceneObject mGOImageLevel = null!;
    [Part("GuildRequiredText")] private TextView mGOGuildLevel = null!;

    public override string LabelText => "TID_SHOP_LIMITED";

    private bool IsLocked => ManagerGuilds.getThis().getUserGuildLevel() < Item.GuildLevel;
    private string Refusal => TranslationsManager.Instance.get("TID_GUILDS_LOCKED_ITEM", Item.GuildLevel.ToString(CultureInfo.InvariantCulture));

    protected override bool CanBuy => base.CanBuy && !IsLocked;
    protected override string Refused => IsLocked ? Refusal : "";

    public override void translate()
    {
        base.translate();
        UIUtils.setGOVisible(mGOImageLevel, IsLocked);
        UIUtils.setText(mGOGuildLevel, IsLocked ? Refusal : "");
    }
}
