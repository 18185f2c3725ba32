namespace Stonewake.Game.Arena;

/// <summary>The arena's own shelf, where a good name is worth something.</summary>
public sealed class ScreenPVPMainShop() : ShopShelf(ShopManager.EShopType.E_PVP);
