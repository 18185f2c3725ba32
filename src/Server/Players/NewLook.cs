using System.Text.Json.Nodes;
using Stonewake.Rules.Avatars;

namespace Stonewake.Server.Players;

/// <summary>How an avatar looks whom nobody has dressed yet. What content does not have is left out.</summary>
internal static class NewLook
{
    /// <param name="below">Draws a number below a bound, for a part of the look.</param>
    public static void Dress(JsonObject avatar, ServerContent content, string genre, Func<string, int, int> below)
    {
        avatar["genre"] = genre;
        Choose("head", "head", Pieces<THeadElement>());
        Choose("hair", "overHead", Pieces<THairElement>());
        Choose("hairColor", "hairColor", Colours<HairColor>());
        Choose("eyesColor", "eyesColor", Colours<EyesColor>());
        Choose("skinColor", "skinColor", Colours<SkinColor>());
        Choose("secondaryColor", "secondaryColor", Colours<SecondaryColor>());

        void Choose(string part, string key, string[] choices)
        {
            if (choices.Length > 0) avatar[key] = choices[below(part, choices.Length)];
        }

        // Whatever is no boy's is a girl's.
        string[] Pieces<T>() where T : LookPiece =>
            [.. content.Table<T>().Where(piece => piece.Genre == "boy" == (genre == "boy")).Select(static piece => piece.Model)];

        string[] Colours<T>() where T : TBiColor => [.. content.Table<T>().Select(static colour => colour.AvatarColor)];
    }
}
