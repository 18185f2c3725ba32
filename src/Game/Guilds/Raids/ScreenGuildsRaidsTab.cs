using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Raids;

internal static class RaidTexts
{
    public static string Number(long number) => UIUtils.formatWhole(number);
    public static string Percent(float share) => string.Create(CultureInfo.InvariantCulture, $"{(int)(share * 100)}%");

    public static void ShowDifficulty(SceneObject signs, string difficulty)
    {
        foreach (var (number, sign) in signs.Node.Children.Index()) sign.Owner.SetActive(number <= Array.IndexOf(LevelManager.Difficulties, difficulty));
    }

    /// <summary>Why there is no raid, or no battle.</summary>
    public static void Refuse(ManagerGuilds.eError error) => UIUtils.showFeedbackText(error switch
    {
        E_401_UNAUTHORIZED => "TID_GUILDS_RAID_NOT_LEADER",
        E_409_CONFLICT => "TID_GUILDS_RAID_OTHER_ACTIVE",
        E_410_GONE => "TID_GUILDS_RAID_FINISHED",
        E_412_PRECONDITION_FAILED => "TID_GUILDS_RAID_NO_ORDERS",
        E_429_TOO_MANY_REQUESTS => "TID_GUILDS_RAID_NO_TRIES",
        _ => "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC",
    });
}

/// <summary>The hall's third tab: the beasts around the town.</summary>
public sealed class ScreenGuildsRaidsTab : Component
{
    [Part("RaidCurrencyAmount")] private TextView orders = null!;

    /// <summary>The others have not been idle.</summary>
    public void configure()
    {
        refresh();
        var guilds = ManagerGuilds.getThis();
        if (guilds.IsIdle && guilds.UserGuildId.Length > 0) guilds.raidStatus();
    }

    public void refresh()
    {
        if (UIUtils.getAlpha(Owner) > 0) RaidsManager.Instance.generateSeenRaids();
        UIUtils.setText(orders, RaidTexts.Number(ManagerGuilds.getThis().getGuildBattleCommands()));
        foreach (var (item, region) in Owner.GetAllBelow<ItemRaid>().Zip(RaidsManager.Instance.InGameRegions)) item.configure(region);
    }
}

/// <summary>A raid in the hall: its beast, and how it goes.</summary>
public sealed class ItemRaid : Component
{
    [Part("RaidName")] private TextView raidName = null!;
    [Part("Difficulty")] private SceneObject difficulty = null!;
    [Part("Beast")] private SceneObject beast = null!;
    [Part("State")] private TextView state = null!;
    [Part("ActiveState")] private SceneObject active = null!;
    [Part("ProgressBarForeground")] private ImageView bar = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Glow")] private SceneObject glow = null!;

    private string mRegionSku = "";

    public void configure(DungeonContent.TRegion region)
    {
        var texts = TranslationsManager.Instance;
        if (mRegionSku != region.Sku && region.Levels.SelectMany(static level => level.DifficultyLevels).SelectMany(RaidsManager.Instance.getWaves).FirstOrDefault() is { } wave
            && Presentation.BattleScreen.EnemyDescription.Read(wave.Enemies.Split(';')[0]) is { } boss)
        {
            var card = beast.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template);
            card.setUp(boss.Sku, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, boss);
            card.setPressedCallback(_ => Open());
        }
        mRegionSku = region.Sku;
        UIUtils.setText(raidName, texts.get(region.Name));
        RaidTexts.ShowDifficulty(difficulty, region.Difficulty);
        var raid = RaidsManager.Instance.Current is { } current && current.RegionSku == region.Sku ? current : null;
        active.SetActive(raid is not null);
        glow.SetActive(raid is { IsOver: false } or { CanBeCollected: true });
        bar.FillAmount = raid?.Progress ?? 0;
        UIUtils.setText(amount, RaidTexts.Percent(raid?.Progress ?? 0));
        UIUtils.setText(state, texts.get(raid switch { null => "", { IsOver: false } => "TID_GUILDS_RAID_ACTIVATED", _ => "TID_GUILDS_RAID_FINISHED" }));
    }

    [Tap("ButtonOpen")] private void Open() => ManagerGameFlow.getThis().changeState(E_GUILDS_RAID_DETAIL, null, mRegionSku);
}
