using System.Collections.Frozen;
using System.Reflection;

namespace Stonewake.Game.Rewards;

/// <summary>The type by which a kind of reward is made from an amount, and its two tints.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RewardAttribute(TSingleReward.eRewardType type, string mainTint = "ff8400", string secondaryTint = "fff352") : Attribute
{
    public TSingleReward.eRewardType Type => type;
    public Colour MainTint { get; } = Parse(mainTint);
    public Colour SecondaryTint { get; } = Parse(secondaryTint);

    private static Colour Parse(string text) => Colour.TryParse(text, out var colour) ? colour : Colour.White;
}

/// <summary>All kinds of rewards.</summary>
internal static class RewardKinds
{
    private static readonly FrozenDictionary<Type, RewardAttribute> Kinds = typeof(RewardKinds).Assembly.GetTypes()
        .Select(type => (Type: type, Kind: type.GetCustomAttribute<RewardAttribute>())).Where(entry => entry.Kind is not null)
        .ToFrozenDictionary(entry => entry.Type, entry => entry.Kind!);

    private static readonly FrozenDictionary<TSingleReward.eRewardType, Func<int, TSingleReward>> Makers = Kinds
        .Where(entry => entry.Key.GetConstructor([typeof(int)]) is not null).ToFrozenDictionary(entry => entry.Value.Type, entry => Maker(entry.Key));

    public static RewardAttribute Of(Type type) => Kinds[type];
    public static TSingleReward? Make(TSingleReward.eRewardType type, int amount) => Makers.TryGetValue(type, out var make) ? make(amount) : null;

    private static Func<int, TSingleReward> Maker(Type type)
    {
        var constructor = type.GetConstructor([typeof(int)])!;
        return amount => (TSingleReward)constructor.Invoke([amount]);
    }
}
