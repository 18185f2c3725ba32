namespace Stonewake.Engine.Effects;

/// <summary>A part of an effect that ends by itself.</summary>
public interface ILasting
{
    bool IsAlive { get; }
}
