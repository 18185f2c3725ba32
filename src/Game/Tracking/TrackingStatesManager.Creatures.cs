namespace Stonewake.Game.Tracking;

/// <summary>What happens to creatures.</summary>
public sealed partial class TrackingStatesManager
{
    public void TrackStwkMonsterLevelUp(string sku, eNewCreature fromWhere, int rank, int level) { }
    public void TrackSkinAction(eSkinAction action, string skinId) { }
}
