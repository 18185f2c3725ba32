using Stonewake.Engine;

namespace Stonewake.RandomBattles;

/// <summary>Every spell of every creature, cast once at each creature there is. What hits somebody stays on him, so the first spells find nothing
/// and the last ones all that can come together.</summary>
internal sealed class AllSpells : IDisposable
{
    private const int LongestCast = 2000;

    private readonly HeadlessHost host = new();
    private readonly List<string> messages = [];
    private readonly Scene scene;
    private int casts, mostEffects;

    public AllSpells(int seed)
    {
        host.World.Random.Seed(seed);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        host.World.Log.Written += (kind, message, stack) =>
        {
            if (kind != LogKind.Info) messages.Add($"{kind}: {message} {stack}".Trim());
        };
        Scene.Current = scene = new Scene();
    }

    /// <summary>Each core has a world of its own. 1 if something went wrong.</summary>
    public static int CastAll(int seed)
    {
        var (casts, most, faults) = (0, 0, new HashSet<string>());
        Console.WriteLine($"All spells with seed {seed}");
        Thread[] threads = [.. Enumerable.Range(0, Environment.ProcessorCount).Select(core => new Thread(() =>
        {
            using var all = new AllSpells(seed);
            foreach (var fault in all.Cast(core, Environment.ProcessorCount))
                lock (faults)
                    if (faults.Add(fault)) Console.WriteLine(fault);
            lock (faults) (casts, most) = (casts + all.casts, Math.Max(most, all.mostEffects));
        }))];
        foreach (var thread in threads) thread.Start();
        foreach (var thread in threads) thread.Join();
        Console.WriteLine($"{faults.Count} of {casts} casts went wrong, {most} effects at most");
        return faults.Count == 0 ? 0 : 1;
    }

    /// <param name="part">Of so many that share the work.</param>
    private IEnumerable<string> Cast(int part, int parts)
    {
        string[] all = [.. CreatureManager.Instance.Skus, .. CreatureManager.Instance.Bosses.Creatures.Keys];
        scene.mAlliesMgr.CreateAndAdd($"sku:{all[0]},level:10,xHp:1000", false);
        scene.mEnemiesMgr.CreateAndAdd($"sku:{all[0]},level:10,xHp:1000", true);
        for (var place = part; place < all.Length; place += parts)
        {
            var target = scene.mEnemiesMgr.CreateAndAdd($"sku:{all[place]},level:10,xHp:100000", true)!;
            foreach (var sku in all)
            {
                var caster = scene.mAlliesMgr.CreateAndAdd($"sku:{sku},level:5,xHp:1000", false)!;
                for (var number = 0; number < caster.CountActiveSpells; number++)
                {
                    messages.Clear();
                    Cast(caster, caster.getActiveSpellAt(number)!, target);
                    casts++;
                    mostEffects = Math.Max(mostEffects, target.Effects.Count());
                    foreach (var message in messages.Distinct()) yield return $"{sku} {number} at {all[place]}: {message}";
                }
                scene.mAlliesMgr.Leave(caster);
                caster.Owner.DestroyNow();
            }
            scene.mEnemiesMgr.Leave(target);
            target.Owner.DestroyNow();
        }
    }

    public void Dispose()
    {
        if (Directory.Exists(host.World.Device.DataFolder)) Directory.Delete(host.World.Device.DataFolder, recursive: true);
    }

    private void Cast(Creature caster, Spell spell, Creature target)
    {
        var hits = CharacterHitManager.Instance;
        try
        {
            spell.enqueue(caster, target.Owner);
            if (!host.RunUntil(() =>
            {
                hits.update();
                return !hits.hasPending() && !scene.mAlliesMgr.Updating && !scene.mEnemiesMgr.Updating;
            }, LongestCast)) messages.Add("the cast never ends");
        }
        catch (Exception error) { messages.Add(error.ToString()); }
        foreach (var unit in (Creature[])[.. scene.Units(enemies: true), .. scene.Units(enemies: false)])
            if (unit.Life is not >= 0 || unit.Life > unit.TotalLife * 1.001f) messages.Add($"{unit.CreatureSku} has {unit.Life} of {unit.TotalLife}");
    }
}
