using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Altar;

/// <summary>A reel chooses the spell that gets better. Whoever leads here has taken the money.</summary>
public sealed class ScreenGodAltarResultSkillUpPanel : IScreenGodAltarResultPanel
{
    public enum eState { E_JACKPOT, E_RESULT }

    private const string JackpotDone = GlobalConstants.MENUS_SFX_FOLDER + "jackpot_done";

    [Part("JackpotAnchor")] private SceneObject mGOJackpotAnchor = null!;
    [Part("SkillUpgraded")] private ScreenGodAltarResultSkillUpResultPanel mGOSkillUpgradedPanel = null!;

    private Jackpot? mGOJackpot;
    private JackpotFilterCreaturesSpellList spells = null!;
    private IReadOnlyList<string> mSacrifiedCreaturesSkus = [];
    private string mCreatureSku = "";
    private eState mState = eState.E_RESULT;

    public override bool Done => mState == eState.E_RESULT;
    public override string Parameters => mCreatureSku;

    public void setSacrifiedCreaturesSku(IReadOnlyList<string> ids) => mSacrifiedCreaturesSkus = ids;

    public override void config(string sku, string newSku, ScreenGodAltar.eAction action)
    {
        mGOSkillUpgradedPanel.Owner.SetActive(false);
        if (CreatureManager.Instance.Obtained.getById(mCreatureSku = sku) is not { } creature) return;
        ShowCreature(creature, sku, "");
        ShowRank(creature);
        mGOJackpot = mGOJackpotAnchor.Node.Make<Jackpot>("UI/Prefabs/Screens & Popups/Jackpot");
        mGOJackpot.configure(spells = new JackpotFilterCreaturesSpellList(sku));
        mState = eState.E_JACKPOT;
    }

    public override void translate() => mGOSkillUpgradedPanel.translate();

    protected override void OnFrame()
    {
        if (Done || !mGOJackpot.Exists() || !mGOJackpot.Done) return;
        mState = eState.E_RESULT;
        mGOJackpotAnchor.SetActive(false);
        if (!mGOJackpot.Reward.Exists(out var chosen) || CreatureManager.Instance.Obtained.getById(mCreatureSku) is not { } creature) return;
        var index = spells.SpellOf(chosen);
        ManagerGameFlow.getThis().addActionSkillup(mSacrifiedCreaturesSkus, mCreatureSku,
            creature.getSpellAt(index)!.Sku, () => AltarNeeds.PayLesson(creature, mSacrifiedCreaturesSkus));
        mGOCreatureHolder!.playAnimation("ACTION_LEVEL_UP");
        mGOSkillUpgradedPanel.Owner.SetActive(true);
        mGOSkillUpgradedPanel.configure(creature, index);
        GameAudioManager.SharedInstance.PlayUISound(JackpotDone);
    }
}

/// <summary>The spell, its new level and what that brings.</summary>
public sealed class ScreenGodAltarResultSkillUpResultPanel : Component
{
    [Part("Spell")] private ListCreatureSpell icon = null!;
    [Part("SpellName")] private TextView mGOSpellName = null!;
    [Part("SpellLevelAquired")] private TextView mGOSpellLevelAquired = null!;
    [Part("SpellDetailAquired")] private TextView mGOSpellDetailAquired = null!;

    private CreatureData.TCreatureSpell? mSpell;

    public void configure(CreatureData creature, int index)
    {
        mSpell = creature.getSpellAt(index);
        icon.configure(creature, index);
        translate();
    }

    public void translate()
    {
        if (mSpell is not { } spell) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGOSpellName, texts.get(spell.NameTID));
        UIUtils.setText(mGOSpellLevelAquired, texts.get("TID_LEVEL", spell.Level.ToString(CultureInfo.InvariantCulture)));
        if (SpellManager.Instance.getCreatureSpell(spell.Sku)?.SpellSkillUps.ElementAtOrDefault(spell.Level - 1) is { } step)
            UIUtils.setText(mGOSpellDetailAquired,
                texts.get(step.TID) + " "
                    + UIUtils.withSuffix(ScreenGodAltarLevelDescriptionText.Write(ScreenGodAltarLevelDescriptionText.AmountOf(step)), step.Suffix));
    }
}
