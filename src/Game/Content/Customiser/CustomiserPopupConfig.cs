namespace Stonewake.Game.Content.Customiser;

public enum ePopupButtonAction { CLOSE, GAME_LINK, OPEN_URL, BUY_PRODUCT, REWARD, NONE }

public enum eCustomiserPopupButtonType
{
    E_CUSTOMISER_POPUP_BUTTON_CLOSE,
    E_CUSTOMISER_POPUP_BUTTON_GAME_LINK,
    E_CUSTOMISER_POPUP_BUTTON_URL,
    E_CUSTOMISER_POPUP_BUTTON_BUY,
    E_CUSTOMISER_POPUP_BUTTON_REWARD,
}

public sealed class CustomiserPopupButton : ZephraConstants.PopupButton
{
    public ePopupButtonAction m_eButtonAction;
}

/// <summary>Amounts of currencies by their names, and of goods of the shop by their skus.</summary>
public sealed class CustomiserPopupReward(JsonNode? rewards)
{
    public Dictionary<string, int> m_kCurrencyRewards { get; } = Amounts(rewards.Members("currencies"));
    public Dictionary<string, int> m_kStoreItemRewards { get; } = Amounts(rewards.Members("products"));

    private static Dictionary<string, int> Amounts(JsonObject? members) => (members ?? []).ToDictionary(member => member.Key, member => member.Value.AsInt());
}

/// <summary>A popup that the server wants the player to see.</summary>
public sealed class CustomiserPopupConfig
{
    private readonly Dictionary<string, string> pictures = [];

    /// <param name="customizerCode">Of the customisation that brings the popup. It is known by this code.</param>
    public CustomiserPopupConfig(JsonNode? popup, long customizerCode, bool isOnline)
    {
        m_iCustomizerCode = customizerCode;
        m_bIsOnline = isOnline;
        m_iTimesToShow = popup.Int("timesToShow");
        m_iLayout = popup.Int("layout");
        m_bHasCloseButton = popup.Flag("hasCloseButton");
        if (popup.Has("rewards")) m_kReward = new CustomiserPopupReward(popup.Members("rewards"));
        var buttons = (popup.Items("buttons") ?? []).Select(button => (Action: Action(button), Param: button.Text("param"))).ToArray();
        m_eTypeButton1 = Type(buttons.ElementAtOrDefault(0).Action);
        m_eTypeButton2 = Type(buttons.ElementAtOrDefault(1).Action);
        // Also in languages in which it says nothing: a picture may serve all of them.
        foreach (var (language, address) in popup.Members("pictures") ?? []) pictures[language] = address.AsText();
        foreach (var code in popup.Items("languages") ?? [])
        {
            var language = code.AsText();
            if (popup.Members("texts").Members(language) is not { } texts) continue;
            var config = m_kPopupConfigByLanguage[language] = new ZephraConstants.PopupConfig
            {
                m_strTitle = texts.Text("title"), m_strMessage = texts.Text("text")
            };
            foreach (var (text, button) in (texts.Items("buttons") ?? []).Zip(buttons))
                config.m_kPopupButtons.Add(new CustomiserPopupButton { m_strText = text.AsText(), m_strParam = button.Param, m_eButtonAction = button.Action });
        }
    }

    public long m_iCustomizerCode { get; }

    /// <summary>1 to 4.</summary>
    public int m_iLayout { get; }
    public bool m_bHasCloseButton { get; }

    /// <summary>The server counts how often an online popup was seen; the others are counted on the device.</summary>
    public bool m_bIsOnline { get; }
    public int m_iTimesToShow { get; }
    public eCustomiserPopupButtonType m_eTypeButton1 { get; }
    public eCustomiserPopupButtonType m_eTypeButton2 { get; }
    public CustomiserPopupReward? m_kReward { get; }
    public Dictionary<string, ZephraConstants.PopupConfig> m_kPopupConfigByLanguage { get; } = [];
    public Texture? m_kImageTexture { get; internal set; }

    /// <summary>The address that the picture came from; null until it is there.</summary>
    internal string? PreparedPicture { get; set; }
    internal bool IsLoading { get; set; }

    /// <summary>The game has it already.</summary>
    internal bool IsReturned { get; set; }

    /// <summary>In the player's language, in English, or in any other; null if there is none.</summary>
    internal string? PictureFor(string language) =>
        pictures.GetValueOrDefault(language) ?? pictures.GetValueOrDefault("en") ?? pictures.Values.FirstOrDefault();

    private static ePopupButtonAction Action(JsonNode? button) =>
        Enum.TryParse<ePopupButtonAction>(button.Text("action"), out var action) ? action : ePopupButtonAction.NONE;

    private static eCustomiserPopupButtonType Type(ePopupButtonAction action) => action switch
    {
        ePopupButtonAction.GAME_LINK => eCustomiserPopupButtonType.E_CUSTOMISER_POPUP_BUTTON_GAME_LINK,
        ePopupButtonAction.OPEN_URL => eCustomiserPopupButtonType.E_CUSTOMISER_POPUP_BUTTON_URL,
        ePopupButtonAction.BUY_PRODUCT => eCustomiserPopupButtonType.E_CUSTOMISER_POPUP_BUTTON_BUY,
        ePopupButtonAction.REWARD => eCustomiserPopupButtonType.E_CUSTOMISER_POPUP_BUTTON_REWARD,
        _ => eCustomiserPopupButtonType.E_CUSTOMISER_POPUP_BUTTON_CLOSE,
    };
}
