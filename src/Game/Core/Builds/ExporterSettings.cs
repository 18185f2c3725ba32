namespace Stonewake.Game.Core.Builds;

/// <summary>What an export of the content begins with, by paths of assets.</summary>
public sealed class ExporterSettings
{
    public string[] m_ContentXMLFile = [];

    /// <summary>Also the tables that the game loads only when it needs them.</summary>
    public bool m_bSerializeDemandedContent;

    public string m_TrackingEventsXMLFile = "", m_BattleInfoXMLFile = "", m_strVUZARUrl = "";
}
