using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>A rune of the content, or one that the player owns.</summary>
public sealed class TRune(RuneRow row)
{
    public string Sku { get; } = row.Sku;
    public string TypeSku { get; } = row.Type;
    public string ShapeSku { get; } = row.Shape;
    public string RaritySku { get; } = row.Rarity;
    public int Stars { get; } = row.Stars;
    public string MainStatName { get; } = row.MainStat;
    public IReadOnlyList<string> InitialSecondaryStats { get; } = row.SecondaryStats ?? [];
    public string TrackingName { get; } = row.TrackingName;
    public bool InCheats { get; } = row.InCheats;

    public string ID { get; set; } = "";

    /// <summary>The creature that wears it; "0" for none.</summary>
    public string CreatureID { get; set; } = "0";

    /// <summary>Which of the places of its shape it has there; -1 while none is kept for it.</summary>
    public int Place { get; set; } = -1;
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
