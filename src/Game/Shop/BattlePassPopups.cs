using Stonewake.Engine.Ui;
using Stonewake.Rules.Shops;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Shop;

/// <summary>Takes everything that waits on the season's steps at once.</summary>
public sealed class PopupBattlePassClaimAllComponent : Component
{
    private const float closeSeconds = 2;

    private IPopupRewards mPopupRewardsRef = null!;

    public void configure()
    {
        mPopupRewardsRef = Owner.Get<IPopupRewards>()!;
        mPopupRewardsRef.mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, true, true,
            false, "", "Loot", UIScrollListFilterClass.idSellCreaturesLoot(mPopupRewardsRef.RunesTooltipAnchor));
        mPopupRewardsRef.SetCollectAction(__collect);
        mPopupRewardsRef.SetCloseAction(__close);
        mPopupRewardsRef.SetCloseButtonVisibility(true);
    }

    private void __collect()
    {
        BattlePassManager.Instance.ClaimRewards(static () =>
        {
            if (ScreenBattlePass.Open.Exists(out var screen)) screen.RefreshData();
        });
        UIUtils.setUsable(mPopupRewardsRef.ButtonCollect, false);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mPopupRewardsRef.ParticlesAnchor.Exists(out var anchor) ? anchor : Owner, "ui_godrays");
        Run(WaitAndClose(ManagerGameFlow.getThis().sTempRewardPack!));
    }

    private IEnumerator<Wait?> WaitAndClose(TRewardPack rewards)
    {
        yield return Wait.Seconds(closeSeconds);
        var greeting = ItemTierRewards.Greet(rewards);
        while (greeting.MoveNext()) yield return greeting.Current;
        __close();
    }

    private void __close()
    {
        mPopupRewardsRef.close();
        if (ScreenBattlePass.Open.Exists(out var screen)) screen.ActiveParticles();
    }
}

/// <summary>The sash, and the sash with a bow.</summary>
public sealed class PopupBattlePassPurchase : IPopup
{
    public const string NAME = "BattlePassPurchase";

    [Part("ButtonPurchaseFree")] private SceneObject mButtonPurchaseFree = null!;
    [Part("ButtonPurchasePremium")] private SceneObject mButtonPurchasePremium = null!;
    [Part("TiersText")] private TextView mTiersTexts = null!;
    [Part("WithBow")] private SceneObject withBow = null!;
    [Part("PlayMoney")] private SceneObject playMoney = null!;

    /// <summary>What the bow adds.</summary>
    internal static string BowText => TranslationsManager.Instance.get("TID_BATTLE_PASS_DESCRIPTION2", UIUtils.formatWhole(
        RewardsParser.maxAmountByRewardType(ShopManager.Instance.get(Sashes.Premium)?.Rewards ?? "", TSingleReward.eRewardType.battleToken)));

    /// <summary>Its stamps are worth nothing to who has walked all steps.</summary>
    public override void configure(string parameters) => withBow.SetActive(BattlePassManager.Instance.CurrentTier() < BattlePassManager.Instance.TierCount());

    public override void translate()
    {
        UIUtils.setText(mTiersTexts, BowText);
        playMoney.SetActive(ShopManager.Instance.get(Sashes.Regular) is { IsPlayMoney: true });
        foreach (var (button, sku) in new[] { (mButtonPurchaseFree, Sashes.Regular), (mButtonPurchasePremium, Sashes.Premium) })
            if (ShopManager.Instance.get(sku) is { } sash) PopupShopPurchaseDetail.ShowPrice(button, sash);
    }

    public override void forceClose()
    {
        if (ScreenBattlePass.Open.Exists(out var screen)) screen.ActiveParticles();
        __close();
    }

    /// <summary>The player wears it now.</summary>
    public void OnPurchase()
    {
        if (ScreenBattlePass.Open.Exists(out var screen)) screen.RefreshData();
        __close();
        PopupManager.Instance.open<PopupBattlePassCongratulations>();
    }

    [Tap("ButtonPurchaseFree")] private void __buyFree() => BattlePassManager.Instance.Purchase(false);
    [Tap("ButtonPurchasePremium")] private void __buyPremium() => BattlePassManager.Instance.Purchase(true);

    private void __close() => ManagerGameFlow.getThis().changeState(E_BATTLE_PASS, close);
}

/// <summary>Goes with the next tap.</summary>
public sealed class PopupBattlePassCongratulations : IPopup
{
    [Part("TextPurchasedOption")] private TextView mTextPurchasedOption = null!;
    [Part("TextSeason")] private TextView mTextSeason = null!;
    [Part("Bow")] private SceneObject bow = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesHolder = null!;

    private static bool HasBow => BattlePassManager.Instance.SubscriptionType() == Sashes.TypeOf(Sashes.Premium);

    public override void configure(string parameters)
    {
        bow.SetActive(HasBow);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", mGOParticlesHolder, "ui_confetti");
    }

    public override void translate()
    {
        UIUtils.setText(mTextPurchasedOption, TranslationsManager.Instance.get(HasBow ? "TID_BATTLE_PASS_PREMIUM_TITLE" : "TID_BATTLE_PASS_NORMAL_TITLE"));
        UIUtils.setText(mTextSeason, TranslationsManager.Instance.get("TID_BATTLE_PASS_SEASON", BattlePassManager.Instance.CurrentSeasonName()));
    }

    public override void update()
    {
        if (Loaded && UIUtils.hasPressed()) forceClose();
    }

    public override void forceClose()
    {
        if (ScreenBattlePass.Open.Exists(out var screen)) screen.ActiveParticles();
        close();
    }
}

/// <summary>How the season works.</summary>
public sealed class PopupBattlePassInfo : IPopup
{
    [Tap("ButtonOk")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_BATTLE_PASS, close);
}
