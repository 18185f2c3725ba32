using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Campaign.PopupDialogRunesLimitation.eMode;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>There is no room for more runes: says what that means for what the player wanted, and leads to where he can sell some.
/// Its parameters are the mode, and what that has to remember, with "," between them.</summary>
public sealed class PopupDialogRunesLimitation : IPopup
{
    public enum eMode
    {
        E_ENGRAVED_LIMIT_EXCEEDED, E_NO_SIM_ALLOWED, E_NO_GATCHA_ALLOWED, E_NO_DARK_CHEST_ALLOWED, E_ADVISE, E_ADVISE_SIM, E_PRE_BATTLE, E_PRE_BATTLE_SD,
        E_RUNE_SOLD, E_MAGICAL_SHOP_LIMIT, E_GUILD_SHOP_LIMIT, E_MAGICAL_SHOP_LIMIT_EXCEEDED,
        E_TRIGGERED_OFFER_RUNE_LIMIT, E_SELL_CREATURE, E_AFK_REWARDS, E_VICTORY, E_FAILURE_NAV,
    }

    private enum eSays { WornOut, NotAllowed, Warning, Battle, Sold }

    /// <param name="Back">Where the player came from.</param>
    /// <param name="Under">Beginnings of the names of what lies below, and closes when he goes to sell.</param>
    private sealed record TMode(eSays Says, ManagerGameFlow.eGameState Back, params string[] Under);

    private static readonly Dictionary<eMode, TMode> Modes = new()
    {
        [E_ENGRAVED_LIMIT_EXCEEDED] = new(eSays.WornOut, E_CHARACTER_MANAGEMENT_RUNES),
        [E_NO_SIM_ALLOWED] = new(eSays.NotAllowed, E_MAP_DETAIL, "MapDetail"),
        [E_NO_GATCHA_ALLOWED] = new(eSays.NotAllowed, E_GATCHA, "Gatcha"),
        [E_NO_DARK_CHEST_ALLOWED] = new(eSays.NotAllowed, E_GUILDS_MAIN),
        [E_ADVISE] = new(eSays.Warning, E_GATCHA_ITEM_REWARD),
        [E_ADVISE_SIM] = new(eSays.Warning, E_PLAY_INSTANT_TICKETS_REWARDS),
        [E_PRE_BATTLE] = new(eSays.Battle, E_MAP_DETAIL, "MapDetail"),
        [E_PRE_BATTLE_SD] = new(eSays.Battle, E_SD_MAP_DETAIL, "MapSDDetail"),
        [eMode.E_RUNE_SOLD] = new(eSays.Sold, ManagerGameFlow.eGameState.E_VICTORY),
        [E_MAGICAL_SHOP_LIMIT] = new(eSays.NotAllowed, E_MAGICAL_SHOP_PURCHASE, "MagicalShop"),
        [E_GUILD_SHOP_LIMIT] = new(eSays.NotAllowed, E_GUILD_SHOP_PURCHASE),
        [E_MAGICAL_SHOP_LIMIT_EXCEEDED] = new(eSays.Warning, E_MAGICAL_SHOP),
        [eMode.E_TRIGGERED_OFFER_RUNE_LIMIT] = new(eSays.NotAllowed, E_TRIGGERED_OFFER, "TriggeredOffers"),
        [E_SELL_CREATURE] = new(eSays.NotAllowed, E_SELL_CREATURES, "CityBuilding", "SellCreatures"),
        [E_AFK_REWARDS] = new(eSays.NotAllowed, E_CITY_BUILDING, "CityBuilding"),
        [eMode.E_VICTORY] = new(eSays.Battle, ManagerGameFlow.eGameState.E_VICTORY),
        [eMode.E_FAILURE_NAV] = new(eSays.Battle, ManagerGameFlow.eGameState.E_FAILURE_NAV),
    };

    [Part("Title")] private TextView mGOTitle = null!;
    [Part("Body")] private TextView body = null!;
    [Part("LimitationInfo")] private SceneObject mGOLimitationInfo = null!;
    [Part("Amount")] private TextView count = null!;
    [Part("Price")] private SceneObject mGOAmount = null!;
    [Part("PriceAmount")] private TextView price = null!;
    [Part("ButtonGoToRunes")] private SceneObject goToRunes = null!;
    [Part("ButtonBattle")] private SceneObject goToBattle = null!;
    [Part("TakeButton")] private SceneObject take = null!;

    private eMode mMode;
    private string[] given = [];

    /// <summary>Only one that came here on his way into a battle has them.</summary>
    private string mDifficultyLevelSku => given.ElementAtOrDefault(0) ?? "";
    private string mLevelSku => given.ElementAtOrDefault(1) ?? "";

    private TMode Mode => Modes[mMode];
    private bool IsAfterBattle => mMode is eMode.E_VICTORY or eMode.E_FAILURE_NAV;

