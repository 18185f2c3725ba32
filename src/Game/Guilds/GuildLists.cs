using System.Globalization;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds;

public static class GuildLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>Everybody in the player's guild, by their roles.</summary>
        public static UIScrollListFilterClass idGuildMembers() => new(new UIScrollListFilterTypeGuildMembers());

        /// <summary>Who has brought most.</summary>
        public static UIScrollListFilterClass idGuildTopMembers() => new(new UIScrollListFilterTypeGuildTopMembers());

        /// <summary>What has happened, the newest first.</summary>
        public static UIScrollListFilterClass idGuildActivityFeed() => new(new UIScrollListFilterTypeGuildActivityFeed());

        /// <summary>Guilds that were suggested, or found by their name.</summary>
        public static UIScrollListFilterClass idGuildsSearch(UIScrollListFilterTypeGuildsSearch.eSearchMode mode) =>
            new(new UIScrollListFilterTypeGuildsSearch(mode));

        /// <summary>Pictures for one part of an emblem.</summary>
        public static UIScrollListFilterClass idGuildEmblem<T>(string selected) where T : class, IEmblemPicture =>
            new(new UIScrollListFilterTypeGuildEmblem<T>(selected));

        /// <summary>Colours for one part of an emblem.</summary>
        public static UIScrollListFilterClass idGuildEmblemColor<T>(string selected) where T : class, IEmblemColour =>
            new(new UIScrollListFilterTypeGuildEmblemColor<T>(selected));

        /// <summary>Who wants to join.</summary>
        public static UIScrollListFilterClass idGuildRequests() => new(new UIScrollListFilterTypeGuildRequests());

        /// <summary>What there is to read about guilds.</summary>
        public static UIScrollListFilterClass idSettingsHelp(Action<string> open) => new(new UIScrollListFilterTypeHelp(open));
        public static UIScrollListFilterClass idGuildHelpPage(string tab) => new(new UIScrollListFilterTypeGuildHelpPage(tab));

        /// <summary>Levels that a guild may ask for.</summary>
        public static UIScrollListFilterClass idGuildMinLevels(string selected) => new(new UIScrollListFilterTypeGuildMinLevels(selected));
    }
}

public sealed class UIScrollListFilterTypeGuildMembers : IUIScrollListFilterType
{
    private const string Items = "UI/Screens/ScreenGuilds Items/";

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var guilds = ManagerGuilds.getThis();
        if (guilds.Guild is not { } guild) yield break;
        var seen = PersistenceManager.Instance.GuildPlayers;
        foreach (var group in guild.m_kMembers.Values.GroupBy(ManagerGuilds.getMemberRole).OrderBy(static group => group.Key))
        {
            var divider = box.Content.Make<ScreenGuildsMembersDivider>(Items + "ScreenGuildsMembersDivider");
            divider.configure(group.Key, group.Count(), guilds.getRoleMaxAmount(group.Key));
            box.add(divider.Owner);
            foreach (var member in group)
            {
                var row = box.Content.Make<ScreenGuildsMembersItem>(Items + "ScreenGuildsMembersItem");
                row.configure(member, seen?.Contains(member.m_strUserID) == false);
                box.add(row.Owner);
                yield return null;
            }
        }
    }
}

public sealed class UIScrollListFilterTypeGuildTopMembers : IUIScrollListFilterType
{
    private const int Shown = 4;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var member in (ManagerGuilds.getThis().Guild?.m_kMembers.Values
            ?? Enumerable.Empty<GuildsManager.GuildMember>()).OrderByDescending(ManagerGuilds.getMemberXP).Take(Shown).ToArray())
        {
            var row = box.Content.Make<ScreenGuildsMembersItem>("UI/Screens/ScreenGuilds Items/TopMembersItem");
            row.configure(member, highlight: false);
            box.add(row.Owner);
        }
        yield break;
    }
}

public sealed class UIScrollListFilterTypeGuildActivityFeed : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var news in ManagerGuilds.getThis().FeedbackTexts.Where(static news => news.getText().Length > 0).ToArray())
        {
            var line = box.Content.Make<ScreenGuildsActivityFeedItem>("UI/Screens/ScreenGuilds Items/ActivityFeedItem");
            line.configure(news);
            box.add(line.Owner);
            yield return null;
        }
    }
}

/// <summary>First the guilds that would take the player, and of them the liveliest.</summary>
public sealed class UIScrollListFilterTypeGuildsSearch(UIScrollListFilterTypeGuildsSearch.eSearchMode mode) : IUIScrollListFilterType
{
    public enum eSearchMode { SUGGESTED, SEARCH }

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var found = GuildsManager.SharedInstance.GetGuildsWithIDs(mode == eSearchMode.SEARCH ? Guilds.LastSearchedGuildIds : Guilds.LastSuggestedGuildIds);
        foreach (var guild in found.OrderByDescending(Guilds.isGuildAvailable).ThenByDescending(ManagerGuilds.getGuildActivity)
            .ToArray())
        {
            box.add(Make(box, guild));
            yield return null;
        }
    }

    /// <summary>What a join or a letter has changed.</summary>
    public override bool reorder(ScrollBox box)
    {
        foreach (var item in ItemsOf(box).OfType<PopupGuildSearchListItem>().ToArray())
        {
            if (!Guilds.LastSuggestedGuildIds.Contains(item.Id) && !Guilds.LastSearchedGuildIds.Contains(item.Id)) box.remove(item.Owner, false);
            else if (item.IsAvailable != Guilds.isGuildAvailable(item.Guild)) box.swap(item.Owner, Make(box, item.Guild));
            else item.refresh();
        }
        return true;
    }

    private static SceneObject Make(ScrollBox box, GuildsManager.Guild guild)
    {
        var row = box.Content.Make<PopupGuildSearchListItem>("UI/Popups/PopupGuildSearch Items/PopupGuildSearchListItem"
            + (Guilds.isGuildAvailable(guild) ? "Available" : "Unavailable"));
        row.configure(guild);
        return row.Owner;
    }
}

