using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform;

/// <summary>Everybody who made the game. The lines move up by themselves until the player touches or turns them.</summary>
public sealed class PopupSettingsTabAbout : Component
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
            if (credit.Type switch { "title" => "Title", "subtitle" => "Subtitle", "space" => "Space", "text" => "Field", _ => null } is { } look)
                lines.Add((box.Make(Items + look), credit));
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

    protected override void OnFrame()
    {
        // A click of its own would keep drags from the list below.
        if ((UIUtils.hasPressed() || InputState.Current.Wheel != Vector2.Zero) && UIUtils.is1stChildOf2nd(UIUtils.getUnderMouseUIGO(), Owner)) isMoving = false;
        if (!isMoving) return;
        var left = view.NormalisedPosition.Y - World.Current.Clock.RealDelta / Duration;
        view.NormalisedPosition = new Vector2(0, left > 0 ? left : 1);
    }
}
