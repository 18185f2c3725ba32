/*
 * Describes an emblem by six skus and draws it. EmblemParts is read from the game data of a guild
 * and written back under the same keys, or picked at random from the definition tables.
 * GuildEmblem takes such a record through Parts, looks the skus up and sets the pictures and
 * colours of its images.
 */
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds;

/// <summary>The skus of which an emblem is made.</summary>
public sealed record EmblemParts(string Shape, string ShapeColor, string Pattern, string PatternColor, string Logo, string LogoColor)
{
    /// <summary>
    /// The keys must match those in AddTo. ShapeColor is the one whose key has another name,
    /// emblemBackgroundColor.
    /// </summary>
    public static EmblemParts Of(JsonObject gameData) => new(gameData.Text("emblemShape"), gameData.Text("emblemBackgroundColor"),
        gameData.Text("emblemPattern"), gameData.Text("emblemPatternColor"), gameData.Text("emblemLogo"), gameData.Text("emblemLogoColor"));

    /// <summary>
    /// Writes into the given object and returns that same one, so other keys in it stay.
    /// </summary>
    public JsonObject AddTo(JsonObject gameData)
    {
        (gameData["emblemLogo"], gameData["emblemPattern"], gameData["emblemShape"]) = (Logo, Pattern, Shape);
        (gameData["emblemBackgroundColor"], gameData["emblemLogoColor"], gameData["emblemPatternColor"]) = (ShapeColor, LogoColor, PatternColor);
        return gameData;
    }

    public static EmblemParts Of(GuildsManager.Guild guild) => Of(guild.m_kGameGuildData);

    /// <summary>The tables have all of them.</summary>
    public bool AreKnown => Has<TGuildEmblemShape>(Shape) && Has<TGuildEmblemBackgroundColor>(ShapeColor) && Has<TGuildEmblemPattern>(Pattern)
        && Has<TGuildEmblemPatternColor>(PatternColor) && Has<TGuildEmblemLogo>(Logo) && Has<TGuildEmblemLogoColor>(LogoColor);

    /// <summary>Of its colours no two are in the same place of their tables.</summary>
    public static EmblemParts Random()
    {
        // One draw serves all three colours, moved by 0, 3 and 7. In tables of 10 rows, a draw of
        // 12 gives the places 2, 5 and 9. With tables of equal length above 7 the places differ.
        // The sums are long, so a draw near int.MaxValue does not overflow.
        var colour = World.Current.Random.Range(0, int.MaxValue);
        return new(Any<TGuildEmblemShape>(), At<TGuildEmblemBackgroundColor>(colour), Any<TGuildEmblemPattern>(),
            At<TGuildEmblemPatternColor>(colour + 3L), Any<TGuildEmblemLogo>(), At<TGuildEmblemLogoColor>(colour + 7L));
    }

    private static bool Has<T>(string sku) where T : class, IEmblemPart => DefinitionsManager.SharedInstance.Table<T>()[sku] is not null;

    private static string Any<T>() where T : class, IEmblemPart => At<T>(World.Current.Random.Range(0, int.MaxValue));

    /// <summary>
    /// The remainder brings the place into the table: 23 in a table of 10 is row 3. An empty table
    /// gives an empty sku instead of a division by zero.
    /// </summary>
    private static string At<T>(long place) where T : class, IEmblemPart =>
        DefinitionsManager.SharedInstance.Table<T>() is { Count: > 0 } table ? table[(int)(place % table.Count)].Sku : "";
}

/// <summary>Draws the emblem of a guild.</summary>
public sealed class GuildEmblem : Component
{
    public const string Folder = "UI/Assets/Guild Emblems/";

    [Part("Outline")] private ImageView outline = null!;
    [Part("ShapeMask")] private ImageView rim = null!;
    [Part("Background")] private ImageView background = null!;
    [Part("Pattern")] private ImageView pattern = null!;
    [Part("Logo")] private ImageView logo = null!;

    private EmblemParts parts = new("", "", "", "", "", "");

    /// <summary>A part that does not exist keeps the picture of before.</summary>
    public EmblemParts Parts
    {
        get => parts;
        set
        {
            // Stored as given, even with unknown skus, so the getter returns what was set and not
            // what is drawn.
            parts = value;
            var (shape, lines) = (Picture<TGuildEmblemShape>(value.Shape), Picture<TGuildEmblemPattern>(value.Pattern));
            foreach (var image in new[] { outline, rim, background }) Show(image, shape);
            // The picture of a pattern depends on the shape: pattern A on shape B loads A^B. A new
            // shape therefore changes this picture too, and both must be known.
            if (lines.Length > 0 && shape.Length > 0) Show(pattern, $"{lines}^{shape}");
            Show(logo, Picture<TGuildEmblemLogo>(value.Logo));
            background.Colour = Colour<TGuildEmblemBackgroundColor>(value.ShapeColor, background);
            pattern.Colour = Colour<TGuildEmblemPatternColor>(value.PatternColor, pattern);
            logo.Colour = Colour<TGuildEmblemLogoColor>(value.LogoColor, logo);
        }
    }

    private static string Picture<T>(string sku) where T : class, IEmblemPicture => DefinitionsManager.SharedInstance.Table<T>()[sku]?.Image ?? "";

    /// <summary>
    /// For an unknown sku the present colour of the image comes back, so assigning it changes
    /// nothing.
    /// </summary>
    private static Colour Colour<T>(string sku, ImageView image) where T : class, IEmblemColour =>
        DefinitionsManager.SharedInstance.Table<T>()[sku] is { } row ? UIUtils.hexStrtoColor(row.Color, applyAlpha: false) : image.Colour;

    private static void Show(ImageView image, string picture)
    {
        if (picture.Length > 0) image.Sprite = World.Current.Assets.Load<Sprite>(Folder + picture);
    }
}
