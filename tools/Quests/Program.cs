using Stonewake.Tests;

// Packs the guild quests that the game brings along, as a game that knows all of assets/Server/quests.json keeps them.
// Run it when quests have changed: dotnet run -c Release --project tools/Quests
// Whoever forgets it loses nothing. The game then asks its server for what is newer.
using var game = new PlayedGame();
game.LogIn();
game.RunUntil(static () => ManagerGuilds.getThis().IsInitialized);
var file = Path.Combine(PlayedGame.Assets.Root, "quests.zip");
File.Copy(Path.Combine(game.Folder, "quests", "quests.zip"), file, overwrite: true);
Console.WriteLine($"{GuildsManager.SharedInstance.GetGuildAllQuests().Count} quests, {new FileInfo(file).Length / 1024} KB");
