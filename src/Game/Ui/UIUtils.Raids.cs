/*
 * Fills raid displays by looking up child objects by name and writing raid data into them. The
 * flag reads the running battle, while the rewards panel takes a region and a damage value from
 * its caller. The panel makes one item for each rung that has rewards and hands it to
 * configureRaidRewardItem, then fills its bar from the rungs it counted on the way.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>What several screens show of a raid.</summary>
public static partial class UIUtils
{
    /// <summary>Name and difficulty of the raid whose battle runs, and the wave. False, and nothing changes, if there is none.</summary>
    public static bool setRaidFlag(SceneObject parent)
    {
        // All three are checked before anything is touched, so a false answer leaves the parent as
        // it was.
        if (ScreenManager.getGameScene() is not { } battle || RaidsManager.Instance.getRegionWithLevel(battle.LevelSku) is not { } region
            || battle.CurrentSceneConfig is not { } now) return false;
        setAlpha(parent, 1);
        var difficulty = Array.IndexOf(LevelManager.Difficulties, region.Difficulty);
        // Signs light up to the difficulty's index: index 1 lights the first two. An unknown
        // difficulty gives -1 and lights none.
        if (parent.FindBelow("Difficulty").Exists(out var signs))
            for (var i = 0; i < signs.Node.Children.Count; i++) signs.Node.Children[i].Owner.SetActive(i <= difficulty);
        setText(parent.FindBelow("waveText"), TranslationsManager.Instance.get("TID_GUILDS_RAID_REWARDS_WAVE", Number(now.Wave + 1), Number(now.TotalWaves)));
        setText(parent.FindBelow("RaidName"), TranslationsManager.Instance.get(region.Name));
        return true;
    }

    /// <summary>The ladder of rewards. One rung is marked: the one that the damage has reached.</summary>
    /// <param name="damageDone">-1 shows all rungs alike, before any battle.</param>
    public static void configureRaidRewardsPanel(SceneObject content, string regionSku, long damageDone)
    {
        setText(content.FindBelow("TextDamageDone"), damageDone < 0 ? "" : Number(damageDone));
        var raids = RaidsManager.Instance;
        // Without a place or a level with difficulties the old rungs stay, though the damage text
        // has already changed.
        if (!content.FindBelow("Rewards").Exists(out var place)
            || raids.Levels.FirstOrDefault(level => level.Region == regionSku) is not { DifficultyLevels: [var difficulty, ..] }) return;
        place.Node.DestroyChildren();
        raids.tryGetMinDamageForDifficultyLevelSkuAndDamage(difficulty, damageDone, out var reached, out _);
        int shown = 0, passed = 0;
        foreach (var (minDamage, _) in raids.getLadder(difficulty))
        {
            // Rungs without rewards are skipped before counting, so they don't weigh on the bar.
            if (raids.getRewardForDifficultyLevelSkuAndDamage(difficulty, minDamage) is not { } rewards || rewards.maxAmount() == 0) continue;
            var isReached = damageDone >= minDamage;
            shown++;
            if (isReached) passed++;
            configureRaidRewardItem(place.Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardItem"),
                minDamage, rewards, isReached && minDamage == reached, damageDone < 0);
        }
        // The bar goes by rungs, not by damage: 3 passed of 4 shown fill 0.75.
        if (content.FindBelow("BarFill").Exists(out var fill) && fill.Get<ImageView>().Exists(out var bar))
            bar.FillAmount = shown == 0 ? 0 : (float)passed / shown;
    }

    /// <param name="preview">No battle has been fought: every rung can still be reached.</param>
    public static void configureRaidRewardItem(SceneObject item, long damage, TRewardPack rewards, bool active, bool preview)
    {
        setText(item.FindBelow("DamageAmount"), Number(damage));
        // Rows count from 1 and rewards from 0. The first missing number ends the loop, so rows
        // must be numbered without gaps; rows beyond the rewards are hidden.
        for (var i = 1; item.FindBelow("Reward" + i).Exists(out var row); i++)
        {
            var reward = rewards.getRewardAt(i - 1);
            row.SetActive(reward is not null);
            if (reward is null) continue;
            setText(item.FindBelow("ItemAmount" + i), "+" + Number(reward.Amount));
            if (item.FindBelow("ItemImage" + i).Exists(out var picture)) reward.loadIconInGO(picture);
        }
        // A preview lights the background without the check. Otherwise a rung already passed, but
        // not the one reached, looks inactive too.
        setActive(item.FindBelow("RewardBGActive"), active || preview);
        setActive(item.FindBelow("RewardBGInactive"), !active && !preview);
        setActive(item.FindBelow("Check"), active && !preview);
    }

    private static string Number(long number) => UIUtils.formatWhole(number);
}
