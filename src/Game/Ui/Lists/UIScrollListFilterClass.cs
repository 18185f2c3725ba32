namespace Stonewake.Game.Ui.Lists;

/// <summary>
/// The catalogue of all lists. Each has its id beside its content, in the folder of its feature:
/// `extension(UIScrollListFilterClass) { public static UIScrollListFilterClass idRuneType(string type) => new(new ...); }`
/// </summary>
/// <param name="mFilterType">What the list shows.</param>
public sealed record UIScrollListFilterClass(IUIScrollListFilterType mFilterType)
{
    /// <summary>Name and picture of its tab, where a list has tabs.</summary>
    public string TitleTID { get; init; } = "";
    public string Icon { get; init; } = "";

    public static IUIScrollListFilterType getUpFilter(UIScrollListFilterClass entry) => entry.mFilterType;
}
