using System.Globalization;
using static Stonewake.Game.Creatures.CreatureData.eInBattleType;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>How content describes an enemy: "sku:creature_0001,level:5,type:boss".</summary>
public static class EnemyDescription
{
    /// <summary>All about an enemy, with what it withstands here.</summary>
    public static void Show(CreatureData enemy, PopupCharacterDetail.eCharacterDetailType kind = PopupCharacterDetail.eCharacterDetailType.ENEMY)
    {
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CHARACTER_DETAIL, null,
            string.Create(CultureInfo.InvariantCulture, $"{enemy.Sku},{enemy.Level},{enemy.Rank}"), kind.ToString());
        if (PopupManager.Instance.get<PopupCharacterDetail>("CharacterDetail").Exists(out var detail)) detail.FillCreatureResistances(enemy);
    }

    public static IEnumerable<CreatureData> Of(DungeonContent.TWave wave) => wave.Enemies.Split(';').Select(Read).OfType<CreatureData>();

    /// <summary>None for an unknown creature.</summary>
    public static CreatureData? Read(string text)
    {
        var values = text.Split(',')
            .Select(static pair => pair.Split(':'))
            .Where(static pair => pair.Length == 2)
            .ToLookup(static pair => pair[0], static pair => pair[1]);
        if (CreatureManager.Instance.cloneFromBase(values["sku"].LastOrDefault()) is not { } enemy) return null;
        enemy.InBattleType = values["type"].LastOrDefault() switch { "miniBoss" => E_MINI_BOSS, "boss" => E_BOSS, _ => E_NORMAL };
        if (int.TryParse(values["level"].LastOrDefault(), CultureInfo.InvariantCulture, out var level)) enemy.Level = level;
        if (int.TryParse(values["rank"].LastOrDefault(), CultureInfo.InvariantCulture, out var rank)) enemy.Rank = rank;
        enemy.SetDamageVariations(values["damageVariance"].LastOrDefault()?.Split('&'));
        enemy.SetResistances(values["resistance"].LastOrDefault()?.Split('&'));
        enemy.SetImmunities(values["immunity"].LastOrDefault()?.Split('&'));
        return enemy;
    }
}
