using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Altar.ScreenGodAltar;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Altar;

/// <summary>What the altar has done. Parameters: the rite, "," and the creature's id;
/// after a change of shape "," and the new one, after another try whether there is one,
/// after a lesson ";" and who has helped.</summary>
public sealed class ScreenGodAltarResult : IScreen
{
    public enum eScreenState { E_IDLE, E_CONTINUE }

    private const string Welcome = GlobalConstants.MENUS_SFX_FOLDER + "new_creature";

    [Part("RankUp")] private ScreenGodAltarResultRankUpPanel rankUp = null!;
    [Part("SkillUp")] private ScreenGodAltarResultSkillUpPanel skillUp = null!;
    [Part("Heroic")] private ScreenGodAltarResultHeroicPanel heroic = null!;
    [Part("Evolve")] private ScreenGodAltarResultEvolvePanel evolve = null!;
    [Part("NewItemFeedback")] private SceneObject mGOContinuePanel = null!;
    [Part("TextFeedback")] private TextView mGOTextFeedback = null!;
    [Part("CreatureName")] private TextView creatureName = null!;
    [Part("ButtonContinue")] private PushButton mGOContinueButton = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    private IScreenGodAltarResultPanel? mGOPanel;
    private eScreenState mScreenState;
    private eAction mMode = eAction.E_NONE;
    private string mCreatureId = "";
    private bool mSuccess;

    private bool HasNewShape => mMode == eAction.E_EVOLVE || mSuccess;

    public override Action? BackCallback => __click;
    public override bool IsFullyLoaded => !mGOPanel.Exists() || mGOPanel.Done;

    public override void configure(string parameters)
    {
        var fields = parameters.Split(';')[0].Split(',');
        _ = Enum.TryParse(fields[0], out mMode);
        var id = mCreatureId = fields.ElementAtOrDefault(1) ?? "";
        mSuccess = mMode == eAction.E_EVOLVE_REROLL && fields.ElementAtOrDefault(2) == bool.TrueString;
        mGOPanel = mMode switch
        {
            eAction.E_RANK_UP => rankUp,
            eAction.E_SKILL_UP => skillUp,
            eAction.E_HEROIC => heroic,
            eAction.E_EVOLVE or eAction.E_EVOLVE_REROLL => evolve,
            _ => null,
        };
        foreach (var panel in new IScreenGodAltarResultPanel[] { rankUp, skillUp, heroic, evolve }) panel.Owner.SetActive(panel == mGOPanel);
        foreach (var part in new[] { mGOContinuePanel, mGOContinueButton.Owner }) UIUtils.setGOVisible(part, false);
        if (mMode == eAction.E_SKILL_UP)
            skillUp.setSacrifiedCreaturesSku(parameters.Split(';').ElementAtOrDefault(1)?.Split(',', StringSplitOptions.RemoveEmptyEntries) ?? []);
        if (mGOPanel.Exists()) mGOPanel.config(id, mMode == eAction.E_EVOLVE ? fields.ElementAtOrDefault(2) ?? "" : id, mMode);
        if (mMode == eAction.E_EVOLVE_REROLL && !mSuccess) evolve.setRerollReward();
    }

    public override void translate()
    {
        if (mGOPanel.Exists()) mGOPanel.translate();
        UIUtils.setText(mGOTextFeedback,
            TranslationsManager.Instance.get(mMode != eAction.E_EVOLVE_REROLL ? "TID_COMPLETED"
                : mSuccess ? "TID_REROLL_RESULT_OTHER" : "TID_REROLL_RESULT_SAME"));
        UIUtils.setText(creatureName, TranslationsManager.Instance.get(CreatureManager.Instance.get(mCreatureId)?.NameTID ?? ""));
    }

    public override void update()
    {
        if (mScreenState != eScreenState.E_IDLE || !IsFullyLoaded) return;
        mScreenState = eScreenState.E_CONTINUE;
        UIUtils.uiTrigger("Completed", mGOContinuePanel);
        foreach (var part in new[] { mGOContinuePanel, mGOContinueButton.Owner }) UIUtils.setGOVisible(part, true);
        if (HasNewShape) GameAudioManager.SharedInstance.PlayUISound(Welcome);
        if (mMode != eAction.E_EVOLVE_REROLL || mSuccess) Run(Celebrate(mGOPanel.Exists() ? mGOPanel.UntilGlory : 0));
    }

    protected override bool GetSoundsToLoad(List<string> sounds)
    {
        if (HasNewShape) sounds.Add(Welcome);
        return true;
    }

    private IEnumerator<Wait?> Celebrate(float delay)
    {
        yield return Wait.Seconds(delay);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", particles, "ui_confetti");
    }

    [Tap("ButtonContinue")]
    private void __click()
    {
        ScreenGodAltar.ReloadOpen();
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR, close);
    }
}

