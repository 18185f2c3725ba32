using Stonewake.Engine.Ui;

namespace Stonewake.Game.Altar;

/// <summary>Whom the auras of a team reach. Parameters: the team's ids with "," between them, ";", who comes first, ";" and the place to go back to.</summary>
public sealed class PopupHeroicAffectations : IPopup
{
    private UIScrollList mScrollList = null!;
    private ManagerGameFlow.eGameState mPrevState;

    public override void configure(string parameters)
    {
        var fields = parameters.Split(';');
        _ = Enum.TryParse(fields.ElementAtOrDefault(2), out mPrevState);
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false, canPick: false, "", "LBox",
            UIScrollListFilterClass.idAffectations(fields.ElementAtOrDefault(1) ?? "", fields[0].Split(',', StringSplitOptions.RemoveEmptyEntries)));
    }

    public override void translate() => mScrollList.translate();

    public override void forceClose()
    {
        ManagerGameFlow.getThis().changeState(mPrevState);
        close();
    }
}

/// <summary>A creature, its aura, and those whom it reaches.</summary>
public sealed class ListHeroicAffectations : IScrollBoxItem
{
    [Part("CreatureAnchor")] private SceneObject creatureAnchor = null!;
    [Part("AuraAnchor")] private SceneObject auraAnchor = null!;
    [Part("InfoText")] private TextView info = null!;
    [Part("EmptyState")] private SceneObject emptyState = null!;
    [Part("ActiveFX")] private SceneObject mGlow = null!;

    /// <param name="glow">The one that the player asked about.</param>
    public void configure(string creatureId, IReadOnlyList<string> teamSkus, bool glow)
    {
        mGlow.SetActive(glow);
        emptyState.SetActive(false);
        if (CreatureManager.Instance.get(creatureId) is not { } creature) return;
        AltarCards.Make(creatureAnchor, creatureId, CreatureStats.eMode.E_CLASS_LEVEL);
        UIUtils.createAuraIcon(auraAnchor, creature, null, avoidDisabled: true, null);
        if (SpellManager.Instance.getCreatureAuraClonedConfigured(creature) is { } aura)
            UIUtils.setText(info, TranslationsManager.Instance.AuraUdatedTIDValue(aura));
        var list = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, multiple: false, center: true,
            canPick: false, "", "CBox", UIScrollListFilterClass.idAffectedByAura(creatureId, teamSkus));
        list.setCallbackLoaded(() => emptyState.SetActive(list.Count == 0));
    }
}

/// <summary>An aura with its steps: those that it has, and those that come with further heroic stars.</summary>
public sealed class AuraTextIconsBigTooltip : TitleTextTooltip
{
    [Part("BuildAuraProgression")] private SceneObject mGOLevelsBox = null!;

    public override void setAura(Aura aura)
    {
        mGOLevelsBox.Node.DestroyChildren();
        foreach (var (index, step) in aura.SortedSkillUps.Index())
            mGOLevelsBox.Node.Make<ScreenGodAltarLevelDescriptionText>("UI/Prefabs/Lists/itemHeroicAuraLevelDescription").configure(
                (index + 2).CompareTo(aura.Level) switch
                {
                    < 0 => ScreenGodAltarLevelDescriptionText.eStatus.E_DONE,
                    0 => ScreenGodAltarLevelDescriptionText.eStatus.E_CURRENT,
                    _ => ScreenGodAltarLevelDescriptionText.eStatus.E_NEXT,
                }, step);
    }
}
