using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Runes;

/// <summary>Raises one rune. Its parameter is the rune's id.</summary>
public sealed class PopupRunePowerup : IPopup
{
    [Part("PowerupComponent")] private PopupRunePowerupPowerupComponent mGOPowerUpComponent = null!;
    [Part("ButtonClose")] private PushButton mGOClose = null!;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_SOFT, INavBar.eItem.E_CURRENCY_AMBER];

    public override void configure(string parameters)
    {
        if (RuneManager.Instance.Obtained.ContainsKey(parameters)) mGOPowerUpComponent.configure(parameters);
        else forceClose();
    }

    public override void translate() => mGOPowerUpComponent.translate();
    public override void update() => mGOClose.Interactable = mGOPowerUpComponent.isLevelingIdle;

    public override void forceClose()
    {
        if (mGOPowerUpComponent.isLevelingIdle) ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES, __closePopupDone);
    }

    private void __closePopupDone()
    {
        close();
        if (mGOPowerUpComponent.MustUpdateScreenRunes && ScreenCharacterRunes.Open.Exists(out var screen)) screen.reloadFromPowerup();
    }
}

/// <summary>One try after the other, until the rune has the level that the player wants or he says stop.</summary>
public sealed class PopupRunePowerupPowerupComponent : Component
{
    private const string RESOURCE_AUDIO_POWER_UP_SUCCESS = GlobalConstants.MENUS_SFX_FOLDER + "rune_powerup_success",
        RESOURCE_AUDIO_POWER_UP_FAIL = GlobalConstants.MENUS_SFX_FOLDER + "rune_powerup_fail";
    private const int StatsEvery = 3;
    private const float ChargeTime = 0.55f, SuccessTime = 0.9f, FailureTime = 0.75f;

    [Part("Rune")] private SceneObject picture = null!;
    [Part("RuneName")] private TextView runeName = null!;
    [Part("RuneRarity")] private TextView mGORarity = null!;
    [Part("RuneRank")] private SceneObject rank = null!;
    [Part("RuneLevel")] private TextView level = null!;
    [Part("MiniArrow")] private SceneObject arrow = null!;
    [Part("RuneLevelUpgrade")] private TextView nextLevel = null!;
    [Part("RuneStatMain")] private SceneObject mainStat = null!;
    [Part("MainArrow")] private SceneObject mainArrow = null!;
    [Part("NewSubstat")] private TextView newStat = null!;
    [Part("Lightnings")] private SceneObject rays = null!;
    [Part("Sparks")] private SceneObject sparks = null!;
    [Part("Burst")] private UIFXSpriteAnimation burst = null!;
    [Part("FeedbackPositive")] private SceneObject worked = null!;
    [Part("FeedbackNegative")] private SceneObject failed = null!;
    [Part("AnchorLoader")] private SceneObject mAnchorLoader = null!;
    [Part("UpgradeToLevelPanel")] private SceneObject mUpgradeToLevelPanel = null!;
    [Part("UpgradeToLeftArrow")] private PushButton mUpgradeToLeftArrowButton = null!;
    [Part("UpgradeToRightArrow")] private PushButton mUpgradeToRightArrowButton = null!;
    [Part("UpgradeToText")] private TextView mUpgradeToText = null!;
    [Part("SkipAnimations")] private CheckToggle mSkipAnimationsToggle = null!;
    [Part("NextUpgradePrice")] private SceneObject price = null!;
    [Part("Chance")] private TextView chance = null!;
    [Part("PriceAmount")] private TextView priceAmount = null!;
    [Part("IconNext")] private SceneObject priceIcon = null!;
    [Part("ButtonPowerup")] private SceneObject mGOLevelUpButton = null!;
    [Part("ButtonStop")] private SceneObject mGOStop = null!;
    [Part("MaxLevel")] private SceneObject maxLevel = null!;
    [Part("FXRays")] private SceneObject maxRays = null!;
    [Part("FXGlow")] private SceneObject maxGlow = null!;

