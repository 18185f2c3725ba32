namespace Stonewake.Game.Ar;

/// <summary>The services that a device needs for AR. A view into the game's places is always there.</summary>
public sealed class ARServices
{
    public enum eAvailability { E_UNKNOWN_ERROR, E_CHECKING, E_TIMED_OUT, E_UNSUPPORTED, E_SUPPORTED_NOT_INSTALLED, E_SUPPORTED_TOO_OLD, E_SUPPORTED_INSTALLED }

    public static ARServices Instance => SingletonManager.Get<ARServices>();

    public eAvailability Availability { get; set; } = eAvailability.E_SUPPORTED_INSTALLED;
    public Func<bool> Install { get; set; } = static () => true;
}
