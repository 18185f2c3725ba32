using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Assets;

/// <summary>Something loaded by its path. Named after its file; the same path gives the same object while it is loaded.</summary>
public abstract class Asset : EngineObject
{
    public string Name { get; set; } = "";
}

/// <summary>A readable text of the program's own.</summary>
public sealed class TextAsset(string text) : Asset
{
    public string Text => text;
}

/// <summary>An inert tree of objects, to be read and copied.</summary>
public sealed class ObjectTemplate(SceneObject root) : Asset
{
    public SceneObject Root => root;

    /// <summary>A living copy below a parent, or at the root of the active scene.</summary>
    public SceneObject Create(Node? parent = null) => root.Copy(parent);
}
