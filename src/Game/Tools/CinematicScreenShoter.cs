using System.Globalization;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Effects;

namespace Stonewake.Game.Tools;

/// <summary>Takes the movements of a scene apart into frames, and asks for a picture of each.</summary>
public sealed class CinematicScreenShoter : Component
{
    public enum ECaptureResolution { E_RES_PREVIEW, E_RES_1x, E_RES_2x, E_RES_4x, E_RES_8x }

    /// <summary>Makes a picture file of what the camera sees.</summary>
    public delegate void CinematicScreenShoterListener(int iResW, int iResH, string strDirectory, string strFileNameId, ViewCamera kCamera);

    private const float SlowTime = 0.01f, UsualStep = 0.005f;

    private static readonly (int Width, int Height)[] Sizes = [(256, 144), (1024, 576), (2048, 1152), (4096, 2304), (8192, 4608)];

    /// <summary>What moves by clips, each with the moment at which it was found, or a model that plays an action.</summary>
    private sealed record AnimationInfo(ClipPlayer? Animation, (ClipState State, float Start)[] States, AEEventsController? Controller, double Start);

    private readonly List<AnimationInfo> m_kAnimationsInScene = [];
    private float m_fIntervalPerFrame = 1 / 30f;
    private int m_iMakingCapture;
    private string m_strCaptureDirectory = "";

    public static CinematicScreenShoter SharedInstance => GameContext.SharedInstance.AddMainComponent<CinematicScreenShoter>();

    public (int Width, int Height) Resolution { get; private set; } = Sizes[0];
    public int TotalFrames { get; private set; }
    public int CurrentFrame { get; private set; }
    public int GetMarkInit { get; private set; }
    public int GetMarkEnd { get; private set; }
    public bool IsCapturing { get; private set; }
    public CinematicScreenShoterListener? Listener { get; set; }

    public void SetCurrentResolution(ECaptureResolution eRes)
    {
        if (Enum.IsDefined(eRes)) Resolution = Sizes[(int)eRes];
    }

    public void SetCurrentFPS(int iFPS)
    {
        m_fIntervalPerFrame = 1f / Math.Max(1, iFPS);
        CaptureCurrentAnimationObjects();
    }

    /// <summary>Everything that moves now, from where it is now.</summary>
    public void CaptureCurrentAnimationObjects()
    {
        SetCurrentFrame(0);
        ResetCurrentAnimationObjects();
        foreach (var player in ObjectSearch.FindAll<ClipPlayer>())
        {
            if (IsLeftOut(player.Owner)) continue;
            var states = player.States.Select(static state => (state, state.Time)).ToArray();
            m_kAnimationsInScene.Add(new(player, states, null, 0));
            foreach (var (state, start) in states) Lengthen(state.Length - start);
        }
        foreach (var controller in ObjectSearch.FindAll<AEEventsController>())
        {
            if (IsLeftOut(controller.Owner) || controller.GetCurrentPlayingAction() is not { } action) continue;
            var start = controller.m_fCurrentActionsTime;
            m_kAnimationsInScene.Add(new(null, [], controller, start));
            Lengthen((action.End - start) / 1000);
        }
        GetMarkEnd = TotalFrames;
    }

    /// <summary>Everything goes on by itself.</summary>
    public void ResetCurrentAnimationObjects()
    {
        foreach (var entry in m_kAnimationsInScene)
            if (entry.Controller.Exists(out var controller)) controller.HeldTime = null;
        m_kAnimationsInScene.Clear();
        TotalFrames = CurrentFrame = GetMarkInit = GetMarkEnd = 0;
    }

    public void SetCurrentFrame(int frame)
    {
        CurrentFrame = frame;
        var passed = m_fIntervalPerFrame * frame;
        foreach (var entry in m_kAnimationsInScene)
        {
            if (entry.Controller.Exists(out var controller))
            {
                controller.HeldTime = entry.Start + passed * 1000;
                controller.ForceCurrentActionsTime(entry.Start + passed * 1000);
            }
            if (!entry.Animation.Exists(out var player)) continue;
            foreach (var (state, start) in entry.States) (state.Enabled, state.Weight, state.Time) = (true, 1, start + passed);
            player.Sample();
            player.Stop();
        }
    }

    public void MarkTimeLineStart()
    {
        if (CurrentFrame < GetMarkEnd) GetMarkInit = CurrentFrame;
    }

    public void MarkTimeLineEnd()
    {
        if (CurrentFrame > GetMarkInit) GetMarkEnd = CurrentFrame;
    }

    public void ProcessCapture()
    {
        if (IsCapturing) return;
        m_strCaptureDirectory = "Capture_" + TimeUtils.Local(World.Current.Clock.UtcNow).ToString("yyyy-MM-dd_HH-mm-ss", CultureInfo.InvariantCulture);
        IsCapturing = true;
        SetCurrentFrame(GetMarkInit);
        m_iMakingCapture = -1;
        SetTime(SlowTime);
    }

    public void StopCapture()
    {
        if (!IsCapturing) return;
        IsCapturing = false;
        SetCurrentFrame(GetMarkInit);
        SetTime(1);
    }

    /// <summary>A frame to settle, then a picture and the next moment by turns.</summary>
    protected override void OnFrame()
    {
        if (!IsCapturing) return;
        if (CurrentFrame > GetMarkEnd)
        {
            IsCapturing = false;
            SetTime(1);
        }
        else if (m_iMakingCapture == -1) m_iMakingCapture = 0;
        else if (m_iMakingCapture == 0)
        {
            if (ViewCamera.Main.Exists(out var camera))
                Listener?.Invoke(Resolution.Width, Resolution.Height, m_strCaptureDirectory,
                    string.Create(CultureInfo.InvariantCulture, $"FrameNo_{CurrentFrame - GetMarkInit:0000}"), camera);
            m_iMakingCapture = 1;
        }
        else
        {
            SetCurrentFrame(CurrentFrame + 1);
            m_iMakingCapture = 0;
        }
    }

    private void Lengthen(double seconds) => TotalFrames = Math.Max(TotalFrames, (int)(seconds / m_fIntervalPerFrame));

    private static void SetTime(float scale) => (World.Current.Clock.TimeScale, World.Current.Clock.FixedStep) = (scale, scale * UsualStep);

    private static bool IsLeftOut(SceneObject thing)
    {
        if (thing.Get<Emitter>().Exists()) return true;
        for (var node = thing.Node; node != null; node = node.Parent)
            if (node.Owner.Name == "Scene Cameras") return true;
        return false;
    }
}
