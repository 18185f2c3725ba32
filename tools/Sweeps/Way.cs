namespace Stonewake.Sweeps;

/// <summary>Something to press, and the presses from the town that lead to it.</summary>
internal sealed record Way(string Name, string[] Before)
{
    public override string ToString() => string.Join(" > ", Before.Append(Name).Select(Short));
    public static string Short(string name) => string.Join('/', name.Split('/') is { Length: > 3 } parts ? [parts[0], "..", .. parts[^2..]] : name.Split('/'));
}
