using System.Runtime.CompilerServices;

namespace Stonewake.Game.Tests.Graphics;

public sealed class MemoryTests
{
    private readonly TestGame game = new();
    private readonly List<WeakReference<SceneObject>> opened = [];

    [Fact]
    public void Opening_and_closing_everything_fifty_times_leaves_nothing_behind()
    {
        // These lead on to other places, or are only half a popup.
        string[] screens = [.. Templates("Screens", "Screen").Except(["Splash", "ScenarioLoader", "City", "UI"])], popups = [.. Templates("Popups", "Popup").Except(["Creatures", "Reward"])];
        Assert.True(screens.Length > 1 && popups.Length > 20);
        for (var round = 0; round < 50; round++) OpenAndClose(screens, popups);
        game.Host.RunSeconds(1);
        // Forgets what belonged to parts that were never seen, as it does in every frame of the game.
        TooltipManager.Instance.update();
        GC.Collect();
        // The last one of a kind may stay until the next one comes.
        var left = opened.Where(static element => element.TryGetTarget(out _)).Select(static element => element.TryGetTarget(out var thing) ? thing.Name : "").CountBy(static name => name);
        Assert.DoesNotContain(left, static kind => kind.Value > 1);
    }

    private static IEnumerable<string> Templates(string folder, string start) =>
        Directory.GetFiles(Path.Combine(AssetFolder.Find().Root, "UI", folder), start + "*.xml").Select(file => Path.GetFileNameWithoutExtension(file)[start.Length..]);

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void OpenAndClose(string[] screens, string[] popups)
    {
        foreach (var name in screens)
        {
            opened.Add(new(ScreenManager.Instance.enqueue(name, "", UIManager.eUILayer.E_NORMAL_UI)!));
            game.Host.RunFrame();
            ScreenManager.Instance.closeAll();
        }
        foreach (var name in popups)
        {
            opened.Add(new(PopupManager.Instance.enqueue(name, name, "", UIManager.eUILayer.E_NORMAL_UI)!));
            game.Host.RunFrame();
            PopupManager.Instance.closeAll();
        }
    }
}
