namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    private eGameState mPrevState;

    /// <summary>Where the shop leads back to.</summary>
    internal eGameState PreviousState => mPrevState;

    /// <summary>Opens the shop on a currency, over the state that the player is in. False if the screen does not open.</summary>
    public bool openShop(string buttonName, string currency)
    {
        var screen = ScreenManager.Instance.enqueue("Shop", "", UIManager.eUILayer.E_NORMAL_UI);
        if (!screen.Exists()) return false;
        if (CurrentState != eGameState.E_SHOP) mPrevState = CurrentState;
        changeState(eGameState.E_SHOP);
        return true;
    }

    /// <summary>The screen closes itself.</summary>
    public bool closeShop()
    {
        changeState(mPrevState);
        return true;
    }
}