/// <summary>One kind of result.</summary>
public abstract class IScreenGodAltarResultPanel : Component
{
    [Part("CreatureAnchor")] private SceneObject creatureAnchor = null!;
    [Part("RankAnchor")] private SceneObject rankAnchor = null!;

    protected CreatureHolder? mGOCreatureHolder { get; private set; }

    /// <summary>Everything has been shown.</summary>
    public virtual bool Done => true;
    public virtual string Parameters => "";

    /// <summary>Seconds after that until the new star has landed.</summary>
    public float UntilGlory { get; protected set; }

    /// <param name="newSku">What the creature has become, if that is the result.</param>
    public abstract void config(string sku, string newSku, eAction action);
    public virtual void translate() { }

    protected void ShowCreature(CreatureData creature, string sku, string animation)
    {
        mGOCreatureHolder = CreatureHolder.In(creatureAnchor);
        mGOCreatureHolder.unSetUp(false);
        mGOCreatureHolder.setUp(CreatureHolder.eMode.E_CHARACTER_MANAGEMENT_SCREEN, sku, null, false, "CharacterViewer", creature);
        if (animation.Length > 0) mGOCreatureHolder.playAnimation(animation);
    }

    protected NewRank ShowRank(CreatureData creature) => NewRank.LoadAndConfigure(NewRank.eMode.E_AS_LAYOUT, rankAnchor, creature, centred: true, scale: 1.5f);
}

/// <summary>By how much a creature has become better at something.</summary>
public sealed class GrownStat : Component
{
    [Part("StatIcon")] private ImageView icon = null!;
    [Part("StatIncrement")] private TextView increment = null!;
    [Part("StatName")] private TextView statName = null!;

    public void show(StatsManager.UIData? stat, double growth)
    {
        Owner.SetActive(stat is not null && growth > 0);
        if (stat is null) return;
        icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + stat.Icon);
        UIUtils.setText(increment, HeroicAmount.Write(stat, growth));
        UIUtils.setText(statName, TranslationsManager.Instance.get(stat.TID));
    }
}

/// <summary>One more star.</summary>
public sealed class ScreenGodAltarResultRankUpPanel : IScreenGodAltarResultPanel
{
    [Part("PanelR")] private SceneObject panel = null!;
    [Part("Room")] private TextView room = null!;
    [Part("Growth")] private GrownStat growth = null!;

    private string mSku = "";

    public override string Parameters => mSku;

    public override void config(string sku, string newSku, eAction action)
    {
        if (CreatureManager.Instance.get(mSku = sku) is not { } creature) return;
        ShowCreature(creature, sku, "ACTION_RANK_UP");
        UntilGlory = ShowRank(creature).animate(heroic: false);
        // From the infinite stars on no level is lost, and none is left to come.
        panel.SetActive(creature.IsNormalRanked);
        UIUtils.setText(room, TranslationsManager.Instance.get("TID_ALTAR_UP_TO_LEVEL", creature.MaxLevel.ToString(CultureInfo.InvariantCulture)));
        var before = creature.clone();
        before.Rank--;
        growth.show(creature.IsNormalRanked ? null : StatsManager.Instance.getCreatureStatByName("attack"),
            creature.getStat(CreatureData.eStatType.attack, avoidHeroic: true) - before.getStat(CreatureData.eStatType.attack, avoidHeroic: true));
        ManagerChat.getThis().SendChatBroadcast_RankupTo5Stars(sku);
    }
}

/// <summary>One more heroic star.</summary>
public sealed class ScreenGodAltarResultHeroicPanel : IScreenGodAltarResultPanel
{
    [Part("PanelR")] private GrownStat growth = null!;

    private string mSku = "";

    public override string Parameters => mSku;

    public override void config(string sku, string newSku, eAction action)
    {
        if (CreatureManager.Instance.get(mSku = sku) is not { } creature) return;
        ShowCreature(creature, sku, "ACTION_RANK_UP");
        UntilGlory = ShowRank(creature).animate(heroic: true);
        var stars = HeroicStarsManager.Instance;
        growth.show(StatsManager.Instance.getRuneStatByName(creature.HeroicStat), stars.getAccumulatedStatForLevelAndStat(creature)
            - (creature.HeroicRank > 1 ? stars.getAccumulatedStatForLevelAndStat(creature, creature.HeroicRank - 1, creature.HeroicStat) : 0));
    }
}

/// <summary>Another shape comes out of a flash.</summary>
public sealed class ScreenGodAltarResultEvolvePanel : IScreenGodAltarResultPanel
{
    public enum eState { E_WAITING, E_FLASHING, E_UNFLASHING, E_FINISHING }

    private const float BeforeFlash = 1.2f, FlashTime = 0.3f;

