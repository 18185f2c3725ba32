namespace Stonewake.Game.Tests.Presentation;

public sealed class AnimatedObjectTests
{
    /// <summary>What opens in the summoning screens and after battles.</summary>
    [Fact]
    public void Everything_that_holds_rewards_can_land_rattle_open_and_shut_again()
    {
        var game = new TestGame(pictures: true);
        foreach (var type in Enum.GetValues<AnimatedObjectLoader.eType>())
        {
            var holder = type == AnimatedObjectLoader.eType.E_GAME_CHEST_LEVEL_1
                ? AnimatedObjectLoader.load4Scene("chest")
                : AnimatedObjectLoader.load4UI(type);
            var thing = holder!.Get<AnimatedObject>()!;
            Assert.True(thing.Data is not null, type.ToString());
            for (var step = 1; step <= 4; step++)
            {
                thing.clean();
                thing.__playAction($"ACTION_OPEN_CHEST_{step}", false, 0);
                game.Host.RunSeconds(0.3);
                Assert.True(thing.Updating, $"{type} {step}");
                game.Host.RunSeconds(1.3);
            }
            Assert.False(thing.Updating);
            if (!holder.FindBelow("Lid").Exists(out var lid)) continue;
            Assert.NotEqual(0, lid.Node.LocalAngles.X, 0.5f);
            thing.idle(0);
            game.Host.RunSeconds(0.5);
            Assert.Equal(0, lid.Node.LocalAngles.X, 0.5f);
        }
        Assert.Empty(game.Messages);
    }

    [Theory]
    [InlineData("creature_0400")]
    [InlineData("creature_0503")]
    public void What_creatures_of_light_and_dark_wear_can_be_seen(string sku)
    {
        var game = new TestGame(pictures: true);
        var model = CharacterHelper.CreateAnimatorManager(CreatureManager.Instance.get(sku)!, createShadow: false, isPopupModel: true)!.ModelRoot!;
        var worn = model.Get<AEDecorationsController>()!.Decorations;
        Assert.NotEmpty(worn);
        for (var i = 0; i < 300; i++)
        {
            game.Host.RunFrame();
            foreach (var one in worn) Assert.InRange(one.m_kDecorationGO.Node.Position.Y - model.Node.Position.Y, 0.02f, 4);
        }
    }

    [Fact]
    public void What_is_thrown_aslant_lands_on_whom_it_is_meant_for()
    {
        var game = new TestGame(pictures: true);
        var (thrower, target) = (Stand(new(-1.4f, 0, 2)), Stand(new(4, 0, -1.6f)));
        var hands = thrower.Get<AEProjectilesController>()!;
        var thrown = hands.AddProjectile(game.World.Assets.Load<ObjectTemplate>("Scene/Effects/FireBoltFlight"), thrower, new(0, 0.55f, 0.3f), "")!;
        thrown.SetProjectileBehaviour(nameof(AEProjectileBehaviourAnim), new TargetInfo(target),
            new JsonObject { ["ProjectilePrefabPath"] = "Scene/Projectiles/Paths", ["ProjectileBehaviourSelected"] = "Arc" });
        hands.UpdateProjectile(thrown, 1);
        var body = target.FindChild("Model")!.Get<BoxShape>()!.WorldBounds;
        Assert.InRange(Vector3.Distance(body.Centre, thrown.m_kProjectileGO.Node.Position), 0, body.Size.Length() / 2);

        static SceneObject Stand(Vector3 place)
        {
            var model = CharacterHelper.CreateAnimatorManager(CreatureManager.Instance.get("creature_0002")!, createShadow: false, isPopupModel: false)!.ModelRoot!;
            model.Node.Position = place;
            return model;
        }
    }

    [Fact]
    public void Embers_of_a_creature_go_out_while_it_is_frozen()
    {
        var game = new TestGame(pictures: true);
        var badger = CharacterHelper.CreateAnimatorManager(CreatureManager.Instance.get("creature_0002")!, createShadow: false, isPopupModel: false)!;
        CharacterHelper.PostCreateAnimator(badger.ModelRoot!, isPopupModel: false);
        game.Host.RunFrame();
        foreach (var (on, seen) in new[] { (false, 0f), (true, 1f) })
        {
            badger.TurnAnimatedFXs(on);
            game.Host.RunSeconds(1.2);
            Assert.Contains(seen,
                badger.Body!.GetAllBelow<SkinnedMeshView>()
                    .Where(static view => view.Material!.Has("_AlphaColor"))
                    .Select(static view => view.Material!.Float("_AlphaColor")));
        }
    }

