namespace Stonewake.Game.Avatars;

/// <summary>The player's avatar. Its level is the player's level.</summary>
public sealed partial class AvatarManager
{
    public enum eGenre { E_MALE, E_FEMALE }

    /// <summary>Stands for a house in the names of models.</summary>
    public const string NO_HOUSE_NAME = "nohouse";

    private readonly HashSet<string> mAppliedSkus = [];
    private TAvatarData? mAvatarData;

    public static AvatarManager Instance => SingletonManager.Get<AvatarManager>();

    /// <summary>Called with the new name.</summary>
    public event Action<string>? OnAvatarNameChanged;

    /// <summary>None before the server has told of it.</summary>
    public TAvatarData? AvatarData => mAvatarData;
    public bool isAvatarConfigured => mAvatarData is not null;

    public string Name
    {
        get => mAvatarData?.Name ?? "";
        set
        {
            if (mAvatarData is null) return;
            mAvatarData.Name = value;
            OnAvatarNameChanged?.Invoke(value);
        }
    }

    /// <summary>The school of magic; empty before the player has chosen one.</summary>
    public string HouseSku { get => mAvatarData?.HouseSku ?? ""; set => mAvatarData?.HouseSku = value; }

    public eGenre Genre { get => mAvatarData?.Genre ?? eGenre.E_FEMALE; set => mAvatarData?.Genre = value; }
    public string GenreStr => genreEnumToStr(Genre);
    public string Head { get => mAvatarData?.Head ?? "1"; set => mAvatarData?.Head = value; }
    public string Overhead { get => mAvatarData?.Overhead ?? "1"; set => mAvatarData?.Overhead = value; }
    public Colour SkinColor { get => mAvatarData?.SkinColor ?? Colour.White; set => mAvatarData?.SkinColor = value; }
    public Colour HairColor { get => mAvatarData?.HairColor ?? Colour.White; set => mAvatarData?.HairColor = value; }
    public Colour EyesColor { get => mAvatarData?.EyesColor ?? Colour.White; set => mAvatarData?.EyesColor = value; }
    public Colour SecondaryColor { get => mAvatarData?.SecondaryColor ?? Colour.White; set => mAvatarData?.SecondaryColor = value; }

    /// <summary>The look that the player tries on.</summary>
    public TAvatarData AvatarTempData { get; } = new();

    public static eGenre genreStrToEnum(string genre) => genre == "boy" ? eGenre.E_MALE : eGenre.E_FEMALE;
    public static string genreEnumToStr(eGenre genre) => genre == eGenre.E_FEMALE ? "girl" : "boy";

    /// <param name="avatar">As the server writes it. Without it the spells stay that were bought before.</param>
    public void loadAvatar(JsonObject? avatar, int level, float xp)
    {
        mAvatarData = TAvatarData.loadAvatarData(avatar, level, xp);
        if (avatar is null) return;
        mAppliedSkus.Clear();
        foreach (var node in avatar.Items("progressionNodes") ?? []) addNode(node.AsText());
    }

    private static Table<T> Table<T>() where T : class => DefinitionsManager.SharedInstance.Table<T>();
}
