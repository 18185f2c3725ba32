using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Collection.PopupCharacterDetail.eCharacterDetailType;

namespace Stonewake.Game.Collection;

/// <summary>All about any creature. Its parameters are the creature, what it is to the player, the state to go back to and maybe a raid, with ";" between them.
/// An enemy is its sku, its level and maybe its rank, with "," between them.</summary>
public sealed class PopupCharacterDetail : IPopup
{
    public enum eCharacterDetailType { OWN, OWN_RAIDS, ENEMY, ENEMY_PVP, BOSS, OWN_SKIN }

    private const float Weak = 0.3f;

    [Part("Card")] private SceneObject mListCreatureCircularCardAnchor = null!;
    [Part("CreatureBasicInfo")] private CreatureBasicInfo mGOBasicInfo = null!;
    [Part("LifeBar")] private SceneObject mGOLifebarParent = null!;
    [Part("Life")] private ImageView mGOProgressBarForegroundActive = null!;
    [Part("Percentage")] private TextView mGOPercentage = null!;
    [Part("Aura")] private SceneObject mGOAura = null!;
    [Part("AuraAnchor")] private SceneObject auraPlace = null!;
    [Part("AuraText")] private TextView auraText = null!;
    [Part("TooltipAnchor")] private SceneObject mGOAuraAnchor = null!;
    [Part("Spells")] private SceneObject mGOSpells = null!;
    [Part("Glyphs")] private ScreenCharacterRunesRightPanel mGOGlyphs = null!;
    [Part("Resistances")] private CreatureResistances mGOResistancesPanel = null!;
    [Part("Tags")] private CreatureTags mGOTagsPanel = null!;
    [Part("ButtonGlyphs")] private SceneObject mGOButtonGlyphs = null!;
    [Part("ButtonResistances")] private SceneObject mGOButtonResistancesEnemy = null!;

    private ManagerGameFlow.eGameState mPrevState;
    private CreatureData? mCreatureData;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(';');
        var kind = Enum.TryParse<eCharacterDetailType>(parts.ElementAtOrDefault(1), out var known) ? known : OWN;
        mPrevState = Enum.TryParse<ManagerGameFlow.eGameState>(parts.ElementAtOrDefault(2), out var state) ? state : ManagerGameFlow.getThis().CurrentState;
        mCreatureData = Find(parts[0], kind);
        var isOwn = kind is OWN or OWN_RAIDS or OWN_SKIN;
        mGOButtonGlyphs.SetActive(kind is OWN or OWN_RAIDS);
        mGOLifebarParent.SetActive(kind == OWN_RAIDS);
        var life = mCreatureData is { } fighter && RaidsManager.Instance.getRaidInstanceByRaidId(parts.ElementAtOrDefault(3) ?? "") is { } raid
            ? raid.getLife(fighter)
            : 1;
        setBar(life);
        mGOButtonResistancesEnemy.SetActive(false);
        if (mCreatureData is not { } creature) return;
        var card = mListCreatureCircularCardAnchor.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template);
        card.setUp(parts[0], CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, creature);
        if (kind == OWN_RAIDS && life <= 0) card.State = EScrollListElementState.E_DISABLED;
        mGOBasicInfo.setUp(creature, isOwn && CreatureManager.Instance.isObtained(creature.ID));
        mGOTagsPanel.configure(creature.Sku);
        mGOGlyphs.configure(null);
        if (isOwn) mGOGlyphs.setCreatureSku(parts[0]);
        else if (kind != ENEMY_PVP) FillCreatureResistances(creature);
    }

    public override void translate()
    {
        if (mCreatureData is not { } creature) return;
        mGOBasicInfo.translate();
        mGOSpells.Node.DestroyChildren();
        for (var i = 0; i < creature.CountSpells; i++)
        {
            if (SpellManager.Instance.getSpellText(creature, i) is not { } text) continue;
            var row = mGOSpells.Node.Make<ListCreatureSpell>("UI/Popups/PopupCharacterDetail Items/DetailSpell");
            row.configure(creature, i);
            UIUtils.setText(row.Owner.FindBelow("Description"), text.Text);
        }
        var aura = SpellManager.Instance.getCreatureAuraClonedConfigured(creature);
        mGOAura.SetActive(aura is not null);
        if (aura is null) return;
        UIUtils.createAuraIcon(auraPlace, creature, mGOAuraAnchor, avoidDisabled: false, null);
        UIUtils.setText(auraText, TranslationsManager.Instance.AuraUdatedTIDValue(aura));
    }

    /// <summary>Whoever knows what the enemy of a level withstands tells it here.</summary>
    public void FillCreatureResistances(CreatureData creature)
    {
        mGOButtonResistancesEnemy.SetActive(creature.HasAnyResistanceOrImmunityOrDamageVariation());
        mGOResistancesPanel.configure(creature);
    }

    /// <summary>What a raid has left of the creature's life, 0 to 1.</summary>
    public void setBar(float share)
    {
        mGOProgressBarForegroundActive.FillAmount = share;
        mGOProgressBarForegroundActive.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/BarFill@" + (share > Weak ? "leaf" : "ember"));
        mGOPercentage.Text = TranslationsManager.Instance.get("TID_PERCENTAGE", MathF.Round(share * 100).ToString(CultureInfo.InvariantCulture));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, close);

    private static CreatureData? Find(string text, eCharacterDetailType kind)
    {
        if (kind == ENEMY_PVP) return PVPManager.Instance.EnemyInfo?.Enemies.GetValueOrDefault(text);
        if (kind is not (ENEMY or BOSS)) return CreatureManager.Instance.get(text);
        var parts = text.Split(',');
        if (CreatureManager.Instance.cloneFromBase(parts[0]) is not { } enemy) return null;
        if (int.TryParse(parts.ElementAtOrDefault(1), CultureInfo.InvariantCulture, out var level)) enemy.Level = level;
        if (int.TryParse(parts.ElementAtOrDefault(2), CultureInfo.InvariantCulture, out var rank)) enemy.Rank = rank;
        return enemy;
    }
}

