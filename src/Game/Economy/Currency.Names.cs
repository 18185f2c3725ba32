using Stonewake.Rules.Economy;

namespace Stonewake.Game.Economy;

public sealed partial class Currency
{
    private static readonly GoodNames.Row Nothing = new("");

    /// <summary>In the order of <see cref="eType"/>.</summary>
    private static readonly GoodNames.Row[] Rows =
        [.. Enumerable.Range(0, (int)eType.E_COUNT)
            .Select(static type => GoodNames.Rows.FirstOrDefault(row => row.Currency == ((eType)type).ToString()) ?? Nothing)];

    private static GoodNames.Row Of(eType type) => (uint)type < (uint)Rows.Length ? Rows[(int)type] : Nothing;

    public static string nameEnumToStr(eType type) => Of(type).Name;

    public static eType nameStrToEnum(string? name)
    {
        if (string.IsNullOrEmpty(name)) return eType.E_NONE;
        for (var type = 0; type < Rows.Length; type++)
            if (Rows[type].Name == name) return (eType)type;
        return eType.E_NONE;
    }

    /// <summary>None for a reward that is no currency.</summary>
    public static eType RewardTypeToCurrencyTypeEnums(TSingleReward.eRewardType type) => nameStrToEnum(type.ToString());

    public static string fullName(eType type, bool plural) => TranslationsManager.Instance.get(fullTID(type, plural));
    public static string fullTID(eType type, bool plural) => Of(type).TextId is { Length: > 0 } stem ? stem + (plural ? "_PLURAL" : "_SINGULAR") : "";

    /// <summary>The resource path of the icon.</summary>
    public static string getTexture(eType type) => Of(type).Icon;
}
