using Stonewake.Benchmarks;
using Stonewake.Engine.Desktop;

// As in the game.
DesktopHost.ShareMemory();

// Prints one figure a line as "name: value unit", with what we promise of it. Words on the command line choose figures whose name contains one of them.
// The single word "balance" fights the levels of the first region instead, and prints how that went.
if (args is ["balance"])
{
    BalanceTable.Print();
    return;
}

if (args is ["opening"])
{
    OpeningFigures.Play();
    return;
}

if (args is ["town", ..])
{
    TownFigures.Play(args);
    return;
}

if (args is ["turns"])
{
    BattleFigures.PrintTurns();
    return;
}

Figure[] figures =
[
    .. OpeningFigures.All, .. TownFigures.All, .. EngineFigures.All, .. InterfaceFigures.All, .. WindowFigures.All, .. SceneFigures.All,
    .. ContentFigures.All, .. CreatureFigures.All, .. BattleFigures.All, .. TimelineFigures.All, .. ServerFigures.All, .. SoundFigures.All
];

foreach (var figure in figures)
    if (args.Length == 0 || args.Any(word => figure.Name.Contains(word, StringComparison.OrdinalIgnoreCase)))
        // Taken before it is written: a line that is being written keeps all other threads from the console.
        Console.WriteLine(figure.ToString());
