/*
 * Deals an attack's damage to one target over several hits and settles what each hit sets off.
 * divideAmount must run first, as it stores the hits and gives each a multiplier; after that, each
 * execute call stands for the next hit. A subclass supplies the base damage to executeWithDamage,
 * which moves the shared counter mCurrentHit on even for stopped hits. Hit multiplies part and
 * base, changes the target's life and handles reflection and life steal.
 */
using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Damage of an attack on one target, dealt in parts at the hits of the attacker's action.</summary>
/// <param name="totalAmount">Times the base damage; all parts together.</param>
/// <param name="ignoreDefense">Share of the target's defence that doesn't count.</param>
/// <param name="counter">What the elements have made of the amount: above 1 they favour the attacker.</param>
public abstract class IReceiverAttackEffect(
    Creature creature, ISpellIngredient ingredient, bool criticalAttack, float totalAmount,
    bool isMiss, float ignoreDefense, CharacterActions? attacker, float counter = 1)
    : IReceiver(attacker, creature, ingredient, isMiss)
{
    private const float Spread = 0.02f;

    private List<CharacterHitManager.THitInfo> mTotalHits = [];
    private float[] mAmounts = [];
    private int mCurrentHit, mFirstRealHit = -1, mLastRealHit = -1;
    private bool mAlreadySentMessages;
    private AttackAnswers? answers;

    public override eFamily Family => eFamily.E_ATTACK;

    protected bool Critical => criticalAttack;

    /// <summary>Each hit carries a part of the damage; else all of them carry all that there is at their moment.</summary>
    protected virtual bool IsShared => true;

    /// <summary>Nearly equal parts that add up exactly.</summary>
    public override void divideAmount(List<CharacterHitManager.THitInfo> hits)
    {
        mTotalHits = hits;
        mAmounts = new float[hits.Count];
        // The two ends use different tests: the first real hit may show no numbers, and the last
        // may be one that carries only ingredients.
        mFirstRealHit = hits.FindIndex(static hit => !hit.HitOnlyIngredients);
        mLastRealHit = hits.FindLastIndex(static hit => hit.HitShowsNumbers);
        var shares = 0;
        foreach (var hit in hits)
            if (Carries(hit)) shares++;
        var (left, open) = (totalAmount, shares);
        for (var i = hits.Count - 1; i >= 0; i--)
        {
            if (!Carries(hits[i])) continue;
            // The loop runs backwards, so the earliest carrying hit takes what is left and evens
            // out the random spread. With a total of 1.5 and three such hits, the later two might
            // get 0.51 and 0.495, and the first then gets 0.495. Without a carrying hit the
            // division isn't reached.
            mAmounts[i] = !IsShared ? totalAmount : --open == 0 ? left : totalAmount / shares * World.Current.Random.Range(1 - Spread, 1 + Spread);
            left -= mAmounts[i];
        }
    }

    private static bool Carries(CharacterHitManager.THitInfo hit) => !hit.HitOnlyIngredients && hit.HitShowsNumbers;

    /// <summary>One hit. Answers the damage that reached the target.</summary>
    /// <param name="stopped">The attacker is kept from harming this target.</param>
    protected float executeWithDamage(float damage, bool stopped)
    {
        if (mCurrentHit >= mTotalHits.Count) return 0;
        var dealt = 0f;
        if (!stopped)
        {
            if (!Creature.IsDead)
            {
                if (!mTotalHits[mCurrentHit].HitOnlyIngredients) dealt = Hit(damage);
                TellScene();
            }
            // This stands outside the test for death, so the answers still go out if an earlier
            // hit killed the target. After a miss, answers is null and nothing is sent.
            if (mCurrentHit == mLastRealHit && Attacker is Creature)
            {
                answers?.Send(Ingredient!);
                Creature.CheckRemoveStone();
            }
        }
        mCurrentHit++;
        return dealt;
    }

    private float Hit(float damage)
    {
        // This comes before the test for a miss, so even a missed attack wakes the target.
        if (mCurrentHit == mFirstRealHit) BeginAttack();
        if (mMiss)
        {
            Creature.generateMissText();
            return 0;
        }
        var caster = Attacker as Creature;
        var wanted = mAmounts[mCurrentHit] * damage;
        if (wanted > 0 && Creature.hasBufferShield())
        {
            Creature.useBufferShield();
            Creature.generateDamagePoints(0, false, immediate: true);
            Creature.React("ACTION_USE_BUFFER_SHIELD");
            wanted = 0;
        }
        // changeLife answers a signed change, so the minus turns a loss into a positive number.
        // Reflection and life steal count from this result, not from wanted.
        var dealt = wanted > 0
            ? -Creature.changeLife(Ingredient, -wanted, eLifeAddType.E_NORMAL, critical: criticalAttack, ignoreDefense: ignoreDefense)
            : 0;
        if (dealt > 0) HitStop.Hold(Attacker!, Creature, criticalAttack || counter > 1);
        if (wanted > 0) Creature.Tint(AnimatorManager.eTint.E_HIT);

        if (mCurrentHit == mFirstRealHit && caster != null) answers = new AttackAnswers(Creature, caster);
        if (mCurrentHit == mFirstRealHit && criticalAttack && !Creature.IsUnseen && Creature.Anim != null)
            GameAudioManager.SharedInstance.PlayGameSound("Audio/Sounds/spells/hit_critical", false, 0.03f, 0, true);
        if (caster != null) Return(caster, dealt);
        if (Creature.Life > 0) Flinch();
        else
        {
            if (caster != null && caster.hasNecro()) Creature.markNecro(true);
            // The remaining parts become 0, so later hits do no damage even if the target is alive
            // again by then.
            Array.Clear(mAmounts, mCurrentHit + 1, mAmounts.Length - mCurrentHit - 1);
        }
        PlaySound(caster);
        return dealt;
    }

    /// <summary>Everything that makes the attack stronger or weaker counts from its first hit on, and wakes the target.</summary>
    private void BeginAttack()
    {
        // The factor goes into the stored parts, so it must be applied only once: at a factor of
        // 1.2, a part of 0.5 becomes 0.6, and the parts of later hits grow likewise.
        var factor = DamageMultipliers.Between(Attacker!, Creature);
        for (var i = 0; i < mAmounts.Length; i++) mAmounts[i] *= factor;
        Creature.RemoveSleepModifiers();
        if (Creature.IsCharmedByCreature(Attacker as Creature)) Creature.RemoveCharmModifiers();
    }

    /// <summary>What comes back to the attacker from the hit.</summary>
    private void Return(Creature caster, float dealt)
    {
        caster.onOwnAttackDealtDamage(dealt, Creature);
        if (dealt <= 0) return;
        if (Creature.tryGetReflectDamageAmount(out var reflected))
        {
            if (caster.hasDivineShield()) new ReceiverDivineShielded(Creature, caster).execute();
            else
            {
                reflected *= caster.GetDamageVariationsFrom("reflectDamage") * (1 + caster.getFormValueOffensive() + Creature.getFormValueDefensive());
                caster.changeLife(Ingredient, -dealt * reflected, eLifeAddType.E_BY_REFLECT_DAMAGE);
                caster.Tint(AnimatorManager.eTint.E_HIT);
            }
        }
        // Life steal comes after the reflection, so an attacker that its own reflected damage has
        // killed gains nothing here.
        var steal = caster.getTotalLifeStealStat(Ingredient);
        if (caster.Life > 0 && steal > 0) caster.changeLife(Ingredient, dealt * steal, eLifeAddType.E_BY_POISON);
    }

    private void Flinch()
    {
        if (Creature.isStatue() || Creature == Attacker) Creature.Anim?.wobbly();
        else __playAction(Creature, "ACTION_RECEIVE_HIT", cleanActions: true);
    }

    /// <summary>At higher speeds the timelines are too short to play the sound of each hit.</summary>
    private void PlaySound(Creature? caster)
    {
        if (Creature.IsUnseen || PersistenceManager.Instance.SpeedSelected < 2) return;
        var sound = caster != null && caster.HitSoundFileName != "" ? caster.HitSoundFileName : "Audio/Sounds/PROVISIONAL/HIT";
        GameAudioManager.SharedInstance.PlayGameSound(sound, false, 0.05f, 0, true);
    }

    private void TellScene()
    {
        // A part of 0 belongs to a hit that carries no damage, so the messages wait for the first
        // hit with a part. A missed or shielded hit still counts, as its part isn't 0.
        if (mAlreadySentMessages || mAmounts[mCurrentHit] == 0 || Scene.Current is not { } scene) return;
        mAlreadySentMessages = true;
        scene.AddBattleMessage(eLaunchCondition.AFTER_ATTACK_IS_RECEIVED, Creature, Attacker as Creature);
        if (criticalAttack) scene.AddBattleMessage(eLaunchCondition.AFTER_ATTACK_IS_RECEIVED_CRITICAL, Creature, Attacker as Creature);
    }
}

