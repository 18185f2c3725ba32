using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>The levels of a region. Its parameter is the region.</summary>
public sealed class ScreenMapDetail : IScreen
{
    [Part("ButtonPlay")] private PushButton? play = null;
    [Part("LevelName")] private TextView? title = null;

    private string[] levels = [];
    private int chosen;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_MAP, close);

    public override void configure(string parameters)
    {
        var content = LevelManager.Instance;
        levels = [.. content.Levels.Where(level => level.Region == parameters.Split(',')[0]).Select(static level => level.Sku)];
        chosen = Math.Max(0, Array.FindIndex(levels, sku => !content.DifficultyLevelsCompleted.Contains(content.getLevel(sku)!.DifficultyLevels[0])));
        for (var i = 0; i < levels.Length; i++)
        {
            var number = i;
            if (Owner.FindBelow(FormattableString.Invariant($"ButtonLevel_{i}")).Exists(out var place) && place.GetBelow<PushButton>().Exists(out var button)) button.Clicked += () => Choose(number);
        }
        if (play.Exists()) play.Clicked += Play;
        Choose(chosen);
    }

    private void Choose(int number)
    {
        chosen = number;
        if (number < levels.Length) UIUtils.setText(title, TranslationsManager.Instance.get(LevelManager.Instance.getLevel(levels[number])!.Name));
    }

    private void Play()
    {
        if (LevelManager.Instance.getLevel(levels.ElementAtOrDefault(chosen)) is not { } level) return;
        var difficulty = LevelManager.Instance.getDifficultyLevel(level.DifficultyLevels[0])!;
        ManagerGameFlow.getThis().changeState(E_TEAM_SELECTION, null, level.Sku, difficulty.Sku, bool.TrueString, difficulty.UseEnemyAvatar.ToString());
    }
}
