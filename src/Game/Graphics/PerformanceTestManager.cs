namespace Stonewake.Game.Graphics;

/// <summary>Rates this machine: while a short battle runs, it counts the frames under each configuration, the cheapest first.</summary>
public sealed class PerformanceTestManager : Component
{
    /// <summary>Told about progress and end.</summary>
    public class PerformanceTestListenerBase
    {
        public virtual void onUpdateProgress(float progress) { }
        public virtual void onPerformanceTestFinished() { }
    }

    /// <summary>Seconds of real time for one configuration.</summary>
    public const float PERFORMANCE_TEST_TIME = 4;
    private const float c_fWaitToInitPerformanceTestTime = 5000, WarmUpSpeed = 8, MeasuringSpeed = 2;
    private const int NoFrameLimit = 1000;

    private readonly DeltaTimer m_kPerformanceTestInitCrono = new(usesTicks: false);
    private ICrono? m_kPerformanceTestCrono;
    private float[] m_kPerformanceTestResults = [];
    private int m_iPerformanceCurrentTestIdx = -1, m_iPerformanceTicksPerformed;
    private bool m_bIsSceneLoaded, m_bNeedToResetPerformanceTest, m_bExecuting;
    private PerformanceTestListenerBase? m_kListener;

    public static PerformanceTestManager Instance => GameContext.SharedInstance.AddMainComponent<PerformanceTestManager>();

    private static QualitySettingsManager Quality => QualitySettingsManager.SharedInstance;

    /// <summary>Without asking for the manager, which would start it.</summary>
    public static bool IsPeformanceTestBeingExecuted() => ObjectSearch.FindAny<PerformanceTestManager>().Exists(out var running) && running.m_bExecuting;

    public static void SetListener(PerformanceTestListenerBase? listener) => Instance.m_kListener = listener;

    public void PrepareNewTestResults() => m_kPerformanceTestResults = new float[Quality.GetPerformanceConfigurationsCount()];

    public float GetPerformanceProgress()
    {
        if (m_iPerformanceCurrentTestIdx < 0) return 0;
        float count = QualitySettingsManager.PERFORMANCE_FPS_THRESHOLD.Count,
            running = m_kPerformanceTestCrono is { Finished: false } crono ? crono.ProportionPerOne : 1;
        return m_iPerformanceCurrentTestIdx / count + running / count;
    }

    public float GetPerformanceFPSResult(int index) =>
        index >= 0 && index < m_kPerformanceTestResults.Length && m_kPerformanceTestCrono is { Finished: true } ? m_kPerformanceTestResults[index] : -1;

    protected override void OnCreated() => WarmUp();

    protected override void OnPaused(bool paused) => m_bNeedToResetPerformanceTest |= paused;

    protected override void OnFrame()
    {
        if (!m_bIsSceneLoaded) m_bIsSceneLoaded = HasArena();
        if (!m_bIsSceneLoaded) return;
        if (m_bNeedToResetPerformanceTest) StartAgain();
        if (!m_kPerformanceTestInitCrono.IsFinished()) return;

        if (m_kPerformanceTestCrono is { Finished: true }) Evaluate();
        else if (m_kPerformanceTestCrono is not null) m_iPerformanceTicksPerformed++;
        var finished = m_kPerformanceTestCrono is null && !Next();
        m_kListener?.onUpdateProgress(GetPerformanceProgress());
        if (!finished) return;
        m_bExecuting = false;
        m_kListener?.onPerformanceTestFinished();
        m_kListener = null;
        World.Current.DestroyLater(this);
    }

    private void WarmUp()
    {
        m_kPerformanceTestInitCrono.Start(c_fWaitToInitPerformanceTestTime, false);
        World.Current.Clock.TimeScale = WarmUpSpeed;
    }

    /// <summary>A pause spoils the figures, so the battle begins anew.</summary>
    private void StartAgain()
    {
        m_bNeedToResetPerformanceTest = false;
        PrepareNewTestResults();
        WarmUp();
        (m_iPerformanceCurrentTestIdx, m_iPerformanceTicksPerformed, m_kPerformanceTestCrono) = (-1, 0, null);
        Scene.Current?.restart(0);
    }

    private void Evaluate()
    {
        m_kPerformanceTestCrono = null;
        if (m_iPerformanceCurrentTestIdx < 0) return;
        if (m_kPerformanceTestResults.Length == 0) PrepareNewTestResults();
        var rate = m_iPerformanceTicksPerformed / PERFORMANCE_TEST_TIME;
        m_kPerformanceTestResults[m_iPerformanceCurrentTestIdx] = rate;
        if (rate < QualitySettingsManager.PERFORMANCE_FPS_THRESHOLD[m_iPerformanceCurrentTestIdx])
            m_iPerformanceCurrentTestIdx = Quality.GetPerformanceConfigurationsCount() - 1;
    }

    /// <summary>False when none is left: then the best one is chosen.</summary>
    private bool Next()
    {
        m_bExecuting = true;
        if (m_kPerformanceTestResults.Length == 0) PrepareNewTestResults();
        if (++m_iPerformanceCurrentTestIdx < Quality.GetPerformanceConfigurationsCount())
        {
            m_kPerformanceTestCrono = ICrono.newFixedCrono(PERFORMANCE_TEST_TIME);
            World.Current.Clock.TimeScale = MeasuringSpeed;
            Quality.SetPerformanceConfiguration(m_iPerformanceCurrentTestIdx, false, false);
            // The usual limit of 30 would hide how fast the machine is.
            World.Current.Window.TargetFrameRate = NoFrameLimit;
            m_iPerformanceTicksPerformed = 0;
            return true;
        }
        Quality.SelectPerformanceFromData(m_kPerformanceTestResults);
        Quality.DeletePerformanceTestGameObjects();
        World.Current.Clock.TimeScale = 1;
        return false;
    }

    private static bool HasArena()
    {
        var arena = StonewakeGITexture.FindArena();
        return arena != null && arena.FindChild("Model") != null;
    }
}
