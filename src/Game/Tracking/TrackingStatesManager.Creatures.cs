namespace Stonewake.Game.Tracking;

/// <summary>What happens to creatures.</summary>
public sealed partial class TrackingStatesManager
{
    /// <summary>Damage that the player's creatures did and took, and what healed them.</summary>
    public float DamageGet { get; private set; }
    public float DamageReceived { get; private set; }
    public float DamageHealed { get; private set; }

    public void addDamageGet(float amount) => DamageGet += Math.Abs(amount);
    public void addDamageReceived(float amount) => DamageReceived += Math.Abs(amount);
    public void addDamageHealed(float amount) => DamageHealed += Math.Abs(amount);

    public void TrackStwkMonsterLevelUp(string sku, eNewCreature fromWhere, int rank, int level) { }
    public void TrackSkinAction(eSkinAction action, string skinId) { }
}
