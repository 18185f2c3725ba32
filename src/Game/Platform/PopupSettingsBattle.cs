using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>The settings over a battle, which stands still meanwhile, and the way out of it.</summary>
public sealed class PopupSettingsBattle : IPopup
{
    [Part("FXVolume")] private ValueSlider? effects = null;
    [Part("MusicVolume")] private ValueSlider? music = null;
    [Part("ButtonExitBattle")] private PushButton? exitButton = null;
    [Part("ButtonResume")] private PushButton? resumeButton = null;

    public override void configure(string parameters)
    {
        var stored = PersistenceManager.Instance;
        Bind(effects, stored.FXVolume, volume => stored.FXVolume = volume);
        Bind(music, stored.MusicVolume, volume => stored.MusicVolume = volume);
        if (resumeButton != null) resumeButton.Clicked += forceClose;
        if (exitButton != null) exitButton.Clicked += Leave;
    }

    /// <summary>Back to the battle.</summary>
    public override void forceClose()
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        ManagerGameFlow.getThis().changeState(E_PLAYING, close);
        UIUtils.uiTrigger("OnCloseSettings");
    }

    /// <summary>To where the battle was begun.</summary>
    private void Leave()
    {
        if (Scene.Current is not { } battle) return;
        var flow = ManagerGameFlow.getThis();
        if (battle.IsPVP) flow.changeState(E_ARENA, close);
        else if (battle.IsRaids) flow.changeState(E_GUILDS_MAIN, null, "E_RAIDS");
        else if (LevelManager.Instance.existsDifficultyLevel(battle.DifficultyLevelSku))
        {
            if (LevelManager.Instance.getRegionWithLevel(battle.LevelSku) is { } region) flow.changeState(E_MAP_DETAIL, close, region.Sku);
        }
        else if (SpecialDungeonManager.Instance.getRegionWithLevel(battle.LevelSku) is { } dungeon) flow.changeState(E_SD_MAP_DETAIL, close, dungeon.Sku, dungeon.PrefabDetail);
    }

    private static void Bind(ValueSlider? slider, float volume, Action<float> keep)
    {
        if (slider == null) return;
        slider.SetSilently(volume);
        slider.Changed += keep;
    }
}
