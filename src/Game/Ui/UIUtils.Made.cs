using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>Things that many screens show in the same way.</summary>
public static partial class UIUtils
{
    private const string Effects = "UI/Prefabs/Art and FX/";

    /// <summary>The toast that is on the screen.</summary>
    private sealed class Toast
    {
        public FloatingFeedbackText? Shown;
    }

    /// <summary>Says something for a moment; the newest takes the place of the one before.</summary>
    public static void showFeedbackText(string tid)
    {
        var toast = World.Current.Service<Toast>();
        if (toast.Shown.Exists()) toast.Shown.Remove();
        toast.Shown = Float<FloatingFeedbackText>("FloatingFeedbackText");
        if (toast.Shown.Exists()) toast.Shown.configure(tid);
    }

    public static SceneObject? showBattleNumbers(int amount, FloatingBattleNumbers.NumberColor colour)
    {
        if (!Float<FloatingBattleNumbers>("FloatingBattleNumbers").Exists(out var numbers)) return null;
        numbers.configure(amount, colour);
        return numbers.Owner;
    }

    /// <summary>Shows that something is on its way and lets the player go on. It lives as long as its parent.</summary>
    public static void showNotBlockingLoader(SceneObject parent, float scale = 1)
    {
        if (Make(Effects + "NotBlockingLoader", parent).Exists(out var loader)) loader.Node.LocalScale = new Vector3(scale);
    }

    /// <summary>Answers the label on which the caller writes the remaining time.</summary>
    public static SceneObject? createTimerPrefab(SceneObject parent, string tid)
    {
        if (!Make("UI/Prefabs/Timers/TimerPopups", parent).Exists(out var timer)) return null;
        setText(timer.FindBelow("TimerTitle"), TranslationsManager.Instance.get(tid));
        return timer.FindBelow("TimeLeft");
    }

    /// <summary>An effect below an element, with its sound. Weak devices go without.</summary>
    public static SceneObject? CreateParticlesFor(string particlePath, SceneObject parent, string sfx) => CreateParticlesFor(World.Current.Assets.Load<ObjectTemplate>(particlePath), parent, sfx);

    public static SceneObject? CreateParticlesFor(ObjectTemplate? template, SceneObject parent, string sfx)
    {
        if (template == null || QualitySettingsManager.SharedInstance.GetSavedPerformanceConfiguration() < GlobalConfiguration.MINIMUM_PERFORMANCE_CONFIGURATION_FOR_PARTICLES_UI) return null;
        if (sfx.Length > 0) GameAudioManager.SharedInstance.PlayGameSound(GlobalConstants.MENUS_SFX_FOLDER + sfx, false, 0, 0, true);
        return template.Create(parent.Node);
    }

    /// <summary>Lets a panel of filters slide in and out when "ShowFilter" and "HideFilter" are called.</summary>
    public static void setFilterAnims(SceneObject filter) => setFilterAnimsPopup(filter, 685);

    public static void setFilterAnimsPopup(SceneObject filter, float movementY)
    {
        if (filter.Get<UIFXMovementWithOffset>() != null) return;
        foreach (var (trigger, way) in new[] { ("ShowFilter", movementY), ("HideFilter", -movementY) })
        {
            var move = filter.Add<UIFXMovementWithOffset>();
            (move.Trigger, move.Time, move.Y, move.Loop) = (trigger, 0.25f, way, false);
        }
    }

    /// <summary>Gives a button the look of the chosen one, or of the others.</summary>
    public static void enableButton(SceneObject? target, bool enabled)
    {
        if (target == null || !target.Get<ImageView>().Exists(out var image)) return;
        if (!image.Sprite.Exists(out var sprite) || sprite.Texture is not VectorPicture { Path: var frame }) return;
        var colour = enabled ? "gold" : frame.EndsWith("/Tab", StringComparison.Ordinal) ? "night" : "plum";
        image.Sprite = World.Current.Assets.Load<Sprite>($"{frame}@{colour}");
    }

    private static SceneObject? Make(string path, SceneObject parent) =>
        World.Current.Assets.Load<ObjectTemplate>(path).Exists(out var template) ? template.Create(parent.Node) : null;

    private static T? Float<T>(string name) where T : FloatingText
    {
        if (!World.Current.Assets.Load<ObjectTemplate>(Effects + name).Exists(out var template)) return null;
        var made = template.Create();
        UIManager.Instance.addElementToLayer(made, UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
        return made.Get<T>();
    }
}
