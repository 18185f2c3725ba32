using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Time;

namespace Stonewake.Engine.Tests;

public sealed class ObjectTests
{
    private readonly HeadlessHost host = new();

    private sealed class Probe : Component
    {
        public readonly List<string> Calls = [];
        [TemplateField] public Probe? Friend;
        [TemplateField] public List<Node> Marks = [];
        [TemplateField] public Node[] Places = [];
        [TemplateField] public int Number { get; set; }
        public int NotCopied;

        protected override void OnCreated() => Calls.Add("created");
        protected override void OnEnabled() => Calls.Add("enabled");
        protected override void OnFirstFrame() => Calls.Add("first");
        protected override void OnFrame() => Calls.Add("frame");
        protected override void OnDisabled() => Calls.Add("disabled");
        protected override void OnDestroyed() => Calls.Add("destroyed");
    }

    private sealed class Counter : Component
    {
        public int FixedFrames;
        protected override void OnFixedFrame() => FixedFrames++;
    }

    [Fact]
    public void An_inactive_object_is_created_when_it_is_first_switched_on()
    {
        var parent = new SceneObject("parent");
        parent.SetActive(false);
        var probe = new SceneObject("child", parent.Node).Add<Probe>();
        probe.Number = 3;
        host.RunFrame();
        Assert.Empty(probe.Calls);

        parent.SetActive(true);
        Assert.Equal(["created", "enabled"], probe.Calls);
        host.RunFrame();
        parent.SetActive(false);
        parent.DestroyNow();
        Assert.Equal(["created", "enabled", "first", "frame", "disabled", "destroyed"], probe.Calls);
    }

    [Fact]
    public void A_destroyed_object_stays_until_the_frame_ends_and_then_equals_null()
    {
        var probe = new SceneObject("target").Add<Probe>();
        probe.Owner.Destroy();
        Assert.Same(probe.Owner, ObjectSearch.Find("target"));
        host.RunFrame();
        Assert.Null(ObjectSearch.Find("target"));
        Assert.True(probe == null);
        Assert.True(probe!.Owner == probe.Owner);
        Assert.DoesNotContain("frame", probe.Calls[^2..]);
    }

    [Fact]
    public void A_copy_refers_to_its_own_parts_and_to_the_same_outer_ones()
    {
        var outer = new SceneObject("outer").Add<Probe>();
        var root = new SceneObject("root").Add<Probe>();
        var inner = new SceneObject("inner", root.Node).Add<Probe>();
        root.Friend = inner;
        root.Marks = [inner.Node, outer.Node];
        inner.Friend = outer;
        inner.Number = 7;
        inner.NotCopied = 7;
        inner.Node.LocalPosition = new Vector3(1, 2, 3);

        var copy = root.Owner.Copy().Get<Probe>()!;
        var innerCopy = copy.Owner.FindChild("inner")!.Get<Probe>()!;
        Assert.Equal("root(Clone)", copy.Owner.Name);
        Assert.Same(innerCopy, copy.Friend);
        Assert.Equal([innerCopy.Node, outer.Node], copy.Marks);
        Assert.Same(outer, innerCopy.Friend);
        Assert.Equal((7, 0), (innerCopy.Number, innerCopy.NotCopied));
        Assert.Equal(new Vector3(1, 2, 3), innerCopy.Node.LocalPosition);
        Assert.Equal(["created", "enabled"], innerCopy.Calls);
    }

    [Fact]
    public void Worlds_copy_at_the_same_time_without_mixing_up_their_references()
    {
        var mixedUp = 0;
        _ = new HeadlessHost();
        var source = new SceneObject("source");
        var probe = source.Add<Probe>();
        probe.Friend = new SceneObject("inner", source.Node).Add<Probe>();
        (probe.Marks, probe.Places, probe.Number) = ([source.Node], [source.Node], 7);
        Parallel.For(0, 8, _ =>
        {
            var host = new HeadlessHost();
            for (var i = 0; i < 300; i++)
            {
                var copy = source.Copy();
                var (made, node) = (copy.Get<Probe>()!, copy.Node);
                if (made.Friend!.Node.Parent != node || made.Marks[0] != node || made.Places[0] != node || made.Number != 7) Interlocked.Increment(ref mixedUp);
                copy.DestroyNow();
            }
        });
        Assert.Equal(0, mixedUp);
    }

    [Fact]
    public void Search_goes_depth_first_and_sees_inactive_objects_only_below()
    {
        var a = new SceneObject("a");
        var hidden = new SceneObject("x", a.Node);
        hidden.SetActive(false);
        var deep = new SceneObject("x", new SceneObject("b", a.Node).Node);
        var late = new SceneObject("x", a.Node);
        Assert.Same(deep, ObjectSearch.Find("x"));
        Assert.Same(deep, ObjectSearch.Find("a/b/x"));
        Assert.Same(hidden, a.FindBelow("x"));
        late.Node.SiblingIndex = 0;
        Assert.Same(late, a.FindBelow("x"));
    }

