/*
 * Measures the mixer with thirteen looping sources, and how long clips take to be rendered. Mix
 * reports the middle round, as Figure.Milliseconds does, while Render keeps the best of its own
 * rounds, since each needs a fresh store whose making must stay outside the time.
 */
using System.Diagnostics;
using Stonewake.Engine;
using Stonewake.Engine.Audio;

namespace Stonewake.Benchmarks;

internal static class SoundFigures
{
    public static IEnumerable<Figure> All =>
    [
        new("mixing 8 sounds and 5 layers of music for a second", "ms", Mix),
        new("rendering an interface sound", "ms", () => Render("Audio/Sounds/UIFXs/popup_open", 20)),
        new("rendering a call of a creature", "ms", () => Render("Audio/Sounds/Voices/EmberBadger2/hurt", 20)),
        new("rendering the battle music, 4 mixes of 70 seconds", "ms", () => Render("Audio/Music/battle/start", 1)),
    ];

    private static double Mix()
    {
        var host = new HeadlessHost();
        var mixer = host.World.Service<SoundMixer>();
        mixer.IsHeard = true;
        for (var i = 0; i < 13; i++)
        {
            // The first eight are the sounds, at a pitch of 1.03, so that they can't be copied
            // sample by sample; the other five are the music at its own pitch. Looping keeps all
            // of them playing through every round.
            var source = new SceneObject("source").Add<SoundSource>();
            (source.Clip, source.IsLooping, source.Pitch) = (new SoundClip([.. Enumerable.Range(0, 96_000).Select(static n => (short)(n % 997))]),
                true, i < 8 ? 1.03f : 1);
            source.Play();
        }
        // One second in two channels: two values for each step of the rate.
        var second = new float[2 * SoundMixer.Rate];
        return Figure.Milliseconds(5, () => mixer.Mix(second));
    }

    /// <summary>From the wish to the sound, as a fresh store gives it each time; without the first time, which compiles.</summary>
    private static double Render(string path, int times)
    {
        var best = double.MaxValue;
        // Runs once more than asked: with 20 there are 21 rounds, and round 0 isn't counted. With
        // no times at all, the result would stay at double.MaxValue.
        for (var i = 0; i <= times; i++)
        {
            var store = new AssetStore(AssetFolder.Find(), new EngineLog());
            var clip = store.Load<SoundClip>(path)!;
            var start = Stopwatch.GetTimestamp();
            // Waits for the rendering to end; loading the clip is done before the watch starts.
            clip.Prepare().Wait();
            if (i > 0) best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }
}
