using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

public sealed class PopupSettingsItemFXVolume : SettingsVolume
{
    protected override float Volume { get => PersistenceManager.Instance.FXVolume; set => PersistenceManager.Instance.FXVolume = value; }
}

public sealed class PopupSettingsItemMusicVolume : SettingsVolume
{
    protected override float Volume { get => PersistenceManager.Instance.MusicVolume; set => PersistenceManager.Instance.MusicVolume = value; }
}

public sealed class PopupSettingsItemLanguage : IPopupSettingsItem
{
    [Part("ButtonLanguage")] private SceneObject button = null!;

    public override void configure() => translate();

    public override void translate() =>
        UIUtils.setText(button.GetBelow<TextView>(), TranslationsManager.Instance.get(TranslationsManager.NameOf(TranslationsManager.Instance.Language)));

    [Tap("ButtonLanguage")] private void __choose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING_SETTINGS_LANGUAGE);
}

public sealed class PopupSettingsItemNotifications : SettingsSwitch
{
    protected override bool Value
    {
        get => PersistenceManager.Instance.Notifications;
        set
        {
            PersistenceManager.Instance.Notifications = value;
            NotificationsManager.SharedInstance.SetNotificationsEnabled(value);
        }
    }

    /// <summary>Only there where the system can show something.</summary>
    public override void configure()
    {
        base.configure();
        Owner.SetActive(NotificationsManager.SharedInstance.GetSystemNotificationSettingsEnabled());
    }
}

/// <summary>Back to what this machine was found to be good for.</summary>
public sealed class PopupSettingsItemQualitySettings : IPopupSettingsItem
{
    public override void configure() { }

    [Tap("ButtonReset")]
    private void __reset()
    {
        QualitySettingsManager.SharedInstance.ResetPerformanceSettings();
        if (Owner.GetAbove<PopupCityBuildingSettings>().Exists(out var settings)) settings.reconfigureOptions(this);
    }
}

/// <summary>Draws as little as possible. The player's own choices come back afterwards.</summary>
public sealed class PopupSettingsItemPower : SettingsSwitch
{
    protected override bool Value
    {
        get => GlobalConfiguration.POWER_SAVING_MODE;
        set
        {
            var quality = QualitySettingsManager.SharedInstance;
            if (value)
            {
                quality.SaveBatterySaveSettings();
                quality.LoadData(new JsonObject { [QualitySettingsManager.KEY_POWER_SAVING_MODE] = true, [QualitySettingsManager.KEY_FIXED_TO_30_FPS] = true },
                    force30FPS: true, powerSaving: true);
            }
            else
            {
                quality.RestoreFromBatterySaveSettings(false, false);
                // Nothing was kept where the game itself began to save.
                if (GlobalConfiguration.POWER_SAVING_MODE) quality.ResetPerformanceSettings();
            }
            if (Owner.GetAbove<PopupCityBuildingSettings>().Exists(out var settings)) settings.reconfigureOptions(this);
        }
    }
}

/// <summary>None, plain or soft ones.</summary>
public sealed class PopupSettingsItemShadowType : IPopupSettingsItem
{
    private static readonly int[] Types = [0, 1, 5];

    [Part("Slider")] private ValueSlider slider = null!;

    public override void configure()
    {
        slider.RemoveListeners();
        slider.SetSilently(GlobalConfiguration.SHADOW_TYPE switch { 0 => 0, 5 => 2, _ => 1 });
        slider.Changed += position =>
        {
            var step = (int)MathF.Round(position);
            slider.SetSilently(step);
            if (GlobalConfiguration.SHADOW_TYPE == Types[step]) return;
            GlobalConfiguration.SHADOW_TYPE = Types[step];
            QualitySettingsManager.SharedInstance.ConfigureShadows();
        };
        translate();
    }

    public override void translate() => SettingsSwitch.Dim(Owner, GlobalConfiguration.POWER_SAVING_MODE);
}

public sealed class PopupSettingsItemAntialiasing : SettingsSwitch
{
    protected override bool GivesWayToPower => true;

    protected override bool Value
    {
        get => GlobalConfiguration.ANTIALIAS_ENABLED;
        set
        {
            GlobalConfiguration.ANTIALIAS_ENABLED = value;
            QualitySettingsManager.SharedInstance.ConfigureAntiAlias();
        }
    }
}

public sealed class PopupSettingsItemQualityVisualFX : SettingsSwitch
{
    protected override bool GivesWayToPower => true;

    protected override bool Value
    {
        get => GlobalConfiguration.SCREEN_FXS_ENABLED;
        set
        {
            GlobalConfiguration.SCREEN_FXS_ENABLED = value;
            QualitySettingsManager.SharedInstance.ConfigureScreenFXs();
        }
    }
}

public sealed class PopupSettingsItemFullScreen : SettingsSwitch
{
    private bool mWas;

    protected override bool Value { get => World.Current.Window.IsFullScreen; set => World.Current.Window.IsFullScreen = value; }

    /// <summary>A key does the same.</summary>
    protected override void OnFrame()
    {
        if (mWas == Value) return;
        mWas = Value;
        configure();
    }
}
