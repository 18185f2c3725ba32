/*
 * Builds clips for one skeleton out of one or more texts. Read may run several times, common text
 * first, because a later text extends the clips already held and replaces the channels it
 * restates. Finish comes last: it folds the "rest" clip into the others and hands them out.
 */
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Animation;

/// <summary>
/// Reads clips from text: "clip name length [loop]", then lines "bone channel curve [step s] [alternate] [single]".
/// A star in the bone's name takes a whole chain. Later texts add to what earlier ones say.
/// </summary>
public sealed class BoneClipReader(Skeleton skeleton)
{
    private static readonly RecipeWords Words = new("", "");
    private static readonly string[] ChannelNames =
        ["move.x", "move.y", "move.z", "turn.x", "turn.y", "turn.z", "size.x", "size.y", "size.z", "squash", "plant"];

    private readonly Dictionary<string, BoneClip> clips = new(StringComparer.Ordinal);

    public void Read(string text, string file)
    {
        BoneClip? clip = null;
        // Bone and channel pairs already written since the latest clip line; Put uses it to tell a
        // first mention from a further one.
        var restated = new HashSet<(int, BoneChannel)>();
        foreach (var line in RecipeLine.ReadAll(text, Words, file))
        {
            if (line.Kind == "clip")
            {
                if (!clips.TryGetValue(line.Name, out clip)) clips[line.Name] = clip = new BoneClip(skeleton) { Name = line.Name };
                if (line.Names.Length > 1) clip.Length = line.Parse(line.Names[1]);
                // A later text can turn looping on but not off.
                clip.Loops |= line.Names.Contains("loop");
                restated.Clear();
            }
            else if (clip is null) throw line.Error("a track before the first clip");
            else AddTrack(clip, line, restated);
        }
    }

    public List<Clip> Finish()
    {
        // A plan's "rest" is the way it holds itself in all clips.
        if (clips.Remove("rest", out var rest))
            foreach (var clip in clips.Values) clip.AddAll(rest);
        return clips.Values.ToList<Clip>();
    }

    private void AddTrack(BoneClip clip, RecipeLine line, HashSet<(int, BoneChannel)> restated)
    {
        var words = line.Names;
        // An unknown name gives index -1, which the cast keeps and the next line catches.
        var channel = (BoneChannel)Array.IndexOf(ChannelNames, line.Name);
        if (channel < 0) throw line.Error("unknown channel");
        bool alternate = words.Contains("alternate"), single = words.Contains("single");
        var stepAt = Array.IndexOf(words, "step");
        var step = stepAt < 0 ? 0 : line.Parse(words[stepAt + 1]);
        // The curve ends at the first option word, so options have to follow it.
        var curve = words[1..].TakeWhile(word => word is not ("step" or "alternate" or "single")).ToArray();

        var place = 0;
        for (var bone = 0; bone < skeleton.Bones.Count; bone++)
        {
            if (!Matches(skeleton.Bones[bone].Name, line.Kind)) continue;
            // Only matching bones count: with step .1 the first three get phases 0, .1 and .2, and
            // each trails the one before. Curves made of keys ignore the phase.
            var phase = step * place++;
            Put(bone, 1, phase);
            var twin = skeleton.MirrorOf(bone);
            // Mirroring left to right reverses sideways moves and turns about y and z, and leaves
            // the other channels alone. Alternate puts the twin half a cycle behind.
            if (twin != bone && !single)
                Put(twin, channel is BoneChannel.MoveX or BoneChannel.TurnY or BoneChannel.TurnZ ? -1 : 1, phase + (alternate ? .5f : 0));
        }

        void Put(int bone, float sign, float phase)
        {
            // The first mention in a clip block drops what earlier text said for this pair;
            // further mentions in the block add up with it.
            if (restated.Add((bone, channel))) clip.Replace(bone, channel);
            clip.Add(bone, channel, sign, Curve.Read(curve, line.Parse, phase));
        }
    }

    /// <summary>
    /// With a star, names ending in "_r" are passed over, since AddTrack reaches mirrored bones as
    /// twins and a second track would double the motion.
    /// </summary>
    private static bool Matches(string name, string pattern)
    {
        var star = pattern.IndexOf('*');
        if (star < 0) return name == pattern;
        return name.StartsWith(pattern[..star], StringComparison.Ordinal) && name.EndsWith(pattern[(star + 1)..], StringComparison.Ordinal)
               && (pattern.EndsWith("_l", StringComparison.Ordinal) || !name.EndsWith("_r", StringComparison.Ordinal));
    }
}
