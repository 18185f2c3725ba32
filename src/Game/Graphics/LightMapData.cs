namespace Stonewake.Game.Graphics;

/// <summary>Which light map each surface of a model has, and how it lies on it: in the order in which the model's surfaces are found.</summary>
public sealed class LightMapData
{
    public List<int> m_kLightMapIndices { get; } = [];
    public List<Vector4> m_kLightMapScaleOffsets { get; } = [];
}
