namespace Stonewake.Game.Content.Customiser;

public enum eCustomizerError { E_NO_CATEGORY_FOUND, E_NO_DEFINITION_FOUND, E_NO_ATTRIBUTE_FOUND }

/// <summary>Hears what the server's customisations do. Override what is of interest.</summary>
public class CustomizerListener
{
    /// <summary>A rule names something that the content does not have. An unknown attribute is added all the same.</summary>
    public virtual void onCustomizationError(eCustomizerError error, string file, string sku, string attribute) { }

    /// <summary>It holds when somebody applies it.</summary>
    public virtual void onCustomizationStored() { }

    /// <summary>After every answer of the server, whatever it brought.</summary>
    public virtual void onCustomizationFinished() { }

    /// <summary>Names of tables whose rows have changed or are themselves again.</summary>
    public virtual void onCustomizationChangedFiles(IReadOnlyCollection<string> files) { }
    public virtual void onContentRestored() { }
    public virtual void onNewPopupReceived() { }
    public virtual void onPopupIsPrepared(CustomiserPopupConfig popup) { }
    public virtual void onTimeToEndReceived(long seconds) { }
    public virtual void onTimeToNextReceived(long seconds) { }
    public virtual void onCustomizerPopupAccepted() { }

    /// <summary>Something new applies to the player: ask again.</summary>
    public virtual void onCustomizerApplies() { }
}
