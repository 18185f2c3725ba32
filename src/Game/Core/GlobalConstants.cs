namespace Stonewake.Game.Core;

public static class GlobalConstants
{
    public const int LAYER_GROUND_COLLIDER = 1 << 8;
    public const string LAYER_GROUND_SHADOW = "GroundShadow";
    public const int LAYER_GROUND_SHADOW_ID = 1 << 21;
    public const float MAX_CREATURE_HEIGHT = 4;

    public const int INPUT_FIELD_CHARACTER_LIMIT_AVATAR_NAME = 15;
    public const int INPUT_FIELD_CHARACTER_LIMIT_CHAT_TEXT = 110;
    public const int INPUT_FIELD_CHARACTER_LIMIT_CHAT_TEXT_PREVIEW = 26;
    public const float UI_TAP_AND_HOLD_TIMER = 1;

    public const string SPELL_MEDITATION_SKU = "creature_spell_9999";
    public const string SPELL_WILL_SKU = "creature_spell_9998";
    public const string SPELL_DEATH_ALL_MINUS_SELF_SKU = "creature_spell_9981";

    public const string MENUS_SFX_FOLDER = "Audio/Sounds/UIFXs/";
    public const string MENUS_HITS_AUDIO_FOLDER = "Audio/Sounds/Hits/";
    public const string MENUS_UI_AUDIO_FOLDER = "Audio/Sounds/UI/";

    // Pages that the game opens. Until there are real ones they stand below a name that can belong to nobody.
    public const string WEB_SITE = "https://stonewake.example/";
    public const string PRIVACY_POLICY_URL = WEB_SITE + "privacy";
    public const string EULA_URL = WEB_SITE + "licence";
    public const string TERMS_OF_USE_URL = WEB_SITE + "terms";
    public const string SURVEY_SPLASH = WEB_SITE + "survey/start";
    public const string SURVEY_DAILY = WEB_SITE + "survey/daily";
    public const string SURVEY_HARD = WEB_SITE + "survey/hard";
    public const string INBOX_SUPPORT = WEB_SITE + "support";
    public const string SUPPORT_MAIL = "support@stonewake.example";
    public const string INBOX_FAQ = WEB_SITE + "faq";
    public const string INBOX_FACEBOOK = "", INBOX_TWITTER = "", INBOX_YOUTUBE = "", INBOX_FORUM = "";
}
