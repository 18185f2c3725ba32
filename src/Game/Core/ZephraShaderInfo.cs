namespace Stonewake.Game.Core;

/// <summary>A shader that is made ready before it is needed, and in which forms.</summary>
public sealed class ZephraShaderInfo
{
    public string m_strShaderPath = "";

    /// <summary>A pass ("Normal"), or a pass and a keyword ("Normal:EYES").</summary>
    public List<string> m_kShaderPossibleVariants = [];

    /// <summary>Beside the variants: which of them are wanted, and which are known to the whole collection. Those that say nothing are both.</summary>
    public List<bool> m_kShaderPossibleVariantsEnabled = [], m_kShaderPossibleVariantsUsed = [];

    /// <summary>Keywords that materials wear together, as masks of the collection.</summary>
    public List<long> m_kShaderDefaultCombinations = [];

    public List<ZephraShaderToCompile> m_kShaderCombinationsToCompile = [];
    public bool m_bIsUsed;

    public IEnumerable<string> Enabled => Marked(m_kShaderPossibleVariantsEnabled);
    public IEnumerable<string> Used => Marked(m_kShaderPossibleVariantsUsed);

    public string? GetNearVariant(string variant) => Used.FirstOrDefault(possible => possible.Contains(variant, StringComparison.Ordinal));

    public ZephraShaderInfo Clone() => new()
    {
        m_strShaderPath = m_strShaderPath,
        m_kShaderPossibleVariants = [.. m_kShaderPossibleVariants],
        m_kShaderPossibleVariantsEnabled = [.. m_kShaderPossibleVariantsEnabled],
        m_kShaderPossibleVariantsUsed = [.. m_kShaderPossibleVariantsUsed],
        m_kShaderDefaultCombinations = [.. m_kShaderDefaultCombinations],
        m_kShaderCombinationsToCompile = m_kShaderCombinationsToCompile.ConvertAll(static form => form.Clone()),
        m_bIsUsed = m_bIsUsed,
    };

    private IEnumerable<string> Marked(List<bool> marks) => m_kShaderPossibleVariants.Where((_, place) => marks.Count <= place || marks[place]);
}

/// <summary>One form of a shader: its pass and the keywords that are on.</summary>
public sealed class ZephraShaderToCompile
{
    public string m_strPassType = "";
    public List<string> m_kKeywords = [];
    /// <summary>Added to the list by hand, though no material is known to wear the shader.</summary>
    public bool m_bIsUserCustom;

    public ZephraShaderToCompile Clone() => new() { m_strPassType = m_strPassType, m_kKeywords = [.. m_kKeywords], m_bIsUserCustom = m_bIsUserCustom };
}
