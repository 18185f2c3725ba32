namespace Stonewake.Game.Avatars;

/// <summary>An avatar: its name, how far it has come, and how it looks.</summary>
public sealed class TAvatarData
{
    public string Name { get; set; } = "AVATAR'S NAME";
    public int Level { get; set; } = 1;

    /// <summary>Over all levels.</summary>
    public float XP { get; set; }

    /// <summary>The school of magic; empty before one was chosen.</summary>
    public string HouseSku { get; set; } = "";

    public AvatarManager.eGenre Genre { get; set; }

    /// <summary>The number of a model, as text.</summary>
    public string Head { get; set; } = "1";
    public string Overhead { get; set; } = "1";

    public Colour SkinColor { get; set; } = new(0.933f, 0.784f, 0.694f);
    public Colour HairColor { get; set; } = new(0.525f, 0.224f, 0.153f);
    public Colour EyesColor { get; set; } = new(0, 0.4f, 0.655f);
    public Colour SecondaryColor { get; set; } = new(0, 0.4f, 0.655f);

    public TAvatarData Copy() => (TAvatarData)MemberwiseClone();

    /// <param name="avatar">As the server writes it. What it does not name stays as on a new avatar.</param>
    public static TAvatarData loadAvatarData(JsonObject? avatar, int level, float xp)
    {
        var read = new TAvatarData { Level = level, XP = xp };
        if (avatar is null) return read;
        read.SkinColor = ColourOf(avatar, "skinColor", read.SkinColor);
        read.HairColor = ColourOf(avatar, "hairColor", read.HairColor);
        read.EyesColor = ColourOf(avatar, "eyesColor", read.EyesColor);
        read.SecondaryColor = ColourOf(avatar, "secondaryColor", read.SecondaryColor);
        if (avatar.Has("genre")) read.Genre = AvatarManager.genreStrToEnum(avatar.Text("genre"));
        read.Head = avatar.Text("head", read.Head);
        read.Overhead = avatar.Text("overHead", read.Overhead);
        read.HouseSku = avatar.Text("magicHouse");
        return read;
    }

    /// <summary>The looks alone: a house and its spells are bought.</summary>
    public JsonObject Write() => new()
    {
        ["hairColor"] = UIUtils.colortoHexStr(HairColor),
        ["eyesColor"] = UIUtils.colortoHexStr(EyesColor),
        ["skinColor"] = UIUtils.colortoHexStr(SkinColor),
        ["secondaryColor"] = UIUtils.colortoHexStr(SecondaryColor),
        ["genre"] = AvatarManager.genreEnumToStr(Genre),
        ["head"] = Head,
        ["overHead"] = Overhead,
    };

    private static Colour ColourOf(JsonObject avatar, string key, Colour otherwise) =>
        avatar.Has(key) ? UIUtils.hexStrtoColor(avatar.Text(key), applyAlpha: false) : otherwise;
}
