using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>A number or a word that leaps up over a unit, rises and fades. At double speed it does so in half the time.</summary>
public sealed class CreatureDamagePoints : Component
{
    private const float Leap = 0.12f;

    [Part("Number")] private TextView? number = null;
    [Part("Word")] private TextView? word = null;
    [Part("Icon")] private ImageView? icon = null;

    private AlphaGroup group = null!;
    private Vector2 start;
    private float age;

    /// <summary>Units, and seconds until it is gone.</summary>
    [TemplateField] public float Rise { get; set; } = 60;
    [TemplateField] public float Length { get; set; } = 1;

    /// <summary>How large it is while it leaps.</summary>
    [TemplateField] public float Size { get; set; } = 1.35f;

    public float Alpha => group.Alpha;
    public float StillRises => start.Y + Rise - RectNode.AnchoredPosition.Y;
    public float WordWidth => word == null ? 0 : word.PreferredWidth;

    public void setUp(int amount)
    {
        if (number != null) number.Text = UIUtils.formatWhole(Math.Abs((long)amount));
        OnFrame();
    }

    /// <summary>Makes way for others.</summary>
    public void Lift(float height)
    {
        start.Y += height;
        RectNode.AnchoredPosition += new Vector2(0, height);
    }

    public void setWord(string iconPath, string text)
    {
        if (icon != null) icon.Sprite = World.Current.Assets.Load<Sprite>(iconPath);
        if (word != null) word.Text = GlobalConfiguration.MKT_REMOVE_IN_BATTLE_FEEDBACK_TEXTS ? "" : text;
    }

    protected override void OnCreated()
    {
        group = Owner.GetOrAdd<AlphaGroup>();
        start = RectNode.AnchoredPosition;
    }

    protected override void OnFrame()
    {
        var share = Math.Clamp(age / Length, 0, 1);
        var leap = Math.Clamp(age / Leap, 0, 1);
        Node.LocalScale = new Vector3(1 + (Size - 1) * (1 - leap) * (1 - leap));
        RectNode.AnchoredPosition = start + new Vector2(0, Rise * IEaseFunction.getValue(IEaseFunction.eType.E_QUAD_OUT, share, 1));
        group.Alpha = Math.Clamp((1 - share) / 0.4f, 0, 1);
        age += World.Current.Clock.GameDelta * PersistenceManager.Instance.SpeedSelected;
    }
}
