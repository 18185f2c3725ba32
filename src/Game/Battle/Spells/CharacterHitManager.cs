using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Runs the phases of queued spells one after the other and lands their effects at the hits of the launchers' actions.
/// A sequence is opened, filled with effects and closed in one go; its hits land over the following frames.</summary>
public sealed partial class CharacterHitManager
{
    private readonly List<ISpellIngredient> mIngredients = [];
    private readonly List<ISpellIngredient> mIngredientsTurnHistory = [];

    /// <summary>Who acts in the current sequence. A new list for each, since the next one may begin while the last one still lands.</summary>
    private List<Striker> strikers = [];

    private readonly List<ActionsManager.HitInfo> moments = [];

    public static CharacterHitManager Instance => SingletonManager.Get<CharacterHitManager>();

    /// <summary>No hit of the current sequence has landed yet.</summary>
    public bool IsFirst { get; private set; } = true;

    /// <summary>Forgets everything, for a new wave.</summary>
    public void reset()
    {
        mExecuting = null;
        mPendings.Clear();
        mIngredientsTurnHistory.Clear();
        start();
    }

    public void start()
    {
        // Effects that still run would never end, and their spell could not be cast again.
        foreach (var ingredient in mIngredients)
            if (ingredient.Updating) ingredient.removeAction();
        mIngredients.Clear();
        if (strikers.Count > 0) strikers = [];
        IsFirst = true;
    }

    /// <summary>A sequence of its own for some effects.</summary>
    public void Run(CharacterActions launcher, SceneObject target, IEnumerable<ISpellIngredient> effects)
    {
        start();
        foreach (var effect in effects) addIngredient(effect, launcher, target);
        end();
    }

    /// <summary>Without a tapped object the effect finds somebody on the side that it aims at.</summary>
    public void addIngredient(ISpellIngredient ingredient, CharacterActions launcher, SceneObject? tapped)
    {
        if (tapped == null) tapped = AnyTarget(ingredient, launcher);
        if (launcher.IsAvatar && !CanAvatarAim(ingredient.Target, tapped != null)) return;
        if (ingredient.createAction(launcher, tapped == null ? null : tapped.Get<Creature>())) mIngredients.Add(ingredient);
    }

    /// <summary>Adds the spells of the friends that joint attacks call.</summary>
    public void endTeamUps(CharacterActions launcher, SceneObject? tapped)
    {
        var victim = VictimOf(launcher, tapped);
        for (var i = 0; i < mIngredients.Count; i++)
        {
            var call = mIngredients[i];
            if (call.Type is not (eType.E_TEAM_UP or eType.E_CAST_SPELL_ALLY)) continue;
            var spell = (call as SpellIngredientAttackCastSpellAlly)?.SpellIdx ?? 0;
            call.PrepareTargets();
            foreach (var thing in call.Targets ?? [])
            {
                var friend = thing.Get<Creature>()!;
                if (friend.getActiveSpellAt(spell) is not { } cast) continue;
                foreach (var effect in cast.SpellIngredients)
                {
                    // What helps goes to the caller, what harms to the chosen target. An attack counts as neither, but it aims at the others.
                    var helpsCaller = call.Type == eType.E_CAST_SPELL_ALLY && !effect.IsNegative && effect.Team != eTeam.E_RIVAL;
                    addIngredient(effect, friend, helpsCaller ? launcher.Owner : victim);
                }
                if (spell == 0) Scene.Current?.OnCreatureLaunchedFirstSpell(friend);
                else Scene.Current?.OnCreatureLaunchedNonFirstSpell(friend, spell);
            }
        }
    }

    /// <summary>Closes the sequence: its hits are known, its effects are spread over them, and the launchers start to act.</summary>
    public void end()
    {
        if (Scene.Current is { } scene) SceneAurasManager.Instance.UpdateAmounts(scene);
        var acting = strikers;
        FindStrikers();

        var receivers = new ReceiverQueue();
        foreach (var ingredient in mIngredients)
            if (!ingredient.Permanent && ingredient.isExecutable()) ingredient.getReceivers(receivers, ingredient.getLauncher()!.hasBlind());
        for (var i = 0; i < receivers.Lists.Count; i++)
            if (Find(receivers.Lists[i].Launcher.Owner) is { Hits: { Count: > 0 } hits })
                foreach (var effect in receivers.Lists[i].Effects) Spread(effect, hits);

        foreach (var ingredient in mIngredients)
            if (!Leads(ingredient, acting)) ingredient.removeAction();
        foreach (var striker in acting)
        {
            // Whoever has something to land acts, even if the leading effect failed.
            if (receivers.Of(striker.Launcher).Count > 0) striker.Leader.WillExecuteIngredient = true;
            striker.Leader.update();
        }
        mIngredientsTurnHistory.AddRange(mIngredients);
    }

