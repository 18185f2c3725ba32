/*
 * Checks which elements a pointer reaches and which handlers hear of it. The first test asks the
 * router directly for its hits; the others feed presses, moves and releases into Input and run
 * frames, after which handlers or buttons have been called. Several of them put a press and its
 * release before the same frame on purpose, because input that arrives faster than frames must
 * still keep its order and its meaning.
 */
using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Tests.Ui;

public sealed class PointerTests : UiTest
{
    /// <summary>
    /// It draws nothing itself, so events reach it only by way of a graphic below it. Calls keeps
    /// the order in which they arrive.
    /// </summary>
    private sealed class Listener : Component, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit
    {
        public readonly List<string> Calls = [];
        public void OnPointerDown(PointerEvent pointer) => Calls.Add("down");
        public void OnPointerUp(PointerEvent pointer) => Calls.Add("up");
        public void OnPointerClick(PointerEvent pointer) => Calls.Add("click");
        public void OnPointerEnter(PointerEvent pointer) => Calls.Add("enter");
        public void OnPointerExit(PointerEvent pointer) => Calls.Add("exit");
    }

    /// <summary>
    /// The names stand in the order the router returns them, frontmost first, so the expected
    /// strings check order as well as membership.
    /// </summary>
    private string Hits(float x, float y) => string.Join(" ", PointerRouter.Current.HitAll(new Vector2(x, y)).Select(hit => hit.Name));

    [Fact]
    public void Hits_come_front_to_back_and_obey_canvases_groups_clips_and_flags()
    {
        var back = Add<ImageView>(Canvas.Node, "back", 0, 0, 400, 400);
        var group = Add<AlphaGroup>(Canvas.Node, "group", 0, 0, 400, 400);
        var child = Add<ImageView>(group.Node, "child", 100, 100, 100, 100);
        var inner = Add<AlphaGroup>(child.Node, "inner", 0, 0, 100, 100);
        // Its corner lies at 100 + 0 + 50 = 150, so it covers 150 to 350 and sticks out of child,
        // which ends at 200. That is why 160 meets both and 320 only this one.
        Add<ImageView>(inner.Node, "grandchild", 50, 50, 200, 200);
        Assert.Equal("grandchild child back", Hits(160, 160));
        Assert.Equal("grandchild back", Hits(320, 320));

        // A graphic that cannot be seen is still hit; only the group setting below takes
        // grandchild out of the list.
        child.Colour = child.Colour.WithAlpha(0);
        inner.BlocksTouches = false;
        Assert.Equal("child back", Hits(160, 160));
        inner.BlocksTouches = true;
        // The outer group rules over the inner one: inner blocks touches again, yet child and
        // grandchild both drop out.
        group.BlocksTouches = false;
        Assert.Equal("back", Hits(160, 160));
        group.BlocksTouches = true;

        var clip = child.Owner.Add<RectClip>();
        // The clip cuts grandchild off at child's edge of 200, for touches too.
        Assert.Equal("back", Hits(320, 320));
        Assert.Equal("grandchild child back", Hits(160, 160));
        clip.ComponentEnabled = false;

        var front = new SceneObject("front", null, rect: true).Add<UiCanvas>();
        Add<ImageView>(front.Node, "cover", 0, 0, 1000, 1000);
        // The sort order decides between canvases before any order within them, so the later
        // canvas goes behind everything here.
        front.SortOrder = -1;
        Assert.Equal("grandchild child back cover", Hits(160, 160));
        front.SortOrder = 5;
        back.IsTouchTarget = false;
        Assert.Equal("cover grandchild child", Hits(160, 160));
        child.Node.LocalAngles = new Vector3(0, 0, 180);
        // Half a turn about its lower left corner at 100,100 moves child to 0 to 100 and
        // grandchild to -150 to 50. So 60,60 meets child alone, which shows that hits follow the
        // rotation.
        Assert.Equal("cover child", Hits(60, 60));
    }

    [Fact]
    public void Events_go_to_the_nearest_handler_above_the_graphic()
    {
        var listener = Add<Listener>(Canvas.Node, "listener", 0, 0, 300, 300);
        Add<ImageView>(listener.Node, "picture", 100, 100, 100, 100);
        Click(150, 150);
        Assert.Equal(["enter", "down", "up", "click"], listener.Calls);
        // This point is still inside the listener's own rectangle but outside the picture, and
        // only the picture counts.
        Input.Move(new Vector2(250, 250));
        Host.RunFrame();
        Assert.Equal("exit", listener.Calls[^1]);
        Input.Press(new Vector2(150, 150));
        Host.RunFrame();
        Input.Release(new Vector2(500, 500));
        Host.RunFrame();
        // The release goes to the one that was pressed although the pointer has left it, and no
        // click follows.
        Assert.Equal(["enter", "down", "exit", "up"], listener.Calls[^4..]);
    }

