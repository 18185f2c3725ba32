using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Platform;

public sealed class SettingsTests : IDisposable
{
    private static readonly string[] Switches = ["Notifications", "Antialiasing", "QualityVisualFX", "FullScreen"];

    private readonly PlayedGame game = new(rich: true);

    public SettingsTests()
    {
        game.LogIn();
        game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT) is not null);
        game.Go(E_CITY_BUILDING_SETTINGS);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_setting_is_still_so_after_a_restart()
    {
        Line("FXVolume").GetBelow<ValueSlider>()!.Value = 0.25f;
        Line("MusicVolume").GetBelow<ValueSlider>()!.Value = 0.5f;
        Line("QualityShadowSlider").GetBelow<ValueSlider>()!.Value = 0.8f;
        foreach (var name in Switches) game.Tap(Line(name).FindBelow("CheckBox")!);
        var chosen = Shown();
        game.Run(0.2);
        game.Restart();
        game.Go(E_CITY_BUILDING_SETTINGS);
        Assert.Equal(chosen, Shown());
        Assert.StartsWith("0.25 0.5 False False 1 ", chosen);
    }

    [Fact]
    public void Saving_power_overrules_the_picture_and_gives_it_back()
    {
        var own = Shown();
        game.Tap(Line("Power").FindBelow("CheckBox")!);
        Assert.Equal(30, game.World.Window.TargetFrameRate);
        Assert.Equal((false, 0), (GlobalConfiguration.ANTIALIAS_ENABLED, GlobalConfiguration.SHADOW_TYPE));
        Assert.False(Line("Antialiasing").Get<AlphaGroup>()!.Interactable);
        game.Run(0.2);
        game.Restart();
        game.Go(E_CITY_BUILDING_SETTINGS);
        Assert.True(GlobalConfiguration.POWER_SAVING_MODE);
        game.Tap(Line("Power").FindBelow("CheckBox")!);
        Assert.Equal((own, 60), (Shown(), game.World.Window.TargetFrameRate));
    }

    [Fact]
    public void Credits_stay_where_the_wheel_has_turned_them()
    {
        game.Tap("ButtonTabAbout");
        var lines = game.Find("TabAbout")!.GetBelow<ScrollView>()!;
        var start = lines.NormalisedPosition.Y;
        game.Run(1);
        Assert.InRange(lines.NormalisedPosition.Y, 0.9f, start - 0.005f);
        InputState.Current.Move(lines.RectNode.WorldRect.Center);
        InputState.Current.Turn(new Vector2(0, -1000));
        game.Run(1);
        Assert.Equal(0, lines.NormalisedPosition.Y);
    }

    [Fact]
    public void A_secret_word_opens_its_parcel_once()
    {
        game.Tap("ButtonTabConnect");
        game.RunUntil(static () => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT) is not null);
        var letters = Letters();
        Assert.Equal(["Code not accepted", "Code accepted", "Code not accepted"], new[] { "non;sense", "goodnap", "GOODNAP" }.Select(Say));
        game.RunUntil(() => Letters() == letters + 2);
    }

    /// <summary>Below the town it would keep every house shut.</summary>
    [Fact]
    public void Who_reads_help_pages_hears_the_answer_to_his_secret_word()
    {
        game.Tap("ButtonTabConnect");
        game.Find("InputField")!.GetBelow<TextField>()!.Text = "nonsense";
        foreach (var name in new[] { "ButtonUse", "ButtonSupport" }) game.Find(name)!.Get<PushButton>()!.Click();
        game.RunUntil(static () => PopupManager.Instance.exists("PromocodesStates"));
        game.Run(0.5);
        game.Tap("ButtonOk");
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    [Fact]
    public void Only_places_that_have_an_address_are_named()
    {
        game.Tap("ButtonTabConnect");
        Assert.True(game.Find("PopupSettingsItemLegal").Exists() && game.Find("PopupSettingsItemSocial") is null
            && game.Find("PopupSettingsItemGooglePlayGamesLogin") is null);
        var opened = "";
        game.World.Device.OpenAddress = address => opened += address.Host + " ";
        game.Press(Key.Back);
        ZephraSettings.Current!.m_kSocialPages["Forum"] = "https://forum.example/";
        ZephraSettings.Current.m_strRatingURL = "https://rate.example/";
        game.Go(E_CITY_BUILDING_SETTINGS);
        game.Tap("ButtonTabConnect");
        foreach (var page in Line("Social").GetAllBelow<PushButton>()) game.Tap(page.Owner);
        Assert.Equal("forum.example rate.example ", opened);
    }

    [Fact]
    public void The_small_print_is_read_without_internet()
    {
        game.Tap("ButtonTabConnect");
        game.Run(0.1);
        game.Tap("ButtonPP");
        game.RunUntil(() => game.Find("Page")!.GetAllBelow<TextView>().Count > 4);
        Assert.Equal("Privacy", game.Text("Ribbon"));
        game.Press(Key.Back);
        game.Press(Key.Back);
        Assert.Equal(E_CITY_BUILDING, ManagerGameFlow.getThis().CurrentState);
    }

    private SceneObject Line(string name) => game.Find("PopupSettingsItem" + name)!;

    private string Shown() => string.Join(' ', game.Find("TabOptions")!.GetAllBelow<Selectable>().Select(static control => control switch
    {
        ValueSlider slider => FormattableString.Invariant($"{slider.Value}"),
        CheckToggle toggle => toggle.IsOn.ToString(),
        _ => "",
    }).Where(static value => value.Length > 0));

    private static int Letters() => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)!.Count;

    private string Say(string word)
    {
        game.Find("InputField")!.GetBelow<TextField>()!.Text = word;
        var button = game.Find("ButtonUse")!.Get<PushButton>()!;
        button.Click();
        // Who can't wait presses again.
        button.Click();
        game.RunUntil(static () => PopupManager.Instance.exists("PromocodesStates"));
        game.Run(0.5);
        // What the word has brought is fetched over it.
        game.RunUntil(static () => !ManagerGameFlow.getThis().ReloadingContent && !PopupManager.Instance.exists("DialogSystemMessage"));
        var answer = game.Text("Ribbon");
        Assert.Contains($"\"{word}\"", game.Text("Body"), StringComparison.Ordinal);
        game.Tap("ButtonOk");
        game.Run(0.5);
        return answer;
    }
}
