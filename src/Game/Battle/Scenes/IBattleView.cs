namespace Stonewake.Game.Battle.Scenes;

/// <summary>Shows a battle and lets the player steer it. Battles without pictures run without one, by the same rules.</summary>
public interface IBattleView
{
    /// <summary>Shows or hides what the player needs for a turn, and with it the other buttons.</summary>
    void setVisibility(bool visible, bool fullUI);
    void ShowSettingsButton(bool visible);
    void setLevelInfoVisible(bool visible);

    /// <summary>The spells of the unit whose turn it is, and of the avatar behind it.</summary>
    void configureSpells(Creature unit, Avatar? avatar);
    void configureBossSpells(Creature boss, List<Creature> minions);

    /// <summary>A spell was chosen by somebody else than the player.</summary>
    void OnSpellSelected();

    /// <summary>"Wave 1 of 3" in a corner.</summary>
    void setFlag(int wave, int waves);

    /// <summary>The banner with the name of the place.</summary>
    void showWaveFlag(float seconds, string title, int wave, int waves, Colour colour);

    /// <summary>Marks the unit whose turn it is, and the enemy that the player wants to see fall.</summary>
    void MarkUnits(Creature? acting, Creature? wanted);

    /// <summary>Somebody casts more than the plain attack.</summary>
    void ShowCast(Creature caster, Spell spell) => caster.showCast(spell);

    /// <summary>Makes what floats over a unit; none for a plain picture.</summary>
    CreatureCanvas? AddCanvas(Creature unit) => null;

    /// <summary>Units enter the stage. None when there is nothing to wait for.</summary>
    IAppearance? Summon(Scene scene, bool allies, bool afterBoss);

    /// <summary>The music answers to what happens.</summary>
    void onMusicEvent(string name, string argument);

    /// <summary>Something lies over the battle that must be answered first.</summary>
    bool IsCovered { get; }
}

/// <summary>A show that is advanced once a frame.</summary>
public interface IAppearance
{
    /// <summary>True when it is over.</summary>
    bool update();
}
