/*
 * Checks how texts are looked up, filled in and resized, using an English file that the
 * constructor writes and a German language that has none.
 */
using Stonewake.Engine;

namespace Stonewake.Game.Tests.Content;

public sealed class LocalizationTests
{
    private readonly LocalizationManager texts;

    public LocalizationTests()
    {
        _ = new HeadlessHost();
        texts = LocalizationManager.SharedInstance;
        texts.Initialise([new("en", "English"), new("de", "German")], "en", "Framework");
        FileUtils.WriteText("Framework/English.txt",
            "hello = Hello %U0 and %U1\\nfrom <where>\nwhere=<town>, <unknown>\ntown = Hollow\nempty =\nme=I am <me>\nyou=<me>");
    }

    /// <summary>
    /// A missing or empty text gives its key after "#", and an unknown language falls back to "en".
    /// A text that names itself is left unexpanded.
    /// </summary>
    [Fact]
    public void Texts_name_other_texts_and_parameters()
    {
        Assert.Equal("#hello", texts.Localize("hello"));
        Assert.True(texts.SetLanguage("xx"));
        Assert.Equal("en", texts.GetCurrentLanguageSKU());
        Assert.Equal("Hello Ann and \nfrom Hollow, <unknown>", texts.Localize("hello", "Ann"));
        Assert.Equal(("#empty", "I am <me>", "I am <me>"), (texts.Get("empty"), texts.Get("me"), texts.Get("you")));
        // Inserted values are not searched for parameters again.
        Assert.Equal("100%U1", LocalizationManager.ReplaceParameters("%U0", "100%U1"));
        texts.debugMode = LocalizationManager.DebugMode.SHOW_TIDS;
        Assert.Equal("town", texts.Localize("town"));
    }

    [Fact]
    public void A_language_takes_what_it_lacks_from_another_one()
    {
        texts.SetLanguage("de");
        Assert.Equal("#town", texts.Get("town"));
        texts.FillEmptyTids("en");
        Assert.Equal("Hollow", texts.Get("town"));
    }

    /// <summary>
    /// The factor sets the length: "a b" at 2 gives six characters, with a blank between the
    /// repeats. A negative factor changes nothing.
    /// </summary>
    [Theory]
    [InlineData("abc", 2, "abcabc")]
    [InlineData("abcd", 0.5, "ab")]
    [InlineData("a b", 2, "a b a ")]
    [InlineData("abc", -1, "abc")]
    public void Texts_are_made_longer_and_shorter(string text, float factor, string result) =>
        Assert.Equal(result, LocalizationManager.ExpandString(text, factor));
}
