using Stonewake.Engine.Ui;
using static Stonewake.Game.Platform.GameNotificationsManager;
using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Tests.Platform;

public sealed class BadgeTests
{
    private readonly TestGame game = new();

    private static GameNotificationsManager Badges => Instance;

    private static string Shown(SceneObject place) =>
        place.GetBelow<NotificationGlobe>() is { } globe && globe.Get<AlphaGroup>()!.Alpha > 0 ? globe.Get<TextView>()!.Text : "";

    private void Run(double seconds)
    {
        for (var i = 0; i < seconds * 30; i++)
        {
            game.Host.RunFrame();
            Badges.update();
        }
    }

    [Fact]
    public void A_badge_follows_what_waits_for_the_player()
    {
        var button = new SceneObject("Inbox", rect: true);
        Badges.addNotification(E_HAVE_INBOX_ENERGY, button, NotificationGlobeType.RED);
        Assert.Equal("", Shown(button));
        var letters = new JsonArray();
        foreach (var type in new[] { "energy", "energy", "sc" })
            letters.Add((JsonNode)new JsonObject
            {
                ["id"] = $"gift#{letters.Count}", ["src"] = "ach", ["type"] = type, ["qty"] = 1,
                ["creation"] = 0, ["validUntil"] = (TimeUtils.NowServerDouble + 3600) * 1000
            });
        InboxManager.Instance.loadPersistence(new JsonObject { ["inbox"] = letters });
        Run(1.5);
        Assert.Equal("", Shown(button));
        Run(1);
        Assert.Equal("2", Shown(button));
        InboxManager.Instance.loadPersistence(null);
        Badges.forceExecute();
        Run(0.01);
        Assert.Equal("", Shown(button));
    }

    [Fact]
    public void Badges_of_one_kind_live_by_themselves()
    {
        SceneObject closed = new("Closed", rect: true), open = new("Open", rect: true), ruled = new("Ruled", rect: true);
        var (has, heard, asked) = (true, new List<bool>(), 0);
        Badges.addNotification(E_AUTOFOCUS_UNLOCKED, closed, () => asked++ >= 0, null, NotificationGlobeType.BLUE);
        Badges.addNotification(E_AUTOFOCUS_UNLOCKED, open, () => has, heard.Add, NotificationGlobeType.NONE);
        Badges.addNotification(E_AUTOFOCUS_UNLOCKED, ruled, NotificationGlobeType.RED);
        Assert.Equal(("!", "!"), (Shown(closed), Shown(ruled)));
        closed.DestroyNow();
        has = false;
        PersistenceManager.Instance.UnlockedAutofocus = true;
        Run(5);
        Assert.Equal(("", 1), (Shown(ruled), asked));
        Assert.Equal([true, false], heard);
    }

    [Fact]
    public void A_broken_check_is_told_and_stops_no_other()
    {
        var place = new SceneObject("Place", rect: true);
        Badges.addNotification(NONE, place, static () => throw new InvalidOperationException("no team"), null, NotificationGlobeType.RED);
        Badges.addNotification(NONE, place, static () => true, null, NotificationGlobeType.RED);
        Run(3);
        Assert.Contains(game.Messages, static message => message.Contains("no team"));
        Assert.Contains(place.GetAllBelow<NotificationGlobe>(), static globe => globe.Get<AlphaGroup>()!.Alpha == 1);
    }
}

/// <summary>Every kind of badge, from what the game knows to what the player sees.</summary>
public sealed class BadgeKindTests
{
    /// <summary>What stands there when something of everything waits. The others show only by a check of their own.</summary>
    private static readonly Dictionary<eNotificationType, string> Waiting = new()
    {
        [E_FREE_LOTTERY] = "1", [E_MISSIONS_OR_ACHIEVEMENTS_TO_GRANT] = "4", [E_MISSIONS_TO_GRANT] = "!", [E_ACHIEVEMENTS_TO_GRANT] = "4",
        [E_HAVE_GATCHA] = "99+", [E_HAVE_GATCHA_CHEST] = "99+", [E_HAVE_GATCHA_STONE] = "99+",
        [E_HAVE_GATCHA_ELEMENTAL_STONE] = "99+", [E_HAVE_GATCHA_JOKER] = "99+",
        [E_HAVE_NEW_CREATURES] = "1", [E_HAVE_NEW_INBOX_ITEM] = "2", [E_HAVE_INBOX_ENERGY] = "1", [E_HAVE_INBOX_NOT_ENERGY] = "1",
        [E_HAVE_SPELL_POINTS] = "99+", [E_HAVE_PVP_PENDING_REWARDS] = "1",
        [E_GUILDS_CHANGED] = "!", [E_MAGICAL_SHOP] = "!", [E_GUILD_RAIDS] = "!",
        [E_NEW_SKIN] = "!", [E_BUBBLE_COMPLETED] = "!", [E_BUBBLE_COMPLETED_BUTTON] = "!",
        [E_FREE_SHOP_ITEMS] = "2", [E_FREE_SHOP_ITEMS_INSIDE] = "!",
        [E_HAVE_SD_NOTIFICATIONS] = "!", [E_HAVE_CHAT_MESSAGE] = "!", [E_AUTOFOCUS_UNLOCKED] = "!",
        [E_HAVE_TRIGGERED_OFFERS] = "!", [E_HAVE_STARTER_OFFERS] = "!", [E_HAVE_EVOLUTION_OFFERS] = "!", [E_EXPEDITION_COLLECT] = "!", [E_HAVE_PARCEL] = "!",
    };

