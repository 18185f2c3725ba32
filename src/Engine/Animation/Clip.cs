using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Animation;

/// <summary>A named motion of some length. Clips of one kind are mixed by a poser that knows what they move.</summary>
public abstract class Clip : Asset
{
    /// <summary>In seconds.</summary>
    public float Length { get; set; } = 1;
    public bool Loops { get; set; }

    /// <summary>Clips with the same key can be mixed by one poser.</summary>
    protected internal abstract object PoserKey { get; }

    protected internal abstract ClipPoser NewPoser(SceneObject root);

    /// <summary>The moment as a share of the length, 0 to 1.</summary>
    protected float Share(float seconds)
    {
        var share = Length > 0 ? seconds / Length : 0;
        return Loops ? share - MathF.Floor(share) : Math.Clamp(share, 0, 1);
    }
}

/// <summary>Collects clips at their times and weights and then moves the objects below a root.</summary>
public abstract class ClipPoser
{
    public abstract void Add(Clip clip, float seconds, float weight);
    public abstract void Apply();
}
