namespace Stonewake.Game.Core;

/// <summary>Settings of a version of the game, read from a file of that name.</summary>
public sealed class StonewakeCustomSettings
{
    public const string c_strStonewakeCustomSettingsFile = "StonewakeCustomSettings";

    /// <summary>With which new devices log in, on servers that allow test accounts.</summary>
    public string m_AnonymousAccount { get; private set; } = "";

    /// <summary>None without the file.</summary>
    public static StonewakeCustomSettings? GetStonewakeCustomSettings() =>
        JsonReading.Parse(World.Current.Assets.LoadText(c_strStonewakeCustomSettingsFile) ?? "") is { } settings
            ? new() { m_AnonymousAccount = settings.Text("anonymousAccount") }
            : null;
}
