/*
 * Reads the keyboard each frame and sets up the picture for filming: OnFrame hands each key to ui,
 * Fly or the chroma helper. The debug menu calls ui as well, so the step reached lives in mState
 * and not in the key handling. The signs over creatures are collected while the interface is still
 * whole, and the same lists serve until the cycle comes round again. OnDestroyed runs the cycle to
 * its end, switches the chroma off and removes the effects that OnFirstFrame added to the battle
 * camera.
 */
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>For films and stills of battles. C shows the creatures alone on green, K plays the next move of the camera and L the first one,
/// U takes the interface away step by step.</summary>
public sealed class GDCManager : Component
{
    /// <summary>
    /// The order counts: ui moves on by adding one and compares states with &lt;, so a later value
    /// must hide more than an earlier one. A further value also needs the 4 in ui raised.
    /// </summary>
    private enum UIState { E_ALL, E_WITHOUT_2D, E_WITHOUT_EVERYTHING_BUT_LIFE_BARS, E_NONE }

    private readonly GDCCameraChroma chroma = new();
    private readonly List<ScreenEffect> effects = [];
    private List<SceneObject> marks = [], lifeBars = [];
    /// <summary>
    /// Index of the move played last, so K adds one to it. The -1 makes the first K play move 0.
    /// </summary>
    private int m_iNextCameraAction = -1;
    private UIState mState;

    /// <summary>None unless a developer has switched it on.</summary>
    public static GDCManager? SharedInstance => GameLoop.getThis().Exists(out var loop) ? loop.Get<GDCManager>() : null;

    public void ui()
    {
        // The lookup splits the children of the creature canvases by whether they hold a life bar,
        // because the two groups vanish at different steps.
        if (mState == UIState.E_ALL)
        {
            var signs = ObjectSearch.FindAll<CreatureCanvas>()
                .SelectMany(static canvas => canvas.Node.Children)
                .Select(static child => child.Owner)
                .ToLookup(static child => child.GetBelow<CreatureLifeBar>().Exists());
            (marks, lifeBars) = ([.. signs[false], .. ObjectSearch.FindAll<Icons>().Select(static icon => icon.Owner)], [.. signs[true]]);
        }
        mState = (UIState)(((int)mState + 1) % 4);
        UIUtils.uiTrigger(mState == UIState.E_ALL ? "GDCUIOn" : "GDCUIOff");
        Show([.. new[] { UIManager.eUILayer.E_NORMAL_UI, UIManager.eUILayer.E_FRONT_UI }.Select(UIManager.Instance.getCanvasFromLayer).OfType<SceneObject>()],
            mState == UIState.E_ALL);
        // At state 1 only the two canvases are hidden, at 2 the marks and rings go too, at 3 also
        // the life bars.
        Show(marks, mState < UIState.E_WITHOUT_EVERYTHING_BUT_LIFE_BARS);
        // Rings are searched afresh with inactive ones included, since those switched off by an
        // earlier step would otherwise not be found and stay off.
        foreach (var ring in ObjectSearch.FindAll<CreatureSelection>(inactive: true)) ring.Owner.SetActive(mState < UIState.E_WITHOUT_EVERYTHING_BUT_LIFE_BARS);
        Show(lifeBars, mState < UIState.E_NONE);
    }

    /// <summary>The camera of battles softens what is far by itself.</summary>
    protected override void OnFirstFrame()
    {
        if (BattleCameraManager.SharedInstance.SceneCam.Exists(out var camera))
            effects.AddRange([camera.Owner.Add<MotionBlur>(), camera.Owner.Add<GlowEffect>()]);
    }

    protected override void OnFrame()
    {
        var input = InputState.Current;
        // While something has the focus, such as a text field, letters typed there must not work
        // as shortcuts.
        if (PointerRouter.Current.Focused != null) return;
        if (input.WasKeyPressed(Key.C)) chroma.ToggleChroma();
        if (input.WasKeyPressed(Key.K)) Fly(m_iNextCameraAction + 1);
        if (input.WasKeyPressed(Key.L)) Fly(0);
        if (input.WasKeyPressed(Key.U)) ui();
    }

    protected override void OnDestroyed()
    {
        while (mState != UIState.E_ALL) ui();
        if (chroma.IsActive) chroma.ToggleChroma();
        foreach (var effect in effects)
            if (effect.Exists()) World.Current.DestroyLater(effect);
    }

    private void Fly(int move)
    {
        if (!(Scene.Current?.CurrentScenario?.Cameras).Exists(out var cameras)
            || !ActionsDataLoader.Find(CameraMovesLoader.Actions).Exists(out var data) || data.m_kCharacterActions is not { Count: > 0 } moves) return;
        // Wraps round: with 3 moves, K after move 2 asks for 3 and gets 0. The check for Count > 0
        // above keeps the remainder from dividing by zero.
        m_iNextCameraAction = move % moves.Count;
        ActionsManager.SharedInstance.PlayAction(cameras, null, moves[m_iNextCameraAction].m_strActionName, critical: true, 1, 0);
    }

    private static void Show(List<SceneObject> things, bool visible)
    {
        foreach (var thing in things)
            if (thing.Exists()) UIUtils.setAlpha(thing, visible ? 1 : 0);
    }
}

/// <summary>Lets the main camera see nothing but creatures before plain green.</summary>
public sealed class GDCCameraChroma
{
    /// <summary>
    /// Holds what the camera had before, and is at the same time the switch: a value means that the
    /// chroma is on.
    /// </summary>
    private (ViewCamera Camera, int Layers, ClearMode Clear, Colour Background)? before;

    public bool IsActive => before is not null;

    public void ToggleChroma()
    {
        if (before is var (changed, layers, clear, background))
        {
            before = null;
            // Goes back to the camera that was changed, not to the main one of this moment, which
            // may be another by now.
            if (changed.Exists()) (changed.LayerMask, changed.Clear, changed.Background) = (layers, clear, background);
        }
        else if (ViewCamera.Main.Exists(out var camera))
        {
            before = (camera, camera.LayerMask, camera.Clear, camera.Background);
            (camera.LayerMask, camera.Clear, camera.Background) = (Layers.Mask("Models"), ClearMode.Colour, new Colour(0, 1, 0));
        }
        SceneOptimiser.SharedInstance.SetIsForced(IsActive);
        if (ObjectSearch.Find("Arena/ModelShadows").Exists(out var shadows)) shadows.SetActive(!IsActive);
    }
}
