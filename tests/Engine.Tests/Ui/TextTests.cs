/*
 * Checks how texts are measured, broken into lines, shrunk to fit and ordered from right to left.
 * Nearly every test makes a view with Text, sets its size or wrapping and asks it for areas,
 * widths or indices, which must follow each change without a frame being run. Lines and Width sum
 * up the areas, so the expectations can be written as plain strings and numbers.
 */
using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Tests.Ui;

public sealed class TextTests : UiTest
{
    /// <summary>
    /// Look and size are fixed here because the widths in the tests are chosen for letters of size
    /// 22.
    /// </summary>
    private TextView Text(string text, float width = 300, float height = 200)
    {
        var view = Add<TextView>(Canvas.Node, "text", 0, 0, width, height);
        view.Look = Theme.Current.Look("body");
        view.Size = 22;
        view.Text = text;
        return view;
    }

    /// <summary>The letters grouped by the height at which they stand.</summary>
    private static string[] Lines(TextView view) =>
        Enumerable.Range(0, view.Text.Length)
            .Select(i => (Sign: view.Text[i], Area: view.AreaOf(i, 1).FirstOrDefault()))
            .Where(letter => letter.Area.Height > 0)
            .GroupBy(letter => letter.Area.Y).Select(line => string.Concat(line.Select(letter => letter.Sign))).ToArray();

    /// <summary>
    /// AreaOf gives a rectangle for each line, so this is the width of the widest line as it is
    /// shown, after any shrinking; WidthOf measures the text unshrunk.
    /// </summary>
    private static float Width(TextView view) => view.AreaOf(0, view.Text.Length).Max(area => area.Width);

    [Fact]
    public void Letters_are_as_wide_as_the_font_says()
    {
        var view = Text("AV");
        // From the font's own table: A 1352, V 1251 of 2048 units an em.
        var font = FontSet.Current.Find("Body", bold: false)!;
        // Advances are in ems: 22 * (1352 + 1251) / 2048 is about 27.96. The width is the plain
        // sum, so A and V are not moved closer together.
        Assert.Equal(22 * (font.Advance(font.Glyph('A')) + font.Advance(font.Glyph('V'))), view.WidthOf("AV"), 0.001f);
        Assert.InRange(view.WidthOf("AV"), 22 * 1.0f, 22 * 1.4f);
        Assert.Equal(view.WidthOf("AV"), view.WidthOf("<color=gold>A</color>V"), 0.001f);
        // 44 is twice the size of the view, so the letter comes out about twice as wide.
        Assert.True(view.WidthOf("<size=44>A</size>") > 1.9f * view.WidthOf("A"));
        // A lone < that opens no tag is text and takes up room.
        Assert.True(view.WidthOf("a<b") > view.WidthOf("a"));
    }

    [Theory]
    [InlineData("ru", "Критический удар")]
    [InlineData("tr", "Şövalye ığdır")]
    [InlineData("ja", "会心の一撃ソード")]
    [InlineData("ko", "치명타 공격력")]
    [InlineData("zh_cn", "暴击伤害 龙")]
    [InlineData("zh_tw", "暴擊傷害 龍")]
    [InlineData("de", "Größe • „Öl“ – …")]
    public void Every_language_has_its_letters(string language, string text)
    {
        FontSet.Current.Language = language;
        var font = FontSet.Current.Find("Body", bold: false)!;
        // Glyph 0 is what a font shows for a letter it lacks. Owner may answer with another font
        // than the one asked, depending on the language.
        Assert.All(text, letter => Assert.NotEqual(0, FontSet.Current.Owner(font, letter).Glyph));
    }

    [Fact]
    public void Lines_break_between_words_and_between_east_asian_signs()
    {
        var view = Text("The Sunfall Terrace is safe again, and so are its people", width: 240);
        view.Wraps = true;
        // No word is left alone below them.
        Assert.Equal(["The Sunfall Terrace", "is safe again, and", "so are its people"], Lines(view));
        // The sign of a number stays with it.
        view.Text = "Everybody here has a -25% chance to miss";
        Assert.Equal(["Everybody here has a", "-25% chance to miss"], Lines(view));
        // Two words are no text without spaces.
        view.Text = "Stubborn Coals";
        // There is room for the first word and 2 units more, so the second has to move down.
        view.RectNode.SizeDelta = new Vector2(view.WidthOf("Stubborn") + 2, 200);
        Assert.Equal(["Stubborn", "Coals"], Lines(view));
        view.Text = "一二三四五六七八九十、一二";
        view.RectNode.SizeDelta = new Vector2(220, 200);
        // None of them is left with a sign or two.
        Assert.Equal(["一二三四五六", "七八九十、一二"], Lines(view));
        // Two lines, each 1.22 times the size high.
        Assert.Equal(2 * 22 * 1.22f, view.PreferredHeight(220), 1f);
        // They end where a reader would pause, or at least not within a number or a name.
        view.Text = "每个人都为你留着门。四处看看，样样试试。";
        view.RectNode.SizeDelta = new Vector2(300, 200);
        // At 22 units a sign 13 would fit into 300, yet the line ends after the tenth, at the full
        // stop.
        Assert.Equal(["每个人都为你留着门。", "四处看看，样样试试。"], Lines(view));
    }

