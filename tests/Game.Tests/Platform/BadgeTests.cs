using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;
using Stonewake.Game.Core;
using Stonewake.Game.Economy;
using Stonewake.Game.Platform;
using Stonewake.Game.Ui.Widgets;
using System.Text.Json.Nodes;
using static Stonewake.Game.Platform.GameNotificationsManager;
using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Tests.Platform;

public sealed class BadgeTests
{
    private readonly TestGame game = new();

    private static GameNotificationsManager Badges => Instance;

    private static string Shown(SceneObject place) => place.GetBelow<NotificationGlobe>() is { } globe && globe.Get<AlphaGroup>()!.Alpha > 0 ? globe.Get<TextView>()!.Text : "";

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
            letters.Add((JsonNode)new JsonObject { ["id"] = $"gift#{letters.Count}", ["src"] = "ach", ["type"] = type, ["qty"] = 1, ["creation"] = 0, ["validUntil"] = (TimeUtils.NowDouble + 3600) * 1000 });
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
