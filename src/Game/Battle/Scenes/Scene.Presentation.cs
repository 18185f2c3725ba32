using static Stonewake.Game.Battle.Units.CharacterActions;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>How units stand, idle, rejoice and fade, and whether they are at rest.</summary>
public sealed partial class Scene
{
    private const float LongestIdleOffset = 2000;
    private static readonly Vector3 OutOfSight = new(0, 1000, 0);

    private static readonly eTimmingType[] AllTimings = Enum.GetValues<eTimmingType>();

    private float actionSpeed = 1;

    /// <summary>How many times as fast as usual the player wants to see it.</summary>
    public float ActionSpeed => actionSpeed;

    /// <summary>Without a stage no camera moves.</summary>
    private bool IsCameraSet => CurrentScenario is not { CameraSet: false };

    /// <summary>Nobody on the side plays anything that others must wait for.</summary>
    public bool AnimationsFinished(bool allies)
    {
        foreach (var unit in Units(!allies))
            if (!IsAtRest(unit)) return false;
        return IsAtRest(allies ? AllyAvatar : EnemyAvatar) && IsCameraSet;
    }

    public bool IsAnyCreatureMoving => Everybody.Any(static unit =>
        ActionsManager.SharedInstance.GetCurrentPlayingAction(unit.Model) is { } playing
            && !playing.m_kAssignedCharacterAction.m_strAssignedGameAction.StartsWith("ACTION_IDLE", StringComparison.Ordinal));

    /// <summary>Idle, struck, dying or gone.</summary>
    private static bool IsAtRest(CharacterActions? unit)
    {
        if (unit == null || unit.IsUnseen || unit.Model.Exists(out var model) && !model.ActiveInTree) return true;
        if (ActionsManager.SharedInstance.GetCurrentPlayingAction(unit.Model) is not { } playing) return true;
        var action = playing.m_kAssignedCharacterAction.m_strAssignedGameAction;
        return action.StartsWith("ACTION_IDLE", StringComparison.Ordinal) || action is "ACTION_RECEIVE_HIT" or "ACTION_DIE";
    }

    /// <summary>Makes attacks, casts and moves faster. The chosen battle speed comes here.</summary>
    public void setTimeForCharacterActions(float factor)
    {
        actionSpeed = factor;
        foreach (var type in AllTimings)
        {
            if (type == eTimmingType.eDie) continue;
            var speed = type is eTimmingType.eAttack or eTimmingType.eCastSpell or eTimmingType.eMove ? factor : 1;
            mAlliesMgr.setTimeForType(type, speed);
            mEnemiesMgr.setTimeForType(type, speed);
            if (AllyAvatar != null) AllyAvatar.setTimeForType(type, speed);
            if (EnemyAvatar != null) EnemyAvatar.setTimeForType(type, speed);
        }
    }

    private void __lifebarsVisible(bool visible, bool damagePointsAffected)
    {
        if (View is null) return;
        foreach (var team in (ReadOnlySpan<List<Creature>>)[mAlliesMgr.Units, mEnemiesMgr.Units])
            foreach (var unit in team)
            {
                if (unit.IsDead) continue;
                unit.LifeBarVisible = visible;
                if (damagePointsAffected) unit.DamagePointsVisible = visible;
            }
    }

    private void __inCombat(bool inCombat)
    {
        foreach (var team in (ReadOnlySpan<List<Creature>>)[mAlliesMgr.Units, mEnemiesMgr.Units])
            foreach (var unit in team)
                if (!unit.IsDead) unit.IsInCombat = inCombat;
        if (AllyAvatar != null) AllyAvatar.IsInCombat = inCombat;
        if (EnemyAvatar != null) EnemyAvatar.IsInCombat = inCombat;
    }

    /// <summary>The enemies enter; a boss does it in its own way.</summary>
    public void __playWaveShowAnim()
    {
        foreach (var unit in mEnemiesMgr.Units)
        {
            unit.resetActions();
            if (unit.IsBoss) unit.showBoss();
            else unit.show();
        }
    }

    /// <summary>The enemies appear out of thin air.</summary>
    public void __playEnemiesMoveInTransformations()
    {
        foreach (var unit in mEnemiesMgr.Units.Append<CharacterActions?>(EnemyAvatar))
        {
            if (unit == null) continue;
            unit.Anim?.changeToGhost();
            unit.Anim?.showModel(1, 0, 1, 0);
        }
    }

    /// <summary>Hidden allies are out of the picture, but all that they do goes on. They come back as ghosts and take on their colours then.</summary>
    private void __hideAllyCharacters()
    {
        foreach (var unit in mAlliesMgr.Units)
        {
            ShowCharacter(unit, false);
            unit.Anim?.changeToGhost();
        }
    }

    private void __showAllyCharacters()
    {
        foreach (var unit in mAlliesMgr.Units)
        {
            ShowCharacter(unit, true);
            unit.Anim?.changeToNormal();
        }
    }

    private void __restoreMaterials()
    {
        foreach (var unit in Everybody) unit.Anim?.changeToNormal();
    }

