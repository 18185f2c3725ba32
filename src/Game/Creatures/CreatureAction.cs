using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Creatures;

/// <summary>Something that the player does with a creature. The screen has taken the price already.</summary>
/// <param name="id">The creature's id.</param>
public abstract class CreatureAction(string name, IManagerGameFlowAction.eActionType type, string words, string id, Action? callbackWhenDone = null)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    private double mSoft;

    protected string Id => id;
    protected CreatureData? Creature => CreatureManager.Instance.get(id);
    protected static MissionsManager Missions => MissionsManager.Instance;
    protected override bool MayCustomise => true;

    protected abstract void Apply();

    protected sealed override void __applyAction()
    {
        Apply();
        mSoft = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
    }

    protected override bool __check(JsonObject response) => __agrees(response, "sc", mSoft);

    protected static JsonArray Texts(IEnumerable<string> ids) => [.. ids.Where(static id => id.Length > 0).Select(static id => JsonValue.Create(id))];

    protected static void Sacrifice(IEnumerable<string> ids, eNewCreature how)
    {
        foreach (var other in ids.Where(static id => id.Length > 0))
        {
            TrackingStatesManager.Instance.TrackStwkMonster(other, how, "");
            CreatureManager.Instance.removeCreature(other);
        }
    }
}
