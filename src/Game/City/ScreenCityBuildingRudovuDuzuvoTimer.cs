using Stonewake.Engine.Ui;

namespace Stonewake.Game.City;

/// <summary>How full the Star Cellar is: a bar below its name, on which a light runs to where the treasure ends.</summary>
public sealed class ScreenCityBuildingRudovuDuzuvoTimer : Component
{
    private const float LeastWay = 21;

    [Part("BarFill")] private ImageView mBarFill = null!;
    [Part("BarFlash")] private UIFXMoveFromTo mBarFlash = null!;
    [Part("Shine")] private UIFXAlpha mShine = null!;

    protected override void OnFrame()
    {
        // Whole hundredths, so that the bar is not painted anew in each frame.
        mBarFill.FillAmount = RudovuDuzuvoManager.Instance.TimeToExpire * 100 / RudovuDuzuvoManager.MaxTimeRewards / 100f;
        if (mShine.Owner.ActiveSelf != RudovuDuzuvoManager.Instance.IsFull)
        {
            mShine.Owner.SetActive(RudovuDuzuvoManager.Instance.IsFull);
            if (mShine.Owner.ActiveSelf) mShine.execute("");
        }
        if (mBarFlash.Updating) return;
        var (width, start) = (mBarFill.RectNode.Rect.Size.X, mBarFill.RectNode.Rect.Size.X / -2);
        var way = width * mBarFill.FillAmount - LeastWay;
        mBarFlash.Owner.SetActive(way > 0);
        (mBarFlash.MoveFrom, mBarFlash.MoveTo) = (new Vector3(start, 0, 0), new Vector3(start + way, 0, 0));
        if (way > 0) mBarFlash.execute("");
    }
}
