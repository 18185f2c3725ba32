using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>All that is in memory by its kind, what is there most often first.</summary>
public sealed class PopupLoaded : PopupInGameEditor
{
    private const string Row = "UI/DebugScreens/ScreenDebug Items/ScreenDebugLog";
    private const int MostRows = 300;

    [Part("Kind")] private Dropdown kind = null!;

    private ScrollBox list = null!;
    private IGrouping<string, string>[] kinds = [];

    public override void configure(string parameters)
    {
        base.configure(parameters);
        list = ScrollBox.create(false, false, true, Owner, "Scroll", ScrollBox.eScrollType.E_VERTICAL, false)!;
        kind.Changed += _ => Show();
        Look();
    }

    [Tap("Again")]
    private void Look()
    {
        kinds = [.. ManagerMemory.getAllLoadedObjects().OrderBy(static group => group.Key, StringComparer.Ordinal)];
        kind.Options = [.. kinds.Select(static group => $"{group.Key}: {Number(group.Count())}")];
        Show();
    }

    private void Show()
    {
        list.clear();
        if (kinds.ElementAtOrDefault(kind.Value) is not { } names) return;
        var rows = names.CountBy(static name => name).OrderByDescending(static entry => entry.Value).ThenBy(static entry => entry.Key, StringComparer.Ordinal)
            .Select(static entry => entry.Value == 1 ? entry.Key : $"{Number(entry.Value)} x {entry.Key}").ToArray();
        foreach (var row in rows.Take(MostRows)) Add(row);
        if (rows.Length > MostRows) Add($"and {Number(rows.Length - MostRows)} more");
    }

    private void Add(string text)
    {
        var row = list.Content.Make(Row);
        UIUtils.setText(row.FindBelow("Text"), text);
        list.add(row);
    }

    private static string Number(int count) => count.ToString(CultureInfo.InvariantCulture);
}
