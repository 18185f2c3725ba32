using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Scenes.Scene;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The spells that the player can choose, and the one that is chosen.</summary>
public sealed partial class ScreenUI
{
    public enum eAction { E_CREATURE_SPELL, E_AVATAR_SPELL }

    private const string SpellButton = "UI/Prefabs/Lists/ListBattleCreatureSpell";

    [Part("Creature")] private ActingCreature? mGOCreature = null;
    [Part("CreatureSpell1")] private SceneObject? spellAnchor1 = null;
    [Part("CreatureSpell2")] private SceneObject? spellAnchor2 = null;
    [Part("CreatureSpell3")] private SceneObject? spellAnchor3 = null;
    [Part("CreatureSpellEscape")] private SceneObject? mGOCreatureSpellEscapeAnchor = null;
    [Part("AvatarSpellAnchor")] private SceneObject? mGOAvatarSpellAnchor = null;

    [Part("InGameTooltip")] private InGameTooltip? mGOTooltip = null;

    private readonly ScreenUISpell?[] creatureSpells = new ScreenUISpell?[3];
    private ScreenUISpell? mGOCreatureSpellEscape, mGOAvatarSpell;
    private Creature? mCurrentCharacter;

    public eSelectedSpell Selected { get => GameScene.Selected; set => GameScene.Selected = value; }
    public bool AvatarEnabled => GameScene.IsAvatarSpellSelected;

    public bool isCreatureSpellEnabled(int index) => index is >= 0 and < 3 && creatureSpells[index] is var button && button != null && button.IsEnabled;

    public void configureSpells(Creature unit, Avatar? avatar)
    {
        mCurrentCharacter = unit;
        if (mGOCreature != null) mGOCreature.setUp(unit);
        SceneObject?[] anchors = [spellAnchor1, spellAnchor2, spellAnchor3];
        for (var i = 0; i < 3; i++)
        {
            Spell? spell = unit.getActiveSpellAt(i);
            if (spell is null && i == 2) spell = unit.getPassiveSpellAt(0);
            else if (spell is { CountIngredients: 0 }) spell = null;
            Configure(ref creatureSpells[i], anchors[i], ScreenUISpell.eType.E_CREATURE, unit, spell);
        }
        Configure(ref mGOCreatureSpellEscape, mGOCreatureSpellEscapeAnchor, ScreenUISpell.eType.E_CREATURE, unit, GameScene.IsRaids ? unit.getActiveSpellEscape() : null);
        Configure(ref mGOAvatarSpell, mGOAvatarSpellAnchor, ScreenUISpell.eType.E_AVATAR, null, avatar == null ? null : avatar.getSpellAt(0));
        enableSelected();
    }

    /// <summary>The AI, or the tutorial, has chosen.</summary>
    public void OnSpellSelected() => enableSelected();

    public void unselect()
    {
        Selected = eSelectedSpell.E_NONE;
        enableSelected();
        HideTooltips();
    }

    public void configureBossSpells(Creature boss, List<Creature> minions) { }
    public void configureBossSpellsAnchors(SceneObject bar) { }

    private void enableSelected()
    {
        for (var i = 0; i < 3; i++)
            if (creatureSpells[i] is var button && button != null) button.select(!AvatarEnabled && (int)Selected == i);
        if (mGOCreatureSpellEscape != null) mGOCreatureSpellEscape.select(!AvatarEnabled && Selected == eSelectedSpell.E_SPELL_ESCAPE);
        if (mGOAvatarSpell != null) mGOAvatarSpell.select(AvatarEnabled);
        GameScene.hideCounters();
        if (!AvatarEnabled && mCurrentCharacter != null) mCurrentCharacter.configSpellCounterArrows(Selected);
    }

    private void Tapped(ScreenUISpell button)
    {
        ShowTooltip(button);
        if (!button.IsEnabled || !GameScene.IsAllysTurn) return;
        GameScene.IsAvatarSpellSelected = button.Type == ScreenUISpell.eType.E_AVATAR;
        Selected = button == mGOCreatureSpellEscape ? eSelectedSpell.E_SPELL_ESCAPE : (eSelectedSpell)button.Index;
        enableSelected();
    }

    /// <summary>A place without a spell stays empty.</summary>
    private void Configure(ref ScreenUISpell? button, SceneObject? anchor, ScreenUISpell.eType type, Creature? owner, Spell? spell)
    {
        if (anchor == null) return;
        anchor.SetActive(spell is not null);
        if (spell is null) return;
        if (button == null && World.Current.Assets.Load<ObjectTemplate>(SpellButton).Exists(out var template)) button = template.Create(anchor.Node).Get<ScreenUISpell>();
        if (button != null) button.Configure(type, Tapped, owner, spell);
    }

    private void ShowTooltip(ScreenUISpell button)
    {
        if (mGOTooltip != null && button.Spell is { } spell) mGOTooltip.configure(spell, button.ButtonState is ScreenUISpell.eButtonState.E_MUTED or ScreenUISpell.eButtonState.E_SILENCED);
    }

    private void HideTooltips()
    {
        if (mGOTooltip != null) mGOTooltip.destroy();
    }
}

/// <summary>Who it is whose turn it is.</summary>
public sealed class ActingCreature : Component
{
    [Part("Card")] private ListCreatureCircularCard? card = null;
    [Part("Life")] private ImageView? life = null;
    [Part("LifeText")] private TextView? lifeText = null;
    [Part("Attack")] private TextView? attack = null;
    [Part("Defence")] private TextView? defence = null;
    [Part("Swiftness")] private TextView? swiftness = null;

    public void setUp(Creature unit)
    {
        if (card != null) card.setUp(unit.CreatureSku, CreatureStats.eMode.E_NONE, unit.Data);
        if (life != null) life.FillAmount = unit.TotalLife > 0 ? unit.Life / unit.TotalLife : 0;
        Write(lifeText, unit.Life, unit.TotalLife);
        Write(attack, unit.getStat(CreatureData.eStatType.attack, null));
        Write(defence, unit.getTotalDefense());
        Write(swiftness, unit.getTotalSpeed());
    }

    private static void Write(TextView? label, params ReadOnlySpan<float> numbers)
    {
        if (label == null) return;
        var text = UIUtils.formatNumber(MathF.Ceiling(numbers[0]), UIUtils.eNumberFormatType.E_SEPARATE_NUMBERS, false, 0);
        label.Text = numbers.Length == 1 ? text : text + " / " + UIUtils.formatNumber(MathF.Ceiling(numbers[1]), UIUtils.eNumberFormatType.E_SEPARATE_NUMBERS, false, 0);
    }
}
