namespace Stonewake.Game.Content;

/// <summary>The texts of tables and languages: as they came with the program, or as the server has changed them since.</summary>
public sealed class ContentTexts
{
    private IReadOnlyDictionary<string, string> changed = new Dictionary<string, string>();

    public static ContentTexts Instance => SingletonManager.Get<ContentTexts>();

    /// <summary>Null if there is no such file.</summary>
    public string? ProcessContentDeltasForFile(string path) => changed.GetValueOrDefault(path) ?? World.Current.Assets.LoadText(path);

    public void Use(IReadOnlyDictionary<string, string> changedTexts) => changed = changedTexts;
}
