using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>The picture of a creature with what matters of it.</summary>
public class ListCreatureCircularCard : IScrollBoxItem, IPointerClick
{
    public const string Template = "UI/Prefabs/Lists/ListCreatureCircularCard";

    [Part("Back")] private ImageView back = null!;
    [Part("Rim")] private ImageView rim = null!;
    [Part("Portrait")] private TextureView portrait = null!;
    [Part("Element")] private ImageView element = null!;
    [Part("Stars")] private RankStars stars = null!;
    [Part("Name")] private TextView? title = null;
    [Part("Level")] private TextView level = null!;
    [Part("State")] private SceneObject? favourite = null;
    [Part("LockedIcon")] private SceneObject? locked = null;
    [Part("Shirt")] private SceneObject? shirt = null;
    [Part("WithRunes")] private SceneObject? runes = null;
    [Part("Selected")] private SceneObject? glow = null;
    [Part("New")] private SceneObject? news = null;
    [Part("Order")] private TextView? order = null;

    private Action<CreatureData>? mPressedCallback;
    private (CreatureStats.eMode Mode, bool Social, bool Locked, bool WithRunes, bool Shirt) marks;

    public CreatureData? CreatureData { get; private set; }
    public string Sku { get; private set; } = "";
    public override string Id => Sku;

    public bool GlowEnabled
    {
        set
        {
            if (glow.Exists()) glow.SetActive(value);
        }
    }

    public Colour GlowColor { set => Reward.tint(glow, value); }

    public void setPressedCallback(Action<CreatureData>? call) => mPressedCallback = call;

    public void setUp(string sku, CreatureStats.eMode mode, CreatureData? creature = null, bool showSocial = false, bool showLocked = false, bool showWithRunes = false, bool showShirt = false)
    {
        CreatureData = creature ?? CreatureManager.Instance.get(sku);
        if (CreatureData is not { } shown) return;
        (Sku, marks) = (sku, (mode, showSocial, showLocked, showWithRunes, showShirt));
        Paint(back, "UI/Art/Frames/Card@" + shown.Element);
        Paint(rim, "UI/Art/Frames/CardRim@" + Rarity(shown.RankBase));
        Paint(element, "UI/Art/Icons/" + char.ToUpperInvariant(shown.Element[0]) + shown.Element[1..]);
        portrait.Texture = shown.PortraitTexture;
        stars.setUp(shown.Rank, shown.HeroicRank);
        UIUtils.setText(title, TranslationsManager.Instance.get(shown.NameTID));
        UIUtils.setText(level, mode == CreatureStats.eMode.E_NONE ? "" : shown.Level.ToString(CultureInfo.InvariantCulture));
        UIUtils.setActive(favourite, showSocial);
        UIUtils.setActive(locked, showLocked);
        UIUtils.setActive(shirt, showShirt);
        UIUtils.setActive(runes, showWithRunes && shown.getNonEmptyRunes().Any());
        UIUtils.setActive(news, false);
    }

    /// <summary>Until the player has looked at it.</summary>
    public void highlightAsNew() => UIUtils.setActive(news, CreatureManager.Instance.Obtained.isNewCreature(Sku));

    /// <summary>Its place in a plan, from 1; -1 for none.</summary>
    public void SetOrder(int place)
    {
        if (!order.Exists()) return;
        order.Owner.SetActive(place > 0);
        order.Text = place.ToString(CultureInfo.InvariantCulture);
    }

    public override void clone(SceneObject source)
    {
        if (source.Get<ListCreatureCircularCard>().Exists(out var other)) setUp(other.Sku, other.marks.Mode, other.CreatureData, other.marks.Social, other.marks.Locked, other.marks.WithRunes, other.marks.Shirt);
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (CreatureData is { } creature) mPressedCallback?.Invoke(creature);
    }

    protected override void __setNormal() => Look(false, UIImageModifier.EImageState.E_IMAGE_NORMAL);
    protected override void __setActive() => Look(true, UIImageModifier.EImageState.E_IMAGE_NORMAL);
    protected override void __setDisabled() => Look(false, UIImageModifier.EImageState.E_IMAGE_DISABLED);

    private void Look(bool chosen, UIImageModifier.EImageState state)
    {
        GlowEnabled = chosen;
        Owner.GetOrAdd<UIImageModifier>().SetState(state, false, false);
    }

    private static string Rarity(int rank) => rank switch { >= 5 => "legend", 4 => "epic", 3 => "rare", _ => "common" };

    private static void Paint(ImageView? view, string path)
    {
        if (view.Exists() && World.Current.Assets.Load<Sprite>(path).Exists(out var picture)) view.Sprite = picture;
    }
}

/// <summary>The rank of a creature. Ranks beyond the stars show as a number.</summary>
public sealed class RankStars : Component
{
    public void setUp(int rank, int heroicRank)
    {
        for (var i = 0; i < Node.Children.Count; i++)
            if (Node.Children[i].Owner.Get<ImageView>().Exists(out var star))
                star.Sprite = World.Current.Assets.Load<Sprite>(i < rank ? "UI/Art/Icons/Star" : "UI/Art/Icons/StarEmpty");
    }
}