    [Fact]
    public void A_routine_runs_its_first_step_at_once_and_ends_with_its_object()
    {
        var probe = new SceneObject().Add<Probe>();
        var steps = 0;
        var routine = probe.Run(Steps());
        Assert.Equal(1, steps);
        host.RunSeconds(1);
        Assert.Equal(2, steps);
        host.RunSeconds(1.1);
        Assert.Equal(3, steps);
        probe.Owner.SetActive(false);
        probe.Owner.SetActive(true);
        host.RunSeconds(3);
        Assert.Equal(3, steps);
        Assert.True(routine.IsDone);

        IEnumerator<Wait?> Steps()
        {
            steps++;
            yield return null;
            steps++;
            yield return Wait.Seconds(2);
            steps++;
            while (true) yield return null;
        }
    }

    [Theory]
    [InlineData(1, 0.1, 20)]
    [InlineData(1, 5, 20)]     // a stall counts for a tenth of a second
    [InlineData(0, 0.1, 0)]
    [InlineData(0.5, 0.1, 10)]
    public void Fixed_steps_follow_game_time(float scale, double frame, int expected)
    {
        var counter = new SceneObject().Add<Counter>();
        host.RunFrame(0.005);
        host.World.Clock.TimeScale = scale;
        var before = counter.FixedFrames;
        host.RunFrame(frame);
        Assert.InRange(counter.FixedFrames - before, expected - 1, expected + 1);
    }

    [Fact]
    public void An_exception_in_a_step_is_logged_and_the_others_go_on()
    {
        var messages = new List<string>();
        host.World.Log.Written += (_, message, _) => messages.Add(message);
        new SceneObject("broken").Add<Thrower>();
        var probe = new SceneObject().Add<Probe>();
        host.RunFrame();
        Assert.Contains("frame", probe.Calls);
        Assert.Contains("broken (Thrower): InvalidOperationException: no", messages);
    }

    private sealed class Thrower : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("no");
    }

    [Fact]
    public void Angles_are_read_back_as_they_were_set()
    {
        var node = new SceneObject().Node;
        node.LocalAngles = new Vector3(20, 300, 45);
        Assert.True(Vector3.Distance(new Vector3(20, 300, 45), node.LocalAngles) < 0.01f);
        node.LocalAngles = new Vector3(0, 90, 0);
        Assert.True(Vector3.Distance(Vector3.UnitX, node.Forward) < 1e-5f);
        node.LookAt(node.Position + new Vector3(1, 1, 1));
        Assert.True(Vector3.Distance(Vector3.Normalize(Vector3.One), node.Forward) < 1e-5f);
    }

    [Fact]
    public void A_stretched_rectangle_follows_its_parent()
    {
        var parent = (RectNode)new SceneObject("p", null, rect: true).Node;
        parent.SizeDelta = new Vector2(400, 200);
        var child = (RectNode)new SceneObject("c", parent, rect: true).Node;
        (child.AnchorMin, child.AnchorMax, child.SizeDelta) = (Vector2.Zero, Vector2.One, new Vector2(-40, -20));
        Assert.Equal(new Rect(-180, -90, 360, 180), child.Rect);
        parent.SizeDelta = new Vector2(800, 200);
        Assert.Equal(new Rect(-380, -90, 760, 180), child.WorldRect);
        child.Position = new Vector3(10, 0, 0);
        Assert.Equal(new Vector2(10, 0), child.AnchoredPosition);
    }

    private static readonly PerWorld<int> Lives = new(static () => 3);

    [Fact]
    public void A_restart_begins_with_the_first_value_again()
    {
        Lives.Value--;
        Assert.Equal(2, Lives.Value);
        _ = new HeadlessHost();
        Assert.Equal(3, Lives.Value);
    }

    private sealed class Many<T>;

    [Fact]
    public void Threads_that_want_their_first_services_at_once_share_them()
    {
        var world = host.World;
        Func<object>[] wanted = [.. Kinds<int>(), .. Kinds<long>(), .. Kinds<string>(), .. Kinds<float>(), .. Kinds<byte>(), .. Kinds<char>()];
        var found = new object[4][];
        Parallel.For(0, found.Length, thread => found[thread] = [.. wanted.Select(service => service())]);
        foreach (var thread in found) Assert.Equal(found[0], thread);

        IEnumerable<Func<object>> Kinds<T>() =>
        [
            world.Service<Many<T>>, world.Service<Many<T[]>>, world.Service<Many<List<T>>>, world.Service<Many<(T, int)>>, world.Service<Many<(T, long)>>,
            world.Service<Many<(int, T)>>, world.Service<Many<(T, T)>>, world.Service<Many<T[][]>>,
            world.Service<Many<HashSet<T>>>, world.Service<Many<Func<T>>>,
            world.Service<Many<Action<T>>>, world.Service<Many<Queue<T>>>, world.Service<Many<Stack<T>>>, world.Service<Many<Lazy<T>>>,
        ];
    }
}
