using Stonewake.Game.Tests.Battle;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Tests.Avatars;

/// <summary>Who the player is and what he has learned.</summary>
public sealed class AvatarTests
{
    private const string Anima = "magic_house_0000", Materia = "magic_house_0002";

    private readonly TestGame game = new();
    private readonly AvatarManager avatar = AvatarManager.Instance;

    private void Load(string house, params string[] nodes) =>
        avatar.loadAvatar(new JsonObject
        {
            ["magicHouse"] = house, ["progressionNodes"] = new JsonArray([.. nodes.Select(static node => JsonValue.Create(node))])
        },
            30, 0);

    private static string[] Way(string name) => [$"node_{name}_a", $"node_{name}_b", $"node_{name}_c"];

    /// <summary>Ways that were gone to their end, and what the tree says then.</summary>
    [Theory]
    [InlineData("", "", 0, "")]
    [InlineData("anima_1_2", "1,2", 3, "node_main_anima_1_2")]
    [InlineData("anima_1_1 anima_2_2", "2,2", 3, "node_main_anima_1_1")]
    public void The_tree_knows_how_far_the_player_has_come(string ways, string highest, int last, string chosenFirst)
    {
        Load(Anima, [.. ways.Split(' ', StringSplitOptions.RemoveEmptyEntries).SelectMany(Way)]);
        Assert.Equal((highest, last, chosenFirst), (avatar.getHighestPosition(), avatar.countLastNode(), avatar.getMainNodeAtPosition(1, Anima)?.Sku ?? ""));
        Assert.Equal(ways != "", avatar.obtainedAll(1));
        Assert.Equal(last, avatar.removeLastNode());
    }

    [Fact]
    public void Each_spell_has_its_own_effects_and_each_effect_its_own_values()
    {
        Load(Materia, [.. Way("materia_1_1"), .. Way("materia_2_2"), .. Way("materia_3_2"), "node_materia_4_2_a"]);
        var (mine, other) = (avatar.getSpell()!, avatar.getSpell(Materia, ["node_materia_2_1_a"])!);
        var fresh = avatar.getSpell(Materia, ["node_materia_2_2_a", "node_materia_4_2_a"])!;

        Assert.Equal(["attack", "increaseDefense", "bleeding"], mine.SpellIngredients.Select(static effect => effect.Name));
        Assert.True(mine.SpellIngredients[0].Amount > fresh.SpellIngredients[0].Amount);
        Assert.True(mine.SpellIngredients[1].Percentage > fresh.SpellIngredients[1].Percentage);
        Assert.Equal(fresh.SpellIngredients[2].Amount, mine.SpellIngredients[2].Amount);
        Assert.Equal(["attack", "decreaseDefense"], other.SpellIngredients.Select(static effect => effect.Name));
        Assert.Equal(fresh.SpellIngredients[0].Amount, other.SpellIngredients[0].Amount);
        Assert.Empty(mine.SpellIngredients.Intersect(avatar.getSpell()!.SpellIngredients));
        Assert.Equal(0.027f, avatar.Speed, 1e-5f);
    }

    /// <summary>An avatar acts on a whole side, or on one friend.</summary>
    [Fact]
    public void Every_purchase_changes_something()
    {
        Load(Anima);
        for (var column = 1; column <= avatar.MaxCol; column++)
            foreach (var way in new[] { Anima, "magic_house_0001", Materia }.SelectMany(house => avatar.getSkusForColumn(column, house).Split(';')))
            {
                var (bought, next, later) = avatar.getNodeSkusWithSku(way);
                Assert.Equal((0, "", 3), (bought.Count, next, later.Count));
                Assert.All(later, sku => Assert.True(Does(avatar.getNode(sku)!), sku));
            }

        static bool Does(ISpellNode node) => node.Speed > 0 || AvatarSpell.StepOf(node) is not null
            || AvatarSpell.EffectOf(node)?.Target is TIngredient.eTarget.E_TARGET_ALLY or TIngredient.eTarget.E_ALL_ALLY or TIngredient.eTarget.E_ALL_ENEMY;
    }

