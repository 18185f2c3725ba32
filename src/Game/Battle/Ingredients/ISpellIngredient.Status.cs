using System.Globalization;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Held and aura effects work only on creatures in a certain state.</summary>
public abstract partial class ISpellIngredient
{
    public eStatusCondition Status { get; private set; } = eStatusCondition.NEVER;
    public string[] StatusParam { get; private set; } = [];

    public static eStatusCondition strToStatusCondition(string? text) => (text ?? "").Split(':')[0].ToLowerInvariant() switch
    {
        "always" => eStatusCondition.ALWAYS,
        "hpbelow" => eStatusCondition.HP_BELOW_X,
        "hpabove" => eStatusCondition.HP_ABOVE_X,
        "hasbuff" => eStatusCondition.HAS_BUFF,
        "hasdebuff" => eStatusCondition.HAS_DEBUFF,
        "hasnotbuffs" => eStatusCondition.HAS_NOT_BUFFS,
        "hasnotdebuffs" => eStatusCondition.HAS_NOT_DEBUFFS,
        "numbuffs" => eStatusCondition.NUM_BUFFS,
        "numdebuffs" => eStatusCondition.NUM_DEBUFFS,
        "allyteamhasnwithtag" => eStatusCondition.TEAM_HAS_N_WITH_TAG,
        _ => eStatusCondition.NEVER
    };

    public static string[] strToStatusConditionParam(string? text) =>
        (text ?? "").Split(':', 2) is [_, { Length: > 0 } parameters] ? parameters.Split(',') : [];

    public bool appliesTo(Creature creature) => Configured && Status switch
    {
        eStatusCondition.ALWAYS => true,
        eStatusCondition.HP_ABOVE_X => creature.Life / creature.TotalLife > StatusNumber(0),
        eStatusCondition.HP_BELOW_X => creature.Life / creature.TotalLife < StatusNumber(0),
        eStatusCondition.HAS_BUFF => creature.hasAnyBuff(StatusName.Split('|')),
        eStatusCondition.HAS_DEBUFF => creature.hasAnyDebuff(StatusName.Split('|')),
        eStatusCondition.HAS_NOT_BUFFS => creature.getNumBuffs() == 0,
        eStatusCondition.HAS_NOT_DEBUFFS => creature.getNumDebuffs() == 0,
        eStatusCondition.NUM_BUFFS => creature.getNumBuffs() >= StatusNumber(0),
        eStatusCondition.NUM_DEBUFFS => creature.getNumDebuffs() >= StatusNumber(0),
        eStatusCondition.TEAM_HAS_N_WITH_TAG => Scene.Current is { } scene
            && scene.GetTeamMembersWithTag(StatusName, creature.IsEnemy, aliveOnly: !FromAura) >= StatusNumber(1),
        _ => false
    };

    private string StatusName => StatusParam.FirstOrDefault("");

    /// <summary>What is missing or can't be read compares with nothing.</summary>
    private float StatusNumber(int index) =>
        float.TryParse(StatusParam.ElementAtOrDefault(index), CultureInfo.InvariantCulture, out var number) ? number : float.NaN;
}
