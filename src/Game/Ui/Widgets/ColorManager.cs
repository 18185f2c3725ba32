namespace Stonewake.Game.Ui.Widgets;

/// <summary>Colours of texts and of their outlines that the content names.</summary>
public sealed class ColorManager
{
    public sealed record TColor(Colour TextColor, Colour EffectColor);

    [Table("numberColorDefinitions")]
    private sealed record Row(string Name, string TextColor, string EffectColor);

    private ContentData<Dictionary<string, TColor>> mColors = null!;

    public static ColorManager Instance => SingletonManager.Get<ColorManager>();

    public void addContentCategories() => mColors = GameContentManager.Instance.addContent<Dictionary<string, TColor>>(Fill, "Content/numberColorDefinitions");

    public TColor? getColorByName(string? name) => string.IsNullOrEmpty(name) ? null : mColors.Data.GetValueOrDefault(name);

    /// <summary>White for a name that the content does not have.</summary>
    public Colour getTextColorByName(string? name) => getColorByName(name)?.TextColor ?? Colors.white;
    public Colour getEffectByName(string? name) => getColorByName(name)?.EffectColor ?? Colors.white;

    private static void Fill(string category, ref Dictionary<string, TColor> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<Row>(category))
            content[row.Name] = new TColor(UIUtils.hexStrtoColor(row.TextColor, false), UIUtils.hexStrtoColor(row.EffectColor, false));
    }
}
