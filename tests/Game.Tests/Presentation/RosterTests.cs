using Stonewake.Engine.Audio;
using Stonewake.Game.Tests.Battle;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Tests.Presentation;

/// <summary>Everybody casts every spell, with all that is to be seen and heard.</summary>
[Trait("Checks", "Content")]
public sealed class RosterTests
{
    private const string Strong = ",level:1,xHp:1000";

    [Theory]
    [InlineData("fire"), InlineData("water"), InlineData("air"), InlineData("earth"), InlineData("light"), InlineData("dark")]
    public void No_spell_misses_an_action_an_effect_or_a_sound(string element)
    {
        var game = new TestGame(pictures: true);
        var battle = new TestBattle(game, "sku:creature_0106" + Strong);
        battle.Add("sku:creature_0200" + Strong, isEnemy: true);
        var roster =
            CreatureManager.Instance.Templates.Creatures.Values.Concat(CreatureManager.Instance.Bosses.Creatures.Values).Where(one => one.Element == element)
                .ToList();
        Assert.NotEmpty(roster);
        var silent = new SortedSet<string>();
        foreach (var record in roster)
        {
            var caster = battle.Add($"sku:{record.Sku}{Strong}", isEnemy: false);
            Assert.True(caster.Model != null, $"{record.Sku} has no model {record.AnimationPath}. {string.Join('\n', game.Messages)}");
            foreach (var sound in Sounds(caster.Model!.Get<AEEventsController>()!))
                if (game.World.Assets.Load<SoundClip>(caster.Model.Get<AESoundsController>()!.PathOf(sound)) == null) silent.Add(sound);
            for (var spell = 0; spell < caster.ActiveSpells.Count; spell++)
            {
                battle.Cast(caster, spell, caster.ActiveSpells[spell].targetsOpponent() ? battle.Enemy() : battle.Ally());
            }
            battle.Scene.mAlliesMgr.Leave(caster);
            caster.Owner.Destroy();
        }
        Assert.True(game.Messages.Count == 0, string.Join('\n', game.Messages.Distinct()));
        Assert.Empty(silent);
    }

    private static IEnumerable<string> Sounds(AEEventsController controller) =>
        new[] { controller.ElementActionsData, controller.ActionsData }.OfType<ActionsData>()
            .SelectMany(static data => data.m_kCharacterActions).SelectMany(static action => action.m_kActionEvents)
            .Where(static happening => happening.m_strAEEffectName == nameof(AEEffectSound))
            .Select(static happening => (string)happening.Parameters[Keys.SOUND_SELECTED]!)
            .Distinct();
}
