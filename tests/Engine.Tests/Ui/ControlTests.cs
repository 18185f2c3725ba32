using System.Numerics;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Tests.Ui;

public sealed class ControlTests : UiTest
{
    [Fact]
    public void One_toggle_of_a_group_is_on()
    {
        var group = Add<ToggleGroup>(Canvas.Node, "group", 0, 0, 300, 100);
        var toggles = Enumerable.Range(0, 3).Select(i => Add<CheckToggle>(group.Node, "t" + i, i * 100, 0, 100, 100)).ToArray();
        var told = new List<string>();
        foreach (var toggle in toggles)
        {
            Fill(toggle);
            toggle.Group = group;
            toggle.Changed += on => told.Add(toggle.Owner.Name + (on ? "+" : "-"));
        }
        Click(50, 50);
        Click(150, 50);
        Click(150, 50);
        Assert.Same(toggles[1], group.Active);
        Assert.Equal(["t0+", "t0-", "t1+"], told);
        group.AllowsNone = true;
        Click(150, 50);
        Assert.Null(group.Active);
    }

    [Fact]
    public void A_slider_follows_the_pointer_in_its_steps()
    {
        var slider = Add<ValueSlider>(Canvas.Node, "slider", 100, 100, 200, 40);
        Fill(slider);
        (slider.Largest, slider.WholeNumbers) = (10, true);
        var told = new List<float>();
        slider.Changed += told.Add;
        Drag(new Vector2(120, 120), new Vector2(260, 120));
        Assert.Equal(8, slider.Value);
        Assert.Equal(1, told[0]);
        Assert.Equal(told.Distinct(), told);
        slider.SetSilently(3);
        Assert.Equal(8, told[^1]);
    }

    [Fact]
    public void A_field_takes_typing_selection_and_paste()
    {
        var field = Add<TextField>(Canvas.Node, "field", 0, 0, 400, 60);
        Fill(field);
        field.Label = Add<TextView>(field.Node, "Text", 0, 0, 400, 60);
        field.CharacterLimit = 12;
        field.Check = (_, _, sign) => sign == '#' ? '\0' : char.ToUpperInvariant(sign);
        var ended = new List<string>();
        field.Ended += ended.Add;
        Type("lost");
        Assert.Equal("", field.Text);

        Click(50, 30);
        Type("br#ine <b>fish");
        Assert.Equal("BRINE <B>FIS", field.Text);
        Input.PressKey(Key.Control);
        TypeKey(Key.A);
        TypeKey(Key.C);
        Input.ReleaseKey(Key.Control);
        Host.RunFrame();
        TypeKey(Key.Right);
        for (var i = 0; i < 6; i++) TypeKey(Key.Backspace);
        TypeKey(Key.Home);
        TypeKey(Key.Delete);
        Assert.Equal("RINE ", field.Text);
        Assert.Equal("BRINE <B>FIS", Host.World.Window.Clipboard);

        // A slow frame has room for a command and what is typed after it.
        Input.PressKey(Key.Control);
        Input.PressKey(Key.A);
        Input.ReleaseKey(Key.A);
        Input.ReleaseKey(Key.Control);
        Type("rine ");
        Assert.Equal("RINE ", field.Text);

        Input.PressKey(Key.Back);
        Host.RunFrame();
        Assert.False(Input.WasKeyPressed(Key.Back));
        Assert.False(field.IsFocused);
        Assert.Equal(["RINE "], ended);
    }

    [Fact]
    public void A_full_field_takes_no_half_signs()
    {
        var field = Add<TextField>(Canvas.Node, "field", 0, 0, 400, 60);
        Fill(field);
        field.CharacterLimit = 4;
        // No font of the game has a sign of two halves.
        FontSet.Current.RefusesUnknown = false;
        Click(50, 30);
        Type("abc\U0001F41F");
        Assert.Equal("abc", field.Text);
        TypeKey(Key.Backspace);
        Type("\U0001F41F");
        Assert.Equal("ab\U0001F41F", field.Text);
    }

    [Fact]
    public void A_list_scrolls_runs_on_and_springs_back()
    {
        var (view, button) = List();
        var clicks = 0;
        button.Clicked += () => clicks++;
        Assert.Equal(1, view.NormalisedPosition.Y);

        Drag(new Vector2(50, 50), new Vector2(50, 250));
        Assert.Equal(0, clicks);
        Assert.InRange(view.Content!.AnchoredPosition.Y, 150, 400);
        Assert.True(view.Velocity.Y > 0);
        Host.RunSeconds(3);
        Assert.Equal(0, view.Velocity.Y);
        var rest = view.Content.AnchoredPosition.Y;
        Assert.InRange(rest, 250, 700.1f);

        Input.Turn(new Vector2(0, 20));
        Host.RunFrame();
        Assert.Equal(1, view.NormalisedPosition.Y);
        Drag(new Vector2(50, 250), new Vector2(50, 20), release: false);
        Assert.InRange(view.Content.AnchoredPosition.Y, -100, -20);
        Input.Release(new Vector2(50, 20));
        Host.RunSeconds(2);
        Assert.Equal(0, view.Content.AnchoredPosition.Y, 0.1f);

        view.NormalisedPosition = new Vector2(0, 0.5f);
        Assert.Equal((350, 0), (MathF.Round(view.Content.AnchoredPosition.Y), view.Velocity.Y));
    }

    private (ScrollView View, PushButton Button) List()
    {
        var view = Add<ScrollView>(Canvas.Node, "view", 0, 0, 300, 300);
        Fill(view);
        view.Content = Add<PushButton>(view.Node, "content", 0, 0, 300, 1000).RectNode;
        view.Content.AnchorMin = view.Content.AnchorMax = view.Content.Pivot = new Vector2(0, 1);
        Fill(view.Content.Owner.Get<PushButton>()!);
        return (view, view.Content.Owner.Get<PushButton>()!);
    }
}
