using Stonewake.Engine.Input;

namespace Stonewake.Game.Economy;

/// <summary>
/// A good that lies in a battle until the player touches it, or takes itself after a while. It is his as soon as it is gone, whatever took it away.
/// </summary>
public abstract class ICreatureReward : Component
{
    public enum eState { E_SHOWING, E_COLLECTING }

    private const float Patience = 3, Turn = 1, Bob = 1.5f, Height = 0.3f, Flight = 1, Hands = 1;

    private readonly VisualFXManager mFXs = new();
    private double mCrono;
    private int mAmount;

    public eState State { get; private set; }
    protected abstract Currency.eType Type { get; }

    public void setUp(int amount, float height)
    {
        (mAmount, mCrono, State) = (amount, World.Current.Clock.RealTime + Patience, eState.E_SHOWING);
        Node.LocalPosition = new Vector3(0, height, 0);
        mFXs.addRotation(Owner, Turn, 0, IEaseFunction.eType.E_LINEAL, true, true, Vector3.Zero, new Vector3(0, -360, 0), shortest: false);
        mFXs.addMovementOffset(Owner, Bob, 0, IEaseFunction.eType.E_ABS_SIN_2_PI, true, true, new Vector3(0, Height, 0));
    }

    /// <summary>Flies to the player.</summary>
    public void collect()
    {
        if (State != eState.E_SHOWING) return;
        State = eState.E_COLLECTING;
        mFXs.clear();
        mFXs.addMovement(Owner, Flight, 0, IEaseFunction.eType.E_LINEAL, false, false, (Scene.Current?.AvatarPosition ?? Vector3.Zero) + Vector3.UnitY * Hands);
    }

    protected override void OnFrame()
    {
        mFXs.update();
        if (State == eState.E_COLLECTING && !mFXs.Updating) Owner.Destroy();
        else if (World.Current.Clock.RealTime >= mCrono || IsTouched()) collect();
    }

    protected override void OnDestroyed()
    {
        if (mAmount > 0 && ManagerGameFlow.getThis().Exists(out var flow)) flow.__postAction(new ManagerGameFlowActionGameActionPickup(Type, mAmount));
    }

    private bool IsTouched() =>
        InputState.Current.IsHeld && BattleCameraManager.SharedInstance.SceneCam.Exists(out var camera)
        && RayQuery.First(camera.ScreenRay(InputState.Current.Position), camera.Far - camera.Near, Layers.Mask("Models", "Pickups")) is { } hit
            && hit.Shape.Node.Parent == Node;
}

public sealed class CreatureRewardSoftCurrency : ICreatureReward
{
    protected override Currency.eType Type => Currency.eType.E_SOFT;
}

public sealed class CreatureRewardHardCurrency : ICreatureReward
{
    protected override Currency.eType Type => Currency.eType.E_HARD;
}

public sealed class CreatureRewardBuddyPoints : ICreatureReward
{
    protected override Currency.eType Type => Currency.eType.E_BUDDY_POINTS;
}

public sealed class CreatureRewardEnergy : ICreatureReward
{
    protected override Currency.eType Type => Currency.eType.E_ENERGY;
}

public sealed class ManagerGameFlowActionGameActionPickup(Currency.eType type, int amount)
    : ManagerGameFlowActionGameAction("local/pickup", IManagerGameFlowAction.eActionType.E_NOOP, "pick up what lies in a battle")
{
    private double balance;

    protected override void __applyAction()
    {
        PlayerProfile.Instance.incCurrency(type, amount);
        balance = PlayerProfile.Instance.getCurrency(type);
    }

    protected override JsonObject getData() => new() { ["type"] = Currency.nameEnumToStr(type), ["quantity"] = amount };
    protected override bool __check(JsonObject response) => __agrees(response, Currency.nameEnumToStr(type), balance);
}
