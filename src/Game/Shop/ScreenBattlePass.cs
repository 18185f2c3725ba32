using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Shop;

/// <summary>The season's steps with their two rows of prizes, who waits at the end, and the way to the sash.</summary>
public sealed class ScreenBattlePass : IScreen
{
    public const string NAME = "BattlePass";

    [Part("CreatureAnchor")] private TextureView creaturePicture = null!;
    [Part("CreatureName")] private TextView creatureName = null!;
    [Part("RankAnchor")] private SceneObject rank = null!;
    [Part("TextSeasonInfo")] private TextView mTextSeasonInfo = null!;
    [Part("TextSeasonTimer")] private Countdown mTextSeasonTimer = null!;
    [Part("TextNextReward")] private TextView mTextNextReward = null!;
    [Part("TextCurrentTier")] private TextView mTextCurrentTier = null!;
    [Part("TextNextTier")] private TextView mTextNextTier = null!;
    [Part("ProgressBarFill")] private ImageView mImageProgressBarFill = null!;
    [Part("PremiumImage")] private ImageView mGOPremiumImage = null!;
    [Part("PremiumLockImage")] private SceneObject mGOPremiumLockImage = null!;
    [Part("PanelTitle")] private TextView panelTitle = null!;
    [Part("PanelText")] private TextView panelText = null!;
    [Part("Bullets")] private SceneObject bullets = null!;
    [Part("PremiumPanel")] private SceneObject panel = null!;
    [Part("ButtonRightPanelBuy")] private SceneObject mButtonRightPanelBuy = null!;
    [Part("ButtonRightPanelClaimAll")] private SceneObject mButtonRightPanelClaimAll = null!;
    [Part("ParticlesHolder")] private SceneObject mParticlesHolder = null!;

    /// <summary>What can lie over the season's steps and has no sense without them.</summary>
    private static readonly string[] Popups = ["BattlePassInfo", "BattlePassPurchase", "BattlePassCongratulations", "SellCreaturesReward"];

    private UIScrollList mSLBattlePassTiers = null!;
    private CreatureData? featured;
    private string season = "";
    private float mSlidersTimeElapsed;
    private int slide;

    /// <summary>Seconds for which the player reads one thing about the sash.</summary>
    [TemplateField] public float mSlidersChangeTime { get; set; } = 5;

    public override string GetName() => NAME;
    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => __back;
    public override Action? HomeCallback => __back;

    private static BattlePassManager Season => BattlePassManager.Instance;

    /// <summary>The open one.</summary>
    public static ScreenBattlePass? Open => ScreenManager.Instance.get<ScreenBattlePass>(NAME);

    protected override bool StepsWhen(bool covered) => true;

