using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Creatures.PotionsManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Altar;

/// <summary>A creature drinks tea and grows. Its parameter is the creature's id.</summary>
public sealed class PopupGodAltarLevelUp : IPopup
{
    public enum ePopupState
    {
        E_USER,
        /// <summary>The creature grows before the player's eyes; it has grown already.</summary>
        E_COMPUTER,
    }

    /// <summary>Seconds in which the creature is glad of its highest level, before words follow.</summary>
    private const float Joy = 1.6f;

    private const string RESOURCE_AUDIO_LEVEL_UP = GlobalConstants.MENUS_SFX_FOLDER + "level_up_tick";

    [Part("PotionsL1")] private CheckToggle mGOSmallPotions = null!;
    [Part("PotionsL2")] private CheckToggle mGOMediumPotions = null!;
    [Part("PotionsL3")] private CheckToggle mGOBigPotions = null!;
    [Part("Slider")] private ValueSlider mGOSlider = null!;
    [Part("Data1")] private TextView mGOMinData = null!;
    [Part("Data2")] private TextView mGOMaxData = null!;
    [Part("PotionsAmountText")] private TextView mGOPotionsAmountText = null!;
    [Part("XPObtained")] private TextView mGOXPObtained = null!;
    [Part("LevelsArrow")] private SceneObject mGOLevelsArrow = null!;
    [Part("LevelsAmount")] private TextView mGOLevelsAmount = null!;
    [Part("SCAmount")] private TextView mGOSCAmount = null!;
    [Part("XPTemp")] private TextView mGOXPTemp = null!;
    [Part("XPForeground")] private ImageView mGOXPBar = null!;
    [Part("LevelValue")] private TextView mGOCurrentLevel = null!;
    [Part("ButtonUpgrade")] private PushButton mGOButtonUpgrade = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    private CreatureData? mData, shown;
    private NumericUpdater count = null!;
    private CreatureProgress before;
    private ePopupState mPopupState;
    private eSize mSizeSelected;
    private int mAmountSelected, offered;
    private float glad;

    public override string NavBar => "PopupPointNavigationBar";

