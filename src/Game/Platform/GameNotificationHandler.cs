namespace Stonewake.Game.Platform;

/// <summary>A badge that a screen has asked for.</summary>
internal sealed class GameNotificationHandler
{
    private readonly SceneObject? place;
    private readonly bool hasPlace;
    private readonly NotificationGlobe? globe;
    private BadgeSign? shown;

    public GameNotificationHandler(GameNotificationsManager.eNotificationType type, SceneObject? place, GameNotificationsManager.NotificationGlobeType colour)
    {
        (Type, this.place, hasPlace) = (type, place, place.Exists());
        if (!place.Exists() || colour == GameNotificationsManager.NotificationGlobeType.NONE) return;
        globe = place.Get<NotificationGlobe>().Exists(out var own) ? own : place.Node.Make<NotificationGlobe>(NotificationGlobe.Template);
        globe.Colour = colour;
    }

    public GameNotificationsManager.eNotificationType Type { get; }
    public Func<bool>? CheckFunction { get; init; }
    public Action<bool>? Callback { get; init; }

    /// <summary>It goes with the object that it marks, or else with whoever wanted to hear of it.</summary>
    public bool needsToRemove() => hasPlace ? !place.Exists() : IsGone(Callback?.Target ?? CheckFunction?.Target);

    /// <param name="rule">What the rule of its kind says.</param>
    public void Show(BadgeSign rule)
    {
        var sign = CheckFunction is null ? rule : CheckFunction() ? rule with { Shown = true } : new BadgeSign(false);
        if (sign == shown) return;
        shown = sign;
        if (Callback is not null && !IsGone(Callback.Target)) Callback(sign.Shown);
        if (globe.Exists()) globe.Show(sign);
    }

    private static bool IsGone(object? target) => target is null or EngineObject { WasDestroyed: true };
}
