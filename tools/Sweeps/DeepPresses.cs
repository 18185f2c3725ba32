/*
 * Lists presses that need a choice made first, each with a name, the steps that lead up to it and
 * the name of the last button. The steps stop before that button; DoubleSweep presses it, so that
 * it can vary how. They count on a player made by Begin and then given things to collect by Earn.
 * ToStone and Helpers do what several of the ways share: opening the stone for a certain creature
 * and finding the cards that can be tapped.
 */
using Stonewake.Engine.Ui;
using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>Presses before which something has to be chosen. Nobody finds them by trying each thing once.</summary>
internal static class DeepPresses
{
    /// <summary>
    /// Begin creates creatures with this sku and ToStone looks for the same one, so the two have to
    /// agree.
    /// </summary>
    private const string Nimbling = "creature_0275";

    /// <summary>The way to the last press, and that one.</summary>
    public static readonly (string Name, Action<Player> Prepare, string Press)[] All =
    [
        ("tea", static player =>
        {
            // Number 0 is the creature of level 3, the only one made below level 15.
            ToStone(player, 0);
            player.Game.Tap("ButtonLevelUp");
            var slider = player.Game.Find("Slider")!.Get<ValueSlider>()!;
            slider.Value = slider.Largest;
        }, "ButtonUpgrade"),
        ("a star", static player =>
        {
            ToStone(player, 1, ",toRankUp");
            player.Game.Tap("ButtonRankUp");
            player.Wait(1);
            // The array fixes both cards before the first tap, so a tap that changes the list
            // can't change the choice.
            foreach (var card in Helpers(player).Take(2).ToArray()) player.Game.Tap(card.Owner);
        }, "ButtonBless"),
        ("a lesson", static player =>
        {
            ToStone(player, 1, ",toSkillUp");
            player.Game.Tap("ButtonSkillBless");
            player.Wait(1);
            // One helper is enough here, where a star takes two. With none to tap, First throws.
            player.Game.Tap(Helpers(player).First().Owner);
        }, "ButtonBless"),
        ("a badge", static player =>
        {
            ToStone(player, 1, ",toHeroic");
            player.Game.Tap("ButtonHeroicAction");
            player.Game.Tap("ButtonSelect");
            player.Wait(1);
            player.Game.Tap(Helpers(player).First().Owner);
        }, "ButtonBless"),
        ("a glyph raised", static player =>
        {
            player.Game.Go(E_CHARACTER_MANAGEMENT);
            player.Game.Go(E_CHARACTER_MANAGEMENT_RUNES, CreatureManager.Instance.ObtainedSkus[0]);
            // Takes whichever glyph comes first, so the player must own one by now.
            player.Game.Go(E_CHARACTER_MANAGEMENT_RUNES_POWER_UP, RuneManager.Instance.Obtained.Keys.First());
        }, "ButtonPowerup"),
        ("a card's guest", static player => player.Game.Go(E_GATCHA, "toJoker"), "ButtonOpen"),
        ("the guild's trunk", static player =>
        {
            // The guild has to be known and at rest before its hall is opened.
            player.Until(static () => ManagerGuilds.getThis() is { IsIdle: true, UserGuildId.Length: > 0 });
            player.Game.Go(E_GUILDS_MAIN);
            player.Game.Tap("ButtonRaids");
        }, "ButtonUseKeys"),
        ("an errand", static player => player.Game.Go(E_MISSIONS), "ButtonCollect"),
        ("an event's errand", static player =>
        {
            player.Game.Go(E_EVENTS);
            player.Rest();
            var running = ManagerLiveEvents.getThis();
            // Several events may be shown, so the one with an errand ready is looked for. If there
            // is none, First throws, DoubleSweep.Play catches it, and RunDeep reports that the
            // press can't be tried.
            var poster = player.Game.Places().First().GetAllBelow<EventsItem>()
                .First(poster => running.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, poster.EventId).Count > 0);
            player.Game.Tap(poster.Owner);
        }, "ButtonCollect"),
        ("a boat that is home", Trips.ToFerry, "ButtonCollect"),
        ("an outing", Trips.ToOuting, "ButtonSelectQuest"),
    ];

    /// <summary>Creatures for the stone. One is young.</summary>
    public static Player Begin() => Player.Begin(rich: true, more: static account => account["creatures"] = new JsonArray(
        [.. Enumerable.Range(0, 9).Select(static number => (JsonNode)new JsonObject
        {
            // All nine have rank 2. The first gets level 3 with 300 xp, the other eight level 15
            // with 100000.
            ["sku"] = Nimbling, ["rank"] = 2, ["level"] = number == 0 ? 3 : 15, ["xp"] = number == 0 ? 300 : 100_000
        })]));

    /// <summary>Something waits to be collected.</summary>
    public static void Earn(Player player)
    {
        // Has to run after Begin and before the state is kept for replaying, or the ways that
        // collect something find nothing there.
        GuildLife.Found(player);
        Trips.Man(player);
        Trips.Sail(player);
        for (var card = 0; card < 3; card++)
        {
            PlayedGame.WinClinks();
            player.Game.Settle();
        }
    }

    /// <summary>Some of the list may be away.</summary>
    private static IEnumerable<ListCreatureCircularCard> Helpers(Player player) =>
        player.Game.Find("CBox")!.GetAllBelow<ListCreatureCircularCard>().Where(static card => card.IsClickable);

    /// <summary>
    /// The number counts by rising level: 0 is the young creature, 1 the first of those at level
    /// 15. The tab is hung onto the creature's ID as it stands, so it brings its own comma, as in
    /// ",toRankUp".
    /// </summary>
    private static void ToStone(Player player, int number, string tab = "")
    {
        var creature = CreatureManager.Instance.Obtained.items().Where(static creature => creature.Sku == Nimbling && creature.Rank == 2)
            .OrderBy(static creature => creature.Level).ElementAt(number);
        player.Game.Go(E_CHARACTER_MANAGEMENT);
        player.Game.Go(E_GOD_ALTAR, creature.ID + tab);
        player.Rest();
    }
}
