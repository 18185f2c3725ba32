using Stonewake.Engine.Ui;

namespace Stonewake.Game.Shop;

/// <summary>How long the first of the shown packs can be had, and whether it is new or in its last days.</summary>
public sealed class OfferHeader : Component
{
    [Part("Until")] private SceneObject until = null!;
    [Part("TimeLeft")] private Countdown timeLeft = null!;
    [Part("Notification2Days")] private SceneObject lastDays = null!;
    [Part("NotificationNew")] private SceneObject? isNew = null;

    private ShopManager.TSpecialOffer? mOffer;

    public void configure(ShopManager.TSpecialOffer? offer)
    {
        mOffer = offer;
        if (offer is not null) timeLeft.follow(() => offer.TimeLeftDouble);
        Mark();
    }

    protected override void OnCreated() => Mark();
    protected override void OnFrame() => Mark();

    private void Mark()
    {
        until.SetActive(mOffer is { TimeLeftDouble: > 0 });
        lastDays.SetActive(mOffer is { IsInLastDays: true, IsOpen: true });
        // Alone it would say nothing; the packs bear it, too.
        UIUtils.setActive(isNew, until.ActiveSelf && mOffer is { IsNew: true });
    }
}
