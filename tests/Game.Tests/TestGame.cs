using Stonewake.Engine;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Time;
using Stonewake.Game.Content;

namespace Stonewake.Game.Tests;

/// <summary>A world without a window in which the real content is loaded and English is spoken.</summary>
public sealed class TestGame
{
    public TestGame(DateTime? now = null, AssetFolder? assets = null)
    {
        Host = new HeadlessHost(assets, new ManualClock(now));
        World.Log.Written += (kind, message, _) => Messages.Add($"{kind}: {message}");
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
    }

    public HeadlessHost Host { get; }
    public World World => Host.World;

    /// <summary>What was logged, with its kind.</summary>
    public List<string> Messages { get; } = [];
}
