using Stonewake.Rules.Economy;

namespace Stonewake.Rules.Prizes;

internal enum PrizeToken { End, Sign, Keyword, Amount, FullRefill, Good, Sku }

/// <summary>Splits a prize formula into words. A character that begins no word is reported and left out.</summary>
internal sealed class PrizeFormulaLexer(string text, Action<string>? report)
{
    private static readonly HashSet<string> Keywords =
    [
        "p:", "daily:", "w:", "victory[", "xp:", "guildPotion:", "runePattern:", "rune:", "evolutionItemPattern:", "creaturePattern:", "creature:",
    ];

    public static readonly HashSet<string> Goods = [.. GoodNames.Rows.Where(static row => row.IsWord).Select(static row => row.Name)];

    private int position;

    public PrizeToken Kind { get; private set; }
    public string Text { get; private set; } = "";

    public void Next()
    {
        for (; position < text.Length; position++)
        {
            var c = text[position];
            if (c is '\t' or '\n' or '\r') continue;
            if (";[],():".Contains(c))
            {
                Take(PrizeToken.Sign, position + 1);
                return;
            }
            if (IsWordCharacter(c) || c == '-' && position + 1 < text.Length && char.IsAsciiDigit(text[position + 1]))
            {
                NextWord();
                return;
            }
            report?.Invoke($"\"{text}\": \"{c}\" means nothing here and is left out.");
        }
        Take(PrizeToken.End, position);
    }

    private void NextWord()
    {
        var end = position + 1;
        if (text[position] == '-')
        {
            while (end < text.Length && char.IsAsciiDigit(text[end])) end++;
            Take(PrizeToken.Amount, end);
            return;
        }
        while (end < text.Length && IsWordCharacter(text[end])) end++;
        var word = text[position..end];
        if (end < text.Length && Keywords.Contains(word + text[end])) Take(PrizeToken.Keyword, end + 1);
        else if (word is "energy" or "pvpEnergy" && text.AsSpan(end).StartsWith(":addMax")) Take(PrizeToken.FullRefill, end + ":addMax".Length);
        else Take(word.All(char.IsAsciiDigit) ? PrizeToken.Amount : Goods.Contains(word) ? PrizeToken.Good : PrizeToken.Sku, end);
    }

    private static bool IsWordCharacter(char c) => char.IsAsciiLetterOrDigit(c) || c == '_';

    private void Take(PrizeToken kind, int end)
    {
        Kind = kind;
        Text = text[position..end];
        position = end;
    }
}