    public override void configure(string parameters)
    {
        var tokens = parameters.Split(',');
        if (Enum.TryParse<eMode>(tokens[0], out var mode) && Enum.IsDefined(mode)) (mMode, given) = (mode, tokens[1..]);
        goToRunes.SetActive(Mode.Says is eSays.NotAllowed or eSays.Battle);
        goToBattle.SetActive(Mode.Says == eSays.Battle);
        take.SetActive(Mode.Says is eSays.Sold or eSays.Warning or eSays.WornOut);
        mGOAmount.SetActive(Mode.Says == eSays.Sold);
        mGOLimitationInfo.SetActive(Mode.Says != eSays.Sold);
        if (Mode.Says == eSays.Sold && RuneManager.Instance.getRune(mDifficultyLevelSku) is { } rune)
            price.Text = RuneManager.Instance.getSCPriceForSellingRune(rune.Sku).ToString(CultureInfo.InvariantCulture);
    }

    public override void translate()
    {
        var (title, text) = Mode.Says switch
        {
            eSays.WornOut => ("TID_GLYPH_ENGRAVE_LIMIT_TITLE", "TID_GLYPH_ENGRAVE_LIMIT_DESC"),
            eSays.NotAllowed => ("TID_GLYPH_ADVICE_FULL_GLYPH_TITLE", "TID_GLYPH_ADVICE_FULL_GLYPH_DESC"),
            eSays.Sold => ("TID_GLYPH_ADVICE_SOLD_TITLE", "TID_GLYPH_ADVICE_SOLD_DESC"),
            eSays.Battle => ("TID_GLYPH_ADVICE_BATTLE_TITLE", "TID_GLYPH_ADVICE_BATTLE_DESC"),
            _ => ("TID_GLYPH_ADVICE_BATTLE_TITLE", "TID_GLYPH_ADVICE_WARNING_DESC"),
        };
        mGOTitle.Text = TranslationsManager.Instance.get(title);
        body.Text = TranslationsManager.Instance.get(text);
        count.Text = Mode.Says == eSays.WornOut ? LimitationsManager.Instance.textAttached(0) : LimitationsManager.Instance.textFree(0);
    }

    [Tap("TakeButton")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(Mode.Back, close);

    [Tap("ButtonGoToRunes")]
    private void __goToRunes()
    {
        string[] parameters = mMode switch
        {
            E_NO_SIM_ALLOWED => [mLevelSku, mDifficultyLevelSku, given.ElementAtOrDefault(2) ?? ""],
            E_PRE_BATTLE or E_PRE_BATTLE_SD or eMode.E_VICTORY or eMode.E_FAILURE_NAV => [mLevelSku, mDifficultyLevelSku, given.ElementAtOrDefault(2) ?? "", mMode.ToString()],
            _ => given,
        };
        ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL, () =>
        {
            CloseUnder(Mode.Under);
            if (Mode.Under.Length > 0 && PopupManager.Instance.get("RuneMassSell").Exists(out var sale)) ScreenBackground.Show(sale.Node);
            close();
        }, parameters);
    }

    [Tap("ButtonBattle")]
    private void __goToBattle() => GoToBattle(mLevelSku, mDifficultyLevelSku, IsAfterBattle, () =>
    {
        if (IsAfterBattle) PopupVictoryDefeatNavNew.CloseAll();
        else CloseUnder(Mode.Under);
        close();
    });

    /// <summary>To the battle that the player was on his way to, or to the last one again.</summary>
    /// <returns>False if the place has closed meanwhile.</returns>
    internal static bool GoToBattle(string levelSku, string difficultyLevelSku, bool again, Action leave)
    {
        if (DungeonContent.Of(difficultyLevelSku)?.getDifficultyLevel(difficultyLevelSku) is not { } difficultyLevel
            || !LevelEntrance.IsStillOpen(difficultyLevel.Sku)) return false;
        var battle = again ? ScreenManager.getGameScene() : null;
        if (battle is not null && PersistenceManager.Instance.FastBattle)
            LevelEntrance.Fight(levelSku, difficultyLevel.Sku, battle.SelectedAllies,
                battle.AllyAvatar != null, battle.EnemyAvatar != null, again: true, leave);
        else
            ManagerGameFlow.getThis().changeState(E_TEAM_SELECTION, FadeBlocker.FADE_BASIC, leave, levelSku, difficultyLevel.Sku, bool.TrueString,
                (battle is null ? difficultyLevel.UseEnemyAvatar : battle.EnemyAvatar != null).ToString());
        return true;
    }

    private static void CloseUnder(string[] under)
    {
        foreach (var name in under)
        {
            ScreenManager.Instance.closeStartingWith(name);
            PopupManager.Instance.closeStartingWith(name);
        }
    }
}
