using Stonewake.Engine.Ui;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform;

/// <summary>Everybody who made the game. The lines move up by themselves until one is pressed.</summary>
public sealed class PopupSettingsTabAbout : Component, IPointerClick
{
    private const string Items = "UI/Popups/PopupSettings Items/PopupSettingsCredits";

    /// <summary>Units in a second.</summary>
    private const float Speed = 40;

    [Part("Box")] private RectNode box = null!;

    private readonly List<(SceneObject Line, TCell Credit)> lines = [];
    private bool isMoving;

    public void configure()
    {
        foreach (var credit in DefinitionsManager.SharedInstance.Table<TCell>())
            lines.Add((box.Make(Items + credit.Type switch { "title" => "Title", "subtitle" => "Subtitle", "space" => "Space", _ => "Field" }), credit));
    }

    public void translate()
    {
        foreach (var (line, credit) in lines)
            UIUtils.setText(line.GetBelow<TextView>(), credit.NeedsLocalization ? TranslationsManager.Instance.get(credit.Text) : credit.Text);
    }

    /// <summary>From the beginning.</summary>
    public void reset()
    {
        isMoving = true;
        box.AnchoredPosition = box.AnchoredPosition with { Y = 0 };
    }

    public void OnPointerClick(PointerEvent pointer) => isMoving = false;

    protected override void OnFrame()
    {
        if (!isMoving) return;
        var y = box.AnchoredPosition.Y + Speed * World.Current.Clock.RealDelta;
        box.AnchoredPosition = box.AnchoredPosition with { Y = y > box.Rect.Size.Y ? -RectNode.Rect.Size.Y : y };
    }
}
