using System.Globalization;
using Stonewake.Engine;

namespace Stonewake.Game.Tests.Presentation;

public sealed class TimelineTests
{
    private readonly HeadlessHost host = new();
    private readonly AEEventsController controller;
    private readonly SceneObject[] targets = [new("a"), new("b"), new("c")];
    private readonly ActionsData data = new();

    /// <summary>Rings where a hit would land.</summary>
    private sealed class Bell : IAEEffect
    {
        public override bool IsExecuteOnce => true;
        public override void UpdateEvent(TargetInfo? target) => SingletonManager.Get<Rings>().Add(target?.Target.Name ?? "-");
    }

    private sealed class Lamp : IAEEffect
    {
        public override void ConfigureInternals() => SingletonManager.Get<Rings>().Add("on");
        public override void UpdateEvent(TargetInfo? target) { }
        public override bool ResetEffect()
        {
            SingletonManager.Get<Rings>().Add("off");
            return true;
        }
    }

    private sealed class Rings : List<string>;

    public TimelineTests()
    {
        EffectKinds.Instance.Add<Bell>();
        EffectKinds.Instance.Add<Lamp>();
        controller = new SceneObject("model").Add<AEEventsController>();
        controller.SetActionsDataRelated(data);
    }

    private CharacterAction Action(string name, int length, params (string Effect, float Start, float Length, string Json)[] events)
    {
        var action = data.AddAction(name);
        action.m_iNeutralActionTimeMS = length;
        foreach (var (effect, start, duration, json) in events)
            action.AddTimeLineEvent(new ActionEvent
            {
                m_strAEEffectName = effect, m_fStartingTime = start, m_fDurationTime = duration, m_strAEEffectJSONData = json
            });
        return action;
    }

    private static (string, float, float, string)[] Hit(float at, float length = 0.0001f) => [("Bell", at, length, "{}"), (AEEffectHit.Name, at, length, "{}")];

    private string Play(string name, float speed, double frame)
    {
        ActionsManager.SharedInstance.PlayAction(controller.Owner, targets, name, false, speed, 0);
        for (var time = 0.0; time < 8; time += frame) host.RunFrame(frame);
        return string.Concat(SingletonManager.Get<Rings>());
    }

    /// <summary>Every hit lands once for each time that it was foretold, however fast the action and however long the frames.</summary>
    [Theory]
    [InlineData("", "aa")]
    [InlineData("0.2 0.6 {\"AllTargets\":\"true\"}", "aabbcc")]
    [InlineData("0.2 0.6 {\"Repeats\":\"2\",\"RepeatLPos\":\"0.4\",\"RepeatRPos\":\"0.6\"}", "aaaa")]
    [InlineData("0.2 0.6 {\"AllTargets\":\"true\",\"Repeats\":\"1\",\"RepeatLPos\":\"0.4\",\"RepeatRPos\":\"0.6\"}", "aaabbbccc")]
    public void No_hit_is_lost_or_doubled(string repeater, string expected)
    {
        (string, float, float, string)[] events = [.. Hit(0.3f), .. Hit(0.5f)];
        if (repeater.Split(' ', 3) is [var from, var to, var json])
            events =
            [
                .. events, (AEEffectRepeater.Name, float.Parse(from, CultureInfo.InvariantCulture), float.Parse(to, CultureInfo.InvariantCulture) - 0.2f, json)
            ];
        Action("ACTION_X", 900, events);
        var foretold = new List<ActionsManager.HitInfo>();
        ActionsManager.SharedInstance.GetActionHitInfo(controller.Owner, targets, "ACTION_X", foretold);
        Assert.Equal(expected, string.Concat(foretold.Select(hit => hit.m_kTarget == null ? "a" : hit.m_kTarget.Name)));
        foreach (var (speed, frame) in new[] { (1f, 1 / 30.0), (2.2f, 0.1), (100f, 1 / 30.0), (100f, 0.005), (0.5f, 0.016) })
        {
            SingletonManager.Get<Rings>().Clear();
            Assert.Equal(expected, Play("ACTION_X", speed, frame));
        }
    }

