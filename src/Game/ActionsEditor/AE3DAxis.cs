using System.Globalization;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Panels;

namespace Stonewake.Game.ActionsEditor;

/// <summary>
/// The handle on the stage: three arrows move or turn what is edited, and the knob between
/// them takes it back to zero. It lies over the picture, so that no model hides it.
/// </summary>
public sealed class AE3DAxis : Component
{
    /// <summary>In which space the numbers count.</summary>
    public enum EPlacement { E_AROUND_MODEL, E_ON_BONE, E_TO_TARGET, E_TO_ALL, E_CAMERA_AT_MODEL, E_CAMERA_IN_BATTLE, E_AS_RIG }

    private const string FLOAT_STRING_FORMAT = "F3";
    private const float Half = 0.5f, CameraReach = 4, StageReach = 30, PixelsOfTurn = 500, Margin = 70;

    [Part("Handle")] private SceneObject handle = null!;
    [Part("AxisX")] private RectNode x = null!;
    [Part("AxisY")] private RectNode y = null!;
    [Part("AxisZ")] private RectNode z = null!;
    [Part("Turning")] private SceneObject turning = null!;

    private Vector3 s_kGlobalPosition;
    private Vector3? s_kGlobalRotation;
    private Action<string, string?>? changed;
    private EPlacement placement;
    private string bone = "";
    private bool m_bRotationMode;

    public static AE3DAxis Instance =>
        ObjectSearch.FindAny<AE3DAxis>().Exists(out var handle) ? handle : throw new InvalidOperationException("The actions editor is not open.");

    public bool IsActive => changed is not null;

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;

    /// <param name="rotation">In turns; none if it can't be turned.</param>
    /// <param name="bone">For a place on a bone.</param>
    /// <param name="changed">Told the new position, or the new rotation, as text.</param>
    public void Set3DAxisActive(EPlacement placement, Vector3 position, Vector3? rotation, string bone, Action<string, string?> changed)
    {
        (this.placement, s_kGlobalPosition, s_kGlobalRotation, this.bone, this.changed) = (placement, position, rotation, bone, changed);
        m_bRotationMode &= rotation is not null;
    }

    public void Hide() => (changed, m_bRotationMode) = (null, false);

    /// <summary>The arrow goes along with the pointer.</summary>
    internal void Drag(int axis, Vector2 way)
    {
        var camera = ViewCamera.Main;
        if (camera == null || Manager.IsReadOnly) return;
        if (m_bRotationMode)
        {
            var turned = s_kGlobalRotation!.Value;
            turned[axis] = Math.Clamp(turned[axis] + (axis == 0 ? way.Y : way.X) / PixelsOfTurn, -Half, Half);
            s_kGlobalRotation = turned;
        }
        else
        {
            var along = OnScreen(camera, ToWorld(s_kGlobalPosition + Unit(axis) * 0.1f)) - OnScreen(camera, ToWorld(s_kGlobalPosition));
            if (along.LengthSquared() < 1) return;
            var (low, high) = placement == EPlacement.E_AS_RIG ? (-StageReach, StageReach)
                : axis == 1 && placement != EPlacement.E_ON_BONE ? (0f, 1f)
                : (-Half, Half);
            var at = s_kGlobalPosition[axis];
            // What its author has put further away may stay there.
            s_kGlobalPosition[axis] = Math.Clamp(at + Vector2.Dot(way, along) / along.LengthSquared() * 0.1f, Math.Min(low, at), Math.Max(high, at));
        }
        Tell();
    }

    internal void Reset()
    {
        if (Manager.IsReadOnly) return;
        if (m_bRotationMode) s_kGlobalRotation = Vector3.Zero;
        else s_kGlobalPosition = Vector3.Zero;
        Tell();
    }

    protected override void OnFrame()
    {
        if (s_kGlobalRotation is not null && AEUIController.WasPressed(Key.R)) m_bRotationMode = !m_bRotationMode;
    }

    protected override void OnLateFrame()
    {
        var camera = ViewCamera.Main;
        handle.SetActive(IsActive && camera != null && Manager.m_CurrentlyEditingModel != null);
        if (!handle.ActiveSelf) return;
        turning.SetActive(m_bRotationMode);
        var middle = OnScreen(camera!, ToWorld(s_kGlobalPosition));
        handle.Node.Position = new Vector3(InReach(middle), 0);
        foreach (var (arrow, axis) in new[] { (x, 0), (y, 1), (z, 2) })
        {
            var way = OnScreen(camera!, ToWorld(s_kGlobalPosition + Unit(axis) * 0.1f)) - middle;
            arrow.LocalAngles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        }
    }

