using System.Numerics;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Objects;

/// <summary>A place in the tree: position, rotation and scale relative to the parent. x right, y up, z forward, degrees.</summary>
public class Node : EngineObject
{
    internal readonly List<Node> ChildList = [];
    internal Node? ParentNode;
    internal LoadedScene? HomeScene;

    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 toWorld = Matrix4x4.Identity;
    private bool placed;

    internal Node(SceneObject owner) => Owner = owner;

    public SceneObject Owner { get; }
    public Node? Parent => ParentNode;
    public IReadOnlyList<Node> Children => ChildList;

    /// <summary>Everything below it, from top to bottom.</summary>
    public IEnumerable<Node> Descendants => Children.SelectMany(static child => child.Descendants.Prepend(child));
    public Node Root => ParentNode is null ? this : ParentNode.Root;

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set { localPosition = value; Moved(); }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set { localRotation = value; Moved(); }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set { localScale = value; Moved(); }
    }

    /// <summary>All three at once: cheaper for what moves in every frame.</summary>
    public void Place(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        (localPosition, localRotation, localScale) = (position, rotation, scale);
        Moved();
    }

    /// <summary>Turned about z, then x, then y. Reads as 0 to 360.</summary>
    public Vector3 LocalAngles
    {
        get => Angles.Of(localRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Matrix4x4 ToWorld
    {
        get
        {
            if (placed) return toWorld;
            var own = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
            own.Translation = LocalPosition;
            toWorld = ParentNode is null ? own : own * ParentNode.ToWorld;
            placed = true;
            return toWorld;
        }
    }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = ParentNode is null ? value : ParentNode.FromWorld(value);
    }

    public Quaternion Rotation
    {
        get => ParentNode is null ? localRotation : ParentNode.Rotation * localRotation;
        set => LocalRotation = ParentNode is null ? value : Quaternion.Inverse(ParentNode.Rotation) * value;
    }

    public Vector3 WorldAngles
    {
        get => Angles.Of(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    /// <summary>The product of all scales from the root; exact while nothing is skewed.</summary>
    public Vector3 WorldScale => ParentNode is null ? localScale : ParentNode.WorldScale * localScale;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, ToWorld);

    public Vector3 FromWorld(Vector3 point) =>
        Matrix4x4.Invert(ToWorld, out var back) ? Vector3.Transform(point, back) : point - Position;

    public void LookAt(Vector3 target)
    {
        var way = target - Position;
        if (way.LengthSquared() >= 1e-12f) Rotation = Angles.Towards(way);
    }

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            TreeChanged();
        }
    }

    /// <summary>Moves the object below another one, or to the root of its scene. Either its place in the world stays, or its local one.</summary>
    public void SetParent(Node? parent, bool keepWorld = true)
    {
        if (parent is not null && parent.Owner.World != Owner.World)
            throw new InvalidOperationException($"{Owner.Name} cannot move between a template and the scene: copy it.");
        for (var above = parent; above is not null; above = above.ParentNode)
            if (ReferenceEquals(above, this)) throw new InvalidOperationException($"{Owner.Name} cannot be put below itself.");
        var world = keepWorld ? (Position, Rotation, WorldScale) : default;
        var scene = Root.HomeScene;
        Detach();
        if (parent is not null) Attach(parent);
        else (scene ?? World.Current.ActiveScene).Add(Owner);
        if (keepWorld)
        {
            var scale = parent is null ? Vector3.One : parent.WorldScale;
            LocalScale = new Vector3(Ratio(world.WorldScale.X, scale.X), Ratio(world.WorldScale.Y, scale.Y), Ratio(world.WorldScale.Z, scale.Z));
            Rotation = world.Rotation;
            Position = world.Position;
        }
        ComponentLife.Refresh(Owner);
    }

    public void DestroyChildren()
    {
        foreach (var child in ChildList.ToArray()) child.Owner.DestroyNow();
    }

    internal void Attach(Node parent)
    {
        ParentNode = parent;
        parent.ChildList.Add(this);
        ParentChanged();
        TreeChanged();
    }

    internal void Detach()
    {
        TreeChanged();
        ParentNode?.ChildList.Remove(this);
        HomeScene?.Remove(this);
        ParentNode = null;
        ParentChanged();
    }

    internal virtual void CopyPlacement(Node source)
    {
        localPosition = source.localPosition;
        localRotation = source.localRotation;
        localScale = source.localScale;
        placed = false;
    }

    /// <summary>Order, visibility or parent have changed: the canvas above has to be drawn again.</summary>
    internal virtual void TreeChanged() => RectNode.CanvasAbove(this)?.Changed();

    /// <summary>A moved node has moved everything below it. Whatever is not placed has no placed child, so this stops early.</summary>
    protected virtual void Moved()
    {
        if (placed) Displace();
    }

    private protected void Displace()
    {
        placed = false;
        var children = ChildList;
        for (var i = 0; i < children.Count; i++)
            if (children[i].placed) children[i].Displace();
    }

    /// <summary>Whether anybody has asked where the node stands since it last moved.</summary>
    private protected bool IsPlaced => placed;

    protected virtual void ParentChanged() => Moved();

    private List<Node> Siblings => ParentNode?.ChildList ?? HomeScene?.RootNodes ?? [this];

    private static float Ratio(float a, float b) => b == 0 ? a : a / b;
}
