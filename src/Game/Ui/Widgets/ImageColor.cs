using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Takes its picture or text from one colour to another.</summary>
public sealed class ImageColor : Component
{
    private Graphic? graphic;
    private Vector4 target;
    private float speed, wait;
    private Action? callback;

    /// <param name="delay">Seconds of game time before it begins.</param>
    /// <param name="speed">How much of a colour's part changes in a second.</param>
    public void config(Colour targetColour, Colour initialColour, float speed, float delay, Action? callback)
    {
        graphic = Get<Graphic>();
        if (graphic == null) return;
        (graphic.Colour, target, this.speed, wait, this.callback) = (initialColour, targetColour.ToVector(), speed, delay, callback);
    }

    protected override void OnFrame()
    {
        if (graphic == null) return;
        var time = World.Current.Clock.GameDelta;
        wait -= time;
        if (wait > 0) return;
        var way = target - graphic.Colour.ToVector();
        var (left, step) = (way.Length(), time * speed);
        graphic.Colour = Colour.FromVector(left <= step ? target : graphic.Colour.ToVector() + way * (step / left));
        if (left > step) return;
        graphic = null;
        callback?.Invoke();
    }
}

/// <summary>A line of a list of tags or effects: a picture, a word and a ground.</summary>
public sealed class ListIconBGText : Component
{
    public enum eMode { E_TAG, E_INGREDIENT }

    [Part("Icon")] private SceneObject icon = null!;
    [Part("Text")] private TextView label = null!;
    [Part("Ground")] private SceneObject? ground = null;

    public void SetData(string? picture, string text, bool hasGround, eMode mode)
    {
        icon.SetActive(!string.IsNullOrEmpty(picture));
        if (icon.ActiveSelf) UIUtils.loadRawImageKeepingHeightAR(icon, (mode == eMode.E_TAG ? "UI/Assets/Icons/" : "UI/Prefabs/InGame/Icons Items/") + picture);
        UIUtils.setText(label, text);
        UIUtils.setGOVisible(ground, hasGround);
    }
}

/// <summary>The words at both ends of a slider.</summary>
public sealed class TextSlider : Component
{
    [Part("LeftText")] private TextView left = null!;
    [Part("RightText")] private TextView right = null!;

    public void translate(string leftTid, string rightTid)
    {
        UIUtils.setText(left, TranslationsManager.Instance.get(leftTid));
        UIUtils.setText(right, TranslationsManager.Instance.get(rightTid));
    }
}

/// <summary>Two points that a template marks.</summary>
public sealed class Line : Component
{
    [TemplateField] public Vector3 p0 { get; set; }
    [TemplateField] public Vector3 p1 { get; set; }
}
