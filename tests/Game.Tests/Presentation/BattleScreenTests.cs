using Stonewake.Engine.Effects;
using Stonewake.Engine.Ui;
using Stonewake.Game.Tests.Battle;
using static Stonewake.Game.Presentation.BattleScreen.ScreenUISpell.eButtonState;

namespace Stonewake.Game.Tests.Presentation;

/// <summary>What the player sees of units and their spells.</summary>
public sealed class BattleScreenTests
{
    private readonly TestGame game = new();
    private readonly ScreenUI screen;
    private readonly Creature unit;

    public BattleScreenTests()
    {
        screen = ScreenManager.Instance.enqueue("UI", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenUI>()!;
        unit = Battle.mAlliesMgr.CreateAndAdd("sku:creature_0002,level:10", isEnemy: false)!;
        Battle.mEnemiesMgr.CreateAndAdd("sku:creature_0024,level:10", isEnemy: true);
    }

    private Scene Battle => screen.GameScene;
    private CreatureLifeBar Bar => unit.Canvas!.Lifebar!;

    private static float Fill(CreatureLifeBar bar, string part) => bar.Owner.FindBelow(part)!.Get<ImageView>()!.FillAmount;
    private float Alpha(string part) => UIUtils.getAlpha(Bar.Owner.FindBelow(part));

    private string[] Numbers() => [.. unit.Canvas!.Owner.GetAllBelow<CreatureDamagePoints>().Where(static shown => shown.Exists())
        .Select(static shown => shown.Owner.GetAllBelow<TextView>().Last().Text)];

    [Fact]
    public void A_life_bar_follows_life_shields_and_curses()
    {
        unit.addActiveIngredient(TestBattle.Effect("shield amount:100,turns:3"));
        unit.addActiveIngredient(TestBattle.Effect("curse amount:0.25,turns:3"));
        unit.setLife(unit.TotalLife * 0.29f);
        game.Host.RunFrame();
        Assert.Equal(0.29f, Fill(Bar, "LifeGreen"), 0.001f);
        Assert.Equal((1f, 0f), (Alpha("ShieldBar"), Alpha("LifeGreen")));
        Assert.Equal(0.25f, Fill(Bar, "LifeCurse"), 0.001f);
        Assert.True(Bar.Updating);

        // A new total keeps the share; from 30 percent on the bar is calm again.
        unit.TotalLife *= 2;
        game.Host.RunSeconds(0.3);
        Assert.Equal(0.29f, Fill(Bar, "LifeGreen"), 0.001f);
        Assert.False(Bar.Updating);
        unit.setLife(unit.TotalLife * 0.3f);
        game.Host.RunFrame();
        Assert.Equal(1, Alpha("LifeGreen"));
    }

    [Fact]
    public void Everybody_has_his_own_word_for_what_happens_to_all()
    {
        foreach (var one in new[] { unit, Battle.mEnemiesMgr.Units[0] }) one.generateIngredientFeedbackText("Stunned", positive: false);
        game.Host.RunFrame();
        Assert.Equal(2, ObjectSearch.FindAll<CreatureDamagePoints>().Count(static word => word.Owner.GetBelow<TextView>()!.Text == "Stunned"));
    }

    /// <summary>A word rises fast at first, so one that begins below an older one would catch up with it.</summary>
    [Theory]
    [InlineData(-60)]
    [InlineData(-20)]
    [InlineData(20)]
    public void Words_never_cover_those_of_a_neighbour(float below)
    {
        const float line = 36;
        CreatureIngredientFeedback[] units = [Unit(0), Unit(below)];
        units[0].Add("Fewer crits taken", positive: true);
        game.Host.RunSeconds(0.6);
        units[1].Add("Shared damage", positive: true);
        game.Host.RunFrame();
        CreatureDamagePoints[] words = [.. units.Select(static unit => unit.Owner.GetBelow<CreatureDamagePoints>()!)];
        for (; words[0].Alpha > 0.3f; game.Host.RunFrame())
            Assert.True(MathF.Abs(words[0].Node.Position.Y - words[1].Node.Position.Y) > line);

        static CreatureIngredientFeedback Unit(float height)
        {
            var unit = new SceneObject("Unit", rect: true).Add<CreatureIngredientFeedback>();
            unit.Node.Position = new Vector3(0, height, 0);
            return unit;
        }
    }

    [Fact]
    public void A_photograph_shows_no_mark_on_the_ground()
    {
        var everybody = game.World.Assets.Load<ObjectTemplate>("UI/Prefabs/InGame/AttackAllTip")!.Create();
        screen.MarkUnits(unit, null);
        PopupBattlePhoto.ShowBattleUI(false);
        Assert.False(everybody.ActiveSelf || ObjectSearch.FindAll<CreatureSelection>().Any());
        PopupBattlePhoto.ShowBattleUI(true);
        Assert.True(everybody.ActiveSelf);
    }

    [Fact]
    public void Nobody_is_so_tall_that_his_face_is_behind_his_bar()
    {
        var giant = Battle.mEnemiesMgr.CreateAndAdd("sku:boss_creature_0004,level:1,type:boss,scale:5", isEnemy: true)!;
        Assert.InRange(giant.Scale * giant.Anim!.Height, 3.9f, 4.2f);
    }

    /// <summary>In the campaign, in a tower and in a raid, which has no levels.</summary>
    [Theory]
    [InlineData("level_0003", "difficulty_level_0007", "3")]
    [InlineData("sd_level_0044", "sd_difficulty_0044", "1")]
    [InlineData("raid_level_0001", "raid_difficulty_0001", "")]
    public void Every_wave_tells_where_it_is(string level, string difficulty, string number)
    {
        screen.loadLevel(level, difficulty, []);
        screen.setFlag(2, 3);
        var panel = screen.Owner.FindBelow("LevelInfo")!;
        Assert.Equal((1f, "Wave 2 of 3", number), (UIUtils.getAlpha(panel), Text("WaveAmount"), Text("LevelNumber")));

        string Text(string part) => panel.FindBelow(part)!.Get<TextView>()!.Text;
    }

    [Fact]
    public void The_next_step_of_the_Stair_does_not_begin_with_the_number_of_the_last()
    {
        for (var step = 0; step < 2; step++)
        {
            screen.loadLevel($"toe_level_000{step}", $"toe_difficulty_level_000{step}", []);
            screen.setLevelInfoVisible(false);
            Assert.Equal(0, UIUtils.getAlpha(screen.Owner.FindBelow("LevelInfo")!));
            screen.setFlag(1, 1);
        }
    }

    [Fact]
    public void Numbers_come_one_after_the_other_unless_they_are_urgent()
    {
        var canvas = unit.Canvas!;
        canvas.generateMissPoints();
        canvas.generateDamagePoints(-12, critical: false, immediate: false);
        canvas.generateCharmPoints();
        canvas.generateCharmPoints();
        game.Host.RunFrame();
        Assert.Equal(["Miss"], Numbers());
        canvas.generateDamagePoints(-1234.9f, critical: false, immediate: true);
        Assert.Contains("1,234", Numbers());
        game.Host.RunFrame();
        Assert.Equal(["1,234"], Numbers());
        Assert.Equal(2, canvas.Waiting.Count);
        var later = new List<string>();
        for (var i = 0; i < 120; i++)
        {
            game.Host.RunFrame();
            later.AddRange(Numbers().Except(later));
        }
        Assert.Equal(["1,234", "12", "Too charmed!"], later);
    }

    [Theory]
    [InlineData("", E_SELECTED, E_ACTIVE, E_ACTIVE)]
    [InlineData("mute turns:2", E_SELECTED, E_MUTED, E_MUTED)]
    [InlineData("silence turns:2", E_SELECTED, E_ACTIVE, E_SILENCED)]
    [InlineData("cooldown", E_SELECTED, E_COOLDOWN, E_ACTIVE)]
    public void Buttons_tell_which_spells_can_be_cast(string effect, params ScreenUISpell.eButtonState[] states)
    {
        foreach (var spell in unit.ActiveSpells) spell.active();
        if (effect == "cooldown") unit.ActiveSpells[1].reset();
        else if (effect.Length > 0) unit.addActiveIngredient(TestBattle.Effect(effect));
        Battle.Selected = Scene.eSelectedSpell.E_SPELL_0;
        screen.configureSpells(unit, null);
        Assert.Equal(states, screen.Owner.GetAllBelow<ScreenUISpell>().Select(static button => button.ButtonState));
        Assert.Equal(states[1] == E_ACTIVE, screen.isCreatureSpellEnabled(1));
    }

    /// <summary>The button of the creature before is only put away.</summary>
    [Fact]
    public void Who_has_two_spells_has_no_third_to_cast()
    {
        screen.configureSpells(unit, null);
        Assert.True(screen.isCreatureSpellEnabled(2));
        screen.configureSpells(Battle.mAlliesMgr.CreateAndAdd("sku:creature_0003,level:10", isEnemy: false)!, null);
        Assert.Equal((true, false), (screen.isCreatureSpellEnabled(1), screen.isCreatureSpellEnabled(2)));
    }

    [Fact]
    public void The_muted_cannot_ask_to_go_home_from_a_raid()
    {
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        screen.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", [CreatureManager.Instance.addCreature("creature_0002")], safeMode: true);
        var fighter = Battle.Units(enemies: false).Find(static friend => friend.getActiveSpellEscape() is not null)!;
        fighter.addActiveIngredient(TestBattle.Effect("mute turns:2"));
        screen.configureSpells(fighter, null);
        Assert.Equal(E_MUTED, screen.Owner.FindBelow("CreatureSpellEscape")!.GetBelow<ScreenUISpell>()!.ButtonState);
    }

    [Fact]
    public void Effects_stand_beside_the_bar_parasites_first()
    {
        foreach (var effect in new[] { "increaseAttack percentage:0.2,turns:2", "parasite amount:0.05,amount2:0.05,turns:3", "stun turns:1", "dodge amount:0.1,turns:1,permanent:1" })
            unit.addActiveIngredient(TestBattle.Effect(effect));
        unit.addWoundPoints(3);
        game.Host.RunFrame();
        var cells = Bar.Owner.GetAllBelow<Icons>(inactive: false);
        Assert.Equal(["3", "2", "1", "", "3"], cells.Select(static cell => cell.Owner.FindBelow("Turns")!.Get<TextView>()!.Text));
        unit.addWoundPoints(-3);
        unit.Effects.RemoveAll(static _ => true);
        game.Host.RunFrame();
        Assert.Empty(Bar.Owner.GetAllBelow<Icons>(inactive: false));
    }

    /// <summary>A flame that belongs to the creature goes out with it; what the last blow shows does not.</summary>
    [Fact]
    public void The_dead_give_off_no_particles_until_they_come_back()
    {
        var flame = unit.Model!.Add<Emitter>();
        flame.Play();
        var blow = unit.Model!.Get<AEParticlesController>()!.AddParticle(
            game.World.Assets.Load<ObjectTemplate>("Particles/2D/ReviveBlocked"), unit.Model,
            new() { IsModelAround = true }, null, false, "")!.m_kParticleGO.GetBelow<Emitter>()!;
        blow.Play();
        unit.die();
        Assert.Equal((false, true), (flame.IsPlaying, blow.IsPlaying));
        unit.prepareToRevive(checkBlockRevive: false);
        unit.revive(unit.TotalLife);
        Assert.True(flame.IsPlaying);
    }

    [Fact]
    public void An_effect_is_seen_as_long_as_it_is_held()
    {
        unit.addActiveIngredient(TestBattle.Effect("poison turns:9,amount:0.01"));
        unit.addActiveIngredient(TestBattle.Effect("stun turns:9"));
        string[] reactions = ["ACTION_RECEIVE_POISON", "ACTION_RECEIVE_POISON", "ACTION_RECEIVE_STUN"];
        var shown = Array.ConvertAll(reactions, reaction =>
        {
            game.Host.RunFrame();
            return unit.Model!.Get<AEParticlesController>()!.AddParticle(game.World.Assets.Load<ObjectTemplate>("Scene/Effects/HeldPoison"),
                unit.Model, new() { IsModelAround = true }, null, true, reaction)!.m_kParticleGO;
        });
        Assert.Equal([false, true, true], Seen());
        unit.Effects.RemoveAll(static effect => effect.Reaction == "ACTION_RECEIVE_POISON");
        Assert.Equal([false, false, true], Seen());

        bool[] Seen()
        {
            game.Host.RunSeconds(3);
            return Array.ConvertAll(shown, static thing => thing.Exists() && thing.GetAllBelow<Emitter>().Any(static emitter => emitter.IsPlaying));
        }
    }

    /// <summary>The dead are hidden before everything on them has ended.</summary>
    [Fact]
    public void No_poison_bubbles_on_where_its_creature_has_been()
    {
        unit.addActiveIngredient(TestBattle.Effect("poison turns:9,amount:0.01"));
        var poison = unit.Model!.Get<AEParticlesController>()!.AddParticle(game.World.Assets.Load<ObjectTemplate>("Scene/Effects/HeldPoison"),
            unit.Model, new() { IsModelAround = true }, null, true, "ACTION_RECEIVE_POISON")!.m_kParticleGO;
        game.Host.RunSeconds(1);
        unit.die();
        game.Host.RunSeconds(0.2);
        unit.Model.SetActive(false);
        unit.Anim!.destroy();
        game.Host.RunSeconds(3);
        Assert.False(poison.Exists());
    }

    /// <summary>Without this the bar would fall from full life at each change of shape.</summary>
    [Fact]
    public void A_wounded_unit_that_changes_its_shape_seems_as_wounded_as_before()
    {
        unit.setLife(unit.TotalLife * 0.4f);
        game.Host.RunSeconds(0.5);
        unit.setPolymorph("morph_turnip");
        game.Host.RunFrame();
        Assert.Equal((0.4f, false), (MathF.Round(Fill(Bar, "LifeTrail"), 2), Bar.Updating));
    }

    [Fact]
    public void Life_bars_fit_a_window_that_gets_another_shape()
    {
        ((NoWindow)game.World.Window).Size = new(1440, 1080);
        game.Host.RunFrame();
        Assert.Equal(0.75f, unit.Canvas!.Node.LocalScale.X, 0.001f);
    }

    /// <summary>A bar above that of somebody who stands behind would seem to be his.</summary>
    [Fact]
    public void Life_bars_that_have_no_room_keep_the_order_of_their_units()
    {
        var front = Battle.mAlliesMgr.CreateAndAdd("sku:creature_0002,level:10", isEnemy: false)!;
        game.Host.RunFrame();
        (unit.Canvas!.Node.Position, front.Canvas!.Node.Position) = (new Vector3(500, 520, 0), new Vector3(510, 500, 0));
        game.Host.RunFrame();
        game.Host.RunFrame();
        var (upper, lower) = (unit.Canvas!.Node.Position.Y, front.Canvas!.Node.Position.Y);
        Assert.True(upper - lower > 20, $"{upper} {lower}");
    }

    [Fact]
    public void The_fallen_have_no_more_turns_to_wait_for()
    {
        game.Host.RunFrame();
        var places = screen.Owner.GetBelow<TurnOrder>()!.Node.Children;
        Assert.Equal(2, places.Count(static place => place.Owner.ActiveSelf));
        Battle.Units(enemies: true)[0].die();
        game.Host.RunFrame();
        Assert.Single(places, static place => place.Owner.ActiveSelf);
    }

    [Fact]
    public void Who_always_begins_stands_first_in_the_row()
    {
        unit.PassiveSpells.Add((CreaturePassiveSpell)SpellManager.Instance.getCreatureSpell("creature_passive_spell_8044")!.ReadyFor("", 0));
        game.Host.RunFrame();
        Assert.Same(unit.Data!.PortraitTexture, screen.Owner.GetBelow<TurnOrder>()!.Node.Children[0].Owner.GetBelow<TextureView>()!.Texture);
    }

    [Fact]
    public void The_chosen_speed_lasts_into_the_next_battle()
    {
        screen.Speed = 3;
        var speed = Battle.ActionSpeed;
        Assert.True(speed > 1);
        ScreenManager.Instance.closeAll();
        game.Host.RunFrame();
        var next = ScreenManager.Instance.enqueue("UI", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenUI>()!;
        next.loadLevel("level_0001", "difficulty_level_0000", ["creature_0002"]);
        Assert.Equal((3, speed), (next.Speed, next.GameScene.ActionSpeed));
    }

    /// <summary>Some spells kill at once.</summary>
    [Fact]
    public void Who_falls_again_while_coming_back_stays_down()
    {
        unit.die();
        unit.prepareToRevive(checkBlockRevive: false);
        unit.revive(unit.TotalLife, animation: true);
        game.Host.RunSeconds(0.2);
        unit.die();
        game.Host.RunSeconds(1);
        Assert.Equal("ACTION_DIE", unit.Model!.Get<AEEventsController>()!.TimeLine[^1].m_kAssignedCharacterAction.m_strAssignedGameAction);
    }
}
