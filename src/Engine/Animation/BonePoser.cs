using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Animation;

/// <summary>Mixes bone clips and moves the nodes that carry the bones' names.</summary>
internal sealed class BonePoser : ClipPoser
{
    private readonly BonePose pose;
    private readonly Node?[] nodes;

    public BonePoser(Skeleton skeleton, SceneObject root)
    {
        pose = new BonePose(skeleton);
        nodes = skeleton.Bones.Select(bone => root.FindBelow(bone.Name)?.Node).ToArray();
    }

    public override void Add(Clip clip, float seconds, float weight) => ((BoneClip)clip).AddTo(pose, seconds, weight);

    public override void Apply()
    {
        pose.Solve();
        for (var i = 0; i < nodes.Length; i++)
        {
            if (nodes[i] is not { } node) continue;
            // Skeletons count x towards the creature's left, the world towards its right.
            var turn = pose.LocalTurns[i];
            node.Place(pose.LocalPlaces[i] * new Vector3(-1, 1, 1), new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W), Vector3.One + pose.Sizes[i]);
        }
        pose.Reset();
    }
}
