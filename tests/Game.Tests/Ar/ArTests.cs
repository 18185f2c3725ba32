using Stonewake.Game.Tests.Platform;
using static Stonewake.Game.Platform.PermissionsManager;

namespace Stonewake.Game.Tests.Ar;

public sealed class ArTests
{
    private readonly TestGame game = new();

    private sealed class Screen : ARGameManager.ARGameListenerBase
    {
        public List<string> Heard { get; } = [];

        public override void onProceedWithARSurfaceSelector(bool cameraIsGranted) => Heard.Add(cameraIsGranted ? "go" : "no");
        public override void onNeedToAskForCameraPermission() => Heard.Add("ask");
        public override void onARIsAvailableResult(bool available) => Heard.Add(available ? "there" : "missing");
    }

    private static Screen Listen()
    {
        var screen = new Screen();
        ARGameManager.SharedInstance.SetListener(screen);
        ARGameManager.SharedInstance.Initialise();
        return screen;
    }

    /// <param name="before">What the device remembers of the last time.</param>
    [Theory]
    [InlineData(EPermissionStatus.E_PERMISSION_GRANTED, -1, "go")]
    [InlineData(EPermissionStatus.E_PERMISSION_NOT_NEEDED, -1, "go")]
    [InlineData(EPermissionStatus.E_PERMISSION_NOT_DETERMINED, -1, "ask")]
    [InlineData(EPermissionStatus.E_PERMISSION_DENIED, -1, "ask")]
    [InlineData(EPermissionStatus.E_PERMISSION_DENIED_DONT_ASK_AGAIN, 0, "no")]
    [InlineData(EPermissionStatus.E_PERMISSION_DENIED_DONT_ASK_AGAIN, 1, "ask")]
    public void The_button_leads_on_asks_or_explains(EPermissionStatus status, int before, string heard)
    {
        game.World.Preferences.SetInt("LastSessionCameraPermissionGranted", before);
        _ = new AskingSystem { [ANDROID_CAMERA_PERMISSION] = status };
        var screen = Listen();
        ARGameManager.SharedInstance.onPressedButtonAR();
        Assert.Equal([heard], screen.Heard);
    }

    [Fact]
    public void Only_an_answer_that_was_asked_for_opens_the_view()
    {
        var system = new AskingSystem { [ANDROID_CAMERA_PERMISSION] = EPermissionStatus.E_PERMISSION_DENIED };
        var screen = Listen();
        ARGameManager.SharedInstance.onPressedButtonAR();
        system.Answer(ANDROID_CAMERA_PERMISSION, EPermissionStatus.E_PERMISSION_GRANTED);
        Assert.Equal(["ask"], screen.Heard);
        ARGameManager.SharedInstance.RequestNativeCameraPermission();
        system.Answer("android.permission.CONTACTS", EPermissionStatus.E_PERMISSION_GRANTED);
        system.Answer(ANDROID_CAMERA_PERMISSION, EPermissionStatus.E_PERMISSION_DENIED);
        Assert.Equal(["ask"], screen.Heard);
        system.Answer(ANDROID_CAMERA_PERMISSION, EPermissionStatus.E_PERMISSION_GRANTED);
        Assert.Equal(["ask", "go"], screen.Heard);
    }

    [Theory]
    [InlineData(ARServices.eAvailability.E_UNSUPPORTED, true, "missing")]
    [InlineData(ARServices.eAvailability.E_SUPPORTED_TOO_OLD, false, "there go")]
    [InlineData(ARServices.eAvailability.E_SUPPORTED_NOT_INSTALLED, true, "there go")]
    [InlineData(ARServices.eAvailability.E_SUPPORTED_NOT_INSTALLED, false, "there")]
    public void Missing_services_are_installed_first(ARServices.eAvailability availability, bool installs, string heard)
    {
        var installing = new TaskCompletionSource<bool>();
        (ARServices.Instance.Availability, ARServices.Instance.Install) = (availability, () => installing.Task);
        var screen = Listen();
        ARGameManager.SharedInstance.Run(ARKitManager.SharedInstance.CheckARIsAvailable());
        if (screen.Heard[0] == "there") ARGameManager.SharedInstance.onPressedButtonAR();
        if (availability is ARServices.eAvailability.E_SUPPORTED_NOT_INSTALLED) Assert.Equal(["there"], screen.Heard);
        installing.SetResult(installs);
        for (var frame = 0; frame < 3; frame++) game.Host.RunFrame();
        Assert.Equal(heard, string.Join(' ', screen.Heard));
    }

    [Fact]
    public void A_surface_has_a_visible_middle_and_an_edge_that_fades()
    {
        var mesh = new Mesh();
        ARCoreTrackedPlaneVisualizer.Build(mesh, Vector3.Zero, [new(2, 0, 0), new(0, 0, 2), new(-0.5f, 0, 0)]);
        Assert.Equal((6, 21), (mesh.Positions.Length, mesh.Triangles.Length));
        Assert.Equal([new(1.8f, 0, 0), new(0, 0, 1.8f), new(-0.4f, 0, 0)], mesh.Positions[3..]);
        Assert.Equal([0, 0, 0, 255, 255, 255], mesh.Colours.Select(static colour => (int)colour.A));
    }
}
