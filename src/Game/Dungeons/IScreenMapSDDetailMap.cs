using static Stonewake.Game.Battle.Modes.DungeonContent;

namespace Stonewake.Game.Dungeons;

/// <summary>The path of a special dungeon. What is won there once is closed until it begins anew.</summary>
public class IScreenMapSDDetailMap : LevelPath
{
    /// <param name="look">Of the buttons: "Medium" or "Hard".</param>
    public void setUp(TRegion region, string look, Action<string> choose)
    {
        Clear();
        var dungeons = SpecialDungeonManager.Instance;
        var next = dungeons.NextLevel(region);
        foreach (var (number, level) in region.Levels.Index())
            if (Add(number, look, level.DifficultyLevels[0], dungeons.isOpen(level), isNext: level == next && !level.Played, choose).Exists(out var button)) Decorate(button, level, number);
    }

    /// <summary>Some levels have more to show.</summary>
    protected virtual void Decorate(ScreenMapDetailButton button, TLevel level, int number) { }
}
