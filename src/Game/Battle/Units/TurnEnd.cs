using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Units;

/// <summary>What the end of a turn does to a unit: its effects act, lose a turn, and leave something behind when they end.</summary>
public static class TurnEnd
{
    extension(Creature unit)
    {
        /// <summary>Run at the end of the unit's own turn.</summary>
        public void updateSpells()
        {
            if (unit.IsDead) return;
            unit.updatePermanentIngredients(true);
            unit.ExecuteRegen();
            unit.ExecuteDivinity();
            unit.ExecuteIncreaseAttackIncremental();
            unit.ExecuteLifeSteal();
            unit.ExecutePoisonParasite();
            unit.ExecuteBleeding();
            unit.ExecuteFreeze();
            unit.ExecuteBomb(null, null, ownTurn: true);
            unit.ExecuteElectricField(null, null, recursive: true);
            unit.ExecuteKarma();

            // What would save the unit, or keep it dead, must not run out in the same moment.
            unit.CheckDeath();
            var leftBehind = new List<ISpellIngredient>();
            if (!unit.IsDead) CountDown(unit, leftBehind);
            unit.updateBossSpells();
            foreach (var effect in leftBehind)
            {
                unit.addActiveIngredient(effect);
                unit.feedback(effect);
            }
            unit.updateAutoCleanSpells();
            unit.updatePermanentIngredients(true);
        }

        /// <summary>Drops what has lost its sense, and lets the next turn roll anew.</summary>
        public void removeObsoleteSpells()
        {
            if (unit.Effects.Count > 0) unit.Effects.RemoveAll(static effect => effect.Type switch
            {
                eType.E_TAUNT or eType.E_HUMAN_SHIELD or eType.E_CHARM => effect.TargetCharacter is var other && (other == null || other.IsDead),
                eType.E_DIVINE_SHIELD => effect.Amount > 0,
                eType.E_BUFFER_SHIELD => effect.Amount <= 0,
                _ => false
            });
            unit.removeAllParticleSpells();
            unit.AttackFirstState = unit.ConfusedState = unit.DodgeState = TurnStatusState.E_UNKNOWN;
            unit.CounterAttackedThisTurn.Clear();
        }

        public void updateAutoCleanSpells()
        {
            var gone = unit.Effects.Where(static effect => !effect.Permanent && effect.CleanChance > 0 && RandomCombatGenerator.Range(0, 1) < effect.CleanChance).ToArray();
            foreach (var effect in gone) unit.EndEffect(effect);
            if (gone.Length > 0) unit.React("ACTION_CLEAN");
        }

        /// <summary>A boss gathers strength: it is stunned, untouchable and marked for so many of its turns.</summary>
        public void Canalize(int turns)
        {
            unit.CanalizationTurns = turns;
            if (unit.CanalizationIngredients.Count > 0) return;
            foreach (var (keyword, parameters) in CANALIZATION)
            {
                if (GetIngredient(keyword, "self", false, "", true, false) is not { } effect) continue;
                effect.configure(parameters, null);
                unit.CanalizationIngredients.Add(effect);
                unit.addActiveIngredient(effect);
            }
        }

        public void updateBossSpells()
        {
            if (unit.CanalizationTurns < 1 || --unit.CanalizationTurns > 0) return;
            foreach (var effect in unit.CanalizationIngredients) unit.Effects.Remove(effect);
            unit.CanalizationIngredients.Clear();
        }
    }

    private static readonly (string Keyword, string Parameters)[] CANALIZATION =
        [("huntingMark", "amount:0.4,turns:-1"), ("immuneToAll", "turns:-1"), ("stun", "turns:-1")];

    private static void CountDown(Creature unit, List<ISpellIngredient> leftBehind)
    {
        var poseEnded = false;
        foreach (var effect in unit.Effects.ToArray())
        {
            if (effect.Permanent || effect.UpdateType is not (eUpdateType.E_TURNS or eUpdateType.E_TURNS_AND_AMOUNT)) continue;
            if (!effect.CanSubstractOnThisTurn) effect.CanSubstractOnThisTurn = true;
            else if (effect.Turns > 0) effect.decTurns(1);
            unit.Effects.Dirty = true;

            if (effect.Turns != 0 && !(effect.Type == eType.E_STONE && effect.Amount <= 0)) continue;
            unit.removeAllParticleSpells();
            unit.Effects.Remove(effect);
            Close(unit, effect, leftBehind);
            poseEnded |= effect.Type is eType.E_POLYMORPH or eType.E_FROST or eType.E_STONE;
        }
        if (poseEnded) unit.TakePoseAgain();
    }

    private static void Close(Creature unit, ISpellIngredient effect, List<ISpellIngredient> leftBehind)
    {
        switch (effect.Type)
        {
            case eType.E_FROST or eType.E_STONE or eType.E_INVISIBILITY or eType.E_HEROISM:
                unit.playAction(null, unit.getIdleActionName(), false, 1, 0, killPreviousActions: true);
                unit.playAction(null, ActiveEffects.FinishAction(effect.Type)!, false, 1, 0);
                if (effect.Type is eType.E_FROST or eType.E_STONE) unit.turnAnimatedFXs(true);
                break;
            case eType.E_POLYMORPH:
                unit.setPolymorph(null);
                unit.playAction(null, unit.getIdleActionName(), false, 1, 0, killPreviousActions: true);
                break;
            case eType.E_STUN when !unit.IsBoss && !unit.hasImmune("confuse")
                && unit.Random.Get() < BattleManager.Instance.IngredientConstants.ProbConfuseAfterStun:
                Leave("confuse", "turns:1,prob:1,amount:0.5", "ACTION_RECEIVE_CONFUSE");
                break;
            case eType.E_FEAR when !unit.IsBoss && !unit.hasImmune("silence"):
                Leave("silence", "turns:1", "ACTION_RECEIVE_SILENCE");
                break;
        }

        void Leave(string keyword, string parameters, string reaction)
        {
            if (unit.MakeEffect(keyword, parameters) is not { } left) return;
            unit.React(reaction);
            leftBehind.Add(left);
        }
    }
}
