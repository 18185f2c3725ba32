using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds;

/// <summary>The guild has reached a new level. Its parameter is the place to go back to.</summary>
public sealed class PopupGuildLevelUp : IPopup
{
    [Part("LevelValue")] private TextView level = null!;
    [Part("Body")] private TextView body = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    private ManagerGameFlow.eGameState mPrevState = E_GUILDS_MAIN;
    private int mBefore;

    public override void configure(string parameters)
    {
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parameters, out var state)) mPrevState = state;
        var now = ManagerGuilds.getThis().getUserGuildLevel();
        mBefore = PersistenceManager.Instance.LastGuildLevel is >= 0 and var seen && seen < now ? seen : now - 1;
        PersistenceManager.Instance.LastGuildLevel = now;
        UIUtils.setText(level, Text(now));
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", particles, "ui_confetti");
    }

    public override void translate()
    {
        base.translate();
        var now = ManagerGuilds.getThis().getUserGuildLevel();
        var news = News(mBefore, now).ToArray();
        UIUtils.setText(body, string.Join('\n', news.Length > 0 ? news : Promise(now).Prepend(TranslationsManager.Instance.get("TID_GUILDS_ACTIVITY_FEED_GUILD_LEVEL_UP"))));
    }

    /// <summary>The next level that opens something, and what.</summary>
    private static IEnumerable<string> Promise(int level) =>
        ManagerGuilds.ProgressionNodes.Where(node => node.Level > level)
            .OrderBy(static node => node.Level)
            .Select(static node => (node.Level, News: News(node.Level - 1, node.Level).ToArray()))
            .FirstOrDefault(static next => next.News.Length > 0) is { News: { } news } next
                ? [$"<color=gold>{TranslationsManager.Instance.get("TID_GUILDS_QUESTS_ACTIVE_INFO_LEVEL", Text(next.Level))}</color>", .. news]
                : [];

    /// <summary>What the levels after one and up to another open.</summary>
    private static IEnumerable<string> News(int before, int now)
    {
        var guilds = ManagerGuilds.getThis();
        var levels = ManagerGuilds.ProgressionNodes;
        var slots = levels.getGuildSlots(now);
        if (slots > levels.getGuildSlots(before)) yield return Say("SLOT", slots);
        if (guilds.ShopGuildGameDatas.Count(quest => IsNew(quest.GuildLevel)) is > 0 and var quests) yield return Say("QUESTS", quests);
        if (Enumerable.Range(0, ScreenShop.TABS_COUNT).Sum(group => ShopManager.Instance.getItemsForGroup(group, ShopManager.EShopType.E_GUILDS)
            .Count(item => IsNew(item.GuildLevel))) is > 0 and var goods) yield return Say("SHOP", goods);

        bool IsNew(int level) => level > before && level <= now;
    }

    private static string Say(string what, int count) => TranslationsManager.Instance.get("TID_GUILDS_LEVEL_UP_" + what, Text(count));

    [Tap("ButtonCollect")] public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, close);
}

/// <summary>Questions that people have about guilds.</summary>
public sealed class PopupGuildHelpSection : IPopup
{
    [Part("TabHelpSections")] private SceneObject sections = null!;
    [Part("TabHelpDetail")] private SceneObject detail = null!;
    [Part("BackButton")] private SceneObject backButton = null!;

    private UIScrollList? page;

    public override void configure(string parameters)
    {
        _ = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false,
            center: false, canPick: false, UIScrollListFilterClass.idSettingsHelp(setTab));
        Sections();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close);

    public void setTab(string tab)
    {
        page?.clean();
        // A list that is switched off would not fill itself.
        Show(true);
        page = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
            canPick: false, "", "Page", scrollBar: true, UIScrollListFilterClass.idGuildHelpPage(tab));
    }

    [Tap("BackButton")] private void Sections() => Show(false);

    private void Show(bool one)
    {
        sections.SetActive(!one);
        detail.SetActive(one);
        backButton.SetActive(one);
    }
}

/// <summary>Something to read about.</summary>
public sealed class HelpSectionListItem : IScrollBoxItem
{
    [Part("ItemName")] private TextView title = null!;
    [Part("Icon")] private ImageView icon = null!;

    private TSection? mGroup;
    private Action<string>? mOpen;

    public override string Id => mGroup?.Tab ?? "";

    public void configure(TSection group, Action<string> open)
    {
        (mGroup, mOpen, icon.Sprite) = (group, open, World.Current.Assets.Load<Sprite>("UI/Art/Icons/" + group.Icon));
        translate();
    }

    public override void translate() => UIUtils.setText(title, TranslationsManager.Instance.get($"TID_HELP_{mGroup?.Section}_{mGroup?.Tab}".ToUpperInvariant()));

    [Tap("ButtonOpen")] private void Open() => mOpen?.Invoke(Id);
}
