namespace Stonewake.Sweeps;

/// <summary>The player's state at one moment, to which a sweep returns as often as it wants.</summary>
internal sealed class Snapshot : IDisposable
{
    private readonly Player player;
    private readonly string copy = Directory.CreateTempSubdirectory("stonewake-sweep-").FullName;

    public Snapshot(Player player)
    {
        this.player = player;
        player.Game.Settle();
        player.Game.StopServer();
        foreach (var file in Directory.GetFiles(player.Game.Folder)) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        player.Game.StartServer(player.Game.Server.Port);
    }

    public void Restore()
    {
        player.Game.StopServer();
        foreach (var file in Directory.GetFiles(player.Game.Folder)) File.Delete(file);
        foreach (var file in Directory.GetFiles(copy)) File.Copy(file, Path.Combine(player.Game.Folder, Path.GetFileName(file)));
        player.Game.StartServer(player.Game.Server.Port);
    }

    public void Dispose() => Directory.Delete(copy, recursive: true);
}
