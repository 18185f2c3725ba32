namespace Stonewake.Game.Ui.Widgets;

/// <summary>Turns over what lies in its layout, one after the other, as soon as it is seen.</summary>
public sealed class CardTurns : Component
{
    private const float Turn = 0.2f;

    private double? begun;
    private int turned;

    /// <summary>Seconds before the first one, and from each to the next.</summary>
    [TemplateField] public float Delay { get; set; } = 0.25f;
    [TemplateField] public float Step { get; set; } = 0.14f;

    protected override void OnFrame()
    {
        var cards = Node.Children;
        if (cards.Count == 0) return;
        begun ??= World.Current.Clock.RealTime;
        var passed = (float)(World.Current.Clock.RealTime - begun.Value) - Delay;
        for (var i = 0; i < cards.Count; i++) cards[i].LocalScale = new Vector3(Math.Clamp((passed - i * Step) / Turn, 0, 1), 1, 1);
        for (; turned < cards.Count && passed >= turned * Step; turned++)
            GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "card_turn");
        // What comes later, like the rest after a sale, lies open.
        if (passed >= cards.Count * Step + Turn) ComponentEnabled = false;
    }
}
