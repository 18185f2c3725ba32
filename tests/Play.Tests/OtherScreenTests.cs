using Stonewake.Engine.Desktop;

namespace Stonewake.Play.Tests;

public sealed class OtherScreenTests
{
    /// <summary>A display may be another one than that of the process's first window, and begin anew whenever its last window closes.</summary>
    [Fact]
    public void Windows_open_one_after_another_on_another_screen()
    {
        using (new VirtualScreen()) Open();
        using (new VirtualScreen())
            for (var i = 0; i < 12; i++) Open();
    }

    private static void Open()
    {
        var log = new EngineLog();
        using var host = new DesktopHost("Stonewake", AssetFolder.Find(), new PreferenceStore(null, log), log);
        host.World.Loop.RunFrame();
    }
}