    /// <summary>The creature grows beside it.</summary>
    public override float Shade => 0.2f;
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_SOFT];

    private CheckToggle[] Teas => [mGOSmallPotions, mGOMediumPotions, mGOBigPotions];
    private string PotionSku => PotionsManager.Instance.getSkuForSize(mSizeSelected);
    private TPotionUsage? Potion => PotionsManager.Instance.get(PotionSku);
    private float mAmountXP => (Potion?.XP ?? 0) * mAmountSelected;

    public override void configure(string parameters)
    {
        mData = CreatureManager.Instance.Obtained.getById(parameters);
        count = Owner.GetOrAdd<NumericUpdater>();
        foreach (var (size, tea) in Teas.Index())
            tea.Changed += _ =>
            {
                if (mPopupState == ePopupState.E_USER) __selected((eSize)size);
            };
        mGOSlider.WholeNumbers = true;
        mGOSlider.Changed += __sliderChanged;
        if (ScreenGodAltar.Open.Exists(out var altar)) altar.DeedsVisible = false;
        Begin();
    }

    protected override void OnDestroyed()
    {
        if (ScreenGodAltar.Open.Exists(out var altar)) altar.DeedsVisible = true;
    }

    public override void translate() => __sliderChanged(mGOSlider.Value);
    public override void forceClose() => __no();

    public override void update()
    {
        // The way to the shop leads back here.
        if (mPopupState == ePopupState.E_USER && offered != PotionsManager.Instance.CountObtained) Begin();
        if (mPopupState == ePopupState.E_USER || mData is not { } creature || shown is null) return;
        var now = count.Updating
            ? before.Gain(RankManager.Instance.Table, (float)count.Current - before.XP)
            : new CreatureProgress(creature.Rank, creature.Level, creature.XP);
        if (shown.Level < now.Level && ScreenGodAltar.Open.Exists(out var altar)) altar.Hop();
        while (shown.Level < now.Level)
        {
            shown.Level++;
            GameAudioManager.SharedInstance.PlayUISound(RESOURCE_AUDIO_LEVEL_UP);
            UIUtils.uiTrigger("Rise", mGOCurrentLevel.Owner);
        }
        shown.XP = now.XP;
        ShowLevel(shown);
        if (shown.IsMaxLevel)
        {
            if (glad == 0)
            {
                Celebrate();
                // What was promised has come.
                UIUtils.setText(mGOXPObtained, "");
                mGOLevelsArrow.SetActive(false);
                mGOLevelsAmount.Colour = Colour.White;
            }
            glad += World.Current.Clock.RealDelta;
            if (glad > Joy) __onMaxLevel(creature);
        }
        else if (!count.Updating)
        {
            if (shown.Level > before.Level) Celebrate();
            __reload();
        }
    }

    protected override bool GetSoundsToLoad(List<string> sounds)
    {
        sounds.Add(RESOURCE_AUDIO_LEVEL_UP);
        return true;
    }

    private void Celebrate()
    {
        // The level beside the window is the new one, too.
        ScreenGodAltar.ReloadOpen();
        if (ScreenGodAltar.Open.Exists(out var altar)) particles.Node.Position = altar.CreaturePlace;
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", particles, "level_up");
    }

    /// <summary>Offers the tea that is there, beginning with what was poured last.</summary>
    private void Begin()
    {
        mPopupState = ePopupState.E_USER;
        if (mData is not { } creature) return;
        count.configure(creature.XP, 1, UIUtils.eNumberFormatType.E_SEPARATE_NUMBERS, false, "", "");
        ShowLevel(creature);
        ShowTeas();
        __selected(Count(mSizeSelected) > 0 ? mSizeSelected : (eSize)Math.Max(0, Array.FindIndex(Teas, static tea => tea.Interactable)));
    }

    private void ShowTeas()
    {
        offered = PotionsManager.Instance.CountObtained;
        foreach (var (size, tea) in Teas.Index())
        {
            var held = Count((eSize)size);
            UIUtils.setText(tea.Owner.FindBelow("Amount"), AltarNeeds.Write(held));
            tea.Interactable = held > 0;
            UIUtils.setAlpha(tea.Owner, held > 0 ? 1 : 0.45f);
        }
    }

    private void __selected(eSize size)
    {
        mSizeSelected = size;
        for (var i = 0; i < Teas.Length; i++) Teas[i].SetSilently(i == (int)size);
        if (mData is not { } creature || Potion is not { } potion) return;
        // Nobody drinks more than he can use.
        var most = Math.Min(Count(size), Math.Max(1, (int)Math.Ceiling((creature.MaxXPForRank - creature.XP) / potion.XP)));
        var least = Math.Min(1, most);
        (mGOSlider.Smallest, mGOSlider.Largest, mGOSlider.Interactable) = (least, most, most > 1);
        UIUtils.setText(mGOMinData, least.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(mGOMaxData, most.ToString(CultureInfo.InvariantCulture));
        mGOSlider.SetSilently(least);
        __sliderChanged(mGOSlider.Value);
    }

    private void __sliderChanged(float value)
    {
        mAmountSelected = (int)value;
        if (mPopupState != ePopupState.E_USER || mData is not { } creature || Potion is not { } potion) return;
        var texts = TranslationsManager.Instance;
        var preview = creature.clone();
        preview.incXP(mAmountXP);
        UIUtils.setText(mGOPotionsAmountText, mAmountSelected.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(mGOLevelsAmount,
            texts.get("TID_LEVEL", preview.Level.ToString(CultureInfo.InvariantCulture)) + (preview.IsMaxLevel ? $" ({texts.get("TID_MAX")})" : ""));
        // Only a step up is good news.
        mGOLevelsArrow.SetActive(preview.Level > creature.Level);
        mGOLevelsAmount.Colour = mGOLevelsArrow.ActiveSelf ? Theme.Current.ColourOf("leaf") : Colour.White;
        UIUtils.setText(mGOSCAmount, AltarNeeds.Write(potion.SC * mAmountSelected));
        UIUtils.setText(mGOXPObtained, $"+{AltarNeeds.Write(mAmountXP)} {texts.get("TID_XP")}");
        mGOButtonUpgrade.Interactable = creature.CanLevelUp && mAmountSelected > 0;
    }

    [Tap("ButtonUpgrade")]
    private void __levelUp()
    {
        if (mPopupState != ePopupState.E_USER || Potion is not { } potion || mAmountSelected < 1) return;
        new TRewardPack([new TSingleReward_SC(potion.SC * mAmountSelected)])
            .spendWithPopupWhenNotEnough(TrackingStatesManager.eWhere.Level_Up, PotionSku, __levelUpPayed, null, null);
    }

    private void __levelUpPayed()
    {
        if (mData is not { } creature) return;
        (before, shown, mPopupState) = (new(creature.Rank, creature.Level, creature.XP), creature.clone(), ePopupState.E_COMPUTER);
        var xp = mAmountXP;
        ManagerGameFlow.getThis().addActionCreaturePotionConsume(creature.ID, PotionSku, mAmountSelected, null);
        // At once and in one piece, as the server does. The player sees it in steps.
        creature.incXP(xp, static () => { });
        count.setValue(before.XP + xp);
        ShowTeas();
        foreach (var control in Teas.Append<Selectable>(mGOSlider).Append(mGOButtonUpgrade)) control.Interactable = false;
    }

    private void __onMaxLevel(CreatureData creature)
    {
        mPopupState = ePopupState.E_USER;
        var texts = TranslationsManager.Instance;
        var body = texts.get("TID_LEVELUP_MAX_LEVEL_BODY1") + (CreatureData.IsMaxRank ? "" : " " + texts.get("TID_LEVELUP_MAX_LEVEL_BODY2"));
        var notice = PopupManager.Instance.enqueue("MaxLevel", "MaxLevel",
            PopupDialogInformative.Parameters(texts.get("TID_LEVELUP_MAX_LEVEL_TITLE"), body), UIManager.eUILayer.E_NORMAL_UI);
        if (notice.Exists() && notice.Get<ClosingDialog>().Exists(out var dialog)) dialog.CloseCallback = Leave;
        else Leave();
        close();

        static void Leave()
        {
            ScreenGodAltar.ReloadOpen();
            ManagerGameFlow.getThis().changeState(E_GOD_ALTAR);
        }
    }

    private void __reload()
    {
        ScreenGodAltar.ReloadOpen();
        Begin();
        if (PotionsManager.Instance.CountObtained < 1) __no();
    }

    private void ShowLevel(CreatureData creature)
    {
        UIUtils.setText(mGOCurrentLevel, TranslationsManager.Instance.get("TID_LEVEL", creature.Level.ToString(CultureInfo.InvariantCulture)));
        mGOXPBar.FillAmount = creature.MaxXP == 0 ? 1 : creature.XPRelative / creature.MaxXPRelative;
        UIUtils.setText(mGOXPTemp, creature.MaxXP == 0 ? "" : $"{AltarNeeds.Write(creature.XP)} / {AltarNeeds.Write(creature.MaxXP)}");
    }

    private void __no()
    {
        if (mPopupState != ePopupState.E_USER) return;
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR);
        close();
    }

    private static int Count(eSize size) => PotionsManager.Instance.countObtained(PotionsManager.Instance.getSkuForSize(size));
}
