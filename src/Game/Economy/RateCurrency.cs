namespace Stonewake.Game.Economy;

/// <summary>A good that the town makes. Some come to the player by themselves, one at a time, until he has enough; the server counts too, and
/// its word holds.</summary>
/// <param name="building">None without content.</param>
/// <param name="cap">Up to which amount it comes by itself, if the building doesn't say it.</param>
public sealed class RateCurrency(Currency.eType type, Func<TResourcesBuilding?> building, Func<double>? cap = null)
{
    public bool Exists => building() is not null;
    public double Max => cap?.Invoke() ?? building()?.Max ?? 0;
    public double Step => building()?.Step ?? 1;
    public double ResourcesPerSecond => building()?.ResourcesPerSecond ?? 1;
    public double CurrentAmount => building()?.CurrentAmount ?? 0;
    public bool IsFull => building()?.IsFull ?? false;

    /// <summary>Of a whole step; 0 if none comes by itself.</summary>
    public double MaxSeconds => building() is { ResourcesPerSecond: > 0 } source ? source.MaxSeconds : 0;

    /// <summary>Until the next step is complete.</summary>
    public double SecondsLeft
    {
        get => MaxSeconds > 0 ? building()!.SecondsLeft : 0;
        set
        {
            if (building() is { } source) (source.SecondsLeft, source.Enabled) = (value, true);
        }
    }

    public bool Enabled
    {
        set
        {
            if (building() is { } source) source.Enabled = value;
        }
    }

    /// <summary>Until the player has as much by itself; below 0 if that never comes.</summary>
    public double SecondsUntil(double amount)
    {
        var missing = Math.Ceiling(amount - PlayerProfile.Instance.getCurrency(type));
        return missing <= 0 || amount > Max || MaxSeconds == 0 ? -1 : SecondsLeft + (missing - 1) * MaxSeconds;
    }

    public void startCollecting() => building()?.startCollecting();

    /// <summary>Gives what has come.</summary>
    public void update()
    {
        if (building() is not { ResourcesPerSecond: > 0 } source) return;
        var missing = Max - PlayerProfile.Instance.getCurrency(type);
        if (missing > 0 && !source.Enabled) source.startCollecting();
        // The machine may have slept for hours.
        for (; missing > 0 && source.IsFull; missing--)
        {
            PlayerProfile.Instance.incCurrency(type, Math.Min(1, missing));
            source.addMax();
        }
        source.Enabled = missing > 0;
    }
}
