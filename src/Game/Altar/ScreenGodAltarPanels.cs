using Stonewake.Engine.Ui;
using static Stonewake.Game.Altar.ScreenGodAltar;
using static Stonewake.Game.Ui.Tooltips.TooltipManager;

namespace Stonewake.Game.Altar;

/// <summary>One side of a rite: what it takes, or what it brings.</summary>
public abstract class ScreenGodAltarTab : Component
{
    public abstract void setCreatureSku(string creatureSku);
    public virtual void translate() { }

    protected static void AddTooltip(SceneObject target, SceneObject anchor, string text)
    {
        TooltipManager.Instance.remove(target);
        TooltipManager.Instance.add(target, anchor, eAnchorType.E_CENTER, eTooltipType.E_SHORT_DESC, eOffsetType.E_NONE, null, text);
    }

    /// <summary>A good's name, and below it where more of it is found.</summary>
    internal static void AddTooltip(SceneObject target, SceneObject anchor, AltarNeed need)
    {
        var ways = need.Good is { } good ? ItemInventory.WaysTo(good)?.Ways : null;
        AddTooltip(target, anchor, string.Join('\n', [Translate(need.TID), .. ways?.Select(static way => $"<color=gold>{Translate(way.TID)}</color>") ?? []]));
    }

    protected static string Translate(string tid, params string[] values) => TranslationsManager.Instance.get(tid, values);
}

/// <summary>Who stands on the stone, and what the rite takes.</summary>
public sealed class ScreenGodAltarLeftPanel : Component
{
    [Part("CreatureInfo")] private CreatureBasicInfo mGOCreatureInfo = null!;
    [Part("Takes")] private SceneObject takes = null!;
    [Part("EmptyStateFlag")] private SceneObject mGOEmptyStateFlags = null!;
    [Part("LevelUp")] private ScreenGodAltarLeftLevelUp mGOLevelUpPanel = null!;
    [Part("RankUp")] private ScreenGodAltarLeftRankUp mGORankUpPanel = null!;
    [Part("SkillUp")] private ScreenGodAltarLeftSkillUp mGOSkillUpPanel = null!;
    [Part("Evolve")] private ScreenGodAltarLeftEvolve mGOEvolvePanel = null!;
    [Part("HeroicStar")] private ScreenGodAltarLeftHeroicStar mGOHeroicPanel = null!;

    private string mSku = "";

    private ScreenGodAltarTab[] mTabs => [mGOLevelUpPanel, mGORankUpPanel, mGOSkillUpPanel, mGOEvolvePanel, mGOHeroicPanel];

    public void setCreatureSku(string creatureSku)
    {
        mSku = creatureSku;
        foreach (var tab in mTabs) tab.setCreatureSku(creatureSku);
        mGOCreatureInfo.setUp(CreatureManager.Instance.get(creatureSku), _xpVisible: true);
    }

    /// <summary>Where nothing more can come, nothing is asked for.</summary>
    public void setTab(int idx)
    {
        var isAtMost = CreatureManager.Instance.get(mSku)?.IsAtMost(ActionOf(idx)) == true;
        for (var i = 0; i < mTabs.Length; i++) mTabs[i].Owner.SetActive(i == idx && !isAtMost);
        takes.SetActive(!isAtMost);
        mGOEmptyStateFlags.SetActive(isAtMost);
    }

    public void translate() => setCreatureSku(mSku);

    /// <summary>Of a tab of the altar.</summary>
    internal static eAction ActionOf(int tab) => tab == 4 ? eAction.E_HEROIC : (eAction)tab;
}

/// <summary>What the rite brings, or that there is nothing left to bring.</summary>
public sealed class ScreenGodAltarRightPanel : Component
{
    private static readonly string[] MaxMessages =
    [
        "TID_EMPTY_STATE_MAX_LEVEL", "TID_EMPTY_STATE_MAX_RANK", "TID_EMPTY_STATE_MAX_SKILL_UP", "TID_EMPTY_STATE_MAX_EVOLUTION", "TID_EMPTY_STATE_MAX_HEROIC"
    ];

    [Part("LevelUp")] private ScreenGodAltarRightLevelUp mGOLevelUpPanel = null!;
    [Part("RankUp")] private ScreenGodAltarRightRankUp mGORankUpPanel = null!;
    [Part("SkillUp")] private ScreenGodAltarRightSkillUp mGOSkillUpPanel = null!;
    [Part("Evolve")] private ScreenGodAltarRightEvolve mGOEvolvePanel = null!;
    [Part("Heroic")] private ScreenGodAltarRightHeroic mGOHeroicPanel = null!;
    [Part("PortraitAnchor")] private SceneObject mGOPortraitAnchor = null!;
    [Part("MaxMessage")] private TextView mGOMaxMessage = null!;

