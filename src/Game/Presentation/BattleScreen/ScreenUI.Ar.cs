using Stonewake.Engine.Ui;
using static Stonewake.Game.Ar.ARKitManager;
using static Stonewake.Game.Ar.IARSurface;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>A battle of the arena can be moved: into another place, or onto a table in a picture of the player's own.</summary>
public sealed partial class ScreenUI
{
    private sealed class ARGameListener(ScreenUI source) : ARGameManager.ARGameListenerBase
    {
        public override void onARIsAvailableResult(bool available)
        {
            if (source.Exists() && available) source.m_bARToBeActive = true;
        }

        public override void onNeedToAskForCameraPermission() => Tell(PopupDialogSystemMessage.eType.E_CAMERA_PERMISSION_REQUEST);

        public override void onProceedWithARSurfaceSelector(bool cameraIsGranted)
        {
            if (cameraIsGranted)
            {
                if (source.Exists()) source.EnterAR();
                return;
            }
            Tell(PopupDialogSystemMessage.eType.E_CAMERA_PERMISSION_SETTINGS_NO_BUTTON);
            ARGameManager.SharedInstance.UnInitialise();
        }

        private static void Tell(PopupDialogSystemMessage.eType message) =>
            PopupDialogSystemMessage.OpenDialogSystemMessage(message, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    private sealed class ARSurfaceListener(ScreenUI source) : ARSurfaceTemplateListenerBase
    {
        public override void onBackPressed() => source.onPressedARSurfaceBack();
        public override void onSurfaceDetectedPressed() => source.onSurfaceDetectedPressed();
        public override void onARChangedState(eARSurfaceState state) => source.onChangeState(state);
    }

    /// <summary>Its viewer sees the stage from the front, a little aside.</summary>
    private static readonly Vector3 StageTurn = new(0, 12, 0);

    /// <summary>At the usual size the whole stage is seen from where creatures are photographed.</summary>
    private const float ARContentScale = 0.04f;

    /// <summary>The zoom from which on bars and words have their usual size.</summary>
    private const float ReadableZoom = 1.5f;

    [Part("Container")] private SceneObject mGOScreenContainer = null!;
    [Part("ButtonAROptions")] private SceneObject mGOARButtonOptions = null!;
    [Part("ARButtons")] private SceneObject mButtonsContainer = null!;

    private IARSurface? mARSurfaceComponent;
    private SceneObject? arCameras;
    private bool m_bARToBeActive, mExpanded;

    private static ARKitManager Kit => ARKitManager.SharedInstance;

    /// <summary>The player looks for a place for the battle.</summary>
    private bool IsBeingPlaced => mARSurfaceComponent.Exists() && mARSurfaceComponent.getState() is not eARSurfaceState.AR;

    private void OfferAR()
    {
        if (!GameScene.IsPVP || !GlobalConfiguration.USES_AR_KIT) return;
        ARGameManager.SharedInstance.SetListener(new ARGameListener(this));
        ARGameManager.SharedInstance.Initialise();
        Run(Kit.CheckARIsAvailable());
    }

    private void UpdateAR()
    {
        mGOARButtonOptions.SetActive(m_bARToBeActive && !IsBeingPlaced && GameScene.CountAliveAllies > 0 && GameScene.CountAliveEnemies > 0);
        mButtonsContainer.SetActive(mGOARButtonOptions.ActiveSelf && mExpanded);
        // After the last blow the winners dance until the battle goes on.
        if (mARSurfaceComponent.Exists() && Kit.GetARState() is eARState.E_AR_SEARCHING_SURFACES or eARState.E_AR_FINISH
            && (GameScene.IsDecided || !GameScene.IsAnyCreatureMoving))
            mARSurfaceComponent.CanHideAffectedObjects(true);
        if (mARSurfaceComponent.Exists() && Kit.GetARState() is eARState.E_AR_SELECTING_ZOOM)
            UIManager.Instance.ARCanvasMultiplier = Math.Min(1, Kit.GetARContentScale() / ARContentScale / ReadableZoom);
    }

    [Tap("ButtonAROptions")]
    private void __arButtonPressed()
    {
        if (Kit.GetARState() is eARState.E_AR_PLAYING)
        {
            mExpanded = !mExpanded;
            return;
        }
        ARGameManager.SharedInstance.SetListener(new ARGameListener(this));
        ARGameManager.SharedInstance.Initialise();
        ARGameManager.SharedInstance.onPressedButtonAR();
    }

    [Tap("ButtonSelectSurface")]
    private void surfaceSelectionAR()
    {
        mExpanded = false;
        if (mARSurfaceComponent.Exists()) mARSurfaceComponent.selectSurfacePressed();
    }

    [Tap("ButtonCloseAR")]
    private void backAR()
    {
        mExpanded = false;
        if (mARSurfaceComponent.Exists()) mARSurfaceComponent.setState(eARSurfaceState.FINISH);
    }

    [Tap("ButtonTakePhoto")]
    private void __takePhotoPressed()
    {
        mExpanded = false;
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_PHOTO_MODE_PREVIEW);
    }

