namespace Stonewake.Game.Ar;

/// <summary>How large the content stands on its surface.</summary>
public sealed class ARKitContentScaleManager : Component
{
    public delegate void ContentScaleChanged(float newScale, float prevScale);

    private const float Smallest = 0.001f, Largest = 1000;

    private static readonly PerWorld<ContentScaleChanged?> changed = new();

    private float m_ContentScale = 1;

    public static event ContentScaleChanged ContentScaleChangedEvent
    {
        add => changed.Value += value;
        remove => changed.Value -= value;
    }

    public float ContentScale
    {
        get => m_ContentScale;
        set
        {
            if (value == m_ContentScale) return;
            var before = m_ContentScale;
            m_ContentScale = Math.Clamp(value, Smallest, Largest);
            changed.Value?.Invoke(m_ContentScale, before);
        }
    }

    protected override void OnFirstFrame() => changed.Value?.Invoke(m_ContentScale, 1);
}

/// <summary>Moves the game's cameras as the device moves, but further: so what they see looks smaller, and nothing has to shrink.</summary>
public sealed class ARKitCameraScaler : Component
{
    private const float Smallest = 0.0001f, Largest = 10000;

    private SceneObject? m_ScaledContent;
    private List<ViewCamera> m_kCameras = [];

    /// <summary>The point of the surface on which the content stands. It is where it is at any size.</summary>
    public Vector3 m_ScaledObjectOrigin { get; set; }
    public float m_CameraScale { get; set; } = 1;

    public void SetScaledContent(SceneObject content) => (m_ScaledContent, m_kCameras) = (content, content.GetAllBelow<ViewCamera>());

    /// <summary>Where a point of the device's space lies among the content.</summary>
    public Vector3 ToContent(Vector3 point) => m_ScaledObjectOrigin + (point - m_ScaledObjectOrigin) / m_CameraScale;

    public void Step()
    {
        if (!m_ScaledContent.Exists() || m_CameraScale is not (> Smallest and < Largest) || !ARKitManager.SharedInstance.Session.Exists(out var session))
            return;
        m_ScaledContent.Node.LocalPosition = ToContent(session.Position);
        m_ScaledContent.Node.LocalRotation = session.Rotation;
        foreach (var camera in m_kCameras)
        {
            camera.FieldOfView = session.FieldOfView;
            camera.Near = ARKitCameraNearFar.currentNearZ;
            camera.Far = MathF.Max(ARKitCameraNearFar.currentFarZ, ARSession.Reach / m_CameraScale);
        }
    }

    protected override void OnCreated() => ARKitContentScaleManager.ContentScaleChangedEvent += Follow;
    protected override void OnDestroyed() => ARKitContentScaleManager.ContentScaleChangedEvent -= Follow;
    protected override void OnLateFrame() => Step();

    private void Follow(float scale, float before) => m_CameraScale = scale;
}

/// <summary>Tells the others from where to where its camera sees.</summary>
public sealed class ARKitCameraNearFar : Component
{
    private static readonly PerWorld<(float Near, float Far)> current = new(static () => (0.3f, 1000));

    private ViewCamera? attachedCamera;

    public static float currentNearZ => current.Value.Near;
    public static float currentFarZ => current.Value.Far;

    public void UpdateCameraClipPlanes()
    {
        if (attachedCamera.Exists()) current.Value = (attachedCamera.Near, attachedCamera.Far);
    }

    protected override void OnCreated()
    {
        attachedCamera = Get<ViewCamera>();
        UpdateCameraClipPlanes();
    }

    protected override void OnFrame() => UpdateCameraClipPlanes();
}

/// <summary>Turns what hangs in the scene flat towards whoever looks.</summary>
public sealed class UICameraFacing : Component
{
    public float m_fDamping { get; set; } = 6;

    protected override void OnLateFrame()
    {
        if (BattleCameraManager.SharedInstance.Eye.Exists(out var camera)) Node.Rotation = camera.Node.Rotation;
    }
}
