using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Game.Campaign;

/// <summary>The path of a region, with a button for each level.</summary>
public sealed class IScreenMapDetailMap : LevelPath
{
    private static readonly string[] Kinds = ["Normal", "Medium", "Hard"];

    private Action<string> choose = static _ => { };
    private TRegion? mRegion;
    private eDifficultyLevel? shown;

    public void setUp(TRegion region, Action<string> select) => (mRegion, choose) = (region, select);

    /// <summary>Shows the path on one difficulty, with one level chosen.</summary>
    public void Show(eDifficultyLevel difficulty, string difficultyLevelSku)
    {
        if (difficulty != shown) Build(difficulty);
        Choose(difficultyLevelSku);
    }

    /// <summary>The button of a level; for whoever points at it.</summary>
    public SceneObject? getGO(string levelSku)
    {
        var number = mRegion is null ? -1 : mRegion.Levels.ToList().FindIndex(level => level.Sku == levelSku);
        return (uint)number < (uint)Buttons.Count ? Buttons[number].Owner : null;
    }

    private void Build(eDifficultyLevel difficulty)
    {
        shown = difficulty;
        Clear();
        if (mRegion is not { } region) return;
        var next = region.hasPlayedAllLevelsOnDifficulty(difficulty) ? "" : region.getLastUnlocked(difficulty);
        foreach (var (number, level) in region.Levels.Index())
            Add(number, Kinds[(int)difficulty], level.difficultyLevel(difficulty),
                LevelManager.Instance.levelIsEnabled(level, difficulty), isNext: level.difficultyLevel(difficulty) == next, choose);
    }
}

/// <summary>A level on the path, on one difficulty. A closed one can be looked at, too.</summary>
public sealed class ScreenMapDetailButton : Component
{
    public enum EButtonState { E_NORMAL, E_ACTIVE, E_DISABLED }

    [Part("Disabled")] private SceneObject mGODisabled = null!;
    [Part("Normal")] private SceneObject mGONormal = null!;
    [Part("Active")] private SceneObject mGOActive = null!;
    [Part("Glow")] private SceneObject mGOGlow = null!;
    [Part("Level")] private TextView mGOLevel = null!;
    [Part("Locked")] private SceneObject locked = null!;
    [Part("SchoolPointer")] private SceneObject pointer = null!;

    private EButtonState mInitState;

    public string DifficutlyLevelSku { get; private set; } = "";

    /// <param name="isNext">The player will want to play it next.</param>
    public void setUp(int index, bool disabled, string difficultyLevelSku, bool isNext, Action<string> choose)
    {
        DifficutlyLevelSku = difficultyLevelSku;
        mInitState = disabled ? EButtonState.E_DISABLED : EButtonState.E_NORMAL;
        mGOLevel.Text = (index + 1).ToString(CultureInfo.InvariantCulture);
        locked.SetActive(disabled);
        pointer.SetActive(isNext);
        if (Get<PushButton>().Exists(out var button)) button.Clicked += () => choose(difficultyLevelSku);
        if (Get<BaseUISound>().Exists(out var sound)) sound.setSFXByName(disabled ? "/click_disabled" : "/click_in", null);
        ResetState();
    }

    public void ResetState() => SetState(mInitState);

    public void SetState(EButtonState state)
    {
        var closed = mInitState == EButtonState.E_DISABLED;
        mGODisabled.SetActive(closed);
        mGONormal.SetActive(!closed && state == EButtonState.E_NORMAL);
        mGOActive.SetActive(!closed && state == EButtonState.E_ACTIVE);
        mGOGlow.SetActive(state == EButtonState.E_ACTIVE);
    }
}
