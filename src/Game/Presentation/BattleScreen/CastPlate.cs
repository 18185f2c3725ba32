using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Says what a unit casts, until it lands.</summary>
public sealed class CastPlate : Component
{
    private const float In = 0.12f, Out = 0.15f, Length = 1.05f, Smallest = 0.6f;

    [Part("Element")] private ImageView element = null!;
    [Part("Spell")] private ImageView picture = null!;
    [Part("Name")] private TextView title = null!;

    /// <summary>Units that stay free at the edge of the window.</summary>
    private const float Edge = 12;

    private AlphaGroup group = null!;
    private Vector2 home;
    private float age;

    public void show(Creature caster, Spell spell)
    {
        (element.Sprite, picture.Sprite) = (ScreenUISpell.BackgroundOf(caster), ScreenUISpell.PictureOf(caster, spell));
        title.Text = TranslationsManager.Instance.get(spell.NameTID);
        age = 0;
        Owner.SetActive(true);
        OnFrame();
    }

    /// <summary>What it does is told in the same place.</summary>
    public void land() => age = Math.Max(age, Length - Out);

    protected override void OnCreated() => (group, home) = (Owner.GetOrAdd<AlphaGroup>(), RectNode.AnchoredPosition);

    protected override void OnFrame()
    {
        var share = Math.Clamp(age / In, 0, 1);
        Node.LocalScale = new Vector3(Smallest + (1 - Smallest) * IEaseFunction.getValue(IEaseFunction.eType.E_BACK_OUT, share, 1));
        group.Alpha = Math.Min(share, Math.Clamp((Length - age) / Out, 0, 1));
        StayInWindow();
        if (age > Length) Owner.SetActive(false);
        age += World.Current.Clock.GameDelta * (Scene.Current?.ActionSpeed ?? 1);
    }

    /// <summary>Who stands at its edge has long names, too.</summary>
    private void StayInWindow()
    {
        RectNode.AnchoredPosition = home;
        var (room, scale) = (RectNode.WorldRect, Node.Parent!.WorldScale.X);
        var (left, right) = (Edge * scale - room.X, room.X + room.Width - World.Current.Window.Size.X + Edge * scale);
        RectNode.AnchoredPosition = home + new Vector2((Math.Max(left, 0) - Math.Max(right, 0)) / scale, 0);
    }
}
