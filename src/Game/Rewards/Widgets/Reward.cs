using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Rewards;

/// <summary>Shows one reward. A rune can be sold here.</summary>
public class Reward : IScrollBoxItem
{
    private const float SOLD_PARTICLE_ANIMATION_TIME = 1.5f, BLINK_PARTICLE_ANIMATION_TIME = 0.5f;

    [Part("Name")] private TextView? label = null;
    [Part("Description")] private TextView? description = null;
    [Part("FXRays")] private SceneObject? rays = null;
    [Part("FXRays2")] private SceneObject? otherRays = null;
    [Part("FieldSold")] private SceneObject? soldMark = null;
    [Part("SellButton")] private PushButton? sellButton = null;
    [Part("AmountSell")] private TextView? price = null;
    [Part("ButtonInfo")] private PushButton? infoButton = null;

    private TSingleReward? mReward;
    private bool mSellPressed;
    private int amountShown;

    public TSingleReward.eRewardType NewType => mReward?.Type ?? TSingleReward.eRewardType.none;

    /// <summary>Of a rune or creature.</summary>
    public string ID { get; private set; } = "";
    public string Sku { get; private set; } = "";
    public override string Id => ID.Length > 0 ? ID : base.Id;

    protected int AmountSell { get; private set; }

    public void configure(TSingleReward reward)
    {
        mReward = reward;
        Fill(Owner, reward);
        tint(rays, reward.MainTintColor);
        tint(otherRays, reward.SecondaryTintColor);
        if (reward is TSingleReward_Sku { Sku: var sku } and (TSingleReward_Rune or TSingleReward_Creature))
        {
            var number = reward is TSingleReward_Rune rune ? rune.ID : ((TSingleReward_Creature)reward).ID;
            (Sku, ID) = (sku, number == -1 ? sku : number.ToString(CultureInfo.InvariantCulture));
            if (reward is TSingleReward_Rune) AmountSell = RuneManager.Instance.getSCPriceForSellingRune(sku);
        }
        UIUtils.setText(price, UIUtils.formatWhole(AmountSell));
        Listen(sellButton, __sellGlyph);
        Listen(infoButton, __sellPopup);
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(label, mReward?.CountedName ?? "");
        UIUtils.setText(description, "");
    }

    public void setAmount(int amount) => SetAmount(Owner, UIUtils.formatWhole(amount));

    /// <summary>While it is counted before the player's eyes, from 0 to 1.</summary>
    public void CountUp(float share) => SetAmount(Owner, "+" + UIUtils.formatWhole((long)MathF.Round(amountShown * share)));

    public static void tint(SceneObject? target, Colour colour)
    {
        if (target.Exists() && target.Get<Graphic>().Exists(out var picture)) picture.Colour = colour;
    }

    /// <summary>Fills a layout that is no widget of its own.</summary>
    /// <param name="triggeredOffer">An offer says how many runes it brings, and none of them can be sold there.</param>
    public static void configureExternal(SceneObject? layout, TSingleReward reward, bool triggeredOffer)
    {
        if (layout == null) return;
        Fill(layout, reward);
        Show(layout, "Amount", reward.Amount != 0 && reward is not TSingleReward_Creature && (triggeredOffer || reward is not TSingleReward_Rune));
        if (triggeredOffer) Show(layout, "SellButton", false);
        if (layout.FindBelow("Title").Exists(out var title)) UIUtils.setText(title, reward.CountedName);
    }

    public static void configureExternalText(SceneObject? layout, TSingleReward reward, string text)
    {
        if (layout == null) return;
        Fill(layout, reward);
        SetAmount(layout, text);
    }

    /// <summary>Once the rune is gone.</summary>
    protected virtual void OnSold() => ShowSold();

    protected void ShowSold()
    {
        Show(Owner, "SellButton", false);
        Show(Owner, "ButtonInfo", false);
        if (soldMark.Exists()) soldMark.SetActive(true);
        Run(Effects());
    }

