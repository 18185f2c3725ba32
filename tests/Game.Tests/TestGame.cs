using Stonewake.Engine;

namespace Stonewake.Game.Tests;

/// <summary>A world without a window in which the real content is loaded and English is spoken.</summary>
public sealed class TestGame : IDisposable
{
    public TestGame(DateTime? now = null, AssetFolder? assets = null, bool pictures = false)
    {
        Host = new HeadlessHost(assets, new ManualClock(now), pictures: pictures);
        // The same luck in every run.
        World.Random.Seed(1);
        World.Log.Written += (kind, message, _) => Messages.Add($"{kind}: {message}");
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        AvatarManager.Instance.loadAvatar(null, 1, 0);
    }

    public HeadlessHost Host { get; }
    public World World => Host.World;

    /// <summary>What was logged, with its kind.</summary>
    public List<string> Messages { get; } = [];

    /// <summary>Gives rows of the content other values, so that a test doesn't depend on those of the game.</summary>
    public static void Change(string table, params (string Sku, string Column, string Value)[] changes)
    {
        // Each manager has rows of its own.
        foreach (var rows in DefinitionsManager.SharedInstance.GetDefinitionsMap().Values)
            foreach (var (sku, column, value) in changes)
                if (rows.TryGetValue(sku, out var row)) row.SetValue(column, value);
        GameContentManager.Instance.addFilesToReload([table]);
        GameContentManager.Instance.reloadContent();
    }

    /// <summary>Needed only if the game has written files.</summary>
    public void Dispose() => Patience.Delete(World.Device.DataFolder);

    /// <summary>Frames until something from outside, like an answer of a server, has come.</summary>
    public void RunUntil(Func<bool> condition) => Assert.True(Patience.Await(condition, () => Host.RunFrame()), "It took too long.");
}
