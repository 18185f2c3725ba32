using Stonewake.Engine.Ui;
using static Stonewake.Game.Avatars.AvatarManager;

namespace Stonewake.Game.Avatars;

/// <summary>One way in which the avatar can look, in the lists of its wardrobe.</summary>
public abstract class IScreenAvatarMainCustomizeItem : IScrollBoxItem
{
    [Part("Selected")] private SceneObject chosen = null!;

    /// <summary>The look that the player tries on has it.</summary>
    public abstract bool IsWorn(TAvatarData look);

    /// <summary>Puts it on.</summary>
    public abstract void Wear(TAvatarData look);

    public void setEnabled(bool enabled) => UIUtils.setAlpha(chosen, enabled ? 1 : 0);
}

/// <summary>A piece of the model. The whole avatar is made anew for it.</summary>
public abstract class ShapeItem : IScreenAvatarMainCustomizeItem
{
    /// <summary>The avatar as it would look with it.</summary>
    public abstract TextureView Picture { get; }

    /// <summary>What counts is the face.</summary>
    public virtual bool IsFace => false;
}

public sealed class ScreenAvatarMainCustomizeItemGenre : ShapeItem
{
    [Part("GenreText")] private TextView text = null!;
    [Part("GenreImage")] private TextureView picture = null!;

    public eGenre Genre { get; private set; }
    public override TextureView Picture => picture;

    public void configure(eGenre genre)
    {
        Genre = genre;
        translate();
    }

    public override void translate() => UIUtils.setText(text, TranslationsManager.Instance.get(Genre == eGenre.E_FEMALE ? "TID_FEMALE" : "TID_MALE"));
    public override bool IsWorn(TAvatarData look) => look.Genre == Genre;

    /// <summary>Faces and hair belong to one figure.</summary>
    public override void Wear(TAvatarData look) => (look.Genre, look.Overhead, look.Head) = (Genre, "1", "1");
}

public sealed class ScreenAvatarMainCustomizeItemHair : ShapeItem
{
    [Part("HairImage")] private TextureView picture = null!;

    public string HairType { get; private set; } = "";
    public override TextureView Picture => picture;

    public void configure(string hairType) => HairType = hairType;
    public override bool IsWorn(TAvatarData look) => look.Overhead == HairType;
    public override void Wear(TAvatarData look) => look.Overhead = HairType;
}

public sealed class ScreenAvatarMainCustomizeItemHead : ShapeItem
{
    [Part("HeadImage")] private TextureView picture = null!;

    public string HeadType { get; private set; } = "";
    public override TextureView Picture => picture;
    public override bool IsFace => true;

    public void configure(string headType) => HeadType = headType;
    public override bool IsWorn(TAvatarData look) => look.Head == HeadType;
    public override void Wear(TAvatarData look) => look.Head = HeadType;
}

/// <summary>A colour as the list shows it, and as the model wears it.</summary>
public abstract class ColourItem : IScreenAvatarMainCustomizeItem
{
    /// <summary>On the model.</summary>
    public Colour Worn { get; private set; }

    protected abstract ImageView Swatch { get; }
    protected abstract Colour Of(TAvatarData look);

    public void configure(Colour shown, Colour worn) => (Swatch.Colour, Worn) = (shown, worn);
    public override bool IsWorn(TAvatarData look) => UIUtils.colortoHexStr(Of(look)) == UIUtils.colortoHexStr(Worn);
}

public sealed class ScreenAvatarMainCustomizeItemSkin : ColourItem
{
    [Part("SkinColorImage")] private ImageView swatch = null!;

    protected override ImageView Swatch => swatch;
    protected override Colour Of(TAvatarData look) => look.SkinColor;
    public override void Wear(TAvatarData look) => look.SkinColor = Worn;
}

public sealed class ScreenAvatarMainCustomizeItemHairColor : ColourItem
{
    [Part("HairColorImage")] private ImageView swatch = null!;

    protected override ImageView Swatch => swatch;
    protected override Colour Of(TAvatarData look) => look.HairColor;
    public override void Wear(TAvatarData look) => look.HairColor = Worn;
}

public sealed class ScreenAvatarMainCustomizeItemEyesColor : ColourItem
{
    [Part("EyesColorImage")] private ImageView swatch = null!;

    protected override ImageView Swatch => swatch;
    protected override Colour Of(TAvatarData look) => look.EyesColor;

    /// <summary>Eyes bear no mark: they are seen in the face.</summary>
    public override bool IsWorn(TAvatarData look) => false;

    public override void Wear(TAvatarData look) => look.EyesColor = Worn;
}

public sealed class ScreenAvatarMainCustomizeItemSecondaryColor : ColourItem
{
    [Part("SecondaryColorImage")] private ImageView swatch = null!;

    protected override ImageView Swatch => swatch;
    protected override Colour Of(TAvatarData look) => look.SecondaryColor;
    public override void Wear(TAvatarData look) => look.SecondaryColor = Worn;
}