    private readonly VisualFXManager moves = new();
    private TRewardPack mAmountSpent = new();
    private string mRuneSku = "", mLastSubstatUpgraded = "";
    private int mUpgradeToLevel = -1;
    private bool mStopUgradingFlag;

    public bool isLevelingIdle { get; private set; } = true;

    /// <summary>The rune is no longer what its screen shows.</summary>
    public bool MustUpdateScreenRunes { get; private set; }

    private static RuneManager Runes => RuneManager.Instance;
    private TRune? Rune => Runes.Obtained.GetValueOrDefault(mRuneSku);
    private bool NeedsToRepeat => !mStopUgradingFlag && Rune?.Level < mUpgradeToLevel;

    public void configure(string runeId)
    {
        mRuneSku = runeId;
        mSkipAnimationsToggle.SetSilently(PersistenceManager.Instance.SkipRuneUpgradeAnimations);
        mSkipAnimationsToggle.Changed += static skips => PersistenceManager.Instance.SkipRuneUpgradeAnimations = skips;
        Show();
    }

    public void translate()
    {
        if (Rune is not { } rune) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(runeName, texts.get(Runes.getType(rune.TypeSku)?.Name + "_MAYUS"));
        UIUtils.setText(mGORarity, texts.get(Runes.getRarity(rune.RaritySku)?.Name ?? ""));
        var (stat, now, then) = (rune.MainStatName, rune.getMainStatValue(rune.MainStatName),
            Runes.getMainStatValue(rune.MainStatName, rune.RaritySku, rune.Level + 1));
        var isExact = !RuneStat.IsWhole(stat, now) || !RuneStat.IsWhole(stat, then);
        RuneStat.configAsMainStat(mainStat, rune);
        UIUtils.setText(mainStat.FindBelow("Value"), RuneStat.Text(stat, now, isExact));
        UIUtils.setText(mainStat.FindBelow("ValueUpgrade"), Price is null ? "" : RuneStat.Text(stat, then, isExact).TrimStart('+'));
        UIUtils.setText(chance,
            Price is null ? "" : texts.get("TID_GLYPH_RAISE_CHANCE", texts.get("TID_SOULSTONE_DROP_RATE", Text(Runes.getRuneLevelUpSuccessAtLevel(rune)))));
        var stats = rune.getSecondaryStats();
        for (var i = 0; Owner.FindBelow("RuneStatSecondary" + (i + 1), inactive: true).Exists(out var row); i++)
        {
            row.SetActive(i < stats.Count);
            if (i >= stats.Count) continue;
            var (rolled, rolls) = stats[i];
            RuneStat.configAsSecondaryStat(row, rune, i);
            UIUtils.setText(row.FindBelow("SubstatUpgrade"), rolls > 1 ? $"({Text(rolls)})" : "");
            if (rolled == mLastSubstatUpgraded)
                UIUtils.setText(row.FindBelow("Value"), $"<color=leaf>{RuneStat.Text(rolled, rune.getSecStatValue(rolled))}</color>");
        }
        newStat.Owner.SetActive(Price is not null && rune.Level % StatsEvery == 0);
        UIUtils.setText(newStat, texts.get("TID_GLYPH_NEW_POWER", Text(rune.Level + 1)));
    }

    protected override void OnFrame() => moves.update();

    /// <summary>What the next try costs; none if there is no level left.</summary>
    private TRewardPack? Price =>
        Rune is { } rune && Runes.getRuneUpgradeAtLevelAndRarity(rune.Level, rune.RaritySku) is { } step ? RewardsParser.getRewards(step.Price) : null;

