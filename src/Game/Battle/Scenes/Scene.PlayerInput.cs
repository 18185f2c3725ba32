using Stonewake.Engine.Input;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>What the player chooses: a spell, whom it is for, and whom the others should attack.</summary>
public sealed partial class Scene
{
    /// <summary>Layers on which units and things of the stage can be touched.</summary>
    private static readonly int TouchLayers = Layers.Mask("Models", "Scene Animations", "Pickups");

    private readonly List<Creature> mListAutofocusTargets = [];

    /// <summary>The button that is pressed on the battle screen.</summary>
    public eSelectedSpell Selected { get; set; }
    public bool IsAvatarSpellSelected { get => course.IsAvatarSpellSelected; set => course.IsAvatarSpellSelected = value; }

    /// <summary>The player chooses among the creature's spells.</summary>
    public void resetToCreatureSpell(eSelectedSpell slot) => (IsAvatarSpellSelected, Selected) = (false, slot);
    public void setToAvatarSpell() => (IsAvatarSpellSelected, Selected) = (true, eSelectedSpell.E_SPELL_0);

    /// <summary>The AI plays for the player.</summary>
    public bool AutoMode { get; set; }

    /// <summary>The next battle begins in the same way.</summary>
    public void SwitchAuto(bool on) => AutoMode = PersistenceManager.Instance.AutoButtonEnabled = TrackingStatesManager.Instance.AutoBattle = on;

    /// <summary>The enemy that the player wants to see fall while the AI plays.</summary>
    public Creature? SelectedEnemyAutoMode { get => course.mSelectedEnemyAutoMode; private set => course.mSelectedEnemyAutoMode = value; }

    /// <summary>Chooses a unit as if the player had touched it.</summary>
    public void Tap(Creature unit) => course.Tapped = unit;

    /// <summary>Whom the player's side should attack first; none leaves it to the AI.</summary>
    public Creature? GetPlayersTarget() => SelectedEnemyAutoMode != null ? SelectedEnemyAutoMode : GetNextAutofocusTarget();

    /// <summary>What a touch of this frame means for a spell. A touch that means nothing is heard.</summary>
    private Creature? __tap(Creature attacker, Spell spell, bool enemies)
    {
        var unit = course.Tapped;
        course.Tapped = null;
        if (unit == null)
        {
            if (!InputState.Current.WentDown || !ThingUnderPointer().Exists(out var thing)) return null;
            // To take what a fallen enemy has left is no mistake.
            if (thing.Parent.Exists(out var place) && place.Owner.Get<ICreatureReward>().Exists()) return null;
            unit = UnitOf(thing, enemies);
        }
        if (unit == null || unit.IsEnemy != enemies || unit.IsDead != spell.revivesTarget() || enemies && IsHidden(unit, attacker))
        {
            GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "invalid");
            return null;
        }
        if (!enemies) return unit;
        var isHeld = attacker.tauntTarget() != null && !attacker.IsTauntedByCreature(unit) || attacker.IsCharmedByCreature(unit);
        return isHeld ? null : unit;
    }

    /// <summary>Whoever is charmed by all whom he sees strikes at the others, or he could do nothing.</summary>
    public bool IsHidden(Creature enemy, Creature from) => enemy.hasInvisible()
        && Units(enemy.IsEnemy).Exists(other => !other.IsDead && !other.hasInvisible() && !from.IsCharmedByCreature(other));

    private Creature? __tapEnemy()
    {
        var unit = course.Tapped;
        course.Tapped = null;
        if (unit != null) return unit.IsEnemy ? unit : null;
        return View is not null && InputState.Current.WentDown && ThingUnderPointer().Exists(out var thing) ? UnitOf(thing, enemies: true) : null;
    }

    private bool __tapObject() => InputState.Current.WentDown && ThingUnderPointer().Exists(out var thing) && mGOObject!.contains(thing.Owner);

    /// <summary>What lies over the stage takes the touch. Where fighters hide each other it means the one whose middle is nearest, not the largest.</summary>
    private Node? ThingUnderPointer()
    {
        if (View is null || PopupManager.Instance.PopupsOpen || UIUtils.getTouchedUIGO() != null) return null;
        var camera = BattleCameraManager.SharedInstance.Eye;
        if (camera == null) return null;
        var ray = camera.ScreenRay(InputState.Current.Position);
        return RayQuery.All(ray, camera.Far - camera.Near, TouchLayers)
            .OrderBy(hit => Aside(ray, hit.Shape.WorldBounds))
            .Select(static hit => hit.Thing.Node)
            .FirstOrDefault();
    }

    /// <summary>How far the ray misses the middle of a box, for its size.</summary>
    private static float Aside(Ray ray, Bounds box) => Vector3.Cross(ray.Direction, box.Centre - ray.Origin).Length() / box.Size.Length();

    private Creature? UnitOf(Node? thing, bool enemies)
    {
        for (; thing != null; thing = thing.Parent)
            if (Units(enemies).Find(unit => unit.contains(thing.Owner)) is var found && found != null) return found;
        return null;
    }

    /// <summary>While the AI plays, a touch marks an enemy, and another one takes the mark away.</summary>
    private void UpdateWantedTarget()
    {
        var before = SelectedEnemyAutoMode;
        if (!AutoMode || before != null && (before.IsDead || before.hasInvisible())) SelectedEnemyAutoMode = null;
        if (AutoMode && __tapEnemy() is var unit && unit != null)
            SelectedEnemyAutoMode = unit == SelectedEnemyAutoMode || unit.hasInvisible() ? null : unit;
        if (before != SelectedEnemyAutoMode) View?.MarkUnits(null, SelectedEnemyAutoMode);
    }

    private void __hide(bool fullUI)
    {
        View?.MarkUnits(null, SelectedEnemyAutoMode);
        hideCounters();
        View?.setVisibility(false, fullUI);
    }

    /// <summary>The enemies that the player has put first for this fight, as long as they are the same kinds.</summary>
    public void LoadAutofocusTargets()
    {
        mListAutofocusTargets.Clear();
        var stored = PersistenceManager.Instance;
        stored.IsAutofocusDirty = false;
        if (CurrentSceneConfig is not { AutofocusID: { Length: > 0 } id } config || !AvatarManager.Instance.IsFeatureObtained("autofocus")) return;
        var skus = config.EnemiesSkus;
        foreach (var piece in (stored.GetAutofocusID(id) ?? "").Split(';'))
        {
            if (!int.TryParse(piece, out var index) || index < 0 || index >= Math.Min(mEnemiesMgr.Units.Count, skus.Count)) continue;
            var unit = mEnemiesMgr.Units[index];
            if (unit.CreatureSku == skus[index] && !mListAutofocusTargets.Contains(unit)) mListAutofocusTargets.Add(unit);
        }
    }

    public Creature? GetNextAutofocusTarget()
    {
        if (PersistenceManager.Instance.IsAutofocusDirty) LoadAutofocusTargets();
        return mListAutofocusTargets.Find(static unit => unit.Exists() && unit.IsEnemy && !unit.IsDead && !unit.hasInvisible());
    }

    /// <summary>The tutorial lets only one enemy be touched; -1 frees all.</summary>
    public void ForceEnemyCreatureSelection(int position)
    {
        for (var i = 0; i < mEnemiesMgr.Units.Count; i++)
        {
            var model = mEnemiesMgr.Units[i].Model;
            var shape = model == null ? null : model.GetBelow<BoxShape>();
            if (shape != null) shape.ComponentEnabled = position == -1 || position == i;
        }
    }
}
