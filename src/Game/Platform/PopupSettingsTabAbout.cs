using Stonewake.Engine.Ui;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform;

/// <summary>Everybody who made the game. The lines move up by themselves until one is pressed.</summary>
public sealed class PopupSettingsTabAbout : Component, IPointerClick
{
    private const string Items = "UI/Popups/PopupSettings Items/PopupSettingsCredits";

    /// <summary>Seconds from the first line to the last.</summary>
    private const float Duration = 100;

    [Part("Lines")] private ScrollView view = null!;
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
        view.NormalisedPosition = Vector2.One;
    }

    public void OnPointerClick(PointerEvent pointer) => isMoving = false;

    protected override void OnFrame()
    {
        if (!isMoving || view.IsDragged) return;
        var left = view.NormalisedPosition.Y - World.Current.Clock.RealDelta / Duration;
        view.NormalisedPosition = new Vector2(0, left > 0 ? left : 1);
    }
}
