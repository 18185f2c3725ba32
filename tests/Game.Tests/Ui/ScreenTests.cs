using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Core.ManagerBack.eBackSecondaryAction;

namespace Stonewake.Game.Tests.Ui;

public sealed class ScreenTests
{
    private sealed class Place : IScreen
    {
        public int Steps;
        public string Parameters = "";
        public Action? Back;
        public bool Loads;

        public override bool IsFullyLoaded => !Loads;
        public override Action? BackCallback => Back ?? close;
        public override void configure(string parameters) => Parameters = parameters;
        public override void update() => Steps++;
    }

    private sealed class Ruin : IScreen
    {
        public override void configure(string parameters) => throw new InvalidOperationException("It has fallen in.");
    }

    private sealed class Question : IPopup
    {
        public int Answers;

        public override void forceClose()
        {
            Answers++;
            close();
        }
    }

    /// <summary>Does in configure what its parameters say.</summary>
    public sealed class PopupTrouble : IPopup
    {
        [Part("Title")] private TextView title = null!;

        public override string NavBar => "PopupPointNavigationBar";

        public override void configure(string parameters)
        {
            if (parameters == "throws") throw new InvalidOperationException("It can't be.");
            if (parameters == "closes") close();
            __setTitleTID("TID_OK");
        }

        public void Call(string text) => title.Text = text;
    }

    /// <summary>A page twice as high as its place.</summary>
    private sealed class Page : ITab
    {
        public override bool VerticalScroll => true;
        public override bool HorizontalScroll => false;
        public override void configure(string parameters) => ((RectNode)Node).SizeDelta = new Vector2(400, 600);
        public override void update() { }
        public override void translate() { }
    }

    private readonly InterfaceWorld ui = new();

    private static void Lasting(SceneObject root)
    {
        root.Add<Question>();
        root.Add<UIFXAppearFade>().Time = 0.2f;
        root.Add<UIFXDisappearFade>().Time = 0.2f;
    }

    [Fact]
    public void What_does_not_exist_opens_nothing_and_is_logged()
    {
        var town = ui.Screen<Place>("Town");
        Assert.Null(ScreenManager.Instance.enqueue("Nowhere", "", UIManager.eUILayer.E_NORMAL_UI));
        Assert.Null(PopupManager.Instance.enqueue("Nothing", "Nothing", "", UIManager.eUILayer.E_NORMAL_UI));
        Assert.Equal(2, ui.Messages.Count(message => message.Contains("cannot be opened")));
        Assert.False(PopupManager.Instance.PopupsOpen);
        Assert.True(ScreenManager.Instance.IAmIn("Town") && town.Parameters == "");
    }

    [Fact]
    public void A_press_that_comes_too_early_is_done_later_but_not_behind_something_else()
    {
        var place = ui.Screen<Place>("Town");
        var done = new List<string>();
        place.Loads = true;
        foreach (var press in new[] { "back", "home" }) place.whenLoaded(() => done.Add(press));
        ui.Run(0.5);
        Assert.Empty(done);
        place.Loads = false;
        ui.Run(0.5);
        Assert.Equal(["home"], done);

        place.Loads = true;
        place.whenLoaded(() => done.Add("behind"));
        var question = ui.Popup<Question>("Question");
        ui.Run(0.5);
        place.Loads = false;
        question.close();
        ui.Run(0.5);
        Assert.Equal(["home"], done);
    }

    [Fact]
    public void An_open_one_stays_as_it_is_and_one_on_its_way_out_makes_room()
    {
        var first = ui.Screen<Place>("Town", "first");
        Assert.Same(first, ui.Screen<Place>("Town", "second"));
        Assert.Equal("first", first.Parameters);

        ui.Template("UI/Popups/PopupQuestion", Lasting);
        var question = ui.Popup<Question>("Question");
        ui.Run(0.4);
        question.close();
        var next = ui.Popup<Question>("Question");
        Assert.NotSame(question, next);
        ui.Run(1);
        Assert.True(next.Loaded && PopupManager.Instance.exists("Question"));
    }

