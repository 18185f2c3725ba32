using System.Text.Json.Nodes;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Server.Storage;

namespace Stonewake.Server.Players;

/// <summary>An action takes what the player hasn't got, or counts a prize that isn't his. The game has it on the screen by then.</summary>
internal sealed class NotCoveredException(string message) : Exception(message);

/// <summary>The player's goods.</summary>
internal sealed class Purse(Documents documents, ServerContent content, Regeneration regeneration, Action<string> log)
{
    private JsonObject Profile => documents.Change("state", "profile");

    public double Count(string good, string sku = "")
    {
        regeneration.Refresh(good);
        if (good == "exclusiveTicket") return documents.Find("state", "exclusiveTickets").Number("value");
        if (Goods.Find(good, sku, content) is not var (group, key)) return 0;
        JsonNode? holder = documents.Find("state", "profile");
        return (group.Length > 0 ? holder.At(group) : holder).Number(key);
    }

    public void Set(string good, double amount, string sku = "")
    {
        if (good == "exclusiveTicket") documents.Change("state", "exclusiveTickets")["value"] = amount;
        else if (Goods.Find(good, sku, content) is var (group, key))
        {
            var holder = group.Length > 0 ? Profile.EnsureMembers(group) : Profile;
            holder[key] = amount;
        }
        else log($"The good {good} {sku} is unknown and is dropped.");
        regeneration.Changed(good);
    }

    public void Add(string good, double amount, string sku = "")
    {
        if (amount != 0) Set(good, Count(good, sku) + amount, sku);
    }

    /// <summary>Whoever has less pays nothing: the whole action is undone, whatever it has changed by then.</summary>
    public void Take(string good, double amount, string sku = "")
    {
        if (amount <= 0) return;
        var held = Count(good, sku);
        if (held < amount && regeneration.Hasten(good, amount - held)) held = Count(good, sku);
        if (held < amount) throw new NotCoveredException($"{amount} {good} {sku} are to be paid, but there are {held}.");
        Set(good, held - amount, sku);
    }

    public void Pay(string price, int times = 1)
    {
        foreach (var good in ServerContent.Goods(price)) Take(good.Good, (double)good.Amount * times, good.Sku);
    }

    public bool Covers(string price) => ServerContent.Goods(price).All(good => Count(good.Good, good.Sku) >= (double)good.Amount);

    /// <summary>What the client compares with its own balances.</summary>
    public JsonObject Balances()
    {
        var balances = new JsonObject();
        foreach (var good in GoodNames.Balances.Append("book")) balances[good] = Count(good);
        foreach (var group in new[] { "evolveItems", "potions", "gatchas" })
            if (documents.Find("state", "profile").At(group) is { } held) balances[group] = held.DeepClone();
        return balances;
    }
}
