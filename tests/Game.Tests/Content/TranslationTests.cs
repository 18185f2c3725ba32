namespace Stonewake.Game.Tests.Content;

public sealed class TranslationTests
{
    [Theory]
    [InlineData("en-US", "en")]
    [InlineData("pt-BR", "pt")]
    [InlineData("zh-Hans-CN", "zh_cn")]
    [InlineData("zh-Hant-HK", "zh_tw")]
    [InlineData("zh-SG", "zh_cn")]
    [InlineData("zh-MO", "zh_tw")]
    [InlineData("zh-Hans", "en")]
    [InlineData("fr", "fr")]
    public void A_device_speaks_one_of_our_languages(string locale, string code) => Assert.Equal(code, TranslationsManager.convertISO(locale));

    [Fact]
    public void Labels_show_what_the_player_has()
    {
        _ = new TestGame();
        CreatureManager.Instance.addCreature("creature_0000");
        var texts = TranslationsManager.Instance.LiveTexts;
        Assert.Equal(("1 / 60", "Waker's Apprentice"), (texts["%AVAILABLE_CREATURES%"](), texts["%AVATAR_RANK%"]()));
    }

    [Fact]
    public void Texts_may_have_several_lines_and_equal_signs()
    {
        var texts = TranslationFile.Read("lost\nTID_HELLO=Hi %1%,\nwelcome back\n\nTID_A=x=y\nTID_A=other\nmore\n");
        Assert.Equal(("Hi %1%,\nwelcome back\n", "x=y\nmore"), (texts["TID_HELLO"], texts["TID_A"]));
    }
}
