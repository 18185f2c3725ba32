namespace Stonewake.Game.City;

/// <summary>What is on offer: a button for each kind, and not more than three of them.</summary>
public sealed partial class ScreenCityBuilding
{
    private const int MostOffers = 3;

    private bool knowsOffers, mShowTriggeredOffersPopup;

    /// <summary>Asks for it.</summary>
    /// <param name="showPopup">One of them may open by itself, also if the town has said all that it had to say.</param>
    public void refreshTriggeredOffers(bool showPopup = false)
    {
        mShowTriggeredOffersPopup |= showPopup;
        ManagerGameFlow.getThis().addActionSpecialoffersGet(static () =>
        {
            if (Open.Exists(out var town)) town.ShowOffers();
        }, ComesFromLogin);
    }

    private void ShowOffers()
    {
        var shown = 0;
        foreach (var icon in Owner.GetAllBelow<TriggeredOfferIcon>())
            if (icon.refresh(shown < MostOffers)) shown++;
        knowsOffers = true;
        if (mShowTriggeredOffersPopup) mPopupState = ePopupsState.E_SPECIAL_OFFERS;
    }

    /// <summary>The first lessons are over, and all that waited for that comes.</summary>
    private static void __onTutorialFinished()
    {
        PersistenceManager.Instance.BubbleTaskInfo = true;
        if (Open.Exists(out var town)) town.refreshTriggeredOffers();
        ManagerGameFlow.getThis().reloadContent();
        ManagerLiveEvents.getThis().askEvents();
    }
}
