using Stonewake.Engine.Audio;
using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Tests.Audio;

public sealed class MixerTests
{
    private readonly HeadlessHost host = new();
    private readonly SoundMixer mixer;

    public MixerTests()
    {
        mixer = host.World.Service<SoundMixer>();
        mixer.Group("Master").Trim = 0;
    }

    private static SoundSource Source(int samples, short value = 3277, bool loops = false)
    {
        var source = new SceneObject("source").Add<SoundSource>();
        source.Clip = new SoundClip(Enumerable.Repeat(value, samples * 2).ToArray());
        source.IsLooping = loops;
        return source;
    }

    /// <summary>The left side of what comes next.</summary>
    private float[] Listen(int samples)
    {
        mixer.IsHeard = true;
        var output = new float[samples * 2];
        mixer.Mix(output);
        return [.. output.Where((_, i) => i % 2 == 0)];
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Sources_run_alike_with_and_without_a_device(bool heard)
    {
        mixer.IsHeard = heard;
        var (once, looping, late, slow) = (Source(4800), Source(1000, loops: true), Source(4800), Source(4800));
        slow.Pitch = 0.5f;
        once.Play();
        looping.Play();
        late.Play(delay: 0.05);
        slow.Play();
        Run(3600);
        Assert.Equal((3600, 600, 1200, 1800), (once.Position, looping.Position, late.Position, slow.Position));
        late.Pause();
        Run(2400);
        Assert.Equal((false, true, false, true), (once.IsPlaying, looping.IsPlaying, late.IsPlaying, slow.IsPlaying));
        Assert.Equal(1200, late.Position);

        void Run(int samples)
        {
            if (heard) Listen(samples);
            else host.RunFrame(samples / 48000.0);
        }
    }

    [Fact]
    public void A_follower_begins_on_the_very_sample_at_which_its_leader_ends()
    {
        var (leader, follower) = (Source(1000, 3277, loops: true), Source(5000, -3277));
        leader.Play();
        Listen(700);
        follower.PlayAfter(leader, 1000 / 48000.0);
        Assert.Equal(0, follower.Position);
        var heard = Listen(700);
        // What is heard comes a little later: the mixer looks ahead.
        var turn = 300 + Limiter.Delay;
        Assert.True(heard[turn - 2] > 0 && heard[turn] < -0.09f && heard[699] < -0.09f, string.Join(' ', heard[(turn - 4)..(turn + 4)]));
        Assert.Equal(400, follower.Position);
    }

    [Fact]
    public void Layers_join_in_step_and_nothing_clicks()
    {
        var (first, second) = (Source(48000, 8000, loops: true), Source(48000, 8000, loops: true));
        first.Play();
        Listen(12345);
        second.PlayInStepWith(first);
        var joined = Listen(1000);
        Assert.Equal(first.Position, second.Position);
        first.Stop();
        var left = Listen(1000);
        var steps = joined.Concat(left).Zip(joined.Concat(left).Skip(1), static (a, b) => Math.Abs(a - b));
        Assert.True(steps.Max() < 0.002f, $"{steps.Max()}");
        Assert.Equal(joined[0], left[^1], 0.002f);
    }

    [Fact]
    public void Groups_fade_with_those_around_them_and_the_sum_never_overflows()
    {
        var inner = Source(48000, 16384);
        inner.Group = "Master/SFXMaster/SFX/UI";
        inner.Play();
        Assert.Equal(0.5f, Listen(600)[^1], 0.01f);
        Assert.True(mixer.SetFader("SFXVolume", -20));
        Assert.Equal(0.05f, Listen(600)[^1], 0.01f);
        mixer.SetFader("SFXVolume", MixerGroup.Least);
        Assert.Equal(0, Listen(600)[^1]);
        Assert.False(mixer.SetFader("Nobody", 0));

        for (var i = 0; i < 8; i++) Source(48000, short.MaxValue).Play();
        Assert.InRange(Listen(2000).Max(), 0.7f, 0.7501f);
    }
}
