using Stonewake.Engine.Audio.Synthesis;

namespace Stonewake.Engine.Audio.Voices;

/// <summary>The handful of values that make one creature sound like itself.</summary>
public sealed class CreatureVoice
{
    public string Says { get; private set; } = "ua";
    public float Pitch { get; private set; } = 300;

    /// <summary>0 fits into a teacup, 1 fills a barn.</summary>
    public float Size { get; private set; } = 0.4f;
    public float Rasp { get; private set; }
    public float Breath { get; private set; } = 0.1f;
    public float Flutter { get; private set; }

    /// <summary>The melody of the call, in semitones.</summary>
    public Slide Tune { get; private set; } = new("0>2>-2");

    /// <summary>What rings along when the creature speaks: its copper lid, its pebbles, its bell.</summary>
    public Recipe Matter { get; } = new("matter", "creatures", 0);

    public void Set(string word, string value)
    {
        switch (word)
        {
            case "says": Says = value; break;
            case "pitch": Pitch = Slide.Number(value); break;
            case "size": Size = Slide.Number(value); break;
            case "rasp": Rasp = Slide.Number(value); break;
            case "breath": Breath = Slide.Number(value); break;
            case "flutter": Flutter = Slide.Number(value); break;
            case "tune": Tune = new Slide(value); break;
            case "matter":
                var (material, gain, ratio) = value.Split(',') is var v && v.Length > 2 ? (v[0], v[1], v[2]) : (v[0], v[1], "2");
                Matter.Layers.Add(new Layer([material, "x" + ratio, "decay", "420", "gain", gain, "hard", "0.6"]));
                break;
            default: throw new FormatException($"unknown word '{word}'");
        }
    }
}

/// <summary>How every creature changes its call when it attacks, is hurt or nods off.</summary>
public sealed class Mood
{
    public float Pitch { get; private set; }
    public float Speed { get; private set; } = 1;
    public int Take { get; private set; } = 9;
    public float Rasp { get; private set; }
    public float Breath { get; private set; }
    public float Loud { get; private set; }
    public Slide Tune { get; private set; } = new("0");

    public void Set(string word, string value)
    {
        switch (word)
        {
            case "pitch": Pitch = Slide.Number(value); break;
            case "speed": Speed = Slide.Number(value); break;
            case "take": Take = (int)Slide.Number(value); break;
            case "rasp": Rasp = Slide.Number(value); break;
            case "breath": Breath = Slide.Number(value); break;
            case "loud": Loud = Slide.Number(value); break;
            case "tune": Tune = new Slide(value); break;
            default: throw new FormatException($"unknown word '{word}'");
        }
    }
}
