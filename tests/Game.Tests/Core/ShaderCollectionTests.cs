using Stonewake.Engine;

namespace Stonewake.Game.Tests.Core;

/// <summary>Which forms of shaders are made ready before anybody needs them.</summary>
[Trait("Checks", "Content")]
public sealed class ShaderCollectionTests
{
    private static readonly ZephraShaderInfo Coat = new()
    {
        m_strShaderPath = "coat", m_kShaderPossibleVariants = ["Normal:FUR", "Normal:WET", "ShadowCaster", "Normal:TORN"]
    };

    private readonly ZephraShaderCollection collection = new() { m_kGameShadersInfo = [new() { m_kShaderPossibleVariants = ["Normal"] }, Coat] };

    [Fact]
    public void Variants_are_combined_with_each_other()
    {
        Coat.m_kShaderPossibleVariantsEnabled = [true, true, true, false];
        collection.UpdateAllShaders();
        Assert.Equal(["ShadowCaster ", "Normal FUR", "Normal WET", "Normal FUR WET"], Forms(Coat));

        // What materials wear together is a form of its own, and the others are added to it.
        collection.AddShaderDefaultCombination(Coat, ["TORN", "FUR"]);
        collection.AddShaderDefaultCombination(Coat, ["Normal:UNKNOWN"]);
        collection.UpdateAllShaderCombinations(Coat);
        Assert.Equal(["ShadowCaster ", "Normal FUR TORN", "Normal FUR WET TORN"], Forms(Coat));
        Assert.False(Coat.m_kShaderCombinationsToCompile[1].m_bIsUserCustom);
    }

    [Fact]
    public void What_is_used_can_be_gathered_anew_without_losing_the_old_list()
    {
        var shader = new ZephraShaderInfo { m_strShaderPath = "cloth", m_kShaderPossibleVariants = ["Normal", "Normal:WET", "Normal:TORN"] };
        var collection = new ZephraShaderCollection();
        collection.AddGameShader(shader);
        collection.UpdateAllShaders();
        var old = collection.Clone();
        List<string> known = [];
        Assert.False(collection.IsValidShaderAndVariants("paper", ["WET"], known));
        Assert.True(collection.IsValidShaderAndVariants("cloth", ["WET", "DRY"], known));
        Assert.Equal(["WET"], known);

        collection.CleanGameShaders();
        collection.UpdateAllShaders();
        Assert.Equal(["Normal "], Forms(shader));
        shader.m_kShaderPossibleVariantsUsed[1] = true;
        collection.UpdateAllShaders();
        Assert.Equal(["Normal ", "Normal WET"], Forms(shader));
        Assert.Equal(["Normal ", "Normal WET", "Normal TORN", "Normal WET TORN"], Forms(old.GetGameShader("cloth")!));
        Assert.Equal(1, old.GetTotalShadersBeingUsed());
    }

    [Fact]
    public void Every_listed_shader_exists_and_names_only_its_own_keywords()
    {
        var host = new HeadlessHost();
        var listed = ZephraSettings.Current!.m_kGameShaders.m_kGameShadersInfo;
        Assert.Equal(["Normal ", "Normal EYES", "Normal STONEWAKE_BLEND_TEXTURES", "Normal EYES STONEWAKE_BLEND_TEXTURES"], Forms(listed[0]));
        foreach (var shader in listed)
        {
            var program = host.World.Assets.Load<ShaderProgram>(shader.m_strShaderPath);
            Assert.True(program is not null, $"ZephraSettings.json: there is no shader {shader.m_strShaderPath}.");
            Assert.Empty(shader.m_kShaderCombinationsToCompile.SelectMany(static form => form.m_kKeywords).Except(program.Keywords));
        }
    }

    private static IEnumerable<string> Forms(ZephraShaderInfo shader) =>
        shader.m_kShaderCombinationsToCompile.Select(static form => $"{form.m_strPassType} {string.Join(' ', form.m_kKeywords)}");
}