    /// <summary>It fades for the first time while it is hardly seen, and wears another material than its model was made with.</summary>
    [Fact]
    public void Whoever_was_invisible_when_he_fell_is_whole_when_he_wakes()
    {
        var battle = new Battle.TestBattle(new TestGame(pictures: true), "sku:morph_bones_fire,level:1");
        var unit = battle.Ally();
        battle.Launch(unit, unit, "invisible turns:5");
        unit.addActiveIngredient(Battle.TestBattle.Effect("phoenixSoul amount:0.5,turns:5"));
        unit.setLife(0);
        battle.Game.Host.RunSeconds(5);
        Assert.Equal(1, unit.Anim!.Body!.GetBelow<SkinnedMeshView>()!.Material!.Colour("_Color").A);
    }

    /// <summary>Its own model wasn't there to play the end of it.</summary>
    [Theory]
    [InlineData("frost turns:5", "CREATURE_SET_FROST")]
    [InlineData("invisible turns:5", "CREATURE_SET_INVISIBLE_ON")]
    public void A_look_that_ended_in_another_form_is_gone_from_the_own_one(string effect, string look)
    {
        var battle = new Battle.TestBattle(new TestGame(pictures: true), "sku:creature_0000,level:1");
        var unit = battle.Ally();
        battle.Launch(unit, unit, effect);
        var looks = unit.Model!.Get<AESceneEffectsController>()!;
        Assert.True(looks.CheckForEffect(look));
        unit.setPolymorph("morph_turnip");
        unit.removeSpellAbilities();
        unit.setPolymorph(null);
        battle.Game.Host.RunSeconds(2);
        Assert.False(looks.CheckForEffect(look));
    }

    /// <summary>Both cover the same materials.</summary>
    [Theory]
    [InlineData("frost turns:5", "stone turns:5,amount:3")]
    [InlineData("stone turns:5,amount:3", "frost turns:5")]
    public void Whoever_is_frozen_and_of_stone_stays_the_one_when_the_other_ends(string ends, string stays)
    {
        var battle = new Battle.TestBattle(new TestGame(pictures: true), "sku:creature_0000,level:1", "sku:creature_0000,level:1");
        var (unit, other) = (battle.Ally(0), battle.Ally(1));
        foreach (var effect in new[] { stays, ends }) battle.Launch(unit, unit, effect);
        battle.Launch(other, other, stays);
        battle.Game.Host.RunSeconds(1);
        unit.EndEffect(unit.Effects[^1]);
        foreach (var seconds in new[] { 0.3, 2 })
        {
            battle.Game.Host.RunSeconds(seconds);
            Assert.Equal(Cover(other), Cover(unit));
        }

        static (bool, Vector4, Colour) Cover(Creature unit)
        {
            var body = unit.Model!.GetAllBelow<SkinnedMeshView>().SelectMany(static view => view.Materials).First(static one => one.Has("_BlendInfo"));
            return (body.IsKeywordOn("STONEWAKE_BLEND_TEXTURES"), body.Vector("_BlendInfo"), body.Colour("_BlendColor"));
        }
    }

    /// <summary>Its last sparks still glow when the model's own ones are lit again.</summary>
    [Fact]
    public void What_has_ended_does_not_begin_again_with_a_revival()
    {
        var game = new TestGame(pictures: true);
        var model = CharacterHelper.CreateAnimatorManager(CreatureManager.Instance.get("creature_0002")!, createShadow: false, isPopupModel: false)!.ModelRoot!;
        var (particles, looks) = (model.Get<AEParticlesController>()!, model.Get<AESceneEffectsController>()!);
        var held = particles.AddParticle(game.Host.World.Assets.Load<ObjectTemplate>("Scene/Effects/HeldRegen"), model,
            new() { IsModelAround = true }, null, bIsPermanent: true, "ACTION_RECEIVE_REGEN")!.m_kParticleGO;
        game.Host.RunSeconds(1);
        looks.StopParticles();
        particles.RemoveAllPermanentParticles();
        looks.ResumeParticles();
        game.Host.RunSeconds(10);
        Assert.False(held.Exists());
    }
}
