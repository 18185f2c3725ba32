using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Rules.Summoning.IDrop.eDropType;

namespace Stonewake.Game.Summoning;

/// <summary>Cards of creatures that sleep in a stone.</summary>
internal static class GuestCards
{
    public static void Fill(SceneObject row, IEnumerable<string> creatures, string template)
    {
        row.Node.DestroyChildren();
        foreach (var sku in creatures)
        {
            if (!CreatureManager.Instance.existsInBase(sku)) continue;
            var card = row.Node.Make(template).GetBelow<ListCreatureCircularCard>()!;
            card.setUp(sku, CreatureStats.eMode.E_NONE);
            card.GlowEnabled = false;
            card.setPressedCallback(static creature => ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, creature.ID, "OWN"));
        }
    }
}

/// <summary>Who sleeps in the stones whose guests change. It can be told not to come back for a while.</summary>
public abstract class GuestAnnouncement : IPopup
{
    [Part("PanelShowAgain")] private CheckToggle notAgain = null!;

    public override void configure(string parameters) => notAgain.Changed += __onNotRepitAnnouncement;
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);

    protected abstract void __onNotRepitAnnouncement(bool active);

    [Tap("Btn")] private void __onGoSummoningAltar() => ManagerGameFlow.getThis().changeState(E_GATCHA, close, "toJoker");
}

/// <summary>This week's company.</summary>
public sealed class PopupAnnouncementExclusiveStone : GuestAnnouncement
{
    [Part("Creatures")] private SceneObject mListGOCreatures = null!;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        GuestCards.Fill(mListGOCreatures, ExclusiveStonesManager.Instance.WeeklyDrop?.Content ?? [], "UI/Popups/PopupInfoExclusiveStone Items/Guest");
    }

    protected override void __onNotRepitAnnouncement(bool active)
    {
        PersistenceManager.Instance.AnnouncementExclusiveStone = !active;
        PersistenceManager.Instance.MondayExclusiveStoneReset = TimeUtils.NowServer.AddSeconds(TimeUtils.getRemainingTimeForNextMondayWithServerTime(1));
    }
}

/// <summary>The creature of the month, and what it can do.</summary>
public sealed class PopupAnnouncementCOTM : GuestAnnouncement
{
    [Part("PortraitAnchor")] private SceneObject mPortraitAnchor = null!;
    [Part("CreatureName")] private TextView mCreatureNameText = null!;
    [Part("Spells")] private CreatureSpellsPanel mSpells = null!;
    [Part("AuraAnchor")] private SceneObject mAuraAnchor = null!;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        if (ExclusiveStonesManager.Instance.GuestOfTheMonth is not { } creature) return;
        GuestCards.Fill(mPortraitAnchor, [creature.Sku], "UI/Prefabs/Lists/ListCreatureCircularCard");
        UIUtils.setText(mCreatureNameText, TranslationsManager.Instance.get(creature.NameTID));
        mSpells.setUp(creature.Sku, mSpells.Owner);
        UIUtils.createAuraIcon(mAuraAnchor, creature, mAuraAnchor, avoidDisabled: true, null);
    }

    protected override void __onNotRepitAnnouncement(bool active) => PersistenceManager.Instance.AnnouncementCOTMStone = !active;
}

/// <summary>Who sleeps in a stone now, and who comes next. Parameters: the place that it leads back to, and the stone.</summary>
public sealed class PopupInfoExclusiveStone : IPopup
{
    private const int Weeks = 3;

    [Part("Periods")] private SceneObject periods = null!;
    [Part("Subtitle1")] private TextView mGOSubtitle = null!;
    [Part("Timer")] private Countdown mGORefreshTimer = null!;
    [Part("IconInfo")] private ImageView mGOIconInfo = null!;

    private ManagerGameFlow.eGameState mPreviousState = E_GATCHA;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parts[0], out var from)) mPreviousState = from;
        var stones = ExclusiveStonesManager.Instance;
        var sku = parts.ElementAtOrDefault(1) ?? "";
        var isWeekly = stones.getDropTypeForStone(sku) == E_WEEKLY;
        // Old friends are no guests of honour.
        __setTitleTID(isWeekly ? "TID_EXCLUSIVE_POPUP_TITLE"
            : stones.get(sku) is { Currency: "allStarStone" } friends ? friends.TidSingularStone
            : "TID_HEROOFTHEMONTH_POPUP_TITLE");
        UIUtils.setText(mGOSubtitle, TranslationsManager.Instance.get(isWeekly ? "TID_EXCLUSIVE_POPUP_DESC1" : "TID_HEROOFTHEMONTH_POPUP_DESC1"));
        mGOIconInfo.Owner.SetActive(!isWeekly);
        if (!isWeekly) mGOIconInfo.Sprite = World.Current.Assets.Load<Sprite>(stones.getExclusiveTextureForSku(sku));
        mGORefreshTimer.follow(isWeekly
            ? static () => TimeUtils.getRemainingTimeForNextMondayWithServerTime(1)
            : static () => TimeUtils.getRemainingTimeForNextFirstDayOfNextMonthWithServerTime(1));
        for (var later = 0; later < (isWeekly ? Weeks : 1); later++)
        {
            if (stones.getDrop(sku, later) is not { } drop) continue;
            var row = periods.Node.Make("UI/Popups/PopupInfoExclusiveStone Items/Period");
            UIUtils.setText(row.FindBelow("When"), TranslationsManager.Instance.get(isWeekly ? $"TID_EXCLUSIVE_WEEK_{later}" : "TID_EXCLUSIVE_MONTH_0"));
            GuestCards.Fill(row.FindBelow("Creatures")!, drop.Content, "UI/Popups/PopupInfoExclusiveStone Items/Guest");
        }
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPreviousState, close);
}
