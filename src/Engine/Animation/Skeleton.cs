using System.Numerics;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Animation;

public sealed record Bone(string Name, int Parent, Vector3 Offset, Vector3 Position);

/// <summary>A leg that can bend, so that its foot can stay where it stands.</summary>
public sealed record Leg(int Hip, int Knee, int Foot);

/// <summary>
/// Bones of a body plan. At rest no bone is turned, so a bone is only a pivot: its offset from its parent.
/// Bones ending in "_l" get a mirrored "_r" twin. x is the creature's left, y up, z forward.
/// </summary>
public sealed class Skeleton
{
    private static readonly RecipeWords Words = new("at", "");

    private readonly List<Bone> bones = [];
    private readonly List<Leg> legs = [];
    private readonly Dictionary<string, int> indexByName = new(StringComparer.Ordinal);

    public IReadOnlyList<Bone> Bones => bones;
    public IReadOnlyList<Leg> Legs => legs;

    /// <param name="changes">Lines of a recipe that move bones of the plan or add some.</param>
    public static Skeleton Read(string plan, string file, IEnumerable<RecipeLine> changes)
    {
        var skeleton = new Skeleton();
        var offsets = new Dictionary<string, RecipeLine>(StringComparer.Ordinal);
        foreach (var change in changes) offsets[change.Name] = change;
        var lines = RecipeLine.ReadAll(plan, Words, file);
        var knees = lines.Where(line => line.Kind == "knee").ToDictionary(line => line.Names[1]);
        foreach (var line in lines.Where(line => line.Kind == "bone"))          // bone <name> <parent> at x y z
        {
            var offset = (offsets.Remove(line.Name, out var change) ? change : line).Vector("at", Vector3.Zero);
            if (knees.TryGetValue(line.Name, out var knee))                     // knee <name> <foot> at x y z
            {
                var half = offset / 2 + knee.Vector("at", Vector3.Zero);
                skeleton.Add(knee.Name, line.Names[1], half);
                skeleton.Add(line.Name, knee.Name, offset - half);
                skeleton.AddLegs(line.Names[1], knee.Name, line.Name);
            }
            else skeleton.Add(line.Name, line.Names[1], offset);
        }
        foreach (var extra in offsets.Values) skeleton.Add(extra.Name, extra.Names[1], extra.Vector("at", Vector3.Zero));
        return skeleton;
    }

    public int Index(string name) =>
        indexByName.TryGetValue(name, out var index) ? index : throw new FormatException($"there is no bone '{name}'");

    public int MirrorOf(int bone) => indexByName.GetValueOrDefault(MirrorName(bones[bone].Name), bone);

    public static string MirrorName(string name) => name.EndsWith("_l", StringComparison.Ordinal) ? name[..^2] + "_r" : name;

    /// <summary>A chain from a hip straight to its foot passes through the knee.</summary>
    public int[] ThroughKnees(IReadOnlyList<int> chain)
    {
        var result = new List<int>();
        foreach (var bone in chain)
        {
            if (result.Count > 0 && legs.Find(leg => leg.Foot == bone && leg.Hip == result[^1]) is { } leg) result.Add(leg.Knee);
            result.Add(bone);
        }
        return result.ToArray();
    }

    private void AddLegs(string hip, string knee, string foot)
    {
        legs.Add(new Leg(Index(hip), Index(knee), Index(foot)));
        if (MirrorName(foot) != foot) legs.Add(new Leg(Index(MirrorName(hip)), Index(MirrorName(knee)), Index(MirrorName(foot))));
    }

    private void Add(string name, string parent, Vector3 offset)
    {
        AddOne(name, parent, offset);
        if (MirrorName(name) != name) AddOne(MirrorName(name), MirrorName(parent), offset * new Vector3(-1, 1, 1));
    }

    private void AddOne(string name, string parentName, Vector3 offset)
    {
        var parent = parentName == "-" ? -1 : Index(parentName);
        indexByName[name] = bones.Count;
        bones.Add(new Bone(name, parent, offset, offset + (parent < 0 ? Vector3.Zero : bones[parent].Position)));
    }
}
