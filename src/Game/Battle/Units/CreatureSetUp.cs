using System.Globalization;
using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Battle.Units;

/// <summary>Makes a unit from what a level, a team or an arena says about it.</summary>
internal static class CreatureSetUp
{
    private const int KeepRank = -1;

    /// <summary>In the units of a stage. Whoever is taller hides his face behind the bar of his life.</summary>
    private const float TallestFighter = 4.1f;

    /// <summary>Keys and values: "sku:creature_0001,level:5,rank:2,type:boss,xHp:1.5,immunity:poison&amp;stun". A text without any is a sku or an id.</summary>
    public static void Configure(Creature unit, string text, bool isEnemy)
    {
        if (!text.Contains(','))
        {
            var parts = text.Split(':');
            if (parts.Length != 2) CreateFrom(unit, text, 1, 1, null, isEnemy);
            else if (parts[0] == "sku") CreateFrom(unit, parts[1], 1, 1, null, isEnemy);
            return;
        }

        var pieces = text.Split(',');
        var values = new Dictionary<string, string>();
        var type = eInBattleType.E_NORMAL;
        foreach (var piece in pieces)
        {
            if (piece.Split(':') is not [var key, var value]) continue;
            values[key] = value;
            if (key == "type") type = value switch { "miniBoss" => eInBattleType.E_MINI_BOSS, "boss" => eInBattleType.E_BOSS, _ => type };
        }
        if (values.GetValueOrDefault("sku", "") == "" || values.GetValueOrDefault("level", "1") == "") return;

        CreateFrom(
            unit, values["sku"], (int)Number("level", 1), (int)Number("rank", KeepRank),
            TMultipliers.Parse(pieces, Tell), isEnemy, type, Number("scale", 1), Number("turnBarBoost", 0));
        unit.Data?.SetDamageVariations(List("damageVariance"));
        unit.Data?.SetResistances(List("resistance"));
        unit.Data?.SetImmunities(List("immunity"));

        float Number(string key, float otherwise) => values.GetValueOrDefault(key, "") is { Length: > 0 } given
            ? float.TryParse(given, CultureInfo.InvariantCulture, out var number) ? number : Odd(key, given, otherwise)
            : otherwise;

        float Odd(string key, string given, float otherwise)
        {
            Tell($"{key}:{given}");
            return otherwise;
        }

        void Tell(string piece) => World.Current.Log.Error($"\"{text}\" for a battle: {piece} is not a number.");

        string[]? List(string key) => values.GetValueOrDefault(key, "") is { Length: > 0 } given ? given.Split('&') : null;
    }

    /// <summary>An owned creature keeps its own level, rank and strength.</summary>
    private static void CreateFrom(
        Creature unit, string sku, int level, int rank, TMultipliers? multipliers, bool isEnemy,
        eInBattleType type = eInBattleType.E_NORMAL, float scale = 1, float turnBarBoost = 0)
    {
        var creatures = CreatureManager.Instance;
        var owned = creatures.isObtained(sku);
        if ((owned ? creatures.getCloned(sku) : creatures.cloneFromBase(sku)) is not { } record)
        {
            World.Current.Log.Error($"No creature \"{sku}\" for a battle.");
            return;
        }
        if (owned) record.ID = sku;
        else
        {
            record.Level = level;
            if (rank != KeepRank) record.Rank = rank;
            if (multipliers is not null) record.setMultipliers(multipliers);
        }
        unit.create(record, scale, isEnemy, type, turnBarBoost);
    }

    extension(Creature unit)
    {
        public void create(CreatureData record, float scale, bool isEnemy, eInBattleType type, float turnBarBoost)
        {
            unit.IsEnemy = isEnemy;
            unit.Scale = scale;
            unit.permanent = false;
            if (isEnemy) record.InBattleType = type;
            record.TurnBarBoost = turnBarBoost;
            unit.Node.LocalPosition = Vector3.Zero;
            if (record.AnimationPath != "") TakeModel(unit, record);
            unit.Node.LocalScale = new Vector3(unit.Scale, unit.Scale, 1);
            if (unit.Canvas == null) unit.Canvas = Scene.Current?.View?.AddCanvas(unit);
            unit.TakeRecord(record, withSpells: true);
            unit.updatePermanentIngredients(true);
            if (record.Behaviour == "EelBehaviour") unit.CreatureBehaviour = new CreatureBehaviourEel();
        }

        /// <summary>Full life comes with it.</summary>
        public void TakeRecord(CreatureData record, bool withSpells = false)
        {
            unit.Data = record;
            if (withSpells) SetUpSpells(unit, record);
            unit.LifePoints.setUp(unit.getHPStatWithIncrement());
            if (unit.Canvas is var canvas && canvas != null) canvas.config(unit);
        }
    }

    /// <summary>A unit that had another model stands where that one stood.</summary>
    private static void TakeModel(Creature unit, CreatureData record)
    {
        var before = unit.Anim;
        unit.Anim = CharacterHelper.CreateFighter(CharacterHelper.GetAnimatorCreaturePath(record), record.Element);
        if (unit.Anim.Height > 0) unit.Scale = Math.Min(unit.Scale, TallestFighter / unit.Anim.Height);
        unit.Anim.setPositionAndScale(unit.Scale, gameplay: true);
        var model = unit.Model!.Node;
        if (before?.ModelRoot.Exists(out var old) == true) model.SetParent(old.Node.Parent, keepWorld: false);
        unit.Node.SetParent(model, keepWorld: false);
        if (before != unit.BackupAnim) before?.destroy();
    }

    private static void SetUpSpells(Creature unit, CreatureData record)
    {
        unit.ActiveSpells.Clear();
        for (var i = 0; i < record.CountActiveSpells; i++)
            if (SetUp<CreatureActiveSpell>(unit, record.getActiveSpellAt(i)!) is { } spell) unit.ActiveSpells.Add(spell);
        unit.PassiveSpells.Clear();
        for (var i = 0; i < record.CountPassiveSpells; i++)
            if (SetUp<CreaturePassiveSpell>(unit, record.getPassiveSpellAt(i)!) is { } spell) unit.PassiveSpells.Add(spell);
        if (SpellManager.Instance.getCreatureAuraClonedConfigured(record) is not { } aura) return;
        aura.Holder = unit;
        unit.AuraSpell = aura;
    }

    private static T? SetUp<T>(Creature unit, TCreatureSpell entry) where T : CreatureSpell
    {
        if (SpellManager.Instance.getCreatureSpell(entry.Sku)?.ReadyFor(entry.Params, entry.Level) is not T spell) return null;
        spell.OverrideImagePath = entry.OverrideSpellImage;
        spell.NameTID = entry.NameTID;
        spell.DescriptionTID = entry.DescriptionTID;
        spell.setupCastSpell(unit);
        return spell;
    }
}
