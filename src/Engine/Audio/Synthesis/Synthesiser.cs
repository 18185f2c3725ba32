namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>
/// Renders recipes. Allocates nothing after it was created.
/// One synthesiser serves one thread; make one for each.
/// </summary>
public sealed class Synthesiser
{
    private readonly LayerPlayer player = new();
    private readonly Chorus chorus = new();
    private readonly Room room = new();
    private readonly Bus bus = new(8 * Wave.Rate);

    /// <summary>Renders a finished sound at its level. Nobody strikes twice in quite the same way.</summary>
    public Sound Render(Recipe recipe, int take = 0)
    {
        var dice = new Dice(Dice.Seed(take == 0 ? recipe.Name : recipe.Name + take));
        var strike = new Strike(0, 440, float.MaxValue, 1, 1, 0, recipe.Room);
        if (take > 0) strike = strike with { Hertz = 440 * Wave.Semitones(0.7f * dice.Signed()), Velocity = 0.9f + 0.1f * dice.Signed() };
        Play(recipe, strike, ref dice, Begin());
        return Finish(recipe, recipe.Level);
    }

    /// <summary>An empty bus for a sound that does not come from a recipe alone. "Finish" ends it.</summary>
    public Bus Begin()
    {
        bus.Clear();
        return bus;
    }

    /// <summary>Adds one note of an instrument to a bus.</summary>
    public void Play(Recipe recipe, in Strike note, ref Dice dice, Bus to)
    {
        foreach (var layer in recipe.Layers)
        {
            var at = layer.At;
            for (var n = 0; n < layer.Strikes; n++, at += layer.Step)
            {
                var strike = note with
                {
                    Start = note.Start + Wave.Samples(at + layer.Step * layer.Loose * (0.5f + 0.5f * dice.Signed())),
                    Hertz = note.Hertz * Wave.Semitones(layer.Notes[n % layer.Notes.Length] + layer.Scatter * dice.Signed()),
                    Gain = note.Gain * Wave.Gain(layer.Gain + layer.Fade * n),
                    Pan = Math.Clamp(note.Pan + (n % 2 == 0 ? layer.Pan : -layer.Pan), -1, 1),
                };
                if (layer.Detune > 0)
                {
                    var apart = Wave.Semitones(layer.Detune / 100);
                    player.Play(layer, strike with { Hertz = strike.Hertz / apart, Gain = strike.Gain * 0.7f, Pan = Math.Max(-1, strike.Pan - 0.6f) },
                        ref dice, to);
                    player.Play(layer, strike with { Hertz = strike.Hertz * apart, Gain = strike.Gain * 0.7f, Pan = Math.Min(1, strike.Pan + 0.6f) },
                        ref dice, to);
                }
                else player.Play(layer, strike, ref dice, to);
            }
        }
    }

    /// <summary>Adds the effects of the whole sound, cuts the silence off its end and brings it to its loudness.</summary>
    public Sound Finish(Recipe recipe, float loudness)
    {
        if (recipe.Room > 0 || recipe.Echo.Again > 0) bus.Reach(bus.End + (int)(1.2f * Wave.Rate));
        var left = bus.Left.AsSpan(0, bus.End);
        var right = bus.Right.AsSpan(0, bus.End);
        if (recipe.Chorus > 0) chorus.Run(left, right, recipe.Chorus);
        if (recipe.Echo.Again > 0) Echo.Run(left, right, recipe.Echo.Milliseconds, recipe.Echo.Again);
        if (recipe.Room > 0) room.Run(bus.RoomLeft.AsSpan(0, bus.End), bus.RoomRight.AsSpan(0, bus.End), left, right, 1.2f);
        Offset.Remove(left, right);

        var peak = 1e-6f;
        for (var i = 0; i < left.Length; i++) peak = MathF.Max(peak, MathF.Max(MathF.Abs(left[i]), MathF.Abs(right[i])));
        var length = left.Length;
        var least = peak * Wave.Gain(recipe.End);
        while (length > 1 && MathF.Max(MathF.Abs(left[length - 1]), MathF.Abs(right[length - 1])) < least) length--;

        var gain = Wave.Gain(loudness - Loudness.OfSound(left, right));
        var fade = Math.Min(length / 4, Wave.Samples(40));
        for (var i = 0; i < length; i++)
        {
            var level = gain * MathF.Min(1, (length - i) / (float)fade);
            left[i] = Wave.Limit(left[i] * level);
            right[i] = Wave.Limit(right[i] * level);
        }
        return new(left[..length], right[..length]);
    }
}
