using Stonewake.Engine.Ui;
using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>One place for a rune beside a creature: its empty hole with a plus, or the rune that the creature wears.</summary>
public sealed class CreatureHolderRune : Component, IPointerDown
{
    public const string Template = "UI/Prefabs/Screens & Popups/CreatureHolderRune";

    [Part("HoleEmpty")] private ImageView mGOHole = null!;
    [Part("Rune")] private SceneObject mGORune = null!;
    [Part("Plus")] private SceneObject plus = null!;

    private bool showsPlus = true;

    public event Action? Touched;

    public TRuneShape? Shape { get; private set; }

    /// <summary>The id of the rune that is shown.</summary>
    public string Sku { get; private set; } = "";
    public bool Empty => Sku.Length == 0;

    /// <summary>The pointer is over a rune.</summary>
    public bool Touching => !Empty && UIUtils.is1stChildOf2nd(UIUtils.getUnderMouseUIGO(), Owner);
    public bool HoleVisible { set => mGOHole.Colour = Colour.White.WithAlpha(value ? 1 : 0); }
    public bool Visible { set => TRune.setVisibility(mGORune, value); }
    public bool Interactable { set => UIUtils.setGOVisible(Owner, true, value); }

    /// <summary>Tells that an empty place can be filled.</summary>
    public bool PlusVisible
    {
        set
        {
            showsPlus = value;
            plus.SetActive(value && Empty);
        }
    }

    public void configure(string runeShapeSku)
    {
        Shape = RuneManager.Instance.getShape(runeShapeSku);
        if (Shape is not null) mGOHole.Sprite = World.Current.Assets.Load<Sprite>(RunePicture.HolePath(Shape));
    }

    /// <summary>An id that no rune has empties the place.</summary>
    public void setRune(string runeId)
    {
        var rune = RuneManager.Instance.getRune(runeId);
        Sku = rune is null ? "" : runeId;
        PlusVisible = showsPlus;
        if (rune is null) TRune.destroy(mGORune);
        else rune.buildIcon(mGORune);
    }

    public void empty() => setRune("");

    public void OnPointerDown(PointerEvent pointer)
    {
        if (Touched is null) return;
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "click_in");
        Touched();
    }
}
