using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>The picture of a creature with what matters of it.</summary>
public class ListCreatureCircularCard : IScrollBoxItem, IPointerClick
{
    public const string Template = "UI/Prefabs/Lists/ListCreatureCircularCard";

    private const float SmallestWithName = 0.66f, LargestName = 34, NameLine = 1.25f, SmallestLevel = 0.96f;

    [Part("Back")] private ImageView back = null!;
    [Part("Rim")] private ImageView rim = null!;
    [Part("Portrait")] private TextureView mGOPortrait = null!;
    [Part("Stone")] private ImageView? stone = null;
    [Part("Element")] private ImageView element = null!;
    [Part("Class")] private ImageView? kind = null;
    [Part("Stats")] private SceneObject mGOStats = null!;
    [Part("LevelText")] private TextView mGOLevel = null!;
    [Part("RankAnchor")] private RectNode mGORankAnchor = null!;
    [Part("Name")] private TextView? title = null;
    [Part("State")] private SceneObject? social = null;
    [Part("LockedIcon")] private SceneObject? locked = null;
    [Part("WithRunes")] private SceneObject? mGOWithRunes = null;
    [Part("Shirt")] private SceneObject? mGOShirtIcon = null;
    [Part("Resistance")] private SceneObject? mGOResistanceIcon = null;
    [Part("LandExpedition")] private SceneObject? mGOLandExpeditionIcon = null;
    [Part("SelectedFX")] private SceneObject? mGOGlowParent = null;
    [Part("New")] private SceneObject? mHighlight = null;
    [Part("Notification")] private SceneObject? mGONotification = null;
    [Part("SelectBehavior")] private ListCircularCardSelectBehavior? mGOSelectBehavior = null;

    private RankCircular? mGORank;
    private Action<CreatureData>? mPressedCallback, mHeldCallback;
    private CreatureStats.eMode mStatsMode;
    private bool mShowSocial, mShowLocked, mShowResistance, hasNotification;

    public CreatureData? CreatureData { get; private set; }

    /// <summary>The id of the player's creature, or the sku of one that he doesn't own.</summary>
    public string Sku { get; private set; } = "";
    public override string Id => Sku;
    public string Element => CreatureData?.Element ?? "";
    public string Class => CreatureData?.Class ?? "";

    public int Level
    {
        get => int.TryParse(mGOLevel.Text, CultureInfo.InvariantCulture, out var level) ? level : 0;
        set => mGOLevel.Text = value.ToString(CultureInfo.InvariantCulture);
    }

    public bool GlowEnabled { set => UIUtils.setActive(mGOGlowParent, value); }
    public Colour GlowColor { set => Reward.tint(mGOGlowParent, value); }
    public bool StatsVisible { set => UIUtils.setGOVisible(mGOStats, value, value); }
    public bool Interactable { set => UIUtils.setGOVisible(Owner, UIUtils.getAlpha(Owner) > 0, value); }
    public bool Hidden { set => UIUtils.setAlpha(Owner, value ? 0 : 1); }

    /// <summary>The player has never had this creature: a grey picture and its name.</summary>
    public bool IsUnmet
    {
        set
        {
            if (CreatureData is not { } shown) return;
            Paint(back, "UI/Art/Frames/Card@" + (value ? "steel" : shown.Element));
            Paint(rim, "UI/Art/Frames/CardRim@" + (value ? "common" : Rarity(shown.RankBase)));
            if (stone.Exists()) Paint(stone, "UI/Art/Icons/NapstoneBoulder@" + (value ? "steel" : shown.Element));
            mGOPortrait.Texture = value ? shown.PortraitDisabledTexture : shown.PortraitTexture;
            mGORankAnchor.Owner.SetActive(!value);
            UIUtils.setAlpha(Owner, value ? 0.75f : 1);
            if (!value) return;
            StatsVisible = false;
            // The card's picture is grey already.
            Look(false, UIImageModifier.EImageState.E_IMAGE_NORMAL);
        }
    }

