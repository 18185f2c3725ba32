/*
 * Rows of the tables from which the avatar's looks are chosen: four of colours, one of hairs and
 * one of heads. Each table has its own sealed record, which hands its columns to a shared abstract
 * base, so that one piece of code can show the choices of several tables.
 */
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Avatars;

/// <summary>A colour to choose: as the choice shows it, and as the avatar wears it.</summary>
public abstract record TBiColor(string Color, string AvatarColor);

/// <summary>
/// The sku is declared here and not in TBiColor, so whoever holds only the base cannot tell which
/// row was chosen.
/// </summary>
[Table("avatarEyesColorsDefinitions")]
public sealed record EyesColor(string Sku, string Color, string AvatarColor) : TBiColor(Color, AvatarColor);

[Table("avatarHairColorsDefinitions")]
public sealed record HairColor(string Sku, string Color, string AvatarColor) : TBiColor(Color, AvatarColor);

[Table("avatarSkinColorsDefinitions")]
public sealed record SkinColor(string Sku, string Color, string AvatarColor) : TBiColor(Color, AvatarColor);

[Table("avatarSecondaryColorsDefinitions")]
public sealed record SecondaryColor(string Sku, string Color, string AvatarColor) : TBiColor(Color, AvatarColor);

/// <summary>A piece to choose.</summary>
/// <param name="Model">Its number.</param>
/// <param name="Genre">"boy" or "girl".</param>
public abstract record LookPiece(string Sku, string Image, string Model, string Genre);

/// <summary>
/// The pattern for Image differs between hairs and heads, so it stands on each record's parameter
/// and not on LookPiece.
/// </summary>
[Table("avatarHairsDefinitions")]
public sealed record THairElement(string Sku, [Names("Scene/Avatar/Complements/Overhead/UI/{0}-up")] string Image, string Model,
    string Genre) : LookPiece(Sku, Image, Model, Genre);

[Table("avatarHeadsDefinitions")]
public sealed record THeadElement(string Sku, [Names("Scene/Avatar/Complements/Head/UI/{0}-up")] string Image, string Model, string Genre) : LookPiece(Sku,
    Image, Model, Genre);
