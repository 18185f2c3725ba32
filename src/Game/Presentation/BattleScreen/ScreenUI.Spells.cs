using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Scenes.Scene;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The spells that the player can choose, and the one that is chosen.</summary>
public sealed partial class ScreenUI
{
    private const string SpellButton = "UI/Prefabs/Lists/ListBattleCreatureSpell", BossSpellButton = "UI/Prefabs/Lists/ListBattleBossSpell";

    [Part("Creature")] private ActingCreature mGOCreature = null!;
    [Part("CreatureSpell1")] private SceneObject spellAnchor1 = null!;
    [Part("CreatureSpell2")] private SceneObject spellAnchor2 = null!;
    [Part("CreatureSpell3")] private SceneObject spellAnchor3 = null!;
    [Part("CreatureSpellEscape")] private SceneObject mGOCreatureSpellEscapeAnchor = null!;
    [Part("AvatarSpellAnchor")] private SceneObject mGOAvatarSpellAnchor = null!;

    [Part("CreatureSpellAura")] private PushButton mGOAura = null!;
    [Part("AurasMuted")] private SceneObject aurasMuted = null!;
    [Part("Hint")] private TextView hint = null!;
    [Part("InGameTooltip")] private InGameTooltip mGOTooltip = null!;
    [Part("BossTooltip")] private InGameTooltip mGOBossTooltip = null!;

    private readonly VisualFXManager hintFXs = new();
    private readonly ScreenUISpell?[] creatureSpells = new ScreenUISpell?[3];
    private ScreenUISpell? mGOCreatureSpellEscape, mGOAvatarSpell;
    private SceneObject[] bossSpells = [], minionSpells = [];
    private Creature? mCurrentCharacter;

    public eSelectedSpell Selected { get => GameScene.Selected; set => GameScene.Selected = value; }
    public bool AvatarEnabled => GameScene.IsAvatarSpellSelected;

    public bool isCreatureSpellEnabled(int index) =>
        index is >= 0 and < 3 && creatureSpells[index] is var button && button != null && button.Owner.ActiveInTree && button.IsEnabled;

    public void configureSpells(Creature unit, Avatar? avatar)
    {
        mCurrentCharacter = unit;
        mGOCreature.setUp(unit);
        SceneObject[] anchors = [spellAnchor1, spellAnchor2, spellAnchor3];
        for (var i = 0; i < 3; i++)
        {
            Spell? spell = unit.getActiveSpellAt(i);
            if (spell is null && i == 2) spell = unit.getPassiveSpellAt(0);
            else if (spell is { CountIngredients: 0 }) spell = null;
            Configure(ref creatureSpells[i], anchors[i], ScreenUISpell.eType.E_CREATURE, unit, spell);
        }
        Configure(ref mGOCreatureSpellEscape, mGOCreatureSpellEscapeAnchor,
            ScreenUISpell.eType.E_CREATURE, unit, GameScene.IsRaids ? unit.getActiveSpellEscape() : null);
        Configure(ref mGOAvatarSpell, mGOAvatarSpellAnchor, ScreenUISpell.eType.E_AVATAR, null, avatar == null ? null : avatar.getSpellAt(0));
        mGOAura.Owner.SetActive(GameScene.AnyAuras);
        SetAuraMuted(SceneAurasManager.Instance.MutedAlliesAuras);
        enableSelected();
    }

    public void SetAuraMuted(bool muted) => aurasMuted.SetActive(muted);

    /// <summary>The AI, or the tutorial, has chosen.</summary>
    public void OnSpellSelected() => enableSelected();

    public void unselect()
    {
        Selected = eSelectedSpell.E_NONE;
        enableSelected();
        HideTooltips();
    }

    /// <summary>The bar of a boss shows in dungeons and raids what the boss and those with it can do.</summary>
    public void configureBossSpellsAnchors(SceneObject bar)
    {
        bossSpells = PlacesOf(bar, "SpellBoss", GameScene.Mode.ShownSpells.Boss);
        minionSpells = PlacesOf(bar, "SpellMinion", GameScene.Mode.ShownSpells.Others);
    }

    public void configureBossSpells(Creature boss, List<Creature> minions)
    {
        for (var i = 0; i < bossSpells.Length; i++) Tell(bossSpells[i], boss, boss.getSpellAt(i));
        for (var i = 0; i < minionSpells.Length; i++)
            Tell(minionSpells[i], i < minions.Count ? minions[i] : null, i < minions.Count ? minions[i].getActiveSpellAt(0) : null);
    }