    public void setPressedCallback(Action<CreatureData>? call) => mPressedCallback = call;

    /// <summary>For a long press, which is no tap then.</summary>
    public void setHeldCallback(Action<CreatureData>? call)
    {
        if (mHeldCallback is null) Owner.GetOrAdd<TapAndHold>().Held += () => Tell(mHeldCallback);
        mHeldCallback = call;
    }

    /// <param name="showSocial">A favourite.</param>
    /// <param name="showLocked">It fights in the arena and can't be given away.</param>
    public virtual void setUp(string sku, CreatureStats.eMode statsMode, CreatureData? cd = null,
        bool showSocial = false, bool showLocked = false, bool showWithRunes = false, bool showShirt = false,
        bool showResistanceIcon = false, bool showLandExpeditionIcon = false)
    {
        CreatureData = cd ?? CreatureManager.Instance.get(sku);
        if (CreatureData is not { } shown) return;
        (Sku, mStatsMode, mShowSocial, mShowLocked, mShowResistance) = (sku, statsMode, showSocial, showLocked, showResistanceIcon);
        Paint(element, "UI/Assets/Icons/icon-" + shown.Element);
        if (kind.Exists()) Paint(kind, "UI/Assets/Lists/Creature Item/Info/creature-item-class-" + shown.Class);
        Level = shown.Level;
        StatsVisible = statsMode != CreatureStats.eMode.E_NONE;
        IsUnmet = false;
        UIUtils.setText(title, TranslationsManager.Instance.get(shown.NameTID));
        if (!mGORank.Exists()) mGORank = RankCircular.Instantiate(mGORankAnchor);
        mGORank.setUp(shown.Rank, shown.HeroicRank);
        UIUtils.setActive(social, showSocial);
        UIUtils.setActive(locked, showLocked);
        UIUtils.setActive(mGOWithRunes, showWithRunes && shown.getNonEmptyRunes().Any());
        UIUtils.setActive(mGOShirtIcon, showShirt);
        UIUtils.setActive(mGOResistanceIcon, showResistanceIcon);
        UIUtils.setActive(mGOLandExpeditionIcon, showLandExpeditionIcon);
        stopHightlight();
        FitWords();
    }

    public void refreshPortrait()
    {
        if (CreatureData is { } shown) mGOPortrait.Texture = shown.PortraitTexture;
    }

    public void refreshShirt() => UIUtils.setActive(mGOShirtIcon, CreatureData is { SkinSku.Length: > 0 });
    public void setRankVisibility(bool visible) => UIUtils.setAlpha(mGORankAnchor.Owner, visible ? 1 : 0);

    /// <summary>Until the player has looked at it.</summary>
    public void highlightAsNew() => UIUtils.setActive(mHighlight, CreatureManager.Instance.Obtained.isNewCreature(Sku));
    public void stopHightlight() => UIUtils.setActive(mHighlight, false);

    /// <summary>Its place in a plan, from 1; -1 for none.</summary>
    /// <param name="hasPlan">There is a plan, or one is made: without a place in it the card shows an empty circle.</param>
    public void SetOrder(int order, bool hasPlan = false)
    {
        if (!mGOSelectBehavior.Exists()) return;
        mGOSelectBehavior.Owner.SetActive(hasPlan || order > 0);
        mGOSelectBehavior.SetOrder(order);
    }

    /// <summary>Tells of a skin on sale that the player has not seen.</summary>
    public void setNotification(GameNotificationsManager.eNotificationType type)
    {
        if (type != GameNotificationsManager.eNotificationType.E_NEW_SKIN || mStatsMode == CreatureStats.eMode.E_CLASS_LEVEL) return;
        if (hasNotification)
        {
            // The card may show somebody else now.
            GameNotificationsManager.Instance.forceExecute();
            return;
        }
        hasNotification = true;
        GameNotificationsManager.Instance.addNotification(type, mGONotification, __checkNewSkin, null, GameNotificationsManager.NotificationGlobeType.RED);
    }

