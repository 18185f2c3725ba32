/*
 * Holds a list of curves, each tied to one bone and channel, and adds their weighted values to a
 * shared pose. BonePoser calls AddTo once for each clip in the mix, then solves the pose and
 * clears it, so nothing here may assign to the pose instead of adding.
 */
using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Animation;

/// <summary>
/// The order must match ChannelNames in BoneClipReader, which casts a name's index to this type.
/// </summary>
public enum BoneChannel { MoveX, MoveY, MoveZ, TurnX, TurnY, TurnZ, SizeX, SizeY, SizeZ, Squash, Plant }

/// <summary>Moves the bones of one skeleton. Its tracks are offsets from the rest pose, so clips mix by plain weighting.</summary>
public sealed class BoneClip(Skeleton skeleton) : Clip
{
    /// <summary>
    /// Sign is -1 where a mirrored bone must move the opposite way, otherwise 1.
    /// </summary>
    private readonly record struct Track(int Bone, BoneChannel Channel, float Sign, Curve Curve);

    private readonly List<Track> tracks = [];

    /// <summary>
    /// ClipPlayer keeps one poser for each key, so clips mix only if they share the same skeleton.
    /// </summary>
    protected internal override object PoserKey => skeleton;
    protected internal override ClipPoser NewPoser(SceneObject root) => new BonePoser(skeleton, root);

    internal void Add(int bone, BoneChannel channel, float sign, Curve curve) => tracks.Add(new Track(bone, channel, sign, curve));

    internal void AddAll(BoneClip other) => tracks.AddRange(other.tracks);

    /// <summary>Plan files restate a bone's channel to replace what the common file says about it.</summary>
    internal void Replace(int bone, BoneChannel channel) => tracks.RemoveAll(track => track.Bone == bone && track.Channel == channel);

    internal void AddTo(BonePose pose, float seconds, float weight)
    {
        var time = Share(seconds);
        foreach (var track in tracks)
        {
            var value = track.Curve.At(time) * track.Sign * weight;
            var bone = track.Bone;
            switch (track.Channel)
            {
                case BoneChannel.MoveX: pose.Moves[bone].X += value; break;
                case BoneChannel.MoveY: pose.Moves[bone].Y += value; break;
                case BoneChannel.MoveZ: pose.Moves[bone].Z += value; break;
                case BoneChannel.TurnX: pose.Turns[bone].X += value; break;
                case BoneChannel.TurnY: pose.Turns[bone].Y += value; break;
                case BoneChannel.TurnZ: pose.Turns[bone].Z += value; break;
                case BoneChannel.SizeX: pose.Sizes[bone].X += value; break;
                case BoneChannel.SizeY: pose.Sizes[bone].Y += value; break;
                case BoneChannel.SizeZ: pose.Sizes[bone].Z += value; break;
                case BoneChannel.Plant: pose.Plants[bone] += value; break;
                case BoneChannel.Squash:    // taller and thinner, or lower and wider; the volume stays
                    // A value of 0.5625 makes the height 1.5625 and each side 1 / 1.25 = 0.8, so
                    // side is -0.2 and 0.8 * 0.8 * 1.5625 = 1. The floor of .1 keeps the root away
                    // from zero and negative numbers.
                    var side = 1 / MathF.Sqrt(MathF.Max(1 + value, .1f)) - 1;
                    pose.Sizes[bone] += new Vector3(side, value, side);
                    break;
            }
        }
    }
}
