using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ar;

/// <summary>A battle that stands still for a picture: all that is over it is the button for that, and the way back.</summary>
public sealed class PopupBattlePhoto : IPopup
{
    [Part("Battle")] private TactileCameraOrbit orbit = null!;

    private SceneObject? middle;
    private bool takes;

    /// <summary>The battle's screen, and the marks under its fighters.</summary>
    public static void ShowBattleUI(bool shown)
    {
        if (ScreenManager.Instance.get("UI").Exists(out var battle)) UIUtils.setGOVisible(battle, shown);
        if (shown) BattleCameraManager.SharedInstance.IsHeldByPlayer = false;
        foreach (var mark in ObjectSearch.FindAll<CreatureSelection>(inactive: true)) mark.Owner.SetActive(shown);
        foreach (var mark in ObjectSearch.FindAll<Battle.Scenes.Stage.AttackAllTip>(inactive: true)) mark.Owner.SetActive(shown);
    }

    public override void configure(string parameters)
    {
        PhotoModeManager.SetPhotoPausedMode(true);
        PhotoModeManager.EnterPhotoModeState(true);
        ShowBattleUI(false);
        LetTurn();
    }

    /// <summary>The battle itself shall be seen, not what darkens it behind popups.</summary>
    public override void update() => PopupManager.Instance.veilVisible(false);

    [Tap("ButtonClose")] public override void forceClose() => close();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PopupManager.Instance.veilVisible(true);
        if (middle.Exists()) middle.Destroy();
        if (takes) return;
        ShowBattleUI(true);
        PhotoModeManager.EnterPhotoModeState(false);
        PhotoModeManager.SetPhotoPausedMode(false);
    }

    /// <summary>Dragging turns the view around the middle of the battle, from where the camera is.</summary>
    private void LetTurn()
    {
        var cameras = BattleCameraManager.SharedInstance;
        // Actions that move the camera go on with that, and a table is walked around.
        if (cameras.CinematicCameraEffect is not null || cameras.ARCam.Exists() || !cameras.SceneCam.Exists(out var camera)) return;
        var (eye, ahead) = (camera.Node.Position, camera.Node.Forward);
        var distance = new Vector2(eye.X, eye.Z).Length() / MathF.Max(new Vector2(ahead.X, ahead.Z).Length(), 0.1f);
        middle = new SceneObject("Middle");
        middle.Node.Position = eye + ahead * distance;
        cameras.IsHeldByPlayer = true;
        orbit.configure(camera, middle.Node, distance);
        orbit.SetAngles(MathF.Atan2(-ahead.Z, -ahead.X) * 180 / MathF.PI, MathF.Asin(-ahead.Y) * 180 / MathF.PI);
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