    public override void configure(string parameters)
    {
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        season = Season.CurrentSeasonSku();
        featured = Season.GetTierRewards(Season.TierCount() - 1, true)?.Rewards.OfType<TSingleReward_Creature>().FirstOrDefault() is { } last
            ? CreatureManager.Instance.getCloned(last.Sku)
            : null;
        if (featured is not null)
        {
            creaturePicture.Texture = featured.PortraitTexture;
            NewRank.LoadAndConfigure(NewRank.eMode.E_AS_LAYOUT, rank, featured, false, 1);
        }
        mTextSeasonTimer.follow(static () => Season.GetSeasonRemainingTime());
        mSLBattlePassTiers = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false, false, false, UIScrollListFilterClass.idBattlePassTiers());
        mSLBattlePassTiers.setCallbackLoaded(() =>
        {
            if (mSLBattlePassTiers.getHolderAt(Math.Max(0, Season.FistTierToClaim() - 1)).Exists(out var first)) mSLBattlePassTiers.Box!.showElement(first);
        });
        panel.Add<SwipeArea>().Swiped += way => Turn(-(int)way.X);
        Season.PersistSeason();
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIEdgeSparklesGoldenPremium", mParticlesHolder, "ui_sparkles");
    }

    public override void translate()
    {
        __setTitleTID("TID_BATTLE_PASS_TITLE");
        if (featured is not null) UIUtils.setText(creatureName, TranslationsManager.Instance.get(featured.NameTID));
        mSLBattlePassTiers.translate();
        RefreshData();
    }

    /// <summary>Nobody stays in a season that is over. The shop and creatures that introduce themselves lead back here first.</summary>
    public override void update()
    {
        if (!Season.IsPremiumUnlocked() && (mSlidersTimeElapsed += World.Current.Clock.GameDelta) > mSlidersChangeTime)
        {
            mSlidersTimeElapsed %= mSlidersChangeTime;
            slide++;
            ShowSlide();
        }
        if (season == Season.CurrentSeasonSku() && Season.IsSeasonActive() || !ManagerGameFlow.getThis().CanChangeState) return;
        if (ManagerGameFlow.getThis().CurrentState is not (E_BATTLE_PASS or E_BATTLE_PASS_INFO or E_BATTLE_PASS_PURCHASE)) return;
        foreach (var popup in Popups) Steps.Close(popup);
        if (ManagerGameFlow.getThis().CurrentState != E_BATTLE_PASS) ManagerGameFlow.getThis().changeState(E_BATTLE_PASS);
        __over();
    }

    /// <summary>Stamps, prizes or the sash have changed.</summary>
    public void RefreshData()
    {
        if (!Season.IsSeasonActive()) return;
        RefreshPremiumImage();
        UIUtils.setText(mTextSeasonInfo, TranslationsManager.Instance.get("TID_BATTLE_PASS_SEASON", Season.CurrentSeasonName()));
        var (count, now, stamps) = (Season.TierCount(), Season.CurrentTier(), (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_BATTLE_TOKEN));
        var next = Season.RequiredCurrencyForTier(Math.Min(now, count - 1));
        var before = now == 0 ? 0 : Season.RequiredCurrencyForTier(now - 1);
        UIUtils.setText(mTextNextReward, $"{UIUtils.formatWhole(stamps)} / {UIUtils.formatWhole(next)}");
        // The bar leads from one step to the next.
        UIUtils.setText(mTextCurrentTier, UIUtils.formatWhole(now));
        UIUtils.setText(mTextNextTier, now == count ? "" : UIUtils.formatWhole(now + 1));
        mImageProgressBarFill.FillAmount = now == count || next == before ? 1 : (float)(stamps - before) / (next - before);
        var wears = Season.IsPremiumUnlocked();
        ShowSlide();
        mButtonRightPanelBuy.SetActive(!wears);
        mButtonRightPanelClaimAll.SetActive(wears);
        UIUtils.setButtonEnabled(mButtonRightPanelClaimAll, Season.CountUncollectedRewardsAvailable() > 0);
        for (var i = 0; i < mSLBattlePassTiers.Count; i++) mSLBattlePassTiers.getAt(i)!.Get<ItemTier>()!.configureClaimButton();
    }

    /// <summary>The sash, with or without its bow; a lock before who wears none.</summary>
    public void RefreshPremiumImage()
    {
        mGOPremiumImage.Owner.SetActive(Season.IsPremiumUnlocked());
        mGOPremiumLockImage.SetActive(!Season.IsPremiumUnlocked());
        mGOPremiumImage.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/BattlePassPremium" + (Season.SubscriptionType() == "premium" ? "Full" : ""));
    }

    /// <summary>One after the other what speaks for the sash; to who wears it, that he does.</summary>
    private void ShowSlide()
    {
        var texts = TranslationsManager.Instance;
        var slides = new List<(string Title, string Text)>();
        if (Season.IsPremiumUnlocked()) slides.Add((texts.get("TID_BATTLE_PASS_WORN"), texts.get("TID_BATTLE_PASS_WORN_DESC")));
        else
        {
            slides.Add((texts.get("TID_BATTLE_PASS_OFFER"), texts.get("TID_BATTLE_PASS_OFFER_DESC", Season.TierCount().ToString(CultureInfo.InvariantCulture))));
            if (featured is not null) slides.Add((texts.get("TID_BATTLE_PASS_WAITS", texts.get(featured.NameTID)), texts.get(featured.NameTID + "_LORE")));
            if (Season.CurrentTier() < Season.TierCount())
                slides.Add((texts.get("TID_BATTLE_PASS_PREMIUM_TITLE"), PopupBattlePassPurchase.BowText));
        }
        var shown = slide % slides.Count;
        UIUtils.setText(panelTitle, slides[shown].Title);
        UIUtils.setText(panelText, slides[shown].Text);
        for (var i = 0; i < bullets.Node.Children.Count; i++)
        {
            var bullet = bullets.Node.Children[i].Owner;
            bullet.SetActive(slides.Count > 1 && i < slides.Count);
            bullet.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/" + (i == shown ? "Round@gold" : "Round@night"));
        }
    }

    /// <summary>To what else speaks for the sash.</summary>
    private void Turn(int way)
    {
        if (way == 0 || Season.IsPremiumUnlocked()) return;
        slide += way > 0 ? 1 : bullets.Node.Children.Count(static bullet => bullet.Owner.ActiveSelf) - 1;
        mSlidersTimeElapsed = 0;
        ShowSlide();
    }

    /// <summary>They would shine through a popup.</summary>
    public void ActiveParticles() => mParticlesHolder.SetActive(true);

    [Tap("ButtonCreature")]
    private void __creaturePressed()
    {
        if (featured is not null) ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, featured.ID, "OWN");
    }

    [Tap("ButtonInfo")]
    private void __OnInfo() => ManagerGameFlow.getThis().changeState(E_BATTLE_PASS_INFO);

    [Tap("ButtonRightPanelBuy")]
    private void __OnPurchase()
    {
        mParticlesHolder.SetActive(false);
        ManagerGameFlow.getThis().changeState(E_BATTLE_PASS_PURCHASE);
    }

    [Tap("ButtonRightPanelClaimAll")]
    private void __OnClaimAll()
    {
        mParticlesHolder.SetActive(false);
        ManagerGameFlow.getThis().sTempRewardPack = Season.GetUncollectedRewards();
        PopupManager.Instance.enqueue("SellCreaturesReward", "SellCreaturesReward", IPopupRewards.MODE_CLAIM_BATTLE_PASS_REWARDS, UIManager.eUILayer.E_NORMAL_UI);
    }

    private void __over() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, () =>
    {
        close();
        // Who came before the server had told of a season has seen none.
        if (season.Length > 0) UIUtils.showFeedbackText("TID_BATTLE_PASS_OVER");
    });

    private void __back() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
}