    [Theory]
    [InlineData("今日のコモリノフチは20回も歌いました", 250, "今日のコモリノフチは|20回も歌いました")]
    [InlineData("戸口にはだれもいません。", 170, "戸口にはだれも|いません。")]
    [InlineData("たそがれの石は夜だけ光ります", 200, "たそがれの石は|夜だけ光ります")]
    [InlineData("一歩ごとに最初から十分なごほうびがもらえます", 250, "一歩ごとに最初から|十分なごほうびが|もらえます")]
    [InlineData("題名\n星の数が多いほど、石文字はずっと強くなります", 280, "題名|星の数が多いほど、|石文字はずっと|強くなります")]
    public void Japanese_lines_end_between_words(string text, float width, string lines)
    {
        var view = Text(text, width);
        view.Wraps = true;
        // A line may stay shorter than it could be: 200 has room for nine signs of 22, but
        // たそがれの石は夜だ would cut 夜だけ apart, so it ends after seven.
        Assert.Equal(lines, string.Join("|", Lines(view)));
    }

    [Fact]
    public void A_text_that_is_too_large_shrinks_down_to_its_smallest_size()
    {
        var view = Text("Unverwundbarkeitszauber", width: 150, height: 40);
        // The width is close to the 150 there is, so the text has not shrunk more than it had to.
        Assert.InRange(Width(view), 130, 150.5f);
        view.Smallest = 20;
        // Letters are narrowed to 0.86 of their width at most. At the smallest size of 20 even
        // that is too wide, so the text sticks out and Fits says so.
        Assert.Equal(view.WidthOf(view.Text) * 0.86f * 20 / 22, Width(view), 0.1f);
        Assert.False(view.Fits);
        view.Smallest = 0;
        // A smallest size of 0 switches shrinking off, and the text keeps its full width.
        Assert.Equal(view.WidthOf(view.Text), Width(view), 0.1f);
    }

    [Theory]
    [InlineData(0.9f, 24, "becomes narrower rather than small")]
    [InlineData(0.7f, 20, "becomes as narrow as it can, and then smaller")]
    public void Letters_stay_large_enough_to_read(float room, float smallest, string because)
    {
        var view = Text("Abkürzungsscheine", height: 40);
        view.Size = 24;
        view.RectNode.SizeDelta = new Vector2(view.WidthOf(view.Text) * room, 40);
        var area = Assert.Single(view.AreaOf(0, view.Text.Length));
        Assert.True(view.Fits && area.Width <= view.RectNode.SizeDelta.X + 0.5f && area.Height >= smallest * 1.21f - 1, because);
        // Where there is enough of it, size gives way first.
        view.Size = 48;
        view.RectNode.SizeDelta = new Vector2(view.WidthOf(view.Text) * room, 80);
        area = Assert.Single(view.AreaOf(0, view.Text.Length));
        // An unchanged ratio of width to height means that the letters were scaled and not
        // narrowed: 0.7 still leaves a size of 33.6.
        Assert.Equal(view.WidthOf(view.Text) / (48 * 1.22f), area.Width / area.Height, 0.01f);
    }

    /// <summary>As they stand from left to right.</summary>
    [Theory]
    [InlineData("שלום!", "!םולש")]
    [InlineData("יש לי 12.5 (או 3)", "(3 וא) 12.5 יל שי")]
    [InlineData("דני has come.", "ינד has come.")]
    [InlineData("הלכתי עם Tansy Tam לים", "םיל Tansy Tam םע יתכלה")]
    public void Hebrew_is_written_from_the_right(string text, string seen)
    {
        var view = Text(text, width: 600);
        // Each letter keeps its index in the stored text while the list is sorted by place. First
        // needs an area for each sign, so the text must fit on one line.
        var places = Enumerable.Range(0, text.Length).Select(i => (Index: i, view.AreaOf(i, 1).First().X)).OrderBy(static letter => letter.X).ToArray();
        // Brackets are mirrored in text that runs from the right, while the stored sign stays the
        // same. Both kinds become a bar, so only their places are compared.
        Assert.Equal(seen.Replace('(', '|').Replace(')', '|'), string.Concat(places.Select(letter => text[letter.Index])).Replace('(', '|').Replace(')', '|'));
        // A tap on a letter's first half leads before it.
        foreach (var (index, _) in places)
        {
            var (area, isHebrew) = (view.AreaOf(index, 1).First(), text[index] >= 'א');
            // The first half of a Hebrew letter is its right one, hence 0.8 of the width instead
            // of 0.2.
            if (char.IsLetter(text[index])) Assert.Equal(index, view.IndexAt(new Vector2(area.X + area.Width * (isHebrew ? 0.8f : 0.2f), area.Center.Y)));
            // The caret before a letter stands at the edge where reading it begins, on the right
            // for Hebrew.
            if (char.IsLetter(text[index])) Assert.Equal(isHebrew ? area.X + area.Width : area.X, view.CaretAt(index).X, 0.01f);
        }
    }

    [Fact]
    public void The_place_of_a_word_is_known()
    {
        var view = Text("see the guild hall now", width: 400);
        view.Align = TextAlign.Left;
        var area = Assert.Single(view.AreaOf(8, 10));
        // Aligned left, the area begins where the eight signs before it end.
        Assert.Equal(view.WidthOf("see the "), area.X, 0.01f);
        Assert.Equal(view.WidthOf("guild hall"), area.Width, 0.01f);
        Assert.Equal(8, view.IndexAt(new Vector2(area.X + 1, area.Center.Y)));
        Assert.True(Theme.Current.TryColour("night.deep/0.5", out var colour));
        Assert.Equal(Colour.FromBytes(0x16, 0x0D, 0x29).WithAlpha(0.5f), colour);
    }
}
