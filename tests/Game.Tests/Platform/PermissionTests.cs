using Stonewake.Engine;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Platform.PermissionsManager.EPermissionStatus;

namespace Stonewake.Game.Tests.Platform;

public sealed class PermissionTests
{
    private const string Camera = "android.permission.CAMERA",
        Read = "android.permission.READ_EXTERNAL_STORAGE", Write = "android.permission.WRITE_EXTERNAL_STORAGE";

    private readonly HeadlessHost host = new();

    /// <summary>Whoever refuses is asked again, or sent to the settings, until the game has all that it needs.</summary>
    [Fact]
    public void On_a_system_that_asks_the_game_begins_when_everything_is_allowed()
    {
        host.World.Device.SystemLevel = 30;
        (ZephraSettings.Current!.m_kAndroidDangerousPermissions, ZephraSettings.Current.m_iAndroidTargetSDKVersion) = ([Camera, Read, Write], 13);
        var system = new AskingSystem { [Camera] = E_PERMISSION_NOT_DETERMINED, [Read] = E_PERMISSION_DENIED_DONT_ASK_AGAIN, [Write] = E_PERMISSION_DENIED };
        host.World.Scenes.Open("Init");
        host.RunSeconds(1);
        Assert.Equal("Camera", Text("Body"));
        Press("ButtonCancel");
        Assert.Equal(("Settings", "Leave the game"), (Text("ButtonOk"), Text("ButtonCancel")));
        Press("ButtonOk");
        Assert.Equal(["settings"], system.Asked);

        // Back without having changed anything.
        host.World.Pause(true);
        host.World.Pause(false);
        host.RunSeconds(0.2);
        Press("ButtonOk");
        system.Answer(Camera, E_PERMISSION_DENIED);
        host.RunSeconds(0.2);
        Press("ButtonOk");
        system.Answer(Camera, E_PERMISSION_GRANTED);
        host.RunSeconds(0.2);
        Assert.Equal(["settings", Camera, Camera], system.Asked);

        Press("ButtonOk");
        system[Read] = E_PERMISSION_GRANTED;
        host.World.Preferences.SetInt(Read, 2);
        host.World.Pause(false);
        host.RunSeconds(0.2);
        // It goes with the one before: nobody is asked why.
        Assert.Equal(["settings", Camera, Camera, "settings", Write], system.Asked);
        Assert.Null(GameLoop.getThis());
        system.Answer(Write, E_PERMISSION_GRANTED);
        host.RunSeconds(0.5);
        Assert.NotNull(GameLoop.getThis());
        Assert.False(PopupManager.Instance.exists("DialogSystemMessage"));
    }

    private static SceneObject Find(string name) => PopupManager.Instance.get("DialogSystemMessage")!.FindBelow(name)!;
    private static string Text(string name) => Find(name).GetBelow<TextView>()!.Text;

    private void Press(string button)
    {
        Find(button).Get<PushButton>()!.Click();
        host.RunSeconds(0.2);
    }
}
