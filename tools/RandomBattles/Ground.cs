using Stonewake.Engine;

namespace Stonewake.RandomBattles;

/// <summary>A world in which battles can be fought, one after the other.</summary>
internal sealed class Ground : IDisposable
{
    public Ground()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        // Otherwise the player's avatar would belong to no house, whichever is drawn.
        AvatarManager.Instance.loadAvatar(null, 1, 0);
        // There is no server that could hear of prizes, and nobody who waits to be led through the game.
        foreach (var content in (DungeonContent[])[LevelManager.Instance, SpecialDungeonManager.Instance])
            foreach (var place in content.Levels.SelectMany(static level => level.DifficultyLevels).Select(content.getDifficultyLevel)) place?.Rewards = "";
        ManagerGameFlow.getThis().ComponentEnabled = false;
        Host.World.Log.Written += (kind, message, stack) =>
        {
            if (kind != LogKind.Info) Messages.Add($"{kind}: {message} {stack}".Trim());
        };
        Encounters = new Encounters();
        Stage = new Stage(Host.World);
    }

    public HeadlessHost Host { get; } = new();
    public Encounters Encounters { get; }
    public Stage Stage { get; }

    /// <summary>What was logged and shouldn't have been.</summary>
    public List<string> Messages { get; } = [];

    public void Dispose()
    {
        if (Directory.Exists(Host.World.Device.DataFolder)) Directory.Delete(Host.World.Device.DataFolder, recursive: true);
    }
}
