namespace Stonewake.Game.Battle.Units;

/// <summary>What others ask about a unit.</summary>
public static class StatusQueries
{
    extension(Creature unit)
    {
        public bool hasMute() => throw new NotImplementedException();
        public bool hasSilence() => throw new NotImplementedException();
        public bool hasBomb() => throw new NotImplementedException();
        public bool hasBlockBuff() => throw new NotImplementedException();
        public bool hasBlockFillBar() => throw new NotImplementedException();
        public bool hasBlockHeal() => throw new NotImplementedException();
        public bool hasBlockDodge() => throw new NotImplementedException();
        public bool hasNecro() => throw new NotImplementedException();
        public bool hasRegen() => throw new NotImplementedException();
        public bool hasPoison() => throw new NotImplementedException();
        public bool hasParasite() => throw new NotImplementedException();
        public bool hasLifeStealAny() => throw new NotImplementedException();
        public bool hasInvisible() => throw new NotImplementedException();
        public bool hasInvisiblePermanent() => throw new NotImplementedException();
        public bool hasEyesClosed() => throw new NotImplementedException();
        public bool hasSpellAbilitiesUpdating() => throw new NotImplementedException();
        public bool isDefenseDebuffed() => throw new NotImplementedException();
        public bool hasMirror() => throw new NotImplementedException();
        public bool hasDodge() => throw new NotImplementedException();
        public bool hasElementalAttack() => throw new NotImplementedException();
        public bool hasElementalDefense() => throw new NotImplementedException();
        public void markNecro(bool value) => throw new NotImplementedException();
        public bool hasBuffs(string name = "") => throw new NotImplementedException();
        public bool hasDebuffs(string name = "") => throw new NotImplementedException();
        public bool hasAnyBuff(IReadOnlyList<string>? names) => throw new NotImplementedException();
        public bool hasAnyDebuff(IReadOnlyList<string>? names) => throw new NotImplementedException();
        public bool hasAllBuffs(IReadOnlyList<string>? names) => throw new NotImplementedException();
        public bool hasAllDebuffs(IReadOnlyList<string>? names) => throw new NotImplementedException();
        public void setAttackFirst(bool active) => throw new NotImplementedException();
        public bool hasCounterAttack(Creature target) => throw new NotImplementedException();
        public Creature? tauntTarget() => throw new NotImplementedException();
        public Creature? CharmTarget() => throw new NotImplementedException();
        public float getMarkValue() => throw new NotImplementedException();
        public float getFormValueDefensive() => throw new NotImplementedException();
        public float getFormValueOffensive() => throw new NotImplementedException();
        public float getReceiveChanceCriticalDamage() => throw new NotImplementedException();
        public float GetAmountIncCritChance(ReceiverQueue receivers, Creature attacker) => throw new NotImplementedException();
    }
}
