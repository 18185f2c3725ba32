using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>The settings of the town.</summary>
public sealed class PopupSettingsCityBuilding : IPopup
{
    [Part("FXVolume")] private ValueSlider effects = null!;
    [Part("MusicVolume")] private ValueSlider music = null!;
    [Part("FullScreen")] private CheckToggle fullScreen = null!;

    public override void configure(string parameters)
    {
        var stored = PersistenceManager.Instance;
        effects.SetSilently(stored.FXVolume);
        effects.Changed += volume => stored.FXVolume = volume;
        music.SetSilently(stored.MusicVolume);
        music.Changed += volume => stored.MusicVolume = volume;
        fullScreen.SetSilently(World.Current.Window.IsFullScreen);
        fullScreen.Changed += static isFull => World.Current.Window.IsFullScreen = isFull;
    }

    [Tap("ButtonDone")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    [Tap("ButtonExit")]
    private void __exit() => PopupManager.Instance.enqueue("DialogExit", "DialogExit", "", UIManager.eUILayer.E_NORMAL_UI);
}
