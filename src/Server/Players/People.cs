using Stonewake.Rules.Chance;
using Stonewake.Rules.Json;

namespace Stonewake.Server.Players;

/// <summary>The townsfolk whom the game plays. Each has a number, and is always the same one in this account: arena, guilds, raids and
/// chat meet the same people. Nobody is stored.</summary>
internal sealed class People
{
    /// <summary>No player has an id as high. It fits the 32 bits of the client.</summary>
    public const int FirstUid = 1_000_000;

    private readonly record struct Name(string Given, string Family, bool IsGirl);

    private readonly Name[] names;
    private readonly Dictionary<int, Person> known = [];
    private readonly ServerContent content;
    private readonly Lot lot;

    /// <param name="since">When the account began: the others have played for longer, or as long.</param>
    public People(ServerContent content, long seed, DateTime since)
    {
        (this.content, lot, Since) = (content, new Lot((ulong)seed), since);
        var (girls, boys, families) = (Texts("girls"), Texts("boys"), Texts("families"));
        names = [.. from family in families
            from name in girls.Select(given => new Name(given, family, true)).Concat(boys.Select(given => new Name(given, family, false)))
            where name.Given.Length + 1 + family.Length <= Person.LongestName
            select name];
        // Nobody meets two of one name.
        Array.Sort(Array.ConvertAll(names, name => lot.Of(name.Given).Of(name.Family).Seed), names);

        string[] Texts(string key) => [.. content.People.Items(key)!.Select(static name => name.AsText())];
    }

    /// <summary>For whatever else is the same for ever in this account.</summary>
    public Lot Lot => lot;

    /// <summary>When the account began.</summary>
    public DateTime Since { get; }

    /// <summary>As many as there are names.</summary>
    public int Count => names.Length;

    public Person this[int number]
    {
        get
        {
            if (known.TryGetValue(number, out var person)) return person;
            var (given, family, isGirl) = names[number];
            return known[number] = new Person(FirstUid + number, $"{given} {family}", isGirl, lot.Of(number), Since, content);
        }
    }

    /// <summary>None for an id that is nobody's of them.</summary>
    public Person? Find(long uid) => uid >= FirstUid && uid < FirstUid + Count ? this[(int)(uid - FirstUid)] : null;
}
