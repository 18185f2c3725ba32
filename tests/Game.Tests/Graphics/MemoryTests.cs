using System.Runtime.CompilerServices;

namespace Stonewake.Game.Tests.Graphics;

public sealed class MemoryTests
{
    private readonly TestGame game = new();
    private readonly List<WeakReference<SceneObject>> opened = [];

    [Fact]
    public void Opening_and_closing_everything_again_and_again_leaves_nothing_behind()
    {
        // These lead on to other places, or are only half a popup.
        string[] screens = [.. Templates("Screens", "Screen").Except(["Splash", "ScenarioLoader", "City", "UI"])],
            popups = [.. Templates("Popups", "Popup").Except(["Creatures", "Reward"])];
        Assert.True(screens.Length > 1 && popups.Length > 20);
        for (var round = 0; round < 8; round++) OpenAndClose(screens, popups);
        // Who has asked a server that does not answer stays until that is certain.
        Patience.Await(() => Left().All(static kind => kind.Value <= 1), () => game.Host.RunSeconds(1), pause: 100);
        // The last one of a kind may stay until the next one comes.
        Assert.DoesNotContain(Left(), static kind => kind.Value > 1);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private KeyValuePair<string, int>[] Left()
    {
        // Forgets what belonged to parts that were never seen, as it does in every frame of the game.
        TooltipManager.Instance.update();
        GC.Collect();
        return [.. opened.Where(static element => element.TryGetTarget(out _))
            .Select(static element => element.TryGetTarget(out var thing) ? thing.Name : "")
            .CountBy(static name => name)];
    }

    private static IEnumerable<string> Templates(string folder, string start) =>
        Directory.GetFiles(Path.Combine(AssetFolder.Find().Root, "UI", folder), start + "*.xml")
            .Select(file => Path.GetFileNameWithoutExtension(file)[start.Length..]);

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
