using System.Text;
using System.Text.RegularExpressions;
using Stonewake.Engine;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Tests.Content;

/// <summary>Every text that the tables ask for exists and fits its place.</summary>
[Trait("Checks", "Content")]
public sealed partial class TextCheck
{
    /// <summary>Letters that there is room for, by the column that asks for the text. The first match counts.</summary>
    private static readonly (string Column, int Room)[] Places =
    [
        ("name.*|tidTitle|title|subtitle|leagueName|groupName|tid(Singular|Plural).*|groupTid.*|tidShortcut.*|skillUp.*|evolveTID|TIDrestriction", 26),
        ("TID|lore|tidDesc|tidDescription2?|description|auraTID|TIDDesc.*", 100),
        ("body|text|tid|question", 110),
        ("answer", 150),
        ("spell.TIDS", 190),
    ];

    private static readonly AssetFolder Assets = AssetFolder.Find();
    private readonly Dictionary<string, string> texts = TranslationFile.Read(File.ReadAllText(Path.Combine(Assets.Root, "Languages", "english.txt")));

    [Fact]
    public void Texts_of_the_tables_exist_and_fit()
    {
        var faults = new List<string>();
        foreach (var (table, column, id) in Used())
            if (!texts.TryGetValue(id, out var text)) faults.Add($"{table}: {column} asks for {id}, which has no text.");
            else if (Places.First(place => Regex.IsMatch(column, $"^({place.Column})$")).Room is var room && Shown(text).Length > room)
                faults.Add($"{id} has {Shown(text).Length} letters and room for {room} in {table}.");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Speech_fits_its_bubble() =>
        Assert.Empty(Used()
            .Where(use => use.Table == "conversationsDefinitions"
                && (texts[use.Id].Length > 180 || SentenceEnd().Split(texts[use.Id]).Any(sentence => sentence.Length > 90)))
            .Select(use => use.Id));

    [Fact]
    public void Words_over_creatures_are_short() =>
        Assert.Empty(texts.Where(text => text.Key.StartsWith("TID_BATTLE_TEXT_") && text.Value.Length > 18).Select(text => text.Key));

    [Fact]
    public void Every_language_translates_texts_that_exist_with_all_their_values()
    {
        var faults = new List<string>();
        for (var language = TranslationsManager.eLanguage.french; language < TranslationsManager.eLanguage.E_COUNT; language++)
        {
            var translated = TranslationFile.Read(File.ReadAllText(Path.Combine(Assets.Root, "Languages", language + ".txt")));
            Assert.NotEmpty(translated);
            foreach (var (id, text) in translated)
                if (!texts.TryGetValue(id, out var english)) faults.Add($"{language}.txt: {id} has no English text.");
                else if (Values(english).Except(Values(text)).Concat(Values(text).Except(Values(english))).ToArray() is { Length: > 0 } values)
                    faults.Add($"{language}.txt: {id} and its English text don't both have {string.Join(" and ", values)}.");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The number before "{turn|turns|turns}" chooses one of them.</summary>
    [Fact]
    public void A_word_that_follows_a_number_has_three_forms()
    {
        var open =
            from file in Directory.EnumerateFiles(Path.Combine(Assets.Root, "Languages"))
            from text in TranslationFile.Read(File.ReadAllText(file))
            where ThreeForms().Replace(text.Value, "") is var rest && (rest.Contains('{') || rest.Contains('}'))
            select $"{Path.GetFileName(file)}: {text.Key} needs three forms between \"{{\" and \"}}\", as in {{turn|turns|turns}}.";
        Assert.True(!open.Any(), string.Join('\n', open));
    }

    [Theory]
    [InlineData(1, "1 Песенник")]
    [InlineData(3, "3 Песенника")]
    [InlineData(5, "5 Песенников")]
    [InlineData(12, "12 Песенников")]
    [InlineData(42, "42 Песенника")]
    public void Russian_names_follow_their_number(int amount, string said)
    {
        _ = new HeadlessHost(Assets);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("ru", persist: false);
        Assert.Equal(said, TSingleReward.createReward("book", amount)!.AmountTID);
        Assert.Equal("Песенники", TranslationsManager.Instance.get("TID_BOOK_PLURAL"));
        Assert.Equal("Глифа: Песенник", TranslationsManager.Instance.counted("PID_TYPE_GLYPHS~TID_BOOK_SINGULAR", 3));
    }

    [Theory]
    [InlineData("1", "Найди 1 глиф")]
    [InlineData("23", "Найди 23 глифа")]
    [InlineData("1 011", "Найди 1 011 глифов")]
    public void Russian_sentences_follow_their_numbers(string amount, string said)
    {
        _ = new HeadlessHost(Assets);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("ru", persist: false);
        Assert.Equal(said, TranslationsManager.Instance.get("TID_MISSION_GET_X_RUNE", amount));
    }

    [Theory]
    [InlineData("en", "1", "(again in 1 turn)")]
    [InlineData("en", "21", "(again in 21 turns)")]
    [InlineData("en", "1,001", "(again in 1,001 turns)")]
    [InlineData("de", "1", "(wieder in 1 Zug)")]
    [InlineData("de", "2", "(wieder in 2 Zügen)")]
    public void A_single_one_is_told_apart(string language, string turns, string said)
    {
        _ = new HeadlessHost(Assets);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI(language, persist: false);
        Assert.Equal(said, TranslationsManager.Instance.get("TID_REUSABLE_IN_TURNS", turns));
    }

    [Fact]
    public void Every_letter_can_be_drawn()
    {
        _ = new HeadlessHost(Assets);
        var fonts = FontSet.Current;
        var font = fonts.Find("Title", bold: false)!;
        var missing =
            from file in Directory.EnumerateFiles(Path.Combine(Assets.Root, "Languages"))
                .Concat(Directory.EnumerateFiles(Path.Combine(Assets.Root, "Server", "Languages")))
            from letter in File.ReadAllText(file).EnumerateRunes().Distinct()
            where !Rune.IsControl(letter) && fonts.Owner(font, letter.Value).Glyph == 0
            select $"{Path.GetFileName(file)}: {letter}";
        Assert.Empty(missing);
    }

    [Fact]
    public void Every_language_is_whole()
    {
        Assert.True(Enum.GetNames<TranslationsManager.eLanguage>()[..^1].SequenceEqual(Language.All.Select(static language => language.File))
            && Enum.GetNames<TranslationsManager.eISO>()[..^1].SequenceEqual(Language.All.Select(static language => language.Code)),
            "eLanguage and eISO in TranslationsManager.cs need the words File and Code of each row in Language.cs, in the same order.");
        var needed = texts.Keys.Except(Language.All.Select(static language => language.NameId)).ToArray();
        var missing =
            from language in Language.All
            let translated = TranslationFile.Read(File.ReadAllText(Path.Combine(Assets.Root, "Languages", language.File + ".txt")))
            where translated.Count > needed.Length / 2    // the others have only been begun
            from id in needed.Except(translated.Keys)
            group language.File by id into text
            select $"{text.Key} is missing in {string.Join(", ", text)}.";
        Assert.True(!missing.Any(), string.Join('\n', missing));
    }

    /// <summary>What a language lacks is shown in English.</summary>
    [Fact]
    public void A_language_is_offered_although_texts_are_missing()
    {
        var folder = Directory.CreateTempSubdirectory();
        try
        {
            Directory.CreateDirectory(Path.Combine(folder.FullName, "Languages"));
            File.WriteAllText(Path.Combine(folder.FullName, "Languages", "english.txt"), "TID_OK=OK\nTID_CANCEL=Cancel\n");
            File.WriteAllText(Path.Combine(folder.FullName, "Languages", "german.txt"), "TID_CANCEL=Abbrechen\n");
            _ = new HeadlessHost(new AssetFolder(folder.FullName));
            TranslationsManager.Instance.setLanguageFromISOStringNoUI("de", persist: false);
            Assert.Equal(("OK", "Abbrechen"), (TranslationsManager.Instance.get("TID_OK"), TranslationsManager.Instance.get("TID_CANCEL")));
            Assert.True(TranslationsManager.isEnabled(TranslationsManager.eLanguage.german));
            Assert.False(TranslationsManager.isEnabled(TranslationsManager.eLanguage.french));
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void No_text_stands_twice() =>
        Assert.Empty(
            from file in Directory.EnumerateFiles(Path.Combine(Assets.Root, "Languages"))
            from id in File.ReadLines(file).Where(static line => line.StartsWith("TID_", StringComparison.Ordinal)).CountBy(static line => line.Split('=')[0])
            where id.Value > 1
            select $"{Path.GetFileName(file)}: {id.Key}");

    private static IEnumerable<string> Values(string text) => Placeholder().Matches(text).Select(static match => match.Value).Distinct().Order();

    private static IEnumerable<(string Table, string Column, string Id)> Used() =>
        from file in Directory.GetFiles(Path.Combine(Assets.Root, "Content"), "*.xml")
        from Match use in Value().Matches(File.ReadAllText(file))
        from id in use.Groups[2].Value.Split(',', ';')
        where id.StartsWith("TID_", StringComparison.Ordinal)
        select (Path.GetFileNameWithoutExtension(file), use.Groups[1].Value, id);

    /// <summary>A number in place of each value, and the longest form behind it.</summary>
    private static string Shown(string text) => Forms().Replace(Placeholder().Replace(text, "00"), "$1");

    [GeneratedRegex(@"\{[^{}|]*\|[^{}|]*\|[^{}|]*\}")]
    private static partial Regex ThreeForms();

    [GeneratedRegex(@"\{[^{}]*\|([^{}|]*)\}")]
    private static partial Regex Forms();

    [GeneratedRegex(@"\s(\w+)=""([^""]*TID_[^""]*)""")]
    private static partial Regex Value();

    [GeneratedRegex("&&.*?&&|%[1-8]%")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@"(?<=[.!?]) ")]
    private static partial Regex SentenceEnd();
}
