using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Platform.Web.WebPage;

namespace Stonewake.Game.Tests.Platform;

public sealed class HelpTests
{
    [Fact]
    public void A_page_is_read_without_its_scripts()
    {
        var page = Read("""
            <!DOCTYPE html><html><head><title>No</title></head><body><!-- <p>no</p> -->
            <h1>Tea &amp; <b>cake</b></h1> <script>alert("<p>no</p>")</script>
            <h3>When?</h3><p>At
               five.<br>Sharp.</p><p>Bring <a href='/cups?a=1&amp;b=2'>cups</a>.</p>
            <ul><li>Sugar<li><a href="milk">Milk</a></ul>The <i>end
            """);
        Assert.Equal<Block>([
            new(eKind.E_HEADING, "Tea & cake"), new(eKind.E_HEADING, "When?", "At five.\nSharp.") { IsSmall = true },
            new(eKind.E_TEXT, "Bring cups."), new(eKind.E_LINK, "cups", "/cups?a=1&b=2"),
            new(eKind.E_TEXT, "• Sugar"), new(eKind.E_LINK, "Milk", "milk"), new(eKind.E_TEXT, "The end")], page);
    }

    [Fact]
    public void Support_is_read_page_by_page_and_leads_back_to_the_settings()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_CITY_BUILDING_SETTINGS);
        game.Tap("ButtonTabConnect");
        game.Run(0.1);
        game.Tap("ButtonSupport");
        game.RunUntil(() => Shows("Whom to tell"));
        Assert.False(ScreenManager.Instance.exists(ScreenCityBuilding.NAME) || PopupManager.Instance.exists(PopupCityBuildingSettings.NAME));
        game.Run(0.5);
        game.Tap(Link("What is stored"));
        game.RunUntil(() => Shows(game.Folder));
        game.Press(Key.Back);
        game.RunUntil(() => Shows("Whom to tell"));
        game.Press(Key.Back);
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_CITY_BUILDING_SETTINGS);
        Assert.False(HLPXManager.SharedInstance.IsViewOpened);
        game.Run(1);
        game.Tap("ButtonFAQ");
        game.RunUntil(() => Shows("How do creatures grow?"));

        bool Shows(string text) => game.Find("Page").Exists(out var page) && page.GetAllBelow<TextView>().Any(view => view.Text.Contains(text));
        SceneObject Link(string text) =>
            game.Find("Page")!.GetAllBelow<TextView>().First(view => view.Text == text && view.Owner.Name == "ItemName").Node.Parent!.Owner;
    }

    [Fact]
    public void Without_its_server_support_says_so_and_leads_back()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_CITY_BUILDING_SETTINGS);
        game.Tap("ButtonTabConnect");
        game.Run(0.1);
        game.StopServer();
        game.Tap("ButtonSupport");
        game.RunUntil(() => game.Find("Page").Exists(out var page) && page.GetAllBelow<TextView>().Any(static view => view.Text.EndsWith("/help (-2)")));
        game.Press(Key.Back);
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_CITY_BUILDING_SETTINGS);
        Assert.False(HLPXManager.SharedInstance.IsViewOpened);
        Assert.True(PopupManager.Instance.exists(PopupCityBuildingSettings.NAME));
    }

    [Fact]
    public void Every_page_about_guilds_can_be_read()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_GUILDS_MAIN);
        game.Go(E_GUILDS_HELP_SECTION);
        for (var i = 0; i < 3; i++)
        {
            game.Tap(game.Find("Box")!.GetAllBelow<HelpSectionListItem>()[i].Owner.FindBelow("ButtonOpen")!);
            game.RunUntil(() => game.Find("Page")!.GetAllBelow<TextView>().Count > 4);
            if (i < 2) game.Tap("BackButton");
        }
        // From any page to the hall.
        game.Press(Key.Back);
        Assert.Equal(E_GUILDS_MAIN, ManagerGameFlow.getThis().CurrentState);
    }
}
