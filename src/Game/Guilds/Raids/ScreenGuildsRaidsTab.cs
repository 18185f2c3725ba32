using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Raids;

internal static class RaidTexts
{
    /// <summary>What the guild has to begin raids with. Whoever touches it learns what it is.</summary>
    public static void ShowOrders(TextView amount)
    {
        UIUtils.setText(amount, Number(ManagerGuilds.getThis().getGuildBattleCommands()));
        TooltipManager.Instance.add(amount.Owner.Node.Parent!.Owner, null, TooltipManager.eAnchorType.E_CENTER,
            TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null,
            TranslationsManager.Instance.get("TID_GUILDS_BATTLE_COMMANDS_OWNED"));
    }

    public static string Number(long number) => UIUtils.formatWhole(number);

    /// <summary>It leads every wave.</summary>
    public static CreatureData? Boss(DungeonContent.TRegion region) =>
        RaidsManager.Instance.getWavesOfRaid(region).SelectMany(EnemyDescription.Of).FirstOrDefault();

    /// <summary>How far the guild is.</summary>
    public static string Percent(RaidInstance? raid) =>
        TranslationsManager.Instance.get("TID_PERCENTAGE", ((int)(raid?.Progress ?? 0)).ToString(CultureInfo.InvariantCulture));

    public static void ShowDifficulty(SceneObject signs, string difficulty)
    {
        // Whatever else content says is in the middle.
        var last = Array.IndexOf(LevelManager.Difficulties, difficulty) is >= 0 and var known ? known : 1;
        foreach (var (number, sign) in signs.Node.Children.Index()) sign.Owner.SetActive(number <= last);
    }

    public static string TriesLeft(RaidInstance raid) =>
        TranslationsManager.Instance.get(raid.HasLimit ? "TID_GUILDS_RAID_TRIES_LEFT" : "TID_GUILDS_RAID_TOOLTIP_UNLIMITED", Number(raid.AttemptsLeft));

    /// <summary>Somebody who is at it now, or that it is on.</summary>
    public static string WhoFights(RaidInstance raid) =>
        raid.Attackers is [var first, ..]
            ? TranslationsManager.Instance.get("TID_GUILDS_RAID_FIGHTING", QuestLook.NameOf(first.UserId.ToString(CultureInfo.InvariantCulture)))
            : TranslationsManager.Instance.get("TID_GUILDS_RAID_ACTIVATED");
}

/// <summary>The hall's third tab: the beasts around the town.</summary>
public sealed class ScreenGuildsRaidsTab : Component
{
    [Part("RaidCurrencyAmount")] private TextView orders = null!;
    [Part("ButtonRewardedRaids")] private SceneObject last = null!;

    /// <summary>The others have not been idle.</summary>
    public void configure()
    {
        _ = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, multiple: false, center: true, canPick: false, "", "Box",
            UIScrollListFilterClass.idGuildRaids());
        refresh();
        var guilds = ManagerGuilds.getThis();
        if (guilds.IsIdle && guilds.UserGuildId.Length > 0) guilds.raidStatus();
    }

    public void refresh()
    {
        if (UIUtils.getAlpha(Owner) > 0) RaidsManager.Instance.generateSeenRaids();
        RaidTexts.ShowOrders(orders);
        last.SetActive(RaidsManager.Instance.getLastRaid() is not null);
        foreach (var item in Owner.GetAllBelow<ScreenGuildsItemRaid>()) item.__setData();
    }

    [Tap("ButtonRewardedRaids")]
    private void Remember()
    {
        if (RaidsManager.Instance.getLastRaid() is { } raid) ManagerGameFlow.getThis().changeState(E_GUILDS_RAID_REWARDED, null, raid.Region, raid.RaidId);
    }
}

/// <summary>A raid in the hall: its beast, how it goes, what it pays, and what can be done about it now.</summary>
public sealed class ScreenGuildsItemRaid : Component
{
    [Part("RaidName")] private TextView raidName = null!;
    [Part("Difficulty")] private SceneObject difficulty = null!;
    [Part("Picture")] private ImageView picture = null!;
    [Part("Beast")] private SceneObject beast = null!;
    [Part("State")] private TextView state = null!;
    [Part("ActiveState")] private SceneObject active = null!;
    [Part("ProgressBarForeground")] private ImageView bar = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Glow")] private SceneObject glow = null!;
    [Part("AnchorTimer")] private SceneObject timer = null!;
    [Part("TimeLeft")] private Countdown timeLeft = null!;
    [Part("IdleState")] private SceneObject idle = null!;
    [Part("Price")] private TextView price = null!;
    [Part("PriceIcon")] private ImageView good = null!;
    [Part("Duration")] private TextView duration = null!;
    [Part("RewardsPreview")] private SceneObject prizes = null!;
    [Part("AttempsText")] private TextView tries = null!;
    [Part("Timer")] private SceneObject noTries = null!;
    [Part("NewTries")] private Countdown nextTries = null!;
    [Part("CoolDownState")] private SceneObject pause = null!;
    [Part("CoolDownText")] private Countdown pauseLeft = null!;
    [Part("InfoMessage")] private TextView info = null!;
    [Part("BattleButton")] private SceneObject battle = null!;
    [Part("ActivateButton")] private PriceButton activate = null!;

