using Stonewake.Engine.Ui;

namespace Stonewake.Game.Graphics;

/// <summary>Paints the image of a menu in one of several gradients, which lie one below the other in a picture.</summary>
public sealed class GradientHolder : Component
{
    private const string Shader = "Stonewake/UI/Menus/Gradients";

    private SurfaceMaterial? m_kImageMaterial;
    private float m_fGradientIdx, m_fGradientsCount = 1;

    [TemplateField] public float GradientIdx { get => m_fGradientIdx; set => SetGradientIdx(value); }
    [TemplateField] public float GradientsCount { get => m_fGradientsCount; set => SetGradientCount(value); }

    public float GetGradientIdx() => m_fGradientIdx;
    public float GetGradientsCount() => m_fGradientsCount;

    public void SetGradientIdx(float index)
    {
        m_fGradientIdx = index;
        SetShaderConstants();
    }

    public void SetGradientCount(float count)
    {
        m_fGradientsCount = count;
        SetShaderConstants();
    }

    protected override void OnFirstFrame()
    {
        var image = Get<ImageView>().Exists(out var plain) ? plain : (Graphic?)Get<TextureView>();
        if (image == null || !image.Material.Exists(out var material) || !material.Shader.Exists(out var shader) || shader.Name != Shader) return;
        // Others may show the same picture in another gradient.
        image.Material = m_kImageMaterial = material.Copy();
        SetShaderConstants();
    }

    private void SetShaderConstants()
    {
        if (m_kImageMaterial == null) return;
        if (m_fGradientIdx >= 0 && m_fGradientIdx < m_fGradientsCount) m_kImageMaterial.Set("_GradientIdx", m_fGradientIdx);
        if (m_fGradientsCount <= 0) return;
        m_kImageMaterial.Set("_GradientsCount", m_fGradientsCount);
        if (!m_kImageMaterial.Texture("_GradientTex").Exists(out var gradients)) return;
        var channels = gradients.Height / m_fGradientsCount;
        m_kImageMaterial.Set("_GradientChannelsCount", channels);
        for (var count = 1; count <= 4; count++) m_kImageMaterial.SetKeyword(FormattableString.Invariant($"GRADIENTS_{count}"), channels == count);
    }
}
