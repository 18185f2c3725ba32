namespace Stonewake.Game.Flow;

/// <summary>The shop lies over every other place, and leads back there.</summary>
public sealed partial class ManagerGameFlow
{
    private eGameState mPrevState;

    /// <summary>Where the shop leads back to.</summary>
    internal eGameState PreviousState => mPrevState;

    /// <summary>Opens the shop on a currency. False if the screen does not open.</summary>
    public bool openShop(string buttonName, string currency)
    {
        TrackingStatesManager.Instance.TrackShopEntry(buttonName);
        if (!ScreenManager.Instance.enqueue("Shop", "", UIManager.eUILayer.E_NORMAL_UI).Exists(out var shop)) return false;
        ShowShelf(shop, currency);
        if (CurrentState == eGameState.E_SHOP) return true;
        mPrevState = CurrentState;
        EnterShop();
        return true;
    }

    /// <summary>To the shop from a screen that makes room for it. Its parameter is the state to lead back to.</summary>
    internal Outcome ToShop(TTransition to)
    {
        var back = Enum.TryParse<eGameState>(to.mParam1, out var wanted) && Enum.IsDefined(wanted) ? wanted : CurrentState;
        return Steps.ToScreen(to, "Shop").Then(() => mPrevState = back);
    }

    /// <param name="part">A currency of which the player wants more, or the word of a shortcut.</param>
    private static void ShowShelf(SceneObject shop, string part)
    {
        if (shop.Get<ScreenShop>().Exists(out var shelf)) shelf.fill(part);
    }

    /// <summary>The screen closes itself.</summary>
    public bool closeShop(bool changeState = true)
    {
        if (!changeState || CurrentState != eGameState.E_SHOP) return true;
        TellPlace(mPrevState, CurrentState);
        CurrentState = mPrevState;
        return true;
    }

    private void EnterShop()
    {
        TellPlace(eGameState.E_SHOP, CurrentState);
        CurrentState = eGameState.E_SHOP;
    }
}
