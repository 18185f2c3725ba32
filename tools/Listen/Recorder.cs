using Stonewake.Engine.Audio;

namespace Stonewake.Listen;

/// <summary>Writes down what the mixer makes of each frame, and waits for sounds that are not rendered yet.</summary>
internal sealed class Recorder : Component
{
    private readonly float[] frame = new float[2 * SoundMixer.Rate];

    public List<short> Samples { get; } = [];
    public double Seconds => Samples.Count / 2.0 / SoundMixer.Rate;

    /// <summary>Listens from now on, wherever the game goes.</summary>
    public static Recorder Begin(World world)
    {
        world.Service<SoundMixer>().IsHeard = true;
        var recorder = new SceneObject("Recorder").Add<Recorder>();
        world.Scenes.Keep(recorder.Owner);
        return recorder;
    }

    protected override void OnFrame()
    {
        foreach (var source in ObjectSearch.FindAll<SoundSource>())
            if (source.IsPlaying && source.Clip != null) source.Clip.Prepare().Wait();
        var heard = frame.AsSpan(0, 2 * Math.Min(SoundMixer.Rate, (int)(World.Current.Clock.RealDelta * SoundMixer.Rate)));
        World.Current.Service<SoundMixer>().Mix(heard);
        foreach (var sample in heard) Samples.Add((short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }
}
