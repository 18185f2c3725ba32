namespace Stonewake.Game.Core;

/// <summary>The shaders that are made ready at the first start. Their forms are all that can be combined from the variants that each of them lists.</summary>
public sealed class ZephraShaderCollection
{
    public static readonly IReadOnlyList<string> s_kPassTypeNames =
    [
        "Normal", "ForwardBase", "ForwardAdd", "Deferred", "ShadowCaster", "MotionVectors", "LightPrePassBase", "LightPrePassFinal",
        "Vertex", "VertexLMRGBM", "VertexLM",
    ];

    public List<ZephraShaderInfo> m_kGameShadersInfo = [];
    public List<string> m_kGlobalShaderVariants = [];

    public ZephraShaderInfo? GetGameShader(string path) => m_kGameShadersInfo.Find(shader => shader.m_strShaderPath == path);

    /// <summary>Every form of every shader, in order.</summary>
    public IEnumerable<ZephraShaderToCompile> GetShaderVariationsToCompile() => m_kGameShadersInfo.SelectMany(static shader => shader.m_kShaderCombinationsToCompile);

    /// <summary>Finds out anew which forms there are.</summary>
    public void UpdateAllShaders()
    {
        PrepareGlobalShaderVariants();
        m_kGameShadersInfo.ForEach(UpdateAllShaderCombinations);
    }

    public void PrepareGlobalShaderVariants() => m_kGlobalShaderVariants = [.. m_kGameShadersInfo.SelectMany(static shader => shader.Used).Distinct()];

    /// <summary>0 for a variant that no shader uses.</summary>
    public long GetGlobalShaderVariantMask(string variant) => m_kGlobalShaderVariants.IndexOf(variant) is >= 0 and var place ? 1L << place + 1 : 0;

    /// <summary>Materials wear these together.</summary>
    public void AddShaderDefaultCombination(ZephraShaderInfo shader, IEnumerable<string> variants)
    {
        if (!m_kGameShadersInfo.Contains(shader)) return;
        var masks = variants.Select(variant => shader.GetNearVariant(variant) is { } near ? GetGlobalShaderVariantMask(near) : 0).ToList();
        if (masks.Contains(0) || shader.m_kShaderDefaultCombinations.Contains(masks.Sum())) return;
        shader.m_kShaderDefaultCombinations.Add(masks.Sum());
    }

    public void UpdateAllShaderCombinations(ZephraShaderInfo shader)
    {
        if (!m_kGameShadersInfo.Contains(shader)) return;
        var (forms, defaults) = (shader.m_kShaderCombinationsToCompile, shader.m_kShaderDefaultCombinations);
        forms.Clear();
        foreach (var pass in shader.Enabled.Where(static variant => !HasThisShaderPossibleVariants(variant)))
            forms.Add(new() { m_strPassType = pass, m_bIsUserCustom = true });
        var passOfDefaults = s_kPassTypeNames[0];
        foreach (var mask in defaults)
        {
            passOfDefaults = m_kGlobalShaderVariants.FindLast(variant => (GetGlobalShaderVariantMask(variant) & mask) != 0)?.Split(':')[0] ?? passOfDefaults;
            Add(mask, custom: false);
        }
        var known = defaults.ToHashSet();
        foreach (var pass in s_kPassTypeNames)
        {
            var wanted = shader.Enabled.Where(variant => HasThisShaderPossibleVariants(variant) && variant.Split(':')[0] == pass);
            foreach (var mask in CombineVariantMasks([.. wanted.Select(GetGlobalShaderVariantMask).Where(static mask => mask != 0)]))
                foreach (var whole in defaults.Count > 0 && pass == passOfDefaults ? defaults.Where(other => (other & mask) == 0).Select(other => other + mask) : [mask])
                    if (known.Add(whole)) Add(whole, custom: true);
        }

        void Add(long mask, bool custom)
        {
            if (ConvertCombinationToShaderToCompile(shader, mask) is not { } form) return;
            form.m_bIsUserCustom = custom;
            forms.Add(form);
        }
    }

    /// <summary>Null if the shader uses none of these variants.</summary>
    public ZephraShaderToCompile? ConvertCombinationToShaderToCompile(ZephraShaderInfo shader, long mask)
    {
        var worn = shader.Used.Where(variant => (GetGlobalShaderVariantMask(variant) & mask) != 0).Select(static variant => variant.Split(':')).ToList();
        return worn.Count == 0 ? null : new() { m_strPassType = worn[0][0], m_kKeywords = [.. worn.Where(static words => words.Length > 1).Select(static words => words[1])] };
    }

    /// <summary>Each by itself and with any others.</summary>
    private static IEnumerable<long> CombineVariantMasks(long[] masks)
    {
        for (var chosen = 1; chosen < 1 << masks.Length; chosen++) yield return masks.Where((_, place) => (chosen >> place & 1) == 1).Sum();
    }

    private static bool HasThisShaderPossibleVariants(string variant) => variant.Contains(':');
}