    private string mSku = "";

    private ScreenGodAltarTab[] mTabs => [mGOLevelUpPanel, mGORankUpPanel, mGOSkillUpPanel, mGOEvolvePanel, mGOHeroicPanel];

    /// <summary>Of the spell that the lessons show.</summary>
    public string SelectedSpellSku => mGOSkillUpPanel.SelectedSpellSku;

    public void setCreatureSku(string creatureSku)
    {
        mSku = creatureSku;
        foreach (var tab in mTabs) tab.setCreatureSku(creatureSku);
    }

    /// <summary>Who can't get any further is shown instead. Spells stay in sight, and badges are all seen in their own place.</summary>
    public void setTab(int idx)
    {
        var action = ScreenGodAltarLeftPanel.ActionOf(idx);
        var isAtMost = action != eAction.E_HEROIC && CreatureManager.Instance.get(mSku)?.IsAtMost(action) == true;
        var showsPortrait = isAtMost && action != eAction.E_SKILL_UP;
        for (var i = 0; i < mTabs.Length; i++) mTabs[i].Owner.SetActive(i == idx && !showsPortrait);
        mGOMaxMessage.Owner.SetActive(isAtMost);
        UIUtils.setText(mGOMaxMessage, TranslationsManager.Instance.get(MaxMessages[idx]));
        mGOPortraitAnchor.Node.DestroyChildren();
        if (showsPortrait) AltarCards.Make(mGOPortraitAnchor, mSku, CreatureStats.eMode.E_NONE);
    }

    public void skillUpSetSpell(int spell) => mGOSkillUpPanel.selectSpell(spell);

    public void translate()
    {
        foreach (var tab in mTabs) tab.translate();
    }
}

/// <summary>One step of a list of levels.</summary>
public sealed class ScreenGodAltarLevelDescriptionText : Component
{
    public enum eStatus
    {
        E_DONE,
        /// <summary>The last one that was reached.</summary>
        E_CURRENT,
        E_NEXT,
    }

    [Part("Done")] private SceneObject mGODoneTab = null!;
    [Part("Upgrade")] private SceneObject mGOUpgradeTab = null!;
    [Part("Next")] private SceneObject mGONextTab = null!;

    private SceneObject mShown = null!;
    private string mTID = "";

    /// <summary>A step by which a spell or an aura grows. Fewer turns to wait are written as less.</summary>
    public void configure(eStatus status, ISpellIngredientSkillUp step) =>
        configure(status, step.TID, step.Suffix, AmountOf(step), useAmount: true, multiply: true, concatenateAdd: true);

    /// <param name="multiply">Shares are shown in percent.</param>
    /// <param name="concatenateAdd">With a "+" before what is more.</param>
    public void configure(eStatus status, string tid, string suffix, float amount, bool useAmount, bool multiply, bool concatenateAdd)
    {
        mTID = tid;
        mShown = status switch { eStatus.E_DONE => mGODoneTab, eStatus.E_CURRENT => mGOUpgradeTab, _ => mGONextTab };
        foreach (var tab in new[] { mGODoneTab, mGOUpgradeTab, mGONextTab }) UIUtils.setAlpha(tab, tab == mShown ? 1 : 0);
        if (useAmount) UIUtils.setText(mShown.FindBelow("Value"), UIUtils.withSuffix(Write(amount, multiply, concatenateAdd), suffix));
        translate();
    }

    public void translate()
    {
        if (mTID.Length > 0) UIUtils.setText(mShown.FindBelow("Text"), TranslationsManager.Instance.get(mTID));
    }

    internal static float AmountOf(ISpellIngredientSkillUp step) =>
        step is { Type: ISpellIngredientSkillUp.eType.E_SPELL_TURNS, Index: -1 } ? -step.Amount : step.Amount;

    internal static string Write(float amount, bool multiply = true, bool concatenateAdd = true)
    {
        if (multiply && MathF.Abs(amount) < 1) amount *= 100;
        // 0.07 of a whole is 7 and not 7.0000005.
        return (amount > 0 && concatenateAdd ? "+" : "") + StringUtils.FormatNumber(multiply ? MathF.Round(MathF.Round(amount, 3)) : amount, 2);
    }
}
