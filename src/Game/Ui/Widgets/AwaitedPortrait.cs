using Stonewake.Engine.Models;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>While the portrait in it is being painted a stone sleeps there. Then the creature fades in over it.</summary>
public sealed class AwaitedPortrait : Component
{
    private const float FadeTime = 0.2f;

    /// <summary>What can't be seen at all is not painted.</summary>
    private const float Faintest = 0.01f;

    [Part("Portrait")] private TextureView portrait = null!;
    [Part("Stone")] private ImageView stone = null!;

    /// <summary>How much is seen of the stone: nothing where the portrait is there at once.</summary>
    private float asleep;

    protected override void OnFrame()
    {
        var isAwaited = portrait.Texture is ModelPortrait { IsAwaited: true };
        if (!isAwaited && asleep == 0) return;
        var step = World.Current.Clock.RealDelta / FadeTime;
        asleep = Math.Clamp(asleep + (isAwaited ? step : -step), 0, 1);
        stone.Owner.SetActive(asleep > 0);
        stone.Colour = stone.Colour.WithAlpha(asleep);
        portrait.Colour = portrait.Colour.WithAlpha(isAwaited ? Faintest : 1 - asleep);
    }
}
