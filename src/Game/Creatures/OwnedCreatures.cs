using System.Globalization;

namespace Stonewake.Game.Creatures;

/// <summary>What happens to the player's creatures between two states of the server.</summary>
public static class OwnedCreatures
{
    extension(CreatureManager creatures)
    {
        public bool isObtained(string? id) => id is not null && creatures.Obtained.exists(id);
        public int CountObtained => creatures.Obtained.Count;
        public IReadOnlyList<string> ObtainedSkus => creatures.Obtained.Keys;
        public int CountFavs => creatures.Obtained.items().Count(static creature => creature.IsFavorite);

        /// <summary>A new creature of this sku. Answers its id.</summary>
        public string addCreature(string sku) =>
            creatures.addCreature(IDManager.Instance.generateNewID(IDManager.eKeyType.E_CREATURES).ToString(CultureInfo.InvariantCulture),
                sku, addToNewCreatures: true);

        public string addCreature(string id, string sku, bool addToNewCreatures)
        {
            if (creatures.cloneFromBase(sku) is not { } creature) return "";
            creatures.Obtained.addItem(id, creature, addToNewCreatures);
            creatures.Codex.creatureCollected(sku);
            return id;
        }

        /// <summary>The creature becomes one of another sku. Answers its id.</summary>
        public string swapCreature(string sku, string oldID)
        {
            if (creatures.cloneFromBase(sku) is not { } next || !creatures.Obtained.replace(oldID, next)) return "";
            creatures.Codex.creatureCollected(sku);
            return oldID;
        }

        /// <summary>Its runes go with it.</summary>
        public void removeCreature(string id)
        {
            if (creatures.Obtained.getById(id) is not { } creature) return;
            foreach (var rune in creature.getNonEmptyRunes()) RuneManager.Instance.removeRune(rune);
            creatures.Obtained.removeItem(id);
            // Its id will be given to another creature.
            creatures.Obtained.creatureViewed(id);
            TeamsManager.Instance.Forget(id);
            RaidsManager.Instance.Forget(id);
            ManagerQuests.getThis().Forget(id);
        }

        public bool willEmpty(ICollection<string> toRemove) => creatures.Obtained.Keys.All(toRemove.Contains);

        /// <summary>Skus of the player's creatures, each once. Awakened forms count as the plain ones.</summary>
        public List<string> ObtainedUnique => [.. creatures.Obtained.items().Select(static creature => Plain(creature.Sku)).Distinct()];
        public bool isBaseObtained(string? sku) => sku is not null && creatures.countBaseObtained(sku) > 0;
        public int countBaseObtained(string sku) => creatures.Obtained.items().Count(creature => Plain(creature.Sku) == Plain(sku));

        public CreatureData? getClonedObtainedCreatureAt(int index) =>
            creatures.Obtained.Keys.ElementAtOrDefault(index) is { } id ? creatures.Obtained.getById(id)!.clone() : null;
    }

    private static string Plain(string sku) => sku.TrimEnd('b');
}
