namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Whom an ingredient reaches.</summary>
public abstract partial class ISpellIngredient
{
    public TIngredient.eTarget Target { get; protected set; } = TIngredient.eTarget.E_ERROR;
    public string[]? TargetTags { get; private set; }
    public eTeam Team => TargetRule.Of(Target).Team;

    /// <summary>The allies that join a joint attack.</summary>
    public List<SceneObject>? Targets { get; protected set; }

    public virtual void PrepareTargets() { }

    /// <summary>Chooses the targets of the coming use; false when there is nobody to reach.</summary>
    public bool createAction(CharacterActions? launcher, Creature? tapped)
    {
        if (launcher == null || Scene.Current is null) return false;
        var targets = Choose(TargetRule.Of(Target), launcher, tapped, confused: !FromAura && launcher.isConfused());
        if (targets.Count == 0) return false;
        mAction = new TAction(launcher, targets, tapped, TargetRule.Of(Target).Pick == TargetPick.Everybody);
        mLauncher = launcher;
        return true;
    }

    /// <summary>A side of the battle, seen from a fighter of either side.</summary>
    public static List<SceneObject> getTargets(bool asEnemy, eTeam team) => Scene.Current is not { } scene ? [] : team switch
    {
        eTeam.E_RIVAL => asEnemy ? scene.Allies : scene.Enemies,
        eTeam.E_MINE => asEnemy ? scene.Enemies : scene.Allies,
        _ => [.. scene.Allies, .. scene.Enemies]
    };

    /// <summary>Does anybody on the side that this effect aims at meet the test?</summary>
    protected bool AnyTarget(CharacterActions character, Func<Creature, bool> test)
    {
        foreach (var thing in getTargets(character.IsEnemy, Team))
            if (test(thing.Get<Creature>()!)) return true;
        return false;
    }

    private List<Creature> Choose(TargetRule rule, CharacterActions launcher, Creature? tapped, bool confused)
    {
        if (rule.Pick is TargetPick.Nobody || rule is { Pick: TargetPick.Tapped, Filter: TargetFilter.Untagged }) return [];
        if (rule.Pick is TargetPick.FirstIngredients)
        {
            var first = new List<Creature>();
            CharacterHitManager.Instance.tryAddFirstIngredientTargetsToList(first);
            return first;
        }
        if (launcher.IsAvatar && NeedsCreature(rule)) return [];
        if (!confused)
        {
            if (rule.Pick is TargetPick.Launcher) return [(Creature)launcher];
            if (rule.Pick is TargetPick.Tapped) return tapped.Exists() && rule.Accepts(tapped, launcher, tapped, TargetTags) ? [tapped] : [];
        }
        if (rule is { Pick: TargetPick.Random, Filter: TargetFilter.None, Team: eTeam.E_RIVAL }
            && launcher is Creature creature && creature.tauntTarget() is var taunter && taunter.Exists())
            return [taunter];
        // A confused launcher takes its friends for its foes.
        var candidates = getTargets(launcher.IsEnemy != confused, rule.Team)
            .FindAll(thing => rule.Accepts(thing.Get<Creature>()!, launcher, tapped, TargetTags));
        if (rule.Pick is TargetPick.Everybody) return candidates.ConvertAll(static thing => thing.Get<Creature>()!);
        var alive = rule.Pick is not TargetPick.RandomDead;
        // Each tagged one has the same chance.
        if (rule.Filter is TargetFilter.Tagged) candidates.RemoveAll(thing => thing.Get<Creature>()!.IsDead == alive);
        return Scene.selectRandomCharacter(candidates, alive).Exists(out var chosen) ? [chosen] : [];
    }

    /// <summary>The avatar stands beside the teams: it can't be its own target or be left out.</summary>
    private static bool NeedsCreature(TargetRule rule) => rule.Pick is TargetPick.Launcher
        || rule.Pick is TargetPick.Everybody && rule.Filter is TargetFilter.NotLauncher or TargetFilter.NotTapped
        || rule.Pick is TargetPick.Tapped && rule.Filter is TargetFilter.NotLauncher;
}