    [Fact]
    public void What_cannot_begin_is_taken_away_and_its_caller_goes_on()
    {
        var town = ui.Screen<Place>("Town");
        ui.Template("UI/Popups/PopupTrouble", static root => root.Add<PopupTrouble>());
        foreach (var parameters in (string[])["throws", "closes"])
        {
            var popup = PopupManager.Instance.open<PopupTrouble>(parameters);
            popup.Call("Nobody reads this.");
            Assert.False(popup.Exists());
            // Nobody could come back from there.
            Assert.Equal(Outcome.eKind.E_REJECT, Steps.ToPopup(ManagerGameFlow.eGameState.E_AVATAR, "Trouble", parameters).Kind);
        }
        ui.Template("UI/Screens/ScreenRuin", static root => root.Add<Ruin>());
        Assert.Equal(Outcome.eKind.E_REJECT, Steps.ToScreen(ManagerGameFlow.eGameState.E_AVATAR, "Ruin").Kind);
        Assert.Contains(ui.Messages, static message => message.Contains("PopupTrouble") && message.Contains("It can't be."));
        ui.Run(0.5);
        Assert.True(ScreenManager.Instance.IAmIn("Town") && ObjectSearch.FindAny<PopupBlocker>() == null);
        Assert.True(town.Loaded);
        // What has made room for it comes back.
        Assert.Equal(Outcome.eKind.E_REJECT, Steps.ToScreen(ManagerGameFlow.eGameState.E_AVATAR, "Ruin", "", "Town").Kind);
        Assert.True(ScreenManager.Instance.IAmIn("Town"));
        // Shortcuts leave nothing that could.
        ui.Template("UI/Screens/ScreenCityBuilding", static root => root.Add<Place>());
        Assert.Equal(ManagerGameFlow.eGameState.E_CITY_BUILDING, Steps.ToScreenAlone(new(ManagerGameFlow.eGameState.E_AVATAR), "Ruin").State);
        Assert.True(ScreenManager.Instance.IAmIn("CityBuilding"));
    }

    [Fact]
    public void A_popup_writes_its_title_on_the_ribbon_and_not_on_what_it_contains()
    {
        ui.Template("UI/Popups/PopupTrouble", root =>
        {
            foreach (var name in (string[])["Card", "Ribbon"])
                SceneObject.Inert("Title", rect: true, SceneObject.Inert(name, rect: true, root)).Add<TextView>();
            root.Add<PopupTrouble>();
        });
        var popup = PopupManager.Instance.open<PopupTrouble>();
        Assert.Equal(("", "OK"), (popup.Owner.FindChild("Card/Title")!.Get<TextView>()!.Text, popup.Owner.FindChild("Ribbon/Title")!.Get<TextView>()!.Text));
    }

    [Fact]
    public void A_covered_screen_rests_and_a_second_tap_on_the_way_out_does_nothing()
    {
        ui.Template("UI/Popups/PopupQuestion", Lasting);
        var town = ui.Screen<Place>("Town");
        ui.Run(0.1);
        var question = ui.Popup<Question>("Question");
        Assert.Equal(UIBase.eState.E_APPEARING, question.State);
        PopupManager.Instance.closeUpper();
        Assert.Equal(0, question.Answers);
        ui.Run(0.4);
        var steps = town.Steps;
        ui.Run(0.2);
        Assert.Equal(steps, town.Steps);

        InterfaceWorld.Back();
        Assert.Equal(E_NOT_EXECUTED, InterfaceWorld.Back());
        PopupManager.Instance.closeUpper();
        Assert.Equal(1, question.Answers);
        ui.Run(0.5);
        Assert.False(PopupManager.Instance.PopupsOpen);
        Assert.True(town.Steps > steps);
    }

    [Fact]
    public void The_back_key_never_leaves_the_player_before_nothing()
    {
        var town = ui.Screen<Place>("Town");
        var map = ui.Screen<Place>("Map");
        ui.Run(0.1);
        InterfaceWorld.Back();
        Assert.False(map.Exists());
        InterfaceWorld.Back();
        Assert.True(town.Exists() && town.Loaded);

        // With somewhere to go it may close.
        town.Back = () =>
        {
            ui.Screen<Place>("Map");
            town.close();
        };
        InterfaceWorld.Back();
        Assert.True(!town.Exists() && ScreenManager.Instance.IAmIn("Map"));
    }

