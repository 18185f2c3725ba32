using Stonewake.Engine.Ui;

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

    [Theory]
    [InlineData("zh-SG", "UI/Assets/Game Logo/TKAV_logo_CN_NEW3")]
    [InlineData("ru-RU", "UI/Assets/Game Logo/TKAV_Logo_Russian")]
    [InlineData("zh-TW", null)]
    public void The_logo_has_a_name_for_other_letters(string locale, string? picture)
    {
        var game = new TestGame();
        game.World.Device.Language = locale;
        var logo = new SceneObject("Logo", rect: true);
        TranslationsManager.localizeGameLogo(logo);
        var image = logo.Add<ImageView>();
        TranslationsManager.localizeGameLogo(logo);
        Assert.Equal(picture, (image.Sprite?.Texture as VectorPicture)?.Path);
    }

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
