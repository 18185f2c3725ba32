using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>A creature is in one place at a time. Whoever is away can't go elsewhere, help, or be sold.</summary>
internal static class Whereabouts
{
    public static bool IsAway(ServerPlayer player, string creature) => Expeditions.IsAtSea(player, creature) || Outings.IsOut(player, creature);
}
