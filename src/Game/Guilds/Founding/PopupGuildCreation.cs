/*
 * Founds a guild or edits one, with the same three tabs and a button for either case. Looking up
 * the parameter in configure gives null for a founding, and the later differences hang on that.
 * Create spends the price and then sends; Edit sends at once or after a confirmation. Both meet in
 * Send, which collects the values from the tabs and ends in Done or __onCreateError.
 */
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds;

/// <summary>Founds a guild, or changes it if the parameter is its id.</summary>
public sealed class PopupGuildCreation : IPopup
{
    [Part("Tabs")] private SceneObject tabs = null!;
    [Part("TabName")] private PopupGuildCreationNameTab mName = null!;
    [Part("TabRules")] private PopupGuildCreationRulesTab mRules = null!;
    [Part("TabEmblem")] private PopupGuildCreationEmblemTab mEmblem = null!;
    [Part("ButtonCreate")] private PushButton create = null!;
    [Part("ButtonEdit")] private PushButton edit = null!;
    [Part("Amount")] private TextView amount = null!;

    /// <summary>
    /// Null while founding. Title, buttons, refund and the values that Send carries over depend on
    /// it, so configure sets it first.
    /// </summary>
    private GuildsManager.Guild? mGuild;
    private TRewardPack mPrices = new();

    /// <summary>The player has paid, and nobody has refused him.</summary>
    private bool isPaid;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    /// <summary>
    /// Label, spending, tracking and refund read this one value, so they agree as long as mPrices
    /// does not change in between.
    /// </summary>
    private int Price => mPrices.maxAmountByRewardType(TSingleReward.eRewardType.hc);

    public override void configure(string parameters)
    {
        mGuild = Guilds.getGuild(parameters);
        mPrices = RewardsParser.getRewards(PricesManager.Instance.GuildCreation, null);
        create.Owner.SetActive(mGuild is null);
        edit.Owner.SetActive(mGuild is not null);
        UIUtils.setText(amount, UIUtils.formatWhole(Price));
        if (mGuild is null) setGuildParams("", "", "", true, 1, ManagerGuilds.AnyLeague, EmblemParts.Random());
        else
            setGuildParams(mGuild.m_strName, mGuild.m_strDescription, ManagerGuilds.countryCode(mGuild), mGuild.m_bPublic,
                ManagerGuilds.levelRequired(mGuild), ManagerGuilds.leagueRequired(mGuild), EmblemParts.Of(mGuild));
        _ = new ButtonGroup((tab, _) =>
        {
            // The array must keep the order of the buttons under Tabs, since the page whose place
            // equals the clicked number is shown.
            foreach (var (page, body) in new Component[] { mName, mRules, mEmblem }.Index()) UIUtils.setGOVisible(body.Owner, page == tab);
        }, tabs, "", autoClickFirst: true);
        foreach (var button in new[] { create, edit })
            button.Owner.Add<GreyPress>().Heard += () =>
            {
                // The buttons are also grey after payment; asking again keeps this hint for
                // invalid texts only.
                if (!mName.IsSetupValid) UIUtils.showFeedbackText("TID_GUILDS_GUILD_CREATION_INFO");
            };
    }

    public override void translate()
    {
        base.translate();
        __setTitleTID(mGuild is null ? "TID_GUILDS_GUILD_CREATION_TITLE" : "TID_GUILDS_GUILD_EDIT_TITLE");
        mName.translate();
        mRules.translate();
    }

    /// <summary>
    /// Asked anew at each update, so the tabs need not report changes. After payment both buttons
    /// stay locked until __onCreateError clears isPaid.
    /// </summary>
    public override void update() => create.Interactable = edit.Interactable = mName.IsSetupValid && !isPaid;
    public override void forceClose() => Flow.changeState(E_GUILDS_MAIN, close);

    public void setCountry(string isoCode) => mName.setCountry(isoCode);
    /// <summary>
    /// The rules are set together, so the two that stay are read back and passed in again.
    /// </summary>
    public void setLevel(int level) => mRules.setParams(mRules.IsPublic, level, mRules.MinLeague);
    public void setLeague(int group) => mRules.setParams(mRules.IsPublic, mRules.MinLevel, group);