    [Fact]
    public void A_list_inside_something_that_can_be_clicked_follows_a_drag()
    {
        var around = Add<Listener>(Canvas.Node, "around", 0, 0, 300, 300);
        var view = Add<ScrollView>(around.Node, "view", 0, 0, 300, 300);
        Fill(view);
        view.Content = Add<ImageView>(view.Node, "content", 0, 0, 300, 1000).RectNode;
        // With anchors and pivot at the upper left, an anchored position of 0 means the top of the
        // list, and Y grows as the content is pushed up.
        view.Content.AnchorMin = view.Content.AnchorMax = view.Content.Pivot = new Vector2(0, 1);
        Drag(new Vector2(50, 50), new Vector2(50, 250));
        // The pointer travels 200 upwards; the limit of 100 leaves room for a part of the way that
        // does not scroll.
        Assert.True(view.Content.AnchoredPosition.Y > 100);
        Assert.DoesNotContain("click", around.Calls);
    }

    /// <summary>All of it in one slow frame.</summary>
    [Fact]
    public void A_list_follows_a_drag_that_nobody_could_watch()
    {
        var view = Add<ScrollView>(Canvas.Node, "view", 0, 0, 300, 300);
        Fill(view);
        view.Content = Add<ImageView>(view.Node, "content", 0, 0, 300, 1000).RectNode;
        view.Content.AnchorMin = view.Content.AnchorMax = view.Content.Pivot = new Vector2(0, 1);
        Input.Press(new Vector2(50, 50));
        // No move is reported between the two, so the drag can only be told from the distance
        // between press and release.
        Input.Release(new Vector2(50, 250));
        for (var frame = 0; frame < 2; frame++) Host.RunFrame();
        Assert.True(view.Content.AnchoredPosition.Y > 100);
    }

    [Fact]
    public void A_quick_tap_between_two_frames_is_still_a_click()
    {
        var button = Add<PushButton>(Canvas.Node, "button", 0, 0, 100, 100);
        Fill(button);
        var clicks = 0;
        button.Clicked += () => clicks++;
        Input.Press(new Vector2(50, 50));
        Input.Release(new Vector2(50, 50));
        Host.RunFrame();
        Host.RunFrame();
        Assert.Equal(1, clicks);
    }

    /// <summary>In a slow frame somebody presses two buttons, one after the other, and the first one puts something else in the other's place.</summary>
    [Theory]
    [InlineData(false, 1, 0)]
    [InlineData(true, 0, 0)]
    public void A_press_that_had_to_wait_means_only_what_lay_there(bool isCovered, int onSecond, int onCover)
    {
        int second = 0, covered = 0;
        // Siblings made later lie in front, so cover has to be made last to lie over other at the
        // same place.
        PushButton first = Button(0), other = Button(200), cover = Button(200);
        cover.Owner.SetActive(false);
        // This runs while the press at 250 is still waiting. With isCovered the cover then lies
        // where other was when that press was made.
        first.Clicked += () => cover.Owner.SetActive(isCovered);
        other.Clicked += () => second++;
        cover.Clicked += () => covered++;
        Host.RunFrame();
        foreach (var x in new[] { 50, 250 })
        {
            Input.Press(new Vector2(x, 50));
            Input.Release(new Vector2(x, 50));
        }
        // The waiting presses and releases are worked off over several frames.
        for (var frame = 0; frame < 6; frame++) Host.RunFrame();
        // When covered, neither button counts: other can no longer be reached, and cover was not
        // there when the press was made.
        Assert.Equal((onSecond, onCover), (second, covered));

        PushButton Button(float x)
        {
            var button = Add<PushButton>(Canvas.Node, "button", x, 0, 100, 100);
            Fill(button);
            return button;
        }
    }

    [Theory]
    [InlineData("usable", 1, 0)]
    [InlineData("switched off", 0, 0)]
    [InlineData("group switched off", 0, 0)]
    [InlineData("group lets touches through", 0, 1)]
    public void A_disabled_button_swallows_its_click(string how, int onFront, int onBack)
    {
        int front = 0, back = 0;
        var behind = Add<PushButton>(Canvas.Node, "behind", 0, 0, 100, 100);
        Fill(behind);
        behind.Clicked += () => back++;
        var group = Add<AlphaGroup>(Canvas.Node, "group", 0, 0, 100, 100);
        var button = Add<PushButton>(group.Node, "button", 0, 0, 100, 100);
        Fill(button);
        button.Clicked += () => front++;
        // A button that is not interactable, by itself or through its group, still takes the
        // touch, so behind hears nothing. Only a group that lets touches through passes the click
        // on.
        if (how == "switched off") button.Interactable = false;
        if (how == "group switched off") group.Interactable = false;
        if (how == "group lets touches through") group.BlocksTouches = false;
        Click(50, 50);
        Assert.Equal((onFront, onBack), (front, back));
    }
}
