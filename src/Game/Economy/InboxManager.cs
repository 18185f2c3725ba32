namespace Stonewake.Game.Economy;

/// <summary>The player's letters. The server owns them; every fetch replaces the copy here.</summary>
public sealed class InboxManager
{
    public enum eInboxCategory { E_NEW, E_EVENT, E_GIFT, E_SOCIAL, E_COUNT, E_UNKNOWN }

    private static readonly string[] Names = ["new", "event", "gift", "social"];

    private readonly Dictionary<eInboxCategory, InboxTray> mCategories = [];

    /// <summary>Letters that were collected while an answer of the server, which still names them, was on its way.</summary>
    private readonly HashSet<string> taken = [];

    public static InboxManager Instance => SingletonManager.Get<InboxManager>();

    public InboxTimer Timer => GameContext.Manager<InboxTimer>("InboxTimer");

    public static string CategoryEnumToStr(eInboxCategory category) => Names.ElementAtOrDefault((int)category) ?? "";

    public static eInboxCategory CategoryStrToEnum(string text) =>
        Array.IndexOf(Names, text) is >= 0 and var index ? (eInboxCategory)index : eInboxCategory.E_UNKNOWN;

    /// <summary>Null while the category has no letters.</summary>
    public InboxTray? getTray(eInboxCategory category) => mCategories.GetValueOrDefault(category);

    public void deleteLetter(string id)
    {
        getTray(CategoryOf(id))?.deleteLetter(id);
        taken.Add(id);
    }

    public void loadPersistence(JsonNode? data)
    {
        mCategories.Clear();
        JsonNode?[] letters = [.. data.Items("inbox") ?? []];
        taken.IntersectWith(letters.Select(static letter => letter.Text("id")));
        foreach (var letter in letters)
        {
            var category = CategoryOf(letter.Text("id"));
            if (category == eInboxCategory.E_UNKNOWN || taken.Contains(letter.Text("id"))) continue;
            if (!mCategories.TryGetValue(category, out var tray)) mCategories[category] = tray = new();
            tray.addLetter(letter);
        }
    }

    /// <summary>An id is the category, "#", and the rest.</summary>
    private static eInboxCategory CategoryOf(string id) => id.Split('#') is [var category, _] ? CategoryStrToEnum(category) : eInboxCategory.E_UNKNOWN;
}

/// <summary>Decides when the inbox is fetched again: when somebody knows of a new letter, and once after midnight.</summary>
public sealed class InboxTimer : Component
{
    private bool mDirty;
    private bool mNeeded;

    public void needCallInbox() => mNeeded = true;

    /// <summary>Fetches, if it is due.</summary>
    public void callInbox()
    {
        if (!mNeeded) return;
        mNeeded = false;
        ManagerGameFlow.getThis().addActionInboxGetAll();
    }

    protected override void OnFrame()
    {
        var now = TimeUtils.Local(World.Current.Clock.UtcNow);
        if (now.Hour != 0) return;
        if (now.Minute == 0) mDirty = true;
        else if (mDirty && now.Minute == 1) (mDirty, mNeeded) = (false, true);
    }
}
