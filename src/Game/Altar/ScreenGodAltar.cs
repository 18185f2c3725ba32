using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Altar;

/// <summary>Where the player makes one of his creatures better. Parameters: its id, and "," and a tab ("toEvolve") if it shall not be the first one.</summary>
public sealed class ScreenGodAltar : IScreen
{
    public enum eAction { E_LEVEL_UP, E_RANK_UP, E_SKILL_UP, E_EVOLVE, E_EVOLVE_REROLL, E_HEROIC, E_NONE }

    public const string NAME = "GodAltar";

    private const string RESOURCE_AUDIO_CREATURE_EVOLVE = GlobalConstants.MENUS_SFX_FOLDER + "creature_evolve",
        LessonDone = GlobalConstants.MENUS_SFX_FOLDER + "jackpot_done";

    private static readonly eAction[] Tabs = [eAction.E_LEVEL_UP, eAction.E_RANK_UP, eAction.E_SKILL_UP, eAction.E_EVOLVE, eAction.E_HEROIC];
    private static readonly string[] Keywords = ["toLevelUp", "toRankUp", "toSkillUp", "toEvolve", "toHeroic"];
    private static readonly Colour Held = Colour.FromBytes(88, 164, 255, 96), NotHeld = Colour.White.WithAlpha(57 / 255f), Enough = new(0, 1, 0, 1);

    [Part("CreatureHolderAnchor")] private SceneObject mGOCreatureHolderAnchor = null!;
    [Part("LeftPanel")] private ScreenGodAltarLeftPanel mGOLeftPanel = null!;
    [Part("RightPanel")] private ScreenGodAltarRightPanel mGORightPanel = null!;
    [Part("ButtonGroup")] private SceneObject mGOButtonGroup = null!;
    [Part("ButtonLevelUp")] private SceneObject mGOButtonLevelUp = null!;
    [Part("ButtonRankUp")] private SceneObject mGOButtonRankUp = null!;
    [Part("ButtonSkillBless")] private SceneObject mGOButtonSkillUp = null!;
    [Part("ButtonEvolve")] private SceneObject mGOButtonEvolve = null!;
    [Part("ButtonHeroicAction")] private SceneObject mGOButtonHeroic = null!;
    [Part("ButtonReroll")] private SceneObject mGOReroll = null!;
    [Part("ButtonRerollEvolve")] private SceneObject mGORerollEvolve = null!;
    [Part("ButtonEvo")] private SceneObject mGOEvolveNotAlone = null!;
    [Part("Deeds")] private SceneObject deeds = null!;
    [Part("ButtonGroupCentral")] private SceneObject light = null!;
    [Part("Glow")] private SceneObject mGOGlowActive = null!;
    [Part("InfoTextMessage")] private SceneObject mGOInfoTextMessage = null!;
    [Part("GlowHighlightedHolder")] private SceneObject infoGlow = null!;

    private CreatureHolder mGOCreatureHolder = null!;
    private ButtonGroup mButtonGroup = null!;
    private CreatureData? mData;
    private eAction mStatus;
    private string mCreatureID = "";
    private bool mEvolving, isTeamOut;

    public static ScreenGodAltar? Open => ScreenManager.Instance.get<ScreenGodAltar>(NAME);

