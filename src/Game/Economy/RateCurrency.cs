using Stonewake.Rules.Economy;

namespace Stonewake.Game.Economy;

/// <summary>A good that comes back by itself, one at a time, until the player has enough. The server counts too, and its word holds.</summary>
public sealed class RateCurrency
{
    private sealed record TRate(double PerSecond, double Max);

    private readonly Currency.eType type;
    private readonly Func<double>? cap;
    private readonly ContentData<TRate> rate;
    private DateTime? next;

    /// <param name="category">The content that says how much comes in a second.</param>
    /// <param name="cap">If it is not said there up to which amount.</param>
    public RateCurrency(Currency.eType type, string category, Func<double>? cap = null)
    {
        (this.type, this.cap) = (type, cap);
        rate = GameContentManager.Instance.addContent<TRate>(Fill, category);
    }

    public double Max => cap?.Invoke() ?? rate.Data?.Max ?? 0;

    /// <summary>Of a whole point; 0 if none comes by itself.</summary>
    public double MaxSeconds => rate.Data is { PerSecond: > 0 and var perSecond } ? 1 / perSecond : 0;

    /// <summary>Until the next point.</summary>
    public double SecondsLeft
    {
        get => next is { } moment ? Math.Max(0, (moment - Now).TotalSeconds) : 0;
        set => next = Now.AddSeconds(value);
    }

    /// <summary>Until the player has as much by itself; below 0 if that never comes.</summary>
    public double SecondsUntil(double amount)
    {
        var missing = Math.Ceiling(amount - PlayerProfile.Instance.getCurrency(type));
        return missing <= 0 || amount > Max || MaxSeconds == 0 ? -1 : SecondsLeft + (missing - 1) * MaxSeconds;
    }

    private static DateTime Now => World.Current.Clock.UtcNow;

    public void update()
    {
        var missing = Max - PlayerProfile.Instance.getCurrency(type);
        if (missing <= 0 || MaxSeconds == 0)
        {
            next = null;
            return;
        }
        if (next is null) SecondsLeft = MaxSeconds;
        if (SecondsLeft > 0) return;
        // The machine may have slept for hours.
        var points = 1 + Math.Floor((Now - next!.Value).TotalSeconds / MaxSeconds);
        PlayerProfile.Instance.incCurrency(type, Math.Min(points, missing));
        next = next.Value.AddSeconds(points * MaxSeconds);
    }

    private static void Fill(string category, ref TRate content)
    {
        if (DefinitionsManager.SharedInstance.Records<Source>(category).FirstOrDefault() is { } row) content = new TRate(row.CurrencyPerSecond, row.Max);
    }
}
