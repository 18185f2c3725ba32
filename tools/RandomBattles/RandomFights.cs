using System.Numerics;
using Stonewake.Engine;

namespace Stonewake.RandomBattles;

/// <summary>Battles between anybody whom the content has, in all modes. Each has a seed of its own, the next number, and goes alike each time.</summary>
public sealed class RandomFights(int seed) : IDisposable
{
    /// <summary>One battle in so many is fought twice.</summary>
    private const int RareRepeat = 10;

    private Ground? ground;

    /// <param name="How">It was played; empty for the plainest way.</param>
    /// <param name="Problem">Empty for a battle as it should be.</param>
    public sealed record Fight(int Seed, eKind Kind, string Who, string How, bool Victory, int Turns, string Problem);

    public Fight Next()
    {
        var (fight, course) = Play();
        if (fight.Problem.Length == 0 && seed % RareRepeat == 0) fight = fight with { Problem = course.Difference(Play().Course) };
        seed++;
        return fight;
    }

    public void Dispose() => Leave();

    private (Fight Fight, Course Course) Play()
    {
        // Neighbouring seeds begin with similar numbers.
        var random = new Random((int)BitOperations.Crc32C(0, (uint)seed));
        var terms = Terms.Draw(random);
        // Stalls make the clock count in parts that don't add up without rounding. Such a battle has a clock of its own, or no other would go alike.
        if (terms.HasStalls) Leave();
        var (place, world) = (ground ??= new Ground(), ground.Host.World);
        place.Messages.Clear();
        world.Random.Seed(random.Next());
        world.Service<UniformRandom>().Seed(random.Next());
        RandomMD5.getInstanceWithSeed(random.Next());
        var encounter = place.Encounters.Next(random);
        var bout = new Bout(place.Host, terms.HasStage ? place.Stage : null, terms, random);
        try { bout.Play(encounter); }
        catch (Exception error) { place.Messages.Add(error.ToString()); }
        if (terms.HasStalls) Leave();
        return (new Fight(seed, encounter.Kind, encounter.Who, terms.ToString(), bout.IsVictory, bout.Turns,
            string.Join(" ## ", bout.Faults.Concat(place.Messages).Distinct().Take(5))), bout.Course);
    }

    private void Leave()
    {
        ground?.Dispose();
        ground = null;
    }
}
