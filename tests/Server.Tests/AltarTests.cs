using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Server.Tests;

/// <summary>The Warming Stone, as a player uses it.</summary>
public sealed class AltarTests
{
    private const string Nimbling = "creature_0275";

    /// <summary>Tea, star, lesson, shape, another try and badge. After each of them the server has the same.</summary>
    [Fact]
    public void A_creature_goes_through_all_rites()
    {
        using var game = new PlayedGame(rich: true, newPlayer: static account => account["creatures"] = new JsonArray(
            [.. Enumerable.Range(0, 9).Select(static number => (JsonNode)new JsonObject
            {
                ["sku"] = Nimbling, ["rank"] = 2, ["level"] = number == 0 ? 3 : 15, ["xp"] = number == 0 ? 300 : 100_000
            })]));
        game.LogIn();
        var id = CreatureManager.Instance.ObtainedSkus[0];
        game.Tap("TeamManagementButton");
        game.Go(E_GOD_ALTAR, id);

        game.Tap("ButtonLevelUp");
        var slider = game.Find("Slider")!.Get<ValueSlider>()!;
        slider.Value = slider.Largest;
        game.Tap("ButtonUpgrade");
        game.RunUntil(static () => PopupManager.Instance.exists("MaxLevel"));
        game.Run(1);
        game.Tap("ButtonOk");
        Assert.Equal((2, 15), (Creature().Rank, Creature().Level));
        Agrees();

        game.Tap("TabRankUp");
        game.Tap("ButtonRankUp");
        game.Run(1);
        ListCreatureCircularCard[] helpers = [.. game.Find("CBox")!.GetAllBelow<ListCreatureCircularCard>().Take(2)];
        foreach (var card in helpers) game.Tap(card.Owner);
        var glyph = RuneManager.Instance.Obtained.Keys.First();
        CreatureManager.Instance.get(helpers[0].Sku)!.addRuneSku(glyph);
        ManagerGameFlow.getThis().addActionCreatureRuneCouple(glyph, helpers[0].Sku);
        // Nobody loses a glyph with its wearer without being asked.
        game.Tap("ButtonBless");
        game.Tap("ButtonNo");
        Assert.Equal((2, true), (Creature().Rank, RuneManager.Instance.Obtained.ContainsKey(glyph)));
        game.Tap("ButtonBless");
        game.Tap("ButtonYes");
        Continue();
        Assert.Equal((3, 1), (Creature().Rank, Creature().Level));
        Agrees();

        game.Tap("TabSkillUp");
        game.Tap("ButtonSkillBless");
        game.Run(1);
        game.Tap("ButtonAutoFill");
        game.Tap("ButtonBless");
        Assert.Equal(1, Creature().AllSpells().Sum(static spell => spell.Level));
        Agrees();

        game.Tap("TabEvolve");
        game.Tap("ButtonEvolve");
        Continue();
        Assert.Contains(Creature().Sku, CreatureManager.Instance.get(Nimbling)!.EvolutionSkus);
        Agrees();

        game.Tap("TabEvolve");
        game.Tap("ButtonReroll");
        game.Tap("RerollButton");
        Continue();
        Assert.Contains(Creature().Sku, CreatureManager.Instance.get(Nimbling)!.EvolutionSkus);
        Agrees();

        game.RunUntil(static () => ScreenGodAltar.Open!.IsFullyLoaded);
        game.Press(Engine.Input.Key.Back);
        id = CreatureManager.Instance.Obtained.items().First(static creature => creature is { Sku: Nimbling, Level: 15 }).ID;
        game.Go(E_GOD_ALTAR, id);
        game.Tap("TabHeroic");
        game.Tap("ButtonBonuses");
        Assert.True(PopupManager.Instance.exists("HeroicBonuses"));
        game.Press(Engine.Input.Key.Back);
        game.Tap("ButtonInfo");
        var pages = game.Find("Scroll")!.GetAbove<ScrollableBulletInfo>()!;
        game.Tap("BulletAnchorButton2");
        game.Run(1);
        Assert.Equal((2, 1f), (pages.CurrentPage, game.Find("Scroll")!.Get<ScrollView>()!.NormalisedPosition.X));
        game.Press(Engine.Input.Key.Back);
        game.Tap("ButtonHeroicAction");
        game.Tap("ButtonSelect");
        game.Run(1);
        game.Go(E_CHARACTER_DETAIL, id, "OWN");
        game.Press(Engine.Input.Key.Back);
        Assert.Equal(E_GOD_ALTAR_HEROIC, ManagerGameFlow.getThis().CurrentState);
        game.Tap(game.Find("CBox")!.GetBelow<ListCreatureCircularCard>()!.Owner);
        game.Tap("ButtonBless");
        Continue();
        Assert.Equal(1, Creature().HeroicRank);
        Agrees();

        CreatureData Creature() => CreatureManager.Instance.get(id)!;

        void Continue()
        {
            game.RunUntil(static () => ScreenManager.Instance.get("GodAltarResult").Exists(out var result)
                && result.Get<ScreenGodAltarResult>()!.IsFullyLoaded);
            game.Run(1);
            game.Tap("ButtonContinue");
        }

        void Agrees()
        {
            game.Settle();
            Assert.DoesNotContain(game.Messages,
                static message => message.Contains("Out of step", StringComparison.Ordinal) || message.StartsWith("E", StringComparison.Ordinal));
            var before = Holdings.Now();
            game.Restart();
            var differences = Holdings.Differences(before, Holdings.Now());
            Assert.True(differences.Length == 0, differences);
            game.Tap("TeamManagementButton");
            game.Go(E_GOD_ALTAR, id);
        }
    }
}