    private static void Fill(SceneObject layout, TSingleReward reward)
    {
        if (layout.Get<Reward>().Exists(out var widget)) widget.amountShown = reward.Amount;
        var icons = layout.GetAllBelow<ImageView>().Where(static image => image.Owner.Name == "Icon").ToArray();
        foreach (var icon in icons) reward.loadIconInGO(icon.Owner);
        if (icons.Length == 2 && reward is TSingleReward_Rune rune) rune.loadIconShadowInGO(icons[0].Owner);
        var amount = UIUtils.formatWhole(reward.Amount);
        SetAmount(layout, reward.IsDaily ? TranslationsManager.Instance.get("TID_AMOUNT_DAILY", amount)
            : reward.Least > 0 && reward.Least < reward.Amount ? $"{Short(reward.Least)}–{Short(reward.Amount)}" : amount);
        if (reward.ShowAsGolden) Paint(layout, UIUtils.hexStrtoColor("FFED60", false));
        var many = reward.Type == TSingleReward.eRewardType.multiRune;
        Show(layout, "FieldSold", many && reward.Amount == 0);
        Show(layout, "ButtonInfo", many && reward.Amount != 0 && PopupManager.Instance.exists("VictoryNavNew"));
        Show(layout, "SellButton", reward is TSingleReward_Rune { ID: not -1 });
    }

    /// <summary>"3.3K–5.2K": two long numbers beside each other would be too small to read.</summary>
    private static string Short(double number) =>
        UIUtils.formatNumber(number, UIUtils.eNumberFormatType.E_NORMAL_LETTER_MULTIPLIER_NO_DECIMALS_UNDER_1K, false, 2);

    private static void SetAmount(SceneObject layout, string text)
    {
        foreach (var label in AmountsOf(layout)) UIUtils.setText(label, text);
    }

    private static void Paint(SceneObject layout, Colour colour)
    {
        foreach (var label in AmountsOf(layout)) label.Colour = colour;
    }

    private static IEnumerable<TextView> AmountsOf(SceneObject layout) => layout.GetAllBelow<TextView>().Where(static label => label.Owner.Name == "Amount");

    private static void Show(SceneObject layout, string name, bool shown)
    {
        if (layout.FindBelow(name).Exists(out var part)) part.SetActive(shown);
    }

    private static void Listen(PushButton? button, Action action)
    {
        if (button == null) return;
        button.Clicked -= action;
        button.Clicked += action;
    }

    private void __sellPopup() => PopupManager.Instance.enqueue("SellGlyphs", "SellGlyphs", "", UIManager.eUILayer.E_NORMAL_UI);

    private void __sellGlyph()
    {
        var runes = RuneManager.Instance;
        if (!runes.Obtained.TryGetValue(ID, out var rune) || mSellPressed) return;
        if (runes.getRarity(rune.RaritySku)?.PromptAtSelling != true)
        {
            mSellPressed = true;
            ManagerGameFlow.getThis().addActionRuneSell(ID, OnSold);
            return;
        }
        PopupManager.Instance.open<PopupDialogConfirmRuneSell>($"{ManagerGameFlow.getThis().CurrentState};{ID}").setCallbackWhenDone(OnSold);
    }

    private IEnumerator<Wait?> Effects()
    {
        foreach (var (holder, effect, seconds) in new[]
        {
            ("ParticlesHolder2", "UILoopingVFX2", SOLD_PARTICLE_ANIMATION_TIME), ("ParticlesHolder3", "UIShineVFX2", BLINK_PARTICLE_ANIMATION_TIME)
        })
        {
            if (!Owner.FindBelow(holder).Exists(out var anchor)) yield break;
            var made = UIUtils.CreateParticlesFor("Particles/2D/UIVFX/" + effect, anchor, "");
            // A list may scroll the card out of view before.
            try { yield return Wait.Seconds(seconds); }
            finally
            {
                if (made.Exists()) made.Destroy();
            }
        }
    }
}

/// <summary>A reward that tells its popup when it is sold.</summary>
public sealed class RewardCard : Reward
{
    private Action<Reward, TSingleReward>? mSoldCallback;

    /// <param name="soldCallback">Gets the card and what the rune has brought.</param>
    public void configure(Action<Reward, TSingleReward>? soldCallback, TSingleReward reward, bool sold)
    {
        mSoldCallback = soldCallback;
        configure(reward);
        if (sold) ShowSold();
    }

    public void markSold() => ShowSold();

    protected override void OnSold()
    {
        if (mSoldCallback is null) ShowSold();
        else mSoldCallback(this, new TSingleReward_SC(AmountSell));
    }
}