    private static PersistenceManager Seen => PersistenceManager.Instance;

    [Fact]
    public void Nothing_shows_where_nothing_waits()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.Settle();
        foreach (var type in Enum.GetValues<FreebiesManager.eType>()) FreebiesManager.Instance.setRemainingTime(type, 3600);
        foreach (var skin in SkinsManager.Instance.All) Seen.addSeenSkin(skin.Sku);
        for (var group = 0; group <= ScreenShop.TABS_COUNT; group++)
            foreach (var gift in ShopManager.Instance.getItemsForGroup(group, ShopManager.EShopType.E_NORMAL).Where(static item => item.IsGift))
                FreebiesManager.Instance.setRemainingTimeShop(gift.Sku, 3600);
        foreach (var offers in (string[])["", "starter", "evolution", "appliesToAll"]) ShopManager.Instance.SeenOffers.Add(offers);
        (Seen.SeenDailyMissions, Seen.SeenGuildChatNewMessages, Seen.UnlockedAutofocus, Seen.SeenCurrentBubbleMission) = (true,
            true, true, MissionsManager.Instance.getCurrentBubbleTaskSku());
        ManagerLiveEvents.getThis().allEventsSeen();
        DailyRewardsManager.Instance.loadPersistence(new JsonObject { ["remaining"] = 3600_000 });
        Assert.Equal("", string.Join(' ', Shown().Select(static badge => $"{badge.Key}:{badge.Value}")));
    }

    [Fact]
    public void Each_kind_shows_what_waits()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Settle();
        game.RunUntil(static () => LandExpeditionsManager.Instance.GetExpeditions().Count > 0);
        game.Go(ManagerGameFlow.eGameState.E_BATTLE_PASS);
        game.Pass(TimeSpan.FromDays(2));
        LandExpeditionsManager.Instance.GetExpeditions()[0].CurrentExpedition.StartTime = 1;
        CreatureManager.Instance.Obtained.creaturesViewed();
        CreatureManager.Instance.addCreature("creature_0000");
        InboxManager.Instance.loadPersistence(JsonNode.Parse("""
            { "inbox": [{ "id": "gift#1", "src": "ach", "type": "energy", "qty": 1, "creation": 0, "validUntil": 99999999999999 }, { "id": "gift#2", "src": "ach", "type": "sc", "qty": 1, "creation": 0, "validUntil": 99999999999999 }] }
            """));
        PVPManager.Instance.PendingRewards["last"] = [];
        ManagerGuilds.getThis().UserRequests["hall"] = new("hall", ManagerGuilds.eRequestStatus.REJECTED);
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        Seen.SeenGuildChatNewMessages = false;
        var steps = BattlePassManager.Instance.CountUncollectedRewardsAvailable();
        var events = ManagerLiveEvents.getThis().EventIds
            .Count(static code => ManagerLiveEvents.getThis().getState(code) == LiveEventsManager.LiveEventState.E_ACTIVE);
        Assert.True(steps > 0 && events > 0);
        Assert.Equal(Write(new(Waiting) { [E_BATTLE_PASS_REWARD_AVAILABLE] = $"{steps}", [E_HAVE_NEW_EVENTS] = $"{events}" }), Write(Shown()));
    }

    private static string Write(Dictionary<eNotificationType, string> badges) =>
        string.Join('\n', badges.OrderBy(static badge => badge.Key).Select(static badge => $"{badge.Key}: {badge.Value}"));

    private static Dictionary<eNotificationType, string> Shown()
    {
        var shown = new Dictionary<eNotificationType, string>();
        foreach (var kind in Enum.GetValues<eNotificationType>())
        {
            var place = new SceneObject(kind.ToString(), rect: true);
            Instance.addNotification(kind, place, NotificationGlobeType.RED);
            if (place.GetBelow<NotificationGlobe>() is { } globe && globe.Get<AlphaGroup>()!.Alpha > 0) shown[kind] = globe.Get<TextView>()!.Text;
        }
        return shown;
    }
}
