namespace Stonewake.Game.Avatars;

/// <summary>What an avatar can look like. Colours are counted through; pieces belong to boys or girls.</summary>
public sealed class AvatarConfigurationsManager
{
    public static AvatarConfigurationsManager Instance => SingletonManager.Get<AvatarConfigurationsManager>();

    public int CountEyesColors => Table<EyesColor>().Count;
    public int CountHairColors => Table<HairColor>().Count;
    public int CountSkinColors => Table<SkinColor>().Count;
    public int CountSecondaryColors => Table<SecondaryColor>().Count;

    // As the choice shows them.
    public Colour getUIEyesColorAt(int index) => Read(At<EyesColor>(index)?.Color);
    public Colour getUIHairColorAt(int index) => Read(At<HairColor>(index)?.Color);
    public Colour getUISkinColorAt(int index) => Read(At<SkinColor>(index)?.Color);
    public Colour getUISecondaryColorAt(int index) => Read(At<SecondaryColor>(index)?.Color);

    // As the avatar wears them.
    public Colour getEyesColorAt(int index) => Read(At<EyesColor>(index)?.AvatarColor);
    public Colour getHairColorAt(int index) => Read(At<HairColor>(index)?.AvatarColor);
    public Colour getSkinColorAt(int index) => Read(At<SkinColor>(index)?.AvatarColor);
    public Colour getSecondaryColorAt(int index) => Read(At<SecondaryColor>(index)?.AvatarColor);

    public int countHairsForGenre(AvatarManager.eGenre genre) => Of<THairElement>(genre).Count();
    public int countHeadsForGenre(AvatarManager.eGenre genre) => Of<THeadElement>(genre).Count();
    public THairElement? getHairAt(AvatarManager.eGenre genre, int index) => Of<THairElement>(genre).ElementAtOrDefault(index);
    public THeadElement? getHeadAt(AvatarManager.eGenre genre, int index) => Of<THeadElement>(genre).ElementAtOrDefault(index);

    private static Table<T> Table<T>() where T : class => DefinitionsManager.SharedInstance.Table<T>();
    private static T? At<T>(int index) where T : class => Table<T>().ElementAtOrDefault(index);

    private static IEnumerable<T> Of<T>(AvatarManager.eGenre genre) where T : LookPiece =>
        Table<T>().Where(piece => AvatarManager.genreStrToEnum(piece.Genre) == genre);

    private static Colour Read(string? colour) => colour is null ? Colour.White : UIUtils.hexStrtoColor(colour, applyAlpha: false);
}
