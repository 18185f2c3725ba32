/// <summary>
/// The ways into the program. Those for developers have a data folder each, so the player's own game never changes.
///     tools     a developer's own game, with the debug menu, the simulator and all that goes with them
///     editor    the editor of actions
/// </summary>
internal enum Door
{
    Player,
    Tools,
    Editor,
}

internal static class Doors
{
    public static Door Read(string[] arguments) => arguments switch
    {
        ["tools"] => Door.Tools,
        ["editor"] => Door.Editor,
        _ => Door.Player,
    };

    /// <param name="door">Where the program was entered.</param>
    /// <param name="home">The folder of the player's own game.</param>
    public static string DataFolder(this Door door, string home) => door == Door.Player ? home : Path.Combine(home, door.ToString());
}
