using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>What a spell does. It stays while its button is held, and after a short tap long enough to be read.
/// Whoever taps a spell that he can cast wants to go on.</summary>
public sealed class InGameTooltip : TitleTextIconsBigTooltip
{
    public const string Template = "UI/Prefabs/InGame/InGameTooltip";
    private const float AppearDelay = 0.1f, FadeTime = 0.25f, HoldTime = 0.5f, ShortStay = 0.2f, LongStay = 1.5f;

    private readonly VisualFXManager mFXs = new();
    private ICrono? mCronoHold, mCronoStay;
    private bool mDestroy, mCooldown, isReleased;

    /// <param name="isOnlyTold">The player can't cast it, whether it is ready or not.</param>
    public void configure(Spell spell, bool isOnlyTold)
    {
        mCooldown = spell is not CreatureActiveSpell || spell.RemainingTurns > 0 || isOnlyTold;
        setIcons([]);
        ShowRows([]);
        switch (spell)
        {
            case CreatureSpell known and not CreatureActiveSpellEscape:
                SetSpellInfo(known);
                break;
            case AvatarSpell:
                configure([spell.NameTID, "", ""]);
                ShowAvatarSpell();
                break;
            default:
                configure([spell.NameTID, TranslationsManager.Instance.SpellUpdatedTIDValue(spell), ""]);
                break;
        }
        translate();
        (mCronoHold, mCronoStay, mDestroy, isReleased) = (ICrono.newFixedCrono(HoldTime), null, false, false);
        Owner.SetActive(true);
        Fade(1, AppearDelay);
    }

    /// <summary>Fades out; another one may be shown meanwhile.</summary>
    public void destroy()
    {
        if (mDestroy || !Owner.ActiveSelf) return;
        mDestroy = true;
        Fade(0, 0);
    }

    /// <summary>It is made when it is shown for the first time.</summary>
    protected override void OnCreated()
    {
        var group = Owner.GetOrAdd<AlphaGroup>();
        (group.Alpha, group.BlocksTouches) = (0, false);
    }

    protected override void OnFrame()
    {
        mFXs.update();
        if (mDestroy && !mFXs.Updating) Owner.SetActive(false);
        if (mDestroy) return;
        if (!InputState.Current.IsHeld && !isReleased)
        {
            isReleased = true;
            mCronoStay = ICrono.newFixedCrono(mCronoHold is { Finished: true } ? ShortStay : mCooldown ? ReadingTime : LongStay);
        }
        if (mCronoStay is { Finished: true } || isReleased && InputState.Current.WentDown) destroy();
    }

    private void Fade(float alpha, float delay)
    {
        mFXs.clear();
        mFXs.addAlpha(Owner, FadeTime, delay, IEaseFunction.eType.E_LINEAL, false, false, alpha);
    }
}