    /// <summary>The next hit of this model's fighter lands.</summary>
    public void consume(SceneObject model)
    {
        if (strikers.Count == 0) return;
        var launcher = model.GetBelow<CharacterActions>();
        if (launcher != null) Land(launcher);
    }

    /// <summary>All hits of those who act now, for battles that nobody watches.</summary>
    public void LandAll()
    {
        for (var i = 0; i < mIngredients.Count; i++)
            if (mIngredients[i] is { Updating: true } acting)
                while (Land(acting.getLauncher()!)) { }
    }

    private bool Land(CharacterActions launcher)
    {
        if (Find(launcher.Owner) is not { HasHitsLeft: true } striker) return false;
        striker.Hits[striker.Landed++].consume();
        IsFirst = false;
        return true;
    }

    /// <summary>Once a frame, before anything else in the battle.</summary>
    public void update()
    {
        for (var i = 0; i < mIngredients.Count; i++)
        {
            if (!mIngredients[i].Updating) continue;
            LandWhatIsLeft(mIngredients[i].getLauncher()!);
            mIngredients[i].update();
        }
    }

    /// <summary>Who is struck or turned into something plays its attack no further, but what it had begun happens all the same. Only death ends it.</summary>
    private void LandWhatIsLeft(CharacterActions launcher)
    {
        if (launcher.IsDead || IsStriking(launcher)) return;
        while (Land(launcher)) { }
    }

    /// <summary>Later hits that copy damage copy this.</summary>
    public void OnDamageDealt(Creature attacker, float damage)
    {
        foreach (var striker in strikers)
            foreach (var hit in striker.Hits)
                foreach (var receiver in hit.Receivers)
                    if (receiver.Ingredient is { Type: eType.E_DAMAGE_COPY } copy && receiver.Attacker == attacker) copy.Amount = copy.Percentage * damage;
    }

    public void clearHistory() => mIngredientsTurnHistory.Clear();

    public bool wasLaunched(eType type, CharacterActions launcher) =>
        mIngredientsTurnHistory.Exists(ingredient => ingredient.Type == type && ingredient.getLauncher() == launcher);

    public bool HasRemainingHitInfo(SceneObject launcher) => Find(launcher) is { HasHitsLeft: true };

    /// <summary>The launcher still plays what its next hits belong to.</summary>
    public bool IsStriking(CharacterActions launcher) =>
        Find(launcher.Owner) is { HasHitsLeft: true } striker && ActionsManager.SharedInstance.IsPlaying(launcher.Model, striker.Action);

    public bool areIngredientsUpdating(CharacterActions launcher) =>
        mIngredients.Exists(ingredient => ingredient.Updating && ingredient.getLauncher() == launcher);

    public bool isCriticalAttackPending(CharacterActions? launcher) =>
        mIngredients.Exists(ingredient => ingredient is SpellIngredientAttackAttack { isMiss: false } attack
            && attack.isCritical() && attack.getLauncher() == launcher);

    public bool isTeamUp()
    {
        foreach (var ingredient in mIngredients)
            if (ingredient.Type is eType.E_TEAM_UP or eType.E_CAST_SPELL_ALLY) return true;
        return false;
    }

    /// <summary>False without a first effect.</summary>
    public bool tryAddFirstIngredientTargetsToList(List<Creature> list)
    {
        if (mIngredients is not [var first, ..]) return false;
        foreach (var target in first.getTargets() ?? []) list.Add(target.Get<Creature>()!);
        return true;
    }

