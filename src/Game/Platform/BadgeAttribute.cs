namespace Stonewake.Game.Platform;

/// <summary>
/// Marks the rule of a kind of badge: a static method without parameters in a static
/// class of the feature that the badge belongs to. It answers a <see cref="BadgeSign"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class BadgeAttribute(params GameNotificationsManager.eNotificationType[] types) : Attribute
{
    public GameNotificationsManager.eNotificationType[] Types => types;
}

/// <summary>What a badge says: nothing, "!" or a number. A bool becomes "!" and a count its number, or nothing.</summary>
public readonly record struct BadgeSign(bool Shown, int Amount = 0)
{
    public static implicit operator BadgeSign(bool shown) => new(shown);
    public static implicit operator BadgeSign(int amount) => new(amount > 0, Math.Max(0, amount));
}
