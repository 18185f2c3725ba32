/*
 * Renders a note block by block: Begin readies the source and clears the filters, then Fill makes
 * raw samples, Shape drives and filters them, and the bus adds them under a loudness ramp. Pitch,
 * envelope and cutoffs are worked out once per block. Buffer, string, modes, oscillator and
 * filters are shared by all notes, so one player can play only one note at a time.
 */
namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>One note of one layer. Start in samples, the time for which it is held in ms.</summary>
public readonly record struct Strike(int Start, float Hertz, float Held, float Velocity, float Gain, float Pan, float Room);

/// <summary>Plays single notes of layers onto a bus.</summary>
public sealed class LayerPlayer
{
    private readonly float[] buffer = new float[Wave.Block];
    private readonly PluckedString plucked = new();
    private Oscillator oscillator;
    private Modes modes;
    private Filter low, high, band;

    /// <summary>
    /// The dice come by reference so that their state moves on; a copy would give the next note the
    /// same noise.
    /// </summary>
    public void Play(Layer layer, in Strike strike, ref Dice dice, Bus bus)
    {
        var length = layer.Sounding(strike.Held);
        // A note that runs past the bus is cut there; one that starts beyond it never enters the
        // loop.
        var end = Math.Min(strike.Start + Wave.Samples(length), bus.Length);
        var gain = strike.Gain * strike.Velocity;
        // Equal power: pan 0 gives both sides 0.71, pan -1 gives all to the left. Pan must stay
        // within -1 to 1, or the root is not a number.
        var toLeft = gain * MathF.Sqrt(0.5f - 0.5f * strike.Pan);
        var toRight = gain * MathF.Sqrt(0.5f + 0.5f * strike.Pan);
        Begin(layer, strike, ref dice);

        var from = layer.Envelope(0, strike.Held);
        for (var place = strike.Start; place < end; place += Wave.Block)
        {
            var samples = buffer.AsSpan();
            var time = (place - strike.Start) * 1000f / Wave.Rate;
            Fill(samples, layer, strike, time, ref dice);
            Shape(samples, layer, strike, time);

            var to = layer.Envelope(time + Wave.Block * 1000f / Wave.Rate, strike.Held);
            if (layer.Tremolo.Depth > 0) to *= 1 - layer.Tremolo.Depth * (0.5f + 0.5f * Wave.Sine(time / 1000 * layer.Tremolo.Rate));
            // The last block always ramps to silence, also where the bus cuts the note short, so
            // that it does not end with a click.
            if (place + Wave.Block >= end) to = 0;
            bus.Add(place, samples[..Math.Min(Wave.Block, end - place)], from, to, toLeft, toRight, strike.Room);
            from = to;
        }
    }

    private void Begin(Layer layer, in Strike strike, ref Dice dice)
    {
        // Otherwise the state of the previous note would ring on into this one.
        low = high = band = default;
        var hertz = Hertz(layer, strike, 0);
        switch (layer.Source)
        {
            case Source.Struck:
                modes.Strike(layer.Material, hertz, layer.Hard * (0.6f + 0.4f * strike.Velocity));
                modes.Tune(layer.Material, hertz, layer.Decay);
                break;
            case Source.Pluck:
                plucked.Pluck(hertz, layer.Decay, layer.Hard * (0.5f + 0.5f * strike.Velocity), ref dice);
                break;
            default:
                // Many detuned waves that start together would begin with a bang.
                oscillator = new Oscillator(layer.Detune > 0 ? 0.499f * (1 + dice.Signed()) : 0);
                break;
        }
    }

    private static float Hertz(Layer layer, in Strike strike, float time)
    {
        // A relative pitch multiplies the note: "x2" at 440 Hz gives 880. An absolute one is meant
        // for a note of 440 Hz and moves along with others: "200" struck at 880 Hz gives 400.
        var hertz = layer.Pitch.At(time, layer.Length) * (layer.Pitch.Relative ? strike.Hertz : strike.Hertz / 440);
        if (layer.Vibrato.Depth <= 0) return hertz;
        // The sway grows over the first 400 ms: a quarter of its depth at 100 ms, none at the
        // start.
        return hertz * Wave.Semitones(layer.Vibrato.Depth * MathF.Min(1, time / 400) * Wave.Sine(time / 1000 * layer.Vibrato.Rate));
    }

    private void Fill(Span<float> samples, Layer layer, in Strike strike, float time, ref Dice dice)
    {
        switch (layer.Source)
        {
            case Source.Noise:
                for (var i = 0; i < samples.Length; i++) samples[i] = dice.Signed() * 0.6f;
                break;
            case Source.Pluck:
                plucked.Run(samples);
                break;
            case Source.Struck:
                // Begin has tuned the modes already, so only a moving pitch needs it again.
                if (layer.Pitch.Moves || layer.Vibrato.Depth > 0) modes.Tune(layer.Material, Hertz(layer, strike, time), layer.Decay);
                modes.Run(samples);
                break;
            default:
                var index = layer.Source == Source.Fm ? layer.Index.At(time, layer.Length) * (0.4f + 0.6f * strike.Velocity) : 0;
                oscillator.Run(samples, layer.Source, Hertz(layer, strike, time), layer.Ratio, index);
                break;
        }
    }

    private void Shape(Span<float> samples, Layer layer, in Strike strike, float time)
    {
        if (layer.Drive > 0)
        {
            var push = 1 + layer.Drive * 8;
            // Scales back so that a sample of 1 comes out as 1 again, while quieter ones end up
            // louder.
            var back = 1 / Wave.Saturate(push);
            for (var i = 0; i < samples.Length; i++) samples[i] = Wave.Saturate(samples[i] * push) * back;
        }
        // The filters come after the drive, so they also shape the overtones it adds.
        Run(ref band, FilterKind.Band, layer.Band, samples, layer, strike, time);
        Run(ref high, FilterKind.High, layer.High, samples, layer, strike, time);
        Run(ref low, FilterKind.Low, layer.Low, samples, layer, strike, time);
    }

    private static void Run(ref Filter filter, FilterKind kind, Slide cutoff, Span<float> samples, Layer layer, in Strike strike, float time)
    {
        if (cutoff.Missing) return;
        // The first block must tune, as Begin has emptied the filters; later ones only if the
        // cutoff moves.
        if (time == 0 || cutoff.Moves)
        {
            // Unlike a pitch, an absolute cutoff stays the same for every note: "800" is 800 Hz,
            // while "x3" at 200 Hz is 600.
            var hertz = cutoff.At(time, layer.Length) * (cutoff.Relative ? strike.Hertz : 1);
            // Who plays softly also plays darker.
            filter.Tune(kind, kind == FilterKind.Low ? hertz * (0.5f + 0.5f * strike.Velocity) : hertz, layer.Q);
        }
        filter.Run(samples);
    }
}
