using System.Globalization;

namespace Stonewake.Game.Tutorial.Conditions;

// They look for the battle each time: one that is over must not hold a lesson.

public sealed class TutorialConditionIsScreenUIVisible : TutorialCondition
{
    public const string NAME = "isScreenUIVisible";
    public override bool IsMet() => Ask(static (ScreenUI screen) => screen.Visible);
}

public sealed class TutorialConditionIsBossWave : TutorialCondition
{
    public const string NAME = "isBossWave";
    public override bool IsMet() => Battle is { IsBossWave: true } battle && battle.AnimationsFinished(allies: false);
}

public sealed class TutorialConditionIsWaveNumber(int number) : TutorialCondition
{
    public const string NAME = "isWave";
    public override bool IsMet() => Battle is { CurrentSceneConfig: { } config } battle && config.Wave == number && battle.AnimationsFinished(allies: false);
}

public sealed class TutorialConditionIsAllyAttacking : TutorialCondition
{
    public const string NAME = "isAllyAttacking";
    public override bool IsMet() => Battle is { IsAllyAttacking: true };
}

public sealed class TutorialConditionIsAvatarsTurn : TutorialCondition
{
    public const string NAME = "isAvatarsTurn";
    public override bool IsMet() => Battle is { IsAvatarsTurn: true };
}

public sealed class TutorialConditionIsAllysTurn : TutorialCondition
{
    public const string NAME = "isAllysTurn";
    public override bool IsMet() => Battle is { IsAllysTurn: true } or { IsAvatarsTurn: true };
}

public sealed class TutorialConditionIsAvatarSpellSelected : TutorialCondition
{
    public const string NAME = "isAvatarSpellSelected";
    public override bool IsMet() => Battle is { IsAvatarSpellSelected: true };
}

/// <summary>One of these spells; a negative number stands for any.</summary>
public sealed class TutorialConditionIsSpellSelected(string numbers) : TutorialCondition
{
    public const string NAME = "isSpellSelected";

    private readonly int[] spells = Array.ConvertAll(numbers.Split(','), static number => int.Parse(number, CultureInfo.InvariantCulture));

    public override bool IsMet()
    {
        if (Battle is not { } battle) return false;
        foreach (var spell in spells)
        {
            if (spell < 0) return battle.IsSpellSelected;
            if (spell == (int)battle.Selected) return true;
        }
        return false;
    }
}

public sealed class TutorialConditionTeamCreatureCount(int count) : TutorialCondition
{
    public const string NAME = "teamCreatureCount";
    public override bool IsMet() => Ask((ScreenCharacterSelection screen) => screen.CountSelected >= count);
}

/// <summary>A place is free, and somebody could take it.</summary>
public sealed class TutorialConditionTeamHasRoom(bool room) : TutorialCondition
{
    public const string NAME = "teamHasRoom";
    public override bool IsMet() => Ask(static (ScreenCharacterSelection screen) => screen.HasRoom) == room;
}
