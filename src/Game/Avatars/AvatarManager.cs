namespace Stonewake.Game.Avatars;

/// <summary>The player's own fighter.</summary>
public sealed class AvatarManager
{
    private const float BaseSpeed = 0.024f;

    public static AvatarManager Instance => SingletonManager.Get<AvatarManager>();

    /// <summary>How fast its turn bar fills; the avatar of the enemy is no faster.</summary>
    public float Speed => BaseSpeed;
}
