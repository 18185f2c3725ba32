namespace Stonewake.Game.Creatures;

/// <summary>Questions about evolution lines and families.</summary>
public static class EvolutionLines
{
    private const int LongestLine = 3;

    extension(CreatureManager creatures)
    {
        /// <summary>"" for a first form.</summary>
        public string getParent(string sku, bool topParent) =>
            creatures.Templates.Evolutions.Find(sku)?.Parent is { } parent ? (topParent ? parent.Top : parent).Sku : "";

        /// <summary>The first form, which may be the sku itself.</summary>
        public string getTopParent(string sku) => creatures.Templates.Evolutions.Find(sku)?.Top.Sku ?? sku;

        public List<string> getChilds(string sku, bool allChilds) =>
            creatures.Templates.Evolutions.Find(sku) is { } form ? (allChilds ? form.Descendants : form.Children).ConvertAll(static child => child.Sku) : [];

        public List<string> getBrothers(string sku) => [.. creatures.Templates.Evolutions.Find(sku)?.Brothers.Select(static brother => brother.Sku) ?? []];
        public List<string> getAllBrothers(string sku) => [.. creatures.Templates.Evolutions.Find(sku)?.Generation.Select(static brother => brother.Sku) ?? []];

        public List<string>? getFamilyTypeSkusForCreatureSku(string sku) =>
            creatures.Templates.get(sku) is { CreatureType: not "" } creature ? creatures.Templates.Families.Of(creature.Family) : null;
        public List<string>? getFamilyTypeSkusForSpiders() => creatures.Templates.Families.Of(TTypeFamily.HEROIC_STRING);

        public bool areSameFamily(string? key, string? otherKey) =>
            creatures.get(key) is { } one && creatures.get(otherKey) is { } other && one.Family == other.Family;

        /// <summary>The form before this one, or the first of the line.</summary>
        public string FindBaseEvolutionFast(string key, bool top)
        {
            for (var step = 1; creatures.get(key) is { } creature; step++)
            {
                // Links that form a ring have no first form.
                if (creature.EvolutionFromSku == "" || step == LongestLine) return key;
                key = creature.EvolutionFromSku;
                if (!top) return key;
            }
            return "";
        }

        /// <summary>The same by who evolves into whom; a first form is its own.</summary>
        public string FindBaseEvolution(string sku, bool recursive) => creatures.getParent(sku, recursive) is { Length: > 0 } parent ? parent : sku;

        /// <summary>The line of a creature, with its own key in its place.</summary>
        public List<string> findEvolutionSkus(string key)
        {
            var sku = creatures.get(key)?.Sku ?? key;
            var line = new List<string>();
            for (var form = creatures.FindBaseEvolutionFast(sku, top: true); form != ""
                && line.Count < LongestLine; form = creatures.get(form)?.FirstEvolutionSku
                ?? "") line.Add(form);
            var own = line.FindIndex(form => form == sku || form + "b" == sku);
            // Where chance decides, it may have become another one than most do.
            if (own < 0 && line.FindIndex(creatures.getAllBrothers(sku).Contains) is >= 0 and var step)
            {
                line.RemoveRange(step, line.Count - step);
                for (var form = sku; form != "" && line.Count < LongestLine; form = creatures.get(form)?.FirstEvolutionSku ?? "") line.Add(form);
                own = step;
            }
            if (own >= 0) line[own] = key;
            return line;
        }

        /// <summary>The creatures whose skus begin with the same number.</summary>
        public List<string> getBaseBrotherSkus(string sku)
        {
            var prefix = "creature_" + string.Concat(sku.Replace("creature_", "").TakeWhile(char.IsAsciiDigit));
            return [.. creatures.Skus.Where(other => other.StartsWith(prefix, StringComparison.Ordinal))];
        }
    }
}