    private void Tell() => changed?.Invoke(Text(s_kGlobalPosition), m_bRotationMode ? Text(s_kGlobalRotation!.Value) : null);

    private static Vector3 Unit(int axis) => axis switch { 0 => Vector3.UnitX, 1 => Vector3.UnitY, _ => Vector3.UnitZ };

    private static Vector2 OnScreen(ViewCamera camera, Vector3 point) => camera.WorldToScreen(point) is var at ? new Vector2(at.X, at.Y) : default;

    /// <summary>Behind a panel, or outside the window, nobody could take hold of it.</summary>
    private static Vector2 InReach(Vector2 point)
    {
        var (window, edge) = (World.Current.Window.Size, new Vector2(Margin));
        return Vector2.Clamp(point, (Manager.Stage.FreeMiddle * 2 - Vector2.One) * window + edge, window - edge);
    }

    private static string Text(Vector3 value) =>
        string.Join(", ", new[] { value.X, value.Y, value.Z }.Select(static part => part.ToString(FLOAT_STRING_FORMAT, CultureInfo.InvariantCulture)));

    /// <summary>Where the game would put something with these numbers.</summary>
    private Vector3 ToWorld(Vector3 value)
    {
        var model = Manager.m_CurrentlyEditingModel!;
        var body = model.FindChild("Model").Exists(out var found) ? found : model;
        switch (placement)
        {
            case EPlacement.E_AROUND_MODEL: return body.Node.ToWorldPoint(AEParticlesController.AroundBox(body, value));
            case EPlacement.E_ON_BONE:
                var joint = body.FindBelow(bone).Exists(out var held) ? held : body;
                return joint.Node.Position + Vector3.Transform(value, joint.Node.Rotation);
            case EPlacement.E_AS_RIG:
                return AEEffectCamera.PlayingRig.Exists(out var rig) && rig.Node.Parent.Exists(out var carrier) ? carrier.ToWorldPoint(value) : value;
            case EPlacement.E_CAMERA_AT_MODEL:
                return model.Node.Position + Vector3.Transform((value - new Vector3(0, Half, 0)) * 3 * CameraReach, model.Node.Rotation);
            case EPlacement.E_CAMERA_IN_BATTLE:
                var battle = ActionsManager.SharedInstance.GetBattleBounds;
                return battle.Centre + Vector3.Transform((value - new Vector3(0, Half, 0)) * battle.Size / 2 * CameraReach, model.Node.Rotation);
            default:
                var from = model.Node.Position;
                var target = placement == EPlacement.E_TO_ALL ? Manager.Stage.OthersPosition
                    : Manager.Stage.Rival.Exists(out var rival) ? rival.Node.Position
                    : from;
                return from + (target - from) * (value.Z + Half)
                    + new Vector3(-value.X * AEParticlesController.s_fDefaultParticleSpaceX,
                        body.Node.LocalPosition.Y + value.Y * AEParticlesController.s_fDefaultParticleSpaceY, 0);
        }
    }
}

/// <summary>An arrow of the handle, or the knob between them.</summary>
public sealed class AEAxisPart : Component, IBeginDrag, IDrag, IEndDrag, IPointerClick
{
    private bool isDragged;

    public void OnBeginDrag(PointerEvent pointer) => isDragged = true;
    public void OnEndDrag(PointerEvent pointer) => isDragged = false;

    public void OnDrag(PointerEvent pointer)
    {
        // Over a panel the drag is over.
        isDragged &= !pointer.Hit.Exists() || !pointer.Hit.GetAbove<AEEditActionUI>().Exists() && !pointer.Hit.GetAbove<AEEditDecorationUI>().Exists();
        if (isDragged && Array.IndexOf(["AxisX", "AxisY", "AxisZ"], Owner.Name) is >= 0 and var axis) AE3DAxis.Instance.Drag(axis, pointer.Delta);
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Owner.Name == "Reset") AE3DAxis.Instance.Reset();
    }

    protected override void OnLateFrame()
    {
        var colour = Owner.Name switch { "AxisX" => "ember", "AxisY" => "leaf", "AxisZ" => "sky", _ => "steel" };
        Get<ImageView>()!.Colour = Theme.Current.ColourOf(isDragged || PointerRouter.Current.Under == Owner ? colour + ".light" : colour);
    }
}
