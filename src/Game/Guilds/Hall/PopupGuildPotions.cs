using System.Globalization;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds;

/// <summary>The player brings cocoa, and the hall glows more.</summary>
public sealed class PopupGuildPotions : IPopup
{
    [Part("PotionsL1")] private CheckToggle cup = null!;
    [Part("PotionsL2")] private CheckToggle jug = null!;
    [Part("PotionsL3")] private CheckToggle urn = null!;
    [Part("PotionsL4")] private CheckToggle bath = null!;
    [Part("PotionsL5")] private CheckToggle lake = null!;
    [Part("Slider")] private ValueSlider slider = null!;
    [Part("Data2")] private TextView most = null!;
    [Part("PotionsAmountText")] private TextView amount = null!;
    [Part("XPObtained")] private TextView obtained = null!;
    [Part("LevelsAmount")] private TextView reached = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("XPForeground")] private ImageView bar = null!;
    [Part("XPTemp")] private TextView xpText = null!;
    [Part("ButtonUpgrade")] private PushButton button = null!;

    private NumericUpdater count = null!;
    private string mSkuSelected = "";
    private bool mGlows;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static GuildPotionsManager Potions => GuildPotionsManager.Instance;
    private static Stonewake.Rules.Definitions.Table<TProgressionNode> Levels => ManagerGuilds.ProgressionNodes;

    private CheckToggle[] Tabs => [cup, jug, urn, bath, lake];
    private int mAmountSelected => (int)slider.Value;
    private long XP => Potions.get(mSkuSelected)?.XP * mAmountSelected ?? 0;

    public override void configure(string parameters)
    {
        count = xpText.Owner.GetOrAdd<NumericUpdater>();
        foreach (var (index, tab) in Tabs.Index()) tab.Changed += _ => __selected(Potions.Skus[index]);
        slider.Changed += _ => Preview();
        __reload();
    }

    public override void translate() => Preview();

    /// <summary>The hall has had the cocoa already; only the eyes are slower. A tap makes them quicker.</summary>
    public override void update()
    {
        if (!mGlows) return;
        if (UIUtils.hasPressed()) count.configure(count.Final, UIUtils.eNumberFormatType.E_SEPARATE_NUMBERS, false, "", "");
        ShowLevel((long)count.Current);
        // On the button such a tap would bring more.
        if (count.Updating || InputState.Current.IsHeld) return;
        mGlows = false;
        var level = Guilds.getUserGuildLevel();
        if (level >= Levels.MaxLevel) __tellMaxLevel();
        else if (!Potions.hasPotions()) forceClose();
        else
        {
            __reload();
            if (PersistenceManager.Instance.LastGuildLevel is >= 0 and var seen && seen < level) ManagerGameFlow.getThis().changeState(E_GUILD_LEVEL_UP);
        }
    }

    /// <summary>Not while the player is shown what he has done.</summary>
    public override void forceClose()
    {
        if (!mGlows) ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, () =>
        {
            close();
            ManagerGuilds.handleGuildChangeState();
        });
    }

    private void __tellMaxLevel()
    {
        var texts = TranslationsManager.Instance;
        var notice = PopupManager.Instance.enqueue("MaxLevel", "MaxLevel",
            PopupDialogInformative.Parameters(texts.get("TID_LEVELUP_MAX_LEVEL_TITLE"), texts.get("TID_GUILDS_MAX_LEVEL_BODY")),
            UIManager.eUILayer.E_NORMAL_UI);
        if (notice.Exists() && notice.Get<ClosingDialog>().Exists(out var dialog)) dialog.CloseCallback = forceClose;
        else forceClose();
    }

    [Tap("ButtonUpgrade")]
    private void __levelUp()
    {
        if (mGlows || XP < 1 || Guilds.Guild is null) return;
        var (sku, amount, xp) = (mSkuSelected, mAmountSelected, XP);
        ManagerGameFlow.getThis().addActionGuildPotionConsume(sku, amount);
        var cocoa = new TSingleReward_PotionGuild(amount, sku);
        cocoa.spend(TrackingStatesManager.eWhere.Guilds, nameof(TrackingStatesManager.eItemWhenNoSku.Guild_XP_Add));
        Guilds.addXPToGuild(xp);
        ManagerGuilds.TFeedbackChatItem.SendGuildUserContributedWithXP();
        TrackingStatesManager.Instance.TrackGuildXPAdd(cocoa.TrackCurrency.ToString(), amount);
        mGlows = true;
        count.setValue(ManagerGuilds.getGuildXP(Guilds.Guild));
        foreach (var control in Tabs.Append<Selectable>(slider).Append(button)) control.Interactable = false;
    }

    private void __reload()
    {
        var xp = ManagerGuilds.getGuildXP(Guilds.Guild);
        count.configure(xp, 1, UIUtils.eNumberFormatType.E_SEPARATE_NUMBERS, false, "", "");
        ShowLevel(xp);
        foreach (var (index, tab) in Tabs.Index())
        {
            var held = Potions.countObtainedPotions(Potions.Skus[index]);
            UIUtils.setText(tab.Owner.FindBelow("Amount"), UIUtils.formatWhole(held));
            tab.Interactable = held > 0;
            UIUtils.setAlpha(tab.Owner, held > 0 ? 1 : 0.45f);
        }
        button.Interactable = true;
        __selected(Potions.countObtainedPotions(mSkuSelected) > 0
            ? mSkuSelected
            : Potions.Skus.FirstOrDefault(static sku => Potions.countObtainedPotions(sku) > 0) ?? "");
    }

    private void __selected(string sku)
    {
        mSkuSelected = sku;
        foreach (var (index, tab) in Tabs.Index()) tab.SetSilently(sku.Length > 0 && Potions.Skus[index] == sku);
        if (Potions.get(sku) is not { } potion) return;
        // Nobody brings more than the last level needs.
        var largest = (int)Math.Min(Potions.countObtainedPotions(sku),
            (Levels.TotalXP - ManagerGuilds.getGuildXP(Guilds.Guild) + potion.XP - 1) / potion.XP);
        (slider.Smallest, slider.Largest, slider.Interactable) = (Math.Min(1, largest), largest, largest > 1);
        slider.SetSilently(Math.Min(1, largest));
        UIUtils.setText(most, UIUtils.formatWhole(largest));
        Preview();
    }

    private void Preview()
    {
        if (mGlows) return;
        var (texts, after) = (TranslationsManager.Instance, Levels.getLevelForXP(ManagerGuilds.getGuildXP(Guilds.Guild) + XP));
        UIUtils.setText(amount, UIUtils.formatWhole(mAmountSelected));
        UIUtils.setText(obtained, texts.get("TID_GUILDS_COCOA_GLOW", UIUtils.formatWhole(XP)));
        UIUtils.setText(reached,
            texts.get("TID_GUILDS_QUESTS_ACTIVE_INFO_LEVEL", after.ToString(CultureInfo.InvariantCulture))
                + (after == Levels.MaxLevel ? $" ({texts.get("TID_MAX")})" : ""));
    }

    private void ShowLevel(long xp)
    {
        UIUtils.setText(level, Levels.getLevelForXP(xp).ToString(CultureInfo.InvariantCulture));
        bar.FillAmount = Levels.getMaxXPRelative(xp) is > 0 and var whole ? (float)Levels.getXPRelative(xp) / whole : 1;
    }
}