public sealed class ReceiverAttack(
    Creature creature, ISpellIngredient ingredient, bool criticalAttack, float totalAmount,
    bool isMiss, float ignoreDefense, CharacterActions attacker, float counter = 1)
    : IReceiverAttackEffect(creature, ingredient, criticalAttack, totalAmount, isMiss, ignoreDefense, attacker, counter)
{
    public override void execute()
    {
        var stopped = CheckExecuteDefaultBehavior();
        // When stopped, BaseDamage must not be read, as the attacker may be null. A critical
        // damage of 150 multiplies the attack by 1.5; values below 1 count as 1, which gives 0.01.
        var dealt = executeWithDamage(stopped ? 0 : BaseDamage, stopped);
        if (dealt > 0 && Attacker is Creature caster) CharacterHitManager.Instance.OnDamageDealt(caster, dealt);
    }

    /// <summary>Critical damage is a percentage.</summary>
    private float BaseDamage => Attacker is not Creature caster ? Attacker!.MinAttack
        : caster.getTotalAttack(Ingredient) * (Critical ? Math.Max(caster.getTotalCriticalDamage(Ingredient), 1) * 0.01f : 1);
}

/// <summary>Passes on damage that the same attack has done to others.</summary>
public sealed class ReceiverDamageCopy(Creature creature, ISpellIngredient ingredient, CharacterActions attacker)
    : IReceiverAttackEffect(creature, ingredient, false, 1, false, 1, attacker)
{
    protected override bool IsShared => false;

    /// <summary>
    /// Amount is read anew at each hit and multiplied by a part of 1, so at 50 each carrying hit
    /// starts from 50, not from a share of it. Only a missing attacker or target stops it; taunt
    /// and charm aren't checked here.
    /// </summary>
    public override void execute() => executeWithDamage(Ingredient!.Amount, Attacker == null || Creature == null);
}
