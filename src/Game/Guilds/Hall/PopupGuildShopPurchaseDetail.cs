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
    [Part("LimitationInfo")] private SceneObject room = null!;
    [Part("ButtonBuyGuildCurrency")] private PriceButton buy = null!;

    private ShopManager.TItem? mItem;
    private bool mBought;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_GUILD_COINS];

    public override void configure(string parameters)
    {
        mItem = ShopManager.Instance.get(parameters.Split(',')[0]);
        if (mItem is not { } item) return;
        UIUtils.loadRawImageKeepingHeightAR(packImage, item.Image);
        var goods = ShopManager.getShownRewards(item.Rewards);
        goods.addLoot(rewards, RewardsParser.eUIType.E_GRID_AMOUNT);
        room.SetActive(goods.hasRuneRewards());
        buy.setUp(new TRewardPack([TSingleReward.createReward("guildCoin", (int)item.Price)!]), __buy);
    }

    public override void translate()
    {
        if (mItem is not { } item) return;
        UIUtils.setText(title, TranslationsManager.Instance.get(item.TIDTitle));
        UIUtils.setText(description, TranslationsManager.Instance.get(item.TIDDescription));
        UIUtils.setText(limitation, item.LimitText);
        UIUtils.setLimitationInfo(room);
    }

    public override void forceClose() => Flow.changeState(E_GUILDS_MAIN, close);

    /// <summary>A glyph is shown with its values, to keep or to sell.</summary>
    public void purchaseDone(TRewardPack pack)
    {
        mBought = true;
        if (pack.getRewardAt(0) is TSingleReward_Rune rune) Flow.changeState(E_NEW_RUNE, close, rune.ID.ToString(CultureInfo.InvariantCulture) + ",");
        else Flow.changeState(E_GUILD_SHOP_PURCHASE_REWARD, close, pack.ToText());
    }

    /// <summary>A glyph needs a place on the shelf.</summary>
    private void __buy()
    {
        if (mBought || mItem is not { IsAvailable: true } item) return;
        if (RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_All()).hasRuneRewards() && !LimitationsManager.Instance.isFreeUnderLimit(0))
        {
            Flow.changeState(E_GUILD_SHOP_PURCHASE_LIMIT, null, item.Sku + ",");
            return;
        }
        ShopManager.Instance.buy(item);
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