    public static void ShowCharacter(Creature unit, bool visible)
    {
        var model = unit.Model == null ? null : unit.Model.FindChild("Model");
        if (model != null) model.Node.LocalPosition = visible ? Vector3.Zero : OutOfSight;
    }

    private void __playAlliesIdleAnim()
    {
        foreach (var unit in mAlliesMgr.Units)
        {
            unit.resetActions();
            Idle(unit);
        }
        __playAvatarIdleAnim(AllyAvatar);
    }

    public void __playEnemiesIdleAnim()
    {
        foreach (var unit in mEnemiesMgr.Units) Idle(unit);
        __playAvatarIdleAnim(EnemyAvatar);
    }

    /// <summary>Nobody moves in step.</summary>
    private static void Idle(Creature unit) => unit.idle(World.Current.Random.Range(-LongestIdleOffset, 0f), killPrevious: false);

    private void __playAvatarIdleAnim(Avatar? avatar)
    {
        if (avatar == null) return;
        if (course.mCreatureSort.getAvatarProgress(avatar.IsEnemy) >= 1) avatar.idleReadyToAttack(false, 0);
        else avatar.idle(World.Current.Random.Range(-LongestIdleOffset, 0f));
    }

    /// <summary>The enemies are gone: nobody else is in the picture.</summary>
    private void Rejoice()
    {
        foreach (var unit in mAlliesMgr.Units) unit.victory();
        if (AllyAvatar != null) AllyAvatar.victory(0);
    }

    private void __playAlliesVictoryAnim()
    {
        Rejoice();
        LightTeam(StonewakeShadersUpdater.ESceneLight.E_SCENE_LIGHT_MODELS_VICTORY);
        CurrentScenario?.playCameraAction(Scenario.eCameraType.E_CAMERA_VICTORY);
        View?.onMusicEvent("victory", "");
        mEnemiesMgr.removeAllCreatures();
        __hide(true);
        __lifebarsVisible(false, damagePointsAffected: true);
    }

    private void LightTeam(StonewakeShadersUpdater.ESceneLight kind)
    {
        var arena = StonewakeGITexture.FindArena();
        var light = arena == null ? null : arena.GetBelow<StonewakeShadersUpdater>();
        if (light == null) return;
        foreach (var unit in mAlliesMgr.Units.Append<CharacterActions?>(AllyAvatar))
            if (unit != null) light.SetCurrentLightAmbient(kind, unit.Model);
    }

    private void __fadeOutDeadCreatures(bool enemies, bool allies)
    {
        if (enemies)
            foreach (var unit in mEnemiesMgr.Units)
            {
                if (!unit.IsDead || unit.permanent) continue;
                unit.playAction(null, "ACTION_DEATH", false, unit.getTimeForType(eTimmingType.eDie), 0);
                unit.disappear();
            }
        if (allies)
            foreach (var unit in mAlliesMgr.Units)
                if (unit.IsDead && !unit.permanent) unit.disappear();
    }

    /// <summary>Somebody passes the time while the player thinks.</summary>
    private void __showRandomFunnyAnimation()
    {
        var bored = Everybody.Where(static unit => !unit.IsDead && !unit.isFrozen()
            && unit.CanDoFunnyAnimInGame && !(unit.IsEnemy && (unit.IsBoss || unit.IsMiniBoss))).ToList();
        if (bored.Count > 0) bored[World.Current.Random.Range(0, bored.Count)].playAction(null, "ACTION_FUNNY_IDLE", false, 1, 1);
    }

    private void __stopRandomFunnyAnimation()
    {
        if (IsUnwatched) return;
        foreach (var unit in Everybody)
        {
            if (unit.IsDead || ActionsManager.SharedInstance.GetCurrentPlayingAction(unit.Model) is not { } playing) continue;
            if (!playing.m_kAssignedCharacterAction.m_strAssignedGameAction.Contains("ACTION_FUNNY_IDLE")) continue;
            unit.resetActions();
            Idle(unit);
        }
    }

    private void __showWaveIntroScreen()
    {
        if (View is null || IsSimulator || Mode.Header == BattleMode.eHeader.E_NONE || CurrentSceneConfig is not { } config) return;
        var level = Mode.Content?.getLevel(LevelSku);
        View.setFlag(config.Wave + 1, config.TotalWaves);
        if (Mode.Header == BattleMode.eHeader.E_LEVEL)
            View.showWaveFlag(FlagLength, Mode.Title ?? CurrentScenario?.File ?? "", config.Wave + 1,
                config.TotalWaves, level is null ? Colour.White : ColorPathManager.Instance.getPathColor(level.Path));
    }

    /// <summary>The mark under a whole side, for spells that reach everybody.</summary>
    public void AttackAllTipVisible(bool visible)
    {
        if (attackAllTip != null) attackAllTip.IsShown = visible;
    }

    public void AttackAllTipSetToAllies(bool allies)
    {
        var anchor = allies ? alliesAnchor : enemiesAnchor;
        if (attackAllTip != null && anchor != null) attackAllTip.enable(anchor.Node, allies);
    }
}
