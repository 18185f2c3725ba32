namespace Stonewake.Game.Battle.Spells;

public sealed partial class Aura
{
    /// <summary>What all auras of one kind give to one question. Each holder after the first gives a little less.</summary>
    public sealed class ParamResult
    {
        private readonly float[] amounts = new float[MAX_COUNT];
        private readonly float[] diminishings = new float[MAX_COUNT];
        private readonly int[] occurrences = new int[MAX_COUNT];

        public string sku { get; set; } = "";

        public void Add(int part, float amount, float diminishing)
        {
            amounts[part] += amount;
            diminishings[part] += diminishing;
            occurrences[part]++;
        }

        public void Reset()
        {
            if (sku == "") return;
            sku = "";
            Array.Clear(amounts);
            Array.Clear(diminishings);
            Array.Clear(occurrences);
        }

        public float Compute()
        {
            if (sku == "") return 0;
            var sum = 0f;
            for (var part = 0; part < MAX_COUNT; part++) sum += amounts[part] - diminishings[part] * (occurrences[part] - 1);
            return sum;
        }
    }
}
