namespace Stonewake.Engine.Recipes;

/// <summary>The vocabulary of a family of recipes.</summary>
public sealed class RecipeWords
{
    private readonly HashSet<string> keywords, flags, named, plain;

    /// <param name="keywords">Each is followed by its values; the first word after it is always a value.</param>
    /// <param name="flags">Keywords without a value.</param>
    /// <param name="named">Kinds whose next word is a name, even if it is a keyword too.</param>
    /// <param name="plain">Kinds that only list words.</param>
    public RecipeWords(string keywords, string flags, string named = "", string plain = "")
    {
        this.flags = Set(flags);
        this.keywords = Set(keywords);
        this.keywords.UnionWith(this.flags);
        this.named = Set(named);
        this.plain = Set(plain);
    }

    internal bool IsKeyword(string word) => keywords.Contains(word);
    internal bool IsFlag(string word) => flags.Contains(word);
    internal bool IsNamed(string kind) => named.Contains(kind);
    internal bool IsPlain(string kind) => plain.Contains(kind);

    private static HashSet<string> Set(string words) =>
        new(words.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries), StringComparer.Ordinal);
}
