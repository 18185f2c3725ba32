using Stonewake.Engine.Ui;
using static Stonewake.Game.Content.Customiser.eCustomiserPopupButtonType;

namespace Stonewake.Game.Missions.Events;

/// <summary>A message of the server, or purchases that still wait. Its parameter is the name of its type.</summary>
public sealed class PopupCustomizer : IPopup
{
    public enum eCustomizerType { E_PENDING_TRANSACTION, E_EVENT }

    [Part("Title")] private TextView mTitle = null!;
    [Part("ButtonClose")] private SceneObject mButtonClose = null!;

    private eCustomizerType mType;
    private PopupCustomizerTab? mTab;

    private static ManagerEvents Events => ManagerEvents.getThis();

    /// <summary>The page for a popup of the server; empty for one that the game does not know.</summary>
    public static string TabOf(CustomiserPopupConfig popup) => (popup.m_iLayout, popup.m_eTypeButton1) switch
    {
        (1, E_CUSTOMISER_POPUP_BUTTON_BUY) => "TabPurchaseImage",
        (1, E_CUSTOMISER_POPUP_BUTTON_REWARD) => "TabCollectImage",
        (2, E_CUSTOMISER_POPUP_BUTTON_BUY) => "TabPurchase",
        (2, E_CUSTOMISER_POPUP_BUTTON_REWARD) => "TabCollect",
        (3, _) => "TabSingleImage",
        (4, _) => "TabSingleText",
        _ => "",
    };

    public override void configure(string parameters)
    {
        mType = Enum.Parse<eCustomizerType>(parameters);
        var name = mType == eCustomizerType.E_PENDING_TRANSACTION ? "TabCollect" : Events.PopupConfig is { } popup ? TabOf(popup) : "";
        foreach (var tab in Owner.GetAllBelow<PopupCustomizerTab>())
        {
            tab.Owner.SetActive(tab.Owner.Name == name);
            if (tab.Owner.Name == name) mTab = tab;
        }
        if (mTab.Exists())
        {
            mTab.PrimaryPressed += __primaryPressedEvent;
            mTab.SecondaryPressed += __secondaryPressedEvent;
            mTab.Show(mType == eCustomizerType.E_EVENT ? Events.Rewards : ShopManager.Instance.PendingTransactions ?? new(),
                mType == eCustomizerType.E_EVENT ? Events.PopupConfig?.m_kImageTexture : null);
        }
        mButtonClose.SetActive(mType == eCustomizerType.E_EVENT && Events.PopupConfig?.m_bHasCloseButton != false);
    }

    public override void translate()
    {
        if (mType == eCustomizerType.E_PENDING_TRANSACTION)
        {
            var texts = TranslationsManager.Instance;
            UIUtils.setText(mTitle, texts.get("TID_PENDING_TRANSACTION_TITLE"));
            if (mTab.Exists()) mTab.Say(texts.get("TID_PENDING_TRANSACTION_DESC"), texts.get("TID_LOOT"), null);
        }
        else if (Events.PopupConfig is { } popup && Words(popup) is { } words)
        {
            UIUtils.setText(mTitle, words.m_strTitle);
            if (mTab.Exists()) mTab.Say(words.m_strMessage, Label(words, 0, popup.m_eTypeButton1), Label(words, 1, popup.m_eTypeButton2));
        }
    }

    /// <summary>With nothing to show there is nothing to answer.</summary>
    public override void update()
    {
        if (mTab == null && ManagerGameFlow.getThis().CanChangeState) __ok();
    }

    public override void forceClose()
    {
        if (mTab == null) __ok();
        else if (!mButtonClose.ActiveSelf) __primaryPressedEvent();
        else
        {
            Events.popupViewed(false);
            __ok();
        }
    }

