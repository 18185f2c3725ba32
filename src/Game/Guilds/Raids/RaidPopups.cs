using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>A raid is over: the player's place, and what it pays. Closing it takes the prize.</summary>
public sealed class PopupGuildRaidLoot : IPopup
{
    [Part("RaidName")] private TextView raidName = null!;
    [Part("AmountSelfPosition")] private TextView place = null!;
    [Part("AmountSelfScore")] private TextView score = null!;
    [Part("LootLayout")] private SceneObject loot = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    private RaidsManager.TPendingReward? mLastPendingReward;

    public override void configure(string parameters)
    {
        mLastPendingReward = RaidsManager.Instance.PendingReward;
        if (mLastPendingReward is not { } prize)
        {
            __close();
            return;
        }
        UIUtils.setText(raidName, TranslationsManager.Instance.get(RaidsManager.Instance.getRegion(prize.Sku)?.Name ?? ""));
        UIUtils.setText(place, RaidTexts.Number(prize.Position + 1));
        UIUtils.setText(score, RaidTexts.Number(prize.Score));
        prize.Reward.addLoot(loot, RewardsParser.eUIType.E_GRID_NAME);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", particles, "ui_godrays");
    }

    [Tap("ButtonCollect")]
    public override void forceClose()
    {
        if (mLastPendingReward is null) __close();
        else ManagerGameFlow.getThis().addActionRaidRewardGather(collect: true, __close);
    }

    private void __close() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close);
}

/// <summary>The last raid once more: how it ended, and who did how much. Its parameters are the raid's region and its id.</summary>
public sealed class PopupGuildRaidRewarded : IPopup
{
    [Part("HeaderRaid")] private PopupGuildRaidDetailHeader header = null!;
    [Part("ParticipationRaid")] private PopupGuildRaidDetailParticipationTab helpers = null!;

    public override void configure(string parameters)
    {
        if (parameters.Split(',') is not [var sku, var id] || RaidsManager.Instance.getRegion(sku) is not { } region) return;
        header.configure(region, mayAct: false);
        helpers.configure(sku, RaidsManager.Instance.getRaidInstanceByRaidIdLookingInRewardedToo(id));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close);
}

/// <summary>What kind of raid it is. Its parameter is the region.</summary>
public sealed class RaidDetailTooltip : ITooltip
{
    [Part("DurationValue")] private TextView duration = null!;
    [Part("AttemptsValue")] private TextView attempts = null!;
    [Part("RosterValue")] private TextView roster = null!;
    [Part("EntryValue")] private TextView entry = null!;

    private string mRegionSku = "";

    public override void configure(string[] parameters) => mRegionSku = parameters is [var sku] ? sku : "";

    public override void translate()
    {
        if (DefinitionsManager.SharedInstance.Table<RaidRegion>()[mRegionSku] is not { } raid) return;
        UIUtils.setText(duration, raid.Duration > 0 ? TimeUtils.getLongTimeNoMonth(raid.Duration) : "");
        UIUtils.setText(attempts, raid.Attempts < 1
            ? Translate("TID_GUILDS_RAID_TOOLTIP_UNLIMITED")
            : TranslationsManager.Instance.get("TID_GUILDS_RAID_TOOLTIP_TRIES", RaidTexts.Number(raid.Attempts)));
        UIUtils.setText(roster, Translate(raid.Roster > 0 ? "TID_GUILDS_RAID_TOOLTIP_DAILY" : "TID_GUILDS_RAID_TOOLTIP_NEVER"));
        UIUtils.setText(entry, Translate(raid.Restriction));
    }
}
