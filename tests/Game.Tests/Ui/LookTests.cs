using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.Widgets.UIImageModifier.EImageState;

namespace Stonewake.Game.Tests.Ui;

/// <summary>How elements look in their states, and how buttons exclude each other.</summary>
public sealed class LookTests
{
    private readonly InterfaceWorld ui = new();
    private readonly SceneObject root = new("Board", rect: true);

    public LookTests()
    {
        UIManager.Instance.addElementToLayer(root, UIManager.eUILayer.E_NORMAL_UI, false);
        InterfaceWorld.Fill(root);
    }

    private SceneObject Child(string name, SceneObject? parent = null, float x = 0)
    {
        var made = new SceneObject(name, (parent ?? root).Node, rect: true);
        (((RectNode)made.Node).SizeDelta, ((RectNode)made.Node).AnchoredPosition) = (new Vector2(100, 60), new Vector2(x, 0));
        made.Add<ImageView>();
        return made;
    }

    private SceneObject Button(string name, SceneObject? parent = null, float x = 0)
    {
        var made = Child(name, parent, x);
        made.Add<PushButton>();
        return made;
    }

    /// <summary>What a picture of one colour becomes.</summary>
    private static Colour Seen(SceneObject thing, Colour colour)
    {
        if (thing.Get<Graphic>()!.Material is not { } look) return colour;
        var seen = Vector4.Transform(new Vector4(colour.R, colour.G, colour.B, 1), look.Matrix("_ColorSpaceMtx"));
        return new Colour(MathF.Round(seen.X, 3), MathF.Round(seen.Y, 3), MathF.Round(seen.Z, 3));
    }

    [Theory]
    [InlineData(E_IMAGE_SELECTED, E_IMAGE_DISABLED, true, false)]
    [InlineData(E_IMAGE_NORMAL, E_IMAGE_SELECTED, false, false)]
    [InlineData(E_IMAGE_DISABLED, E_IMAGE_NORMAL, true, false)]
    [InlineData(E_IMAGE_DISABLED, E_IMAGE_NORMAL, false, true)]
    public void A_panel_changes_those_below_it_only_where_they_agree(UIImageModifier.EImageState own,
        UIImageModifier.EImageState panels, bool isGrey, bool force)
    {
        var child = Child("Inner");
        var (outer, inner) = (root.Add<UIImageModifier>(), child.Add<UIImageModifier>());
        inner.SetState(own, false, false);
        outer.SetState(panels, true, force);
        var seen = Seen(child, new Colour(1, 0, 0));
        Assert.Equal(isGrey, seen.R == seen.G);
        Assert.Equal(force ? panels : own, inner.GetState());
    }

    [Fact]
    public void A_fade_that_is_interrupted_goes_back_from_where_it_was()
    {
        var child = Child("Picture");
        var look = child.Add<UIImageModifier>();
        look.SetStateProgressive(E_IMAGE_DISABLED, false, 1000);
        ui.Run(0.5);
        var half = Seen(child, new Colour(1, 0, 0)).G;
        look.SetStateProgressive(E_IMAGE_NORMAL, false, 1000);
        ui.Run(0.1);
        Assert.InRange(Seen(child, new Colour(1, 0, 0)).G, half * 0.7f, half);
        ui.Run(1.1);
        Assert.Null(child.Get<Graphic>()!.Material);
    }

    [Fact]
    public void Only_the_front_backdrop_is_blurred()
    {
        var backdrops = new[] { "Back", "Front" }.Select(name => Child(name).Add<UIImageModifier>()).ToArray();
        foreach (var backdrop in backdrops) UIManager.Instance.addElementToLayer(backdrop.Owner, UIManager.eUILayer.E_NORMAL_UI, false);
        foreach (var backdrop in backdrops) backdrop.SetState(E_IMAGE_BLUR, false, false);
        float[] Blurs() =>
            [.. backdrops.Where(static backdrop => backdrop.Exists()).Select(static backdrop => backdrop.Get<Graphic>()!.Material!.Float("_BlurSize"))];
        Assert.Equal([0, 3], Blurs());
        backdrops[1].Owner.DestroyNow();
        Assert.Equal([3], Blurs());
    }

    [Fact]
    public void A_held_button_lights_up_unless_it_is_grey()
    {
        var button = Button("Button");
        button.Add<ButtonFeedback>();
        var look = button.Get<UIImageModifier>()!;
        var place = ((RectNode)button.Node).WorldRect.Center;
        foreach (var (state, held) in new[] { (E_IMAGE_NORMAL, E_IMAGE_SELECTED), (E_IMAGE_DISABLED, E_IMAGE_DISABLED) })
        {
            look.SetState(state, false, false);
            ui.Press(place);
            Assert.Equal(held, look.GetState());
            InputState.Current.Release(place);
            ui.Run(0);
            Assert.Equal(state, look.GetState());
        }
    }

