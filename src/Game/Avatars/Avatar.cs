using static Stonewake.Game.Battle.Units.CharacterActions.eTimmingType;

namespace Stonewake.Game.Avatars;

/// <summary>The player's own fighter behind a team. It has no life: it can't be reached, carries no effects and never strikes critically.</summary>
public sealed class Avatar : CharacterActions
{
    private readonly List<AvatarSpell> mSpells = [];

    /// <param name="who">How it looks and whose spell it casts; the player's own avatar when nobody is named.</param>
    /// <param name="nodes">What somebody else has bought in the tree of his house.</param>
    public static Avatar Create(bool isEnemy, TAvatarData? who = null, IReadOnlyCollection<string>? nodes = null)
    {
        who ??= AvatarManager.Instance.AvatarData ?? new TAvatarData();
        var avatar = new SceneObject("Avatar").Add<Avatar>();
        avatar.IsEnemy = isEnemy;
        if (AvatarManager.Instance.getSpell(who.HouseSku, nodes) is { } spell) avatar.mSpells.Add(spell);
        avatar.Anim = CharacterHelper.CreateAvatar(who);
        avatar.Anim.setPositionAndScale(1, gameplay: true);
        avatar.Node.SetParent(avatar.Model!.Node, keepWorld: false);
        return avatar;
    }

    public int CountSpells => mSpells.Count;

    public override bool IsAvatar => true;
    public override bool IsDead => false;
    public override float MinAttack => AvatarManager.Instance.MinAttack;
    public override bool Updating => IsUnseen
        ? CharacterHitManager.Instance.HasRemainingHitInfo(Owner)
        : ActionsManager.SharedInstance.GetCurrentPlayingAction(Model) is not null;

    /// <summary>Its turn bar is drawn elsewhere.</summary>
    public override float Speed { get => 0; set { } }

    public AvatarSpell? getSpellAt(int index) => mSpells.ElementAtOrDefault(index);
    public bool hasValidSpells() => mSpells.Exists(spell => spell.canUse(this));
    public bool hasSpellIngredientsUpdating() => mSpells.Exists(static spell => spell.SpellIngredients.Exists(static effect => effect.Updating));

    /// <param name="offset">Milliseconds to wait.</param>
    public void idle(float offset) => Play("ACTION_IDLE", eIdle, offset);

    public void idleReadyToAttack(bool isNew, float offset)
    {
        if (isNew) removeNonDecoParticles();
        Play(isNew ? "ACTION_IDLE_READY_TO_ATTACK" : "ACTION_IDLE_READY_TO_ATTACK_LOOP", eIdle, offset, killOthers: true);
    }

    /// <summary>What has been cast fades. Decorations stay.</summary>
    public void removeNonDecoParticles() => Anim?.RemovePermanentParticles(static _ => true);

    public void summoned(float offset) => Play("ACTION_SUMMON", eSummon, offset, once: true);
    public void victory(float offset) => Play("ACTION_VICTORY", eVictory, offset, once: true);

    /// <summary>Who dodges is missed; nothing else weakens or strengthens the blow.</summary>
    public override bool prepareAttack(
        ISpellIngredient spell, List<Creature>? targets, ref bool critical, bool miss, float ignoreDefense, ReceiverQueue receivers, bool calculateCritical)
    {
        if (!KeepTargets(targets, IsStanding) || spell.Amount <= 0) return false;
        foreach (var target in mTargets)
            receivers.Add(this, target.hasDivineShield()
                ? new ReceiverDivineShielded(this, target)
                : new ReceiverAttack(target, spell, false, spell.Amount, target.hasDodge(), ignoreDefense, this));
        return true;
    }

    public override string doAttack(List<Creature>? targets, string? animation, bool critical, bool execute)
    {
        if (targets is null || Model == null) return "";
        KeepTargets(targets, IsStanding);
        removeNonDecoParticles();
        var action = !string.IsNullOrEmpty(animation) && ActionsManager.SharedInstance.GetActionByName(Model, animation) is not null
            ? animation
            : "ACTION_ATTACK";
        if (!execute) return action;
        IsPlayingAction = true;
        playAction(mTargets, action, false, getTimeForType(eAttack), 0, killPreviousActions: true);
        return action;
    }

    protected override void OnFrame()
    {
        if (IsPlayingAction && !Updating) idle(0);
        Anim?.update();
    }

    protected override void OnDestroyed() => Anim?.destroy();

    private static bool IsStanding(Creature target) => target.Model != null && !target.IsDead;

    private void Play(string action, eTimmingType type, float offset, bool killOthers = false, bool once = false)
    {
        IsPlayingAction = once;
        playAction(null, action, false, getTimeForType(type), offset, killOthers);
    }
}
