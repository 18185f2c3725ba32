namespace Stonewake.Game.Presentation;

/// <summary>Shows a battle without buttons, life bars and numbers.</summary>
public class PlainBattleView : IBattleView
{
    public virtual bool IsCovered => false;

    public virtual void ShakeCamera() { }
    public virtual void setVisibility(bool visible, bool fullUI) { }
    public virtual void ShowSettingsButton(bool visible) { }
    public virtual void setLevelInfoVisible(bool visible) { }
    public virtual void configureSpells(Creature unit, Avatar? avatar) { }
    public virtual void configureBossSpells(Creature boss, List<Creature> minions) { }
    public virtual void OnSpellSelected() { }
    public virtual void setFlag(int wave, int waves) { }
    public virtual void showWaveFlag(float seconds, string title, int wave, int waves, Colour colour) { }
    public virtual void MarkUnits(Creature? acting, Creature? wanted) { }
    public virtual IAppearance? Summon(Scene scene, bool allies, bool afterBoss) => SummonAnimation.GetSummonAnimation(scene, afterBoss, allies);
    public virtual void onMusicEvent(string name, string argument) { }
}