public sealed class UIScrollListFilterTypeGuildEmblem<T>(string selected) : IUIScrollListFilterType where T : class, IEmblemPicture
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var part in DefinitionsManager.SharedInstance.Table<T>())
        {
            var item = box.Content.Make<ListCustomizerItem>("UI/Assets/Lists/Customizer/ListCustomizerItem");
            item.configure(part.Sku, GuildEmblem.Folder + part.Image);
            item.State = part.Sku == selected ? EScrollListElementState.E_ACTIVE : EScrollListElementState.E_NORMAL;
            box.add(item.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeGuildEmblemColor<T>(string selected) : IUIScrollListFilterType where T : class, IEmblemColour
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var colour in DefinitionsManager.SharedInstance.Table<T>())
        {
            var item = box.Content.Make<ListCustomizerColor>("UI/Assets/Lists/Customizer/ListCustomizerColor");
            item.configure(colour.Sku, UIUtils.hexStrtoColor(colour.Color, applyAlpha: false));
            item.State = colour.Sku == selected ? EScrollListElementState.E_ACTIVE : EScrollListElementState.E_NORMAL;
            box.add(item.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeGuildMinLevels(string selected) : IUIScrollListFilterType
{
    private const int Step = 5;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (!World.Current.Assets.Load<ObjectTemplate>("UI/Popups/PopupGuildCountrySelection Items/PopupCountrySelectionItem").Exists(out var template))
            yield break;
        ChoiceItem.Add(box, template, "1", "TID_GUILDS_CREATION_ANY", selected == "1");
        for (var level = Step; level <= AvatarManager.Instance.MaxLevel; level += Step)
        {
            var value = level.ToString(CultureInfo.InvariantCulture);
            ChoiceItem.Add(box, template, value, value, selected == value);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeGuildRequests : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var request in ManagerGuilds.getThis().GuildRequests.ToArray())
        {
            var row = box.Content.Make<PopupGuildRequestsListItem>("UI/Popups/PopupGuildRequests Items/PopupGuildRequestsListItem");
            row.configure(request);
            box.add(row.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeHelp(Action<string> open) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var section in DefinitionsManager.SharedInstance.Table<TSection>().GroupBy(static page => page.Section))
        {
            var divider = box.Content.Make("UI/Popups/PopupHelpItems/HelpDividerListItem");
            UIUtils.setText(divider.FindBelow("Text"), TranslationsManager.Instance.get("TID_HELP_SECTION_" + section.Key.ToUpperInvariant()));
            box.add(divider);
            foreach (var page in section)
            {
                var row = box.Content.Make<HelpSectionListItem>("UI/Popups/PopupHelpItems/HelpSectionListItem");
                row.configure(page, open);
                box.add(row.Owner);
            }
        }
        yield break;
    }
}

public sealed class UIScrollListFilterTypeGuildHelpPage(string tab) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var definitions = DefinitionsManager.SharedInstance;
        foreach (var page in definitions.Table<TSection>().Where(page => page.Tab == tab)
            .SelectMany(page => definitions.Records<TContent>(page.ContentFile))
            .GroupBy(static row => row.Tab))
        {
            box.add(Write("UI/Popups/PopupHelpItems/HelpSectionTitle", ("HelpSectionTitle", "TID_HELP_GUILDS_" + page.Key.ToUpperInvariant())));
            foreach (var group in page.GroupBy(static row => row.Group))
            {
                box.add(Write("UI/Popups/PopupSettingsBattleInfo/PopupSettingsBattleInfoTitle",
                    ("PopupSettingsBattleInfoTitle", $"TID_HELP_GUILDS_{page.Key}_TITLE_{group.Key}".ToUpperInvariant())));
                foreach (var row in group)
                {
                    var item = row.Subtitle.Length == 0
                        ? Write("UI/Popups/PopupHelpItems/HelpItemNoTitle", ("Body", row.Body))
                        : Write("UI/Popups/PopupHelpItems/HelpItem", ("Title", row.Subtitle), ("Body", row.Body));
                    HelpLists.Grow(item);
                    box.add(item);
                    yield return null;
                }
            }
        }

        SceneObject Write(string template, params (string Part, string TID)[] texts)
        {
            var item = box.Content.Make(template);
            foreach (var (part, tid) in texts)
                UIUtils.setText(item.Name.StartsWith(part, StringComparison.Ordinal) ? item : item.FindBelow(part), TranslationsManager.Instance.get(tid));
            return item;
        }
    }
}
