using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Tooltips;

/// <summary>A panel that is seen while its object is held, and after a click long enough to be read.</summary>
public abstract class ITooltip : Component
{
    public enum eState { E_INIT, E_APPEARING, E_IDLE, E_DISAPPEARING }

    private const float TIME_APPEAR = 0.25f, TIME_OFFSET_APPEAR = 0.1f, TIME_DISAPPEAR = 0.25f;

    /// <summary>A tooltip that is carried farther, as by a list that scrolls, goes.</summary>
    private const float FARTHEST = 20;

    /// <summary>Seconds. Who holds no longer than a click has not read yet.</summary>
    public const float LongestClick = 0.4f, ReadingTime = 5;

    private readonly VisualFXManager mFXs = new();
    private eState mState;
    private double? readUntil;
    private Vector2 mInitialShowPosition, pressedAt;

    public bool Finished => mState == eState.E_INIT;

    /// <summary>What the texts mean is up to each kind.</summary>
    public abstract void configure(string[] parameters);
    public abstract void translate();
    public virtual void setIcons(IReadOnlyList<string> icons) { }
    public virtual void setReward(TSingleReward reward) { }
    public virtual void SetSpellInfo(CreatureSpell spell) { }
    public virtual void setAura(Aura aura) { }

    public void start()
    {
        Owner.SetActive(true);
        if (mState != eState.E_INIT) return;
        Fade(1, TIME_APPEAR, TIME_OFFSET_APPEAR);
        (mState, readUntil, pressedAt) = (eState.E_APPEARING, null, InputState.Current.Position);
        if (Get<TooltipSound>().Exists(out var sound)) sound.playIn();
    }

    /// <summary>What it belongs to is not in front any more.</summary>
    public void end()
    {
        if (mState is not (eState.E_APPEARING or eState.E_IDLE)) return;
        Fade(0, TIME_DISAPPEAR, 0);
        mState = eState.E_DISAPPEARING;
        if (Get<TooltipSound>().Exists(out var sound)) sound.playOut();
    }

    protected override void OnCreated()
    {
        var group = Owner.GetOrAdd<AlphaGroup>();
        (group.Alpha, group.BlocksTouches) = (0, false);
        Owner.SetActive(false);
    }

    protected override void OnFrame()
    {
        mFXs.update();
        var isLeft = IsLeft();
        switch (mState)
        {
            case eState.E_INIT:
                Owner.SetActive(false);
                break;
            case eState.E_APPEARING when !mFXs.Updating:
                (mState, mInitialShowPosition) = (eState.E_IDLE, RectNode.AnchoredPosition);
                break;
            case eState.E_IDLE when isLeft || Vector2.Distance(RectNode.AnchoredPosition, mInitialShowPosition) > FARTHEST:
                end();
                break;
            case eState.E_DISAPPEARING when !mFXs.Updating:
                mState = eState.E_INIT;
                break;
        }
    }

    /// <summary>Let go after it was read, read after a click, or left for something else.</summary>
    private bool IsLeft()
    {
        var (input, now) = (InputState.Current, World.Current.Clock.RealTime);
        if (readUntil is { } end) return input.WentDown || now >= end;
        if (input.IsHeld) return false;
        // Whoever moves a list has not asked.
        var isClick = input.HeldFor < LongestClick && Vector2.Distance(input.Position, pressedAt) < FARTHEST * Node.WorldScale.X;
        readUntil = isClick ? now + ReadingTime : now;
        return now >= readUntil;
    }

    protected static string Translate(string tid) => tid.Length == 0 ? "" : TranslationsManager.Instance.get(tid);

    /// <summary>The text, and after how many turns it can be used again if that is worth saying.</summary>
    protected static string WithTurns(string tid, string turns, bool isGreen)
    {
        if (tid.Length == 0 || turns is "" or "-1" or "0" or "1") return Translate(tid);
        var again = TranslationsManager.Instance.get("TID_REUSABLE_IN_TURNS", turns);
        return $"{Translate(tid)} {(isGreen ? $"<color=leaf>{again}</color>" : again)}";
    }

    private void Fade(float alpha, float time, float delay)
    {
        mFXs.clear();
        mFXs.addAlpha(Owner, time, delay, IEaseFunction.eType.E_LINEAL, false, false, alpha);
    }
}
