using System.Globalization;

namespace Stonewake.Game.Campaign;

/// <summary>A path with a button for each level. Its places are called "ButtonLevel_" and a number from 0, the ways to them "Way_".</summary>
public abstract class LevelPath : Component
{
    private const string Template = "UI/Screens/ScreenMapDetail Items/MapDetailButton";

    /// <summary>In the order of the levels that have a place.</summary>
    protected List<ScreenMapDetailButton> Buttons { get; } = [];

    /// <summary>Marks one level as the chosen one.</summary>
    public void Choose(string difficultyLevelSku)
    {
        foreach (var button in Buttons)
            if (button.DifficutlyLevelSku == difficultyLevelSku) button.SetState(ScreenMapDetailButton.EButtonState.E_ACTIVE);
            else button.ResetState();
    }

    protected void Clear()
    {
        Buttons.ForEach(static button => button.Owner.DestroyNow());
        Buttons.Clear();
    }

    /// <param name="number">Which of the places it gets.</param>
    /// <param name="before">Levels that are not on the path.</param>
    /// <param name="look">"Normal", "Medium" or "Hard".</param>
    /// <param name="isNext">The player will want to play it next.</param>
    /// <returns>None if the path is too short.</returns>
    protected ScreenMapDetailButton? Add(int number, string look, string difficultyLevelSku, bool isOpen, bool isNext, Action<string> choose, int before = 0)
    {
        if (!Owner.FindBelow(string.Create(CultureInfo.InvariantCulture, $"ButtonLevel_{number}")).Exists(out var place)) return null;
        var button = place.Node.Make<ScreenMapDetailButton>(Template + look + (LevelManager.Instance.getPlayed(difficultyLevelSku) ? "Done" : ""));
        button.setUp(before + number, !isOpen, difficultyLevelSku, isNext, choose);
        Buttons.Add(button);
        if (Owner.FindBelow(string.Create(CultureInfo.InvariantCulture, $"Way_{number}")).Exists(out var way)) ScreenMap.Light(way, isOpen);
        return button;
    }
}
