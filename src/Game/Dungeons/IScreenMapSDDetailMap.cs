using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Campaign;
using static Stonewake.Game.Battle.Modes.DungeonContent;

namespace Stonewake.Game.Dungeons;

/// <summary>The path of a special dungeon. What is won there once is closed until it begins anew.</summary>
public sealed class IScreenMapSDDetailMap : LevelPath
{
    /// <param name="look">Of the buttons: "Medium" or "Hard".</param>
    /// <param name="before">Levels before those that are shown.</param>
    public void setUp(TRegion region, string look, Action<string> choose, int before = 0)
    {
        Clear();
        var dungeons = SpecialDungeonManager.Instance;
        var next = dungeons.getLastUnlocked(region);
        foreach (var (number, level) in region.Levels.Skip(before).Index())
            if (!Add(number, look, level.DifficultyLevels[0], dungeons.getLevelIsPlayable(level), isNext: level == next && !level.Played, choose, before)
                .Exists(out var button)) break;
            else if (RewardsManager.Instance.getLootAmounts(level.DifficultyLevels[0]) is { } prize)
                button.Node.Make<LevelPrize>("UI/Screens/ScreenMapDetail Items/LastLevelReward").Show(prize);
    }
}

/// <summary>What a level has beside its prizes: how much it is, or how often it was found.</summary>
public sealed class LevelPrize : Component
{
    [Part("Icon")] private SceneObject icon = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Done")] private SceneObject done = null!;

    public void Show(TSpecialReward prize)
    {
        var given = RewardsManager.Instance.getTimesGiven(prize.Sku);
        var first = RewardsParser.getRewards(prize.Rewards, new RewardsParser.Option_All()).getRewardAt(0);
        first?.loadIconInGO(icon);
        amount.Text = prize.TimeGiven > 1
            ? string.Create(CultureInfo.InvariantCulture, $"{given}/{prize.TimeGiven}")
            : "x" + UIUtils.formatWhole(first?.Amount ?? 0);
        done.SetActive(given >= prize.TimeGiven);
    }
}
