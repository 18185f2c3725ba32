/*
 * Makes a model blink by switching between two views, one with open and one with closed eyes. Each
 * frame a pause timer decides when a blink begins, and a second timer counts down its phases; the
 * result goes through Show, which sets both views. A dead fighter, or one with its eyes closed,
 * overrides what is shown but not the count.
 */
namespace Stonewake.Game.Presentation.Characters;

/// <summary>Lets a model blink now and then, and keeps its eyes shut while its fighter has closed them.</summary>
public sealed class CharacterEyeLid : Component
{
    /// <summary>
    /// With the factor drawn in Pause, the time between blinks runs from 4000 * 0.25 = 1000 to 4000
    /// * 1.25 = 5000. The shortest pause must stay longer than the 100 of a closed eye, or a single
    /// blink would be restarted before it ends.
    /// </summary>
    private const float c_fDefaultTimeInterEyeLid = 4000, c_fDefaultClosedEyeTimeMS = 100;
    private const float DoubleBlink = 0.25f, ShortestPause = 0.25f;

    private readonly DeltaTimer m_kEyeLidTimer = new(usesTicks: false), m_kEyeLidClosedTimer = new(usesTicks: false);
    private Creature? m_pCreatureScript;
    /// <summary>
    /// An odd number means shut, an even one open. A double blink counts 3 shut, 2 open, 1 shut, 0
    /// open; a single one goes from 1 to 0.
    /// </summary>
    private int phasesLeft;
    private bool isDouble;

    public SurfaceView? m_kEyeOpenRenderer { get; set; }
    public SurfaceView? m_kEyeCloseRenderer { get; set; }

    public void SetEyeOpenRenderer(SurfaceView? view) => m_kEyeOpenRenderer = view;
    public void SetEyeCloseRenderer(SurfaceView? view) => m_kEyeCloseRenderer = view;

    /// <summary>For pictures: no more blinking.</summary>
    public void Hold(bool open)
    {
        // Without this the next frame would overwrite the chosen look.
        ComponentEnabled = false;
        Show(open);
    }

    protected override void OnFrame()
    {
        if (m_kEyeOpenRenderer == null) return;
        // During a double blink the pause timer has run out and is not started again until the
        // end, so isDouble must keep the blink from beginning anew.
        if (m_kEyeLidTimer.IsFinished() && !isDouble) Begin();
        var open = phasesLeft % 2 == 0;
        // Searched for again each frame until it is found, so the fighter may be added after the
        // model.
        if (m_pCreatureScript == null && Node.Parent.Exists(out var root)) m_pCreatureScript = root.Owner.GetBelow<Creature>();
        if (m_pCreatureScript != null && (m_pCreatureScript.IsDead || m_pCreatureScript.hasEyesClosed())) open = false;
        Show(open);
        if (phasesLeft == 0 || !m_kEyeLidClosedTimer.IsFinished()) return;
        phasesLeft--;
        if (!isDouble) return;
        isDouble = phasesLeft > 0;
        if (isDouble) m_kEyeLidClosedTimer.Start(c_fDefaultClosedEyeTimeMS, false);
        else Pause();
    }

    private void Show(bool open)
    {
        if (m_kEyeOpenRenderer != null) m_kEyeOpenRenderer.ComponentEnabled = open;
        if (m_kEyeCloseRenderer != null) m_kEyeCloseRenderer.ComponentEnabled = !open;
    }

    private void Begin()
    {
        isDouble = Chance <= DoubleBlink;
        phasesLeft = isDouble ? 3 : 1;
        m_kEyeLidClosedTimer.Start(c_fDefaultClosedEyeTimeMS, false);
        if (!isDouble) Pause();
    }

    private void Pause() => m_kEyeLidTimer.Start(c_fDefaultTimeInterEyeLid * (ShortestPause + Chance), false);

    /// <summary>What is only seen must not change what the rules draw.</summary>
    private float Chance => Owner.World!.Service<UniformRandom>().Range(0f, 1f);
}
