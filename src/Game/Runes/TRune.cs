using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>A rune of the content, or one that the player owns.</summary>
public sealed class TRune(DefinitionNode row)
{
    public string Sku { get; } = row.sku;
    public string TypeSku { get; } = row.Get("type");
    public string ShapeSku { get; } = row.Get("shape");
    public string RaritySku { get; } = row.Get("rarity");
    public int Stars { get; } = row.GetAsInt("stars");
    public string MainStatName { get; } = row.Get("mainStat");
    public string[] InitialSecondaryStats { get; } = row.Get("secondaryStats").Split(',', StringSplitOptions.RemoveEmptyEntries);
    public string TrackingName { get; } = row.Get("trackingName");

    public string ID { get; set; } = "";

    /// <summary>The creature that wears it; "0" for none.</summary>
    public string CreatureID { get; set; } = "0";
    public int Level { get; set; } = 1;

    public int Rank => RuneTry.RankOf(Level);

    /// <summary>Decides the power-ups to come.</summary>
    public long seed { get; set; }
    public bool IsNew { get; set; }
    public List<(string Stat, float Value)> SecondaryStats { get; private set; } = [];

    public TRune clone()
    {
        var copy = (TRune)MemberwiseClone();
        copy.SecondaryStats = [.. SecondaryStats];
        return copy;
    }
}