    private void enableSelected()
    {
        for (var i = 0; i < 3; i++)
            if (creatureSpells[i] is var button && button != null) button.select(!AvatarEnabled && (int)Selected == i);
        if (mGOCreatureSpellEscape != null) mGOCreatureSpellEscape.select(!AvatarEnabled && Selected == eSelectedSpell.E_SPELL_ESCAPE);
        if (mGOAvatarSpell != null) mGOAvatarSpell.select(AvatarEnabled);
        ShowHint();
        GameScene.hideCounters();
        if (!AvatarEnabled && mCurrentCharacter != null) mCurrentCharacter.configSpellCounterArrows(Selected);
    }

    /// <summary>Tells what is left to do: whom the spell is for.</summary>
    private void ShowHint()
    {
        var isEscape = !AvatarEnabled && Selected == eSelectedSpell.E_SPELL_ESCAPE;
        Spell? spell = AvatarEnabled || mCurrentCharacter == null ? null
            : isEscape ? mCurrentCharacter.getActiveSpellEscape()
            : mCurrentCharacter.getActiveSpellAt((int)Selected);
        hint.Owner.SetActive(spell is not null);
        if (spell is null) return;
        var tid = isEscape ? "TID_BATTLE_TAP_SELF" : spell.targetsOpponent() ? "TID_BATTLE_TAP_ENEMY"
            : spell.SpellIngredients is [{ Target: ISpellIngredient.TIngredient.eTarget.E_SELF }, ..] ? "TID_BATTLE_TAP_SELF"
            : "TID_BATTLE_TAP_FRIEND";
        hint.Text = TranslationsManager.Instance.get(tid, [TranslationsManager.Instance.get(spell.NameTID)]);
    }

    private void StressHint()
    {
        hintFXs.clear();
        hintFXs.addScale(hint.Owner, 0.3f, 0, IEaseFunction.eType.E_BACK_OUT, false, false, new Vector3(1.3f), Vector3.One);
    }

    private void Tapped(ScreenUISpell button)
    {
        ShowTooltip(button);
        if (!button.IsEnabled || !GameScene.IsAllysTurn) return;
        if (button.Type == ScreenUISpell.eType.E_AVATAR) GameScene.setToAvatarSpell();
        else GameScene.resetToCreatureSpell(button == mGOCreatureSpellEscape ? eSelectedSpell.E_SPELL_ESCAPE : (eSelectedSpell)button.Index);
        enableSelected();
    }

    /// <summary>A place without a spell stays empty.</summary>
    private void Configure(ref ScreenUISpell? button, SceneObject anchor, ScreenUISpell.eType type, Creature? owner, Spell? spell)
    {
        anchor.SetActive(spell is not null);
        if (spell is null) return;
        if (button == null) button = anchor.Node.Make<ScreenUISpell>(SpellButton);
        button.Configure(type, Tapped, owner, spell);
    }

    /// <summary>What the auras of the team do to the creature whose turn it is.</summary>
    private void __auraTapped() => ManagerGameFlow.getThis().changeState(
        ManagerGameFlow.eGameState.E_HEROIC_AFFECTATIONS, null, string.Join(',', GameScene.SelectedAllies),
        mCurrentCharacter == null ? "" : mCurrentCharacter.CreatureId);

    private static SceneObject[] PlacesOf(SceneObject bar, string name, int count) =>
        [.. Enumerable.Range(1, count).Select(number => bar.FindBelow(FormattableString.Invariant($"{name}{number}"))).OfType<SceneObject>()];

    private void Tell(SceneObject place, Creature? owner, Spell? spell)
    {
        place.SetActive(spell is { CountIngredients: > 0 });
        if (spell is null || !place.ActiveSelf) return;
        if (!place.GetBelow<ScreenUISpell>().Exists(out var button)) button = place.Node.Make<ScreenUISpell>(BossSpellButton);
        button.Configure(ScreenUISpell.eType.E_BOSS, TappedBoss, owner, spell);
    }

    private void TappedBoss(ScreenUISpell button)
    {
        if (button.Spell is { } spell) mGOBossTooltip.configure(spell, isOnlyTold: true);
    }

    private void ShowTooltip(ScreenUISpell button)
    {
        if (button.Spell is { } spell)
            mGOTooltip.configure(spell, button.ButtonState is ScreenUISpell.eButtonState.E_MUTED or ScreenUISpell.eButtonState.E_SILENCED);
    }

    private void HideTooltips()
    {
        mGOTooltip.destroy();
        mGOBossTooltip.destroy();
    }
}
