using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The button of one spell. It sees for itself whether the spell can be cast.</summary>
public sealed class ScreenUISpell : Component, IPointerDown
{
    public enum eType { E_CREATURE, E_AVATAR, E_BOSS }
    public enum eButtonState { E_SELECTED, E_ACTIVE, E_COOLDOWN, E_MUTED, E_SILENCED, E_PASSIVE, E_DEAD }

    public const float AVATAR_PIE_UNIT_ANGLE = 18;

    private const string RESOURCE_SOUND_BOSS = "/click__in", RESOURCE_SOUND_ENABLED = "/click_in", RESOURCE_SOUND_DISABLED = "/click_disabled";
    private const string Pictures = "UI/Assets/InGame/In Game Spell/";

    [Part("Background")] private ImageView mGOBackground = null!;
    [Part("Spell")] private ImageView mGOSpell = null!;
    [Part("Pie")] private PieChart mGOPie = null!;
    [Part("Off")] private SceneObject mGOOff = null!;
    [Part("Active")] private SceneObject mGOActive = null!;
    [Part("Sparks")] private SceneObject? mGOSparks = null;
    [Part("Turns")] private TextView mGOTurns = null!;
    [Part("Name")] private TextView? mGOName = null;
    [Part("PassiveFX")] private ImageView? mGOPassive = null;
    [Part("Muted")] private SceneObject? mGOMuted = null;
    [Part("Silenced")] private SceneObject? mGOSilenced = null;
    [Part("ActiveFeedback")] private SceneObject? mGOActiveFeedback = null;

    private readonly VisualFXManager mFXs = new();
    private Action<ScreenUISpell>? mCallback;
    private eButtonState mButtonState = eButtonState.E_ACTIVE;
    private bool mButtonStateDirty;

    public eType Type { get; private set; }
    public Creature? Owning { get; private set; }
    public Spell? Spell { get; private set; }

    /// <summary>The place of the spell among those of its owner; -1 for the way out of a raid.</summary>
    public int Index { get; private set; } = -1;

    /// <summary>The spell can be chosen.</summary>
    public bool IsEnabled => mButtonState is eButtonState.E_SELECTED or eButtonState.E_ACTIVE;

    public eButtonState ButtonState
    {
        get => mButtonState;
        private set
        {
            mButtonStateDirty |= mButtonState != value;
            mButtonState = value;
        }
    }

    public void Configure(eType type, Action<ScreenUISpell> callback, Creature? owner, Spell spell)
    {
        (Type, mCallback, Owning, Spell, Index) = (type, callback, owner, spell, type == eType.E_AVATAR ? 0 : -1);
        for (var i = 0; owner != null && i < owner.CountSpells; i++)
            if (owner.getSpellAt(i) == spell) Index = i;
        UIUtils.setText(mGOName, TranslationsManager.Instance.get(spell.NameTID));
        Paint();
        __determineState();
        mButtonStateDirty = true;
    }

    public void select(bool selected)
    {
        if (selected) ButtonState = eButtonState.E_SELECTED;
        else __determineState();
    }

    /// <summary>A spell answers as soon as it is touched.</summary>
    public void OnPointerDown(PointerEvent pointer) => Press();
    public void Press() => mCallback?.Invoke(this);

    protected override void OnFrame()
    {
        mFXs.update();
        if (Type == eType.E_AVATAR && ButtonState != eButtonState.E_SELECTED) __determineState();
        if (!mButtonStateDirty) return;
        mButtonStateDirty = false;
        ShowState();
    }

    private void __determineState() => ButtonState = Spell switch
    {
        null => eButtonState.E_DEAD,
        _ when Type == eType.E_AVATAR => Scene.Current?.getAvatarProgress() >= 1 ? eButtonState.E_ACTIVE : eButtonState.E_COOLDOWN,
        _ when Owning == null => eButtonState.E_DEAD,
        _ when Index == 2 && Owning.hasSilence() => eButtonState.E_SILENCED,
        CreaturePassiveSpell => eButtonState.E_PASSIVE,
        _ when Index != 0 && Owning.hasMute() => eButtonState.E_MUTED,
        { RemainingTurns: > 0 } => eButtonState.E_COOLDOWN,
        _ => Owning.IsDead ? eButtonState.E_DEAD : eButtonState.E_ACTIVE
    };