    private void EnterAR()
    {
        if (mARSurfaceComponent.Exists() || !ObjectSearch.Find("Arena").Exists(out var arena)) return;
        SceneOptimiser.SharedInstance.ProcessCameraChangeOptimization(true);
        if (World.Current.Assets.Load<ObjectTemplate>("AR/ARCameras").Exists(out var cameras)) (arCameras = cameras.Create()).Name = "ARCameras";
        mARSurfaceComponent = Node.Make<IARSurface>("UI/Screens/ScreenARSurface");
        mARSurfaceComponent.Guest = TranslationsManager.Instance.get("TID_AR_BATTLE");
        mARSurfaceComponent.SetListener(new ARSurfaceListener(this));
        mARSurfaceComponent.setState(eARSurfaceState.INIT);
        var parts = arena.Node.Descendants.Select(static node => node.Owner).ToArray();
        Kit.SetAffectedARObjects([arena], ARContentScale);
        Kit.SetHiddenARObjects([.. parts.Where(part => part == arena.FindChild("Model") || part.Name.Contains("_NAR"))]);
        Kit.SetToShowARObjects([.. parts.Where(static part => part.Name.Contains("_AR"))]);
        Kit.StartSurfaceDetection();
        mARSurfaceComponent.setState(eARSurfaceState.DETECTING_SURFACE);
    }

    private void onSurfaceDetectedPressed()
    {
        Kit.RotateAffectedARObjects(StageTurn, bFinalRotation: true);
        RefreshArena();
    }

    /// <summary>It has been moved.</summary>
    private static void RefreshArena()
    {
        if (ObjectSearch.Find("Arena").Exists(out var arena))
            arena.GetAllBelow<StonewakeShadersUpdater>().ForEach(static shaders => shaders.SetNeedToUpdateSweet());
    }

    private void onChangeState(eARSurfaceState state)
    {
        if (state is eARSurfaceState.DETECTING_SURFACE)
        {
            mARSurfaceComponent!.CanHideAffectedObjects(false);
            // What the fighters are doing ends before they are carried away.
            World.Current.Clock.TimeScale = 10;
        }
        if (state is eARSurfaceState.DETECTED_SURFACE && ObjectSearch.Find("Arena").Exists(out var arena))
            mARSurfaceComponent!.FitZoom(arena.GetAllBelow<BoxShape>().Where(static body => body.Owner.Layer == Layers.Number("Models"))
                .Select(static body => body.WorldBounds));
        var plays = state is eARSurfaceState.AR;
        UIUtils.setGOVisible(mGOScreenContainer, plays);
        UIManager.Instance.set2DElementsVisible(plays);
        mARSurfaceComponent!.EnableARTab(!plays);
        BattleCameraManager.SharedInstance.ARCam = state is eARSurfaceState.DETECTED_SURFACE or eARSurfaceState.AR ? Kit.GetSceneContentCamera() : null;
    }

    /// <summary>The battle stands in the arena again.</summary>
    private void onPressedARSurfaceBack()
    {
        if (!mARSurfaceComponent.Exists()) return;
        UIManager.Instance.ARCanvasMultiplier = 1;
        Kit.ResetAffectedARObjectsTransform();
        RefreshArena();
        ARGameManager.SharedInstance.UnInitialise();
        BattleCameraManager.SharedInstance.ARCam = null;
        mARSurfaceComponent.Owner.DestroyNow();
        mARSurfaceComponent = null;
        if (arCameras.Exists()) arCameras.DestroyNow();
        SceneOptimiser.SharedInstance.ProcessCameraChangeOptimization(false);
        UIUtils.setGOVisible(mGOScreenContainer, true);
        UIManager.Instance.set2DElementsVisible(true);
    }
}