    public override void clone(SceneObject source)
    {
        if (source.Get<ListCreatureCircularCard>().Exists(out var other))
            setUp(other.Sku, other.mStatsMode, other.CreatureData, other.mShowSocial, other.mShowLocked, other.mShowResistance);
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (mPressedCallback is not null) GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "click_in");
        Tell(mPressedCallback);
    }

    protected override void __enable() => State = EScrollListElementState.E_NORMAL;
    protected override void __disable() => State = EScrollListElementState.E_ACTIVE;
    protected override void __setNormal() => Look(false, UIImageModifier.EImageState.E_IMAGE_NORMAL);
    protected override void __setActive() => Look(true, UIImageModifier.EImageState.E_IMAGE_NORMAL);
    protected override void __setDisabled() => Look(false, UIImageModifier.EImageState.E_IMAGE_DISABLED);

    private void Tell(Action<CreatureData>? call)
    {
        if (CreatureData is { } creature) call?.Invoke(creature);
    }

    private bool __checkNewSkin() =>
        CreatureData is { } shown && SkinsManager.Instance.getSkinsPerCreatureSku(shown.Sku).Exists(SkinsManager.Instance.isNew);

    private void Look(bool chosen, UIImageModifier.EImageState state)
    {
        GlowEnabled = chosen;
        if (state != UIImageModifier.EImageState.E_IMAGE_NORMAL || Get<UIImageModifier>() != null)
            Owner.GetOrAdd<UIImageModifier>().SetState(state, false, false);
    }

    /// <summary>A name that nobody could read is left out, and the level is written as large as anywhere.</summary>
    private void FitWords()
    {
        var scale = 1f;
        // What only grows while it opens is not small.
        for (Node? node = Node; node != null && node.Owner.Get<UiCanvas>() == null; node = node.Parent)
            if (node.Owner.Get<UIFXAppearScale>() == null) scale *= node.LocalScale.X;
        var isSmall = scale < SmallestWithName;
        if (title.Exists())
        {
            title.Owner.SetActive(!isSmall);
            title.Size = title.Readable = MathF.Min(title.Look.Size / MathF.Min(scale, 1), LargestName);
            // Larger letters reach lower, and the stars stand there.
            title.RectNode.SizeDelta = title.RectNode.SizeDelta with { Y = title.Size * NameLine };
        }
        mGOStats.Node.LocalScale = new Vector3(MathF.Max(1, SmallestLevel / scale));
    }

    private static string Rarity(int rank) => rank switch { >= 5 => "legend", 4 => "epic", 3 => "rare", _ => "common" };

    private static void Paint(ImageView view, string path)
    {
        if (World.Current.Assets.Load<Sprite>(path).Exists(out var picture)) view.Sprite = picture;
    }
}

/// <summary>The place of a creature in a plan.</summary>
public sealed class ListCircularCardSelectBehavior : Component
{
    private static readonly Colour[] CIRCLE_COLORS =
        [
            Colour.FromBytes(255, 224, 0), Colour.FromBytes(7, 237, 225), Colour.FromBytes(255, 125, 90),
            Colour.FromBytes(90, 255, 129), Colour.FromBytes(218, 90, 255)
        ];

    [Part("OrderText")] private TextView mGOTextOrder = null!;
    [Part("circle")] private ImageView mGOCircle = null!;

    /// <summary>Below 1 its circle is empty and pale.</summary>
    public void SetOrder(int order)
    {
        UIUtils.setAlpha(Owner, order > 0 ? 1 : 0.5f);
        mGOTextOrder.Text = order > 0 ? order.ToString(CultureInfo.InvariantCulture) : "";
        if (order <= CIRCLE_COLORS.Length) mGOCircle.Colour = CIRCLE_COLORS[Math.Max(order, 1) - 1];
    }
}
