using Stonewake.Engine.Audio.Synthesis;

namespace Stonewake.Engine.Audio.Voices;

/// <summary>What makes vowels of a buzz: three resonances that glide from letter to letter. Small creatures have small mouths, which ring higher.</summary>
public struct Mouth(float size)
{
    private readonly float scale = 1.75f - 1.05f * size;
    private float firstHertz, secondHertz, thirdHertz, voice, air;
    private Filter first, second, third, hiss, body;

    /// <summary>Moves on towards a letter; called once per block. "Spoken" is the share of the letter that is over.</summary>
    public void Move(in Letter letter, float spoken, float pace, float hertz)
    {
        if (firstHertz == 0)
        {
            (firstHertz, secondHertz, thirdHertz) = (letter.First, letter.Second, letter.Third);
            body.Tune(FilterKind.Low, hertz * 1.5f, 0.7f);
        }
        firstHertz += (letter.First - firstHertz) * pace;
        secondHertz += (letter.Second - secondHertz) * pace;
        thirdHertz += (letter.Third - thirdHertz) * pace;
        voice += (letter.Voice - voice) * 0.16f;

        // A stop keeps the mouth shut and then lets the air burst out.
        var blown = letter.Stop && spoken < 0.6f ? 0 : letter.Air;
        air += (blown - air) * (blown > air ? 0.75f : 0.19f);

        first.Tune(FilterKind.Band, MathF.Max(firstHertz * scale, hertz), 5);
        second.Tune(FilterKind.Band, MathF.Max(secondHertz * scale, hertz * 1.5f), 8);
        third.Tune(FilterKind.Band, thirdHertz * scale, 9);
        hiss.Tune(FilterKind.Band, letter.AirHertz * (0.6f + 0.4f * scale), 1.2f);
    }

    public float Next(float throat, float noise)
    {
        var x = throat * voice;
        return first.Next(x) * 1.1f + second.Next(x) * 0.9f + third.Next(x) * 0.6f + body.Next(x) * 0.25f + hiss.Next(noise) * air * 0.5f;
    }
}