public static class BattlePassLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>All steps of the season.</summary>
        public static UIScrollListFilterClass idBattlePassTiers() => new(new UIScrollListFilterTypeBattlePass());
    }
}

public sealed class UIScrollListFilterTypeBattlePass : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        for (var tier = 0; tier < BattlePassManager.Instance.TierCount(); tier++)
        {
            var item = box.Content.Make<ItemTier>("UI/Screens/ScreenBattlePass Items/BattlePass1RewardItem");
            item.configure(tier);
            box.add(item.Owner);
            yield return null;
        }
    }
}

/// <summary>One step: a prize for everybody, and one for those who wear the sash.</summary>
public sealed class ItemTier : IScrollBoxItem
{
    [Part("TextTier")] private TextView mTextTier = null!;
    [Part("Path")] private ImageView path = null!;
    [Part("Disc")] private ImageView disc = null!;
    [Part("ZoneFree")] private ItemTierRewards mGOZoneFree = null!;
    [Part("ZonePremium")] private ItemTierRewards mGOZonePremium = null!;

    public int tier { get; private set; }
    public override string Id => tier.ToString(CultureInfo.InvariantCulture);

    public void configure(int number)
    {
        tier = number;
        // Three things need more room.
        if (Array.Exists([false, true], premium => BattlePassManager.Instance.GetTierRewards(number, premium)!.Count > 2))
            RectNode.SetSize(RectNode.Rect.Size with { X = 300 });
        UIUtils.setText(mTextTier, TranslationsManager.Instance.get("TID_BATTLE_PASS_TIER_NUM", (number + 1).ToString(CultureInfo.InvariantCulture)));
        mGOZoneFree.configure(number, false);
        mGOZonePremium.configure(number, true);
        configureClaimButton();
    }

