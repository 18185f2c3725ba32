namespace Stonewake.Sweeps;

/// <summary>Something to press, and the presses from the town that lead to it.</summary>
internal sealed record Way(string Name, string[] Before)
{
    /// <summary>Whether it is in this share of the work. Each round finds things in another order.</summary>
    public bool IsIn(int part, int parts) => Name.Sum(static letter => letter) % parts == part;

    public override string ToString() => string.Join(" > ", Before.Append(Name).Select(Short));
    public static string Short(string name) => string.Join('/', name.Split('/') is { Length: > 3 } parts ? [parts[0], "..", .. parts[^2..]] : name.Split('/'));
}