/// <summary>The page with what a creature withstands. A list only fills itself where it can be seen.</summary>
public sealed class CreatureResistances : Component
{
    private CreatureData? mCreature;
    private UIScrollList? mList;

    public void configure(CreatureData creature)
    {
        mCreature = creature;
        if (IsRunning) Fill();
    }

    protected override void OnEnabled() => Fill();

    private void Fill()
    {
        mList?.clean();
        mList = mCreature is { } creature
            ? new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, true, false,
                false, "", "TraitBox", scrollBar: true, UIScrollListFilterClass.idBossResistances(creature))
            : null;
    }
}

public static class CreatureTraits
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>What a creature withstands.</summary>
        public static UIScrollListFilterClass idBossResistances(CreatureData creature) => new(new UIScrollListFilterTypeBossResistances(creature));
    }
}

public sealed class UIScrollListFilterTypeBossResistances(CreatureData creature) : IUIScrollListFilterType
{
    private const string Row = "UI/Prefabs/Lists/ListBoss";

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var (texts, icons) = (TranslationsManager.Instance, InGameIconsManager.Instance);
        var groups = creature.GetResistancesListByPercentage().Select(group => (Words: texts.get("TID_RESISTANCE_TO", Percent(group.Key)), Effects: group.Value))
            .Concat(creature.GetDamageVariationsByPercentage().Select(group => (Words: texts.get("TID_PROTECTION_TO", Percent(group.Key - 1)), Effects: group.Value)))
            .Append((Words: texts.get("TID_IMMUNE_TO"), Effects: creature.GetPassiveImmunities()))
            .Where(static group => group.Effects.Count > 0);
        foreach (var (number, (words, effects)) in groups.Index())
        {
            if (number > 0) box.add(box.Content.Make(Row + "Separator"));
            var header = box.Content.Make<ScrollBoxDivider>(Row + "Resistance");
            UIUtils.setText(header.Owner, words);
            box.add(header.Owner);
            box.addDivider(header);
            // Those without a picture come first.
            foreach (var (place, effect) in effects.OrderBy(effect => icons.getBySpell(effect) is not null).Index())
            {
                var pill = box.Content.Make<ListIconBGText>(Row + "ResistanceType");
                pill.SetData(icons.getBySpell(effect)?.Icon, texts.get(icons.getTitleTid(effect)), place % 2 == 0, ListIconBGText.eMode.E_INGREDIENT);
                box.add(pill.Owner);
            }
            yield return null;
        }
    }

    private static string Percent(float share) => (share > 0 ? "+" : "") + MathF.Round(share * 100).ToString(CultureInfo.InvariantCulture);
}
