using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Life, shield, curse and turn bar of one unit. Every part but the life may be missing.</summary>
public sealed class CreatureLifeBar : Component
{
    private const float LowLife = 0.3f, FollowTime = 0.2f;

    [Part("LifeGreen")] private ImageView mGOLifeBarGreen = null!;
    [Part("LifeRed")] private ImageView mGOLifeBarRed = null!;
    [Part("LifeTrail")] private ImageView? trail = null;
    [Part("LifeCurse")] private ImageView? mGOLifeBarCurse = null;
    [Part("Speed")] private ImageView mGOSpeedBar = null!;
    [Part("Text")] private TextView mGOLevel = null!;
    [Part("Name")] private TextView? title = null;
    [Part("Level")] private ImageView? mGOLevelBackground = null;
    [Part("ShieldBar")] private SceneObject? mGOShieldBar = null;
    [Part("ShieldForeground")] private ImageView? mGOShieldBarForeground = null;
    [Part("LifeSplit")] private SceneObject? mGOSegment = null;
    [Part("RootSegments")] private SceneObject? mGORootSegments = null;
    [Part("BackgroundNormal")] private SceneObject? mGOBackgroundBossNormal = null;
    [Part("BackgroundHulkMode")] private SceneObject? mGOBackgroundBossHulk = null;
    [Part("Element")] private ImageView? element = null;
    [Part("Container")] private RectNode? container = null;

    private readonly VisualFXManager mFXs = new();
    private float followed, step, speed = -1;
    private bool isSetUp;

    [Part("EffectsHolder")] public SceneObject? IconsAnchor { get; private set; }
    [Part("WoundBuildHolder")] public SceneObject? WoundBuildIconsAnchor { get; private set; }

    public float Life { get; private set; }
    public float TotalLife { get; private set; } = 1;
    public float Shield { get; private set; }
    public float Curse { get; private set; }

    /// <summary>The pale part that follows a change has not caught up yet.</summary>
    public bool Updating => followed != Life;

    private bool IsLow => Life > 0 && Life < LowLife * TotalLife;

    /// <summary>How full the turn bar is.</summary>
    public float Speed
    {
        get => speed;
        set
        {
            if (speed == Math.Max(value, 0)) return;
            speed = Math.Max(value, 0);
            Fill(mGOSpeedBar, speed);
        }
    }

    public void setUp(Creature unit)
    {
        UIUtils.setText(mGOLevel, unit.Level.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(title, TranslationsManager.Instance.get(unit.Data?.NameTID ?? ""));
        if (mGOLevelBackground != null && CreatureConfigurationsManager.Instance.getElement(unit.Element) is { } kind)
            mGOLevelBackground.Colour = kind.BarColor;
        if (element != null)
            element.Sprite = unit.Element is [var first, .. var rest] ? World.Current.Assets.Load<Sprite>("UI/Art/Icons/" + char.ToUpperInvariant(first) + rest) : null;
        mGOLifeBarGreen.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/BarFill@" + (unit.IsEnemy ? "ember" : "leaf"));
        if (!isSetUp) ScreenResolutionManager.SharedInstance.SetCustomContainerSize(container, avoidHeight: false);
        // A unit that changes its shape keeps its share of life.
        var share = isSetUp && TotalLife > 0 ? Life / TotalLife : 1;
        isSetUp = true;
        TotalLife = unit.TotalLife;
        Life = followed = share * TotalLife;
        Speed = 0;
        __setSegments(BattleManager.Instance.getSplits((int)MathF.Ceiling(TotalLife)));
        __update();
    }

    public void setLife(float life, float totalLife)
    {
        if (life == Life && totalLife == TotalLife) return;
        // A new total keeps the share, so that nothing seems to have happened.
        if (totalLife != TotalLife && TotalLife > 0) followed *= totalLife / TotalLife;
        (Life, TotalLife) = (life, totalLife);
        step = MathF.Abs(followed - life) / FollowTime;
        __update();
    }

    /// <param name="shield">What is left of the shields, from 0 to 1.</param>
    public void setShield(float shield)
    {
        Shield = Math.Clamp(shield, 0, 1);
        UIUtils.setAlpha(mGOShieldBar, Shield > 0 ? 1 : 0);
        Fill(mGOShieldBarForeground, Shield);
    }

    /// <param name="curse">The share of the life that can't be healed.</param>
    public void setCurse(float curse)
    {
        Curse = Math.Clamp(curse, 0, 1);
        if (mGOLifeBarCurse == null) return;
        mGOLifeBarCurse.Owner.SetActive(Curse > 0);
        mGOLifeBarCurse.FillAmount = Curse;
    }

    /// <summary>A boss shows that it has played its greatest spell.</summary>
    public void setHulkMode(bool hulkMode)
    {
        UIUtils.setAlpha(mGOBackgroundBossHulk, hulkMode ? 1 : 0);
        UIUtils.setAlpha(mGOBackgroundBossNormal, hulkMode ? 0 : 1);
    }

    protected override void OnFrame()
    {
        if (followed != Life)
        {
            var way = step * World.Current.Clock.RealDelta;
            followed = MathF.Abs(followed - Life) <= way ? Life : followed + MathF.Sign(Life - followed) * way;
            ShowTrail();
        }
        mFXs.update();
    }

    private void __update()
    {
        var share = TotalLife > 0 ? Life / TotalLife : 0;
        Fill(mGOLifeBarGreen, share);
        Fill(mGOLifeBarRed, share);
        ShowTrail();
        ShowLowLife(IsLow);
    }

    /// <summary>Low life blinks, and would uncover a trail that has caught up.</summary>
    private void ShowTrail() => Fill(trail, TotalLife <= 0 || IsLow && followed <= Life ? 0 : followed / TotalLife);

    private void ShowLowLife(bool isLow)
    {
        if (isLow == mFXs.hasFXs()) return;
        UIUtils.setAlpha(mGOLifeBarGreen.Owner, isLow ? 0 : 1);
        UIUtils.setAlpha(mGOLifeBarRed.Owner, isLow ? 1 : 0);
        mFXs.clear();
        if (isLow) mFXs.addAlpha(mGOLifeBarRed.Owner, 1, 0, IEaseFunction.eType.E_ABS_SIN_2_PI, true, true, 1, 0);
    }

    private void __setSegments(int count)
    {
        if (mGOSegment == null || mGORootSegments == null || mGORootSegments.Node is not RectNode root) return;
        foreach (var old in root.Children.ToArray())
            if (old.Owner != mGOSegment) old.Owner.DestroyNow();
        var width = MathF.Floor(root.Rect.Width / (count + 1));
        for (var i = 1; i <= count; i++)
        {
            var mark = mGOSegment.Copy(root);
            mark.SetActive(true);
            ((RectNode)mark.Node).AnchoredPosition = new Vector2(i * width, 0);
        }
    }

    private static void Fill(ImageView? bar, float share)
    {
        if (bar != null) bar.FillAmount = share;
    }
}