    private void __primaryPressedEvent()
    {
        if (!ManagerGameFlow.getThis().CanChangeState) return;
        if (mType == eCustomizerType.E_PENDING_TRANSACTION)
        {
            ShopManager.Instance.collectAndcleanPendingTransactions();
            __ok();
            return;
        }
        if (Events.PopupConfig is not { } popup)
        {
            __ok();
            return;
        }
        if (popup.m_eTypeButton1 is not (E_CUSTOMISER_POPUP_BUTTON_BUY or E_CUSTOMISER_POPUP_BUTTON_REWARD)) Answer(popup, 0, popup.m_eTypeButton1);
        else
        {
            Events.popupViewed(false);
            Events.popupTransaction(Words(popup)?.m_strTitle ?? "");
            __ok();
        }
    }

    private void __secondaryPressedEvent()
    {
        if (ManagerGameFlow.getThis().CanChangeState && Events.PopupConfig is { } popup) Answer(popup, 1, popup.m_eTypeButton2);
    }

    private void Answer(CustomiserPopupConfig popup, int button, eCustomiserPopupButtonType kind)
    {
        var way = Words(popup)?.m_kPopupButtons.ElementAtOrDefault(button)?.m_strParam ?? "";
        Events.popupViewed(true);
        if (kind == E_CUSTOMISER_POPUP_BUTTON_URL && way.Length > 0) HyperLinksManager.Instance.OpenUrl(way);
        __ok(kind == E_CUSTOMISER_POPUP_BUTTON_GAME_LINK && way == "SHOP" ? static () => ManagerGameFlow.getThis().openShop("", "") : null);
    }

    private void __ok(Action? then = null) => ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CITY_BUILDING, () =>
    {
        close();
        then?.Invoke();
    });

    private static ZephraConstants.PopupConfig? Words(CustomiserPopupConfig popup) =>
        popup.m_kPopupConfigByLanguage.GetValueOrDefault(TranslationsManager.Instance.ISO.ToString()) ?? popup.m_kPopupConfigByLanguage.GetValueOrDefault("en");

    /// <summary>A gift needs no words of its own. Null where there is no button.</summary>
    private static string? Label(ZephraConstants.PopupConfig words, int button, eCustomiserPopupButtonType kind) =>
        words.m_kPopupButtons.ElementAtOrDefault(button) is not { } told ? null
            : told.m_strText.Length > 0 || kind != E_CUSTOMISER_POPUP_BUTTON_REWARD ? told.m_strText
            : TranslationsManager.Instance.get("TID_TAKE");
}

/// <summary>One way in which such a popup can look.</summary>
public sealed class PopupCustomizerTab : Component
{
    [Part("Body")] private TextView mBody = null!;
    [Part("Image")] private TextureView mImage = null!;
    [Part("Items")] private SceneObject mItems = null!;
    [Part("ButtonCollect")] private SceneObject mButtonCollect = null!;
    [Part("ButtonCollect2")] private SceneObject mButtonCollect2 = null!;

    public event Action? PrimaryPressed, SecondaryPressed;

    /// <summary>There may be more rewards than places for them.</summary>
    public void Show(TRewardPack rewards, Texture? picture)
    {
        mImage.Texture = picture;
        var slots = mItems.GetAllBelow<PopupShopPurchaseDetailItem>();
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].Owner.SetActive(i < rewards.Count);
            if (i < rewards.Count) slots[i].setUp(rewards.getRewardAt(i)!);
        }
    }

    /// <param name="primary">On the button; without words there is none.</param>
    public void Say(string body, string? primary, string? secondary)
    {
        UIUtils.setText(mBody, body);
        foreach (var (button, label) in new[] { (mButtonCollect, primary), (mButtonCollect2, secondary) })
        {
            button.SetActive(label is not null);
            UIUtils.setText(button.GetBelow<TextView>(), label ?? "");
        }
    }

    [Tap("ButtonCollect")] private void __primary() => PrimaryPressed?.Invoke();
    [Tap("ButtonCollect2")] private void __secondary() => SecondaryPressed?.Invoke();
}
