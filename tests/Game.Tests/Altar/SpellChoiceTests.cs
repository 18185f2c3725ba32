using Stonewake.Engine.Input;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Altar;

public sealed class SpellChoiceTests
{
    /// <summary>Else the next lesson would be for another one.</summary>
    [Fact]
    public void A_spell_whose_lesson_is_put_off_stays_chosen()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        ManagerGameFlow.getThis().executeShortcut("godAltar:toSkillUp");
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CanChangeState: true, CurrentState: E_GOD_ALTAR });
        game.Run(0.5);
        var lessons = ObjectSearch.FindAny<ScreenGodAltarRightSkillUp>()!;
        game.Tap(lessons.Owner.GetAllBelow<ListCreatureSpell>()[1].Owner);
        var chosen = lessons.SelectedSpellSku;
        game.Tap("ButtonSkillBless");
        game.Press(Key.Back);
        Assert.Equal((E_GOD_ALTAR, chosen), (ManagerGameFlow.getThis().CurrentState, lessons.SelectedSpellSku));
    }
}
