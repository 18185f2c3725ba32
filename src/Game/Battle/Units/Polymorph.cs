using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>Turns a unit into another creature and back, and makes it fresh for the next battle.</summary>
public static class Polymorph
{
    extension(Creature unit)
    {
        public bool hasPolymorph() => unit.Effects.Has(eType.E_POLYMORPH);

        /// <summary>Takes the shape of that group in the unit's own element; none turns the unit back.</summary>
        public void setPolymorph(string? morphSku)
        {
            if (morphSku is null) TurnBack(unit);
            else if (unit.BackupData is null
                && CreatureManager.Instance.getCreaturesByMorphSku(morphSku).Find(shape => shape.Element == unit.Element) is { } shape) TurnInto(unit, shape);
        }

        /// <summary>The new shape stays.</summary>
        public void changeForm(string? morphSku, bool fromDead)
        {
            if (morphSku is null) return;
            unit.setPolymorph(morphSku);
            if (fromDead) unit.IsZombie = true;
            unit.BackupAnim?.destroy();
            unit.BackupAnim = null;
            unit.BackupData = null;
        }

        /// <summary>Brings an ally back as it was before the battle.</summary>
        public void ReloadCreatureData()
        {
            unit.setPolymorph(null);
            if (unit.CreatureId is { Length: > 0 } id)
            {
                if (IsChangedForGood(unit)) Creature.configure(unit, id, unit.IsEnemy);
                else if (CreatureManager.Instance.getCloned(id) is { } fresh) unit.TakeRecord(fresh, withSpells: true);
                unit.CreatureId = id;
            }
            unit.Effects.RemoveAll(static _ => true);
            unit.removeObsoleteSpells();
            if (unit.IsDead)
            {
                unit.MarkReviving();
                unit.Reappear();
            }
            unit.revive(unit.TotalLife);
            unit.IsZombie = unit.IsCreatureSummonedAfterStart = false;
            unit.updatePermanentIngredients(true);
            unit.addBuildPoints(-unit.getBuildPoints());
            unit.addWoundPoints(-unit.getWoundPoints());
            unit.resetCooldown(true);
            unit.mTargets.Clear();
        }
    }

    /// <summary>Another form, or the glow of those who have changed sides, stays with the model.</summary>
    private static bool IsChangedForGood(Creature unit) => unit.FirstSku is { } came && came != unit.CreatureSku
        || unit.Model.Exists(out var model) && model.Get<AESceneEffectsController>().Exists(out var looks)
            && looks.CheckForEffect(Presentation.Constants.TimeLine.EFFECT_NAME_EVIL);

    private static void TurnInto(Creature unit, CreatureData shape)
    {
        var own = unit.Data!;
        var (lifeShare, growth) = (LifeShare(unit), Growth(unit));
        unit.BackupSpells = ([.. unit.ActiveSpells], [.. unit.PassiveSpells], unit.AuraSpell);
        unit.BackupData = own;
        unit.FirstSku ??= own.Sku;
        if (unit.BackupAnim is null)
        {
            // Perhaps in the middle of its own blow or of its revival: it comes back where it belongs, and whole.
            unit.Appearance?.update(float.MaxValue);
            unit.Appearance = null;
            unit.resetActions();
            unit.BackupAnim = unit.Anim;
            if (unit.Model != null) unit.Model.SetActive(false);
        }

        var record = own.clone();
        record.ID = own.ID;
        shape.clone().CopyCreatureDataSpellsTo(record);
        record.AnimationPath = shape.AnimationPath;
        record.Sku = shape.Sku;
        record.SkinSku = "";
        record.Tags = shape.Tags;
        unit.create(record, unit.Scale, unit.IsEnemy, own.InBattleType, 0);
        unit.TotalLife *= growth;
        unit.setLife(lifeShare * unit.TotalLife);
        unit.resetCooldown(false);
        unit.updatePermanentIngredients(true);
    }

    private static void TurnBack(Creature unit)
    {
        if (unit.BackupData is not { } own) return;
        var (lifeShare, growth) = (LifeShare(unit), Growth(unit));
        unit.BackupData = null;
        if (unit.BackupAnim is { ModelRoot: not null } anim)
        {
            unit.Node.SetParent(anim.ModelRoot.Node, keepWorld: false);
            unit.Anim?.destroy();
            unit.Anim = anim;
            anim.ModelRoot.SetActive(true);
        }
        unit.BackupAnim = null;
        TakeSpellsBack(unit);
        unit.TakeRecord(own);
        unit.TotalLife *= growth;

        var speed = unit.getTimeForType(CharacterActions.eTimmingType.eReceiveSpell);
        unit.playAction(null, "ACTION_RECEIVE_POLYMORPH", true, speed, 0);
        unit.playAction(null, "ACTION_RECEIVE_HIT", true, speed, 0, killPreviousActions: true);
        unit.setLife(lifeShare * unit.TotalLife);
        unit.updatePermanentIngredients(true);
    }

    /// <summary>The very same ones: they still wait, and what can be cast once in a battle was cast.</summary>
    private static void TakeSpellsBack(Creature unit)
    {
        unit.ActiveSpells.Clear();
        unit.ActiveSpells.AddRange(unit.BackupSpells.Active);
        foreach (var spell in unit.ActiveSpells) spell.Executing = false;
        unit.PassiveSpells.Clear();
        unit.PassiveSpells.AddRange(unit.BackupSpells.Passive);
        unit.AuraSpell = unit.BackupSpells.Aura;
    }

    /// <summary>What auras have made of the total life. They give it once a wave.</summary>
    private static float Growth(Creature unit) => unit.InitialTotalLife > 0 ? unit.TotalLife / unit.InitialTotalLife : 1;

    private static float LifeShare(Creature unit) => unit.TotalLife > 0 ? unit.Life / unit.TotalLife : 0;
}
