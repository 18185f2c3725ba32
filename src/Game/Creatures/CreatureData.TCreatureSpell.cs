using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Creatures;

public sealed partial class CreatureData
{
    /// <summary>A spell as one creature knows it.</summary>
    public sealed class TCreatureSpell
    {
        public required string Sku { get; init; }

        /// <summary>The strength of the spell's effects, ";" between them.</summary>
        public string Params { get; init; } = "";
        public string NameTID { get; init; } = "";
        public string DescriptionTID { get; init; } = "";
        public string OverrideSpellImage { get; init; } = "";
        public int Level { get; set; }
        public bool Passive => Sku.Contains("_passive_");

        public bool CanSkillUp => remainLevelsToMax() > 0;
        public int remainLevelsToMax() => (SpellManager.Instance.getCreatureSpell(Sku)?.CountSkillUps ?? Level) - Level;
        public void skillUp() => Level++;
        public void resetLevel() => Level = 0;
        public TCreatureSpell clone() => (TCreatureSpell)MemberwiseClone();

        internal static TCreatureSpell? Read(CreatureSpellRow row) => row.Texts.Split(',') is not [var name, var description] ? null : new()
        {
            Sku = row.Sku, Params = row.Params, NameTID = name, DescriptionTID = description, OverrideSpellImage = row.OverrideImage
        };
    }

    public readonly record struct TAura(string sku, string descTID, string icon);

    /// <summary>A place for one rune. It takes only runes of its shape.</summary>
    public sealed class TRuneSlot(string runeShapeSku)
    {
        public string RuneShapeSku => runeShapeSku;

        /// <summary>Id of the engraved rune, or "".</summary>
        public string RuneSku { get; set; } = "";
        public bool IsFree => RuneSku == "";
        public TRuneSlot clone() => new(runeShapeSku) { RuneSku = RuneSku };
    }
}
