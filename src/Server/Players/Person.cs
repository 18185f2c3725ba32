using System.Text.Json.Nodes;
using Stonewake.Rules.Avatars;
using Stonewake.Rules.Chance;

namespace Stonewake.Server.Players;

/// <summary>One of the townsfolk. All that he is and does follows from his lot and the moment that is asked for.</summary>
internal sealed class Person
{
    public const int LongestName = 15;

    /// <summary>
    /// Days that the oldest had played before the account began, and that the keenest and the calmest will ever play like somebody who goes on and on.
    /// </summary>
    private const double OldestStart = 400, Keenest = 260, Calmest = 3;

    private readonly Lot lot;
    private readonly ServerContent content;
    private readonly DateTime begin;
    private readonly double limit;

    public Person(int uid, string name, bool isGirl, Lot lot, DateTime since, ServerContent content)
    {
        (Uid, Name, this.lot, this.content) = (uid, name, lot, content);
        House = content.Table<MagicHouse>() is { Count: > 0 } houses ? lot.Of("house").Any(houses).Sku : "";
        Look = new() { ["magicHouse"] = House };
        NewLook.Dress(Look, content, isGirl ? "girl" : "boy", (part, count) => lot.Of("look").Of(part).Below(count));
        Zeal = 0.3 + 1.1 * lot.Of("zeal").Share;
        Taste = lot.Of("taste");
        begin = since.AddDays(-OldestStart * Math.Pow(lot.Of("begin").Share, 2));
        limit = Calmest * Math.Pow(Keenest / Calmest, lot.Of("limit").Share);
    }

    public int Uid { get; }
    public string Name { get; }

    /// <summary>The sku of a magic house.</summary>
    public string House { get; }

    /// <summary>How the avatar looks, as the player's state describes it.</summary>
    public JsonObject Look { get; }

    /// <summary>How much he does: 1 is somebody who plays for half an hour a day.</summary>
    public double Zeal { get; }

    /// <summary>For whatever else he chooses: the same question gets the same answer.</summary>
    public Lot Taste { get; }

    /// <summary>
    /// How far he has come, in days of somebody who plays for half an hour each day. Calm people stop growing early, so there are beginners at all times.
    /// </summary>
    public double DaysPlayed(DateTime moment) => limit * (1 - Math.Exp(-Zeal * Math.Max(0, (moment - begin).TotalDays) / limit));

    public int Level(DateTime moment) => (int)content.Road.At(DaysPlayed(moment)).Level;

    /// <summary>The times at which he plays that begin in a span of time, in their order.</summary>
    public IEnumerable<Visit> Visits(DateTime from, DateTime to)
    {
        for (var day = from.Date; day < to; day = day.AddDays(1))
        {
            var today = lot.Of(day.Ticks / TimeSpan.TicksPerDay);
            if (today.Of("plays").Share > 0.35 + 0.45 * Zeal) continue;
            // Most like the evening; each has his own hour.
            var hour = 8 + 14 * Math.Sqrt(lot.Of("hour").Share) + 1.5 * today.Of("hour").Share;
            var begin = day.AddHours(hour);
            if (begin >= from && begin < to) yield return new(begin, begin.AddMinutes(15 + 45 * Zeal * today.Of("length").Share));
        }
    }

    /// <summary>When he was last there; the moment itself while he is.</summary>
    public DateTime LastSeen(DateTime moment)
    {
        const int longestPause = 30;
        var visits = Visits(moment.AddDays(-longestPause), moment).ToArray();
        return visits.Length == 0 ? moment.AddDays(-longestPause) : visits[^1].End < moment ? visits[^1].End : moment;
    }

    public bool IsThere(DateTime moment) => LastSeen(moment) == moment;

    /// <summary>His four creatures and their glyphs, as the player's state describes them, with ids from 1.</summary>
    /// <param name="daysPlayed">His own, or those of somebody as strong as he shall be.</param>
    public (JsonArray Creatures, JsonArray Runes) Team(double daysPlayed) => new PersonTeam(content, Taste, House, daysPlayed).Describe();

    /// <summary>The avatar with what he has learned for it at a level.</summary>
    public JsonObject Avatar(int level)
    {
        var nodes = content.Table<ISpellNode>();
        var points = content.Table<TAvatarProgressionNode>().Take(level)
            .Sum(static step => ServerContent.Goods(step.Rewards).Where(static good => good.Good == "spellPoint").Sum(static good => good.Amount));
        var learned = new List<string>();
        for (var tree = new SpellTree(nodes, learned); points > 0; points--)
        {
            var next = nodes.Where(node => tree.CanBuy(node.Sku, House)).ToArray();
            if (next.Length == 0) break;
            learned.Add(Taste.Of(learned.Count).Any(next).Sku);
        }
        var avatar = (JsonObject)Look.DeepClone();
        avatar["progressionNodes"] = new JsonArray([.. learned]);
        return avatar;
    }
}

internal readonly record struct Visit(DateTime Begin, DateTime End);
