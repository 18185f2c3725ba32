namespace Stonewake.Game.Ar;

/// <summary>The services that a device needs for AR. A view into the game's places is always there.</summary>
public sealed class ARServices
{
    public enum eAvailability { E_UNKNOWN_ERROR, E_CHECKING, E_TIMED_OUT, E_UNSUPPORTED, E_SUPPORTED_NOT_INSTALLED, E_SUPPORTED_TOO_OLD, E_SUPPORTED_INSTALLED }

    public static ARServices Instance => SingletonManager.Get<ARServices>();

    public eAvailability Availability { get; set; } = eAvailability.E_SUPPORTED_INSTALLED;

    /// <summary>Takes as long as it takes, and says whether they are there now.</summary>
    public Func<Task<bool>> Install { get; set; } = static () => Task.FromResult(true);

    /// <summary>The eye sees places of the game, which have a ground of their own. Before a real room things need their shadows.</summary>
    public bool ShowsPlaces { get; set; } = true;

    /// <summary>Adds to an object what finds surfaces. It gets the path of its settings.</summary>
    public Func<SceneObject, string, ARSession> MakeSession { get; set; } = static (device, _) => device.Add<ARSession>();

    /// <summary>Adds to the eye what it sees behind the content. It gets the path of a material.</summary>
    public Func<SceneObject, string, ARBackground> MakeBackground { get; set; } = static (eye, _) => eye.Add<ARBackground>();
}