    [Part("Flash")] private SceneObject mGOFlash = null!;
    [Part("PanelL")] private SceneObject spellPanel = null!;
    [Part("SkillUpgradedAnchor")] private ListCreatureSpell mGOSpellAnchor = null!;
    [Part("SpellName")] private TextView mGOName = null!;
    [Part("SpellDetail")] private TextView mGODescription = null!;
    [Part("PanelR")] private GrownStat growth = null!;
    [Part("LootLayout")] private SceneObject mGOLootLayout = null!;

    private readonly VisualFXManager mFXs = new();
    private CreatureData? newCreatureData;
    private string mNewSku = "";
    private float waited;
    private Routine? preloading;
    private eState mState = eState.E_FINISHING;

    /// <summary>What the new shape can do better.</summary>
    private SceneObject[] Gains => [spellPanel, growth.Owner];

    public override bool Done => mState == eState.E_FINISHING;
    public override string Parameters => newCreatureData?.ID ?? "";

    /// <summary>The player's creature has changed already; here it is seen how.</summary>
    public override void config(string sku, string newSku, eAction action)
    {
        spellPanel.SetActive(false);
        growth.Owner.SetActive(false);
        if (CreatureManager.Instance.Obtained.getById(sku) is not { } creature) return;
        (newCreatureData, mNewSku, mState) = (creature, newSku, eState.E_WAITING);
        var before = action == eAction.E_EVOLVE ? Before(creature) : null;
        ShowCreature(before ?? creature, sku, "ACTION_EVOLUTION");
        if (before is not null) ManagerChat.getThis().SendChatBroadcast_MaxEvolution(newSku);
        ShowRank(creature);
        if (before is not null) preloading = Run(mGOCreatureHolder!.preload(newSku));
        if (before is not { EvolutionSkus.Count: 1 }) ShowSpell(before ?? creature, creature);
        if (before is { EvolveStat.Length: > 0, EvolveTID.Length: > 0 }) ShowStat(before, creature);
        // What is gained stays hidden until its turn.
        foreach (var panel in Gains) UIUtils.setAlpha(panel, 0);
    }

    /// <summary>The price of another try was not quite in vain.</summary>
    public void setRerollReward()
    {
        if (newCreatureData is { } creature)
            RewardsParser.getRewards(CurrenciesManager.Instance.getRerollCompensation(creature.Element), new RewardsParser.Option_All())
                .addLoot(mGOLootLayout, RewardsParser.eUIType.E_INLINE);
    }

    protected override void OnFrame()
    {
        mFXs.update();
        if (Done || mFXs.Updating) return;
        switch (mState)
        {
            // Both shapes must be there: one that comes late would stand beside the other.
            case eState.E_WAITING when (waited += World.Current.Clock.RealDelta) >= BeforeFlash && preloading?.IsDone != false
                && mGOCreatureHolder!.IsFullyLoaded:
                Flash(0, 1);
                mState = eState.E_FLASHING;
                break;
            case eState.E_FLASHING:
                Flash(1, 0);
                mGOCreatureHolder!.replace(mNewSku);
                mState = eState.E_UNFLASHING;
                break;
            case eState.E_UNFLASHING:
                foreach (var panel in Gains) mFXs.addAlpha(panel, FlashTime, 0, IEaseFunction.eType.E_LINEAL, false, false, 0, 1);
                mState = eState.E_FINISHING;
                break;
        }
    }

    /// <summary>The shape before this one, as far grown as the creature is.</summary>
    private static CreatureData? Before(CreatureData creature)
    {
        if (CreatureManager.Instance.cloneFromBase(CreatureManager.Instance.getParent(creature.Sku, false)) is not { } before) return null;
        before.setLevelAndRank(creature);
        return before;
    }

    private void Flash(float from, float to) => mFXs.addAlpha(mGOFlash, FlashTime, 0, IEaseFunction.eType.E_LINEAL, false, false, from, to);

    private void ShowSpell(CreatureData before, CreatureData creature)
    {
        if (SpellManager.Instance.getSpellText(creature, 0) is not { } text) return;
        spellPanel.SetActive(true);
        mGOSpellAnchor.configure(creature, 0);
        if (SpellManager.Instance.getCreatureSpellClonedConfigured(before, 0) is { } spell)
            TooltipManager.Instance.AddCreatureSpell(spell, mGOSpellAnchor.Owner, mGOSpellAnchor.Owner);
        UIUtils.setText(mGOName, TranslationsManager.Instance.get(text.TitleTID));
        UIUtils.setText(mGODescription, text.Text);
    }

    private void ShowStat(CreatureData before, CreatureData creature)
    {
        var stat = CreatureData.strToStatType(before.EvolveStat.TrimEnd('%'));
        growth.show(StatsManager.Instance.getCreatureStatByName(before.EvolveStat),
            creature.getStat(stat, avoidHeroic: true) - before.getStat(stat, avoidHeroic: true));
    }
}
