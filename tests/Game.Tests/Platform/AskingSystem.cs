using static Stonewake.Game.Platform.PermissionsManager;

namespace Stonewake.Game.Tests.Platform;

/// <summary>A system whose players decide what the game may do. It is there as soon as it is made.</summary>
internal sealed class AskingSystem : Dictionary<string, EPermissionStatus>, ISystemPermissions
{
    public AskingSystem() => PermissionsManager.SharedInstance.System = this;

    /// <summary>What was asked of it, oldest first.</summary>
    public List<string> Asked { get; } = [];

    public EPermissionStatus PermissionsManager_GetAndroidPermissionStatus(string permission) => this[permission];
    public void PermissionsManager_RequestAndroidPermission(string permission) => Asked.Add(permission);
    public void PermissionsManager_OpenPermissionSettings() => Asked.Add("settings");

    public void Answer(string permission, EPermissionStatus status)
    {
        this[permission] = status;
        NativeEventsManager.onNativeEvent(new JsonObject
        {
            ["EVENT_TYPE"] = "EventTypePermissions", ["EVENT_NAME"] = "PermissionStatus",
            ["EVENT_PARAMS"] = new JsonObject { ["iOSPermission"] = -1, ["androidPermission"] = permission, ["status"] = (int)status },
        }.ToJsonString());
    }
}