    [Fact]
    public void Tabs_exclude_each_other_and_ask_before_they_change()
    {
        for (var i = 0; i < 3; i++) Button("Tab" + i, x: i * 120);
        var clicks = new List<(int, bool)>();
        ButtonGroup tabs = null!;
        tabs = new ButtonGroup((index, forced) =>
        {
            clicks.Add((index, forced));
            tabs?.forceClick(0);
        }, root, "", autoClickFirst: true);
        tabs.setCheckCanPressFunction(static index => index != 2);
        ui.Tap(tabs.Buttons[1]);
        ui.Tap(tabs.Buttons[2]);
        tabs.forceClick(2);
        Assert.Equal([(0, false), (1, false), (2, true)], clicks);
    }

    [Fact]
    public void Switches_are_tabs_too_and_one_of_them_stays_on()
    {
        for (var i = 0; i < 3; i++) Child("Tab" + i, null, i * 120).Add<CheckToggle>();
        var clicks = new List<int>();
        var tabs = new ButtonGroup((index, _) => clicks.Add(index), root, "", autoClickFirst: true);
        tabs.setCheckCanPressFunction(static index => index != 2);
        foreach (var index in new[] { 1, 1, 2 }) ui.Tap(tabs.Buttons[index]);
        Assert.Equal([0, 1, 1], clicks);
        Assert.Equal([false, true, false], tabs.Buttons.Select(static tab => tab.Get<CheckToggle>()!.IsOn));
    }

    [Fact]
    public void Elements_that_no_creature_has_get_no_button()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        foreach (var name in new[] { "ButtonCheese", "ButtonFire", "ButtonWater" }) Button(name).Add<UIImageModifier>();
        var group = new ButtonGroup(static (_, _) => { }, root, "", false, ButtonGroup.OnlyElements);
        Assert.Equal(["ButtonFire", "ButtonWater"], group.Buttons.Select(static button => button.Name));
        group.updateElementButtons([CreatureManager.Instance.Templates.Creatures.Values.First(static creature => creature.Element == "water")]);
        Assert.Equal([E_IMAGE_DISABLED, E_IMAGE_NORMAL], group.Buttons.Select(static button => button.Get<UIImageModifier>()!.GetState()));
        Assert.Equal([false, true], group.Buttons.Select(static button => button.Get<PushButton>()!.CanBeUsed));
    }

    [Fact]
    public void A_chosen_radio_button_takes_the_choice_from_the_others()
    {
        var template = ui.Host.World.Assets.Load<Engine.Assets.ObjectTemplate>("UI/Popups/PopupMerge Items/RadioButtonMerge")!;
        var choices = Enumerable.Range(0, 2).Select(_ => template.Create(root.Node).Get<RadioButton>()!).ToArray();
        choices[0].linkWith(choices[1], bothWays: true);
        RadioButton? last = null;
        foreach (var choice in choices) choice.setSelectedDelegate(selected => last = selected);
        foreach (var choice in choices)
        {
            choice.Owner.FindBelow("CheckBox")!.Get<PushButton>()!.Click();
            Assert.Equal(choice, last);
            Assert.Equal(choices.Select(other => other == choice ? 1f : 0),
                choices.Select(static other => other.Owner.FindBelow("SelectedTab")!.Get<AlphaGroup>()!.Alpha));
        }
    }

    [Fact]
    public void A_toggle_shows_what_belongs_to_its_value()
    {
        var (off, on) = (Child("Off"), Child("On"));
        var toggle = Child("Toggle").Add<CustomToggle>();
        (toggle.affectedObjects, toggle.affectedObjectsInverse) = ([off], [on]);
        foreach (var value in new[] { true, false })
        {
            toggle.SetSilently(value);
            Assert.Equal((!value, value), (off.ActiveSelf, on.ActiveSelf));
        }
    }

    [Fact]
    public void A_button_that_waits_for_an_answer_acts_once()
    {
        var (button, asked) = (Button("Ask"), 0);
        for (var i = 0; i < 2; i++) ButtonClickBlocker.Init(button, () => asked++);
        for (var i = 0; i < 3; i++) button.Get<PushButton>()!.Click();
        Assert.Equal(1, asked);
        button.Get<ButtonClickBlocker>()!.unblockButton();
        button.Get<PushButton>()!.Click();
        Assert.Equal(2, asked);
    }

    [Fact]
    public void Things_on_an_arc_share_it_evenly()
    {
        var layout = root.Add<CircularLayout>();
        (layout.radius, layout.minAngle, layout.maxAngle) = (100, 90, 270);
        for (var i = 0; i < 3; i++) Child("Star" + i);
        ui.Run(0);
        Assert.Equal([new(100, 0), new(0, -100), new(-100, 0)],
            root.Node.Children.Select(static child => ((RectNode)child).AnchoredPosition)
                .Select(static at => new Vector2(MathF.Round(at.X), MathF.Round(at.Y))));
    }

    [Fact]
    public void Values_stand_in_the_order_of_their_last_assignment()
    {
        var things = new IndexedDictionary<string, int>();
        foreach (var (key, value) in new[] { ("a", 1), ("b", 2), ("c", 1) }) things.Add(key, value);
        things.Remove("c");
        Assert.Equal([2, 1], things.Values);
        things["a"] = 3;
        Assert.Equal(["a", "b"], things.Keys);
        Assert.Equal([2, 3], things.Values);
        Assert.Equal((3, 0), (things["a"], things["x"]));
    }
}
