using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>The settings over a battle, which stands still meanwhile, and the way out of it.</summary>
public sealed class PopupSettingsBattle : IPopup
{
    [Part("FXVolume")] private ValueSlider effects = null!;
    [Part("MusicVolume")] private ValueSlider music = null!;

    public override void configure(string parameters)
    {
        var stored = PersistenceManager.Instance;
        Bind(effects, stored.FXVolume, volume => stored.FXVolume = volume);
        Bind(music, stored.MusicVolume, volume => stored.MusicVolume = volume);
    }

    /// <summary>Back to the battle.</summary>
    [Tap("ButtonResume")]
    public override void forceClose()
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        ManagerGameFlow.getThis().changeState(E_PLAYING, close);
        UIUtils.uiTrigger("OnCloseSettings");
    }

    /// <summary>To where the battle was begun.</summary>
    [Tap("ButtonExitBattle")]
    private void Leave()
    {
        if (Scene.Current is { Mode.Home: { } home }) ManagerGameFlow.getThis().changeState(home.State, close, home.Name, home.Parameters);
    }

    private static void Bind(ValueSlider? slider, float volume, Action<float> keep)
    {
        if (slider == null) return;
        slider.SetSilently(volume);
        slider.Changed += keep;
    }
}
