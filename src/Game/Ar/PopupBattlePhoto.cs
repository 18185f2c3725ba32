using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ar;

/// <summary>A battle that stands still for a picture: all that is over it is the button for that, and the way back.</summary>
public sealed class PopupBattlePhoto : IPopup
{
    private bool takes;

    /// <summary>The battle's screen, and the marks under its fighters.</summary>
    public static void ShowBattleUI(bool shown)
    {
        if (ScreenManager.Instance.get("UI").Exists(out var battle)) UIUtils.setGOVisible(battle, shown);
        foreach (var mark in ObjectSearch.FindAll<CreatureSelection>(inactive: true)) mark.Owner.SetActive(shown);
        foreach (var mark in ObjectSearch.FindAll<Battle.Scenes.Stage.AttackAllTip>(inactive: true)) mark.Owner.SetActive(shown);
    }

    public override void configure(string parameters)
    {
        PhotoModeManager.SetPhotoPausedMode(true);
        PhotoModeManager.EnterPhotoModeState(true);
        ShowBattleUI(false);
    }

    /// <summary>The battle itself shall be seen, not what darkens it behind popups.</summary>
    public override void update() => PopupManager.Instance.veilVisible(false);

    public override Action? BackCallback => close;

    /// <summary>Beside its buttons there is only the battle, which stays still.</summary>
    public override void forceClose() { }

    [Tap("ButtonClose")] private void Leave() => close();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PopupManager.Instance.veilVisible(true);
        if (takes) return;
        ShowBattleUI(true);
        PhotoModeManager.EnterPhotoModeState(false);
        PhotoModeManager.SetPhotoPausedMode(false);
    }

    /// <summary>The print keeps the battle still, and lets it go on.</summary>
    [Tap("ButtonTakePhoto")]
    private void Take()
    {
        takes = true;
        close();
        if (!ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_PHOTO_MODE_PREVIEW))
            PopupManager.Instance.open<PopupPhotoPreview>("E_FROM_BATTLE_UI");
    }
}