    /// <summary>Their shares of the action don't quite add up, and what begins where one ends is not repeated by it.</summary>
    [Fact]
    public void Repeats_that_follow_each_other_all_count()
    {
        const string Each = "{\"AllTargets\":\"true\"}";
        Action("ACTION_X", 900, [.. Hit(100 / 900f), .. Hit(550 / 900f), (AEEffectRepeater.Name, 50 / 900f, 500 / 900f, Each), (AEEffectRepeater.Name, 550 / 900f, 300 / 900f, Each)]);
        var foretold = new List<ActionsManager.HitInfo>();
        ActionsManager.SharedInstance.GetActionHitInfo(controller.Owner, targets, "ACTION_X", foretold);
        Assert.Equal("abcabc", string.Concat(foretold.Select(static hit => hit.m_kTarget?.Name)));
        Assert.Equal("abcabc", Play("ACTION_X", 1, 1 / 30.0));
    }

    [Fact]
    public void A_busy_model_plays_the_next_action_beside_the_first_unless_that_one_is_stopped()
    {
        Action("ACTION_LONG", 2000, Hit(0.9f));
        Action("ACTION_SHORT", 500, Hit(0.1f));
        var player = ActionsManager.SharedInstance;
        player.PlayAction(controller.Owner, [targets[0]], "ACTION_LONG", false, 1, 0);
        player.PlayAction(controller.Owner, [targets[1]], "ACTION_SHORT", false, 1, 0);
        Assert.Equal("ACTION_LONG", player.GetCurrentPlayingAction(controller.Owner)?.m_kAssignedCharacterAction.m_strActionName);
        host.RunSeconds(2.1);
        Assert.Equal(["b", "a"], SingletonManager.Get<Rings>());
        Assert.Null(player.GetCurrentPlayingAction(controller.Owner));

        player.PlayAction(controller.Owner, [targets[0]], "ACTION_LONG", false, 1, 0);
        player.PlayAction(controller.Owner, [targets[2]], "ACTION_SHORT", false, 1, 0, killAllPreviousActions: true);
        player.PlayAction(controller.Owner, [targets[1]], "ACTION_SHORT", false, 1, 100, onlyIfNothingIsPlaying: true);
        host.RunSeconds(2.1);
        Assert.Equal(["b", "a", "c", "b"], SingletonManager.Get<Rings>());
    }

    /// <summary>It never leaps, whether the repeats come before its moves, between them, or hold both.</summary>
    [Theory]
    [InlineData(0.1f, 0.3f, "a")]
    [InlineData(0.62f, 0.05f, "a")]
    [InlineData(0.1f, 0.85f, "abc")]
    public void Whoever_runs_to_each_target_in_turn_comes_home_again(float from, float repeated, string expected)
    {
        string Go(string to) => $$"""{"CurveIndex":"1","TransformDest":"1","PositionTo":"{{to}}"}""";
        (targets[0].Node.Position, targets[1].Node.Position, targets[2].Node.Position) = (new(4, 0, 4), new(8, 0, 0), new(-6, 0, 2));
        Action("ACTION_X", 1000, (AEEffectRepeater.Name, from, repeated, "{\"AllTargets\":\"true\"}"),
            (nameof(AEEffectTransform), 0.5f, 0.1f, Go("Target")), (nameof(AEEffectTransform), 0.7f, 0.2f, Go("InitPos")));
        ActionsManager.SharedInstance.PlayAction(controller.Owner, targets, "ACTION_X", false, 1, 0);
        var (met, at) = ("", Vector3.Zero);
        for (var frame = 0; frame < 200; frame++)
        {
            host.RunFrame(1 / 60.0);
            Assert.InRange(Vector3.Distance(at, controller.Node.Position), 0, 2);
            at = controller.Node.Position;
            foreach (var target in targets)
                if (Vector3.Distance(at, target.Node.Position) < 0.1f && !met.EndsWith(target.Name, StringComparison.Ordinal)) met += target.Name;
        }
        Assert.Equal(expected, met);
        Assert.Equal(0, at.Length(), 0.1f);
    }

    [Fact]
    public void A_lasting_effect_ends_with_its_time_and_begins_anew_in_each_repeat()
    {
        Action("ACTION_X", 1000, ("Lamp", 0.2f, 0.2f, "{}"), (AEEffectRepeater.Name, 0.1f, 0.5f, "{\"Repeats\":1,\"RepeatLPos\":0.1,\"RepeatRPos\":0.6}"));
        Assert.Equal("onoffonoff", Play("ACTION_X", 1, 1 / 30.0));
    }
}
