namespace Stonewake.Game.Tests.Platform;

public sealed class DeviceTests
{
    private readonly TestGame game = new();

    [Theory]
    [InlineData("pt-BR", null, "pt-BR", "BR")]
    [InlineData("sr-Latn-RS", null, "sr-Latn-RS", "RS")]
    [InlineData("zh-Hans", "SG", "zh-Hans", "SG")]
    [InlineData("de", "AT", "de-AT", "AT")]
    [InlineData("de", null, "de-UK", "")]
    public void The_players_country_is_known_beside_his_language(string language, string? country, string spoken, string home)
    {
        (game.World.Device.Language, game.World.Device.Country) = (language, country);
        Assert.Equal((spoken, home), (DeviceUtilsManager.SharedInstance.GetDeviceLanguage(), DeviceUtilsManager.SharedInstance.GetDeviceCountryCode()));
    }
}
