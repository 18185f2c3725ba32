namespace Stonewake.Game.Rewards;

/// <summary>Grants the rewards of a battle or a prize at once, and compares with the server what the player holds then.</summary>
/// <param name="where">The place that tracking names.</param>
public abstract class ManagerGameFlowActionGameActionPlayableRegionHelper30(string name,
    IManagerGameFlowAction.eActionType type, string words, TrackingStatesManager.eWhere where, Action? callbackWhenDone = null)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    internal static readonly Currency.eType[] Compared =
    [
        Currency.eType.E_SOFT, Currency.eType.E_ENERGY, Currency.eType.E_HARD, Currency.eType.E_TICKETS,
        Currency.eType.E_REPUTATION_POINT, Currency.eType.E_RANKING_POINT
    ];

    private Currency.eType[] compared = [];
    private double[] balances = [];
    private HeldGoods goods = new();
    private int mBooks, mNumCreatures, mNumRunes;

    protected TRewardPack? mRewards { get; set; }

    /// <summary>Creatures that the server's answer lists beside the new ones.</summary>
    protected virtual int OwnCreatures => 0;

    protected void __calculateCurrentStats()
    {
        Grant(avatarXP: true);
        Remember();
    }

    protected void Grant(bool avatarXP)
    {
        mRewards?.trackRewards(InboxTray.Letter.eSource.btl, where, null);
        if (avatarXP) mRewards?.getXPAvatarRewards(where);
        mRewards?.collectRewards(where, InboxTray.Letter.eSource.btl, true);
    }

    /// <summary>What the server's answer is compared with.</summary>
    protected void Remember()
    {
        // A lost attempt ends after the next one was paid for; the server takes that price when the next one starts.
        compared = mRewards is null ? Array.FindAll(Compared, static type => type != Currency.eType.E_HARD) : Compared;
        balances = Array.ConvertAll(compared, PlayerProfile.Instance.getCurrency);
        mBooks = EvolveItemsManager.Instance.ObtainedBook;
        goods = new();
        (mNumCreatures, mNumRunes) = (OwnCreatures + (mRewards?.getCreatureIDs().Count ?? 0), mRewards?.getRuneIDs().Count ?? 0);
    }

    protected sealed override bool __check(JsonObject response) => __agrees(response, "book", mBooks) & __agrees(response, compared, balances)
        & __agrees(response.Members("evolveItems"), goods.Count) & __agrees(response.Members("potions"), goods.Count)
        & AgreesOnNumber(response, "creatures", mNumCreatures) & AgreesOnNumber(response, "runes", mNumRunes);

    private bool AgreesOnNumber(JsonObject response, string key, int expected)
    {
        if (response.Items(key) is not { } listed || listed.Count == expected) return true;
        LogManager.logOoS(ActionName, "# " + key, expected, listed.Count);
        return false;
    }

    /// <summary>The ids that the device gave to what is new.</summary>
    protected JsonObject __addRewards(JsonObject data)
    {
        if (mRewards is null) return data;
        data["newCreatureIds"] = mRewards.getCreatureIDs();
        data["newRuneIds"] = mRewards.getRuneIDs();
        return data;
    }

    protected JsonArray Nodes() => [.. mRewards!.Nodes().Where(static node => node is not null).Select(static node => node!.DeepClone())];

    protected static JsonArray Texts(IEnumerable<string> texts) =>
        [.. texts.Where(static text => text.Length > 0).Select(static text => JsonValue.Create(text))];
}