    private void ShowState()
    {
        var state = ButtonState;
        var remaining = state == eButtonState.E_COOLDOWN && Type != eType.E_AVATAR ? Spell!.RemainingTurns : 0;
        mGOPie.Angle = 360 - Angle(state);
        mGOTurns.Text = remaining > 0 ? remaining.ToString(CultureInfo.InvariantCulture) : "";
        UIUtils.setActive(mGOOff, !IsEnabled && state != eButtonState.E_PASSIVE);
        UIUtils.setActive(mGOActive, state == eButtonState.E_SELECTED);
        UIUtils.setActive(mGOSparks, state == eButtonState.E_SELECTED);
        UIUtils.setActive(mGOMuted, state == eButtonState.E_MUTED);
        UIUtils.setActive(mGOSilenced, state == eButtonState.E_SILENCED);
        UIUtils.setActive(mGOActiveFeedback, Type == eType.E_AVATAR && state == eButtonState.E_ACTIVE);
        if (mGOPassive != null)
        {
            mGOPassive.Owner.SetActive(state == eButtonState.E_PASSIVE);
            if (CreatureConfigurationsManager.Instance.getElement(Owning == null ? "" : Owning.Element) is { } kind) mGOPassive.Colour = kind.PassiveSpellColor;
        }
        if (Get<ButtonSound>().Exists(out var sound))
            sound.setSFXByName(Type == eType.E_BOSS ? RESOURCE_SOUND_BOSS
                : state is eButtonState.E_COOLDOWN or eButtonState.E_MUTED or eButtonState.E_SILENCED ? RESOURCE_SOUND_DISABLED
                : RESOURCE_SOUND_ENABLED,
                null);
        mFXs.clear();
        if (state == eButtonState.E_SELECTED)
            mFXs.addRotation(mGOSparks, 8, 0, IEaseFunction.eType.E_LINEAL, true, true, Vector3.Zero, new Vector3(0, 0, -360), false);
    }

    /// <summary>The shade that covers what is still missing.</summary>
    private float Angle(eButtonState state) => state switch
    {
        eButtonState.E_COOLDOWN when Type == eType.E_AVATAR => 360
            - AVATAR_PIE_UNIT_ANGLE * MathF.Floor((Scene.Current?.getAvatarProgress() ?? 0) * 360 / AVATAR_PIE_UNIT_ANGLE),
        eButtonState.E_COOLDOWN => Math.Min(360f, Spell!.RemainingTurns * 360f / Math.Max(Spell.Turns, 1)),
        eButtonState.E_MUTED or eButtonState.E_SILENCED or eButtonState.E_DEAD => 360,
        _ => 0
    };

    private void Paint()
    {
        mGOBackground.Sprite = Type == eType.E_AVATAR ? Load("UI/Art/Frames/Round@plum") : BackgroundOf(Owning);
        mGOSpell.Sprite = Type == eType.E_AVATAR ? Load(AvatarManager.Instance.getIconPath()) : PictureOf(Owning, Spell!);
    }

    /// <summary>The colour of its element, behind the picture of a spell.</summary>
    internal static Sprite? BackgroundOf(Creature? unit) =>
        Load(Pictures + "Backgrounds/"
            + (CreatureConfigurationsManager.Instance.getElement(unit == null ? "" : unit.Element)?.SpellBackground is { Length: > 0 } own
                ? own
                : "spell-bg-disabled"));

    internal static Sprite? PictureOf(Creature? unit, Spell spell) => spell is CreatureSpell { OverrideImagePath: { Length: > 0 } own }
        ? CreaturePictures.OwnSpell(unit == null ? "" : unit.CreatureFileName, own)
        : Load(Pictures + "Icons/" + spell.ImagePath);

    private static Sprite? Load(string path) => World.Current.Assets.Load<Sprite>(path);
}