    public void configureClaimButton()
    {
        var isReached = tier < BattlePassManager.Instance.CurrentTier();
        path.Sprite = Load(isReached ? "BarFill@gold" : "BarBack");
        disc.Sprite = Load(isReached ? "Badge@gold" : "Badge@night");
        mGOZoneFree.configureClaimButton();
        mGOZonePremium.configureClaimButton();
    }

    private static Sprite? Load(string frame) => World.Current.Assets.Load<Sprite>("UI/Art/Frames/" + frame);
}

/// <summary>What a step gives on one side.</summary>
public sealed class ItemTierRewards : Component
{
    private const int MAX_REWARDS = 3;

    [Part("Rewards")] private SceneObject slots = null!;
    [Part("Border")] private SceneObject mGOBorder = null!;
    [Part("ButtonClaim")] private PushButton mGOSellButton = null!;
    [Part("Claimed")] private SceneObject mGOClaimed = null!;
    [Part("Locked")] private SceneObject mGOLocked = null!;

    private int mTier;
    private bool mPremium;

    private static BattlePassManager Season => BattlePassManager.Instance;

    public void configure(int tier, bool premium)
    {
        (mTier, mPremium) = (tier, premium);
        var rewards = Season.GetTierRewards(tier, premium)!.Rewards;
        foreach (var reward in rewards.Take(MAX_REWARDS))
        {
            var slot = slots.Node.Make("UI/Screens/ScreenBattlePass Items/TierReward");
            var icon = slot.FindBelow("Icon")!;
            reward.loadIconInGO(icon);
            UIUtils.setText(slot.FindBelow("Amount"), reward.Amount > 1 ? UIUtils.formatWhole(reward.Amount) : "");
            TooltipManager.Instance.add(icon, null, TooltipManager.eAnchorType.E_CENTER,
                TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_NONE, null, reward.TID);
        }
    }

    public void configureClaimButton()
    {
        var (isReached, isTaken, isLocked) = (mTier < Season.CurrentTier(), Season.IsRewardCollected(mTier, mPremium), mPremium && !Season.IsPremiumUnlocked());
        mGOBorder.SetActive(isReached);
        UIUtils.setAlpha(Owner, isReached ? 1 : 0.5f);
        mGOSellButton.Owner.SetActive(isReached && !isTaken && !isLocked);
        mGOClaimed.SetActive(isReached && isTaken);
        mGOLocked.SetActive(isReached && !isTaken && isLocked);
    }

    [Tap("ButtonClaim")]
    private void __claimRewards()
    {
        var rewards = Season.GetTierRewards(mTier, mPremium)!;
        Season.ClaimRewards(mTier, mPremium, () =>
        {
            FlyingPrize.From(slots);
            if (ScreenBattlePass.Open.Exists(out var screen)) screen.RefreshData();
            Run(Greet(rewards));
        });
    }

    /// <summary>Creatures introduce themselves, one after the other.</summary>
    public static IEnumerator<Wait?> Greet(TRewardPack rewards)
    {
        foreach (var creature in rewards.Rewards.OfType<TSingleReward_Creature>())
        {
            ManagerGameFlow.getThis().changeState(E_NEW_CREATURE, null, creature.Sku);
            yield return Wait.Until(static () => ScreenManager.Instance.exists("NewCreature"));
            yield return Wait.Until(static () => !ScreenManager.Instance.exists("NewCreature") && ManagerGameFlow.getThis().CanChangeState);
        }
    }
}
