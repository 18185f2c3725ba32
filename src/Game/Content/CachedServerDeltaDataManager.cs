namespace Stonewake.Game.Content;

/// <summary>Keeps tables of the server for the next run: the one that was used last, and a newer one until a run has used it.</summary>
public sealed class CachedServerDeltaDataManager
{
    private const string KEY_PENDING_TO_CONFIRM_SLOT_INDEX = "Content.CachedServerDeltaData.PendingToConfirmSlotIndex";
    private const string KEY_CONFIRMED_SLOT_INDEX = "Content.CachedServerDeltaData.ConfirmedSlotIndex";

    /// <summary>The slot that the run tries or uses.</summary>
    private string source = "";

    private static PreferenceStore Preferences => World.Current.Preferences;

    /// <summary>The table to begin with, the newer one first; null if there is none.</summary>
    public string? GetCachedAssetsLUT()
    {
        foreach (var key in new[] { KEY_PENDING_TO_CONFIRM_SLOT_INDEX, KEY_CONFIRMED_SLOT_INDEX })
        {
            source = key;
            if (DataOf(key) is { } text) return text;
        }
        source = "";
        return null;
    }

    /// <summary>The run has used it.</summary>
    public void ContentIsReadyForServerRevision()
    {
        if (source != KEY_PENDING_TO_CONFIRM_SLOT_INDEX) return;
        Preferences.SetInt(KEY_CONFIRMED_SLOT_INDEX, SlotOf(source));
        Forget();
        source = KEY_CONFIRMED_SLOT_INDEX;
    }

    /// <summary>It is of no use.</summary>
    public void Forget()
    {
        Preferences.Delete(source);
        Preferences.Save();
    }

    /// <summary>The next run needs nothing new for this table.</summary>
    public bool Holds(string text)
    {
        if (text != DataOf(KEY_CONFIRMED_SLOT_INDEX)) return text == DataOf(KEY_PENDING_TO_CONFIRM_SLOT_INDEX);
        // The server has gone back to it, and what came after it counts no more.
        Preferences.Delete(KEY_PENDING_TO_CONFIRM_SLOT_INDEX);
        Preferences.Save();
        return true;
    }

    /// <summary>For the next run, in the place of another one that was never used.</summary>
    public void CacheData(string text)
    {
        var free = SlotOf(KEY_PENDING_TO_CONFIRM_SLOT_INDEX) is var pending and >= 0 ? pending : SlotOf(KEY_CONFIRMED_SLOT_INDEX) == 0 ? 1 : 0;
        if (!FileUtils.WriteText(FileOf(free), text)) return;
        Preferences.SetInt(KEY_PENDING_TO_CONFIRM_SLOT_INDEX, free);
        Preferences.Save();
    }

    private static string? DataOf(string key) => SlotOf(key) is var slot and >= 0 ? FileUtils.ReadText(FileOf(slot)) : null;
    private static int SlotOf(string key) => Preferences.GetInt(key, -1);
    private static string FileOf(int slot) => slot == 0 ? "assetsLUT_0" : "assetsLUT_1";
}