    public override string GetName() => NAME;
    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => mGOCreatureHolder.IsFullyLoaded;
    public override Action? BackCallback => __closeGodAltar;
    public override Action? HomeCallback => () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);

    /// <summary>A form beside the creature has a button of its own.</summary>
    public bool DeedsVisible
    {
        set
        {
            UIUtils.setGOVisible(deeds, value);
            UIUtils.setAlpha(light, value ? 1 : 0);
        }
    }

    private SceneObject[] CentralButtons => [mGOButtonLevelUp, mGOButtonRankUp, mGOButtonSkillUp, mGOButtonEvolve, mGOButtonHeroic];

    public override void configure(string parameters)
    {
        __setTitleTID("TID_GOD_ALTAR_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        mGOCreatureHolder = CreatureHandover.Take(this, mGOCreatureHolderAnchor);
        if (!mGOCreatureHolder.HasCreature) mGOCreatureHolder.unSetUp(false);
        mButtonGroup = new ButtonGroup(__selected, mGOButtonGroup, "", autoClickFirst: false);
        mButtonGroup.setCheckCanPressFunction(__canPress);
        foreach (var (tab, button) in mButtonGroup.Buttons.Index())
            if (Tabs[tab] != eAction.E_LEVEL_UP)
                GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, button.FindBelow("notificationParent"),
                    () => mData?.IsWorthABadge(Tabs[tab]) == true, null, GameNotificationsManager.NotificationGlobeType.BLUE);
        var fields = parameters.Split(',');
        __addCreature(fields[0]);
        mButtonGroup.forceClick(TabOf(fields.ElementAtOrDefault(1)));
    }

    /// <summary>What the tab with this word is for.</summary>
    public static eAction RiteOf(string keyword) => Tabs[TabOf(keyword)];

    private static int TabOf(string? keyword) => Math.Max(0, Array.IndexOf(Keywords, keyword));

    public override void translate()
    {
        mGORightPanel.translate();
        mGOLeftPanel.translate();
        __configureInfoTextMessage();
    }

    /// <summary>The creature has changed, or what the player has.</summary>
    public void reload()
    {
        mEvolving = false;
        __addCreature(mCreatureID);
        __selected(Array.IndexOf(Tabs, mStatus), false);
    }

    public override void shopClosed() => reload();

    /// <summary>Who was on an outing may come home meanwhile.</summary>
    public override void update()
    {
        var isOut = ManagerQuests.getThis().AssignedMissionRemainingTime > 0;
        if (isTeamOut && !isOut && !mEvolving) reload();
        else if (mData is { IsAway: true }) __configureInfoTextMessage();
        isTeamOut = isOut;
    }

    public static void ReloadOpen()
    {
        if (Open.Exists(out var altar)) altar.reload();
    }

    /// <summary>Where it stands in the window.</summary>
    public Vector3 CreaturePlace => mGOCreatureHolderAnchor.Node.Position;

    /// <summary>The creature is glad of what it has become.</summary>
    public void Hop() => mGOCreatureHolder.playAnimation("ACTION_LEVEL_UP");

    /// <summary>Points at the spell that has just become better.</summary>
    public void SkillUpSetSpell(int spell)
    {
        mGORightPanel.skillUpSetSpell(spell);
        Hop();
        GameAudioManager.SharedInstance.PlayUISound(LessonDone);
    }

    /// <summary>One thing that a rite takes: how many there are, and how many it needs. A slot that needs nothing keeps only its frame.</summary>
    /// <param name="texture">Path of its picture; empty if the slot has one.</param>
    public static void configSlot(SceneObject slot, double obtained, double required, string texture)
    {
        if (slot.Get<ImageView>().Exists(out var frame)) frame.Colour = obtained > 0 ? Held : NotHeld;
        if (slot.FindBelow("Icon").Exists(out var icon))
        {
            UIUtils.setAlpha(icon, required >= 1 ? 1 : 0);
            if (texture.Length > 0) icon.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>(texture);
        }
        UIUtils.setAlpha(slot.FindBelow("Field"), required >= 1 ? 1 : 0);
        if (!slot.FindBelow("Amount").Exists(out var amount)) return;
        UIUtils.setText(amount, $"{Short(obtained)} / {Short(required)}");
        amount.Get<TextView>()!.Colour = obtained < required ? Colour.White : Enough;

        static string Short(double number) => UIUtils.formatNumber(number, UIUtils.eNumberFormatType.E_NORMAL_LETTER_MULTIPLIER_NO_DECIMALS_UNDER_1K, false, 2);
    }

    protected override bool GetSoundsToLoad(List<string> sounds)
    {
        sounds.AddRange([RESOURCE_AUDIO_CREATURE_EVOLVE, LessonDone]);
        return true;
    }

    private void __addCreature(string id)
    {
        mData = CreatureManager.Instance.Obtained.getById(id);
        if (mData is not { } creature) return;
        mCreatureID = id;
        if (mGOCreatureHolder.HasCreature && (mGOCreatureHolder.ID != id || mGOCreatureHolder.Sku != creature.Sku)) mGOCreatureHolder.unSetUp(false);
        mGOCreatureHolder.setUp(CreatureHolder.eMode.E_CHARACTER_MANAGEMENT_SCREEN, id, null, false, "CharacterManagement");
        var currencies = CurrenciesManager.Instance;
        SetPrice(mGOButtonRankUp, RankManager.Instance.getRank(creature.Rank)?.RankUpPrice);
        if (creature.Rank >= AltarNeeds.Highest)
            SetPrice(mGOButtonRankUp, RankManager.Instance.getPriceForInfinite(creature.RankBase)?.maxAmountByRewardType(TSingleReward.eRewardType.sc));
        SetPrice(mGOButtonSkillUp, currencies.getSkillUpSC(creature.Element));
        SetPrice(mGOButtonHeroic, HeroicStarsManager.Instance.getItemAmountAndSC(creature)?.RankUpSC);
        var shape = EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern)?.SC;
        SetPrice(mGOButtonEvolve, shape);
        SetPrice(mGOEvolveNotAlone, shape);
        SetPrice(mGOReroll, currencies.RerollPrice(creature.Element)?.Amount);
        SetPrice(mGORerollEvolve, currencies.RerollPrice(creature.Element)?.Amount);
        mGOLeftPanel.setCreatureSku(id);
        mGORightPanel.setCreatureSku(id);
        GameNotificationsManager.Instance.forceExecute();
    }

    private void __selected(int tab, bool forced)
    {
        if (tab < 0 || mData is not { } creature) return;
        mStatus = Tabs[tab];
        mGOLeftPanel.setTab(tab);
        mGORightPanel.setTab(tab);
        bool isReady = creature.IsReadyFor(mStatus), isPossible = !creature.IsAtMost(mStatus);
        var hasBrothers = mStatus == eAction.E_EVOLVE && CreatureManager.Instance.getAllBrothers(creature.Sku).Count > 0;
        foreach (var button in CentralButtons) Show(button, button == CentralButtons[tab] && isPossible && !hasBrothers, isReady);
        Show(mGOReroll, hasBrothers && !isPossible, true);
        Show(mGORerollEvolve, hasBrothers && isPossible, true);
        Show(mGOEvolveNotAlone, hasBrothers && isPossible, isReady);
        mGOGlowActive.SetActive(isPossible && isReady);
        ShowInfoGlow();
        __configureInfoTextMessage();

        static void Show(SceneObject button, bool visible, bool usable)
        {
            button.SetActive(visible);
            UIUtils.setButtonEnabled(button, usable);
            if (button.Get<BaseUISound>().Exists(out var sound)) sound.setSFXByName(usable ? "/click_in" : "/click_disabled", null);
        }
    }

    private void __configureInfoTextMessage()
    {
        var text = mData?.MissingFor(mStatus) ?? "";
        mGOInfoTextMessage.SetActive(text.Length > 0);
        UIUtils.setText(mGOInfoTextMessage, text);
    }

    private bool __canPress(int tab)
    {
        if (Tabs[tab] != eAction.E_HEROIC || !ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("disableHeroic")) return true;
        UIUtils.showFeedbackText("TID_COMING_SOON");
        return false;
    }

    [Tap("ButtonLevelUp"), Tap("ButtonRankUp"), Tap("ButtonSkillBless"), Tap("ButtonEvolve"), Tap("ButtonEvo"), Tap("ButtonHeroicAction")]
    private void __action()
    {
        var flow = ManagerGameFlow.getThis();
        switch (mStatus)
        {
            case eAction.E_LEVEL_UP: flow.changeState(E_GOD_ALTAR_LEVEL_UP, null, mCreatureID); break;
            case eAction.E_RANK_UP: flow.changeState(E_GOD_ALTAR_RANK_UP, null, nameof(eAction.E_RANK_UP), mCreatureID); break;
            case eAction.E_SKILL_UP:
                flow.changeState(E_GOD_ALTAR_SKILL_UP, null, nameof(eAction.E_SKILL_UP), mCreatureID, mGORightPanel.SelectedSpellSku);
                break;
            case eAction.E_EVOLVE: PayEvolution(); break;
            case eAction.E_HEROIC when mData is { HeroicStat.Length: > 0 } creature:
                flow.changeState(E_GOD_ALTAR_HEROIC, null, mCreatureID, creature.HeroicStat);
                break;
            case eAction.E_HEROIC: flow.changeState(E_GOD_ALTAR_HEROIC_SELECT_STAT, null, mCreatureID); break;
        }
    }

    [Tap("ButtonReroll"), Tap("ButtonRerollEvolve")]
    private void __actionEvolve() => ManagerGameFlow.getThis().changeState(E_GOD_ALTAR_UPGRADE_REROLL, null, mCreatureID);

    private void PayEvolution()
    {
        if (mEvolving || mData is not { CanEvolve: true } creature || EvolveItemsManager.Instance.getPattern(creature.EvolutionPattern) is not { } pattern)
            return;
        new TRewardPack([new TSingleReward_SC(pattern.SC)]).spendWithPopupWhenNotEnough(eWhere.Evolve, creature.Sku, () => __evolve(creature), null, null);
    }

    private void __evolve(CreatureData creature)
    {
        // Paid once, whatever is tapped until the answer.
        mEvolving = true;
        ManagerGameFlow.getThis().addActionCreatureEvolve(creature.ID, newSku =>
        {
            CreatureManager.Instance.swapCreature(newSku, creature.ID);
            ManagerGameFlow.getThis().changeState(E_GOD_ALTAR_RESULT, null, nameof(eAction.E_EVOLVE), creature.ID, newSku);
        });
        GameAudioManager.SharedInstance.PlayUISound(RESOURCE_AUDIO_CREATURE_EVOLVE);
    }

    [Tap("ButtonInfo")]
    private void __goToInfo()
    {
        var known = PersistenceManager.Instance;
        _ = mStatus switch
        {
            eAction.E_LEVEL_UP => known.ShowGlowGodAltar_LevelUp = false,
            eAction.E_RANK_UP => known.ShowGlowGodAltar_RankUp = false,
            eAction.E_SKILL_UP => known.ShowGlowGodAltar_SkillUp = false,
            eAction.E_EVOLVE => known.ShowGlowGodAltar_Evolve = false,
            _ => known.ShowGlowGodAltar_Heroic = false,
        };
        ShowInfoGlow();
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR_INFO, null, nameof(E_GOD_ALTAR), mStatus.ToString());
    }

    /// <summary>Until the player has read what this tab is about.</summary>
    private void ShowInfoGlow()
    {
        var known = PersistenceManager.Instance;
        infoGlow.SetActive(mStatus switch
        {
            eAction.E_LEVEL_UP => known.ShowGlowGodAltar_LevelUp,
            eAction.E_RANK_UP => known.ShowGlowGodAltar_RankUp,
            eAction.E_SKILL_UP => known.ShowGlowGodAltar_SkillUp,
            eAction.E_EVOLVE => known.ShowGlowGodAltar_Evolve,
            _ => known.ShowGlowGodAltar_Heroic,
        });
    }

    [Tap("ButtonInventory")] private void __openInventory() => ManagerGameFlow.getThis().changeState(E_INVENTORY);

    private void __closeGodAltar() =>
        CreatureHandover.Leave(this, mGOCreatureHolder, () => ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT, close, mCreatureID));

    private static void SetPrice(SceneObject button, double? price)
    {
        if (price is { } amount) UIUtils.setText(button.FindBelow("Price"), AltarNeeds.Write(amount));
    }
}
