using Stonewake.Rules.Json;

namespace Stonewake.Game.ActionsEditor;

/// <summary>With what place and model the editor begins, as AEEditorSettings.json says. What is remembered holds until the program ends.</summary>
public sealed class AEEditorSettings
{
    private const string FILE_NAME_EDITOR_SETTINGS = "AEEditorSettings";

    public string m_AutoSceneName { get; set; } = "";
    /// <summary>Under which tab the model is listed.</summary>
    public string m_AutoModelSeparator { get; private init; } = "";
    public string m_AutoModelName { get; private init; } = "";
    public string m_AutoModelElement { get; private init; } = "";
    public float m_AutoModelScale { get; private init; } = 1;

    /// <summary>The editor opens again with the place that was chosen last.</summary>
    public bool m_SaveData { get; private init; }

    /// <summary>None without the file.</summary>
    public static AEEditorSettings? GetAEEditorSettings() =>
        JsonReading.Parse(World.Current.Assets.LoadText(FILE_NAME_EDITOR_SETTINGS)) is not { } given ? null : new()
        {
            m_AutoSceneName = given.Text(nameof(m_AutoSceneName)), m_AutoModelName = given.Text(nameof(m_AutoModelName)),
            m_AutoModelSeparator = given.Text(nameof(m_AutoModelSeparator)), m_AutoModelElement = given.Text(nameof(m_AutoModelElement)), m_AutoModelScale = (float)given.Number(nameof(m_AutoModelScale), 1),
            m_SaveData = given.Flag(nameof(m_SaveData))
        };
}
