using Stonewake.Engine.Ui;

namespace Stonewake.Game.Rewards;

/// <summary>A prize that leaps out of where it lay and flies to its counter, or up and away where none is to be seen.</summary>
public sealed class FlyingPrize : Component
{
    private const int Most = 6;

    /// <summary>Seconds, and then units: how far it goes, and its size at the top and at the end.</summary>
    private const float LeapTime = 0.22f, FlightTime = 0.5f, FadeTime = 0.15f, Between = 0.07f, Leap = 90, Away = 420, Large = 110, Small = 46;

    private readonly VisualFXManager flight = new();

    /// <param name="loot">Where the prizes are shown; it may go at once.</param>
    /// <param name="to">Where all of them fly, in place of their counters.</param>
    public static void From(SceneObject loot, RectNode? to = null)
    {
        var counters = ObjectSearch.FindAll<ICurrency>();
        foreach (var (number, icon) in loot.GetAllBelow<ImageView>().Where(static icon => icon.Owner.Name == "Icon" && icon.Sprite.Exists()).Take(Most).Index())
        {
            var counter = counters.FirstOrDefault(counter => World.Current.Assets.Load<Sprite>(Currency.getTexture(counter.Currency)) == icon.Sprite);
            var prize = new SceneObject("FlyingPrize", null, rect: true);
            UIManager.Instance.addElementToLayer(prize, UIManager.eUILayer.E_FRONT_UI, keepTransform: false);
            ((RectNode)prize.Node).SetSize(icon.RectNode.Rect.Size);
            var picture = prize.Add<ImageView>();
            (picture.Sprite, picture.IsTouchTarget) = (icon.Sprite, false);
            prize.Add<FlyingPrize>().Begin(icon.RectNode, to.Exists() ? to : counter.Exists() ? counter.RectNode : null, number * Between);
        }
    }

    private void Begin(RectNode from, RectNode? counter, float delay)
    {
        var unit = from.WorldScale.Y;
        var start = new Vector3(from.WorldRect.Center, 0);
        var top = start + Leap * unit * Vector3.UnitY;
        var end = counter == null ? start + Away * unit * Vector3.UnitY : new Vector3(counter.WorldRect.Center, 0);
        var size = Math.Max(1, from.Rect.Height);
        var (large, small) = (new Vector3(Math.Max(1, Large / size)), new Vector3(Small / size));
        Node.Position = start;
        flight.addMovement(Owner, LeapTime, delay, IEaseFunction.eType.E_CUBIC_OUT, false, false, start, top);
        flight.addScale(Owner, LeapTime, delay, IEaseFunction.eType.E_BACK_OUT, false, false, Vector3.One, large);
        delay += LeapTime;
        flight.addMovement(Owner, FlightTime, delay, IEaseFunction.eType.E_ACCEL_BREAK, false, false, top, end);
        flight.addScale(Owner, FlightTime, delay, IEaseFunction.eType.E_ACCEL_BREAK, false, false, large, small);
        flight.addAlpha(Owner, FadeTime, delay + FlightTime - FadeTime, IEaseFunction.eType.E_LINEAL, false, false, 1, 0);
    }

    protected override void OnFrame()
    {
        flight.update();
        if (flight.Updating) return;
        UIManager.Instance.removeElementFromLayer(Owner);
        Owner.Destroy();
    }
}
