using Stonewake.Engine.Animation;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Effects;
using Stonewake.Game.ActionsEditor.Panels;

namespace Stonewake.Game.ActionsEditor;

/// <summary>The bones of the model as dots and lines over the picture. A click on a dot chooses its bone.</summary>
public sealed class AEModelSkeleton : Component
{
    private const string Templates = "ActionsEditorRes/Prefab/Skeleton/";
    private static readonly string[] RootNames = ["Armature", "master"];

    private readonly List<(Node Bone, RectNode Dot, RectNode? Line)> joints = [];

    public static AEModelSkeleton? Instance =>
        AEEditorManager.SharedInstance.m_CurrentlyEditingModel.Exists(out var model) ? model.Get<AEModelSkeleton>() : null;

    /// <summary>No panel asks for a bone any more.</summary>
    public static void HideAll()
    {
        if (Instance.Exists(out var skeleton)) skeleton.SetVisible(false, null);
    }

    /// <summary>The panel that has asked for a bone.</summary>
    public IAEEffectUILogic? m_kCurrentEffectShowingSkeleton { get; private set; }
    public Action<string>? Picked { get; set; }

    /// <summary>Actions name bones, not ways to them. Empty for a model without any.</summary>
    public string GetRootNodeName => Bones().Select(static bone => bone.Owner.Name).FirstOrDefault("");

    public static string GetJustBoneName(string strBonePath) => strBonePath[(strBonePath.LastIndexOf('/') + 1)..];

    public void SetVisible(bool bVisible, IAEEffectUILogic? kAEEffect)
    {
        foreach (var (_, dot, line) in joints)
        {
            dot.Owner.DestroyNow();
            if (line != null) line.Owner.DestroyNow();
        }
        joints.Clear();
        (m_kCurrentEffectShowingSkeleton, Picked) = (bVisible ? kAEEffect : null, null);
        if (!bVisible || !AEUIController.Instance.Owner.FindBelow("Skeleton").Exists(out var layer)) return;
        var bones = Bones();
        var lines = bones.ToDictionary(static bone => bone,
            bone => bones.Contains(bone.Parent!) ? (RectNode)layer.Node.Make(Templates + "SkeletonBone").Node : null);
        // Dots lie over all lines.
        foreach (var bone in bones)
        {
            var dot = layer.Node.Make(Templates + "SkeletonJoint");
            UIUtils.setText(dot.FindBelow("Text"), bone.Owner.Name);
            dot.Get<PushButton>()!.Clicked += () => Picked?.Invoke(bone.Owner.Name);
            joints.Add((bone, (RectNode)dot.Node, lines[bone]));
        }
    }

    protected override void OnLateFrame()
    {
        var camera = ViewCamera.Main;
        if (joints.Count == 0 || camera == null) return;
        var under = PointerRouter.Current.Under;
        foreach (var (bone, dot, line) in joints)
        {
            var at = OnScreen(camera, bone);
            dot.Position = new Vector3(at, 0);
            var isUnder = under != null && under == dot.Owner;
            dot.Owner.Get<ImageView>()!.Colour = Theme.Current.ColourOf(isUnder ? "ember" : "cream");
            dot.Owner.FindBelow("Text")!.SetActive(isUnder);
            if (line == null) continue;
            var way = OnScreen(camera, bone.Parent!) - at;
            line.Position = new Vector3(at, 0);
            line.SizeDelta = line.SizeDelta with { X = way.Length() / line.WorldScale.X };
            line.LocalAngles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (var (_, dot, line) in joints)
        {
            if (dot.Owner.Exists()) dot.Owner.Destroy();
            if (line != null && line.Owner.Exists()) line.Owner.Destroy();
        }
    }

    private static Vector2 OnScreen(ViewCamera camera, Node bone) => camera.WorldToScreen(bone.Position) is var at ? new Vector2(at.X, at.Y) : default;

    private List<Node> Bones()
    {
        var bones = new List<Node>();
        var player = Owner.GetBelow<ClipPlayer>();
        var root = player == null ? null : player.Node.Children.FirstOrDefault(static child => RootNames.Any(child.Owner.Name.Contains));
        if (root != null) Add(root);
        return bones;

        // What does something hangs on the skeleton and is no part of it, nor is a copy that was hung there.
        void Add(Node node)
        {
            foreach (var child in node.Children.Where(static child =>
                child.Owner.Components.Count == 0 && !child.Owner.Name.Contains(Constants.Identifiers.CLONE)))
            {
                bones.Add(child);
                Add(child);
            }
        }
    }
}