    private void Show()
    {
        if (Rune is not { } rune) return;
        var cost = Price?.getRewardAt(0);
        rune.buildIcon(picture);
        foreach (var (index, star) in rank.Node.Children.Index())
        {
            var comes = index == rune.Rank && rune.Level % StatsEvery == 0 && cost is not null;
            var full = star.Owner.FindBelow("Full")!;
            full.SetActive(index < rune.Rank || comes);
            full.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + (comes ? "star-green-full" : "rank-star-big"));
        }
        level.Text = RunePicture.Write(rune.Level);
        nextLevel.Text = RunePicture.Write(rune.Level + 1, rune.Level);
        arrow.SetActive(cost is not null);
        mainArrow.SetActive(cost is not null);
        nextLevel.Owner.SetActive(cost is not null);
        price.SetActive(cost is not null);
        if (cost is not null)
        {
            priceAmount.Text = UIUtils.formatWhole(cost.Amount);
            cost.loadIconInGO(priceIcon);
        }
        foreach (var part in new[] { maxLevel, maxRays, maxGlow }) part.SetActive(cost is null);
        ShowButtons();
        translate();
    }

    private void ShowButtons()
    {
        var (canRise, repeats) = (Price is not null, !isLevelingIdle && NeedsToRepeat);
        mGOLevelUpButton.SetActive(canRise && !repeats);
        UIUtils.setUsable(mGOLevelUpButton.Get<PushButton>(), isLevelingIdle);
        mGOStop.SetActive(repeats);
        UIUtils.setGOVisible(mUpgradeToLevelPanel, canRise);
        mSkipAnimationsToggle.Interactable = isLevelingIdle;
        if (isLevelingIdle && mUpgradeToLevel <= Rune?.Level) mUpgradeToLevel = -1;
        mUpgradeToText.Text = mUpgradeToLevel < 0 ? "-" : RunePicture.Write(mUpgradeToLevel);
        Enable(mUpgradeToLeftArrowButton, isLevelingIdle && mUpgradeToLevel > 0);
        Enable(mUpgradeToRightArrowButton, isLevelingIdle && Rune is { } rune && Math.Max(mUpgradeToLevel, rune.Level) < Runes.maxLevel(rune.RaritySku));

        // A disabled button is light grey, which alone would invite the tap.
        static void Enable(PushButton button, bool usable)
        {
            button.Interactable = usable;
            UIUtils.setAlpha(button.Owner, usable ? 1 : 0.35f);
        }
    }

    [Tap("UpgradeToLeftArrow")]
    private void __OnUpgradeToLevelPressedPrevious()
    {
        mUpgradeToLevel--;
        ShowButtons();
    }

    [Tap("UpgradeToRightArrow")]
    private void __OnUpgradeToLevelPressedNext()
    {
        mUpgradeToLevel = Math.Max(mUpgradeToLevel, Rune?.Level ?? 0) + 1;
        ShowButtons();
    }

    [Tap("ButtonPowerup")]
    private void __OnLevelUpPressed()
    {
        if (!isLevelingIdle || Price is not { } cost) return;
        (mAmountSpent, mStopUgradingFlag) = (new TRewardPack(), false);
        cost.spendWithPopupWhenNotEnough(TrackingStatesManager.eWhere.Rune_Upgrade, Rune!.Sku, () => Run(__levelUp(cost)), null, null);
    }

    [Tap("ButtonStop")] private void __stop() => mStopUgradingFlag = true;

    /// <param name="paid">For the first try.</param>
    private IEnumerator<Wait?> __levelUp(TRewardPack paid)
    {
        isLevelingIdle = false;
        var hasEnough = true;
        while (hasEnough)
        {
            mAmountSpent.join(paid.getCloned());
            TrackingStatesManager.Instance.TrackStwkAction(mRuneSku, TrackingStatesManager.eRuneAction.Upgrade);
            var (before, success, stat, answered) = (Rune!.clone(), false, "", false);
            ManagerGameFlow.getThis().addActionRuneUpgradeSingle(mRuneSku, (works, name, _) => (success, stat) = (works, name), () => answered = true);
            ShowButtons();
            if (stat.Length > 0 && !answered)
            {
                UIUtils.showNotBlockingLoader(mAnchorLoader);
                yield return Wait.Until(() => answered);
                foreach (var loader in mAnchorLoader.Node.Children.ToArray()) loader.Owner.Destroy();
            }
            Charge();
            GameAudioManager.SharedInstance.PlayUISound(success ? RESOURCE_AUDIO_POWER_UP_SUCCESS : RESOURCE_AUDIO_POWER_UP_FAIL);
            yield return Wait.Seconds(ChargeTime);
            rays.SetActive(false);
            if (success)
            {
                (MustUpdateScreenRunes, mLastSubstatUpgraded) = (true, stat);
                Show();
                if (stat.Length > 0) Rise(stat, Rune!.getSecStatValue(stat) - before.getSecStatValue(stat));
                if (Price is null) ManagerChat.getThis().SendChatBroadcast_GlyphMaxLevel();
            }
            Tell(success);
            yield return Wait.Seconds(success ? SuccessTime : FailureTime);
            sparks.SetActive(false);
            if (!NeedsToRepeat || Price is not { } next) break;
            paid = next;
            hasEnough = paid.spend(TrackingStatesManager.eWhere.Rune_Upgrade, Rune!.Sku);
        }
        isLevelingIdle = true;
        if (mUpgradeToLevel >= 0) __ShowSpentCurrencies();
        if (!hasEnough) UIUtils.showFeedbackText("TID_GLYPH_MULTIPLE_POWERUP_NOT_RESOURCES");
        Show();
    }

    /// <summary>What a stat has gained rises beside its value.</summary>
    private void Rise(string stat, float gain)
    {
        var place = Rune!.getSecondaryStats().TakeWhile(other => other.Key != stat).Count() + 1;
        if (!Owner.FindBelow("RuneStatSecondary" + place).Exists(out var row)) return;
        if (!row.FindBelow("ValueUpgradeAnimation", inactive: true).Exists(out var rising)) return;
        UIUtils.setText(rising, RuneStat.Text(stat, gain));
        rising.SetActive(true);
        rising.Get<UIFXMoveFromTo>()!.execute("");
        rising.Get<UIFXDisappearFade>()!.execute();
    }

    private void Charge()
    {
        if (mSkipAnimationsToggle.IsOn) return;
        rays.SetActive(true);
        moves.clear();
        moves.addAlpha(rays, ChargeTime, 0, IEaseFunction.eType.E_LINEAL, false, false, 0, 1);
        moves.addScale(picture, ChargeTime, 0, IEaseFunction.eType.E_LINEAL, false, false, Vector3.One, new Vector3(0.86f));
    }

    private void Tell(bool success)
    {
        moves.clear();
        sparks.SetActive(success);
        if (success && !mSkipAnimationsToggle.IsOn) burst.execute("worked");
        moves.addScale(picture, 0.3f, 0, IEaseFunction.eType.E_BACK_OUT, false, false, new Vector3(success ? 1.3f : 0.86f), Vector3.One);
        var words = success ? worked : failed;
        moves.addAlpha(words, 0.25f, success ? 0.6f : 0.45f, IEaseFunction.eType.E_LINEAL, false, false, 1, 0);
        moves.addScale(words, 0.25f, 0, IEaseFunction.eType.E_BACK_OUT, false, false, new Vector3(0.5f), Vector3.One);
        UIUtils.setAlpha(words, 1);
    }

    private void __ShowSpentCurrencies()
    {
        if (!PopupManager.Instance.exists("RunePowerupInfo")) PopupManager.Instance.open<PopupRunePowerupInfo>().SetRewards(mAmountSpent);
    }
}

/// <summary>What several tries have cost together.</summary>
public sealed class PopupRunePowerupInfo : IPopup
{
    [Part("Spent")] private RewardPanel spent = null!;

    public void SetRewards(TRewardPack rewards)
    {
        rewards.joinRewards();
        spent.show(rewards);
    }

    [Tap("ButtonOk")] private void __back() => close();
}