    /// <summary>Whom a joint attack is aimed at: a spell that draws it may have been cast on a friend.</summary>
    private SceneObject? VictimOf(CharacterActions launcher, SceneObject? tapped)
    {
        if (tapped.Exists() && tapped.Get<Creature>()!.IsEnemy != launcher.IsEnemy) return tapped;
        foreach (var ingredient in mIngredients)
            if (ingredient is { Type: eType.E_ATTACK } && ingredient.getTargets() is [var first, ..]) return first;
        var anybody = AI.selectAliveCreature(getTargets(launcher.IsEnemy, eTeam.E_RIVAL), avoidInvisible: true);
        return anybody == null ? null : anybody.Owner;
    }

    private SceneObject? AnyTarget(ISpellIngredient ingredient, CharacterActions launcher)
    {
        var candidates = ingredient.Target != TIngredient.eTarget.E_FIRST_INGREDIENT_TARGET ? getTargets(launcher.IsEnemy, ingredient.Team)
            : mIngredients is [var first, ..] ? first.getTargets() : null;
        return candidates is { Count: > 0 } ? candidates[World.Current.Random.Range(0, candidates.Count)] : null;
    }

    private static bool CanAvatarAim(TIngredient.eTarget target, bool tapped) =>
        target is TIngredient.eTarget.E_ALL_ALLY or TIngredient.eTarget.E_ALL_ENEMY or TIngredient.eTarget.E_ALL
            || target is TIngredient.eTarget.E_TARGET_ALLY && tapped;

    private void FindStrikers()
    {
        foreach (var ingredient in mIngredients)
        {
            var launcher = ingredient.getLauncher();
            if (launcher != null && ingredient is { Configured: true, HasAction: true } && Find(launcher.Owner) is null) strikers.Add(new Striker(launcher, ingredient));
        }
        foreach (var striker in strikers) FindHits(striker);
    }

    private static bool Leads(ISpellIngredient ingredient, List<Striker> strikers)
    {
        foreach (var striker in strikers)
            if (striker.Leader == ingredient) return true;
        return false;
    }

    private Striker? Find(SceneObject launcher)
    {
        foreach (var striker in strikers)
            if (ReferenceEquals(striker.Launcher.Owner, launcher)) return striker;
        return null;
    }

    /// <summary>The hits of the action that the launcher is about to play.</summary>
    private void FindHits(Striker striker)
    {
        if (striker.Leader.getAction() is not { Length: > 0 } action) return;
        striker.Action = action;
        // Movements aim at targets that still stand.
        ActionsManager.SharedInstance.GetActionHitInfo(striker.Launcher.Model, striker.Leader.getStandingTargets(), action, moments);
        foreach (var moment in moments)
            striker.Hits.Add(new THitInfo(moment.m_kTarget == null ? null : moment.m_kTarget.GetBelow<Creature>(),
                moment.m_bIsOnlyForIngredients, moment.m_bTriggersVisualDamage));
    }

    /// <summary>An attack is shared among all hits that concern its target; any other effect lands with the first of them.</summary>
    private static void Spread(IReceiver effect, List<THitInfo> hits)
    {
        if (effect.Family != IReceiver.eFamily.E_ATTACK)
        {
            // An attack that strikes its targets one by one may also help its launcher.
            var own = hits[0];
            foreach (var hit in hits)
                if (hit.Creature == null || hit.Creature == effect.Creature)
                {
                    own = hit;
                    break;
                }
            own.Receivers.Add(effect);
            return;
        }
        var shared = new List<THitInfo>(hits.Count);
        foreach (var hit in hits)
            if (hit.Creature != null && hit.Creature == effect.Creature) shared.Add(hit);
        foreach (var hit in hits)
            if (hit.Creature == null) shared.Add(hit);
        foreach (var hit in shared) hit.Receivers.Add(effect);
        effect.divideAmount(shared);
    }

    /// <summary>Each launcher plays one action, that of its first effect that has one. All its effects land at the hits of that action.</summary>
    private sealed class Striker(CharacterActions launcher, ISpellIngredient leader)
    {
        public CharacterActions Launcher => launcher;
        public ISpellIngredient Leader => leader;
        public string Action { get; set; } = "";
        public List<THitInfo> Hits { get; } = [];
        public int Landed { get; set; }
        public bool HasHitsLeft => Landed < Hits.Count;
    }
}
