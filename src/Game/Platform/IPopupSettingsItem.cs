using Stonewake.Engine.Ui;

namespace Stonewake.Game.Platform;

/// <summary>A line of the settings. It shows how things are and changes them at once.</summary>
public abstract class IPopupSettingsItem : Component
{
    /// <summary>May come again whenever something has changed.</summary>
    public abstract void configure();
    public virtual void translate() { }
}

public abstract class SettingsVolume : IPopupSettingsItem
{
    [Part("Slider")] private ValueSlider slider = null!;

    protected abstract float Volume { get; set; }

    public override void configure()
    {
        slider.RemoveListeners();
        slider.SetSilently(Volume);
        slider.Changed += volume => Volume = volume;
        // So one hears what one has chosen.
        slider.LetGo += static () => GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "click_in");
    }
}

public abstract class SettingsSwitch : IPopupSettingsItem
{
    [Part("CheckBox")] private CheckToggle checkBox = null!;
    [Part("Status")] private TextView status = null!;

    protected abstract bool Value { get; set; }

    /// <summary>Saving power decides about it.</summary>
    protected virtual bool GivesWayToPower => false;

    public override void configure()
    {
        checkBox.RemoveListeners();
        checkBox.SetSilently(Value);
        checkBox.Changed += value =>
        {
            Value = value;
            translate();
        };
        translate();
    }

    public override void translate()
    {
        var isOverruled = GivesWayToPower && GlobalConfiguration.POWER_SAVING_MODE;
        UIUtils.setText(status, TranslationsManager.Instance.get(Value && !isOverruled ? "TID_ENABLED" : "TID_DISABLED"));
        Dim(Owner, isOverruled);
    }

    internal static void Dim(SceneObject line, bool isOverruled)
    {
        var look = line.GetOrAdd<AlphaGroup>();
        (look.Alpha, look.Interactable, look.BlocksTouches) = (isOverruled ? 0.3f : 1, !isOverruled, !isOverruled);
    }
}
