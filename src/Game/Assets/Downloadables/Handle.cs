namespace Stonewake.Game.Assets.Downloadables;

/// <summary>What a screen holds to show and steer the download of some files.</summary>
public abstract class Handle
{
    public enum EError { NO_WIFI, NO_CONNECTION, STORAGE, STORAGE_PERMISSION, AUTOMATIC_DOWNLOAD_DISABLED, AUTOMATIC_DOWNLOAD_NOT_ALLOWED, UNKNOWN, NONE }

    public enum DownloadState { NOT_STARTED, DOWNLOADING, SUCCESSFUL, ERROR }

    public abstract bool IsAvailable { get; }
    public abstract long GetDownloadedBytes();
    public abstract long GetTotalBytes();

    /// <summary>Bytes a second.</summary>
    public abstract float GetSpeed();

    /// <summary>The player must be asked first.</summary>
    public abstract bool NeedsToRequestPermission { get; }
    public abstract bool GetIsPermissionGranted();
    public float Progress => IsAvailable ? 1 : GetTotalBytes() == 0 ? 0 : Math.Clamp(GetDownloadedBytes() / (float)GetTotalBytes(), 0, 1);

    public DownloadState GetState() =>
        IsAvailable ? DownloadState.SUCCESSFUL
            : NeedsToRequestPermission ? DownloadState.NOT_STARTED
            : GetError() == EError.NONE ? DownloadState.DOWNLOADING
            : DownloadState.ERROR;

    public abstract EError GetError();

    /// <summary>The fault itself, and its number.</summary>
    public virtual Error.EType GetErrorType() => EErrorToErrorType(GetError());
    public int GetErrorCode() => (int)GetErrorType();

    /// <summary>How much room the rest needs.</summary>
    public long GetDiskOverflowBytes() => GetTotalBytes() - GetDownloadedBytes();

    public abstract void SetPermissions(bool overCarrier);
    public abstract void Request();

    /// <summary>Follows these files too.</summary>
    public virtual void AddDownloadableIds(IEnumerable<string> downloadableIds) { }

    public static EError ErrorTypeToEError(Error.EType type) => type switch
    {
        Error.EType.None => EError.NONE,
        Error.EType.Disk_UnauthorizedAccess => EError.STORAGE_PERMISSION,
        Error.EType.Disk_IOException => EError.STORAGE,
        Error.EType.Network_No_Reachability => EError.NO_CONNECTION,
        Error.EType.Network_Unauthorized_Reachability => EError.NO_WIFI,
        _ => EError.UNKNOWN,
    };

    /// <summary>The first kind of fault that is told so.</summary>
    public static Error.EType EErrorToErrorType(EError error) =>
        Enum.GetValues<Error.EType>().Where(type => ErrorTypeToEError(type) == error).FirstOrDefault(Error.EType.Other);
}