    [Fact]
    public void The_way_back_leads_through_all_that_lies_over_a_place()
    {
        ui.Template("UI/Popups/PopupQuestion", Lasting);
        var town = ui.Screen<Place>("Town");
        foreach (var name in (string[])["First", "Second", "Third"]) PopupManager.Instance.enqueue(name, "Question", "", UIManager.eUILayer.E_NORMAL_UI);
        ui.Run(0.5);
        UIManager.Instance.backTopUIElementsToElement("ScreenTown");
        ui.Run(0.5);
        Assert.True(town.Exists() && ScreenManager.Instance.IAmIn("Town"));
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    [Fact]
    public void The_veil_lies_just_behind_the_front_popup_and_goes_with_the_last()
    {
        ui.Screen<Place>("Town");
        var low = ui.Popup<Question>("Low");
        var high = ui.Popup<Question>("High", layer: UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        var veil = ObjectSearch.FindAny<PopupBlocker>()!;
        Assert.Equal((high.Node.Parent, high.Node.SiblingIndex - 1), (veil.Node.Parent, veil.Node.SiblingIndex));
        ui.Run(0.3);
        Assert.Equal(1, veil.Get<AlphaGroup>()!.Alpha);
        ui.Press(new Vector2(30, 30));
        Stonewake.Engine.Input.InputState.Current.Release(new Vector2(30, 30));
        ui.Run(0.1);
        Assert.True(!high.Exists() && low.Exists());
        Assert.Same(low.Node.Parent, veil.Node.Parent);
        low.close();
        ui.Run(0.5);
        Assert.False(veil.Exists());
    }

    [Fact]
    public void A_popup_that_was_destroyed_by_others_leaves_no_trace()
    {
        ui.Popup<Question>("Question").Owner.DestroyNow();
        Assert.False(PopupManager.Instance.PopupsOpen);
        var next = ui.Popup<Question>("Question");
        Assert.Same(next, ui.Popup<Question>("Question"));
        next.Owner.Destroy();
        ui.Run(0.5);
        Assert.Null(ObjectSearch.FindAny<PopupBlocker>());
    }

    [Fact]
    public void System_messages_come_first_and_each_layer_has_its_turn()
    {
        ui.Screen<Place>("Town");
        ui.Run(0.1);
        var message = PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_DISK_FULL, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)!;
        ui.Run(0.5);
        Assert.False(UIManager.Instance.isPopupOnTop(null));
        InterfaceWorld.Back();
        ui.Run(0.5);
        Assert.True(!message.Exists() && ScreenManager.Instance.isOnTop("Town"));
    }

    [Fact]
    public void Pages_of_a_popup_share_a_place_and_their_bars_are_seen_while_they_move()
    {
        ui.Template("UI/Tabs/TabPage", static root => root.Add<Page>());
        ui.Template("UI/Popups/PopupQuestion", static root =>
        {
            root.Add<Question>();
            SceneObject.Inert("ListTopLeft", rect: true, parent: root).Node.LocalPosition = new Vector3(-200, 150, 0);
            SceneObject.Inert("ListBottomRight", rect: true, parent: root).Node.LocalPosition = new Vector3(200, -150, 0);
        });
        var question = ui.Popup<Question>("Question");
        SceneObject first = question.addTab("List", "first", "Page", "")!, second = question.addTab("List", "second", "Page", "")!;
        Assert.True(question.addTab("List", "first", "Page", "") == null && question.addTab("Nowhere", "first", "Page", "") == null);
        question.showTab("List", "second");
        Assert.Equal((0, 1), (Seen(first), Seen(second)));

        ui.Run(0.3);
        var bar = question.Owner.GetAllBelow<ScrollBar>()[^1].Owner;
        Assert.Equal(0, UIUtils.getAlpha(bar));
        InputState.Current.Move(((RectNode)question.Node).WorldRect.Center);
        InputState.Current.Turn(new Vector2(0, -1));
        ui.Run(0.1);
        Assert.True(UIUtils.getAlpha(bar) > 0 && second.GetAbove<ScrollView>()!.NormalisedPosition.Y < 1);
        ui.Run(3);
        Assert.Equal(0, UIUtils.getAlpha(bar));

        static float Seen(SceneObject page) => page.GetAbove<AlphaGroup>()!.Alpha;
    }
}