    private DungeonContent.TRegion mRegion = null!;

    public void configure(DungeonContent.TRegion region)
    {
        mRegion = region;
        if (RaidTexts.Boss(region) is { } boss)
        {
            var card = beast.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template);
            card.setUp(boss.Sku, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, boss);
            card.setPressedCallback(_ => Open());
        }
        picture.Sprite = World.Current.Assets.Load<Sprite>("UI/Screens/ScreenGuilds Items/" + region.Sku).Exists(out var painted)
            ? painted
            : PlacePictures.Of(region.Path);
        RaidTexts.ShowDifficulty(difficulty, region.Difficulty);
        ShowPrizes(region.Sku);
        __setData();
    }

    public void __setData()
    {
        if (DefinitionsManager.SharedInstance.Table<RaidRegion>()[mRegion.Sku] is not { } row) return;
        var (texts, raids) = (TranslationsManager.Instance, RaidsManager.Instance);
        var raid = raids.getRaidInstanceByRegionId(mRegion.Sku);
        UIUtils.setText(raidName, texts.get(mRegion.Name));
        active.SetActive(raid is not null);
        glow.SetActive(raid is not null);
        bar.FillAmount = (raid?.Progress ?? 0) / 100;
        UIUtils.setText(amount, RaidTexts.Percent(raid));
        var isOn = raid is { IsOver: false };
        timer.SetActive(isOn);
        if (isOn) timeLeft.follow(() => raid!.TimeLeft);
        else timeLeft.stop();
        idle.SetActive(raid is null);
        var cost = RewardsParser.getRewards(row.Price).getRewardAt(0);
        UIUtils.setText(price, RaidTexts.Number(cost?.Amount ?? 0));
        good.Sprite = World.Current.Assets.Load<Sprite>(cost?.Icon ?? "");
        UIUtils.setText(duration, row.Duration > 0 ? TimeUtils.getShortTime(row.Duration) : "");
        UIUtils.setText(state, raid switch { null => "", { IsOver: false } => RaidTexts.WhoFights(raid), _ => texts.get("TID_GUILDS_RAID_FINISHED") });
        battle.SetActive(raid is { IsHeld: true });
        ShowTries(isOn ? raid : null, row);
        ShowBeginning(raid, row);
    }

    /// <summary>Without amounts, since nobody gets all of it.</summary>
    private void ShowPrizes(string sku)
    {
        RaidsManager.getAllRewards(sku).addLoot(prizes, RewardsParser.eUIType.E_GRID);
        foreach (var prize in prizes.Node.Children)
            if (prize.Owner.FindBelow("Amount").Exists(out var amount)) amount.SetActive(false);
    }

    private void ShowTries(RaidInstance? raid, RaidRegion row)
    {
        noTries.SetActive(raid is { AttemptsLeft: 0 });
        if (noTries.ActiveSelf) nextTries.follow(() => raid!.TimeRefresh);
        else nextTries.stop();
        UIUtils.setText(tries, raid is null || noTries.ActiveSelf ? ""
            : raid.HasLimit ? TranslationsManager.Instance.get("TID_GUILDS_RAID_ATTEMPTS", RaidTexts.Number(raid.Attempts), RaidTexts.Number(row.Attempts))
            : TranslationsManager.Instance.get("TID_GUILDS_RAID_TOOLTIP_UNLIMITED"));
    }

    /// <summary>Who may begin one, and when.</summary>
    private void ShowBeginning(RaidInstance? raid, RaidRegion row)
    {
        var (isFree, mayBegin, last) = (RaidsManager.Instance.CountInstances == 0, ManagerGuilds.getThis().IsLeaderOrOfficer, RaidsManager.Instance.getLastRaid());
        pause.SetActive(isFree && last?.TimeCooldownLeft > 0);
        if (pause.ActiveSelf) pauseLeft.follow(() => last!.TimeCooldownLeft, __setData);
        else pauseLeft.stop();
        activate.Owner.SetActive(isFree && !pause.ActiveSelf && mayBegin);
        activate.setUp(row.Price, () => Raiding.activateRaid(mRegion));
        UIUtils.setText(info, TranslationsManager.Instance.get(raid is not null || pause.ActiveSelf ? ""
            : !isFree ? "TID_GUILDS_RAID_OTHER_ACTIVE"
            : mayBegin ? "" : "TID_GUILDS_RAID_NOT_LEADER"));
    }

    [Tap("ButtonOpen")] private void Open() => ManagerGameFlow.getThis().changeState(E_GUILDS_RAID_DETAIL, null, mRegion.Sku);
    [Tap("BattleButton")] private void __battlePressed() => Raiding.Fight(mRegion);
}
