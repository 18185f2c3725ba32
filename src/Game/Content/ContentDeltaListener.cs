namespace Stonewake.Game.Content;

/// <summary>Hears how newer content comes. Override what is of interest.</summary>
public class ContentDeltaListener
{
    /// <summary>The server has answered, or has nothing to say.</summary>
    public virtual void onContentDeltaInitialised(bool wasSuccessful) { }

    public virtual void onServerAssetsLUTReceived(ContentDeltaData table) { }

    /// <summary>Tables and texts are as new as they will be.</summary>
    /// <param name="wasSuccessful">The server had a table for this program.</param>
    public virtual void onContentDeltaAllDownloaded(bool wasSuccessful, long downloadedSize) { }

    public virtual void onContentReady() { }
}
