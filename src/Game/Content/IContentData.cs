namespace Stonewake.Game.Content;

/// <summary>What one manager makes of some content files: a category of rows, and the typed content built from it.</summary>
public abstract class IContentData(string category, string[] files)
{
    /// <summary>Its key in <see cref="DefinitionsManager"/>. Two holders of one file have a category each.</summary>
    public string Category => category;
    public IReadOnlyList<string> Files => files;

    public abstract bool isLoaded();

    /// <summary>Builds the content again if anybody has read it; otherwise the next reader does.</summary>
    public abstract bool reloadContentIfNecessary();
}

/// <summary>Fills itself when it is first read, and again when its files have changed.</summary>
public sealed class ContentData<T>(string category, string[] files, ContentData<T>.CallbackToFillType fill, Action[]? dependencies = null)
    : IContentData(category, files)
{
    public delegate void CallbackToFillType(string category, ref T content);

    private T? mObject;

    public T Data
    {
        get
        {
            if (isLoaded()) return mObject!;
            Fill();
            var made = mObject!;
            // Who asks before the tables are there gets nothing yet, and asks again.
            if (!DefinitionsManager.SharedInstance.IsInitialised) mObject = default;
            return made;
        }
        set => mObject = value;
    }

    public override bool isLoaded() => mObject is not null;

    public override bool reloadContentIfNecessary()
    {
        if (!isLoaded()) return false;
        Fill();
        return true;
    }

    /// <summary>If a row cannot be read, the content from before stays; at the first time the others are read without it.</summary>
    private void Fill()
    {
        var made = mObject;
        if (!TryFill(ref made, report: isLoaded()))
        {
            if (isLoaded()) return;
            DefinitionsManager.SharedInstance.LeaveDamagedOut(Category, () =>
            {
                T? tried = default;
                fill(Category, ref tried!);
            });
            made = default;
            TryFill(ref made, report: true);
        }
        mObject = made;
        foreach (var callback in dependencies ?? []) callback();
    }

    private bool TryFill(ref T? made, bool report)
    {
        try { fill(Category, ref made!); }
        catch (Exception error) when (DefinitionsManager.IsDamage(error))
        {
            if (report) Debug.TaggedLogError(LogManager.RESOURCES_TAG, error.Message);
            return false;
        }
        return true;
    }
}

/// <summary>For categories whose content is a single number or flag.</summary>
public sealed class TSingleTypeEncapsulator<T>(T data)
{
    public T Data => data;
}
