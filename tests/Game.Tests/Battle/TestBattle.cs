namespace Stonewake.Game.Tests.Battle;

/// <summary>Two teams of real creatures that do nothing by themselves. On level 10 creature_0000 always has a life of 682, an attack of 288 and a
/// defence of 56, whatever the content gives it.</summary>
public sealed class TestBattle
{
    private static readonly (string Sku, string Column, string Value)[] Stats =
        [("creature_0000", "hp", "480"), ("creature_0000", "attack", "200"), ("creature_0000", "defense", "50")];

    private static readonly (string Sku, string Column, string Value)[] Growth =
        [("rank_1", "rankUpMultiplierHp", "1.42"), ("rank_1", "rankUpMultiplierAtk", "1.44"), ("rank_1", "rankUpMultiplierDef", "1.12")];

    public TestBattle(params string[] allies) : this(MakeGame(), allies) { }

    public TestBattle(TestGame game, params string[] allies)
    {
        (Game, Scene) = (game, new Scene());
        Scene.Current = Scene;
        foreach (var text in allies) Add(text, isEnemy: false);
    }

    private static TestGame MakeGame()
    {
        var game = new TestGame();
        TestGame.Change("creaturesDefinitions", Stats);
        TestGame.Change("rankUpConstantsDefinitions", Growth);
        return game;
    }

    public TestGame Game { get; }
    public Scene Scene { get; }

    public Creature Add(string text, bool isEnemy) => (isEnemy ? Scene.mEnemiesMgr : Scene.mAlliesMgr).CreateAndAdd(text, isEnemy)!;
    public Creature Ally(int index = 0) => Scene.Allies[index].Get<Creature>()!;
    public Creature Enemy(int index = 0) => Scene.Enemies[index].Get<Creature>()!;

    /// <summary>"poison amount:0.1,turns:2" as a spell gives it. Others than the launcher are named behind an @ ("attack@one_enemy amount:1").</summary>
    public static ISpellIngredient Effect(string text)
    {
        var (name, parameters) = text.Split(' ') is [var first, var second] ? (first, second) : (text, "");
        var effect = ISpellIngredient.GetIngredient(name.Split('@')[0], name.Split('@').ElementAtOrDefault(1) ?? "self", false, "", false, avoidAccRes: true)!;
        effect.configure(parameters, null);
        Assert.True(effect.Configured, text);
        return effect;
    }

    /// <summary>Launches effects as if they were a spell, and waits until they have landed.</summary>
    public void Launch(Creature caster, Creature target, params string[] effects)
    {
        CharacterHitManager.Instance.Run(caster, target.Owner, effects.Select(Effect));
        Settle();
    }

    /// <summary>Casts and waits until everything has landed.</summary>
    public void Cast(Creature caster, int spell, Creature? target)
    {
        caster.getActiveSpellAt(spell)!.enqueue(caster, target == null ? null : target.Owner);
        Settle();
    }

    public void Settle()
    {
        var hits = CharacterHitManager.Instance;
        Assert.True(Game.Host.RunUntil(() =>
        {
            hits.update();
            return !hits.hasPending() && !Scene.mAlliesMgr.Updating && !Scene.mEnemiesMgr.Updating;
        }, 2000), "The cast never ends.");
    }
}
