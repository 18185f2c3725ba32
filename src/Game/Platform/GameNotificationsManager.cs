using System.Collections.Frozen;

namespace Stonewake.Game.Platform;

/// <summary>
/// Shows at buttons and list items that something waits there for the player. What
/// decides that stands with each feature, marked by <see cref="BadgeAttribute"/>.
/// </summary>
public sealed partial class GameNotificationsManager
{
    public enum eNotificationType
    {
        E_FREE_LOTTERY, E_MISSIONS_OR_ACHIEVEMENTS_TO_GRANT, E_MISSIONS_TO_GRANT,
        E_ACHIEVEMENTS_TO_GRANT, E_HAVE_GATCHA, E_HAVE_GATCHA_CHEST, E_HAVE_GATCHA_STONE,
        E_HAVE_GATCHA_ELEMENTAL_STONE, E_HAVE_GATCHA_JOKER, E_HAVE_NEW_CREATURES, E_HAVE_NEW_INBOX_ITEM, E_HAVE_INBOX_ENERGY, E_HAVE_INBOX_NOT_ENERGY,
        E_HAVE_SPELL_POINTS, E_HAVE_PVP_PENDING_REWARDS, E_HAVE_CREATURE_UPGRADES, E_HAVE_NEW_EVENTS, E_GUILDS_CHANGED, E_MAGICAL_SHOP, E_GUILD_QUESTS,
        E_GUILD_QUESTS_MISSIONS, E_GUILD_QUESTS_PARTICIPATION, E_GUILD_RAIDS, E_NEW_SKIN, E_NEW_MESSAGE, E_BUBBLE_COMPLETED_BUTTON, E_BUBBLE_COMPLETED,
        E_BATTLE_PASS_REWARD_AVAILABLE, E_FREE_SHOP_ITEMS, E_FREE_SHOP_ITEMS_INSIDE, E_HAVE_SD_NOTIFICATIONS, E_HAVE_CHAT_MESSAGE, E_AUTOFOCUS_UNLOCKED,
        E_HAVE_TRIGGERED_OFFERS, E_HAVE_STARTER_OFFERS, E_HAVE_EVOLUTION_OFFERS, E_HAVE_EVENT_OFFERS, E_EXPEDITION_COLLECT, E_HAVE_PARCEL,
        /// <summary>For a badge that only its own check decides about.</summary>
        NONE,
    }

    /// <summary>`NONE` makes no globe: a callback shows the badge.</summary>
    public enum NotificationGlobeType { NONE, BLUE, RED }

    /// <summary>Seconds. Some rules walk through all letters or missions.</summary>
    private const double Interval = 2;

    private static readonly Lazy<FrozenDictionary<eNotificationType, Func<BadgeSign>>> Rules = new(static () =>
        Marked.Methods<BadgeAttribute, Func<BadgeSign>>()
            .SelectMany(static rule => rule.Mark.Types.Select(type => (Type: type, rule.Call)))
            .ToFrozenDictionary(static rule => rule.Type, static rule => rule.Call));

    private readonly List<GameNotificationHandler> mNotifications = [];
    private double mLastTime = World.Current.Clock.RealTime;
    private bool mForceExecuteNextUpdate;

    public static GameNotificationsManager Instance => SingletonManager.Get<GameNotificationsManager>();

    /// <summary>The game's own rule for this kind decides.</summary>
    public void addNotification(eNotificationType type, SceneObject? place, NotificationGlobeType globe)
    {
        if (place.Exists()) Add(new GameNotificationHandler(type, place, globe));
    }

    /// <param name="check">Decides in place of the kind's rule, which still says the number.</param>
    /// <param name="launches">Shows or hides the badge in place of a globe.</param>
    public void addNotification(eNotificationType type, SceneObject? place, Func<bool>? check, Action<bool>? launches, NotificationGlobeType globe) =>
        Add(new GameNotificationHandler(type, place, globe) { CheckFunction = check, Callback = launches });

    public void addNotification(eNotificationType type, Action<bool>? callback, SceneObject? place, NotificationGlobeType globe)
    {
        if (callback is not null) Add(new GameNotificationHandler(type, place, globe) { Callback = callback });
    }

    /// <summary>Something has changed: all badges follow in the next frame.</summary>
    public void forceExecute() => mForceExecuteNextUpdate = true;

    public void update()
    {
        FollowPlayer();
        var now = World.Current.Clock.RealTime;
        if (!mForceExecuteNextUpdate && now - mLastTime < Interval) return;
        (mLastTime, mForceExecuteNextUpdate) = (now, false);
        mNotifications.RemoveAll(static badge => badge.needsToRemove());
        var signs = new Dictionary<eNotificationType, BadgeSign>();
        // A callback may add others.
        foreach (var badge in mNotifications.ToArray())
        {
            if (!signs.TryGetValue(badge.Type, out var sign)) signs[badge.Type] = sign = SignOf(badge.Type);
            Show(badge, sign);
        }
    }

    /// <summary>Nothing for a kind without a rule.</summary>
    public static BadgeSign SignOf(eNotificationType type)
    {
        if (!Rules.Value.TryGetValue(type, out var rule)) return false;
        try { return rule(); }
        catch (Exception error)
        {
            World.Current.Log.Error($"The badge {type} cannot be decided: {error}");
            return false;
        }
    }

    /// <summary>A screen's mistake keeps no other badge from its turn.</summary>
    private static void Show(GameNotificationHandler badge, BadgeSign sign)
    {
        try { badge.Show(sign); }
        catch (Exception error) { World.Current.Log.Error($"The badge {badge.Type} cannot be shown: {error}"); }
    }

    private void Add(GameNotificationHandler badge)
    {
        mNotifications.RemoveAll(static other => other.needsToRemove());
        mNotifications.Add(badge);
        Show(badge, SignOf(badge.Type));
    }
}
