using Stonewake.Rules.Avatars;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Server.Storage;

namespace Stonewake.Server.Players;

/// <summary>Goods that come back with time. The moment of the last point is stored, never what is left; a clock that went back counts as no time.</summary>
internal sealed class Regeneration(Documents documents, ServerContent content, Func<long> now)
{
    private const string Moments = "regeneration";

    /// <summary>Milliseconds by which the client may see a point sooner: it began to count before the server had heard of it.</summary>
    private const int Tolerance = 30_000;

    /// <summary>Adds the points that have come since the last look.</summary>
    public void Refresh(string good)
    {
        if (Source(good) is not var (cap, period)) return;
        var held = Held(good);
        var since = documents.Find("state", Moments).Long(good, now());
        if (since > now()) documents.Change("state", Moments)[good] = since = now();
        var points = (now() - since) / period;
        if (held < cap && points >= 1)
        {
            Store(good, Math.Min(cap, held + points));
            documents.Change("state", Moments)[good] = since + points * period;
        }
        // Nobody counts while it is full: the time until it is used brings nothing.
        Changed(good);
    }

    /// <summary>Begins to count when a full good has been used.</summary>
    public void Changed(string good)
    {
        if (Source(good) is not var (cap, _)) return;
        var runs = documents.Find("state", Moments).Has(good);
        if (Held(good) >= cap) { if (runs) documents.Change("state", Moments).Remove(good); }
        else if (!runs) documents.Change("state", Moments)[good] = now();
    }

    /// <summary>Gives the next point if it is as good as there.</summary>
    public bool Hasten(string good, double missing)
    {
        if (missing > 1 || NextIn(good) is not { } left || left > Tolerance) return false;
        Store(good, Held(good) + 1);
        documents.Change("state", Moments)[good] = now();
        return true;
    }

    /// <summary>The amount up to which it fills by itself; 0 for a good that does not.</summary>
    public double Cap(string good) => Source(good)?.Cap ?? 0;

    /// <summary>Milliseconds until the next point; none when it is full.</summary>
    public long? NextIn(string good)
    {
        Refresh(good);
        if (Source(good) is not var (cap, period) || Held(good) >= cap) return null;
        return Math.Clamp(documents.Find("state", Moments).Long(good) + period - now(), 0, period);
    }

    private (double Cap, long Period)? Source(string good)
    {
        (double Cap, Source? Source) found = good switch
        {
            "energy" => (content.Table<TAvatarProgressionNode>().ElementAtOrDefault(documents.Find("state", "profile").Int("level", 1) - 1)?.MaxEnergy ?? 0,
                content.Table<EnergySource>().FirstOrDefault()),
            "pvpEnergy" => (TPVPEnergy.CapOf(content.Table<TPVPEnergy>().FirstOrDefault(), content.Table<ArenaEnergySource>().FirstOrDefault()),
                content.Table<ArenaEnergySource>().FirstOrDefault()),
            "exclusiveTicket" => (content.Table<TicketSource>().FirstOrDefault()?.Max ?? 0, content.Table<TicketSource>().FirstOrDefault()),
            _ => (0, null),
        };
        return found.Source is { CurrencyPerSecond: > 0 and var perSecond } ? (found.Cap, Math.Max(1, (long)(1000 / perSecond))) : null;
    }

    private double Held(string good) =>
        good == "exclusiveTicket" ? documents.Find("state", "exclusiveTickets").Number("value") : documents.Find("state", "profile").Number(good);

    private void Store(string good, double amount)
    {
        if (good == "exclusiveTicket") documents.Change("state", "exclusiveTickets")["value"] = amount;
        else documents.Change("state", "profile")[good] = amount;
    }
}
