using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Runes.PopupRuneMassSell;

namespace Stonewake.Game.Runes;

/// <summary>The ways back from the sale of runes. Now that there is room, whoever was on his way to a battle goes on.</summary>
/// <param name="remembered">What the place behind has to know again; each kind of place has its own.</param>
/// <param name="leave">Closes the sale.</param>
internal sealed class RuneSaleWays(string[] remembered, Action leave)
{
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static bool HasRoom => LimitationsManager.Instance.isFreeUnderLimit(0);

    // From a battle's panel or result.
    private string Level => At(0);
    private string DifficultyLevel => At(1);
    private string Region => At(2);

    // From everywhere else.
    private string Goods => At(0);
    private string Offers => At(0);
    private string Offer => At(1);
    private string Creatures => At(0);

    public void Take(eMode from)
    {
        if (HasRoom && GoesOn(from)) return;
        switch (from)
        {
            case eMode.E_MAP or eMode.E_INSTANT_TICKETS: Flow.changeState(E_MAP_DETAIL, leave, Region, DifficultyLevel); break;
            case eMode.E_MAP_SD: Flow.changeState(E_SD_MAP_DETAIL, leave, Region, DifficultyLevel); break;
            case eMode.E_VICTORY or eMode.E_VICTORY_SD: Flow.changeState(ManagerGameFlow.eGameState.E_VICTORY, leave); break;
            case eMode.E_FAILURE_NAV: Flow.changeState(ManagerGameFlow.eGameState.E_FAILURE_NAV, leave); break;
            case eMode.E_SCREEN_GATCHA: Flow.changeState(E_GATCHA, leave, Goods); break;
            case eMode.E_GUILDS_MAIN: Flow.changeState(E_GUILDS_MAIN, leave); break;
            case eMode.E_MAGICAL_SHOP: Flow.changeState(E_MAGICAL_SHOP, leave, Goods); break;
            case eMode.E_GUILD_SHOP: Flow.changeState(E_GUILD_SHOP_PURCHASE, leave, Goods); break;
            case eMode.E_TRIGGERED_OFFERS: Flow.changeState(E_TRIGGERED_OFFER, leave, Offers, Offer, bool.FalseString); break;
            case eMode.E_SELL_CREATURE: Flow.changeState(E_SELL_CREATURES, leave, Creatures); break;
            case eMode.E_AFK_REWARDS: Flow.changeState(E_CITY_BUILDING, leave); break;
            default: ToRunes(); break;
        }
    }

    private bool CanPayBattle => DungeonContent.Of(DifficultyLevel)?.getDifficultyLevel(DifficultyLevel) is { } battle
        && RewardsParser.getRewards(battle.Price).hasEnough();

    /// <summary>False if he was not on his way to a battle, or can't get there any more.</summary>
    private bool GoesOn(eMode from) => from switch
    {
        eMode.E_MAP or eMode.E_MAP_SD => ToBattle(),
        eMode.E_VICTORY or eMode.E_VICTORY_SD or eMode.E_FAILURE_NAV => CanPayBattle && ToBattleAgain(),
        _ => false,
    };

    private bool ToBattle() => PopupDialogRunesLimitation.GoToBattle(Level, DifficultyLevel, again: false, leave);

    private bool ToBattleAgain() => PopupDialogRunesLimitation.GoToBattle(Level, DifficultyLevel, again: true, () =>
    {
        PopupVictoryDefeatNavNew.CloseAll();
        leave();
    });

    private void ToRunes()
    {
        Flow.changeState(E_CHARACTER_MANAGEMENT_RUNES, leave);
        if (ScreenCharacterRunes.Open.Exists(out var screen)) screen.reload();
    }

    private string At(int index) => remembered.ElementAtOrDefault(index) ?? "";
}
