namespace Stonewake.Game.Tests.Chat;

public sealed class ProfanityFilterTests
{
    private readonly TestGame game = new();

    /// <summary>Stars fall on what was typed, whatever stands between or instead of the letters.</summary>
    [Theory]
    [InlineData("Good evening, Scunthorpe.", null)]
    [InlineData("what sh1t is this", "what **** is this")]
    [InlineData("no... s.h-i_t here", "no... ******* here")]
    [InlineData("You BITCH!", "You *****!")]
    [InlineData("oh fuc|< it", "oh ***** it")]
    [InlineData("eres un cabro\u0301n", "eres un *******", "es")]
    [InlineData("götürür müsün? göt", "götürür müsün? ***", "tr")]
    [InlineData("PİÇ! SIKTIR! AMINA!", "***! ******! *****!", "tr")]
    [InlineData("see https://x", "(link deleted)")]
    [InlineData("Wait a bit. Do you need help? Thank u. To all of you!", null)]
    [InlineData("bit (dot) ly/free", "(link deleted)")]
    public void Bad_words_and_links_are_found_in_their_disguise(string typed, string? shown, string language = "en")
    {
        Assert.NotNull(game);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI(language, persist: false);
        Assert.Equal((shown is null, shown ?? typed), (ProfanityFilter.Instance.Check(typed, language, out var filtered), filtered));
    }

    /// <summary>A guild's name is read in all languages.</summary>
    [Theory]
    [InlineData("Götz")]
    [InlineData("Merdan")]
    [InlineData("Fickle")]
    [InlineData("AMINA")]
    public void A_name_is_no_bad_word_of_another_language(string name)
    {
        Assert.NotNull(game);
        Assert.True(ProfanityFilter.Instance.Check(name));
    }
}
