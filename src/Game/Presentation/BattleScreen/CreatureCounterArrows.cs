using Stonewake.Engine.Ui;
using static Stonewake.Game.Presentation.BattleScreen.CreatureCounterArrowsManager;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Bobs over a unit that the chosen spell can reach.</summary>
public sealed class CreatureCounterArrows : Component
{
    private const float Height = 70, Time = 1.5f;

    [Part("Arrow")] private ImageView mArrow = null!;

    private readonly VisualFXManager mFXs = new();
    private eCounterType type = eCounterType.E_NONE;

    public eCounterType Type
    {
        get => type;
        set
        {
            if (type == value) return;
            type = value;
            mArrow.Owner.SetActive(value != eCounterType.E_NONE);
            if (value != eCounterType.E_NONE) mArrow.Sprite = CreatureCounterArrowsManager.Instance.getPicture(value);
        }
    }

    protected override void OnCreated()
    {
        mFXs.addMovementOffsetRT(mArrow.Owner, Time, 0, IEaseFunction.eType.E_ABS_SIN_2_PI, true, true, new Vector3(0, Height, 0));
        mArrow.Owner.SetActive(false);
    }

    protected override void OnFrame()
    {
        if (type != eCounterType.E_NONE) mFXs.update();
    }
}
