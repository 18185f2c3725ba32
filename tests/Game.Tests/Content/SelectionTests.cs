using Stonewake.Game.Tests.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Content;

public sealed class SelectionTests
{
    private readonly InterfaceWorld ui = new();

    private void Tap(IPopup popup, string name)
    {
        ui.Tap(popup.Owner.FindBelow(name)!);
        ui.Run(0.5);
    }

    /// <summary>The list stands below the place that the template gives it.</summary>
    private static ScrollBox ListOf(IPopup popup) => popup.Owner.GetAllBelow<ScrollBox>()[^1];

    private void Choose(IPopup popup, string value)
    {
        var item = popup.Owner.GetAllBelow<ChoiceItem>().Find(item => item.Value == value)!.Owner;
        ListOf(popup).showElement(item);
        ui.Run(0.1);
        ui.Tap(item);
        ui.Run(0.1);
    }

    [Theory]
    [InlineData("de", "fr", "ButtonDone", "fr")]
    [InlineData("de", "fr", "ButtonClose", "de")]
    [InlineData("de", "", "ButtonDone", "")]          // from anywhere
    [InlineData("atlantis", null, "ButtonDone", "")]
    public void The_country_of_a_guild_is_the_one_that_was_confirmed(string before, string? chosen, string button, string result)
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var flow = ManagerGameFlow.getThis();
        flow.CurrentState = E_COUNTRY_SELECTION;
        var popup = ui.Popup<PopupCountrySelection>("GuildCountrySelection", before);
        ui.Run(1);
        Assert.Equal(before == "de", ListOf(popup).ScrollPosition > 0);    // what is chosen is in sight
        if (chosen is not null) Choose(popup, chosen);
        Assert.Equal(chosen ?? "", popup.Selected);
        Tap(popup, button);
        Assert.Equal((E_GUILDS_CREATION, result, false), (flow.CurrentState, popup.Selected, popup.Exists()));
    }

    [Fact]
    public void Who_is_quicker_than_a_long_list_has_chosen_one_thing()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        LaunchSettings.Current.ListTime = 0;
        var popup = ui.Popup<PopupCountrySelection>("GuildCountrySelection", "za");
        ui.Run(0.3);
        Choose(popup, "ar");
        Assert.False(popup.IsFullyLoaded);
        ui.Run(2);
        Assert.Equal(["ar"], popup.Owner.GetAllBelow<ChoiceItem>().Where(static item => item.State == EScrollListElementState.E_ACTIVE).Select(static item => item.Value));
    }

    [Fact]
    public void A_confirmed_language_is_spoken_and_kept()
    {
        var popup = ui.Popup<PopupLanguageSelection>("LanguageSelection");
        ui.Run(0.5);
        Choose(popup, "ko");
        Assert.Equal(TranslationsManager.eLanguage.english, TranslationsManager.Instance.Language);
        Tap(popup, "ButtonDone");
        Assert.Equal((TranslationsManager.eLanguage.korean, "ko"), (TranslationsManager.Instance.Language, PersistenceManager.Instance.ISOLanguage));
    }
}
