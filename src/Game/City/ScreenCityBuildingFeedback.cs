using Stonewake.Engine.Ui;

namespace Stonewake.Game.City;

/// <summary>A banner that proclaims something new and goes by itself.</summary>
public sealed class ScreenCityBuildingFeedback : FloatingText
{
    [Part("SecondText")] private TextView second = null!;

    /// <summary>The banner that is seen; none most of the time.</summary>
    public static ScreenCityBuildingFeedback? Instance => UIUtils.Latest<ScreenCityBuildingFeedback>.Shown.Value;

    /// <param name="shown">A text id or a finished text.</param>
    public void configure(string shown, string secondLine)
    {
        UIUtils.setText(text, shown.StartsWith("TID", StringComparison.Ordinal) ? TranslationsManager.Instance.get(shown) : shown);
        UIUtils.setText(second, secondLine);
        second.Owner.SetActive(secondLine.Length > 0);
    }
}
