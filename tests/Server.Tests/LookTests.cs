using Stonewake.Engine.Ui;

namespace Stonewake.Server.Tests;

/// <summary>The avatar's wardrobe, by hand.</summary>
public sealed class LookTests
{
    /// <summary>Half a turn of the wheel is enough to see the paint. What is seen is what is kept, and it is still there after a restart.</summary>
    [Fact]
    public void A_mixed_colour_is_worn_and_kept()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_AVATAR);
        game.Go(ManagerGameFlow.eGameState.E_AVATAR_CUSTOMIZE);
        game.Tap("HairColorButton");
        var before = AvatarManager.Instance.HairColor;
        // Tried on, and not liked.
        game.Tap(Other().Owner);
        game.Press(Engine.Input.Key.Back);
        // Whoever turns away from the question goes on dressing.
        game.Press(Engine.Input.Key.Back);
        Assert.True(ScreenManager.Instance.IAmIn("AvatarCustomize"));
        game.Press(Engine.Input.Key.Back);
        game.Tap("ButtonNo");
        Assert.Equal((false, before), (ScreenManager.Instance.IAmIn("AvatarCustomize"), AvatarManager.Instance.HairColor));

        game.Go(ManagerGameFlow.eGameState.E_AVATAR_CUSTOMIZE);
        game.Tap("HairColorButton");
        // The way to the wheel is closed to players.
        game.Find("ColorOptionsExpander")!.Get<PushButton>()!.Click();
        var paint = Other();
        game.Tap(paint.Owner);
        Assert.Equal(before, AvatarManager.Instance.AvatarTempData.HairColor);

        var ring = ((RectNode)game.Find("MixerGradient")!.Node).WorldRect;
        for (var angle = 0f; angle < MathF.PI; angle += 0.1f) game.Tap(ring.Center + new Vector2(MathF.Sin(angle), MathF.Cos(angle)) * ring.Width * 0.4f);
        var mixed = AvatarManager.Instance.AvatarTempData.HairColor;
        Assert.True(Distance(mixed, paint.Worn) < Distance(before, paint.Worn) / 2);

        game.Press(Engine.Input.Key.Back);
        game.Tap("ButtonYes");
        game.Settle();
        game.Restart();
        game.LogIn();
        Assert.Equal(mixed, AvatarManager.Instance.HairColor);

        ScreenAvatarMainCustomizeItemHairColor Other() =>
            game.Find("BasicRightScroll")!.GetAllBelow<ScreenAvatarMainCustomizeItemHairColor>().First(item => item.Worn != before);
        static float Distance(Colour one, Colour other) => Vector4.Distance(one.ToVector(), other.ToVector());
    }
}