    private void setGuildParams(string name, string description, string country, bool isPublic, int minLevel, int minLeague, EmblemParts emblem)
    {
        mName.setParams(name, description, country);
        mRules.setParams(isPublic, minLevel, minLeague);
        mEmblem.setParams(emblem);
    }

    [Tap("ButtonCreate")]
    private void Create() => Flow.spend("New_Guild", () =>
    {
        // Must come before Send, which can reach __onCreateError at once and clear it again.
        isPaid = true;
        // This is the balance after spending, so the one before is found by adding the price: with
        // 400 left and a price of 100, the tracker gets 500 and 400.
        var held = (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        TrackingStatesManager.Instance.TrackStwkEcoSpent(Currency.eType.E_HARD, TrackingStatesManager.eWhere.Guilds, "New_Guild", held + Price, held);
        Send();
    }, null, [new(Currency.eType.E_HARD, Price)]);

    [Tap("ButtonEdit")]
    private void Edit()
    {
        if (mGuild is null) return;
        // Only a switch between public and private asks first, with Send as the action of the
        // popup. The old value picks the text: a public guild can only be turning private here.
        if (mGuild.m_bPublic == mRules.IsPublic) Send();
        else
            UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_ERROR_TITLE",
                mGuild.m_bPublic ? "TID_GUILDS_DIALOG_WARNING_CHANGE_TO_PRIVATE" : "TID_GUILDS_DIALOG_WARNING_CHANGE_TO_PUBLIC",
                "UI/Assets/Icons/warning-big", Send, null, null);
    }

    private void Send()
    {
        var data = mEmblem.Parts.AddTo(new() { ["minLevel"] = mRules.MinLevel, ["minLeague"] = mRules.MinLeague });
        // Without a country the key is left out, not sent empty.
        if (mName.CurrentCountryCode.Length > 0) data["country"] = mName.CurrentCountryCode;
        // Visibility and welcome message are not edited here, so those of the guild are sent back
        // unchanged; a new one is visible and has no message.
        var config = new GuildsManager.GuildConfig(mName.CurrentName, mName.CurrentDescription,
            mRules.IsPublic, mGuild?.m_bVisible ?? true, mGuild?.m_strChatWelcomeMessage ?? "", data);
        // A false return is treated like a refusal, so the buttons unlock and a founder is
        // refunded.
        if (!Guilds.createOrEditGuild(mGuild is null, config, Done, __onCreateError)) __onCreateError(E_GUILD_INVALID_CONFIG);
    }

    private void Done()
    {
        if (mGuild is null) PersistenceManager.Instance.LastGuildLevel = Guilds.getUserGuildLevel();
        Leave();
    }

    private void Leave() => Flow.changeState(E_GUILDS_MAIN, () =>
    {
        close();
        ManagerGuilds.handleGuildChangeState();
    });

    /// <summary>Nobody pays for a guild that he does not get.</summary>
    private void __onCreateError(ManagerGuilds.eError error)
    {
        isPaid = false;
        // Only founding costs anything, so a failed edit gives nothing back.
        if (mGuild is null) ManagerGameFlow.giveBack(Currency.eType.E_HARD, Price);
        var (title, body) = error switch
        {
            E_GUILD_NAME_CONFLICT => ("TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_NAME_TITLE", "TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_NAME_DESC"),
            E_USER_ALREADY_IN_GUILD => ("TID_GUILDS_DIALOG_ERROR_TITLE", "TID_GUILDS_DIALOG_CREATE_GUILD_ALREADY_JOINED_DESC"),
            E_GUILD_INVALID_CONFIG or E_GUILD_ACTION_FORBIDDEN => ("TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE", "TID_GUILDS_GUILD_CREATION_INFO"),
            _ => ("TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE", "TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_DESC"),
        };
        // Whoever is already in a guild cannot found one, so this popup gets Leave; after other
        // errors the tabs stay open for another try.
        UIUtils.showGuildConfirmationPopup(title, body, "UI/Assets/Icons/cross-red", error is E_USER_ALREADY_IN_GUILD ? Leave : null, null);
    }
}
