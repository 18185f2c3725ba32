namespace Stonewake.Game.Presentation;

/// <summary>Fades a model in steps. The unit advances it once a frame.</summary>
public interface IAppearanceAnimation
{
    /// <summary>True after the last step.</summary>
    bool update(float seconds);
}

/// <summary>A unit comes back: it fades out as a ghost, in again, and is flesh after that.</summary>
public sealed class ReviveAnimation : IAppearanceAnimation
{
    private const float Step = 0.5f;

    private readonly Creature unit;
    private float time;
    private bool back;

    public ReviveAnimation(Creature unit)
    {
        this.unit = unit;
        unit.Anim?.changeToGhost();
        unit.Anim?.showModel(Step, -1, 0, 0);
    }

    public bool update(float seconds)
    {
        time += seconds;
        if (time >= Step && !back)
        {
            back = true;
            unit.Anim?.showModel(Step, 0, 1, 0);
            // It may have been killed again meanwhile.
            if (!unit.IsDead) unit.playAction(null, unit.getIdleActionName(), false, unit.getTimeForType(CharacterActions.eTimmingType.eIdle), 0);
        }
        if (time < 2 * Step) return false;
        unit.Anim?.changeToNormal();
        return true;
    }
}

/// <summary>A dead unit fades and is gone.</summary>
public sealed class DisappearAnimation : IAppearanceAnimation
{
    private const float Length = 0.5f;

    private readonly Creature unit;
    private float time;

    public DisappearAnimation(Creature unit)
    {
        this.unit = unit;
        unit.Anim?.changeToGhost();
        unit.Anim?.showModel(Length, -1, 0, 0);
    }

    public bool update(float seconds)
    {
        time += seconds;
        if (time < Length) return false;
        unit.Anim?.changeToNormal();
        unit.resetActions();
        if (unit.Model != null) unit.Model.SetActive(false);
        return true;
    }
}
