using Stonewake.Engine.Audio.Synthesis;

namespace Stonewake.Engine.Audio.Voices;

/// <summary>Speaks the call of a creature in one of its moods.</summary>
public sealed class VoicePlayer(Synthesiser synthesiser)
{
    private const float Loudness = -19;
    private const int Closing = 140;

    private readonly Recipe air = new("call", "creatures", Loudness, room: 0.12f);
    private readonly float[] buffer = new float[Wave.Block];

    public Sound Render(CreatureVoice voice, Mood mood, uint seed)
    {
        var bus = synthesiser.Begin();
        var dice = new Dice(seed);
        var throat = new Throat(Math.Clamp(voice.Rasp + mood.Rasp, 0, 0.9f), Math.Clamp(voice.Breath + mood.Breath, 0, 1));
        var mouth = new Mouth(voice.Size);

        var stretch = Stretch(voice, mood);
        var says = Take(voice.Says, mood.Take);
        var whole = Milliseconds(voice, mood);

        var end = Wave.Samples(whole + Closing);
        var letter = Letter.Of('-');
        var (next, begun, until, wobble) = (0, 0f, 0f, 0f);
        for (var place = 0; place < end; place += Wave.Block)
        {
            var time = place * 1000f / Wave.Rate;
            wobble += (dice.Signed() * (0.25f + voice.Rasp) - wobble) * 0.22f;
            var hertz = voice.Pitch * Wave.Semitones(mood.Pitch + voice.Tune.At(time, whole) + mood.Tune.At(time, whole)
                + voice.Flutter * Wave.Sine(time * 0.011f) + wobble);

            while (time >= until && next < says.Length)
            {
                if (next == 0 || says[next - 1] == '-')
                    synthesiser.Play(voice.Matter, new Strike(place, hertz, float.MaxValue, 0.9f, 0.25f, 0, air.Room), ref dice, bus);
                letter = Letter.Of(says[next++]);
                (begun, until) = (until, until + letter.Milliseconds * stretch);
            }
            // Nothing left to say: the last letter dies away.
            if (time >= until) letter = letter with { Voice = letter.Voice * 0.93f, Air = 0 };
            mouth.Move(letter, (time - begun) / (until - begun), 0.09f / stretch, hertz);

            var samples = buffer.AsSpan(0, Math.Min(Wave.Block, end - place));
            for (var i = 0; i < samples.Length; i++)
            {
                var noise = dice.Signed();
                samples[i] = mouth.Next(throat.Next(hertz / Wave.Rate, noise), noise);
            }
            bus.Add(place, samples, Fading(end - place), Fading(end - place - samples.Length), 0.7f, 0.7f, air.Room);
        }
        return synthesiser.Finish(air, air.Level + mood.Loud);
    }

    /// <summary>Big creatures take their time.</summary>
    private static float Stretch(CreatureVoice voice, Mood mood) => (0.75f + 0.55f * voice.Size) / mood.Speed;

    public static float Milliseconds(CreatureVoice voice, Mood mood)
    {
        var whole = 0f;
        foreach (var c in Take(voice.Says, mood.Take)) whole += Letter.Of(c).Milliseconds * Stretch(voice, mood);
        return whole;
    }

    private static float Fading(int left) => MathF.Min(1, left / (float)Wave.Samples(Closing));

    /// <summary>The first syllables of a call.</summary>
    private static ReadOnlySpan<char> Take(string says, int syllables)
    {
        for (var i = 0; i < says.Length; i++)
            if (says[i] == '-' && --syllables == 0) return says.AsSpan(0, i);
        return says;
    }
}
