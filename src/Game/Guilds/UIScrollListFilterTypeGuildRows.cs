namespace Stonewake.Game.Guilds;

/// <summary>One row for each thing.</summary>
internal sealed class UIScrollListFilterTypeGuildRows<TRow, T>(string template, IEnumerable<T> things, Action<TRow, T> configure)
    : IUIScrollListFilterType where TRow : IScrollBoxItem
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var thing in things.ToArray())
        {
            var row = box.Content.Make<TRow>(template);
            configure(row, thing);
            box.add(row.Owner);
            yield return null;
        }
    }
}
