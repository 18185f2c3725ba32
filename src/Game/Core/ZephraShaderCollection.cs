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
    public void AddGameShader(ZephraShaderInfo shader) => m_kGameShadersInfo.Add(shader);

    /// <summary>Forgets what is used, so that it can be gathered anew from the materials.</summary>
    public void CleanGameShaders() => m_kGameShadersInfo.ForEach(CleanShader);

    /// <summary>False if the shader is not listed.</summary>
    /// <param name="known">Filled with those variants of the material that the shader has.</param>
    public bool IsValidShaderAndVariants(string path, IEnumerable<string> materialVariants, List<string> known)
    {
        known.Clear();
        if (GetGameShader(path) is not { } shader) return false;
        foreach (var worn in materialVariants)
            known.AddRange(shader.m_kShaderPossibleVariants.Where(possible => possible.Contains(worn, StringComparison.Ordinal)).Select(_ => worn));
        return true;
    }

    public int GetTotalShadersBeingUsed() => m_kGameShadersInfo.Count(static shader => shader.m_kShaderCombinationsToCompile.Count > 0);

    /// <summary>Every form of every shader, in order.</summary>
    public IEnumerable<ZephraShaderToCompile> GetShaderVariationsToCompile() =>
        m_kGameShadersInfo.SelectMany(static shader => shader.m_kShaderCombinationsToCompile);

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
                foreach (var whole in WithDefaults(mask, pass))
                    if (known.Add(whole)) Add(whole, custom: true);
        }

        IEnumerable<long> WithDefaults(long mask, string pass) =>
            defaults.Count > 0 && pass == passOfDefaults ? defaults.Where(other => (other & mask) == 0).Select(other => other + mask) : [mask];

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
        return worn.Count == 0
            ? null
            : new() { m_strPassType = worn[0][0], m_kKeywords = [.. worn.Where(static words => words.Length > 1).Select(static words => words[1])] };
    }

    /// <summary>Each by itself and with any others.</summary>
    private static IEnumerable<long> CombineVariantMasks(long[] masks)
    {
        for (var chosen = 1; chosen < 1 << masks.Length; chosen++) yield return masks.Where((_, place) => (chosen >> place & 1) == 1).Sum();
    }

    public ZephraShaderCollection Clone() =>
        new() { m_kGameShadersInfo = m_kGameShadersInfo.ConvertAll(static shader => shader.Clone()), m_kGlobalShaderVariants = [.. m_kGlobalShaderVariants] };

    private static void CleanShader(ZephraShaderInfo shader)
    {
        shader.m_bIsUsed = false;
        shader.m_kShaderPossibleVariantsUsed = [.. shader.m_kShaderPossibleVariants.Select(static _ => false)];
        shader.m_kShaderDefaultCombinations.Clear();
        shader.m_kShaderCombinationsToCompile.Clear();
    }

    private static bool HasThisShaderPossibleVariants(string variant) => variant.Contains(':');
}
