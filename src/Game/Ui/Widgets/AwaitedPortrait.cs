using Stonewake.Engine.Models;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>While the portrait in it is being painted a stone sleeps there. Then the creature fades in over it.</summary>
public sealed class AwaitedPortrait : Component
{
    private const float FadeTime = 0.3f;

    /// <summary>What can't be seen at all is not painted.</summary>
    private const float Faintest = 0.01f;

    [Part("Portrait")] private TextureView portrait = null!;
    [Part("Stone")] private ImageView stone = null!;

    private float share = 1;

    protected override void OnFrame()
    {
        if (portrait.Texture is ModelPortrait { IsAwaited: true }) share = 0;
        else if (share < 1) share = MathF.Min(1, share + World.Current.Clock.RealDelta / FadeTime);
        else return;
        stone.Owner.SetActive(share < 1);
        stone.Colour = stone.Colour.WithAlpha(1 - share);
        portrait.Colour = portrait.Colour.WithAlpha(MathF.Max(share, Faintest));
    }
}
