using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>A sound or an instrument: a name, effects for the whole, and a few layers.</summary>
public sealed class Recipe(string name, string group, float level, float room = 0)
{
    public string Name { get; } = name;
    public string Group { get; } = group;

    /// <summary>Loudness that the finished sound is brought to, in dB.</summary>
    public float Level { get; private set; } = level;
    public float Room { get; private set; } = room;

    /// <summary>Where its last echo is cut off, in dB below its loudest moment. In a fight nobody hears it, and the next sound needs the channel.</summary>
    public float End => Group is "battle" or "creatures" ? -30 : -48;
    public float Chorus { get; private set; }
    public (float Milliseconds, float Again) Echo { get; private set; }

    /// <summary>How often it is rendered, each time a little different.</summary>
    public int Takes { get; private set; } = 1;
    public List<Layer> Layers { get; } = [];

    /// <summary>How long it sounds, without the answer of the room.</summary>
    public float Milliseconds => Layers.Max(static layer => layer.At + layer.Step * (layer.Strikes - 1) + layer.Length);

    public void Set(string word, string value)
    {
        switch (word)
        {
            case "loud": Level += Slide.Number(value); break;
            case "room": Room = Slide.Number(value); break;
            case "chorus": Chorus = Slide.Number(value); break;
            case "takes": Takes = (int)Slide.Number(value); break;
            case "echo": Echo = Layer.Pair(value); break;
            default: throw new FormatException($"unknown word '{word}'");
        }
    }
}

/// <summary>
/// A text of recipes. A line that begins at the margin starts a sound, indented lines are its layers,
/// and "group name level" sets group and loudness of the sounds below it.
/// </summary>
public static class RecipeReader
{
    public static Dictionary<string, Recipe> Read(string text, string file)
    {
        var all = new Dictionary<string, Recipe>();
        var (group, level) = ("main", -20f);
        Recipe? recipe = null;
        foreach (var line in IndentedLine.ReadAll(text, file))
            line.Read(words =>
            {
                if (line.IsIndented) (recipe ?? throw new FormatException("a layer without a sound")).Layers.Add(new Layer(words));
                else if (words[0] == "group") (group, level) = (words[1], Slide.Number(words[2]));
                else
                {
                    all.Add(words[0], recipe = new Recipe(words[0], group, level));
                    IndentedLine.Pairs(words.AsSpan(1), recipe.Set);
                }
            });
        return all;
    }
}
