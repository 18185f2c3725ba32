using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>Controls by the objects that they stand on. False if the object has none of the kind.</summary>
public static partial class UIUtils
{
    private static readonly Colour Enough = Colour.FromBytes(9, 255, 0), Missing = Colour.White.WithAlpha(0.32f);

    public static bool setButtonCallback(SceneObject? target, Action callback) => On<PushButton>(target, button => button.Clicked += callback);
    public static bool setButtonEnabled(SceneObject? target, bool interactable) => On<PushButton>(target, button => button.Interactable = interactable);

    public static bool setToggleCallback(SceneObject? target, Action<bool> callback) => On<CheckToggle>(target, toggle => toggle.Changed += callback);
    public static bool setToggleValue(SceneObject? target, bool value) => On<CheckToggle>(target, toggle => toggle.IsOn = value);
    public static bool setToggleEnabled(SceneObject? target, bool interactable) => On<CheckToggle>(target, toggle => toggle.Interactable = interactable);

    public static bool setSliderCallback(SceneObject? target, Action<float> callback) => On<ValueSlider>(target, slider => slider.Changed += callback);
    public static bool setSliderValue(SceneObject? target, float value) => value is >= 0 and <= 1 && On<ValueSlider>(target, slider => slider.Value = value);
    public static bool setSliderEnabled(SceneObject? target, bool interactable) => On<ValueSlider>(target, slider => slider.Interactable = interactable);

    public static bool setInputFieldCallback(SceneObject? target, Action<string> callback) => On<TextField>(target, field => field.Changed += callback);

    /// <summary>What an empty field says.</summary>
    public static bool setInputFieldValue(SceneObject? target, string value) => On<TextField>(target, field => setText(field.Placeholder, value));

    /// <summary>A press has ended that was held at least so long.</summary>
    public static bool hasTouched(float minTime) => hasReleased() && InputState.Current.HeldFor >= minTime;

    /// <summary>All interface objects under the pointer, the front one first.</summary>
    public static List<SceneObject> getUnderMouseUIGOs() => PointerRouter.Current.HitAll(InputState.Current.Position);

    /// <summary>"3 / 5", green once there are enough and pale as long as there are none.</summary>
    public static void tintEvolutionItemAmount(SceneObject? target, int needed, int current)
    {
        if (target == null || !target.Get<TextView>().Exists(out var label)) return;
        setText(label, $"{formatWhole(current)} / {formatWhole(needed)}");
        label.Colour = current >= needed ? Enough : current == 0 ? Missing : Colour.White;
    }

    private static bool On<T>(SceneObject? target, Action<T> change) where T : Component
    {
        if (target == null || !target.Get<T>().Exists(out var control)) return false;
        change(control);
        return true;
    }
}
