namespace Stonewake.Paint;

/// <summary>Shows a battle without buttons, life bars and numbers.</summary>
internal sealed class PlainBattleView : IBattleView
{
    public bool IsCovered => false;

    public void setVisibility(bool visible, bool fullUI) { }
    public void ShowSettingsButton(bool visible) { }
    public void setLevelInfoVisible(bool visible) { }
    public void configureSpells(Creature unit, Avatar? avatar) { }
    public void configureBossSpells(Creature boss, List<Creature> minions) { }
    public void OnSpellSelected() { }
    public void setFlag(int wave, int waves) { }
    public void showWaveFlag(float seconds, string title, int wave, int waves, Colour colour) { }
    public void MarkUnits(Creature? acting, Creature? wanted) { }
    public IAppearance? Summon(Scene scene, bool allies, bool afterBoss) => SummonAnimation.GetSummonAnimation(scene, afterBoss, allies);
    public void onMusicEvent(string name, string argument) { }
}