    /// <summary>Of two changes of one stat, whoever has his turn keeps the one that came last.</summary>
    [Fact]
    public void No_purchase_makes_the_choir_weaker_for_one_friend()
    {
        Load(Anima, [.. ((string[])["1_1", "2_1", "3_1", "4_2", "5_1", "6_2"]).SelectMany(static place => Way("anima_" + place))]);
        var friend = new TestBattle(game, "sku:creature_0002,level:10").Ally();
        foreach (var effect in avatar.getSpell()!.SpellIngredients.FindAll(static effect => effect.Type == eType.E_INCREASE_ATTACK))
        {
            var before = friend.getTotalAttack();
            effect.CanSubstractOnThisTurn = false;
            friend.addActiveIngredient(effect);
            Assert.True(friend.getTotalAttack() >= before);
        }
    }

    /// <summary>Other content may have no prices for spells, or no faces to choose.</summary>
    [Theory]
    [InlineData("avatarProgressionPricesDefinitions.xml")]
    [InlineData("avatarHeadsDefinitions.xml")]
    public void A_newcomer_stays_in_his_house_without(string table)
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        using (var played = new PlayedGame(assets: PlayedGame.Altered(folder, table, "<Definition ", "<Removed ")))
        {
            played.LogIn();
            played.Go(ManagerGameFlow.eGameState.E_AVATAR);
            played.Go(ManagerGameFlow.eGameState.E_AVATAR_PROGRESSION);
            played.Tap("ButtonChangeHouse");
            played.Restart();
            Assert.Equal(Anima, AvatarManager.Instance.HouseSku);
        }
        Patience.Delete(folder);
    }

    [Theory]
    [InlineData(" Ann\u200B ", "Ann")]
    [InlineData("Noe\u0301", "Noe\u0301")]
    [InlineData("\u200B\u200B\u200B", "")]
    [InlineData("\u3164\u2800", "")]
    public void A_name_without_visible_letters_is_refused(string typed, string name) => Assert.Equal(name, UIUtils.trimUnseen(typed));

    [Fact]
    public void A_sign_that_cannot_be_shown_cannot_be_typed()
    {
        using var played = new PlayedGame();
        played.LogIn();
        played.Open<PopupAvatarName>("AvatarName");
        played.Write("Name", "🐉Jörg小Ж👩‍🚀");
        played.Settle();
        Assert.Equal("Jörg小Ж", AvatarManager.Instance.Name);
    }

    [Fact]
    public void A_look_comes_back_as_it_was_sent()
    {
        avatar.loadAvatar(new JsonObject { ["genre"] = "girl", ["hairColor"] = "#C2552E", ["head"] = "3" }, 4, 50);
        var sent = avatar.AvatarData!.Write();
        Assert.Equal(("girl", "c2552e", "3", "1", "0066a7"),
            ((string)sent["genre"]!, (string)sent["hairColor"]!, (string)sent["head"]!, (string)sent["overHead"]!, (string)sent["eyesColor"]!));
        Assert.Equal(sent.ToJsonString(), TAvatarData.loadAvatarData(sent, 1, 0).Write().ToJsonString());
    }

    /// <summary>Level 2 begins at 12, level 3 at 24, and the last one is the end.</summary>
    [Fact]
    public void Experience_gives_one_level_at_a_time_until_the_last()
    {
        TestGame.Change("avatarProgressionDefinitions", ("avatar_level_02", "xpNeeded", "12"), ("avatar_level_03", "xpNeeded", "24"));
        avatar.loadAvatar(null, 1, 0);
        Gain(12);
        Assert.Equal(1, avatar.Level);
        Gain(20);
        Assert.Equal((2, 20, 12), (avatar.Level, avatar.XPRelative, avatar.MaxXPRelative));
        Gain(0);
        Assert.Equal(3, avatar.Level);

        avatar.loadAvatar(null, avatar.MaxLevel - 1, avatar.GetLevelNode(avatar.MaxLevel - 1)!.XPNeeded);
        Gain(10_000_000);
        Gain(5);
        Assert.Equal((avatar.MaxLevel, avatar.MaxXP, 0, 0), (avatar.Level, avatar.XP, avatar.XPRelative, avatar.MaxXPRelative));
        Assert.Equal(avatar.MaxLevel, avatar.GetLevelFromXP(avatar.XP));

        void Gain(int xp) => avatar.incXP(TrackingStatesManager.eWhere.Dungeon, xp, null);
    }
}
